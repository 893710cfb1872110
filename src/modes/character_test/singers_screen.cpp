/*
 * Lets the player open singers and hear them. A face in the list unlocks its singer for an ad and
 * hands its index and data to the detail page through ins. That page copies the singer onto its
 * stage, plays a greeting and builds one row for each song it can find.
 */
#include "modes/character_test/singers_screen.h"

#include "catalogue/level_controller.h"
#include "charts/note.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"
#include "engine/motion/tween.h"
#include "modes/character_test/character_test_song_ui.h"
#include "modes/character_test/singer_on_test.h"
#include "stage/character.h"
#include "stage/piano_sound_controller.h"
#include "ui/popups/rewarded_ad.h"

namespace quorvel {

REGISTER(CharacterItemUI, UnlockCharacter, ShowCharacterDetail)
REGISTER(CharacterDetailUI)

// ==== the faces ====

void CharacterItemUI::SetInfo(int index, const CharacterData& character) {
  id = index;
  data = character;
  icon->picture = data.characterIcon;
  Owner().name = data.characterName;
  Owner().SetActive(true);
  ShowLock();
}

void CharacterItemUI::ShowLock() {
  const bool isOpen = PlayerData::IsCharacterUnlockedById(data.characterID);
  iconLock->SetActive(!isOpen);
  btnDetail->SetActive(isOpen);
  icon->color = isOpen ? Color() : Color(0.45f, 0.4f, 0.6f);
}

void CharacterItemUI::UnlockCharacter() {
  // The ad may outlast this face, so the singer's data is copied and self is checked later: the
  // unlock is stored in either case, and only the display depends on the face.
  ShowRewardedAd([self = Ref<CharacterItemUI>(this), singer = data] {
    PlayerData::SetCharacterUnlockedById(singer.characterID, 1);
    // The singer's first song is opened along with them, so there is one to start with.
    if (!singer.songIds.empty())
      PlayerData::SetCharacterTestSongUnlocked(singer.songIds.front(), singer.characterID, 1);
    if (!self) return;
    self->ShowLock();
    self->ShowCharacterDetail();
  });
}

void CharacterItemUI::ShowCharacterDetail() {
  if (CharacterDetailUI::ins) CharacterDetailUI::ins->Show(id, data);
}

// ==== the one in the light ====

void CharacterDetailUI::Created() { ins = this; }

void CharacterDetailUI::Enabled() {
  selectMode->onValueChanged = [this] { RefreshSongs(); };  // medals differ
  // Comes before characterConfig is read. If nobody stands in the light yet, the singer chosen
  // last is brought back; an index beyond the cast brings nobody.
  cast->LoadListCharacter();
  const auto& all = cast->characterConfig->characterData;
  if (!singer_ && std::size_t(charId) < all.size()) Bring(all[std::size_t(charId)]);
}

void CharacterDetailUI::Show(int id, const CharacterData& data) {
  // exchange stores the new id and returns the old one. With charId at 2, Show(5) builds the page
  // anew, while a second Show(5) only repeats the greeting.
  if (std::exchange(charId, id) != id) return Bring(data);
  if (singer_) SayHello();
}

void CharacterDetailUI::Bring(const CharacterData& data) {
  txtName->SetText(Translated(data.characterName));
  if (singer_) singer_->Owner().Destroy();
  singer_ = Object::Copy(TemplateOf(data), stage.Get()).Get<Character>();
  SayHello();
  // Walks over a copy of the children, since destroying a row may change the list itself.
  for (Object* row : std::vector(listSongContainer->Children())) row->Destroy();
  for (auto& id : data.songIds) {
    const SongPtr song = LevelController::ins->songs.GetSong(id);
    // Ids that the catalogue does not know get no row.
    if (!song) continue;
    const Ref<CharacterTestSongUI> row =
        Object::Copy(*songUIPrefab, listSongContainer.Get()).Get<CharacterTestSongUI>();
    row->Owner().SetActive(true);
    // Lock and ad counter are kept by singer, so the row must know whose it is before SetInfo
    // fills it.
    row->SetCurrentCharacter(data.characterID);
    row->SetInfo(song);
  }
}

void CharacterDetailUI::RefreshSongs() {
  for (auto& row : listSongContainer->AllInChildren<CharacterTestSongUI>()) row->RefreshCellView();
}

void CharacterDetailUI::SayHello() {
  // Silences the piano and stops the singer's running routines first, so that quick taps do not
  // lay one greeting over another.
  PianoSoundController::Instance().StopSound();
  singer_->StopRoutines();
  singer_->Run(singer_->SingGreeting(0.24f));
}

}  // namespace quorvel
