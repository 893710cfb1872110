// A banner of the older service: a picture with a text, which leads to its address. Each place has a name, by
// which it finds its banner.
#pragma once
#include "ads/banner_data.h"
#include "engine/widgets/image.h"

namespace engine {
class Label;
}

namespace quorvel {

class BannerAds : public Component {
 public:
  std::string id;  // of its place: "home-banner", "result-lantern quay"

  void SetData(const BannerData& data);
  void OnClick();
  void Close();  // of the one that fills the screen

 private:
  void Started() override;
  void Find();

  Ref<Object> gShow;  // while there is a banner for this place
  Ref<Image> image, imageBg;
  Ref<Label> text;
  std::string url;
  bool isLoadFromServer = true;  // false: it only shows what SetData gives it
  bool dataSet = false;

  FIELDS(BannerAds, Component, id, gShow, image, imageBg, text, isLoadFromServer)
};

}  // namespace quorvel
