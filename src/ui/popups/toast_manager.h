// Short notices that need no answer: "Not enough coin!"
#pragma once
#include "core/object_pool.h"
#include "core/singleton.h"
#include "core/texts/text_translator.h"

namespace engine {
class Label;
}

namespace quorvel {

// Where a toast goes when it is done.
class IToastCache {
 public:
  virtual ~IToastCache() = default;
  virtual void backToCache(Object& view) = 0;
};

// Rises from its place, stays readable for a moment and fades.
class Toast : public Component {
 public:
  void showToast(IToastCache& owner, const std::string& text, std::function<void()> onDone);

 private:
  void OnComplete();

  float startPosition = -400;

  Ref<Label> label;
  std::string infoText;
  IToastCache* owner = nullptr;
  std::function<void()> onDone;

  FIELDS(Toast, Component, startPosition, label)
};

// Toasts outlive the scene in which they began.
class ToastManager : public Singleton<ToastManager>, public IToastCache {
 public:
  void showToast(const std::string& text, bool /*ignored*/ = false, std::function<void()> onDone = {});
  void backToCache(Object& view) override { toastPool.Return(view); }

 private:
  ObjectPool toastPool;
  Ref<Object> holder;

  FIELDS(ToastManager, Component)
};

//   ToastTranslated("You got {0} coins!", bonus);
void ToastTranslated(const std::string& text, const auto&... fillings) {
  ToastManager::Instance().showToast(Translated(text, fillings...));
}

}  // namespace quorvel
