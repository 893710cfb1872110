// How the interface of the application server is written down. What it can be asked is a member that is
// called like a function:
//
//   ServerCall<GetAllFriendsResponse(GetAllFriendsRequest)> GetAllFriends{this, "GetAllFriends"};
//   ServerCall<void(std::string friendId)> ListenToFriendConnection{this, "ListenToFriendConnection"};
//
//   server->GetAllFriends(request, show, apologise);  // one of the two follows, now or in a later frame
//
// Whoever is the server hangs in its answers:
//
//   GetAllFriends.Answer([](const GetAllFriendsRequest& request) { return FriendsOf(request.playerId); });
//
// A call without one fails; that of a stand-in succeeds, and there is nothing.
#pragma once
#include "core/debug_log.h"
#include "core/servers/application_client.h"
#include "engine/objects/event.h"

namespace quorvel {

// A server, or one of its services.
class ServerPart {
 public:
  ServerPart() = default;
  virtual ~ServerPart() = default;
  ServerPart(const ServerPart&) = delete;  // its calls know it

  const char* standIn = nullptr;  // the name of one that only stands in for a server

  void Note(const char* call) const {
    if (standIn) DebugLog::Log(standIn, ": ", call, " called");
  }
};

template <class Signature>
class ServerCall;

// Tells the server something.
template <class... Args>
class ServerCall<void(Args...)> {
 public:
  ServerCall(const ServerPart* server, const char* name) : server_(server), name_(name) {}

  std::function<void(const Args&...)> answer;

  void operator()(const Args&... args) const {
    server_->Note(name_);
    if (answer) answer(args...);
  }

 private:
  const ServerPart* server_;
  const char* name_;
};

// Asks it something. Whoever does not care how it ends leaves the callbacks out.
template <class Response, class... Args>
class ServerCall<Response(Args...)> {
 public:
  ServerCall(const ServerPart* server, const char* name) : server_(server), name_(name) {}

  // Calls one of the two; both are there.
  std::function<void(const Args&..., ThenTake<Response>, Then onFailed)> answer;
  // For an answer that is known at once.
  void Answer(std::function<Response(const Args&...)> find) {
    answer = [find](const Args&... args, const ThenTake<Response>& onSuccess, const Then&) {
      onSuccess(find(args...));
    };
  }

  void operator()(const Args&... args, ThenTake<Response> onSuccess = {}, Then onFailed = {}) const {
    server_->Note(name_);
    if (!onSuccess) onSuccess = [](const Response&) {};
    if (!onFailed) onFailed = [] {};
    if (answer)
      answer(args..., std::move(onSuccess), std::move(onFailed));
    else if (server_->standIn)
      onSuccess(Response());
    else
      onFailed();
  }

 private:
  const ServerPart* server_;
  const char* name_;
};

}  // namespace quorvel
