#include "screens/backup_popups.h"

#include "catalogue/level_controller.h"
#include "core/servers/application_client.h"
#include "core/texts/text_translator.h"
#include "core/values/main_storage.h"
#include "engine/input/window_input.h"
#include "engine/objects/scene.h"
#include "ui/popups/alpha_loading.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(BackupGameDataPopup, OnCopyIdButtonClicked, OnBackupDataButtonClicked)
REGISTER(RestoreGameDataPopup, OnRestoreDataButtonClicked)

static void Tell(const char* text) { ToastManager::Instance().showToast(Translated(text)); }

// Nobody sings or buys while the progress is on its way.
struct Move {
  Ref<Button> button;
  const char *success, *failure;

  void Begin(const ServerCall<Arrived(std::string)>& way, const std::string& id) const {
    button->usable = false;
    AlphaLoading::Instance().StartLoading(0.3f);
    way(
        id, [move = *this](auto&) { move.Arrive(); }, [move = *this] { move.End(move.failure); });
  }

 private:
  void End(const char* text) const {
    AlphaLoading::Instance().EndLoading(0.3f);
    if (button) button->usable = true;
    Tell(text);
  }
  void Arrive() const {
    End(success);
    if (LevelController::ins) LevelController::ins->weeks.UnlockFirstWeek();
    Scenes::Load(Scenes::ActiveName());  // shows what the player has now
  }
};

void BackupGameDataPopup::Show(const std::string&) { backupId->SetText(MainStorage::GetBackupDataId()); }

void BackupGameDataPopup::OnCopyIdButtonClicked() {
  SetClipboardText(MainStorage::GetBackupDataId());
  Tell("Copied to clipboard!");
}

void BackupGameDataPopup::OnBackupDataButtonClicked() {
  Move{backupButton, "Backup data updated successfully", "Failed"}.Begin(
      ApplicationClient::BackupClient().Backup, MainStorage::GetBackupDataId());
}

void RestoreGameDataPopup::Show(const std::string&) {
  backupDataId->onChange.Add(this, [this](auto&) { Offer(); });
  Offer();
}

void RestoreGameDataPopup::OnRestoreDataButtonClicked() {
  Move{restoreButton, "Restore data completed successfully",
       "Failed to restore data! Your backup data id may be expired."}
      .Begin(ApplicationClient::BackupClient().Restore, backupDataId->Text());
}

}  // namespace quorvel
