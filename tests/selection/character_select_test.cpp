// A player who chooses how songs look.
#include "selection/looks/character_select.h"

#include "ads_by_hand.h"
#include "content/custom_character_list.h"
#include "content/file_downloader_client.h"
#include "core/step_routine_runner.h"
#include "core/texts/text_translator.h"
#include "core/values/feature_storages.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "engine/objects/scene.h"
#include "engine/web/web.h"
#include "online/client/scripted_server.h"
#include "selection/looks/color_picker.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

class Looks : public ScreenTest {
 protected:
  Looks() {
    SetDataFolder(home / "player");
    Assets::AddRoot("build/content");
    Scenes::Load("ModeSelect5");
    Play(0.3f);
  }
  void See(const std::string& what) {
    Screens::Open("look", what);
    Play(0.6f);
  }
  template <class T>
  T& Shown(const std::string& name) {
    const auto shown = FindShown(name);
    if (!shown) throw std::runtime_error(name + " does not show:\n" + DescribeShown());
    return *shown->object->InChildren<T>();
  }
};

int PriceOfNeonCountdown() { return LookKind::Of(Look::countdown).Looks()->Find("neon")->Price(); }

}  // namespace

TEST_F(Looks, AreOpenedForCoinsAGemOrAShortBreakAndUsedAtOnce) {
  PlayerData::SetCoin(PriceOfNeonCountdown() + 50);
  PlayerData::SetGem(1);
  See("CountDownStartGame neon");
  Tap("Unlock");
  See("HealthBar neon");
  Tap("neon");  // the cell: a second tap
  AdsByHand ads;
  See("CustomPause neon");
  Tap("Unlock");
  ads.Watch();
  Play(0.3f);
  EXPECT_EQ(PlayerData::GetCoin(), 50);
  EXPECT_EQ(PlayerData::GetGem(), 0);
  EXPECT_EQ(LookKind::Of(Look::countdown).InUse(), "neon");
  EXPECT_EQ(LookKind::Of(Look::bar).InUse(), "neon");
  EXPECT_EQ(MainStorage::GetCustomGamePause(), "neon");

  See("CustomPause default");
  Tap("Use");
  EXPECT_EQ(MainStorage::GetCustomGamePause(), "");
  See("CustomPause neon");
  EXPECT_TRUE(FindShown("Use"));  // without paying again
}

TEST_F(Looks, ThatSongsDoNotUseAreNotSold) {
  GameConfig.CUSTOM_HEALTH_BAR_ENABLE = 0;
  GameConfig.CUSTOM_MAP_OR_SONG_ENABLE = GameConfig.CUSTOM_MAP_ENABLE;
  for (auto screen : {"looks", "boosts"}) {
    Screens::Open(screen);
    Play(0.6f);
    for (auto& [tile, isThere] : std::map<std::string, bool>{
             {"HealthBar", false}, {"Song", false}, {"Map", true}, {"CountDownStartGame", true}})
      EXPECT_EQ(bool(FindShown(tile)), isThere) << tile << " in " << screen;
    Screens::Close();
    Play(0.6f);
  }
  See("HealthBar neon");
  EXPECT_FALSE(FindShown("Unlock"));
}

TEST_F(Looks, StayClosedForWhoeverHasTooLittleOrHasNotReadThePrice) {
  const int tooFew = PriceOfNeonCountdown() - 1;
  PlayerData::SetCoin(tooFew);
  See("CountDownStartGame neon");
  Tap("Unlock");
  AdsByHand ads;
  See("CustomPause neon");
  Tap("Unlock");
  ads.Close();
  Frame();
  PlayerData::SetGem(9);
  See("HealthBar");
  Tap("neon");
  Tap("neon");  // in one go
  EXPECT_EQ(PlayerData::GetCoin(), tooFew);
  EXPECT_EQ(PlayerData::GetGem(), 9);
  for (Look look : {Look::countdown, Look::pause, Look::bar})
    EXPECT_FALSE(LookKind::Of(look).IsUnlocked("neon")) << NameOf(look);
}

