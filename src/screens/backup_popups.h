// The screens "backup" and "restore": the player's progress moves to another device.
#pragma once
#include "engine/draw/label.h"
#include "engine/widgets/button.h"
#include "engine/widgets/input_field.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class BackupGameDataPopup : public Page {
 public:
  void Show(const std::string& about) override;
  void OnCopyIdButtonClicked();
  void OnBackupDataButtonClicked();

 private:
  Ref<Label> backupId;
  Ref<Button> backupButton;

  FIELDS(BackupGameDataPopup, Page, backupId, backupButton)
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
