// The screen on which players make singers of their own, out of animated pictures. It begins with a whole
// one, of which they change what they like; what they change is seen at once. Whoever has a description from
// somewhere else puts it in as a text.
//
//   Screens::Open("own-singer", "sparky");  // none: the one that the player plays with, else a new one
#pragma once
#include "engine/assets/text_asset.h"
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "engine/widgets/input_field.h"
#include "selection/looks/look_lists.h"
#include "stage/bpm_tick.h"
#include "stage/character_gif.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class CharacterBuilderView : public Page {
 public:
  void Show(const std::string& id) override;

  // ---- its buttons ----
  void OnBack();
  void OnUpdateButtonClick();  // takes the text
  void OnSwitchCharacterType();
  void OnLeftButtonClick() { ShowAnimation(animationIndex - 1); }
  void OnRightButtonClick() { ShowAnimation(animationIndex + 1); }
  void OnSaveButtonClick();
  void OnLoadButtonClick();
  void OnRemoveButtonClick();
  void UseThisCharacter();
  void ResetCharacter();  // songs have their usual singers again

 private:
  void Enabled() override;
  const LookKind& Role() const;
  std::optional<CharacterGifData> InUse() const;
  CharacterGifData& Data() const { return character->characterData; }
  void Begin(CharacterGifData definition);  // as it is kept, or as the game brings it along
  void Take(CharacterGifData definition);
  void TakeSample();
  CharacterGifData Named() const;  // as it is now, with the name that the player has typed
  void Remember();
  bool IsChanged() const;  // since then
  bool Save(const std::string& id);
  void LeaveTo(const std::string& id, std::function<void()> next);
  void CharacterDataToJson();
  void Changed();
  void RefreshCharacter();
  Routine Refresh();
  void ShowSinger();
  void ShowAnimation(int index);
  void ShowFaults();

  // ---- the rows in which it is described ----
  void LoadListCharacterDataIntoTextField();
  void AddHead(const char* title);
  Object& AddRow(const std::string& title, std::string& text, std::function<void()> changed);
  void AddPicture(std::size_t animation);
  void AddIcon(const char* title, std::string CharacterGifData::*address);
  void AddToggle(const char* title, bool& value);
  template <class Number, class Take>
  void AddNumber(Object& line, const char* title, Number value, Take take);
  template <class Number>
  void AddNumber(Object& line, const char* title, Number& value);
  template <class Number>
  void AddNumbers(const char* title, std::vector<Number>& values, std::initializer_list<const char*> titles);
  void Give(int asked, const std::string& id, const std::function<void(CharacterGifData&)>& picture);
  Routine PickPicture(std::size_t animation);
  Routine PickIcon(std::string CharacterGifData::*address);

  Ref<InputField> inputFieldId, inputFieldData;  // its name; all of it as a text
  Ref<Label> statusText;
  Ref<CharacterGif> character;
  Ref<BPMTick> beat;
  TextPtr sampleData;
  Ref<Object> tFloor;
  std::vector<PicturePtr> spritesIcon;  // player, companion, opponent
  Ref<Image> imgIconType, imgIcon, imgIconDie, imgIconFull, imgHealthBarColor;
  Ref<Object> prefabText, prefabInputField, prefabInlineInputFieldText, prefabToggle, prefabLine;
  Ref<Object> transformInputFieldHolder;

  int animationIndex = 0, roleIndex = 0;
  int opened = 0;                     // so many singers, one after the other
  std::vector<Ref<Object>> poseRows;  // by animation
  std::string keptId, kept;           // what it began with: its name, and all of it as a text
  RoutineHandle refreshing;

  FIELDS(CharacterBuilderView, Page, inputFieldId, inputFieldData, statusText, character, beat, sampleData,
         tFloor, spritesIcon, imgIconType, imgIcon, imgIconDie, imgIconFull, imgHealthBarColor, prefabText,
         prefabInputField, prefabInlineInputFieldText, prefabToggle, prefabLine, transformInputFieldHolder)
};

}  // namespace quorvel
