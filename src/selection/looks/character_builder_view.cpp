// What the buttons do. The rows are in character_rows.cpp.
#include "selection/looks/character_builder_view.h"

#include <algorithm>

#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "selection/looks/character_select.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(CharacterBuilderView, OnBack, OnUpdateButtonClick, OnSwitchCharacterType, OnLeftButtonClick,
         OnRightButtonClick, OnSaveButtonClick, OnLoadButtonClick, OnRemoveButtonClick, UseThisCharacter,
         ResetCharacter)

static void Tell(const std::string& text, const std::string& id = "", const std::string& role = "") {
  ToastTranslated(text, id, role);
}

constexpr const char* noId = "Please input character id";
constexpr const char* notFound = "Character not found: {0}";

// roleIndex picks from this table, from spritesIcon and from the names in UseThisCharacter, so the
// three must keep the same order.
static constexpr Look roles[] = {Look::player, Look::partner, Look::opponent};
const LookKind& CharacterBuilderView::Role() const { return LookKind::Of(roles[roleIndex]); }

// ==== what it begins with ====

void CharacterBuilderView::Enabled() { beat->Add(character->Owner()); }

void CharacterBuilderView::Show(const std::string& id) {
  // Without an id it begins with whoever plays in the current role. If that is a singer of the
  // game, or if nothing is found for the id that was given, the sample takes over.
  const auto wanted = id.empty() ? InUse() : CustomCharacterList::GetCharacterGifData(id);
  wanted ? Begin(*wanted) : TakeSample();
}

void CharacterBuilderView::Begin(CharacterGifData definition) {
  // A picture dialogue may still be open for the singer before; Give compares this number to tell
  // whether that singer is still on the screen.
  ++opened;
  Take(std::move(definition));
  // Has to follow Take, which fills the two fields that are read here.
  Remember();
}

void CharacterBuilderView::Remember() {
  keptId = inputFieldId->Text();
  kept = inputFieldData->Text();
}

// Compares text with text, so what was typed into the large field counts even before it is taken
// over. A new name alone does not show here; LeaveTo looks at that.
bool CharacterBuilderView::IsChanged() const { return inputFieldData->Text() != kept; }

// None: a singer of the game plays in this role.
std::optional<CharacterGifData> CharacterBuilderView::InUse() const {
  const std::string id = Role().InUse();
  return CustomCharacterList::Find(id) ? CustomCharacterList::GetCharacterGifData(id) : std::nullopt;
}

static bool IsOfPlayer(const std::string& id) {
  const auto own = CustomCharacterList::LoadCharacterList();
  return std::ranges::find(own, id, &CharacterGifData::id) != own.end();
}

// Under a name that is still free.
void CharacterBuilderView::TakeSample() {
  auto sample = CharacterGifData::Read(sampleData ? sampleData->text : "{}");
  if (!sample) return;
  const std::string name = sample->id;
  // The number goes behind the first name, not behind the last try: if "star" and "star-2" are
  // taken, it becomes "star-3" and not "star-2-3".
  for (int number = 2; IsOfPlayer(sample->id); ++number) sample->id = name + "-" + std::to_string(number);
  Begin(std::move(*sample));
}

// Every change of the whole description comes through here: old rows go, the data is replaced,
// then rows, text and figure are made from it. What was kept stays as it was, so the singer may
// count as changed until Remember is called.
void CharacterBuilderView::Take(CharacterGifData definition) {
  // Walks over a copy, since destroying a row takes it out of the list. The rows hold references
  // to strings and numbers inside characterData, so they must be gone before it is assigned below.
  for (Object* row : std::vector(transformInputFieldHolder->Children()))
    row->DestroyNow();  // they refer to it
  inputFieldId->Set(definition.id, false);
  character->characterData = std::move(definition);
  // Comes after the assignment, because the new rows take their references from the data that is
  // in place now.
  LoadListCharacterDataIntoTextField();
  CharacterDataToJson();
  RefreshCharacter();
}

// ==== as a text ====

void CharacterBuilderView::CharacterDataToJson() { inputFieldData->Set(ToJson(Data()), false); }

void CharacterBuilderView::OnUpdateButtonClick() {
  auto definition = CharacterGifData::Read(inputFieldData->Text());
  if (!definition) return Tell("This text describes no singer.");
  // A text without a name gets the one in the name field; otherwise the name in the text wins, and
  // Take writes it into the field.
  if (definition->id.empty()) definition->id = inputFieldId->Text();
  Take(std::move(*definition));
}