TEST_F(Looks, ThatOnlyEventsGiveLeadToTheShopWhileNoneRuns) {
  auto all = std::make_shared<BaseCustomObjectCollection>(*LookKind::Of(Look::pause).Looks());
  all->collection.back().canUnlockByAds = false;
  LookKind::Of(Look::pause).SetLooks(all);
  See("CustomPause " + all->collection.back().id);
  Tap("Unlock");
  Play(0.3f);
  EXPECT_TRUE(IsTextShown(Translated(fromEvents)));
  EXPECT_EQ(Screens::Cover()->Owner().name, "shop");
  LookKind::Of(Look::pause).SetLooks(nullptr);
}

TEST_F(Looks, AskForOneAdOnlyThoughTheyTakeTheirTimeToCome) {
  WebClient web;  // nothing ever comes
  auto all = std::make_shared<BaseCustomObjectCollection>(*LookKind::Of(Look::pause).Looks());
  CustomObjectResource& slow = all->collection.emplace_back();
  slow.id = "slow";
  slow.cloudAssetUrl = "http://127.0.0.1:1/slow";
  slow.unlockType = UnlockType::BY_ADS;
  LookKind::Of(Look::pause).SetLooks(all);
  AdsByHand ads;
  See("CustomPause slow");
  Tap("Watch an ad");
  ads.Watch();
  Play(0.3f);
  EXPECT_FALSE(FindShown("Watch an ad"));
  EXPECT_FALSE(LookKind::Of(Look::pause).IsCustomInUse()) << "it has not come yet";
  LookKind::Of(Look::pause).SetLooks(nullptr);
}

TEST_F(Looks, OfWhichThereAreManyAreFoundByNamePlaceAndPrice) {
  See("Song");
  Shown<InputField>("Search").Set("TÍLT");
  Frame();
  EXPECT_TRUE(FindShown("tilt"));
  EXPECT_FALSE(FindShown("overwound"));
  Shown<InputField>("Search").Set("clock hill");  // where it is sung
  Frame();
  EXPECT_TRUE(FindShown("overwound"));
  EXPECT_FALSE(FindShown("tilt"));
  Shown<InputField>("Search").Set("nowhere");
  Frame();
  EXPECT_TRUE(FindShown("Nothing found"));
  Shown<InputField>("Search").Set("");
  for (auto box : {"With coins", "With gems", "With ads", "From events"}) Tap(box);
  EXPECT_TRUE(FindShown("default-song"));
  EXPECT_FALSE(FindShown("tilt"));
}

// One from a server may be damaged.
TEST_F(Looks, CanBeMadeByPlayersUnlessThatIsSwitchedOff) {
  for (int isOn : {1, 0}) {
    GameConfig.CHARACTER_BUILDER_ENABLE = isOn;
    See("Character default-bf");
    EXPECT_EQ(bool(FindShown("Make")), isOn);
  }
}

TEST_F(Looks, ThatOnlyAccompanyArePaidForOnce) {
  const std::string url = GameConfig.CUSTOM_CHARACTER_CLOUD_URL = "http://127.0.0.1:1/singers.json";
  CachedAssetStorage::SetCachedTime(DateTime::UtcNow(), url);
  WriteFile(FileDownloaderClient::GetLocalPath(url),
            R"({"data": [{"ID": "moon", "Data": "{\"animations\": [{\"name\": \"Idle\"}]}"}]})");
  StepRoutineRunner::Instance().Run(CustomCharacterList::DownloadCustomCharacterCor());
  See("Character moon");
  AdsByHand ads;
  Tap("Watch an ad");
  ads.Watch();
  Play(0.3f);
  EXPECT_TRUE(IsTextShown(Translated("This character is GF only")));
  See("Opponent moon");
  EXPECT_FALSE(FindShown("Unlock"));
  See("Companion moon");
  Tap("Use");
  Play(0.3f);
  EXPECT_EQ(LookKind::Of(Look::partner).InUse(), "moon");
}

