#include "core/servers/envelope.h"

#include "core/new_player.h"
#include "core/servers/cloud_function_names.h"

using namespace quorvel;

namespace {

ENUM(Size, small, large)

struct Lamp : Record {
  std::string name = "lamp";
  int oil = 1;
  bool isLit = false;
  Size size = Size::small;
  std::vector<int> hours;
  ValueHolder<float> wick;

  FIELDS(Lamp, Record, name, oil, isLit, size, hours, wick)
};

struct Envelopes : NewPlayer {
  LogCapture log;
};

}  // namespace

TEST_F(Envelopes, HoldRecordsByTheNamesOfTheirFields) {
  Lamp lamp;
  lamp.hours = {6, 7};
  lamp.wick.value = 0.5f;
  const Dictionary payload = Request("light", lamp).Payload();
  EXPECT_EQ(payload["hours"].Json() + payload["wick"].Json(), R"([6,7]{"value":0.5})");
  EXPECT_EQ(payload["context"].Items().size(), 4u);
  EXPECT_EQ(Request("count", 3).Payload().Json(), "3");
}

TEST_F(Envelopes, FillWhatTheyName) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"oil": "12", "isLit": "true", "size": "large", "name": 5})", nullptr},
      {R"({"oil": "12", "isLit": "true", "size": "large", "name": "12"})",
       R"({"name":"12","oil":12,"isLit":true,"size":1,"hours":[],"wick":{"value":0}})"},
      {R"({"hours": [3], "wick": {"value": 2}, "Oil": 9, "smell": {}})",
       R"({"name":"lamp","oil":1,"isLit":false,"size":0,"hours":[3],"wick":{"value":2}})"},
      {R"({"oil": "much"})", nullptr},
      {R"({"oil": 5000000000})", nullptr},
      {"7", R"({"name":"lamp","oil":1,"isLit":false,"size":0,"hours":[],"wick":{"value":0}})"}};
  for (auto& [values, expected] : cases) {
    std::string filled;
    try {
      filled = ToJson(DictionaryObjectMapper::FillFromDictionary(ReadJsonTree(values).root, Lamp()));
    } catch (const std::exception&) {
      EXPECT_FALSE(expected) << values;
      continue;
    }
    EXPECT_EQ(filled, expected ? expected : "a fault") << values;
  }
}

TEST_F(Envelopes, GoToFunctionsThatThereAre) {
  EXPECT_EQ(CloudFunctionNames::GetFunctionName("getLeaderBoard"), "getLeaderBoardv2");
  EXPECT_EQ(CloudFunctionNames::GetFunctionName("getPlayer"), "getPlayer");
  EXPECT_THROW(CloudFunctionNames::GetFunctionName("getLunch"), ApplicationServerException);
}
