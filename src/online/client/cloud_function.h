// How a function of our servers is asked. Each question ends with one of its callbacks, even if the scene
// that asked is gone.
#pragma once
#include "content/web_http_client.h"
#include "core/servers/application_client.h"
#include "core/servers/cloud_function_names.h"
#include "core/servers/envelope.h"
#include "core/values/game_config.h"

namespace quorvel {

// Where it is, and the token that opens it, are settings.
struct CloudFunction {
  std::string host, name, token;
  bool isOn = GameConfig.IS_CALL_API_REQUEST > 0;
  bool isPrivate = false;  // its answers tell of the player what belongs into no log

  std::string Url(const std::string& path = "") const {
    return host + (host.ends_with('/') ? "" : "/") + name + path;
  }
  Headers Access() const;  // with whom the servers hear

  template <class Response>
  void Get(const std::string& path, std::optional<Queries> queries, ThenTake<Response> onSuccess,
           Then onFailed) const {
    Send(WebHttpClient::Get(Url(path), Access(), std::move(queries)), Reader(std::move(onSuccess)),
         std::move(onFailed));
  }
  template <class Response>
  void Post(const std::string& path, const auto& data, ThenTake<Response> onSuccess, Then onFailed) const {
    Send(WebHttpClient::Post(Url(path), data, Access()), Reader(std::move(onSuccess)), std::move(onFailed));
  }
  template <class Response>
  void Upload(const std::string& path, std::vector<WebRequest::Part> form, ThenTake<Response> onSuccess,
              Then onFailed) const {
    Send(WebHttpClient::PostForm(Url(path), std::move(form), Access()), Reader(std::move(onSuccess)),
         std::move(onFailed));
  }
  // One that takes and gives envelopes.
  template <class Response, class Argument>
  void Call(const Request<Argument>& request, ThenTake<Response> onSuccess, Then onFailed) const {
    Headers headers = Access();
    for (auto& header : RequestContext().RequestHeader()) headers.push_back(header);
    Take open = [take = Reader(std::move(onSuccess))](const std::string& json, bool isError) {
      const auto envelope = FromJson<FirebaseApiResponse>(json);
      return envelope && !envelope->result.empty() && take(envelope->result, isError);
    };
    Send(WebHttpClient::Post(Url(), FirebaseApiBody(request.Payload()), headers,
                             std::size_t(GameConfig.HostedApp.maxDownloadSize)),
         std::move(open), std::move(onFailed));
  }

 private:
  // Takes an answer. False: it is none. Throws when it is no such record.
  using Take = std::function<bool(const std::string& json, bool isError)>;
  template <class Response>
  static Take Reader(ThenTake<Response> onSuccess) {
    return [onSuccess](const std::string& json, bool isError) {
      constexpr bool tellsErrors = std::is_base_of_v<GeneralResponse, Response>;
      if (isError && !tellsErrors) return false;
      auto response = ReadResult<Response>(json);
      if (!response) return false;
      if constexpr (tellsErrors) response->success &= !isError;  // whatever its text says
      if constexpr (std::is_same_v<Response, GeneralResponse>)
        if (!response->success) return false;
      onSuccess(*response);
      return true;
    };
  }
  void Send(Routine request, Take take, Then onFailed) const;
  static Routine SendRequest(Routine request, Take take, Then onFailed, bool isPrivate);
};

}  // namespace quorvel
