// A download takes long, and there is another server: the player may change to it.
#include "catalogue/level_controller.h"
#include "content/asset_client.h"
#include "core/texts/text_translator.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/scene_loading.h"

namespace quorvel {

static std::string Text() {
  return Translated("The server is too slow, do you want to change to another server?");
}

namespace {
struct Question {
  bool isAnswered = false;
  ~Question() {
    if (!isAnswered && CommonPopup::Exists() && CommonPopup::ins().Shows(Text())) CommonPopup::ins().Hide();
  }
};
}  // namespace

// What comes for later asks nothing between the notes.
static bool IsSongSung() { return LevelController::IsAnySung() && !SceneLoading::IsShown(); }

static const auto asks = AssetClient::AskToChangeServer.Answer([](std::function<void()> onYes) {
  auto& popup = CommonPopup::ins();
  if (popup.IsShown() || IsSongSung()) return AssetClient::Question();
  auto question = std::make_shared<Question>();
  auto close = [asked = std::weak_ptr(question)] {
    if (auto question = asked.lock()) question->isAnswered = true;
    CommonPopup::ins().Hide();
  };
  popup.SetBGEnable(false);  // what is being loaded stays in sight
  popup.Show("", Text(), {{Translated("Yes"), [=] { close(), onYes(); }}, {Translated("No"), close}}, false);
  return AssetClient::Question(question);
});

}  // namespace quorvel
