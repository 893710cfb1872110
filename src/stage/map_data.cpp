#include "stage/map_data.h"

#include "core/game_config.h"

namespace quorvel {

REGISTER(MapData)

void MapData::Started() {
  if (noteMappingData) noteMappingData->listRuntime.clear();
  if (videoPlayer) videoPlayerDefaultPosition = videoPlayer->Owner().position;
}

void MapData::ResetVideoPlayerPositionToDefault() {
  if (videoPlayer) videoPlayer->Owner().position = videoPlayerDefaultPosition;
}

float MapData::VoiceBpmBefore() const {
  return voiceBpmDeltaBefore > 0 ? voiceBpmDeltaBefore : GameConfig.VOICE_BPM_BEFORE;
}
float MapData::VoiceBpmAfter() const {
  return voiceBpmDeltaAfter > 0 ? voiceBpmDeltaAfter : GameConfig.VOICE_BPM_AFTER;
}
float MapData::CameraWidth() const { return cameraWidth > 0 ? cameraWidth : GameConfig.CAMERA_DEFAULT_WIDTH; }

// ---- singers ----
static bool HasVoice(const Ref<Character>& singer) { return singer && singer->IsVoiceEnabled(); }

bool MapData::HasVoicePlayer() const { return voiceData && (HasVoice(myPlayer) || HasVoice(opPlayer)); }
bool MapData::HasBothVoicePlayer() const { return voiceData && HasVoice(myPlayer) && HasVoice(opPlayer); }

Characters MapData::WithTag(const Characters& all, Ref<Character> main, const std::string& tag) {
  Characters found;
  if (!tag.empty())
    for (auto& singer : all)
      if (singer && singer->Owner().IsActiveInScene() && singer->HasTag(tag)) found.push_back(singer);
  if (found.empty() && main) found.push_back(main);
  return found;
}

Characters MapData::GetPlayer(const std::string& tag) const {
  Characters all = GetMyPlayer(tag);
  for (auto& others : {GetOpPlayer(tag), GetGirlFriendPlayer(tag)})
    all.insert(all.end(), others.begin(), others.end());
  return all;
}

Characters MapData::GetPlayers(const BoxBaseData& note) {
  bool isCompanions = isUseGfSection && note.gfSection && girlFriendPlayer;
  auto& active = isCompanions          ? activeGirlFriendPlayer
                 : note.mustHitSection ? activeMyPlayer
                                       : activeOpPlayer;
  Characters singers = isCompanions          ? GetGirlFriendPlayer(note.note_tag)
                       : note.mustHitSection ? GetMyPlayer(note.note_tag)
                                             : GetOpPlayer(note.note_tag);
  if (!singers.empty()) active = singers.front();
  return singers;
}

// ---- who stands where ----
void MapData::SwapCharacter(Character& one, Character& other, bool scaled) {
  Object &here = one.Owner(), &there = other.Owner();
  Vec2 oneScale = here.scale, otherScale = there.scale;
  if (scaled) {
    float size = one.characterSelectionScale / other.characterSelectionScale;
    float facing = one.isBoyfriendPrefab == other.isBoyfriendPrefab ? 1.f : -1.f;
    here.scale = Vec2(facing * otherScale.x, otherScale.y) * size;
    there.scale = Vec2(facing * oneScale.x, oneScale.y) * (1 / size);
  } else {
    here.scale.x = -oneScale.x;
    there.scale.x = -otherScale.x;
  }
  Object* parent = here.Parent();
  here.SetParent(there.Parent());
  there.SetParent(parent);
  std::swap(here.position, there.position);
  std::swap(here.name, there.name);
  const int order = one.GetSortingOrder();
  one.SetSortingOrder(other.GetSortingOrder());
  other.SetSortingOrder(order);
}

void MapData::SwapCharacter() {
  for (auto& singer : myPlayers)
    if (singer) singer->SetSwapDirection(CharacterRole::Boyfriend);
  for (auto& singer : opPlayers)
    if (singer) singer->SetSwapDirection(CharacterRole::Opponent);
  if (myPlayer) myPlayer->SetSwapDirection(CharacterRole::Boyfriend);
  if (opPlayer) opPlayer->SetSwapDirection(CharacterRole::Opponent);
  std::swap(myPlayer, opPlayer);
  std::swap(myPlayers, opPlayers);
  activeMyPlayer = myPlayer;
  activeOpPlayer = opPlayer;
}

}  // namespace quorvel
