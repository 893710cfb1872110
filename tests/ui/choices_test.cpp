#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "content/remote_config.h"
#include "core/values/setting_controller.h"
#include "engine/objects/scene.h"
#include "screen_test.h"
#include "ui/widgets/conditions.h"
#include "ui/widgets/custom_select_option_ui.h"
#include "ui/widgets/event_dropdown.h"
#include "ui/widgets/week_dropdown.h"

using namespace quorvel;

namespace {

struct Choices : ScreenTest {
  Object& scene = world.ActiveScene();
  std::string told;
};

}  // namespace

TEST_F(Choices, ArrowsEndOrGoRound) {
  auto button = [&](const char* name) -> Button& { return Object::Make(name).Add<Button>(); };
  std::vector<Ref<Object>> options{Object::Make("a"), Object::Make("b"), Object::Make("c")};
  for (bool isCircle : {false, true}) {
    auto& choice = scene.Add<CustomSelectOptionUI>([&](auto& made) {
      made.optionObjs = options;
      made.btnNext = button("next");
      made.btnPrevious = button("previous");
      made.isCircleLoop = isCircle;
    });
    choice.onPreviousAction = [&](int index) { told += std::to_string(index); };
    Frame();
    EXPECT_EQ(choice.btnPrevious->Owner().IsActive(), isCircle);
    choice.Previous();
    EXPECT_EQ(choice.GetCurrentSelection(), isCircle ? 2 : 0);
    choice.SetCurrentSelection(3);
    choice.SetCurrentSelection(1);
    EXPECT_TRUE(options[1]->IsActive());
    EXPECT_FALSE(options[0]->IsActive() || options[2]->IsActive());
  }
  EXPECT_EQ(told, "2");
}

TEST_F(Choices, WeeksCanBePickedAndStepped) {
  auto catalogue = std::make_shared<SongData>();
  catalogue->listSong.resize(4);
  for (int week = 0; week < 4; ++week) {
    catalogue->listSong[week].weekId = "w" + std::to_string(week);
    catalogue->listSong[week].singer = "Week " + std::to_string(week);
  }
  GameConfig.MAX_WEEK_SHOW_IN_GAME = 2;
  world.Kept().Add<LevelController>().PrepareListSong(catalogue);
  auto& list = Object::Make("List").Add<DropDown>();
  auto& weeks = scene.Add<WeekDropdown>([&](auto& made) { made.dropdown = list; });
  weeks.OnValueChangedEvent.Add(weeks, [&](int week) { told += std::to_string(week); });

  weeks.Show(5);
  weeks.Show(5);  // again: the same two, and still told once
  EXPECT_EQ(list.Options().size(), 2u);
  EXPECT_EQ(weeks.GetCurrentWeek(), 1);
  weeks.PreviousWeek();
  weeks.NextWeek();
  weeks.NextWeek();
  EXPECT_EQ(weeks.GetCurrentWeek(), 2);
  weeks.SetWeek(1);
  weeks.SetWeek(9);
  EXPECT_EQ(weeks.GetCurrentWeek(), 1);
  list.Set(1);  // by hand
  EXPECT_EQ(told, "212");
}

TEST_F(Choices, SomeThingsDependOnDeviceAndSettings) {
  WriteFile(home / "scenes/Conditions.json", R"({"children": [
    {"name": "Upright", "components": [{"type": "ObjectEnableByScreenOrientation", "screenOrientationAvaiables": ["portrait"]}]},
    {"name": "Never", "components": [{"type": "ObjectEnableByScreenOrientation"}]},
    {"name": "Best", "components": [{"type": "QualityTrigger", "qualityLevels": [2], "OnTrigger": [{"on": "/Sound", "do": "Setting.ChangeSetting"}]}]},
    {"name": "Poor", "components": [{"type": "QualityTrigger", "qualityLevels": [0, 1], "OnTrigger": [{"on": "/Sound", "do": "Setting.ChangeSetting"}]}]},
    {"name": "Sound", "components": [{"type": "Setting", "settingName": "loud", "whenOn": "/Sound/On", "whenOff": "/Sound/Off"}],
     "children": [{"name": "On"}, {"name": "Off"}]}]})");
  Assets::AddRoot(home);
  SettingController::Quality = 2;
  Scenes::Load("Conditions");
  Frame();
  auto find = [&](const char* name) { return world.ActiveScene().Find(name); };
  EXPECT_TRUE(find("Sound/On")->IsActive());
  EXPECT_FALSE(find("Sound/Off")->IsActive());
  Frame();  // one of the two triggers fires
  EXPECT_FALSE(find("Sound/On")->IsActive());
  EXPECT_EQ(Kept<int>("loud", 1), 0);

  auto isEnabled = [&](const char* name) {
    return find(name)->Get<BaseObjectEnableCondition>()->IsEnabled();
  };
  EXPECT_TRUE(isEnabled("Upright"));
  Screen::The().SetOrientation(Orientation::landscape);
  EXPECT_FALSE(isEnabled("Upright"));
  EXPECT_FALSE(isEnabled("Never"));
}

