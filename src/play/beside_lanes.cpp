#include "play/beside_lanes.h"

#include <algorithm>
#include <array>

#include "engine/draw/group.h"
#include "stage/placing.h"

namespace quorvel {

REGISTER(WordsBelowLanes)

// ==== singers ====

static Vec2 FootOf(const Ref<Character>& singer) { return singer->GetFootPosition().Flat(); }

void BesideLanes::Stand(const MapData& stage, const Room& room) {
  constexpr float halfSinger = 1.5f, halfCompanion = 1.8f, below = 2.75f;  // with room for the pause button
  const float free = room.side - room.lanes;
  const float singers =
      std::clamp(room.lanes + 0.29f * free, room.lanes + halfSinger, room.side - halfSinger);
  const float companions = std::min(room.lanes + 0.65f * free, room.side - halfCompanion);

  const float middle = stage.Owner().Parent()->WorldPlacement().x;  // the view may have turned to somebody
  const Vec2 player = FootOf(stage.myPlayer), opponent = FootOf(stage.opPlayer);
  const float side = player.x < opponent.x ? -singers : singers;
  Move(stage, CharacterRole::Boyfriend, {middle + side - player.x, 0});
  Move(stage, CharacterRole::Opponent, {middle - side - opponent.x, 0});
  if (!stage.girlFriendPlayer) return;
  const Vec2 companion = FootOf(stage.girlFriendPlayer);
  const bool hovers = companion.y > player.y + 1;
  Move(stage, CharacterRole::Girlfriend,
       {middle + companions - companion.x, hovers ? room.top - below - companion.y : 0});
}

// What goes with a singer: usually a mark of the stage, with a shadow on the floor.
static Object& MarkOf(const Character& singer, CharacterRole role, const MapData& stage) {
  const auto holdsOthers = [&](const Object& part) {
    return std::ranges::any_of(
        std::array{CharacterRole::Boyfriend, CharacterRole::Opponent, CharacterRole::Girlfriend},
        [&](CharacterRole other) {
          const auto& main = stage.*MapData::Of(other).main;
          return other != role && main && main->Owner().IsBelow(part);
        });
  };
  Object* mark = &singer.Owner();
  while (!mark->Parent()->Get<MapData>() && !holdsOthers(*mark->Parent())) mark = mark->Parent();
  return *mark;
}

void BesideLanes::Move(const MapData& stage, CharacterRole role, Vec2 way) {
  Characters singers = stage.*MapData::Of(role).all;
  singers.push_back(stage.*MapData::Of(role).main);
  for (auto& singer : singers) {
    if (!singer) continue;
    Object& mark = MarkOf(*singer, role, stage);
    if (std::ranges::any_of(homes_, [&](const Home& home) { return home.mark.Get() == &mark; })) continue;
    homes_.push_back({mark, mark.position});
    PutInWorld(mark, mark.WorldPlacement().Origin() + Vec3(way));
  }
}

void BesideLanes::Return() {
  for (auto& [mark, position] : std::exchange(homes_, {}))
    if (mark) mark->position = position;
}

// ==== words ====

void WordsBelowLanes::Created() {
  home_ = Owner().position;
  scale_ = Owner().scale;
}

void WordsBelowLanes::Hold(Ref<Camera> lanes) {
  Owner().position = home_;
  Owner().scale = scale_;
  Owner().GetOrAdd<Group>().order = lanes ? 1 : 0;  // before the shade behind the targets
  constexpr float larger = 1.25f;  // there than on the stage, which its own camera sees from nearer
  size_ = Owner().WorldPlacement().yy * larger;
  lanes_ = lanes;
}

// The stage moves below them.
void WordsBelowLanes::LateFrame() {
  if (!lanes_) return;
  constexpr float height = 0.106f;  // of the screen: between the targets and the score line
  PutInWorld(Owner(), lanes_->ScreenToWorld(lanes_->PictureSize() * Vec2(0.5f, height)));
  Owner().scale = Vec2(size_, size_) * (1 / Owner().Parent()->WorldPlacement().yy);
}

}  // namespace quorvel
