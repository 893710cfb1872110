// A question to a floor above, which the one that asks cannot know:
//
//   inline Asks<int()> Pages{"Pages"};                             // below
//   static const auto answering = Pages.Answer([] { return 2; });  // above, for as long as it is held
//
// The latest answer counts; when it goes, the one before it does again. While nobody answers, the value is an
// empty one, and the log says so once.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/objects/log.h"

namespace quorvel {

template <class Function>
class Asks;

template <class Result, class... Arguments>
class Asks<Result(Arguments...)> {
  using Function = std::function<Result(Arguments...)>;

 public:
  // Constant, so that it is there before the first answer, which comes before main.
  constexpr explicit Asks(const char* name) : name_(name) {}

  Result operator()(Arguments... arguments) {
    while (!answers_.empty()) {
      if (auto answer = answers_.back().lock()) return (*answer)(std::forward<Arguments>(arguments)...);
      answers_.pop_back();
    }
    if (!std::exchange(isTold_, true)) engine::LogWarning(std::string("Nobody answers ") + name_);
    return Result();
  }

  [[nodiscard]] std::shared_ptr<const void> Answer(Function answer) {
    auto held = std::make_shared<const Function>(std::move(answer));
    answers_.push_back(held);
    return held;
  }

 private:
  const char* name_;
  std::vector<std::weak_ptr<const Function>> answers_;
  bool isTold_ = false;
};

}  // namespace quorvel
