// How fast notes come, in units of the world a second, and how that changes during a song.
#pragma once
#include <optional>

namespace quorvel {

class GameController;

class ScrollSpeed {
 public:
  explicit ScrollSpeed(GameController& game) : game_(game) {}

  float boxSpeed = 0;
  float baseBoxSpeed = 1;   // that of rate 1
  float speedMultiple = 1;  // of the song on this difficulty

  float Rate() const { return ToOneDecimal(boxSpeed / baseBoxSpeed); }  // as it is shown
  float GetStartSpeed() const;                                          // with what the player has bought
  float GetMaxSpeedRate() const;                                        // that the song can have at all

  // All of them ignore what is no speed. A change takes the place of one that runs, and begins at the present
  // speed.
  void ChangeSpeed(float to);
  void ChangeScrollSpeed(float multiple, float seconds);  // of the start speed
  void AddScrollSpeed(float by, float seconds);
  void Frame();  // of a change that runs

 private:
  struct Change {
    float from, to, seconds;
    float passed = 0;  // while the song was played
  };
  static float ToOneDecimal(float value) { return float(int(value * 10)) / 10; }
  void Ease(float to, float seconds);
  void Take(float speed);

  GameController& game_;
  std::optional<Change> change_;
};

}  // namespace quorvel
