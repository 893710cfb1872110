// How a figure holds itself: what each part does away from its rest, and which alternatives it shows.
#pragma once
#include <map>
#include <string>

namespace art {

struct Joint {
  double turn = 0;  // degrees, clockwise
  double x = 0, y = 0;
  double scaleX = 1, scaleY = 1;
  double opacity = 1;
};

struct Pose {
  static constexpr const char* whole = "figure";  // moves all parts at once, around the foot

  std::map<std::string, Joint> joints;       // by part
  std::map<std::string, std::string> picks;  // by slot: the part that it shows

  void Add(const Pose& other, double strength);  // other's picks win
};

// Between two poses: the parts move, the alternatives stay those of `from` until the end.
Pose Between(const Pose& from, const Pose& to, double way);

// Easings go by the names that the game gives them: "outBack". `Eased` is the share of the way that one has
// gone after the share `time` of its time.
bool IsEase(const std::string& name);
std::string NearEase(const std::string& name);  // "; did you mean outBack?", or nothing
double Eased(const std::string& name, double time);

}  // namespace art
