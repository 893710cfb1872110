// Values from afar, and when they count.
#include "content/remote_config.h"

#include <set>

#include "core/device_model.h"
#include "core/new_player.h"
#include "engine/assets/assets.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"

using namespace quorvel;

namespace {

class RemoteValues : public NewPlayer {
 protected:
  RemoteValues() {
    Assets::Reset();
    Assets::AddRoot(home / "assets");
    GameConfig = {};
  }
  ~RemoteValues() override {
    RemoteConfig::Forget();
    Assets::Reset();
  }

  // What the service says, in a new start of the game.
  void Load(const std::string& json) {
    GameConfig = {};
    RemoteConfig::Arrive(json);
    RemoteConfig::LoadNewConfig();
  }

  World world;
  LogCapture log;
};

// A value of its type that no field starts with.
std::string Sample(const int&) { return "-77"; }
std::string Sample(const float&) { return "-77.25"; }
std::string Sample(const std::string&) { return "from afar"; }
std::string Sample(const Color&) { return "#336699"; }
std::string Sample(const std::vector<float>&) { return "-7,7.5"; }
bool IsSample(int value) { return value == -77; }
bool IsSample(float value) { return value == -77.25f; }
bool IsSample(const std::string& value) { return value == "from afar"; }
bool IsSample(const Color& value) { return value == Color(0.2f, 0.4f, 0.6f); }
bool IsSample(const std::vector<float>& value) { return value == std::vector{-7.f, 7.5f}; }

// Calls it with the key, the name and the field of each row that has a key.
void EachRow(auto&& call) {
  auto row = [&]<class T>(const std::string& key, const char* name, T& field) {
    if constexpr (requires { Sample(field); })
      if (!key.empty()) call(key, name, field);
  };
#define SPARE VALUE
#define VALUE(key, type, name, ...) row(key, #name, config.name);
  {
    auto& config = GameConfig;
#include "core/values/game_config.inc"
  }
  {
    auto& config = GameConfig.Online;
#include "core/values/game_config_online.inc"
  }
#undef VALUE
#undef SPARE
}

}  // namespace

TEST_F(RemoteValues, ReachEachFieldThatHasAKey) {
  std::string all = "{";
  std::set<std::string> keys;
  int rows = 0;
  EachRow([&](const std::string& key, const char* name, auto& field) {
    EXPECT_LE(key.size(), 12) << name;
    all += (keys.insert(key).second ? "\"" + key + "\": \"" + Sample(field) + "\",\n" : "");
    ++rows;
  });
  EXPECT_EQ(rows, 270);
  EXPECT_EQ(keys.size(), 269) << "one sets the coins of two difficulties";
  Load(all + "\"\": 0}");
  EachRow([&](const std::string& key, const char* name, auto& field) {
    EXPECT_TRUE(IsSample(field)) << key << " " << name;
  });
}

TEST_F(RemoteValues, ThatCannotBeReadChangeNothingAndAreNamedOnce) {
  const std::string broken = R"({"MAXHEL": "4O", "DBSPEED": "inf", "OBOXT": "nan", "maColor": "#12345",
                                 "LCOINBRBA": "2,x", "MAXHLFS": "99999999999", "SONGDTURL": ""})";
  Load(broken);
  RemoteConfig::LoadNewConfig();
  const config::Values usual;
  EXPECT_EQ(GameConfig.MAX_HEALTH, usual.MAX_HEALTH);
  EXPECT_EQ(GameConfig.DEFAULT_BOX_SPEED, usual.DEFAULT_BOX_SPEED);
  EXPECT_EQ(GameConfig.OFFSET_BOX_TOUCHED, usual.OFFSET_BOX_TOUCHED);
  EXPECT_EQ(GameConfig.mainColor, usual.mainColor);
  EXPECT_EQ(GameConfig.LIST_COIN_BOOST_RATE_BY_ADS, usual.LIST_COIN_BOOST_RATE_BY_ADS);
  EXPECT_EQ(GameConfig.MAX_HEALTH_FOOD_SONG, usual.MAX_HEALTH_FOOD_SONG);
  EXPECT_EQ(RemoteConfig::GetRemoteColor("maColor", {1, 0, 0}), Color(1, 0, 0));
  EXPECT_EQ(RemoteConfig::GetRemoteFloat("MAXHLFS", 2), 99999999999.f) << "a number, for whoever wants one";
  EXPECT_EQ(log.lines.size(), 6);
  EXPECT_TRUE(log.Has("MAXHEL cannot be read and does not count: 4O"));
}

