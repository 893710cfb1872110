// Songs and drawings take longer to load than a frame lasts. So they are loaded beside the game before the
// template that needs them is made:
//
//   co_await Prepare({"maps/tilt"});
//   Ref<Object> stage = Templates::Load("maps/tilt");
#pragma once
#include <chrono>

#include "engine/assets/assets.h"
#include "engine/objects/routine.h"

namespace engine {

// Templates with all that they extend and name, and single pictures and sounds.
Routine Prepare(std::vector<std::string> names);
// Only begins it. Whoever then loads one of them the usual way waits for what is left of it.
void Expect(const std::vector<std::string>& names);

// A kind of asset that takes long: HeavyAsset sounds(typeid(Clip), LoadClip, FindClip);
struct HeavyAsset {
  using Load = std::function<std::shared_ptr<Asset>(const std::string& path)>;  // on any thread
  using Find = std::function<std::string(const std::string& name)>;  // its path; empty: another kind

  // What only the main thread can do. It is called in each frame until it says that all is done, and stops at
  // that moment.
  using Moment = std::chrono::steady_clock::time_point;
  using Finish = std::function<bool(Asset&, Moment until)>;

  HeavyAsset(const std::type_info& type, Load load, Find find, Finish finish = {});

  // What is left of a frame, for whatever was loaded: so that what needs it later finds it ready, and what is
  // seen meanwhile moves on.
  static void FinishSome(Moment frameBegan = std::chrono::steady_clock::now());

  static inline int waits = 0;  // how often something was needed while it was still being loaded
};

}  // namespace engine
