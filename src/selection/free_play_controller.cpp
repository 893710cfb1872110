#include "selection/free_play_controller.h"

#include "catalogue/level_controller.h"
#include "core/audio_manager2.h"
#include "core/player_data.h"
#include "core/text_translator.h"
#include "core/text_utils.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/widgets/button.h"
#include "selection/medals.h"
#include "ui/common_popup.h"
#include "ui/scene_controller.h"
#include "ui/toast_manager.h"

namespace quorvel {

REGISTER(FreePlayController)

static std::string Plain(const std::string& text) {
  return TextUtils::ToLower(TextUtils::RemoveDiacritics(text));
}

static bool IsAbout(const Song& song, const std::string& search) {
  return Plain(song.songName + "\n" + song.singer + "\n" + song.modName).find(Plain(search)) !=
         std::string::npos;
}

void FreePlayController::Enabled() {
  selectMode->onValueChanged = [this] { list->Refresh(); };  // medals differ
  Show("");
}

void FreePlayController::Show(const std::string& search) {
  songs = LevelController::ins->listSong;
  std::erase_if(songs, [&](const SongPtr& song) { return !IsAbout(*song, search); });
  if (nothingFound) nothingFound->SetActive(songs.empty());
  list->SetSource(this);
}

Routine FreePlayController::SearchSong(std::string text) {
  co_await NextFixedStep();
  Show(text);
}

static bool IsOpen(const Song& song) {
  return PlayerData::IsSongUnlockedForSong(LevelController::ins->gameMode,
                                           {song.id, song.weekId, song.unlockType});
}

void FreePlayController::Choose(const SongPtr& song) { IsOpen(*song) ? Play(song) : OfferToUnlock(song); }

void FreePlayController::OfferToUnlock(const SongPtr& song) {
  auto translated = TextTranslator::GetCurrentLanguageTextByContentDefault;
  auto unlock = [this, song, translated] {
    CommonPopup::ins().Hide();
    const int price = song->GetCoinToUnlock();
    if (PlayerData::GetCoin() < price)
      return ToastManager::Instance().showToast(translated("Not enough coin!"));
    PlayerData::SpendCoin(price);
    PlayerData::SetSongUnlocked(LevelController::ins->gameMode, song->id, 1);
    AudioManager2::Instance().PlaySFX("unlock");
    list->Refresh();
  };
  CommonPopup::ins().Show(song->songName,
                          Format(translated("Light this song for {0} coins?"), song->GetCoinToUnlock()),
                          {{translated("Yes"), unlock}, {translated("No"), {}}}, true);
}

void FreePlayController::Play(const SongPtr& song) {
  auto scene = Owner().InParents<SceneController>();
  AudioManager2::Instance().StopBGM();
  scene->Run(scene->LoadGameSceneWithSong({.song = song,
                                           .gameMode = LevelController::ins->gameMode,
                                           .difficulty = selectMode->currentDifficultMode}));
}

// ---- the rows ----

float FreePlayController::Size(int) { return rowTemplate->Get<RectTransform>()->Size().y; }

void FreePlayController::Build(Object& cell, int) { Object::Copy(*rowTemplate, &cell).SetActive(true); }

void FreePlayController::Bind(Object& cell, int index) {
  const SongPtr& song = songs[index];
  const bool isOpen = IsOpen(*song);
  const int score = PlayerData::GetHighScore(LevelController::ins->gameMode, song->id);

  Object& row = *cell.Children().front();
  row.name = song->id;
  row.Find("Title")->Get<Label>()->SetText(song->songName);
  row.Find("Text")->Get<Label>()->SetText(song->singer +
                                          (score > 0 ? "  ·  " + TextUtils::FormatThousands(score) : ""));
  row.Find("Tile/Icon")->Get<Image>()->picture = song->opCharacterIcon.Picture();

  const PicturePtr medal = isOpen ? MedalOf(*song) : nullptr;
  row.Find("Medal")->Get<Image>()->picture = medal;
  row.Find("Medal")->SetActive(bool(medal));
  row.Find("Price")->SetActive(!isOpen);
  row.Find("Price/Text")->Get<Label>()->SetText(std::to_string(song->GetCoinToUnlock()));
  row.Get<Image>()->picture = Assets::Load<Picture>(isOpen ? "ui/kit/row" : "ui/kit/row.locked");
  row.Find("Play/Icon")->Get<Image>()->picture =
      Assets::Load<Picture>(isOpen ? "ui/icons/play" : "ui/icons/lock");

  for (auto& button : row.AllInChildren<Button>(true)) {  // all of it, and its key
    button->onTap.Remove(this);
    button->onTap.Add(this, [this, song] { Choose(song); });
  }
}

}  // namespace quorvel
