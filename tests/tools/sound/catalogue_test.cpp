/*
 * Checks the JSON that is made for the game: the events of a song, the stage map that answers
 * them, and the catalogue that joins several songs. Scores are read, turned into text and parsed
 * again, so the tests see what a reader of that text sees. Much is looked up by index, which makes
 * the order of components, children and items part of what is tested. The stage map tests start
 * from one shared score and put lines before or after it.
 */
#include "catalogue.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "small_score.h"

namespace sound {
namespace {

using Json = nlohmann::json;

// At 120 bpm a bar lasts two seconds, so the events fall at 0, 3 and 6 seconds: 2.3 is the third
// beat of bar 2. The two zooms have equal values and therefore one tag.
const std::string eventful = smallHead + R"(
hell bass
bpm 120
[all 4]
at 1   opponent tock
at 2.3 zoom 1.2 2
at 4   zoom 1.2 2
order all)";

// The game looks for an item whose tag is made of the event's name and its first two values.
TEST(StageMap, KnowsWhatEveryEventDoes) {
  Score score = SmallScore(eventful).Read();
  Json events = Json::parse(EventsText(score)), map = Json::parse(StageMap(score));
  std::map<std::string, std::string> effects;
  for (auto& item : map["components"][1]["listNoteEvents"]) effects[item["noteTag"]] = item["triggerType"];

  std::vector<std::pair<double, std::string>> happening;
  for (auto& moment : events["song"]["events"])
    for (auto& event : moment[1]) {
      std::string tag =
          event[0].get<std::string>() + "-" + event[1].get<std::string>() + "-" + event[2].get<std::string>();
      // With at, a tag that has no item throws and fails the test; square brackets would quietly
      // add an empty effect.
      happening.emplace_back(moment[0], effects.at(tag));
    }
  EXPECT_THAT(happening,
              testing::ElementsAre(std::pair(0.0, "Change_Character"), std::pair(3000.0, "Set_Cam_Zoom"),
                                   std::pair(6000.0, "Set_Cam_Zoom")));
}

TEST(StageMap, HoldsChartsFromEasyToHellAndWhoeverIsCalledLater) {
  Json map = Json::parse(StageMap(SmallScore(eventful).Read()));
  Json data = map["components"][0];
  // Stops the test if a chart is missing, because the first and the fourth are read below.
  ASSERT_EQ(data["noteDatas"].size(), 4u);
  EXPECT_THAT(data["noteDatas"][0].get<std::string>(), testing::EndsWith("-easy"));
  EXPECT_THAT(data["noteDatas"][3].get<std::string>(), testing::EndsWith("-hell"));
  EXPECT_EQ(data["opPlayers"], Json::array({"/Opponent/skipper", "/Opponent/tock"}));
  // The second opponent is in the map from the beginning but switched off until an event calls.
  EXPECT_EQ(map["children"][1]["children"][1]["active"], false);
  EXPECT_GT(data["mapDataConfig"]["damageReceivedWhenMissNoteHell"], 1) << "or nobody would ever lose there";
}

TEST(StageMap, ChangesItsSceneryAndCallsItsEffects) {
  Json map = Json::parse(StageMap(SmallScore(eventful + R"(
[show 4]
at 1 effect wave .02 2
at 2 echo opponent 4
at 3 stage clock-hill
at 3.2,4 scenery works 1 2
order show)")
                                      .Read()));
  EXPECT_EQ(map["extends"], "stages/marks");
  EXPECT_EQ(map["components"][2]["listMapId"][1]["mapId"], "scenery/clock-hill");
  // The order line added here continues the first one instead of replacing it: four bars of all
  // take 8 seconds, two bars of show another 4, and the third bar begins at 12.
  EXPECT_EQ(map["components"][2]["listMapId"][1]["time"], 12);
  Json items = map["components"][1]["listNoteEvents"];
  EXPECT_EQ(items[2]["onTrigger"][1]["with"], "amount:1:0.02");
  EXPECT_EQ(items[2]["triggerType"], "None") << "the stage does it";
  EXPECT_EQ(items[3]["onTrigger"][0]["on"], "/Opponent/tock") << "who stands there by then";
  EXPECT_EQ(items[4]["onTrigger"][0]["with"], "works:1:1") << "one item, however often it happens";
  // The items are tock, zoom, wave, echo and works. Zoom and works happen twice but need one item
  // each, and the change of stage stands in listMapId instead.
  EXPECT_EQ(items.size(), 5u);
}

TEST(StageMap, CallsWhateverAStageCanDo) {
  const Json map = Json::parse(StageMap(SmallScore(eventful + R"(
[show 4]
at 1 do /Tool AnimationTool.SetCameraZoom 1.2:0.5
at 2 do /Tool AnimationTool.AddGameScore 200
at 3 do /Tool AnimationTool.AddGameScore .5
at 4 do /Tool AnimationTool.LockFocusCharacter
order show)")
                                            .Read()));
  Json calls = Json::array();
  for (auto& item : map["components"][1]["listNoteEvents"])
    if (item["eventName"] == "Do") calls.push_back(item["onTrigger"][0]);
  // A value that reads as a number becomes one, so .5 turns into 0.5, while 1.2:0.5 stays text.
  // Without a value there is no "with" at all.
  EXPECT_EQ(calls, Json::parse(R"([
    {"on": "/Tool", "do": "AnimationTool.SetCameraZoom", "with": "1.2:0.5"},
    {"on": "/Tool", "do": "AnimationTool.AddGameScore", "with": 200},
    {"on": "/Tool", "do": "AnimationTool.AddGameScore", "with": 0.5},
    {"on": "/Tool", "do": "AnimationTool.LockFocusCharacter"}])"));
  EXPECT_EQ(map["children"].back()["components"][0]["type"], "AnimationTool");
  // Dim alone does not say both where and what to call, and reading the score already refuses it,
  // before any map is made.
  EXPECT_THROW(SmallScore(eventful + "\n[show 4]\nat 1 do Dim\norder show").Read(), std::exception);
}

TEST(StageMap, LetsItsCastSpeakBeforeTheSongAndAfterIt) {
  Json silent = Json::parse(StageMap(SmallScore(eventful).Read()));
  EXPECT_FALSE(silent["components"][0].contains("listStartAnimation"));
  // Lines such as talk belong to the head of a score, so they go before the shared text and not
  // after its sections.
  Json map = Json::parse(StageMap(SmallScore("talk\n" + eventful).Read()));
  EXPECT_EQ(map["components"][0]["listStartAnimation"], Json::array({"/Dialogue"}));
  EXPECT_EQ(map["components"][0]["backgroundMusicStart"], "@Audio/lantern-quay");
  Json speakers = map["children"][3]["components"][0]["listCustomPlayer"];
  // An event during the song brings tock in, yet the talk before the song needs this speaker
  // already.
  EXPECT_THAT(speakers, testing::Contains("/Dialogue/Speakers/tock"));

  map = Json::parse(StageMap(SmallScore("farewell\nending every-lamp\n" + eventful).Read()));
  EXPECT_EQ(map["components"][0]["listEndAnimation"], Json::array({"/Farewell", "/Ending"}));
  EXPECT_EQ(map["components"][0]["backgroundMusicEnd"], "@Audio/lantern-quay");
  EXPECT_FALSE(map["components"][0].contains("listStartAnimation"));
}

TEST(Catalogue, KeepsTheOrderAndRefusesTwins) {
  std::string first = R"({"id": "a", "modId": "m", "modName": "M", "weekId": "w1"})";
  std::string second = R"({"id": "b", "modId": "m", "modName": "M", "weekId": "w2"})";
  // The songs are passed as b, a, so a catalogue sorted by id or week would fail here. Both belong
  // to the mod m, whose one entry collects their weeks.
  Json list = Json::parse(Catalogue({second, first}));
  EXPECT_EQ(list["listSong"][0]["id"], "b");
  EXPECT_EQ(list["modInfos"][0]["listWeekId"], Json::array({"w2", "w1"}));
  EXPECT_THROW(Catalogue({first, first}), std::runtime_error);
  std::string third = R"({"id": "c", "modId": "m", "modName": "M", "weekId": "w1"})";
  // The weeks would run w1, w2, w1: the third song returns to a week after another one has begun.
  EXPECT_THROW(Catalogue({first, second, third}), std::runtime_error) << "its week would be there twice";
}

}  // namespace
}  // namespace sound
