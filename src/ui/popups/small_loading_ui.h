// Short loads inside a screen: a spinner, with or without a shade over the rest.
#pragma once
#include "ui/popups/shared_view.h"

namespace quorvel {

class SmallLoadingUI : public SharedView<SmallLoadingUI> {
 public:
  static constexpr const char* path = "ui/SmallLoadingCanvas";

  void ShowLoading(bool withBackground = true);
  void HideLoading() { Owner().SetActive(false); }

 private:
  Ref<Object> bg;

  FIELDS(SmallLoadingUI, Component, bg)
};

class LoadingCircle : public Component {
  void Frame() override;

  float rotateSpeed = 200;  // degrees a second

  FIELDS(LoadingCircle, Component, rotateSpeed)
};

}  // namespace quorvel
