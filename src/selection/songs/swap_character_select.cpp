/*
 * Shows both singers of a song and keeps which side is chosen. Init has to come first, as Select
 * and SelectChar2 use the song without a check; each new song starts on the player's side.
 */
#include "selection/songs/swap_character_select.h"

#include "ads/analytics.h"
#include "engine/widgets/late_picture.h"
#include "ui/popups/rewarded_ad.h"

namespace quorvel {

REGISTER(SwapCharacterSelect, SelectChar1, SelectChar2, SwapCharacter)

void SwapCharacterSelect::Init(SongPtr of) {
  song = std::move(of);
  LatePicture::Show(*char1Image, song->myCharacterIcon.name);
  LatePicture::Show(*char2Image, song->opCharacterIcon.name);
  Select(false);
}

void SwapCharacterSelect::Select(bool isSwapped) {
  isSwapCharacter = isSwapped;
  gSelect1->SetActive(!isSwapped);
  gSelect2->SetActive(isSwapped);
  gLockChar2->SetActive(!song->IsSwapCharacterUnlocked());
}

void SwapCharacterSelect::SelectChar2() {
  if (song->IsSwapCharacterUnlocked()) return Select(true);
  // The unlocking belongs to the song that was shown when the ad began. The switch moves only if
  // it still shows that song.
  ShowRewardedAd([self = Ref<SwapCharacterSelect>(this), watched = song] {
    watched->SetSwapCharacterUnlocked();
    Analytics::SendDesignEvent("SwapCharacter:Unlock:" + watched->id, 1);
    if (self && self->song == watched) self->Select(true);
  });
}

}  // namespace quorvel
