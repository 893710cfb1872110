#include "play/chart_events.h"

#include "core/values/setting_controller.h"
#include "play/set_full_screen_effect.h"
#include "play/stage_camera.h"
#include "song_by_hand.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

using namespace quorvel;

class ChartEventsTest : public SongByHand {
 protected:
  ChartEventsTest() {
    game.SetOn(false);  // only its show is asked
    game.mapData = Object::Make("stage").Add<MapData>();
    game.musicController->ChangeBPM(120);
    game.musicController->timePerBeat = 0.5f;
    game.camera.Fit(6);
  }
  void Play(const char* name, std::string first = "", std::string second = "", std::string third = "") {
    NoteEventData event;
    event.eventName = name;
    event.eventData1 = first;
    event.eventData2 = second;
    event.eventData3 = third;
    game.HandleEvent(JOV::NoteEventItem(event, NoteEventKind::DATA_MUSIC_TRIGGER));
  }
  float Size() const { return game.mapCamera->size; }
  float Scale() const { return game.mapData->Owner().scale.x; }
};

TEST_F(ChartEventsTest, WhatIsMissingOrUnreadableTakesItsUsualValue) {
  for (const char* nothing : {"", "soon", "nan", "inf"}) {
    Play("Add Camera Zoom", nothing, nothing, nothing);
    EXPECT_NEAR(Size(), 6 * (1 - 0.015f), 1e-4f) << nothing;
    Frames(0.55);
    EXPECT_NEAR(Size(), 6, 1e-4f) << "within a beat";
  }
  Play("Set Cam Zoom", " +2.0", "", "outquad");
  Frames(0.25);
  EXPECT_NEAR(Size(), 3.75f, 0.1f) << "three quarters of the way";
  Frames(0.3);
  EXPECT_NEAR(Size(), 3, 1e-4f);
}

TEST_F(ChartEventsTest, AStageNeverLosesItsSize) {
  Play("Add Map Zoom", "0.5", "-1");
  Frames(0.6);
  EXPECT_EQ(Scale(), 1);
  Play("Add Map Zoom");
  Frames(0.6);
  EXPECT_NEAR(Scale(), 1.015f - 0.03f / 1.03f, 1e-4f);
}

TEST_F(ChartEventsTest, AnUnknownEventIsNamedOnce) {
  LogCapture log;
  Play("Dance, all of you!");
  Play("Dance, all of you!");
  EXPECT_EQ(log.lines.size(), 1u);
  EXPECT_NE(log.lines.at(0).find("Dance, all of you!"), std::string::npos);
}

// ---- effects over the picture ----

class FullScreenEffectTest : public ChartEventsTest {
 protected:
  SetFullScreenEffect& Make() {
    auto shader = std::make_shared<Shader>("float amount = 1;\n---\n");
    return Object::Make("effect").Add<SetFullScreenEffect>(
        [&](SetFullScreenEffect& made) { made.material = std::make_shared<Material>(shader); });
  }
  const std::vector<MaterialPtr>& Effects() const { return game.mainCamera->effects; }
};

TEST_F(FullScreenEffectTest, ObeysTheQualityAndLeavesWithItsStage) {
  auto& effect = Make();
  Keep("setting_quality", int(QualityLevel::Low));
  effect.AddEffect();
  EXPECT_TRUE(Effects().empty());
  Keep("setting_quality", int(QualityLevel::High));
  effect.AddEffect();
  auto& other = Make();
  other.AddEffect();
  effect.AddEffect();
  ASSERT_EQ(Effects().size(), 2u) << "each once";
  const MaterialPtr last = Effects()[1];
  effect.Owner().DestroyNow();
  ASSERT_EQ(Effects().size(), 1u);
  EXPECT_NE(Effects()[0], last);
}

TEST_F(FullScreenEffectTest, BringsAllOfItsOthers) {
  auto& effect = Make();
  effect.others = {Make().material, Make().material};
  effect.ThemNhieuHieuUng();
  EXPECT_EQ(Effects(), (std::vector{effect.material, effect.others[0], effect.others[1]}));
  effect.RemoveEffect();
  EXPECT_TRUE(Effects().empty());
}

TEST_F(FullScreenEffectTest, MovesItsNumbers) {
  auto& effect = Make();
  effect.AddEffect();
  const Material& material = *Effects()[0];
  effect.SetShaderProperty("amount:0:0.5");
  EXPECT_EQ(material.Get("amount"), 0.5f);
  effect.AddShaderPropertyValue("amount:1:0.5");
  Frames(0.5);
  EXPECT_NEAR(material.Get("amount"), 0.75f, 0.02f);
  effect.SetShaderProperty("amount:2");
  effect.AddShaderPropertyValue("amount:0.5:much");
  Frames(1);
  EXPECT_NEAR(material.Get("amount"), 0.75f, 0.02f) << "what cannot be read changes nothing";
  effect.SetShaderPropertyAutoResetValueToDefaultData("amount:0:10:");
  Frames(1);
  EXPECT_NEAR(material.Get("amount"), 0, 0.01f);

  LogCapture log;
  effect.SetShaderProperty("amuont:1:0.5");
  effect.SetShaderPropertyAutoResetValueToDefaultData("amuont:1:10:");
  Frames(0.5);
  EXPECT_EQ(log.lines.size(), 1u) << "a misspelt one is named once";
}
