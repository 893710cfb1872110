/*
 * Fills a page with a tile for each kind of look that is on, and shows the player, partner and
 * opponent in use in three previews. Enabled copies the tiles from one template and listens for a
 * change of look, upon which Refresh renews the tiles' pictures and the singers. A tile points to
 * its entry in lookLists and opens that list by its link.
 */
#include "selection/looks/select_character_view_ui.h"

#include "core/texts/text_translator.h"
#include "engine/widgets/late_picture.h"
#include "selection/looks/character_select.h"

namespace quorvel {

REGISTER(LookTile, Open)
REGISTER(SelectCharacterViewUI)

// ==== one kind ====

void LookTile::Show(const LookList& of) {
  list = &of;
  Owner().name = of.link;
  txtName->SetText(Translated(of.title));
  Refresh();
}

void LookTile::Refresh() { LatePicture::Show(*image, list->InUse().iconSprite); }

void LookTile::Open() { Screens::Open("look", list->link); }

// ==== all of them ====

void SelectCharacterViewUI::Enabled() {
  for (auto& list : lookLists) {
    if (!list.Kind().IsOn()) continue;
    Object& tile = Object::Copy(*tileTemplate, tiles.Get());
    tile.SetActive(true);
    tile.Get<LookTile>()->Show(list);
  }
  CharacterSelect::onCharacterChange.Add(*this, [this] { Refresh(); });
  ShowSingers();
}

void SelectCharacterViewUI::Show(const std::string& link) {
  if (!link.empty()) Screens::Open("look", link);
}

void SelectCharacterViewUI::Refresh() {
  for (auto& tile : tiles->AllInChildren<LookTile>()) tile->Refresh();
  ShowSingers();
}

void SelectCharacterViewUI::ShowSingers() {
  for (auto& [look, place] :
       {std::pair(Look::player, player), {Look::partner, partner}, {Look::opponent, opponent}}) {
    const LookList& list = LookList::Of(look);
    const CustomObjectResource singer = list.InUse();
    // Showing the same singer again would empty the preview and load it anew, so only a changed id
    // gets through.
    if (place->Shown() != singer.id) place->Show(list, singer);
  }
}

}  // namespace quorvel
