#include "core/values/setting_controller.h"
#include "engine/objects/template.h"
#include "play/combo_text_effect.h"
#include "play/lyrics.h"
#include "play/scoring.h"
#include "play/text_score_bonus_effect.h"
#include "song_in_play.h"
#include "stage/echo_fx.h"
#include "stage/map_data.h"
#include "ui/widgets/text_animation.h"

using namespace quorvel;

class TextEffects : public SongInPlay {
 protected:
  TextEffects() {
    for (int i = 0; i < 10; ++i) digits.push_back(std::make_shared<Picture>());
  }
  std::string Number(const std::vector<Ref<Sprite>>& places) {
    std::string number;
    for (auto& place : places)
      if (place->IsOn()) number += char('0' + (std::ranges::find(digits, place->picture) - digits.begin()));
    return number;
  }
  std::vector<PicturePtr> digits;
};

TEST_F(TextEffects, AHitShowsTheCombo) {
  auto& word = *Templates::Instantiate("hud/judgement").Get<TextScoreBonusEffect>();
  word.numSpritesSource = digits;
  for (auto [combo, shown] :
       {std::pair("0", ""), {"7", "007"}, {"128", "128"}, {"1234", "1234"}, {"12345", "1234"}}) {
    word.PlayEffectByState(Judgement::GOOD, combo, "", 0);
    EXPECT_EQ(Number(word.numSprites), shown);
    EXPECT_TRUE(word.gTextGood->IsOn());
    EXPECT_FALSE(word.gTextPerfect->IsOn());
    EXPECT_GT(word.numSprites[1]->Owner().position.x, word.numSprites[0]->Owner().position.x) << combo;
  }
  word.Preview();
  EXPECT_EQ(Number(word.numSprites), "0123");
  word.SetSpriteRendererOrder(7);
  EXPECT_EQ(word.gTextPerfect->order + word.numSprites[3]->order, 14);
  word.comboColors = {Color(), Color(1, 0, 0)};
  for (auto [combo, isWarm] : {std::pair("49", false), {"50", true}, {"150", true}, {"1", false}}) {
    word.PlayEffectByState(Judgement::GOOD, combo, "", 0);
    EXPECT_EQ(word.numSprites[0]->color, word.comboColors[isWarm]) << combo;
  }
  word.numSpritesSource.resize(2);  // one from a server may lack some
  word.PlayEffectByState(Judgement::GOOD, "189", "", 0);
  EXPECT_EQ(Number(word.numSprites), "1");
}

TEST_F(TextEffects, EveryLookStandsWhereTheStageWantsIt) {
  const auto word = [](Vec2 at, float size) -> Object& {
    Object& made = Object::Make("word");
    made.Add<TextScoreBonusEffect>().id = std::to_string(size);
    made.position = at;
    made.scale = {size, size};
    return made;
  };
  game.mapData = Object::Make("stage").Add<MapData>();
  game.mapData->textScoreBonusEffect = word({1, 2}, 0.5f);
  game.scoring.TakeJudgementPlace();
  game.mapData->textScoreBonusEffect = word({}, 1);  // that the player has chosen
  const Ref<Object> shown = game.scoring.GetTextScoreBonusEffect(nullptr);
  EXPECT_EQ(shown->position, Vec3(1, 2));
  EXPECT_EQ(shown->scale, Vec2(0.5f, 0.5f));

  Object& next = word({}, 1);
  next.name = "of the next stage";
  game.mapData->textScoreBonusEffect = next;
  game.scoring.TakeJudgementPlace();
  EXPECT_EQ(game.scoring.GetTextScoreBonusEffect(nullptr)->name, "of the next stage(Clone)");
}

TEST_F(TextEffects, ATurnShowsItsNumberForAMoment) {
  auto& turn = *Templates::Instantiate("hud/turn-combo").Get<ComboTextEffect>();
  turn.numSpritesSource = digits;
  turn.ShowComboText(42);
  EXPECT_EQ(Number(turn.numSprites), "42");
  Frames(0.5);
  EXPECT_EQ(turn.container->scale, Vec2(1, 1));
  Frames(0.5);
  EXPECT_EQ(turn.container->scale, Vec2());
}

TEST_F(TextEffects, LyricsGoWhereTheChartWantsThem) {
  Frame();
  std::vector<Ref<Label>> texts;
  Object& scenery = Object::Make("scenery", &game.mapData->Owner());
  for (auto name : {"of the scenery", "first", "second"}) {
    WriteFile(
        home / "text.json",
        R"({"active": false, "components": [{"type": "Label"}, {"type": "TextAnimation", "textUI": "/", "isPlayAnimation": false, "autoHideWhenFinish": false}]})");
    Assets::AddRoot(home);
    Object& text = Templates::Instantiate("text", texts.empty() ? &scenery : &game.mapData->Owner());
    text.name = name;
    texts.push_back(text.Get<Label>());
  }
  auto sing = [&](const char* place, const char* words, const char* color) {
    NoteEventData event;
    event.eventName = "Lyric";
    event.eventData1 = place;
    event.eventData2 = words;
    event.eventData3 = color;
    game.HandleEvent(JOV::NoteEventItem(event, NoteEventKind::DATA_MUSIC_TRIGGER));
  };
  sing("second", "la", "\"FF0000\"");
  sing("nowhere", "lu", "");
  EXPECT_EQ(texts[2]->text, "<color=#FF0000>la</color>");
  EXPECT_EQ(texts[1]->text, "lu") << "a scenery may go before the line is read";
}

// Its fire is as large beside every singer.
TEST_F(TextEffects, AGreatComboSetsThePlayerOnFire) {
  Frame();
  Object& singer = Object::Make("singer", &game.mapData->Owner());
  singer.scale = {-0.5f, 0.5f};
  singer.Add<Figure>();
  game.mapData->myPlayer = singer.Add<Character>();
  game.playerCombo200EffectPrefab = Object::Make("fire");
  game.scoring.card.combo = GameConfig.COMBO_EFFECT_THRESHOLD - 1;
  game.scoring.PlayBoxTouchedEffectText({});
  ASSERT_EQ(singer.Children().size(), 1u);
  Ref<Object> fire = singer.Children()[0];
  EXPECT_EQ(fire->scale, Vec2(-2, 2));
  Frames(0.4);
  EXPECT_TRUE(game.mapData->Owner().Find("Echo"));

  Object& next = Object::Make("next", &game.mapData->Owner());
  next.layer = 1;
  next.Add<Figure>();
  game.mapData->myPlayer = next.Add<Character>();
  game.scoring.PlayBoxTouchedEffectText({});
  EXPECT_EQ(fire->Parent(), &next) << "it passes on";
  EXPECT_EQ(fire->layer, 1) << "seen by the same camera";
  EXPECT_FALSE(singer.Get<EchoFX>()->IsOn());
  for (bool isWanted : {false, true}) {
    SettingController::IsContinuosComboEffectEnable = isWanted;
    game.scoring.PlayBoxTouchedEffectText({});
    EXPECT_EQ(fire->IsActive(), isWanted);
  }
  game.scoring.CountMiss({});
  EXPECT_FALSE(fire->IsActive());
  EXPECT_FALSE(next.Get<EchoFX>()->IsOn());
}
