/*
 * Fills the picker with one button for each picture, and shows what either singer says. A tap goes
 * to OnEmojiPicked, which shows the picture at once and then sends its name if the foe was found
 * online. ShowEmoji only shows and never sends, so showing a foe's emoji does not send it back.
 */
#include "battle/fight/emoji_collection_controller.h"

#include <algorithm>

#include "core/sounds/audio_manager2.h"
#include "engine/assets/assets.h"
#include "engine/draw/picture.h"
#include "online/client/application_server.h"

namespace quorvel {

REGISTER(EmojiCollectionController, ShowEmoji, OpenPicker)

static PicturePtr PictureOf(const std::string& name) { return Assets::Load<Picture>("hud/emojis/" + name); }

void EmojiCollectionController::Started() {
  // Only one of the two views may have foes set: if both exchanged their pictures, the second
  // exchange would undo the first.
  if (foes && BattleGameConfiguration::Instance().IsSwapCharacter) {
    std::swap(selectedEmoji, foes->selectedEmoji);
    std::swap(selectedEmojiAnimator, foes->selectedEmojiAnimator);
  }
  if (!emojiCollection) return;
  for (const std::string& name : emojiList) {
    Object& button = Object::Copy(emojiPrefab->Owner(), emojiCollection.Get());
    button.name = name;
    button.Get<Image>()->picture = PictureOf(name);
    button.Get<Button>()->onTap.Add(this, [this, name] { OnEmojiPicked(name); });
    button.SetActive(true);
  }
}

void EmojiCollectionController::OpenPicker() { emojiCollection->SetActive(!emojiCollection->IsActive()); }

void EmojiCollectionController::ShowEmoji(const std::string& name) {
  // The name may be any part of an entry, and the first match in list order wins: "cat" finds
  // "happy_cat" if that stands before "cat".
  const auto found =
      std::ranges::find_if(emojiList, [&](auto& each) { return each.find(name) != each.npos; });
  if (found == emojiList.end()) return;
  AudioManager2::Instance().PlaySFX("clickText");
  if (emojiCollection) emojiCollection->SetActive(false);
  selectedEmoji->picture = PictureOf(*found);
  selectedEmoji->Owner().SetActive(true);
  selectedEmojiAnimator->Play("SelectedEmoji");
}

// A bot has no eyes for it.
void EmojiCollectionController::OnEmojiPicked(const std::string& name) {
  ShowEmoji(name);
  const auto& battle = BattleGameConfiguration::Instance();
  // Without a foe the cast gives null as well, and nothing is sent.
  if (std::dynamic_pointer_cast<FoundFoe>(battle.Foe))
    ApplicationServerHost::Server().MatchMaking.SendEmoji(name, battle.GameId,
                                                          BattleGameConfiguration::PlayerId());
}

}  // namespace quorvel
