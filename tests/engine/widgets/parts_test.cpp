// What single widgets do.
#include "engine/assets/assets.h"
#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/input/keys.h"
#include "engine/input/window_input.h"
#include "engine/objects/log.h"
#include "engine/objects/template.h"
#include "engine/widgets/back_key.h"
#include "engine/widgets/drop_down.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/shown.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/switch.h"
#include "stage.h"

namespace engine {
namespace {

// Everything on one screen, as a designer writes it. Its pictures are not rendered for tests.
class PartsTest : public WidgetTest {
 protected:
  PartsTest() {
    Assets::Reset();
    Assets::AddRoot("tests/engine/widgets/assets");
    Assets::AddRoot("assets");
    canvas->DestroyNow();
    canvas = Templates::Instantiate("everything");
  }
  ~PartsTest() override { Assets::Reset(); }
  void TapOn(const std::string& what) {
    auto shown = FindShown(what);
    ASSERT_TRUE(shown) << what;
    Tap(shown->at);
  }
  template <class T>
  T& Part(const std::string& path) {
    return *canvas->Find("Page/" + path)->Get<T>();
  }

  LogCapture log;  // of missing pictures
};

TEST_F(PartsTest, AScreenWorksAsItIsWritten) {
  TapOn("Play");
  EXPECT_TRUE(IsTextShown("Here we go"));
  Part<Slider>("Volume").Set(0.25f);
  EXPECT_EQ(Part<Image>("Gauges/Progress/Filled").amount, 0.25f);
  TapOn("Music");
  EXPECT_FALSE(Part<Switch>("Gauges/Music").Value());
  std::string all = DescribeShown();
  for (const char* part : {R"({"name": "Title", "at": [540, 18)", R"("text": "Here we go"})",
                           R"({"name": "Music", "at": [185, 15)", R"("on": false, "children": [)",
                           R"({"name": "Volume", "at": [540, 14)", R"("slider": "0.25", "children": [)"})
    EXPECT_NE(all.find(part), all.npos) << part << all;
  EXPECT_EQ(all.find("\"List\", \"at\": [540, 11"), all.npos) << "the closed list of the choice";
  EXPECT_FALSE(FindShown("play"));
  canvas->Find("Page")->SetActive(false);
  EXPECT_FALSE(IsTextShown("Here we go"));
}

TEST_F(PartsTest, ASliderTellsOnlyWhatAFingerOrTheGameChanges) {
  Slider& slider = Part<Slider>("Volume");
  std::vector<float> told;
  slider.onChange.Add(slider, [&](float value) { told.push_back(value); });
  slider.from = 0;
  slider.to = 10;
  slider.wholeNumbers = true;
  slider.Set(3.2f, false);
  slider.Set(NAN);
  slider.Set(3);
  EXPECT_EQ(told, std::vector<float>{});
  slider.Set(99);
  Vec2 middle = FindShown("Volume")->at;
  Drag(middle, {-500, 0}, 1);
  EXPECT_EQ(told, (std::vector<float>{10, 5, 0}));
  EXPECT_LT(FindShown("Handle")->at.x, middle.x - 240);
}

TEST_F(PartsTest, TypingKnowsItsKeys) {
  InputField& field = Part<InputField>("Name");
  field.limit = 6;
  constexpr int all = -1, copy = -2, paste = -3, cut = -4;
  struct {
    const char* typed;
    std::vector<int> keys;
    const char* then;
    const char* text;
  } cases[] = {
      {"Ann", {}, "a", "Anna"},
      {"Zoë", {Key::backspace}, "e", "Zoe"},
      {"Zoë", {Key::left, Key::left, Key::del}, "a", "Zaë"},
      {"abc", {Key::home}, "1", "1abc"},
      {"abc", {Key::home, Key::right, Key::end, Key::left}, "1", "ab1c"},
      {"abcdefgh", {}, "", "abcdef"},
      {"Zoëëë", {}, "ë", "Zoëëëë"},
      {"abcdef", {all}, "xy", "xy"},
      {"ab", {all, copy, Key::end, paste, paste}, "", "ababab"},
      {"ab", {all, cut, paste}, "c", "abc"},
      {"a\nb\tc", {}, "", "abc"},
  };
  TapOn("Name");
  ASSERT_TRUE(InputField::Current() == field);
  for (auto& c : cases) {
    field.Set("", false);
    Type(c.typed);
    for (int key : c.keys) {
      if (key > 0) {
        Key(key);
        continue;
      }
      Input::The().Feed({.kind = InputEvent::keyDown, .id = Key::leftControl});
      Key(key == all ? 'a' : key == copy ? 'c' : key == cut ? 'x' : 'v');
      Input::The().Feed({.kind = InputEvent::keyUp, .id = Key::leftControl});
      Frame();
    }
    Type(c.then);
    EXPECT_EQ(field.Text(), c.text) << c.typed;
  }
  field.Set("abcdef", false);  // a quick hand, between two frames
  for (int i = 0; i < 3; ++i)
    for (const auto kind : {InputEvent::keyDown, InputEvent::keyUp})
      Input::The().Feed({.kind = kind, .id = Key::backspace});
  Type("XYZ");
  Frame(9);
  EXPECT_EQ(field.Text(), "abcXYZ");

  field.Set("12345", false);
  Input::The().Feed({.kind = InputEvent::keyDown, .id = Key::backspace});
  Frame(60);
  EXPECT_EQ(field.Text(), "") << "a held key repeats";
  Input::The().Feed({.kind = InputEvent::keyUp, .id = Key::backspace});

  field.Set("old", false);
  TapOn("Name");  // once more selects all
  Type("new");
  EXPECT_EQ(field.Text(), "new");
  field.EndEdit();
  field.replaces = true;
  TapOn("Name");
  Type("1");
  Type("2");
  EXPECT_EQ(field.Text(), "12");
  field.Set("", false);

  field.allowed = "0123456789";
  field.secret = true;
  Type("4-2");
  EXPECT_EQ(field.Text(), "42");
  EXPECT_TRUE(IsTextShown("••"));
  std::string submitted;
  field.onSubmit.Add(field, [&](const std::string& text) { submitted = text; });
  Key(Key::enter);
  EXPECT_EQ(submitted, "42");
  EXPECT_FALSE(InputField::Current());
  for (bool byEscape : {true, false}) {
    TapOn("Name");
    EXPECT_TRUE(InputField::Current());
    byEscape ? Key(Key::escape) : TapOn("Title");
    EXPECT_FALSE(InputField::Current());
  }
  Type("7");
  EXPECT_EQ(field.Text(), "42");
}

TEST_F(PartsTest, AChoiceOpensAboveEverything) {
  DropDown& level = Part<DropDown>("Level");
  std::vector<int> told;
  level.onChange.Add(level, [&](int value) { told.push_back(value); });
  auto shownText = [&] { return canvas->Find("Page/Level/Text")->Get<Label>()->text; };
  EXPECT_EQ(shownText(), "Normal");
  for (const char* choice : {"Hard", "Easy", "Easy"}) {
    TapOn("Level");
    TapOn(choice);
    EXPECT_EQ(shownText(), choice);
    EXPECT_FALSE(level.IsOpen());
  }
  EXPECT_EQ(told, (std::vector<int>{2, 0}));
  Vec3 place = canvas->Find("Page/Level/List")->position;
  for (bool byEscape : {true, false}) {
    TapOn("Level");
    EXPECT_TRUE(IsTextShown("Hard"));
    byEscape ? Key(Key::escape) : Tap({20, 1900});
    EXPECT_FALSE(IsTextShown("Hard"));
  }
  EXPECT_EQ(canvas->Find("Page/Level/List")->position, place);
  EXPECT_EQ(told.size(), 2);

  canvas->Find("Page")->GetOrAdd<Group>().order = 100;  // as a popup
  TapOn("Level");
  TapOn("Hard");
  EXPECT_EQ(shownText(), "Hard");

  canvas->Find("Page")->position.y -= 1150;  // no room below
  TapOn("Level");
  EXPECT_GT(FindShown("Hard")->at.y, 40);
}

TEST_F(WidgetTest, TheBackKeyGoesToWhoeverAskedLast) {
  std::string heard;
  auto ask = [&](const char* name) -> Object& {
    auto& key = Object::Make(name).Add<BackKey>();
    key.onBack.Add(key, [&heard, name] { heard += std::string(name) + " "; });
    return key.Owner();
  };
  ask("screen");
  Object& popup = ask("popup");
  Object& question = ask("question");
  Key(Key::escape);
  question.DestroyNow();
  Key(Key::escape);
  popup.SetActive(false);
  Key(Key::escape);
  popup.SetActive(true);
  Key(Key::escape);
  EXPECT_EQ(heard, "question popup screen popup ");
}

TEST_F(WidgetTest, ACanvasKeepsItsDesignedSizeAsFarAsItCan) {
  auto& root = *canvas->Get<Canvas>();
  struct {
    Vec2 window, reference;
    float match;
    Vec2 size;
  } cases[] = {
      {{540, 960}, {0, 0}, 0, {1080, 1920}},
      {{540, 960}, {540, 540}, 0, {540, 960}},
      {{540, 960}, {540, 540}, 1, {303.75f, 540}},
      {{900, 2100}, {1080, 1920}, 0.5f, {1080, 2520}},
      {{1920, 1080}, {1920, 1080}, 0.5f, {1920, 1080}},
      {{2160, 1080}, {1080, 1080}, 0.5f, {1527.35f, 763.68f}},
      {{2160, 1080}, {1080, 1920}, 0.5f, {2160, 1080}},  // it lies down, whole
      {{1440, 1080}, {1080, 1920}, 0.5f, {1920, 1440}},
  };
  for (auto& c : cases) {
    Screen::The().SetOrientation(c.window.x > c.window.y ? Orientation::landscape : Orientation::portrait);
    Screen::The().SetWindow(c.window);
    root.reference = c.reference;
    root.match = c.match;
    EXPECT_NEAR(root.Size().x, c.size.x, 0.1f);
    EXPECT_NEAR(root.Size().y, c.size.y, 0.1f);
    Vec2 corner = ToScreen(root.Owner(), {root.Area().Right(), root.Area().Top()});
    EXPECT_NEAR(corner.x, Screen::The().Size().x, 0.1f);
  }
}

}  // namespace
}  // namespace engine
