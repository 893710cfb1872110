// What time it is in the sound, between two calls of the device.
#pragma once

namespace engine {

// A device asks for sound in blocks, a little early or late. This clock runs evenly through those calls, so
// that notes glide over the screen instead of stepping. It never goes back, and stands still when the device
// stalls.
class DeviceClock {
 public:
  // The device asks for `length` seconds of sound. All it got before was `served` seconds long.
  void Served(double systemTime, double served, double length);
  double At(double systemTime);
  void Restart() { calls_ = 0; }  // another device may have another rhythm

 private:
  double Steady(double systemTime) const { return time_ + (systemTime - systemTime_) * speed_; }

  double systemTime_ = 0, time_ = 0, speed_ = 1;  // at the last call
  double promised_ = 0;                           // the end of what the device has got
  double shown_ = 0;
  int calls_ = 0;
};

}  // namespace engine
