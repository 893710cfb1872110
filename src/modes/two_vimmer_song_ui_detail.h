// The screen "two-players": who of two people at one device sings which character.
#pragma once
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "selection/songs/tapped_song.h"

namespace quorvel {

class TwoVimmerSongUIDetail : public AsksBeforeSong {
 public:
  void SelectCharacter1() { Choose(true); }
  void SelectCharacter2() { Choose(false); }
  void SelectRandomCharacter();  // they take turns until chance ends it
  void Play();

 private:
  void Refresh() override;
  void PutFirstToTheRight();
  void Choose(bool isFirst);
  void ShowChoice();
  Routine Roll();

  // Character 1 is the song's player character. Whoever sits below sings the chosen one, or on the right of a
  // keyboard.
  Ref<Image> character1, character2;
  Ref<Object> selectCharacter1, selectCharacter2;
  Ref<Label> who;
  Ref<Object> seats;  // where nobody touches the screen: the keys of the two
  Ref<Label> lowerKeys, upperKeys;
  RoutineHandle rolling;

  FIELDS(TwoVimmerSongUIDetail, AsksBeforeSong, character1, character2, selectCharacter1, selectCharacter2,
         who, seats, lowerKeys, upperKeys)
};

}  // namespace quorvel
