/*
 * Moves the player's progress to the server or back by its backup id. Both popups call
 * MoveProgress with one of the client's two calls and a function from Tells. MoveProgress covers
 * the screen until the answer comes, then hands the outcome to that function, which shows a toast
 * and reloads the scene if progress has moved or is under way.
 */
#include "screens/backup_popups.h"

#include "catalogue/level_controller.h"
#include "core/servers/application_client.h"
#include "core/texts/text_translator.h"
#include "core/values/main_storage.h"
#include "engine/input/window_input.h"
#include "engine/objects/scene.h"
#include "online/client/server_clients.h"
#include "ui/popups/alpha_loading.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(BackupGameDataPopup, OnCopyIdButtonClicked, OnBackupDataButtonClicked)
REGISTER(RestoreGameDataPopup, OnRestoreDataButtonClicked)
REGISTER(ProgressOnItsWay)

void MoveProgress(const ServerCall<Arrived(std::string)>& way, const std::string& id,
                  std::function<void(bool isDone)> then) {
  AlphaLoading::Instance().StartLoading(0.3f);
  auto end = [then = std::move(then)](bool isDone) {
    AlphaLoading::Instance().EndLoading(0.3f);
    // A call that did not succeed may still have taken the progress off this device, so that
    // counts as a change too. The first week is unlocked before then runs, because then may reload
    // the scene, which should already find it open.
    const bool hasChanged = isDone || IsProgressOnItsWay();
    if (hasChanged && LevelController::ins) LevelController::ins->weeks.UnlockFirstWeek();
    then(isDone);
  };
  way(
      id, [end](auto&) { end(true); }, [end] { end(false); });
}

static std::function<void(bool)> Tells(const char* success, const char* failure) {
  return [=](bool isDone) {
    // Asked when the answer arrives, not when Tells is called, since the state changes during the
    // call.
    const bool isOnItsWay = !isDone && IsProgressOnItsWay();
    ToastTranslated(isDone ? success : isOnItsWay ? ProgressOnItsWay::text : failure);
    if (isDone || isOnItsWay) Scenes::Load(Scenes::ActiveName());  // shows what the player has now
  };
}

void BackupGameDataPopup::Show(const std::string&) { backupId->SetText(MainStorage::GetBackupDataId()); }

void BackupGameDataPopup::OnCopyIdButtonClicked() {
  SetClipboardText(MainStorage::GetBackupDataId());
  ToastTranslated("Copied to clipboard!");
}

void BackupGameDataPopup::OnBackupDataButtonClicked() {
  MoveProgress(ApplicationClient::BackupClient().Backup, MainStorage::GetBackupDataId(),
               Tells("Backup data updated successfully", "Failed"));
}

void RestoreGameDataPopup::Show(const std::string&) {
  backupDataId->onChange.Add(this, [this](auto&) { Offer(); });
  // Sets the button for the text that is in the field already; the listener above covers later
  // edits.
  Offer();
}

void RestoreGameDataPopup::OnRestoreDataButtonClicked() {
  MoveProgress(ApplicationClient::BackupClient().Restore, backupDataId->Text(),
               Tells("Restore data completed successfully",
                     "Failed to restore data! Your backup data id may be expired."));
}

void ProgressOnItsWay::Frame() { sign->SetActive(IsProgressOnItsWay()); }

}  // namespace quorvel
