/*
 * Draws the challenges as a branching road and plays the light that runs along it. Build lays the
 * stops out from the start of the road map, then Show draws each one as told_ has it and starts
 * LightUp. LightUp takes the stops that are got over but not yet told, lights their lanterns,
 * sends the light down the roads that leave them and opens what follows. Stops name the one before
 * them by its index in stops_, so that order must stay as Place made it.
 */
#include "screens/challenges/challenge_controller.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/common_utils.h"
#include "core/sounds/audio_manager2.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/widgets/image.h"
#include "screens/challenges/challenge_achievement_detail.h"
#include "ui/money/reward_received_popup.h"
#include "ui/widgets/line_path.h"

namespace quorvel {

REGISTER(ChallengeAchievementItemController, OnClick)
REGISTER(ChallengeItemController)
REGISTER(ChallengeController)

// ==== a lantern ====

void ChallengeAchievementItemController::Show(const ChallengePtr& challenge,
                                              const ChallengeAchievementPtr& achievement, bool isLit) {
  challenge_ = challenge;
  achievement_ = achievement;
  Owner().name = achievement->id;
  txtTitle->SetText(achievement->Title());
  icon->picture = achievement->songFilter.Icon().Picture();  // none: the song is gone
  const bool isByAd = achievement->IsPassedByAd(challenge->id);
  byPassIcon->SetActive(isLit && isByAd);
  collectedIcon->SetActive(isLit && !isByAd);
  lantern->picture = isLit ? lit : unlit;
  halo->SetActive(isLit);
  CommonUtils::SetImageAlpha(*icon, isLit ? 1 : 0.45f);
}

void ChallengeAchievementItemController::Light() {
  // The whole stop is told to light up, but a lantern whose achievement was not passed stays dark.
  if (!achievement_->IsPassed(challenge_->id)) return;
  Show(challenge_, achievement_, true);
  PunchScale(Owner(), {0.25f, 0.25f}, 0.6f);
}

void ChallengeAchievementItemController::OnClick() {
  if (challenge_->Locked()) {
    // Ends a shake that is still running, so that quick taps do not push the row further from its
    // place.
    Tweens::Finish(Owner());
    PunchPosition(Owner(), {16, 0}, 0.35f, 8);  // it shakes its head
    return;
  }
  if (auto detail = Screens::Open<ChallengeAchievementDetail>("challenge"))
    detail->Show(challenge_, achievement_);
}

// ==== a stop ====

void ChallengeItemController::Show(const ChallengePtr& challenge, bool isOpen, bool isLit) {
  Owner().name = challenge->id;
  lockObject->SetActive(!isOpen);
  for (auto& achievement : challenge->challengeAchievements) {
    Object& row = Object::Copy(*challengeAchievementTemplate, challengeAchievementContainer.Get());
    row.SetActive(true);
    // A lit stop can still have dark lanterns: each one also needs its own achievement passed.
    row.Get<ChallengeAchievementItemController>()->Show(challenge, achievement,
                                                        isLit && achievement->IsPassed(challenge->id));
  }
}

void ChallengeItemController::Light() {
  for (auto& row : challengeAchievementContainer->AllInChildren<ChallengeAchievementItemController>())
    row->Light();
}

void ChallengeItemController::Open() {
  ScaleTo(lockObject, 0, 0.3f).With(Ease::inBack).Ended(this, [this] { lockObject->SetActive(false); });
  PunchScale(Owner(), {0.15f, 0.15f}, 0.5f);
}

// ==== the road ====

void ChallengeController::Show(const std::string&) {
  challengeRoadMap->Open();
  Build();
  // Returns before isAnyTold_ is set, so an empty road does not use up the first look.
  if (stops_.empty()) return walker->SetActive(false);
  // On the first look all that was got over before counts as told and is drawn alight at once. On
  // later looks a stop that is got over but missing from told_ is new, and LightUp plays it.
  const bool isFirstLook = !std::exchange(isAnyTold_, true);
  for (auto& stop : stops_) {
    if (!stop.challenge->IsGotOver()) told_.erase(stop.challenge->id);  // the progress may have moved away
    if (stop.challenge->IsGotOver() && isFirstLook) told_.insert(stop.challenge->id);
  }
  for (auto& stop : stops_) {
    // A stop is open if it is the start, if the one before it is told, or if it is told itself.
    // One that is newly got over is still drawn dark here, and those after it locked, so that
    // LightUp has something to change.
    const bool isReached = !stop.before || IsTold(*stops_[std::size_t(*stop.before)].challenge);
    stop.item->Show(stop.challenge, isReached || IsTold(*stop.challenge), IsTold(*stop.challenge));
    DrawRoad(stop);
  }
  walker->position = stops_[std::size_t(Latest())].place;
  scrollContainer->content->Owner().position = ShowingOf(stops_[std::size_t(LastSung())]);
  Run(LightUp());
}

void ChallengeController::Build() {
  for (auto& stop : stops_) {
    if (stop.item) stop.item->Owner().Destroy();
    // The copy of the road is not kept in the stop; it is found as the parent of its light, so the
    // line must be a direct child of the road template.
    if (stop.light) stop.light->Owner().Parent()->Destroy();
  }
  stops_.clear();
  if (challengeRoadMap->start) Place(challengeRoadMap->start, {}, -width / 2, width / 2, 0);
  float lowest = 0;
  for (auto& stop : stops_) lowest = std::min(lowest, stop.place.y);
  // Leaves half a row below the lowest stop. With rows of 420 and two of them, lowest is -630 and
  // the height 210 + 630 = 840.
  rootContainer->Get<RectTransform>()->sizeDelta.y = rowHeight / 2 - lowest;
}

// Where the road forks, each branch has a part of the width for itself.
void ChallengeController::Place(const ChallengePtr& challenge, std::optional<int> before, float left,
                                float right, int row) {
  // The sway shrinks with the square of the room, so that narrow branches stay apart. With width
  // 1040 and sway 130 the start lies at -130. If two follow it, they have half the width each and
  // lie at -260 + 32.5 = -227.5 and 260 + 32.5 = 292.5.
  const float room = (right - left) / width;
  const float x = (left + right) / 2 + (row % 2 ? sway : -sway) * room * room;
  const int place = int(stops_.size());
  Object& item = Object::Copy(*singleChallengeTemplate, rootContainer.Get());
  item.SetActive(true);
  item.position = {x, -rowHeight * (float(row) + 0.5f)};
  // A stop is added before those that follow it, so before is always a smaller index than the
  // stop's own.
  stops_.push_back({challenge, item.position.Flat(), item.Get<ChallengeItemController>(), before, nullptr});
  const auto next = challenge->NextChallenges();
  const float part = (right - left) / float(std::max<std::size_t>(next.size(), 1));
  for (std::size_t i = 0; i < next.size(); ++i)
    Place(next[i], place, left + part * float(i), left + part * float(i + 1), row + 1);
}

// It leaves straight down, and comes straight from above.
std::vector<Vec2> ChallengeController::RoadTo(const Stop& stop, float part) const {
  constexpr int pieces = 24;
  const Vec2 from = stops_[std::size_t(*stop.before)].place, to = stop.place;
  std::vector<Vec2> points;
  // Part 0 still gives one point, so LightRoad can always take the last one for the walker. Part
  // 0.5 gives 13 points and ends halfway in both directions, part 1 gives all 25.
  for (int i = 0; i <= int(part * pieces); ++i) {
    const float t = float(i) / pieces, bend = t * t * (3 - 2 * t);
    points.push_back({from.x + (to.x - from.x) * bend, from.y + (to.y - from.y) * t});
  }
  return points;
}

void ChallengeController::DrawRoad(Stop& stop) {
  if (!stop.before) return;
  Object& road = Object::Copy(*roadTemplate, rootContainer.Get());
  road.SetActive(true);
  road.SetSiblingIndex(0);  // below the lanterns
  const auto lines = road.AllInChildren<LinePath>(true);
  for (auto& line : lines) line->points = RoadTo(stop, 1);
  auto& rim = lines.front()->points;  // ends early, or it would show across the next road
  rim.erase(rim.begin());
  rim.pop_back();
  // The order of the lines in the template matters: the first is the rim, the last the light. The
  // light stays only if the stop that the road leaves is told; otherwise LightRoad lays its points
  // later.
  stop.light = lines.back();
  if (!IsTold(*stops_[std::size_t(*stop.before)].challenge)) stop.light->Clear();
}

// The last one that was passed, or the first.
int ChallengeController::Latest() const {
  int latest = 0;
  for (std::size_t i = 0; i < stops_.size(); ++i)
    if (IsTold(*stops_[i].challenge)) latest = int(i);
  return latest;
}

// Whoever comes back from a song finds the map as it was; otherwise it shows how far one is.
int ChallengeController::LastSung() const {
  const auto errand = ChallengeErrand::Of(LevelController::ins->presentPlay);
  const auto sung = std::ranges::find_if(
      stops_, [&](auto& stop) { return errand && stop.challenge->id == errand->PlayingChallenge->id; });
  return sung == stops_.end() ? Latest() : int(sung - stops_.begin());
}

// Where the content lies while this stop is in the middle of the view, as far as it goes.
Vec2 ChallengeController::ShowingOf(const Stop& stop) const {
  const float view = RectTransform::Of(&scrollContainer->Owner())->Size().y;
  const float most = std::max(0.f, RectTransform::Of(rootContainer.Get())->Size().y - view);
  // With a view of 1600 and content of 2100 it goes from 0 to 500: a stop at -1050 gives 250, one
  // at -210 is held at 0 and one at -1890 at 500.
  return {0, std::clamp(-stop.place.y - view / 2, 0.f, most)};
}

// ==== it lights up ====

Routine ChallengeController::LightUp() {
  for (std::size_t i = 0; i < stops_.size(); ++i) {
    const Stop& stop = stops_[i];
    if (!stop.challenge->IsGotOver() || IsTold(*stop.challenge)) continue;
    MoveTo(scrollContainer->content->Owner(), ShowingOf(stop), 0.4f);
    co_await Seconds(0.7f);
    // A reward that is still shown would hide the light, so it has to be closed first.
    co_await Until(
        [] { return !RewardReceivedPopup::Exists() || !RewardReceivedPopup::Instance().IsShown(); });
    // Marked only when its turn has come, so a stop that LightUp has not reached stays new for the
    // next time the map is shown.
    told_.insert(stop.challenge->id);
    stop.item->Light();
    AudioManager2::Instance().PlaySFX("relight");
    co_await Seconds(0.6f);
    for (auto& next : stops_)
      if (next.before == int(i)) LightRoad(next);
    if (!stop.challenge->HasNextChallenge()) continue;
    // As long as LightRoad takes, so the locks open when the light arrives.
    co_await Seconds(1.2f);
    for (auto& next : stops_)
      if (next.before == int(i)) next.item->Open();
    AudioManager2::Instance().PlaySFX("unlock");
  }
}

// The first of the ways that open is where it leads on.
void ChallengeController::LightRoad(const Stop& stop) {
  const bool isFirst =
      stops_[std::size_t(*stop.before)].challenge->NextChallenges().front() == stop.challenge;
  if (isFirst) MoveTo(scrollContainer->content->Owner(), ShowingOf(stop), 1.2f);
  // The stop is captured by value, since Build empties stops_. If the road was destroyed
  // meanwhile, its light is gone and the rest is skipped.
  Change(this, 0.f, 1.f, 1.2f, [this, stop, isFirst](float part) {
    if (!stop.light) return;
    stop.light->points = RoadTo(stop, part);
    if (isFirst) walker->position = stop.light->points.back();
  });
}

}  // namespace quorvel
