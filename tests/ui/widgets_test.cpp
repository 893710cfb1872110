// Buttons, tabs, numbers and texts with the game's behaviour.
#include "core/texts/text_translator.h"
#include "core/values/game_static.h"
#include "core/values/setting_controller.h"
#include "engine/draw/label.h"
#include "engine/objects/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/canvas.h"
#include "screen_test.h"
#include "ui/scenes/navigation_menu_controller.h"
#include "ui/widgets/button_controller.h"
#include "ui/widgets/canvas_helper.h"
#include "ui/widgets/logic_trigger.h"
#include "ui/widgets/number_running.h"
#include "ui/widgets/small_behaviours.h"
#include "ui/widgets/tab_controller.h"
#include "ui/widgets/text_scroller.h"
#include "ui/widgets/time_count_down.h"
#include "ui/widgets/ui_collider_detector.h"

using namespace quorvel;

namespace {

class Widgets : public ScreenTest {
 protected:
  // An object from a template's text, on a canvas.
  Object& Put(const std::string& json) {
    // Runs on over all tests, so that even the same text put twice gets two template names.
    static int count = 0;
    const std::string name = "widget" + std::to_string(++count);
    // Only the new name is answered with the given text. Any other path, such as the ui/tab it
    // extends, is read from the assets.
    Templates::readText = [&](const std::string& path) {
      return path == name ? json : Assets::Read(path + ".json");
    };
    return Templates::Instantiate(name, canvas.Get());
  }
  template <class T>
  T& PutLabelWith() {
    Object& object = Object::Make("label", canvas.Get());
    object.Add<RectTransform>();
    object.Add<Label>();
    return object.Add<T>();
  }
  static std::string TextOf(const Component& component) { return component.Owner().Get<Label>()->text; }

  Ref<Object> canvas = Object::Make("canvas").Add<Canvas>().Owner();
};

// ---- buttons ----
TEST_F(Widgets, ABlinkingButtonActsOnceAndNeverLocksTheOthers) {
  // Child 0 is what shows at rest and child 1 what shows during a blink, so the tests below read
  // the state of a button from its children by index.
  const std::string button = R"({"components": [{"type": "Button"},
    {"type": "ButtonController", "isBlinking": true, "onClickEvent": [{"on": "/", "do": "ButtonSound.PlayClickSound"}]},
    {"type": "ButtonSound"}],
    "children": [{"name": "shown"}, {"name": "hidden", "active": false}]})";
  Object& first = Put(button);
  Object& second = Put(button);
  Frame();
  auto isLit = [](Object& object, int child) { return object.Children()[child]->IsActive(); };
  first.Get<Button>()->Tap();
  // Tapped while the first still blinks. The flag in GameStatic is shared by all buttons, and the
  // second keeps its resting look.
  second.Get<Button>()->Tap();
  Play(0.05f);
  EXPECT_FALSE(isLit(first, 0));
  EXPECT_TRUE(isLit(second, 0));
  Play(0.8f);
  EXPECT_TRUE(isLit(first, 0));
  EXPECT_FALSE(isLit(first, 1));
  EXPECT_FALSE(GameStatic::IsButtonBlinking);

  first.Get<Button>()->Tap();
  // The blink is cut off halfway, with its child gone before the button. The shared flag must
  // still fall, or no other button could count on it.
  first.Children()[0]->DestroyNow();
  first.DestroyNow();
  Play(1);
  EXPECT_FALSE(GameStatic::IsButtonBlinking);
}

TEST_F(Widgets, OneTabOfABarIsChosen) {
  Object& bar = Put(R"({"extends": "ui/tabs", "children": [
    {"extends": "ui/tab", "name": "A", "components": [{"type": "TabHeader", "active": true}]},
    {"extends": "ui/tab", "name": "B"}]})");
  Frame();
  auto tabs = bar.AllInChildren<TabHeader>();
  std::string told;
  for (auto& tab : tabs) {
    // The loop variable is a reference that ends with each turn, so tab is captured by copy, while
    // told is shared by all.
    tab->onActive.Add(*tab, [&, tab] { told += "+" + tab->Owner().name; });
    tab->onInActive.Add(*tab, [&, tab] { told += "-" + tab->Owner().name; });
  }
  EXPECT_TRUE(tabs[0]->IsChosen());
  tabs[1]->Select();
  // Choosing B first tells every tab of the bar that it is off, B included, and then tells B that
  // it is on. Listeners must bear an "off" for a tab that was not on.
  EXPECT_EQ(told, "-A-B+B");
  EXPECT_FALSE(tabs[0]->IsChosen());
  EXPECT_FALSE(tabs[0]->Owner().Find("On")->IsActive());
  EXPECT_TRUE(tabs[1]->Owner().Find("On")->IsActive());
}