// ==== how it looks ====

void CharacterBuilderView::Changed() {
  CharacterDataToJson();
  RefreshCharacter();
}

void CharacterBuilderView::RefreshCharacter() {
  // Without this, a slow load for an older state could finish last and show its result over the
  // newer one.
  if (refreshing) refreshing->Stop();
  refreshing = Run(Refresh());
}

// What is here is seen at once: a slow server keeps only its own pictures waiting.
Routine CharacterBuilderView::Refresh() {
  co_await character->LoadAnew();
  ShowSinger();
  // The singer is shown before and after this, since its pictures may change its height and with
  // it the scale. Faults wait until the loading is over.
  co_await character->RefreshGif();
  ShowSinger();
  ShowFaults();
}

void CharacterBuilderView::ShowSinger() {
  const float closeUp = 1.4f, tallest = 5.2f;  // what the frame has room for
  // Has to come before the measuring: the scale is multiplied below, and would otherwise grow or
  // shrink further with each call.
  character->ResetScale(!character->isBoyfriendPrefab);
  Object& body = character->Owner();
  const float unit = body.Parent()->WorldPlacement().yy;
  const float height = (character->GetTopPosition().y - character->GetFootPosition().y) / unit;
  // Height is in units of the parent. A singer 6.5 high gets 5.2 / 6.5 = 0.8 and just fits; one
  // 2.6 high would get 2, but stops at 1.4. Without any height it gets 1.4 too, which also avoids
  // dividing by zero.
  body.scale = body.scale * std::min(closeUp, height > 0 ? tallest / height : closeUp);
  character->SetPosition(tFloor->WorldPlacement().Origin());
  const std::pair<Image&, PicturePtr> faces[] = {
      {*imgIcon, character->icon}, {*imgIconDie, character->iconDie}, {*imgIconFull, character->iconFull}};
  for (auto& [image, face] : faces) {
    image.picture = face;
    image.SetOn(bool(face));  // without one it would be a white square
  }
  imgHealthBarColor->color = character->isCustomHealthBarColor ? character->healthBarColor : Color();
  ShowAnimation(animationIndex);
}

void CharacterBuilderView::ShowAnimation(int index) {
  const int count = int(Data().animations.size());
  statusText->SetText("");
  if (count == 0) return;
  // Goes round at both ends: with 4 poses, -1 becomes 3 and 4 becomes 0. This also catches an
  // index left over from a singer with more poses.
  animationIndex = index < 0 ? count - 1 : index < count ? index : 0;
  const std::string& name = Data().animations[animationIndex].name;
  character->SetTrigger(name);
  statusText->SetText(std::to_string(animationIndex) + "." + Translated(name));
  // Rows and animations share their index, so the numbers of one pose at a time are open.
  for (int row = 0; row < int(poseRows.size()); ++row)
    if (auto& numbers = poseRows[row]) numbers->SetActive(row == animationIndex);
}

// ==== keeping and using it ====

// A singer of the game would otherwise lose its place in all lists.
static bool IsOfGame(const std::string& id) {
  const std::string name = TextUtils::ToLower(id);
  return std::ranges::any_of(roles, [&](Look role) { return id == LookKind::Of(role).usual; }) ||
         std::ranges::any_of(SelectedCharacters(),
                             [&](auto& singer) { return TextUtils::ToLower(singer.id) == name; });
}

// False: it is not, and the player knows why.
bool CharacterBuilderView::Save(const std::string& id) {
  // Reads the text field and not characterData, so that a text typed without pressing the update
  // button is saved as well.
  auto definition = CharacterGifData::Read(inputFieldData->Text());
  if (!definition) return Tell("This text describes no singer."), false;
  if (!id.empty()) definition->id = id;
  // A singer may be written over under the name it was opened with. Opened as "star", it can be
  // saved as "star" again, or as "moon" if the player has no "moon" yet.
  const bool isOfAnother = definition->id != keptId && IsOfPlayer(definition->id);
  if (!CharacterGifData::IsId(definition->id) || IsOfGame(definition->id) || isOfAnother)
    return Tell(noId), false;
  if (!definition->Save())
    return Tell("There is no room for it. Is the disk full? Make some room and try again."), false;
  Take(std::move(*definition));
  // From here on keptId is the name just saved; the lines below and the callers rely on it, as the
  // definition has been moved away.
  Remember();
  CustomCharacterList::AddNewCharacter(keptId);
  for (Look part : {Look::player, Look::partner, Look::opponent}) LookKind::Of(part).Unlock(keptId);
  return true;
}

