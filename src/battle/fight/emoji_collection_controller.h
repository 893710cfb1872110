// What two singers say to each other during a battle. The player's view has a picker; the foe's only shows
// what comes.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/animator.h"
#include "engine/widgets/button.h"

namespace quorvel {

class EmojiCollectionController : public Component {
 public:
  void ShowEmoji(const std::string& name);  // or a part of its name; nothing where there is no such
  void OpenPicker();                        // or closes it

 private:
  void Started() override;
  void OnEmojiPicked(const std::string& name);

  std::vector<std::string> emojiList;  // pictures, by name
  Ref<Image> selectedEmoji;
  Ref<Animator> selectedEmojiAnimator;
  Ref<Object> emojiCollection;          // the picker; none: there is nothing to pick
  Ref<Button> emojiPrefab;              // the model of its buttons
  Ref<EmojiCollectionController> foes;  // who stands here if the player sings the other side

  FIELDS(EmojiCollectionController, Component, emojiList, selectedEmoji, selectedEmojiAnimator,
         emojiCollection, emojiPrefab, foes)
};

}  // namespace quorvel
