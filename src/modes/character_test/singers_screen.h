// The screen "singers": the whole cast, and what each of them can be heard with.
#pragma once
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "selection/songs/select_mode.h"
#include "stage/character_config.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class Character;

// One face of the list.
class CharacterItemUI : public Component, public CharacterItem {
 public:
  void SetInfo(int index, const CharacterData& character) override;
  void UnlockCharacter();  // for an ad
  void ShowCharacterDetail();

 private:
  void ShowLock();

  int id = 0;
  CharacterData data;
  Ref<Image> icon;
  Ref<Object> iconLock, btnDetail;

  FIELDS(CharacterItemUI, Component, icon, iconLock, btnDetail)
};

// Whoever was chosen last stands in the light, says hello, and has a few songs.
class CharacterDetailUI : public Page {
 public:
  static inline Ref<CharacterDetailUI> ins;

  using Page::Show;
  void Show(int charId, const CharacterData& data);

 private:
  void Created() override;
  void Enabled() override;
  void Bring(const CharacterData& data);
  void RefreshSongs();
  void SayHello();

  static inline int charId = 0;  // also when the screen comes back
  Ref<Label> txtName;
  Ref<Object> stage, listSongContainer, songUIPrefab;
  Ref<ListCharacterController> cast;
  Ref<SelectMode> selectMode;
  Ref<Character> singer_;

  FIELDS(CharacterDetailUI, Page, txtName, stage, listSongContainer, songUIPrefab, cast, selectMode)
};

}  // namespace quorvel