TEST_F(Choices, FeaturesThatAreSwitchedOffFromAfarTakeTheirButtonsAlong) {
  struct {
    const char *component, *service;
    bool isShown;
  } cases[] = {
      {R"("type": "ObjectEnableController", "name": "PRACTICE_MODE_ENABLE")", "{}", true},
      {R"("type": "ObjectEnableController", "name": "PRACTICE_MODE_ENABLE", "DEFAULT": 0)", "{}", false},
      {R"("type": "ObjectEnableController", "name": "PRACTICE_MODE_ENABLE", "DEFAULT": 0)",
       R"({"PRACMODEE": 2})", true},
      {R"("type": "ObjectEnableController", "name": "PRACTICE_MODE_ENABLE")", R"({"PRACMODEE": 0})", false},
      {R"("type": "ObjectEnableController", "defaultVariableName": "EVENT_XMAS")", "{}", false},
      {R"("type": "ObjectEnableController", "defaultVariableName": "EVENT_EASTER")", "{}", true},
      {R"("type": "ObjectEnableController", "othersObjectEnableCondition": ["/All"])", "{}", false},
      {R"("type": "ObjectEnableController", "othersObjectEnableCondition": ["/Any"])", "{}", true},
      {R"("type": "GroupObjectEnableController", "objectEnableConfigValues": [2, 3])", R"({"ODEFAULT": 1})",
       false},
      {R"("type": "GroupObjectEnableController", "objectEnableConfigValues": [2, 3])", R"({"ODEFAULT": 3})",
       true},
  };
  Assets::AddRoot(home);
  int number = 0;
  for (auto& [component, service, isShown] : cases) {
    const std::string scene = "Features" + std::to_string(++number);
    WriteFile(home / ("scenes/" + scene + ".json"), std::string(R"({"children": [
      {"name": "All", "components": [{"type": "ObjectEnableByMultiGameConfig", "gameConfigVariableName": ["MAX_HEALTH", "EVENT_XMAS"]}]},
      {"name": "Any", "components": [{"type": "ObjectEnableByMultiGameConfig", "gameConfigVariableName": ["EVENT_EASTER", "EVENT_XMAS", "MAX_HEALTH"], "conditionMode": "OR"}]},
      {"name": "Button", "components": [{)") + component +
                                                        "}]}]}");
    preferences.DeleteAll();
    RemoteConfig::Forget();
    Scenes::Load(scene);
    Play(0.1f);
    RemoteConfig::Arrive(service);
    RemoteConfig::onRemoteConfigLoad();
    EXPECT_EQ(world.ActiveScene().Find("Button")->IsActive(), isShown) << component << service;
  }
  RemoteConfig::Forget();
}

TEST_F(Choices, EventsArePickedByTheirIds) {
  auto& list = Object::Make("List").Add<DropDown>();
  list.SetOptions(std::vector<Option>(3));
  auto& events = scene.Add<EventDropdown>([&](auto& made) { made.dropdown = list; });
  events.eventIds = {4, 7, 9};
  events.OnValueChangedEvent.Add(events, [&](int id) { told += std::to_string(id); });
  events.SetEvent(7);
  EXPECT_EQ(list.Value(), 1);
  EXPECT_EQ(events.GetCurrentEvent(), 7);
  events.SetEvent(5);  // which has no option
  EXPECT_EQ(list.Value(), 1);
  list.Set(2);
  EXPECT_EQ(events.currentEventId, 9);
  EXPECT_EQ(told, "9");
  events.eventIds.clear();
  EXPECT_EQ(events.GetCurrentEvent(), 9);
}
