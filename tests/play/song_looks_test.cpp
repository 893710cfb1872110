#include "play/song_looks.h"

#include "charts/stage_records.h"
#include "engine/objects/template.h"
#include "lanes/tap_area_controller.h"
#include "lanes/touch_effect.h"
#include "play/combo_text_effect.h"
#include "play/song_load.h"
#include "play/text_score_bonus_effect.h"
#include "song_by_hand.h"
#include "stage/map_data.h"

using namespace quorvel;

class SongLooksTest : public SongByHand {
 protected:
  SongLooksTest() {
    preferences.Set("tap_area_transparent", 0);
    game.comboTextEffectEachTurn = Templates::Instantiate("hud/turn-combo").Get<ComboTextEffect>();
  }
  void Choose(const char* notes, const char* others) {
    preferences.Set("NOTE-InUseCharacter", notes);
    for (auto kind : {"combotext-", "combotexteachturn-", "countdown-", "healthbar-"})
      preferences.Set(std::string(kind) + "InUseCharacter", others);
  }
  TapAreaController* Targets() { return game.boards[0]->line->Get<TapAreaController>().Get(); }
};

TEST_F(SongLooksTest, AreThoseThatThePlayerHasChosen) {
  Choose("neon", "neon");
  preferences.Set("toucheffect-InUseCharacter", "bolts");
  PlayerData::SetNoteColor("neon_2", Color(0, 1, 0), 0);
  const Ref<ComboTextEffect> usualNumber = game.comboTextEffectEachTurn;
  Begin({{1, 0}});
  const auto note = game.boxSquareLongPrefab->Get<BoxBase>();
  ASSERT_TRUE(Targets());
  ASSERT_TRUE(note->dyes[2]);
  EXPECT_EQ(note->dyes[2]->Get("green"), 1);
  EXPECT_EQ(note->dyes[2]->Get("red"), 0);
  EXPECT_EQ(Targets()->sNotesLayer1[2]->material, note->dyes[2]);
  EXPECT_FALSE(note->dyes[1]) << "which the player has left as it is";
  EXPECT_EQ(note->touchEffPrefab->Get<TouchEffect>()->id, "bolts");
  EXPECT_EQ(game.mapData->textScoreBonusEffect->Get<TextScoreBonusEffect>()->id, "neon");
  EXPECT_TRUE(game.comboTextEffectEachTurn);
  EXPECT_FALSE(usualNumber);
  EXPECT_TRUE(game.mapData->introAsset);
}

TEST_F(SongLooksTest, GiveWayToTheUsualOnesWhenTheyAreGoneOrDamaged) {
  WriteFile(home / "notes/themes/fish.json", R"({"components": [{"type": "NoteThemeData"}]})");
  WriteFile(home / "combotexts/neon.json", "{");
  Assets::Reset();
  Assets::AddRoot(home);
  Assets::AddRoot("assets");
  for (auto [notes, others] : {std::pair("gone", "gone"), {"fish", "neon"}}) {
    Choose(notes, others);
    preferences.Set("toucheffect-InUseCharacter", "gone");
    Begin({{1, 0}});
    EXPECT_EQ(State(), GameState::PLAYING) << notes;
    EXPECT_FALSE(Targets()) << notes;
    EXPECT_TRUE(game.boxSquarePrefab->Get<BoxBase>()) << notes;
    EXPECT_FALSE(game.mapData->textScoreBonusEffect) << notes;
    EXPECT_FALSE(game.mapData->tapEffect) << notes;
  }
}

TEST_F(SongLooksTest, WhatAStageHangsOnItsTargetsStays) {
  Choose("neon", "");
  Ref<Object> flag, own;
  game.load.Follow("stage", "targets", [&]() -> Routine {
    own = Templates::Instantiate("notes/tap-area", &game.mapData->Owner());
    flag = Object::Make("flag", own.Get());
    game.mapData->tapArea = own;
    return {};
  });
  Begin({{1, 0}});
  ASSERT_TRUE(flag);
  EXPECT_FALSE(own);
  EXPECT_EQ(flag->Parent(), game.boards[0]->line.Get());

  preferences.Set("tap_area_transparent", 1);
  game.ChangeTapArea(Templates::Load("notes/themes/fish-targets"));
  EXPECT_EQ(flag->Parent(), game.boards[0]->line.Get());
  EXPECT_FLOAT_EQ(Targets()->sNotesLayer1[0]->color.a, 155 / 255.f);
  EXPECT_FLOAT_EQ(game.boards[0]->line->position.y, game.CalculateTapAreaPositionY(*game.boards[0]));
}
