// Who may fetch a picture from the web next: a few at a time, those in view first, and each picture once.
#pragma once
#include "core/singleton.h"
#include "engine/widgets/image.h"

namespace quorvel {

class ImageQueue : public SingletonComponent<ImageQueue> {
 public:
  static constexpr int atOnce = 8;

  // Whoever lets go of its place makes room for the next one.
  struct Place {
    std::string url;
    Ref<Image> waiting;  // none: it is needed as if it were in view
    bool isNext = false;
  };
  std::shared_ptr<Place> QueueUp(std::string url, Ref<Image> waiting);

 private:
  void Frame() override;

  std::vector<std::weak_ptr<Place>> places_;  // in the order in which they came

  FIELDS(ImageQueue, Component)
};

}  // namespace quorvel
