// The word that Mossop's post has lost, in its song.
#include "engine/widgets/shown.h"
#include "modes/word_game/text_game_controller.h"
#include "played_song.h"

using namespace quorvel;

namespace {

class WordGame : public PlayedSong {
 protected:
  void Open(const std::string& song) {
    auto& game = Load(song);
    game.notDie = true;
    for (int frames = 0; frames < 60 * 60 && !IsOpen(); ++frames) engine->Step(frame);
    ASSERT_TRUE(IsOpen());
    TextGameController& words = *TextGameController::ins;
    words.onTrueText.Add(words, [this] { told += "right "; });
    words.onWrongText.Add(words, [this] { told += "wrong "; });
    words.onOutOfTime.Add(words, [this] { told += "late "; });
    words.onClose.Add(words, [this] { told += "closed "; });
    words.onCompleteText.Add(words, [this] { told += "done "; });
  }
  void TearDown() override {
    GameController::notDie = false;
    PlayedSong::TearDown();
  }
  bool IsOpen() const {
    return TextGameController::ins && TextGameController::ins->Owner().Children().front()->IsActive();
  }
  void Wait(float seconds) {
    for (float passed = 0; passed < seconds; passed += frame) engine->Step(frame);
  }
  // The letters in their order, as their pictures show them.
  std::string Phrase() const {
    std::string phrase;
    for (Object* slot : TextGameController::ins->Owner().Find("Panel/Envelope/Address")->Children())
      if (slot->IsActive())
        for (char letter = 'A'; letter <= 'Z'; ++letter)
          if (slot->Get<ImageAnimate>()->spriteList.front() ==
              Assets::Load<Picture>(std::string("stages/address/") + letter))
            phrase += letter;
    return phrase;
  }
  // The stamp with that letter, counted from the left.
  int LaneOf(char letter) const {
    const auto& stamps = TextGameController::ins->Owner().Find("Panel/Stamps")->Children();
    for (std::size_t i = 0; i < stamps.size(); ++i)
      if (stamps[i]->IsActive() && stamps[i]->Get<Label>()->text == std::string(1, letter)) return int(i);
    ADD_FAILURE() << "there is no " << letter;
    return 0;
  }

  std::string told;
};

std::string Solved(std::size_t letters) {
  std::string told;
  for (std::size_t i = 0; i < letters; ++i) told += "right ";
  return told + "closed done ";
}

}  // namespace

TEST_F(WordGame, IsSolvedByFingersTypingOrAPad) {
  Buttons typing(InputEvent::keyDown, InputEvent::keyUp, {});
  Buttons pad(InputEvent::buttonDown, InputEvent::buttonUp, {13, 12, 11, 14});
  for (int hands = 0; hands < 3; ++hands) {
    SCOPED_TRACE(hands);
    told.clear();
    Open("better-late normal");
    LaneGameController& game = *LaneGameController::THIS;
    Fingers fingers(game);
    const std::string phrase = Phrase();
    const int misses = game.scoring.card.missCount, score = game.scoring.card.score;
    for (char letter : phrase) {
      const int lane = LaneOf(letter), key = letter - 'A' + 'a';
      for (bool down : {true, false}) {
        if (hands == 0) fingers.Press(lane, down);
        if (hands == 1)
          Input::The().Feed({.kind = down ? InputEvent::keyDown : InputEvent::keyUp, .id = key});
        if (hands == 2) pad.Press(lane, down);
        Wait(0.1f);
      }
    }
    EXPECT_EQ(told, Solved(phrase.size()));
    EXPECT_EQ(game.scoring.card.score, score + 200);
    EXPECT_EQ(game.scoring.card.missCount, misses) << "no lane was pressed";
  }
}

TEST_F(WordGame, EndsWithAWrongLetterAndItsClockRestsInAPause) {
  Open("better-late normal");
  LaneGameController& game = *LaneGameController::THIS;
  game.PauseGame();
  Wait(15);
  EXPECT_EQ(told, "");
  game.ResumeGame();
  Wait(15);
  EXPECT_EQ(told, "late closed ");

  told.clear();
  Open("better-late normal");
  const std::string phrase = Phrase();
  const char wrong = phrase[phrase.find_first_not_of(phrase[0])];
  Fingers(*LaneGameController::THIS).Press(LaneOf(wrong), true);
  Wait(0.1f);
  EXPECT_EQ(told, "wrong closed ");
  EXPECT_TRUE(IsTextShown("Wrong letter!"));
  EXPECT_TRUE(LaneGameController::THIS->flow.canTouchedNote);
}

// Whoever sings Mossop's part has no time for it.
TEST_F(WordGame, StaysAwayFromWhoeverHasNotesToHit) {
  LoadAnyWay("better-late normal TwoVimmer");
  for (int frames = 0; frames < 50 * 60; ++frames) {
    engine->Step(frame);
    ASSERT_FALSE(IsOpen());
  }
}