TEST_F(Looks, ThatLackSomethingShowTheirPicture) {
  Assets::AddRoot(home);
  auto all = std::make_shared<BaseCustomObjectCollection>();
  all->collection.resize(1);
  CustomObjectResource& torn = all->collection[0];
  torn.prefabFolder = "torn";
  const char* const parts[] = {
      R"("shortNote": "@notes/short", "longNote": "@notes/long")",
      R"("tapArea": "@notes/target", "shortNote": "@notes/short", "longNote": "@notes/long")",
      R"("tapArea": "@notes/tap-area", "shortNote": "@notes/target", "longNote": "@notes/long")"};
  for (const char* has : parts) {
    torn.id += "a";
    WriteFile(home / "torn" / (torn.id + ".json"),
              R"({"components": [{"type": "NoteThemeData", )" + std::string(has) + "}]}");
    LookKind::Of(Look::notes).SetLooks(all);
    const Object& preview = Screens::Open("look", "Note")->Owner().InChildren<LookPreview>()->Owner();
    Play(0.6f);
    EXPECT_TRUE(preview.Find("Picture")->IsActive()) << has;
    EXPECT_FALSE(preview.Find("Waiting")->IsActive()) << has;
  }
  LookKind::Of(Look::notes).SetLooks(nullptr);
}

TEST_F(Looks, OfNotesArePaintedInFourSets) {
  PlayerData::SetCharacterUnlocked("NOTE-", "neon", 1);
  See("Note neon");
  Tap("Paint");
  Play(0.2f);
  auto write = [&](const std::string& text) {
    auto& red = *FindShown("Red")->object->Find("Value")->Get<InputField>();
    red.Set(text);
    red.onEnd();
    return red.Text();
  };
  EXPECT_EQ(write("51"), "51");
  EXPECT_EQ(PlayerData::GetNoteColor("neon_0", 0), Color(0.2f, 1, 1));
  EXPECT_EQ(write("99999999999"), "255");
  EXPECT_EQ(write("-7"), "255") << "is no number that can be";
  EXPECT_EQ(write(""), "0");
  Tap("Set 3");
  EXPECT_EQ(write("12"), "12");
  Tap("Set 1");
  EXPECT_EQ(PlayerData::GetNoteColor("neon_0").r, 0) << "the sets know nothing of each other";
}

TEST_F(Looks, ThatOnlyTheServerHasJoinTheListWhenItAnswers) {
  WebClient web;
  GameConfig.USER_CONTENT_URL = "http://127.0.0.1:1";  // has no pictures
  GameConfig.IS_ENABLE_ONLINE_MODE = 1;
  auto& server = *(ApplicationServerHost::server = std::make_unique<ScriptedServer>());
  const auto answer = server.GetGameResource.answer;
  server.GetGameResource.answer = [](const auto&, const auto&, const auto& fail) { fail(); };
  See("Character");
  EXPECT_FALSE(FindShown("scripted-singer"));
  server.GetGameResource.answer = answer;
  Tap("Ask again");
  EXPECT_TRUE(FindShown("Asking"));
  Tap("volta");  // meanwhile
  auto newer = std::make_shared<BaseCustomObjectCollection>(*LookKind::Of(Look::player).Looks());
  std::erase_if(newer->collection, [](auto& look) { return look.id == "volta"; });
  LookKind::Of(Look::player).SetLooks(newer);  // a list from elsewhere, without it
  Play(1);
  EXPECT_FALSE(FindShown("Asking"));
  Tap("scripted-singer");
  Play(0.5f);
  Tap("Use");
  Play(0.3f);
  EXPECT_EQ(LookKind::Of(Look::player).InUse(), "scripted-singer");
  EXPECT_TRUE(FindShown("In use"));
  LookKind::Of(Look::player).SetLooks(nullptr);
  ApplicationServerHost::server.reset();
}
