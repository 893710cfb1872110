// The advertising strip at the lower edge, for which screens make room. There is none yet.
#pragma once

namespace quorvel {

struct BannerArea {
  static inline float heightDevideWidth = 0;  // as a part of the screen's width
};

}  // namespace quorvel
