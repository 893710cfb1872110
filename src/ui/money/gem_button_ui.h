// A button that is paid with gems.
#pragma once
#include <functional>

#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace engine {
class Label;
}

namespace quorvel {

class GemButtonUI : public Component {
 public:
  // The title comes translated. `give` is told to Wallet::Pay.
  void SetInfo(const std::string& title, int gemPrice, const std::string& reason, std::function<bool()> give);
  void OnClick();

 private:
  Ref<Label> titleText, numGemText;
  int gemPrice = 0;
  std::string reason;
  std::function<bool()> onClickCallback;

  FIELDS(GemButtonUI, Component, titleText, numGemText)
};

}  // namespace quorvel