TEST_F(RemoteValues, CountTheNextTimeTooUntilTheServiceTakesThemBack) {
  for (bool areKept : {false, true}) {
    Load(areKept ? R"({"LLRCFM": 1, "MAXHEL": 40, "CREDITURL": "ours"})"
                 : R"({"MAXHEL": 40, "CREDITURL": "ours"})");
    RemoteConfig::Forget();
    GameConfig = {};
    RemoteConfig::LoadNewConfig();  // without a network
    EXPECT_EQ(GameConfig.MAX_HEALTH, 40);
    EXPECT_EQ(GameConfig.CREDIT_URL, "ours");

    RemoteConfig::Arrive(areKept ? R"({"LLRCFM": 1})" : "{}");
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig.MAX_HEALTH, 40) << "for the rest of this start";
    RemoteConfig::Forget();
    GameConfig = {};
    RemoteConfig::LoadNewConfig();
    EXPECT_EQ(GameConfig.MAX_HEALTH, areKept ? 40 : 30);
    EXPECT_EQ(GameConfig.CREDIT_URL == "ours", areKept);
  }
}

TEST_F(RemoteValues, CanHideInOneThatGoesBeforeAll) {
  Load(R"({"MULTI_CONFIG": "{\"MAXHEL\": \"200\", \"OLSBT\": 0}", "MAXHEL": 50, "HINSAM": 2})");
  EXPECT_EQ(GameConfig.MAX_HEALTH, 200);
  EXPECT_EQ(GameConfig.HEALTH_INCREASE_AMOUNT, 2);
  EXPECT_EQ(RemoteConfig::GetRemoteInt(KeyOf(FeatureFlag::LUCKY_STAR_BOOST_ITEM), 1), 0);
  Load(R"({"MULTI_CONFIG": "{\"MAXHEL\": ", "MAXHEL": 50})");
  EXPECT_EQ(GameConfig.MAX_HEALTH, 50);
}

TEST_F(RemoteValues, KnowHowLateADeviceSounds) {
  DeviceModel() = "Model 5";
  Load(R"({"DLATENCYT": 10, "DLATENCYBT": 300})");
  EXPECT_EQ(GameConfig.DEFAULT_LATENCY_TIME, 10);
  WriteFile(home / "assets/audio_latency_data.json",
            R"({"device": {"Model 5": 20, "Model 6": 1}, "bluetooth": {"Model 5": 310}})");
  Load(R"({"DLATENCYT": 10, "ADJLATIMED": "{\"Model 5\": 22.5}", "ADJLABTIMED": "{\"Model 6\": 1}"})");
  EXPECT_EQ(GameConfig.DEFAULT_LATENCY_TIME, 22.5f);
  EXPECT_EQ(GameConfig.DEFAULT_LATENCY_BLUETOOTH_TIME, 310);
}

TEST_F(RemoteValues, WaitUntilTheSongIsOver) {
  bool isPlaying = true;
  auto answering = RemoteConfig::IsSongPlayed.Answer([&] { return isPlaying; });
  int loads = 0;
  Object& listener = Object::Make("listener");
  RemoteConfig::onRemoteConfigLoad.Add(listener, [&] { ++loads; });
  WriteFile(home / "remote-config.json", R"({"MAXHEL": 40})");
  Object::Make("first").Add<RemoteConfig>();
  EXPECT_EQ(GameConfig.MAX_HEALTH, 40) << "it is there before any song";
  RemoteConfig::ins->Owner().DestroyNow();
  std::filesystem::remove(home / "remote-config.json");
  RemoteConfig::Forget();
  GameConfig = {};
  preferences.DeleteAll();

  loads = 0;
  Object::Make("first").Add<RemoteConfig>();
  Object::Make("second").Add<RemoteConfig>();  // its scene has come again
  RemoteConfig::Arrive(R"({"MAXHEL": 40})");
  world.Frame(0.1f);
  EXPECT_EQ(loads, 1);
  EXPECT_EQ(GameConfig.MAX_HEALTH, 30);
  isPlaying = false;
  world.Frame(0.1f);
  world.Frame(0.1f);
  EXPECT_EQ(GameConfig.MAX_HEALTH, 40);
  EXPECT_EQ(loads, 2);
}
