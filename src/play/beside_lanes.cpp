#include "play/beside_lanes.h"

#include <algorithm>
#include <array>

#include "engine/draw/group.h"
#include "stage/placing.h"

namespace quorvel {

REGISTER(WordsOfSong)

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

// Upright they were a part of the view, too, which shows more of the stage than the lanes' camera does.
void WordsOfSong::Hold(Ref<Camera> lanes, bool below) {
  if (!lanes_) size_ = Owner().WorldPlacement().yy;
  lanes_ = lanes;
  isBelow_ = below;
  Owner().GetOrAdd<Group>().order = below ? 1 : -1;  // before the shade behind the targets; behind the notes
}

void WordsOfSong::LateFrame() {
  if (!lanes_) return;
  const float height = isBelow_ ? 0.106f : 0.856f, larger = isBelow_ ? 1.25f : 0.88f;
  PutInWorld(Owner(), lanes_->ScreenToWorld(lanes_->PictureSize() * Vec2(0.5f, height)));
  Owner().scale = Vec2(size_, size_) * (larger / Owner().Parent()->WorldPlacement().yy);
}

}  // namespace quorvel
