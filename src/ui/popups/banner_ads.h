// A banner of the older service: a picture with a text, which leads to its address.
#pragma once
#include "ads/banner_data.h"
#include "engine/widgets/image.h"

namespace engine {
class Label;
}

namespace quorvel {

class BannerAds : public Component {
 public:
  void SetData(const BannerData& data);
  void OnClick();

 private:
  std::string id;  // of its place, as the service knows it
  Ref<Image> image, imageBg;
  Ref<Label> text;
  std::string url;

  FIELDS(BannerAds, Component, id, image, imageBg, text)
};

}  // namespace quorvel
