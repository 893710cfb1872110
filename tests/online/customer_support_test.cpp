#include "online/features/customer_support_controller.h"

#include "core/servers/application_client.h"
#include "engine/web/web.h"
#include "online/client/server_clients.h"
#include "server/local_server.h"
#include "ui/screen_test.h"

using namespace quorvel;
using backend::Fault;

namespace {

class CustomerSupport : public ScreenTest {
 protected:
  CustomerSupport() {
    Assets::AddRoot(server.SettingsFolder());
    ConnectToServers();
    PlayerData::IsDebugMode = true;  // writes all log lines
  }
  ~CustomerSupport() override {
    PlayerData::IsDebugMode = false;
    ApplicationClient::Forget();
  }
  void Until(const std::string& text) {
    for (int frames = 0; !IsTextShown(text) && frames < 3000; ++frames) {
      web.Frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      Frame();
    }
    EXPECT_TRUE(IsTextShown(text)) << text << " does not show:\n" << DescribeShown();
    Play(0.6f);
  }
  // A new visit, and the form that this button opens.
  void Open(const std::string& button) {
    while (Screens::IsAnyOpen()) Screens::Close(), Play(0.5f);
    screen = Screens::Open("support");
    Play(0.5f);
    Tap(button);
    Until("Send");
  }
  void Fill(const std::string& field, const std::string& text) {
    screen->Owner().Find(field)->Get<InputField>()->Set(text);
  }
  std::string Address() { return screen->Owner().Find("Email/Panel/Address")->Get<InputField>()->Text(); }
  // Where letters and addresses have been sent to.
  std::string Sent() const {
    std::string paths;
    for (auto& request : server.Asked())
      if (request.method == "POST") paths += request.path + " ";
    return paths;
  }

  backend::LocalServer server{{.content = home / "content", .data = home / "data"}};
  WebClient web;
  Ref<Page> screen;
};

}  // namespace

TEST_F(CustomerSupport, OnlyAWholeLetterIsSentAndOnceItHasArrivedTheFormCloses) {
  Open("Write to us");
  const struct {
    std::string email, letter, told;
    bool isServerThere = true;
  } cases[] = {{"ann@town", "Hello", "Please check your e-mail address."},
               {"ann@town.example", "", "Write something first!"},
               {"ann@town.example", "Hello", "That didn't go through. Please try again.", false},
               {"ann@town.example", " ", "Thank you! It's on its way."}};
  for (auto& [email, letter, told, isServerThere] : cases) {
    if (isServerThere)
      server.faults.Clear();
    else
      server.faults.Set("/supporter", Fault::unavailable);
    Fill("Feedback/Panel/Address", email);
    Fill("Feedback/Panel/Letter", letter);
    Tap("Send");
    Until(told);
    EXPECT_EQ(IsTextShown("Send"), told != "Thank you! It's on its way.") << told;
  }
  EXPECT_EQ(Sent(), "/supporter/feedback /supporter/feedback ");
}

TEST_F(CustomerSupport, ABadNetworkKeepsNobodyFromTypingAndWhatIsTypedStays) {
  for (bool isBad : {false, true}) {
    if (isBad) server.faults.Set("/supporter", Fault::stall);
    Open("News by e-mail");
    Fill("Email/Panel/Address", "ann@town");
    Tap("Close");
    Play(0.5f);
    Tap("News by e-mail");
    Play(0.5f);
    EXPECT_EQ(Address(), "ann@town");
    EXPECT_TRUE(IsTextShown("Send"));
  }
}

TEST_F(CustomerSupport, AnAddressIsKnownFromThenOnAndStandsInNoLog) {
  server.faults.Set("/supporter", Fault::unavailable);
  Open("News by e-mail");
  EXPECT_EQ(Address(), "");
  Fill("Email/Panel/Address", "ann@town.example");
  Tap("Send");
  Until("That didn't go through. Please try again.");
  server.faults.Clear();
  Tap("Send");
  Until("Thank you! It's on its way.");

  Open("News by e-mail");
  EXPECT_EQ(Address(), "ann@town.example");
  Tap("Send");
  Until("We already have this address.");
  EXPECT_EQ(Sent(), "/supporter/follow-us /supporter/follow-us ");
  EXPECT_TRUE(log.Has("Received JSON")) << "lines are written";
  EXPECT_FALSE(log.Has("ann@"));
}
