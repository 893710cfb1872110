// One thing in a list that the player chooses from: its picture and name, and how it stands with the player,
// since a second tap buys it.
#pragma once
#include "content/custom_object_resource.h"
#include "engine/draw/label.h"
#include "engine/widgets/image.h"

namespace quorvel {

// The list around them, which answers their taps.
class ShowsLooks {
 public:
  virtual ~ShowsLooks() = default;
  virtual void OnCellClick(const std::string& id) = 0;
  virtual void Download(const CustomObjectResource& look) = 0;
};

class CharacterSelectCell : public Component {
 public:
  void Show(const CustomObjectResource& look);
  void UpdateStatus(bool isLocked, bool isPreviewed, bool isInUse);
  void OnClick();
  void OnClickDownloadButton();
  void OnUnlock();  // the player has just opened it
  const std::string& Id() const { return shown.id; }

 private:
  Ref<Image> image, background, currency;
  Ref<Label> txtName, status;  // "In use", "Yours", or the price
  Ref<Object> gInUse;
  Ref<Image> imageType;                 // which part a singer of the player's own has now
  std::vector<PicturePtr> typeSprites;  // by that part
  Event<> onUnlock;
  Ref<Object> downloadButton,
      iconLoading;  // for one that only a server has, where players may fetch it ahead
  CustomObjectResource shown;

  FIELDS(CharacterSelectCell, Component, image, background, currency, txtName, status, gInUse, imageType,
         typeSprites, onUnlock, downloadButton, iconLoading)
};

// What one that is still locked asks for: "200" and a coin, "Ad" and a film.
PicturePtr PictureOfPrice(UnlockType type);
std::string TextOfPrice(const CustomObjectResource& look);

}  // namespace quorvel
