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
  void SetInfo(const std::string& title, int gemPrice, std::function<void()> onPaid);  // translated
  void OnClick();

 private:
  Ref<Label> titleText, numGemText;
  int gemPrice = 0;
  std::function<void()> onClickCallback;

  FIELDS(GemButtonUI, Component, titleText, numGemText)
};

}  // namespace quorvel
