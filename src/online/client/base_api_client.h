// What the clients of our servers' functions share.
#pragma once
#include "content/web_http_client.h"
#include "core/servers/application_client.h"

namespace quorvel {

// One function of a server: where it is, and the token that opens it. Both are settings.
struct CloudFunction {
  std::string host, name, token;

  std::string Url(const std::string& path) const { return host + "/" + name + path; }
  Headers Access() const { return {{"cloudToken", token}}; }
};

// Each question that is sent ends with one of its callbacks, and either may be none. They come even if the
// scene that asked is gone.
class BaseApiClient {
 protected:
  template <class Response>
  static void Get(const CloudFunction& function, const std::string& path, std::optional<Queries> queries,
                  ThenTake<Response> onSuccess, Then onFailed) {
    Send(function,
         WebHttpClient::Get(function.Url(path), function.Access(), std::move(queries),
                            WebHttpClient::longestAnswer),
         Reader(std::move(onSuccess)), std::move(onFailed));
  }
  template <class Response>
  static void Post(const CloudFunction& function, const std::string& path, const auto& data,
                   ThenTake<Response> onSuccess, Then onFailed) {
    Send(function, WebHttpClient::Post(function.Url(path), data, function.Access()),
         Reader(std::move(onSuccess)), std::move(onFailed));
  }

  static void Call(const Then& then) {
    if (then) then();
  }
  // For those who only want to know whether it was done.
  static ThenTake<GeneralResponse> IfDone(Then onSuccess, Then onFailed) {
    return [=](const GeneralResponse& answer) { Call(answer.success ? onSuccess : onFailed); };
  }

 private:
  // Takes an answer. False: it is null. Throws when it is no such record.
  struct Take {
    std::function<bool(const std::string& json)> read;
    bool tellsErrors;  // an error's text is an answer only where that can say so
  };
  template <class Response>
  static Take Reader(ThenTake<Response> onSuccess) {
    auto read = [onSuccess](const std::string& json) {
      const auto response = FromJson<Response>(json);
      if (response && onSuccess) onSuccess(*response);
      return response.has_value();
    };
    return {read, std::is_base_of_v<GeneralResponse, Response>};
  }
  static void Send(const CloudFunction& function, Routine request, Take take, Then onFailed);
  static Routine SendRequest(Routine request, Take take, Then onFailed);
};

}  // namespace quorvel
