// The player's own show: everything that can be chosen for songs, with what is in use, one tap from its list.
//
//   Screens::Open("looks");
//   Screens::Open("looks", "Note");  // and on to that list
#pragma once
#include "engine/draw/label.h"
#include "selection/looks/look_preview.h"
#include "ui/scenes/screens.h"

namespace quorvel {

// One kind of look.
class LookTile : public Component {
 public:
  void Show(const LookList& of);
  void Refresh();
  void Open();

 private:
  Ref<Image> image;
  Ref<Label> txtName;
  const LookList* list = nullptr;

  FIELDS(LookTile, Component, image, txtName)
};

class SelectCharacterViewUI : public Page {
 public:
  void Show(const std::string& link) override;

 private:
  void Enabled() override;
  void Refresh();
  void ShowSingers();

  Ref<Object> tiles, tileTemplate;
  Ref<LookPreview> player, partner, opponent;

  FIELDS(SelectCharacterViewUI, Page, tiles, tileTemplate, player, partner, opponent)
};

}  // namespace quorvel
