// One choice out of several, which open below it.
#pragma once
#include "engine/widgets/button.h"
#include "engine/widgets/rect_transform.h"

namespace engine {

class Label;

struct Option : Record {
  std::string text;
  PicturePtr picture;

  FIELDS(Option, Record, text, picture)
};

// The open list stands above everything else on its canvas; a tap beside it closes it.
class DropDown : public Button {
 public:
  Event<int> onChange;

  int Value() const { return value; }
  void Set(int to, bool tell = true);  // silently when code only fills in what is stored
  void SetValue(int to) { Set(to); }
  const std::vector<Option>& Options() const { return options; }
  void SetOptions(std::vector<Option> to);

  void Tap() override;
  void Open();
  void Close();
  bool IsOpen() const { return bool(shield_); }

 protected:
  void Enabled() override { Show(); }
  void Disabled() override;

 private:
  void Show();
  void MakeRows();
  void Raise();

  std::vector<Option> options;
  int value = 0;
  Ref<Label> label;         // the choice
  Ref<Image> picture;       // its picture
  Ref<RectTransform> list;  // inactive until it opens
  Ref<Button>
      row;  // the model of an option, somewhere in the list; its Label and its child "Picture" are filled

  struct Place {
    int index;  // among its siblings
    Vec3 position;
    Vec2 scale, anchorMin, anchorMax, sizeDelta;
  };
  Place closed_;  // of the list
  Ref<Object> listParent_, shield_;
  std::vector<Ref<Object>> rows_;

  FIELDS(DropDown, Button, options, value, label, picture, list, row, onChange)
};

}  // namespace engine
