/*
 * Loads a film for each pose of a singer and shows them through one player. Loading fills poses
 * first, then takes over the description, then the icons, since both of these look into poses. A
 * wanted pose goes through SetTrigger, which keeps its name in curAnim, to ShowPose, which puts
 * picture, size and speed on the player. ReturnToIdle then leads back to "Idle" after a time, and
 * a later call replaces the earlier one.
 */
#include "stage/character_gif.h"

#include <algorithm>

#include "core/debug_log.h"

namespace quorvel {

REGISTER(CharacterGif)

// ==== what it is made of ====

Routine CharacterGif::LoadCharacterResource() {
  if (isLoaded) co_return;
  co_await LoadPoses();
  TakeDescription();
  co_await LoadIcons();
  // Has to be set before SetTrigger below, which does nothing while it is false.
  isLoaded = true;
  for (auto& animation : characterData.animations)
    if (poses.contains(animation.name)) {
      ShowPose(animation.name);  // until there is one that is asked for
      break;
    }
  // After a second loading curAnim may still say "Idle", and SetTrigger would take the new film
  // for one that is already on.
  curAnim.clear();
  SetTrigger("Idle");
}

Routine CharacterGif::RefreshGif() {
  co_await characterData.Download();
  co_await LoadAnew();
}

Routine CharacterGif::LoadAnew() {
  // Until loading is through, SetTrigger and ApplyTempo do nothing, so the old picture stays on
  // show.
  isLoaded = false;
  co_await LoadCharacterResource();
}

Routine CharacterGif::LoadPoses() {
  std::vector<std::string> urls;
  for (auto& animation : characterData.animations)
    if (!animation.url.empty()) urls.push_back(animation.url);
  const auto loaded = co_await GifPictures::Load(std::move(urls));
  // Emptied only after the wait, so the old poses can be used while the new ones load.
  poses.clear();
  faults.clear();
  // The binding goes by position: GifAnimation must have just these six members in this order.
  for (auto& [name, url, speed, scale, x, y] : characterData.animations) {
    const auto found = loaded.find(url);
    // Of several entries with one name the first that has a picture counts.
    if (found == loaded.end() || poses.contains(name)) continue;
    const auto& [picture, fault] = found->second;
    if (picture) {
      poses[name] = picture;
    } else {
      faults[name] = fault;
      DebugLog::LogError("Error when decode gif ", name, " error ", fault, " url ", url);
    }
  }
}

// Where nobody says where its feet are, it stands on the lower edge of its picture.
static Vec2 FootOf(const CharacterGifData& singer, const std::map<std::string, GifPicturePtr>& poses) {
  if (singer.footPosition.size() == 2) return singer.FootPosition();
  // The first described pose with a picture decides. A size.y of 400 at scale 1 and yOffset 0.5
  // puts the foot at 0.5 - 400 / 200 = -1.5.
  for (auto& animation : singer.animations)
    if (const auto pose = poses.find(animation.name); pose != poses.end())
      return {animation.xOffset, animation.yOffset - pose->second->first->size.y * animation.scale / 200};
  return {};
}

void CharacterGif::TakeDescription() {
  const CharacterGifData& data = characterData;
  // Numbers that are not above zero count as not given, and the singer keeps what it had.
  if (data.scale > 0) characterSelectionScale = data.scale;
  if (data.sing_duration > 0) singDuration = data.sing_duration;
  if (data.danceEveryNumBeats > 0) danceEveryNumBeats = data.danceEveryNumBeats;
  isBoyfriendPrefab = data.is_boyfriend;
  if (footTranform) footTranform->position = FootOf(data, poses);
  // A zero in either place counts as not given: {0, 2} leaves the focus as it is.
  if (data.camera_position.size() == 2 && data.camera_position[0] != 0 && data.camera_position[1] != 0) {
    SetFocusTransform(Owner().Find("focus"));
    focusCameraTranform->position = Vec2(data.camera_position[0], data.camera_position[1]);
  }
  const auto bar = CharacterGifData::ColorOf(data.healthbar_colors),
             miss = CharacterGifData::ColorOf(data.miss_colors);
  isCustomHealthBarColor = bar.has_value();
  healthBarColor = bar.value_or(healthBarColor);
  colorChangeWhenMiss = miss.value_or(colorChangeWhenMiss);
}

// One without a face on the health bar shows itself there.
Routine CharacterGif::LoadIcons() {
  PicturePtr picture = co_await GifPictures::LoadIcon(characterData.health_icon_url);
  const PicturePtr losing = co_await GifPictures::LoadIcon(characterData.health_icon_die_url);
  // The map is sorted, so this is the first pose by name, not the first in the description.
  if (!picture && !poses.empty()) picture = poses.begin()->second->first;
  const GifFaces faces(picture);
  icon = faces.icon;
  // The losing face is the one loaded for it, else the one from the faces of the picture, else the
  // usual icon.
  iconDie = losing ? losing : faces.iconDie ? faces.iconDie : icon;
  iconFull = faces.iconFull;
  // PrepareCharacterIcon fills only empty films, so without this the old icons would outlast a new
  // loading.
  for (auto* film : {&iconAnimated, &iconDieAnimated, &iconFullAnimated}) film->clear();
  PrepareCharacterIcon();
}

// ==== what it shows ====

void CharacterGif::SetTrigger(const std::string& name) {
  if (!isLoaded) return;
  if (!HasAnimation(name))
    return DebugLog::LogWarning("Character ", characterData.id, " does not have animation ", name);
  if (curAnim == name) return;  // it goes on
  // Kept even if the pose has no picture: curAnim names what was asked for, which need not be what
  // is seen.
  curAnim = name;
  ShowPose(name);
}

// Without a picture for it, the one on show stays.
void CharacterGif::ShowPose(const std::string& name) {
  // The name must be in the description, as there is no check here; both callers see to it.
  const GifAnimation& animation = *characterData.FindAnimation(name);
  const auto pose = poses.find(animation.name);
  if (pose == poses.end() || !player) return;
  Object& holder = player->Owner();
  holder.scale = {animation.scale, animation.scale};
  holder.position = Vec2(animation.xOffset, animation.yOffset);
  holder.Get<Sprite>()->picture = pose->second->first;
  player->Open(pose->second->file);
  player->SetSpeed(SpeedOf(animation));
  player->Play();
}

// At rest it moves with the beat.
float CharacterGif::SpeedOf(const GifAnimation& animation) const {
  constexpr float fastest = 10;
  const auto pose = poses.find(animation.name);
  // One round of the film lasts danceEveryNumBeats beats: 2 seconds of film at tempo 120 and every
  // 2 beats give 2 * 120 / 60 / 2 = 2, so a round takes one second. Without a tempo, "Idle" runs
  // at its own speed like the others.
  const bool keepsTime = animation.name == "Idle" && tempo > 0 && pose != poses.end();
  const float speed = keepsTime ? pose->second->length * tempo / 60 / float(danceEveryNumBeats)
                                : animation.speed * characterData.speed;
  return std::clamp(speed, 0.f, fastest);
}

void CharacterGif::ApplyTempo(float bpm) {
  // A tempo that comes before loading is not kept, so the same one still gets through afterwards.
  if (bpm == tempo || !isLoaded) return;
  tempo = bpm;
  // Other poses keep their speed; ShowPose reads the new tempo when "Idle" comes back.
  if (const GifAnimation* idle = characterData.FindAnimation("Idle"); idle && curAnim == "Idle" && player)
    player->SetSpeed(SpeedOf(*idle));
}

void CharacterGif::ReturnToIdle(float seconds) {
  // Without this the timer of an earlier note would cut the pose of a later one short.
  if (returning) returning->Stop();
  returning = After(seconds, [this] {
    SetTrigger("Idle");
    Brighten();
  });
}

// ==== what it is asked for ====

void CharacterGif::Idle(int bpm) {
  if (curAnim == "Idle") ApplyTempo(float(bpm));
}

void CharacterGif::Sing(int direction) {
  Character::Sing(direction);
  ReturnToIdle(SingTime());
}

void CharacterGif::SingLongStart(int direction) {
  // A held note has no set length, so no timer may run until SingLongEnd starts one.
  if (returning) returning->Stop();
  Character::SingLongStart(direction);
}

void CharacterGif::SingLongEnd(int direction) {
  Character::SingLongEnd(direction);
  ReturnToIdle(SingTime());
}

void CharacterGif::MissNote(int direction) {
  Character::MissNote(direction);
  const std::string pose = std::to_string(MirrorDirection(direction));
  // Without a picture of its own for the miss, the pose for singing the same mirrored direction
  // stands in.
  if (!HasAnimation("MissNote" + pose)) SetTrigger("Sing" + pose);
  ReturnToIdle(SingTime());
}

void CharacterGif::PlayAnimationByName(const std::string& name) {
  const GifAnimation* animation = characterData.FindAnimation(name);
  const auto pose = animation ? poses.find(animation->name) : poses.end();
  if (pose == poses.end()) return;
  // Film length over speed gives the seconds of one round. The lower limit keeps a speed of 0 from
  // dividing by zero: 2 seconds of film then last 20.
  PlayAnimationByName(name, pose->second->length / std::max(SpeedOf(*animation), 0.1f));
}

void CharacterGif::PlayAnimationByName(const std::string& name, float duration) {
  // It is enough that the name is described. If that pose is already on, it is not begun again,
  // but its time counts anew.
  if (!HasAnimation(name)) return;
  SetTrigger(name);
  Brighten();
  ReturnToIdle(duration);
}

}  // namespace quorvel
