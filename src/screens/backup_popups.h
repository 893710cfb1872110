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

// Says on the title that progress has left this device, and that no server has confirmed it yet.
class ProgressOnItsWay : public Component {
 public:
  static constexpr const char* text = "Your progress is on its way to our server";

 private:
  void Frame() override;

  Ref<Object> sign;

  FIELDS(ProgressOnItsWay, Component, sign)
};

}  // namespace quorvel
