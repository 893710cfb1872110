// What a server can be asked, and how:
//
//   const auto board = co_await Ask(server.GetLeaderBoard);  // in a routine, which ends with its screen
//   if (!board) co_return Apologise();
//
//   server.GetLeaderBoard(keep, forget);  // one of the two follows, even when the screen that asked is gone
//
// A question is a row of its service, with the server's own name for it:
//
//   ServerCall<GetAllFriendsResponse(GetAllFriendsRequest)> GetAllFriends{this, "GetAllFriends"};
//   ServerCall<void(std::string friendId)> ListenToFriendConnection{this, "ListenToFriendConnection"};
//
// Whoever is the server hangs in its answers:
//
//   GetAllFriends.Answer([](const GetAllFriendsRequest& request) { return FriendsOf(request.playerId); });
//
// Where nobody can answer, a question fails at once. That of a stand-in succeeds, and there is nothing.
#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "core/quorvel.h"
#include "engine/objects/reflect.h"
#include "engine/objects/routine.h"

namespace quorvel {

using Then = std::function<void()>;
template <class Response>
using ThenTake = std::function<void(const Response&)>;

// A server, or one of its services.
class ServerPart {
 public:
  ServerPart() = default;
  virtual ~ServerPart() = default;
  ServerPart(const ServerPart&) = delete;  // its calls know it

  const char* standIn = nullptr;  // the name of one that only stands in for a server
  const std::shared_ptr<const bool> isThere = std::make_shared<const bool>();
};

// What becomes of a question. Scripts change it, to see how the game bears that.
ENUM(Fate, comes, fails, never)

class ServerQuestion {
 public:
  static bool SetFate(const std::string& name, Fate fate);  // from now on; false: there is no such question

 protected:
  ServerQuestion(const ServerPart* server, const char* name);
  void Note() const;
  bool Is(Fate fate) const { return *fate_ == fate; }
  bool IsForStandIn() const { return server_->standIn; }
  std::weak_ptr<const bool> WhileItIsThere() const { return server_->isThere; }

 private:
  const ServerPart* server_;
  const char* name_;
  const Fate* fate_;
};

template <class Signature>
class ServerCall;

// Tells the server something.
template <class... Args>
class ServerCall<void(Args...)> : ServerQuestion {
 public:
  ServerCall(const ServerPart* server, const char* name) : ServerQuestion(server, name) {}

  std::function<void(const Args&...)> answer;

  void operator()(const Args&... args) const {
    Note();
    if (Is(Fate::comes) && answer) answer(args...);
  }
};

// Asks it something. Whoever does not care how it ends leaves the callbacks out.
template <class Response, class... Args>
class ServerCall<Response(Args...)> : ServerQuestion {
 public:
  ServerCall(const ServerPart* server, const char* name) : ServerQuestion(server, name) {}

  // Calls one of the two; both are there.
  std::function<void(const Args&..., const ThenTake<Response>&, const Then& onFailed)> answer;
  // For an answer that is known at once.
  void Answer(std::function<Response(const Args&...)> find) {
    answer = [find](const Args&... args, const ThenTake<Response>& onSuccess, const Then&) {
      onSuccess(find(args...));
    };
  }
  std::function<void(const Response&)> tell;  // hears of an answer before whoever has asked

  void operator()(const Args&... args, ThenTake<Response> onSuccess = {}, Then onFailed = {}) const {
    if (!onSuccess) onSuccess = [](const Response&) {};
    if (tell)
      onSuccess = [tell = tell, onSuccess, server = WhileItIsThere()](const Response& response) {
        if (!server.expired()) tell(response);
        onSuccess(response);
      };
    if (!onFailed) onFailed = [] {};
    Note();
    if (Is(Fate::never)) return;
    if (Is(Fate::fails)) return onFailed();
    if (answer) return answer(args..., onSuccess, onFailed);
    IsForStandIn() ? onSuccess(Response()) : onFailed();
  }
};

// ---- waiting for an answer ----

template <class Response>
struct Asked {
  bool isOver = false;
  std::optional<Response> response;
};

template <class Response>
Answer<std::optional<Response>> EndOf(std::shared_ptr<Asked<Response>> asked) {
  if (!asked->isOver) co_await Until([at = asked.get()] { return at->isOver; });
  co_return std::move(asked->response);
}

// Asks at once; the answer is waited for. None: it could not be had.
template <class Response, class... Args>
Answer<std::optional<Response>> Ask(const ServerCall<Response(Args...)>& question,
                                    const std::type_identity_t<Args>&... args) {
  auto asked = std::make_shared<Asked<Response>>();
  question(
      args...,
      [asked](const Response& response) {
        *asked = {true, response};
      },
      [asked] { asked->isOver = true; });
  return EndOf(std::move(asked));
}

}  // namespace quorvel
