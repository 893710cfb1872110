#include "content/web_http_client.h"

#include "downloads.h"

using namespace quorvel;

namespace {

struct Wish : Record {
  std::string song = "Café";
  FIELDS(Wish, Record, song)
};

class WebHttpClients : public Downloads {};

}  // namespace

TEST_F(WebHttpClients, SendRecordsAndHearWhatHasBecomeOfThem) {
  backend::Reply reply;
  backend::Listener listener([&](const backend::Request&) { return reply; });
  const std::pair<const char*, std::function<Routine(const std::string&)>> ways[] = {
      {"PUT",
       [](auto& url) {
         return WebHttpClient::Put(url, Wish(), {{"cloudToken", "t"}});
       }},
      {"POST", [](auto& url) {
         return WebHttpClient::Post(url, Wish(), {{"cloudToken", "t"}});
       }}};
  for (auto& [method, send] : ways)
    for (int status : {200, 404}) {
      reply = {.status = status, .body = "heard"};
      const auto heard = Find<HttpSuccessResult>(Run(send(listener.url + "/wishes")));
      ASSERT_TRUE(heard) << method << status;
      EXPECT_EQ(heard->text, "heard");
      EXPECT_EQ(heard->status, status);
      const backend::Request asked = listener.Asked().back();
      EXPECT_EQ(asked.method + asked.path, method + std::string("/wishes"));
      EXPECT_EQ(asked.Header("cloudtoken"), "t");
      EXPECT_EQ(ReadJsonTree(asked.body).root["song"].Text(), "Café");
    }
  EXPECT_EQ(Find<HttpErrorResult>(Run(WebHttpClient::Put("http://127.0.0.1:1/", Wish())))->message,
            "Connection error");
}
