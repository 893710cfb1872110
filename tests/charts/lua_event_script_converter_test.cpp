#include "charts/lua_event_script_converter.h"

#include "song.h"

using namespace quorvel;
using Converter = LuaEventScriptConverter;
using testing::ElementsAre;

namespace {

// "tag|name|1|2|3"
std::string Shown(const NoteEventData& event) {
  return event.tag + "|" + event.eventName + "|" + event.eventData1 + "|" + event.eventData2 + "|" +
         event.eventData3;
}

// The beats, or the steps, at which a condition holds.
std::vector<int> Moments(const std::string& condition) {
  std::string script = Converter::RewriteStepConditions(condition + "\n  go()\nend\n");
  std::vector<int> moments;
  for (auto& event : Converter::ConvertCurStepToDataEvent(script)) moments.push_back(event.curStep.value());
  for (auto& event : Converter::ConvertCurBeatToDataEvent(script, true))
    moments.push_back(event.curBeat.value());
  return moments;
}

}  // namespace

TEST(ScriptConverter, KnowsWhenABlockHappens) {
  for (auto& [condition, moments] : std::initializer_list<std::pair<const char*, std::vector<int>>>{
           {"if curBeat == 64 then", {64}},
           {"if curBeat == 12 or curBeat == 8 or curBeat == 12 then", {12, 8}},
           {"\tif curBeat >= 16 and curBeat < 20 then", {16, 17, 18, 19}},
           {"if curBeat > 16 and curBeat <= 20 then", {17, 18, 19, 20}},
           {"if curBeat % 2 == 0 and curBeat >= 16 and curBeat < 18 then", {16, 17}},
           {"if curStep == 130 then", {32}},
           {"if curStep > 100 and curStep < 104 then", {101, 102, 103}},
           {"if x then elseif curBeat == 24 then", {24}},
           {"if curBeat % 4 == 0 then", {}},
           {"if curStep % 16 == 0 then", {}},
           {"if curBeat > 16 then", {}},
           {"if curBeat ~= 16 then", {}},
           {"if songName == 16 then", {}},
       })
    EXPECT_EQ(Moments(condition), moments) << condition;
}

TEST(ScriptConverter, RewritesStepsThatAreBeats) {
  EXPECT_EQ(
      Converter::RewriteStepConditions("curStep==18, curStep \t% 16, curStep == x, curStep > 3, curStep"),
      "curBeat == 4, curBeat % 4, curStep == x, curStep > 3, curStep");
}

TEST(ScriptConverter, MakesEventsOfCalls) {
  for (auto& [line, event] : std::initializer_list<std::pair<const char*, const char*>>{
           {"setTextString('box', \"Hello\")", "makeLuaText-box- Hello|Lyric|box| Hello|"},
           {"makeLuaText('set','Hi',3)", "makeLuaText-Hi|Lyric|set|Hi|3"},
           {"makeLuaText('box','Hi')", "makeLuaText-Hi|Lyric||Hi|"},
           {" cameraShake('camGame', '0.01', '0.2');", "Screen Shake- 0.01- 0.2|Screen Shake| 0.01| 0.2|"},
           {"doTweenZoom('z', 'camGame', 1.2, 0.5)", "doTweenZoom- camGame- 1.2|Set Cam Zoom| 1.2| 0.5|"},
           {"doTweenZoom('z','camHUD','1.2','0.5','sineOut')",
            "doTweenZoom('z','camHUD','1.2','0.5','sineOut')|doTweenZoom|camHUD|1.2|0.5"},
           {"triggerEvent('Lyric', 'a', 'b')", "makeLuaText- a- b|Lyric| a| b|"},
           {"triggerEvent('Change Character', 'dad', 'big tock')",
            "Change Character- dad- big tock|Change Character|dad|big tock|"},
           {"triggerEvent('Add Camera Zoom', '0.015', '0.03')",
            "triggerEvent('Add Camera Zoom', '0.015', '0.03')|Add Camera Zoom| 0.015| 0.03|"},
           {"  playSound('bell')  ", "playSound('bell')|playSound|bell||"},
       }) {
    auto events = Converter::ConvertScriptLine(line, {16}, {2, 3});
    ASSERT_EQ(events.size(), 3u) << line;
    EXPECT_EQ(Shown(events[0]), event);
    EXPECT_EQ(events[0].curStep, 16);
    EXPECT_EQ(events[2].curBeat, 3);
    EXPECT_TRUE(events[0].mustHitSection);
  }
  EXPECT_TRUE(Converter::ConvertScriptLine("local x = 5", {1}, {}).empty());
}

TEST(ScriptConverter, ReadsBlocksUpToTheNextOne) {
  std::string script =
      "function onSongStart()\r\n  hello()\r\nend\r\n"
      "if curBeat == 4 then\r\n  one()\r\nend\r\n  after()\r\n"
      "if curBeat == 8 then two() end\r\n"
      "if curStep > 20 and curStep < 22 then\r\n  three()\r\nend\r\n"
      "if curBeat == 12 then\r\n  four()\r\nend\r\n";
  auto shown = [&](bool beatPass) {
    std::vector<std::string> lines;
    for (auto& event : Converter::ConvertCurBeatToDataEvent(script, beatPass)) {
      const auto moment = beatPass ? event.curBeat : event.curStep;
      lines.push_back(event.eventName + (moment ? " " + std::to_string(*moment) : ""));
    }
    return lines;
  };
  EXPECT_THAT(shown(true), ElementsAre("one 4", "after 4", "hello"))
      << "the beats' part ends at the first step";
  EXPECT_THAT(shown(false), ElementsAre("three 21", "four 21", "hello 0"));
}

TEST(ScriptConverter, SaysWhatItCannotUnderstand) {
  for (const char* script :
       {"if curBeat == 4\n go()", "if curBeat == 4 or x then\n go()", "if curBeat == four then\n go()",
        "if curBeat == 99999999999 then\n go()", "if curBeat > 0 and curBeat < 2000000000 then\n go()",
        "if curBeat == 4 then\n cameraShake('x')", "if curBeat == 4 then\n )(",
        "if curBeat == 4 then\n doTween", "if curBeat == 4 then\n function onSongStart()"}) {
    EXPECT_THROW(Converter::ConvertCurBeatToDataEvent(script, true), std::runtime_error) << script;
  }
  // A small file that would fill the memory.
  const std::string longCall =
      "if curBeat > 0 and curBeat < 90000 then\n go('" + std::string(1 << 20, 'x') + "')";
  EXPECT_THROW(Converter::ConvertCurBeatToDataEvent(longCall, true), std::runtime_error);
}