TEST_F(Widgets, TheMenuOpensWhatWasChosenLastInAnyScene) {
  const std::string menu =
      R"({"components": [{"type": "NavigationMenuController", "menuItems": ["/battle", "/songs"]}],
    "children": [{"name": "battle", "components": [{"type": "NavigationMenuItem", "targetScene": "/lobby"}]},
                 {"name": "songs", "components": [{"type": "NavigationMenuItem", "menuType": "FreePlay", "targetScene": "/list"}]},
                 {"name": "lobby", "active": false}, {"name": "list", "active": false}]})";
  // If both were open this would give "lobbylist", so comparing with one name also proves that the
  // other is closed.
  auto open = [](Object& scene) {
    return std::string(scene.Find("lobby")->IsActive() ? "lobby" : "") +
           (scene.Find("list")->IsActive() ? "list" : "");
  };
  Object& first = Put(menu);
  Frame();
  EXPECT_EQ(open(first), "lobby");
  first.Find("songs")->Get<NavigationMenuItem>()->Choose();
  EXPECT_EQ(open(first), "list");
  // A second menu from the same text stands for the next scene. It opens the list at once, because
  // the choice is kept outside the menu objects.
  Object& second = Put(menu);
  Frame();
  EXPECT_EQ(open(second), "list");
  // The choice is static and outlives this test, so it is put back for the tests that follow.
  NavigationMenuController::CurrentMenuItem = NavigationMenuType::Battle;
}

// ---- numbers and time ----
TEST_F(Widgets, ACountdownTellsEachSecondAndItsEnd) {
  auto& countdown = PutLabelWith<TimeCountDown>();
  world.clock.scale = 0;  // a pause does not stop it
  std::string told;
  countdown.StartRun(
      3, [&](bool) { told += "end"; }, [&](int second) { told += std::to_string(second) + " "; });
  EXPECT_EQ(TextOf(countdown), "3");
  Play(1.1f);
  EXPECT_EQ(TextOf(countdown), "2");
  Play(3);
  // The starting 3 is shown but not told. The run has lasted 4.1 seconds by now, well past its
  // end, and still 0 and the end are told just once.
  EXPECT_EQ(told, "2 1 0 end");
}

TEST_F(Widgets, ANumberRunsToItsGoal) {
  auto& number = PutLabelWith<NumberRunning>();
  int ends = 0;
  number.startRun(0, 100, 1, [&] { ++ends; });
  Play(0.5f);
  // Half of the second has passed, so about 50 is due. The margin of 3 allows for a few frames'
  // difference.
  EXPECT_NEAR(std::stoi(TextOf(number)), 50, 3);
  Play(0.6f);
  EXPECT_EQ(TextOf(number), "100");
  // Start and goal are equal and the time is 0. The text must still be written and the end still
  // be called, which makes two ends in all.
  number.startRun(7, 7, 0, [&] { ++ends; });
  Play(0.1f);
  EXPECT_EQ(TextOf(number), "7");
  EXPECT_EQ(ends, 2);
}

TEST_F(Widgets, DrawnDigitsFillTheirPlacesFromTheLeft) {
  // The sprites may be null because the test only counts which places are active, not what they
  // show.
  Object& digits = Put(R"({"components": [{"type": "NumberSprite", "numberImages": ["/a", "/b", "/c"],
    "numberSprites": [null, null, null, null, null, null, null, null, null, null]}],
    "children": [{"name": "a", "components": [{"type": "Image"}]}, {"name": "b", "components": [{"type": "Image"}]},
                 {"name": "c", "components": [{"type": "Image"}]}]})");
  auto shown = [&](int number) {
    digits.Get<NumberSprite>()->SetNumber(number);
    int count = 0;
    for (Object* place : digits.Children()) count += place->IsActive();
    return count;
  };
  // 42 takes two of the three places, 0 takes none, and 12345 has more digits than there are
  // places and takes all three.
  EXPECT_EQ(shown(42), 2);
  EXPECT_EQ(shown(0), 0);
  EXPECT_EQ(shown(12345), 3);
}

// ---- texts ----
TEST_F(Widgets, AScrollingTextStaysWithinItsLimit) {
  PlayerData::IsDebugMode = true;
  Object& strip = Put(R"({"components": [{"type": "RectTransform"}, {"type": "Label", "wrap": false},
    {"type": "TextScroller", "numberTextDupplicate": 50, "auToStart": false}]})");
  auto scroller = strip.Get<TextScroller>();
  scroller->SetText(std::string(100, 'x'));
  scroller->MoveText();
  // Each copy needs 100 letters and a separator, except that the last has none. 50 copies would be
  // 50 * 101 - 1 = 5049 and pass the limit of 5000, while 49 give 4948.
  EXPECT_EQ(strip.Get<Label>()->text.size(), 49u * 101 - 1);
  EXPECT_TRUE(log.Has("Text length (5049) would exceed maxTextLength (5000). Limiting duplicates to 49."));
  scroller->Stop();
  EXPECT_EQ(strip.Get<Label>()->text.size(), 100u);
  PlayerData::IsDebugMode = false;
}

