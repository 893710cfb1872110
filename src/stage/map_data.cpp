#include "stage/map_data.h"

#include "content/custom_character_list.h"
#include "core/debug_log.h"
#include "core/values/game_config.h"
#include "stage/bpm_tick.h"
#include "ui/widgets/text_animation.h"

namespace quorvel {

REGISTER(MapData)

// Stages may share a mapping. Its song reads it in the frame in which the stage comes.
void MapData::Created() {
  if (noteMappingData) noteMappingData->listRuntime.clear();
}

void MapData::Started() {
  if (videoPlayer) videoPlayerDefaultPosition = videoPlayer->Owner().position;
}

void MapData::DisableAllInGameTextAnimation() {
  for (auto& text : Owner().AllInChildren<TextAnimation>(true)) text->Owner().SetActive(false);
}

void MapData::MoveVideoPlayerOutOfSight() {
  if (videoPlayer) videoPlayer->Owner().position = outOfSight;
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
  if (!singers.empty()) {
    active = singers.front();
    TurnFacesTo(*active);
  }
  return note.isMainNote || !hasCharacterShadow ? singers : GetSubPlayers(singers);
}

void MapData::TurnFacesTo(const Character& singer) {
  for (auto role : {CharacterRole::Boyfriend, CharacterRole::Opponent, CharacterRole::Girlfriend}) {
    if (auto& main = this->*Of(role).main) main->LookAt(singer);
    for (auto& one : this->*Of(role).all)
      if (one) one->LookAt(singer);
  }
}

// ---- shadows ----
static bool IsFigure(const Character& singer) {
  return singer.spriteRenderers.size() == 1 && singer.Owner().Get<Figure>();
}

Characters MapData::GetSubPlayers(const Characters& singers) {
  Characters shadows;
  for (auto& singer : singers)
    if (singer->Owner().IsActiveInScene())
      shadows.push_back(singer->hasShadow && IsFigure(*singer) ? ShadowOf(*singer) : singer);
  return shadows;
}

Ref<Character> MapData::ShadowOf(const Character& singer) {
  const Object& object = singer.Owner();
  auto& shadow = subCharactersHash[object.name];
  if (!shadow) {
    Object& made = Object::Make(object.name + "_Sub", object.Parent());
    made.layer = object.layer;
    made.SetSiblingIndex(0);  // behind the singer, before everything further back
    made.Add<Figure>().order = singer.GetSortingOrder();
    auto& animator = made.Add<Animator>();
    shadow = made.Add<SubCharacter>([&](SubCharacter& it) { it.animator = animator; });
    shadow->TakeAfter(singer);
    auto color = Assets::Load<JOVColor>("maps/ColorSubCharacter");
    shadow->color = color ? std::make_shared<JOVColor>(*color) : nullptr;
    if (auto clock = BPMTick::OfSong) clock->Add(made);
  }
  shadow->CopyProperty(singer);
  return shadow;
}

// ---- who stands where ----
const MapData::Role& MapData::Of(CharacterRole role) {
  static const Role roles[] = {
      {&MapData::myPlayer, &MapData::activeMyPlayer, &MapData::myPlayers},
      {&MapData::opPlayer, &MapData::activeOpPlayer, &MapData::opPlayers},
      {&MapData::girlFriendPlayer, &MapData::activeGirlFriendPlayer, &MapData::girlFriendPlayers}};
  return roles[std::size_t(role)];
}

// As large as its kind is in the place of another one that has this scale, and looking the same way.
static Vec2 ScaleInPlaceOf(const Character& other, Vec2 scale, const Character& newcomer) {
  const float size = newcomer.characterSelectionScale / other.characterSelectionScale;
  const float facing = newcomer.isBoyfriendPrefab == other.isBoyfriendPrefab ? 1.f : -1.f;
  return Vec2(facing * scale.x, scale.y) * size;
}

void MapData::SwapCharacter(Character& one, Character& other, bool scaled) {
  Object &here = one.Owner(), &there = other.Owner();
  const Vec3 oneFoot = one.GetFootPosition(), otherFoot = other.GetFootPosition();
  const Vec2 oneScale = here.scale, otherScale = there.scale;
  here.scale = scaled ? ScaleInPlaceOf(other, otherScale, one) : Vec2(-oneScale.x, oneScale.y);
  there.scale = scaled ? ScaleInPlaceOf(one, oneScale, other) : Vec2(-otherScale.x, otherScale.y);
  Object* parent = here.Parent();
  here.SetParent(there.Parent());
  there.SetParent(parent);
  one.SetPosition(otherFoot);
  other.SetPosition(oneFoot);
  std::swap(here.name, there.name);
  std::swap(here.layer, there.layer);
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
  isSwapped_ = !isSwapped_;
  std::swap(myPlayer, opPlayer);
  std::swap(myPlayers, opPlayers);
  activeMyPlayer = myPlayer;
  activeOpPlayer = opPlayer;
}

// ---- other singers ----
static bool IsOfPictures(const Character& singer) { return dynamic_cast<const GifCharacter*>(&singer); }

bool MapData::IsValidCharacterFormat(const Character& singer) {
  if (IsFigure(singer)) return true;
  if (IsOfPictures(singer)) return false;  // it always takes the place as a whole
  LogError("Character invalid format :: " + singer.Owner().name);
  return false;
}

// Our companions hover, each on something of its own.
void MapData::StandOnGround(Character& companion) {
  if (!myPlayer) return;
  constexpr float behind = 0.4f;
  Vec3 foot = companion.GetFootPosition();
  foot.y = myPlayer->GetFootPosition().y + behind;
  companion.SetPosition(foot);
}

void MapData::ChangeCharacterInfo(Character& target, Character& source, CharacterRole role) {
  const std::string tag = target.tag;
  const std::vector<std::string> tags = target.tags;
  Ref<Character> singer = target;
  if (IsValidCharacterFormat(target) && IsValidCharacterFormat(source)) {
    const Vec3 foot = target.GetFootPosition();
    target.Owner().scale = ScaleInPlaceOf(target, target.Owner().scale, source);
    target.TakeAfter(source);
    target.SetFootTransform(source.footTranform);
    target.SetPosition(foot);
    source.Owner().DestroyNow();
  } else {
    singer = source;
    SwapCharacter(source, target, true);
    auto& all = this->*Of(role).all;
    std::erase(all, Ref<Character>(target));
    all.push_back(source);
    this->*Of(role).main = source;
    target.Owner().DestroyNow();
    source.Owner().SetActive(true);
    if (role == CharacterRole::Girlfriend && IsOfPictures(source)) StandOnGround(source);
  }
  singer->SetSwapDirection(role);
  singer->tag = tag;
  singer->tags = tags;
}

CharacterRole MapData::Now(CharacterRole written) const {
  if (written == CharacterRole::Girlfriend || !isSwapped_) return written;
  return written == CharacterRole::Boyfriend ? CharacterRole::Opponent : CharacterRole::Boyfriend;
}

void MapData::ChangeInMap(CharacterRole role, const Ref<Object>& object) {
  auto clock = BPMTick::OfSong;
  if (!object || !clock) return;
  DebugLog::Log("Change", NameOf(role), "InMap ", object->name);
  auto singer = object->Get<Character>();
  if (!singer) return LogWarning("That is no singer: nobody was changed");
  const Role& slot = Of(Now(role));
  if (auto former = this->*slot.main) former->ResetSpritePosition();  // for its next entrance
  this->*slot.main = this->*slot.active = singer;
  clock->Add(object);
  singersChanged();
}

}  // namespace quorvel
