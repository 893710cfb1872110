// The consent form of the advertising service.
#pragma once
#include <functional>
#include <optional>
#include <string>

namespace quorvel {

// An answer without a text is a good one.
class ConsentService {
 public:
  struct Request {
    bool isUnderAge = false;
    bool testsInEurope = true;  // on the devices of testers
  };
  using Answer = std::function<void(const std::optional<std::string>& error)>;

  virtual ~ConsentService() = default;
  virtual void Update(const Request& request, Answer answer) = 0;
  virtual void ShowFormIfRequired(Answer dismissed) = 0;
  virtual bool CanRequestAds() const = 0;

  static inline ConsentService* ins = nullptr;  // none: nobody has to be asked
};

}  // namespace quorvel
