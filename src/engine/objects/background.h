// Work that would hold up a frame, such as decoding a song or a downloaded picture, done beside the game:
//
//   Background<ClipPtr> song = InBackground([file] { return DecodeSound(file); });
//   co_await Done(song);
//   source->SetClip(song.Result());
//
// The work runs on another thread: give it copies, and let it touch nothing of the scene.
#pragma once
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

#include "routine.h"
#include "world.h"

namespace engine {

class Workers {
 public:
  static void Do(std::function<void()> work);
  static void Finish();  // waits until nothing is under way

  // Every piece of work is finished before Do returns. A game that runs without a display and faster than
  // real time then does the same in every run.
  static inline bool atOnce = false;
};

template <class T>
class Background {
 public:
  bool IsDone() const { return state_->isDone; }
  bool Failed() const { return state_->error != nullptr; }  // once it is done
  T& Result() const {                                       // throws what the work threw
    if (state_->error) std::rethrow_exception(state_->error);
    return state_->result.value();
  }

 private:
  struct State {
    std::optional<T> result;
    std::exception_ptr error;
    bool isDone = false;  // changes between two frames
  };
  template <class Work>
  friend auto InBackground(Work work);
  template <class Result>
  friend Wait Done(const Background<Result>& background);
  std::shared_ptr<State> state_ = std::make_shared<State>();
};

template <class Work>
auto InBackground(Work work) {
  Background<std::invoke_result_t<Work>> background;
  Workers::Do([state = background.state_, work = std::move(work)]() mutable {
    try {
      state->result.emplace(work());
    } catch (...) {
      state->error = std::current_exception();
    }
    World::Post([state] { state->isDone = true; });
  });
  return background;
}

template <class Result>
Wait Done(const Background<Result>& background) {
  return Until([state = background.state_.get()] { return state->isDone; });
}

}  // namespace engine