void CharacterBuilderView::OnSaveButtonClick() {
  if (Save(inputFieldId->Text())) Tell("Character saved: {0}", keptId);
}

// Whoever would lose what they have changed is asked before.
void CharacterBuilderView::LeaveTo(const std::string& id, std::function<void()> next) {
  // A name that differs from the kept one counts as a change. OnBack passes the typed name;
  // OnLoadButtonClick passes that of the data, since the field then holds the name to load.
  if (!IsChanged() && id == keptId) return next();
  const auto go = [self = Ref<CharacterBuilderView>(this), next, id](bool saves) {
    CommonPopup::ins().Hide();
    // The view may be gone when the popup is answered; then nothing happens. If saving fails, the
    // player stays here and can correct it.
    if (self && (!saves || self->Save(id))) next();
  };
  CommonPopup::ins().Show(
      "", Translated("What you have changed is not saved yet."),
      {{Translated("Do not save"), [go] { go(false); }}, {Translated("Save"), [go] { go(true); }}}, true);
}

void CharacterBuilderView::OnBack() {
  LeaveTo(inputFieldId->Text(), [this] { Close(); });
}

void CharacterBuilderView::OnLoadButtonClick() {
  const std::string id = inputFieldId->Text();
  if (!CharacterGifData::IsId(id)) return Tell(noId);
  // Looked up before asking, so that nobody gives up changes for a singer that does not exist. It
  // is loaded afresh below, since the player may have saved in between.
  if (!CharacterGifData::LoadById(id)) return Tell(notFound, id);
  LeaveTo(Data().id, [this, id] {
    if (auto definition = CharacterGifData::LoadById(id)) Begin(std::move(*definition));
  });
}

void CharacterBuilderView::OnRemoveButtonClick() {
  const std::string id = inputFieldId->Text();
  if (!IsOfPlayer(id)) return Tell(notFound, id);
  // Has to be read before the removal. The cached pictures are deleted afterwards, by the list in
  // which this singer is missing.
  const auto definition = CustomCharacterList::GetCharacterGifData(id);
  CustomCharacterList::RemoveCharacter(id);
  if (definition) definition->DeleteCachedGifs(CustomCharacterList::LoadCharacterList());
  for (Look role : roles)
    if (LookKind::Of(role).InUse() == id) LookKind::Of(role).Reset();
  CharacterSelect::onCharacterChange();
  // What is on the screen now counts as kept, so leaving does not ask about the singer just
  // removed. It stays visible and can be saved again.
  if (id == keptId) Remember();
  Tell("Character removed: {0}", id);
}

void CharacterBuilderView::UseThisCharacter() {
  if (inputFieldId->Text().empty()) return Tell(noId);
  // Use works by name, so the singer has to be saved first. One that is refused by the next line
  // stays saved, but is not put to use.
  if (!Save(inputFieldId->Text())) return;
  if (Data().isGFOnly() && Role().look != Look::partner) return Tell("This character is GF only");
  Role().Use(keptId);
  CharacterSelect::onCharacterChange();
  const char* names[] = {"You", "Companion", "Opponent"};
  Tell("Character changed to {0} as {1}", keptId, Translated(names[roleIndex]));
}

void CharacterBuilderView::ResetCharacter() {
  for (Look role : roles) LookKind::Of(role).Reset();
  CharacterSelect::onCharacterChange();
  Tell("Your songs have their usual singers again.");
}

// Whoever plays in the next role is shown, unless that would cost what has not been saved.
void CharacterBuilderView::OnSwitchCharacterType() {
  roleIndex = (roleIndex + 1) % int(std::size(roles));
  imgIconType->picture = spritesIcon[roleIndex];
  // Read after roleIndex has moved on, since InUse asks the new role. The role changes even if the
  // singer on the screen stays.
  const auto inUse = InUse();
  if (inUse && !IsChanged()) Begin(*inUse);
}

}  // namespace quorvel
