/*
 * Moves the singers of a stage to both sides of the lanes or out of their middle, and keeps a line
 * of words at a fixed height of the screen. Stand and LeaveMiddle both work through Move, which
 * notes the place of a mark in homes_ before it shifts it. A mark that is noted there is not moved
 * again until Return has put everything back and emptied the list. WordsOfSong gets its camera and
 * place from Hold, and places itself anew in each LateFrame.
 */
#include "play/beside_lanes.h"

#include <algorithm>
#include <array>

#include "engine/draw/group.h"
#include "engine/widgets/rect_transform.h"
#include "stage/placing.h"

namespace quorvel {

REGISTER(WordsOfSong)

// ==== singers ====

static Vec2 FootOf(const Ref<Character>& singer) { return singer->GetFootPosition().Flat(); }

// How far all who sing that part reach from their feet: to the left and the right, and up.
struct Reach {
  // Starting from 0, none of them can become negative: if a picture lies wholly to the right of
  // the feet, left stays 0.
  float left = 0, right = 0, up = 0;
};
static Reach ReachOf(const MapData& stage, CharacterRole role) {
  Reach reach;
  const auto add = [&](const Ref<Character>& singer) {
    if (!singer || !singer->spriteRenderer) return;
    const Rect area = singer->spriteRenderer->Area();
    const Placement place = singer->spriteRenderer->Owner().WorldPlacement();
    // Both top corners go into all three values, so a mirrored picture is measured as well.
    // Corners at -1.2 and 0.8 from the feet, 3 above them, give left 1.2, right 0.8 and up 3.
    for (const Vec2 corner : {Vec2(area.x, area.Top()), Vec2(area.Right(), area.Top())}) {
      const Vec2 from = place(corner) - FootOf(singer);
      reach = {std::max(reach.left, -from.x), std::max(reach.right, from.x), std::max(reach.up, from.y)};
    }
  };
  for (auto& singer : stage.*MapData::Of(role).all) add(singer);
  add(stage.*MapData::Of(role).main);
  return reach;
}

void BesideLanes::Stand(const MapData& stage, const Room& room) {
  const float middle = stage.Owner().Parent()->WorldPlacement().x;  // the view may have turned to somebody
  const float free = room.side - room.lanes;
  // Both feet are read before anybody moves, so that the sides chosen below do not depend on who
  // goes first.
  const Vec2 player = FootOf(stage.myPlayer), opponent = FootOf(stage.opPlayer);
  const auto stand = [&](CharacterRole role, Vec2 foot, bool isLeft) {
    constexpr float motion = 0.7f;
    const Reach reach = ReachOf(stage, role);
    // Inwards is towards the lanes: for whoever stands on the left that is the reach to the right.
    const float inwards = isLeft ? reach.right : reach.left, outwards = isLeft ? reach.left : reach.right;
    const float wanted = std::max(room.lanes + 0.29f * free, room.lanes + inwards + motion);
    // The edge of the view has the last word, even over the distance from the lanes. With lanes 3,
    // side 9 and an inward reach of 1.5, wanted is the greater of 4.74 and 5.2. An outward reach
    // of 2 allows up to 7, so 5.2 stays; one of 4.5 pulls the singer in to 4.5.
    const float place = std::min(wanted, room.side - outwards);
    Move(stage, role, {middle + (isLeft ? -place : place) - foot.x, 0});
  };
  // Whoever was further left stays on the left. If both feet have the same x, the player goes to
  // the right and the opponent to the left.
  stand(CharacterRole::Boyfriend, player, player.x < opponent.x);
  stand(CharacterRole::Opponent, opponent, player.x >= opponent.x);

  if (!stage.girlFriendPlayer) return;
  constexpr float pauseButton = 0.75f, highest = 2.75f;  // what is above may hang from somewhere
  const Reach reach = ReachOf(stage, CharacterRole::Girlfriend);
  const float place = std::min(room.lanes + 0.65f * free, room.side - pauseButton - reach.right);
  const Vec2 companion = FootOf(stage.girlFriendPlayer);
  // Feet more than 1 above the player's count as hovering, and others keep their height. With a
  // top of 5, a reach of 2 puts the feet at 3, and one of 3.5, cut to 2.75, at 2.25.
  const bool hovers = companion.y > player.y + 1;
  Move(stage, CharacterRole::Girlfriend,
       {middle + place - companion.x, hovers ? room.top - std::min(reach.up, highest) - companion.y : 0});
}

void BesideLanes::LeaveMiddle(const MapData& stage) {
  constexpr float nearer = 0.9f, higher = 1.7f;
  Move(stage, CharacterRole::Boyfriend, {0, -nearer});
  Move(stage, CharacterRole::Opponent, {0, -nearer});
  if (stage.girlFriendPlayer) Move(stage, CharacterRole::Girlfriend, {0, higher});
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
  // Climbs as long as the parent neither has the MapData nor holds the main singer of another
  // role, so that moving the mark takes no other main singer along. The singer has to lie below an
  // object with MapData, which ends the climb at the latest.
  Object* mark = &singer.Owner();
  while (!mark->Parent()->Get<MapData>() && !holdsOthers(*mark->Parent())) mark = mark->Parent();
  return *mark;
}

void BesideLanes::Move(const MapData& stage, CharacterRole role, Vec2 way) {
  // A copy, so that adding the main singer does not change the stage's own list.
  Characters singers = stage.*MapData::Of(role).all;
  singers.push_back(stage.*MapData::Of(role).main);
  for (auto& singer : singers) {
    if (!singer) continue;
    Object& mark = MarkOf(*singer, role, stage);
    // The main singer may be in the list as well, and several singers may share one mark. Without
    // this check it would be shifted twice, and its second home would be the shifted place.
    if (std::ranges::any_of(homes_, [&](const Home& home) { return home.mark.Get() == &mark; })) continue;
    homes_.push_back({mark, mark.position});
    PutInWorld(mark, mark.WorldPlacement().Origin() + Vec3(way));
  }
}

void BesideLanes::Return() {
  // The list is emptied first, so that marks can be moved again afterwards. Marks that are gone by
  // now are skipped.
  for (auto& [mark, position] : std::exchange(homes_, {}))
    if (mark) mark->position = position;
}

// ==== words ====

// Upright they were a part of the view, too, which shows more of the stage than the lanes' camera does.
void WordsOfSong::Hold(Ref<Camera> lanes, const Place& place) {
  // Read the first time only: later LateFrame has scaled the object and Hold has widened the line,
  // and changes would pile up.
  if (!lanes_) {
    size_ = Owner().WorldPlacement().yy;
    if (auto line = Owner().Get<RectTransform>()) width_ = line->sizeDelta.x;
  }
  lanes_ = lanes;
  place_ = place;
  constexpr int beforeNotesAndKeys = 15000;
  Owner().GetOrAdd<Group>().order = beforeNotesAndKeys;
  const Vec2 screen = lanes->PictureSize();
  // At 1920 x 1080 this is 1.458, cut to 1.45; at 1600 x 1000 it is 1.312. An upright window keeps
  // the width of the stage.
  const float wider =
      std::min(0.82f * screen.x / screen.y, 1.45f);  // beside the score; long ones shrink less there
  if (auto line = Owner().Get<RectTransform>())
    line->sizeDelta.x = width_ * (place.canWiden && screen.x > screen.y ? wider : 1);
}

void WordsOfSong::LateFrame() {
  if (!lanes_) return;
  PutInWorld(Owner(), lanes_->ScreenToWorld(lanes_->PictureSize() * Vec2(0.5f, place_.height)));
  // Dividing by the parent's scale cancels it out: with size_ 1, a place of 0.88 and a parent of
  // 2, the own scale is 0.44 and 0.88 is what shows.
  Owner().scale = Vec2(size_, size_) * (place_.size / Owner().Parent()->WorldPlacement().yy);
}

}  // namespace quorvel
