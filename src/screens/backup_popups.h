// The screens "backup" and "restore": the player's progress moves to another device.
#pragma once
#include "core/servers/application_client.h"
#include "engine/draw/label.h"
#include "engine/widgets/button.h"
#include "engine/widgets/input_field.h"
#include "ui/scenes/screens.h"

namespace quorvel {

// To a server or back. Nobody sings, buys or asks again while it is on its way.
void MoveProgress(const ServerCall<Arrived(std::string)>& way, const std::string& id,
                  std::function<void(bool isDone)> then);

class BackupGameDataPopup : public Page {
 public:
  void Show(const std::string& about) override;
  void OnCopyIdButtonClicked();
  void OnBackupDataButtonClicked();

 private:
  Ref<Label> backupId;

  FIELDS(BackupGameDataPopup, Page, backupId)
};

class RestoreGameDataPopup : public Page {
 public:
  void Show(const std::string& about) override;
  void OnRestoreDataButtonClicked();

 private:
  void Offer() { restoreButton->usable = !backupDataId->Text().empty(); }

  Ref<InputField> backupDataId;
  Ref<Button> restoreButton;

  FIELDS(RestoreGameDataPopup, Page, backupDataId, restoreButton)
};

}  // namespace quorvel