TEST_F(Widgets, AChosenLanguageIsSpokenAtOnce) {
  TextTranslator::LoadTable();
  Object& popup = Put(R"({"extends": "screens/language", "active": true})");
  Object& word = Put(R"({"components": [{"type": "Label", "text": "Yes"}, {"type": "TextTranslatorUI"}]})");
  Frame();
  Tap("Deutsch");
  EXPECT_EQ(SettingController::CurrentLanguageCode(), "de");
  // The word was made and drawn before the tap, so its translator has to follow the change and not
  // only read the language when it starts.
  EXPECT_EQ(word.Get<Label>()->text, "Ja");
  auto chosen = [&](const std::string& language) {
    return popup.Find("Panel/Inside/Languages/" + language)->Get<TabHeader>()->IsChosen();
  };
  EXPECT_TRUE(chosen("de"));
  EXPECT_FALSE(chosen("en"));
}

// ---- moments ----
TEST_F(Widgets, ADelayedEventNeverComesFromAHiddenObject) {
  Object& object = Put(R"({"components": [{"type": "LogicTrigger", "delayTime_5_3": 1,
    "OnEnableEvent": [{"on": "/seen", "do": "OneTimeClick.Click"}],
    "OnDisableEvent": [{"on": "/left", "do": "OneTimeClick.Click"}]}],
    "children": [{"name": "seen", "components": [{"type": "OneTimeClick"}]},
                 {"name": "left", "components": [{"type": "OneTimeClick"}]}]})");
  Play(0.5f);
  // Hidden after half of the one-second delay. The disable event comes at once, whereas the
  // waiting enable event is dropped and not just put off.
  object.SetActive(false);
  EXPECT_TRUE(preferences.Has("left"));
  Play(1);
  EXPECT_FALSE(preferences.Has("seen"));
  // The delay starts over from zero: 1.1 seconds are enough, and the half second from before does
  // not count.
  object.SetActive(true);
  Play(1.1f);
  EXPECT_TRUE(preferences.Has("seen"));
  // A click leaves a preference under the name of its object and also hides the object.
  EXPECT_FALSE(object.Find("seen")->IsActive());
}

TEST_F(Widgets, TwoThingsThatTouchTellItOnce) {
  const std::string thing = R"({"components": [{"type": "Collider", "size": [1, 1]},
    {"type": "UIColliderDetector", "myID": "a", "otherIDs": ["a"], "triggers": ["/"]},
    {"type": "LogicTrigger", "OnTrigger": [{"on": "/", "do": "OneTimeClick.ResetClick"}]}, {"type": "OneTimeClick"}]})";
  Object& one = Put(thing);
  Object& other = Put(thing);
  auto touch = [&] {
    // Sets a mark under the object's name. Contact calls ResetClick, which removes it, so a
    // missing mark means that a touch was told during these frames.
    Keep(one.name, 1);
    Play(0.1f);
    return !preferences.Has(one.name);
  };
  other.position.x = 5;
  EXPECT_FALSE(touch());
  // Both boxes are 1 wide, so centres half a unit apart overlap. The next call finds them still
  // overlapping and hears nothing, for only the beginning of a contact is told.
  other.position.x = 0.5f;
  EXPECT_TRUE(touch());
  EXPECT_FALSE(touch());
  other.position.x = 1;  // side by side is no contact
  EXPECT_FALSE(touch());
  // They had parted at a distance of 1, so this counts as a new contact.
  other.position.x = 0.5f;
  EXPECT_TRUE(touch());
}

TEST_F(Widgets, AScreenStaysInTheSafeArea) {
  // SafeArea is a function shared by all tests. It is kept here and put back at the end.
  const auto whole = CanvasHelper::SafeArea;
  Object& screen = Templates::Instantiate("ui/screen");
  Frame();
  int turns = 0;
  CanvasHelper::onOrientationChange.Add(screen, [&] { ++turns; });
  CanvasHelper::SafeArea = [] { return Rect(0, 0, 1080, 1800); };
  Screen::The().SetOrientation(Orientation::landscape);
  Frame();
  // The second frame finds the same orientation and must not tell of it again.
  Frame();
  EXPECT_EQ(turns, 1);
  EXPECT_TRUE(CanvasHelper::isLandscape);
  Screen::The().SetOrientation(Orientation::portrait);
  Frame();
  EXPECT_FLOAT_EQ(CanvasHelper::GetSafeAreaSize().y, 1800);
  CanvasHelper::SafeArea = whole;
}

}  // namespace
