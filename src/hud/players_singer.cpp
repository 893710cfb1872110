/*
 * Dresses a figure as the singer of the running game or, without a game, as the chosen one, which
 * may have to be loaded first. A singer with a figure lends its rig; one made of a picture is
 * shown as a sprite while the figure is off. Each time it is enabled, the changes of the last time
 * are undone first.
 */
#include "hud/players_singer.h"

#include "content/look_kinds.h"
#include "core/sounds/audio_manager2.h"
#include "engine/draw/sprite.h"
#include "play/game_controller.h"
#include "stage/map_data.h"

namespace quorvel {

REGISTER(PlayersSinger, Speak)

// On its feet, as tall as figures are.
static void ShowPicture(const PicturePtr& picture, Object& place) {
  const float height = 760;
  Object& shown = Object::Make("Picture", &place);
  shown.Add<Sprite>().picture = picture;
  // A picture 380 high is scaled by 2, and its middle is then raised by 380.
  const float scale = height / picture->size.y;
  shown.scale = {scale, scale};
  shown.position = {0, height / 2};
}

// What is shown again and again may have shown somebody else before.
void PlayersSinger::TakeUsualPlaces() {
  std::vector<Ref<Figure>> all = {Owner().Get<Figure>()};
  all.insert(all.end(), others.begin(), others.end());
  // Filled once, before any rig has changed places. This figure comes first and the others follow
  // in their order, which the loop below relies on.
  if (usual.empty())
    for (auto& figure : all) usual.push_back(figure->rig);
  for (std::size_t i = 0; i < all.size(); ++i) all[i]->rig = usual[i];
  all[0]->SetOn(true);
  if (const auto picture = Owner().Find("Picture")) picture->Destroy();
}

void PlayersSinger::Enabled() {
  TakeUsualPlaces();
  const auto game = GameController::THIS;
  if (!game) return void(Run(ShowChosen()));
  if (const auto singer = game->mapData ? game->mapData->CurrentMyPlayer() : nullptr)
    ShowLike(singer->Owner());
}

Routine PlayersSinger::ShowChosen() {
  const LookKind& kind = LookKind::Of(Look::player);
  if (!kind.IsCustomInUse()) co_return;
  Owner().Get<Figure>()->SetOn(false);  // nobody changes before one's eyes
  const Ref<Object> singer = co_await kind.Load();
  // On again before ShowLike(), which switches it off itself for a picture. If nothing was loaded,
  // the usual figure simply returns.
  Owner().Get<Figure>()->SetOn(true);
  if (singer) ShowLike(*singer);
}

void PlayersSinger::Speak() {
  const LookKind& kind = LookKind::Of(Look::player);
  AudioManager2::Instance().PlaySFX(kind.IsCustomInUse() ? kind.InUse() : "pip", "Audio/talk/");
}

void PlayersSinger::ShowLike(Object& singer) {
  Figure& own = *Owner().Get<Figure>();
  if (const auto figure = singer.InChildren<Figure>(true)) {
    // Must happen before own.rig is overwritten. With A here and B there, a singer B leaves B here
    // and A there.
    for (auto& other : others)
      if (other->rig == figure->rig) other->rig = own.rig;
    own.rig = figure->rig;
    return;
  }
  const auto sprite = singer.InChildren<Sprite>(true);  // one of pictures
  if (!sprite || !sprite->picture) return;
  own.SetOn(false);
  ShowPicture(sprite->picture, Owner());
}

}  // namespace quorvel
