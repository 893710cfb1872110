#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/objects/log.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct Badge : Asset {
  std::string path;
};
struct Sound : Asset {};
ENUM(Side, left, right)

class Caption : public Component {
 public:
  void SetText(const std::string& to) { text = to; }
  std::string text;
  float size = 20;
  Color color;
  FIELDS(Caption, Component, text, size, color)
};
REGISTER(Caption, SetText)

class Knob : public Component {
 public:
  void Tap() { onTap(); }
  Event<> onTap;
  std::shared_ptr<Badge> icon;
  FIELDS(Knob, Component, onTap, icon)
};
REGISTER(Knob, Tap)

struct Goal : Record {  // a record that refers to scene things
  virtual ~Goal() = default;
  Ref<Caption> shownBy;
  FIELDS(Goal, Record, shownBy)
};
REGISTER(Goal)

class Board : public Component {
 public:
  void Open(int mode) { opened = mode; }
  void Close() { opened = 0; }
  void Lean(Side to) { side = to; }
  void Highlight(Ref<Caption> which) { highlit = which; }
  void ShowIcon(std::shared_ptr<Badge> which) { icon = which; }

  Ref<Caption> title;
  std::vector<Ref<Knob>> buttons;
  Ref<Object> row;
  std::shared_ptr<Goal> goal;
  float showTime = 0.5f;
  int opened = -1;
  Side side = Side::left;
  Ref<Caption> highlit;
  std::shared_ptr<Badge> icon;
  FIELDS(Board, Component, title, buttons, row, goal, showTime)
};
REGISTER(Board, Open, Close, Lean, Highlight, ShowIcon)

// Classes that take the place of inherited components.
class Headline : public Caption {
 public:
  int lines = 1;
  FIELDS(Headline, Caption, lines)
};
REGISTER(Headline)
struct Rule {
  virtual ~Rule() = default;
  int weight = 7;
};
class Contest : public Rule, public Board {  // so the fields of Board lie elsewhere in it
 public:
  int rounds = 1;
  FIELDS(Contest, Board, rounds)
};
REGISTER(Contest)
class Final : public Contest {
  FIELDS(Final, Contest)
};
REGISTER(Final)

class TemplateTest : public testing::Test {
 protected:
  TemplateTest() {
    Templates::readText = [this](const std::string& path) {
      auto found = files.find(path);
      if (found == files.end()) throw std::runtime_error("no such file");
      return found->second;
    };
    Templates::loadAsset = [](const std::string& path, const std::type_info& type) -> std::shared_ptr<Asset> {
      if (type != typeid(Badge)) return std::make_shared<Sound>();
      auto icon = std::make_shared<Badge>();
      icon->path = path;
      return icon;
    };
  }
  ~TemplateTest() override {
    Templates::readText = nullptr;
    Templates::loadAsset = nullptr;
  }

  std::map<std::string, std::string> files{
      {"ui/row", R"({"components": [{"type": "Caption"}]})"},
      {"ui/button", R"({"components": [{"type": "Knob", "icon": "@icons/round"}],
          "children": [{"name": "Caption", "components": [{"type": "Caption", "text": "?"}]}]})"},
      {"ui/popup", R"({"position": [0, 120],
          "components": [{"type": "Board", "title": "/Frame/Title", "buttons": ["/Frame/Yes", "/Frame/No"],
                          "row": "@ui/row", "goal": {"type": "Goal", "shownBy": "/Frame/Title"}}],
          "children": [{"name": "Frame", "children": [
            {"name": "Title", "components": [{"type": "Caption", "text": "Hello", "color": "#FF8000"}]},
            {"extends": "ui/button", "name": "Yes", "components": [{"type": "Knob", "onTap": [
              {"on": "/", "do": "Board.Open", "with": 3}, {"on": "/", "do": "Board.Lean", "with": "right"},
              {"on": "/Frame/Title", "do": "Caption.SetText", "with": "tapped"},
              {"on": "/", "do": "Board.Highlight", "with": "/Frame/Title"},
              {"on": "/", "do": "Board.ShowIcon", "with": "@icons/star"}]}]},
            {"extends": "ui/button", "name": "No", "components": [{"type": "Knob", "onTap": [
              {"on": "/Frame", "do": "Object.SetActive", "with": false}]}]}]}]})"},
      {"ui/win", R"({"extends": "ui/popup", "name": "WinBoard", "rotation": 5,
          "components": [{"type": "Board", "showTime": 0.2}],
          "children": [{"name": "Frame", "layer": 3, "children": [
            {"name": "Title", "components": [{"type": "Caption", "text": "You win"}, {"type": "Caption"}]},
            {"name": "Star"}, {"name": "Star"}]}]})"},
  };
  World world;
};

TEST_F(TemplateTest, OverridesWhatItNamesAndInheritsTheRest) {
  Object& win = Templates::Instantiate("ui/win");
  Board& popup = *win.Get<Board>();
  EXPECT_EQ(win.name, "WinBoard(Clone)");
  EXPECT_EQ(win.position, Vec3(0, 120));
  EXPECT_EQ(win.rotation, 5);
  EXPECT_EQ(win.Find("Frame")->layer, 3);
  EXPECT_EQ(popup.showTime, 0.2f);
  EXPECT_EQ(popup.title->text, "You win");
  EXPECT_EQ(popup.title->color, Color(1, 128 / 255.0f, 0));
  EXPECT_EQ(popup.row, Ref<Object>(Templates::Load("ui/row")));
  EXPECT_EQ(popup.buttons[0]->icon->path, "icons/round");
  EXPECT_EQ(popup.buttons[0]->Owner().name, "Yes");
  EXPECT_EQ(win.Find("Frame")->Children().size(), 5u) << "equal names in one file are several objects";
  EXPECT_EQ(win.Find("Frame/Title")->Components().size(), 2u) << "the second label is a new one";
}

TEST_F(TemplateTest, CopiesReferToTheirOwnParts) {
  Object& first = Templates::Instantiate("ui/popup");
  Object& second = Templates::Instantiate("ui/popup");
  Board& popup = *second.Get<Board>();
  Ref<Caption> title = second.Find("Frame/Title")->Get<Caption>();
  EXPECT_EQ(popup.title, title);
  EXPECT_EQ(popup.goal->shownBy, title) << "also from a shared record";

  popup.buttons[0]->onTap();
  EXPECT_EQ(popup.opened, 3);
  EXPECT_EQ(popup.side, Side::right);
  EXPECT_EQ(popup.highlit, title);
  EXPECT_EQ(popup.icon->path, "icons/star");
  EXPECT_EQ(title->text, "tapped");
  EXPECT_EQ(first.Get<Board>()->title->text, "Hello");
  EXPECT_EQ(first.Get<Board>()->opened, -1);

  popup.buttons[1]->onTap();
  EXPECT_FALSE(second.Find("Frame")->IsActive());
  EXPECT_TRUE(first.Find("Frame")->IsActive());
}

TEST_F(TemplateTest, DerivedComponentsTakeThePlaceOfInheritedOnes) {
  files["contest"] = R"({"extends": "ui/popup", "components": [{"type": "Contest", "rounds": 3}],
      "children": [{"name": "Frame", "children": [
        {"name": "Title", "components": [{"type": "Headline", "lines": 2}]}]}]})";
  files["final"] = R"({"extends": "contest", "components": [{"type": "Final", "showTime": 2}]})";
  files["night"] = R"({"children": [{"name": "Last", "extends": "final"}]})";
  Object& night = Templates::Instantiate("night");
  Object& last = *night.Find("Last");
  ASSERT_EQ(last.Components().size(), 1u);
  Final& board = *last.Get<Final>();
  EXPECT_EQ(board.rounds, 3) << "from the template between";
  EXPECT_EQ(board.showTime, 2);
  EXPECT_EQ(board.weight, 7);

  auto title = last.Find("Frame/Title")->Get<Headline>();
  EXPECT_EQ(title->text, "Hello");
  EXPECT_EQ(board.title, Ref<Caption>(title));
  EXPECT_EQ(board.goal->shownBy, Ref<Caption>(title));
  board.buttons[0]->Tap();
  EXPECT_EQ(board.opened, 3) << "an operation of the ancestor is called on its heir";
  EXPECT_EQ(board.highlit, Ref<Caption>(title));
}

TEST_F(TemplateTest, AnHeirTakesTheNearestThatNoOtherEntryNames) {
  files["two"] = R"({"components": [{"type": "Board", "showTime": 1}, {"type": "Contest", "showTime": 2}]})";
  struct {
    const char* components;
    std::vector<std::pair<std::string, float>> expected;  // class and show time
  } cases[] = {
      {R"({"type": "Final"})", {{"Board", 1}, {"Final", 2}}},
      {R"({"type": "Final"}, {"type": "Contest"})", {{"Final", 1}, {"Contest", 2}}},
      {R"({"type": "Final"}, {"type": "Contest"}, {"type": "Board"})",
       {{"Board", 1}, {"Contest", 2}, {"Final", 0.5f}}},
  };
  for (auto& each : cases) {
    files["heir"] = R"({"extends": "two", "components": [)" + std::string(each.components) + "]}";
    Object& made = Templates::Load("heir");
    std::vector<std::pair<std::string, float>> found;
    for (Component* component : made.Components())
      found.push_back({ClassName(typeid(*component)), dynamic_cast<Board&>(*component).showTime});
    EXPECT_EQ(found, each.expected) << each.components;
    made.DestroyNow();
  }
}

TEST_F(TemplateTest, NamesEachFaultWithItsPlaceAndTheNearestWord) {
  struct {
    const char *component, *fault;
  } cases[] = {
      {R"({"type": "Captoin"})", "no component Captoin; did you mean Caption?"},
      {R"({"text": "x"})", R"(a component needs a "type", found an object)"},
      {R"({"type": "Board", "showTme": 1})", "Board has no field showTme; did you mean showTime?"},
      {R"({"type": "Caption", "size": "x"})", R"(Caption.size: expected a number, found "x")"},
      {R"({"type": "Caption", "color": {"red": 1}})", "Caption.color: Color has no field red"},
      {R"({"type": "Board", "title": "/Fine/Titel"})",
       "Board.title: nothing called Titel in /Fine; did you mean Title?"},
      {R"({"type": "Board", "title": "/Fine"})", "Board.title: no Caption at /Fine"},
      {R"({"type": "Board", "title": "Fine"})",
       "Board.title: a reference begins with / in this file, with @ in others: Fine"},
      {R"({"type": "Board", "row": "@ui/rwo"})", "Board.row: ui/rwo: no such file"},
      {R"({"type": "Knob", "icon": "star"})",
       R"(Knob.icon: an asset is written "@folder/name", found "star")"},
      {R"({"type": "Knob", "onTap": [{"on": "/Fine/Title", "do": "Caption.SetTxt", "with": ""}]})",
       "Knob.onTap[0]: Caption has no operation SetTxt; did you mean SetText?"},
      {R"({"type": "Knob", "onTap": [{"on": "/Fine/Title", "do": "Caption.SetText"}]})",
       R"(Knob.onTap[0]: SetText needs a value: "with")"},
      {R"({"type": "Knob", "onTap": [{"on": "/Fine/Title", "do": "Caption.SetText", "with": 4}]})",
       "Knob.onTap[0]: expected a text, found 4"},
      {R"({"type": "Knob", "onTap": [{"on": "/Fine", "do": "Caption.SetText", "with": ""}]})",
       "Knob.onTap[0]: no Caption at /Fine"},
  };
  for (auto& each : cases) {
    files["bad"] =
        R"({"children": [{"name": "Bad", "components": [)" + std::string(each.component) +
        R"(]}, {"name": "Fine", "children": [{"name": "Title", "components": [{"type": "Caption"}]}]}]})";
    LogCapture log;
    Object& made = Templates::Load("bad");
    EXPECT_THAT(log.lines, ElementsAre("bad.json:1: /Bad: " + std::string(each.fault)));
    const bool isCall = std::string_view(each.fault).starts_with("Knob.onTap[0]");
    EXPECT_EQ(made.Find("Bad")->Components().size(), isCall ? 1 : 0)
        << "a fault costs its component, or the call";
    if (isCall) EXPECT_EQ(made.Find("Bad")->Get<Knob>()->onTap.bound.Now(), nullptr);
    EXPECT_TRUE(made.Find("Fine/Title")) << "the rest lives";
    made.DestroyNow();
  }
}

TEST_F(TemplateTest, NamesAllFaultsOfAFileButNotWhatFollowsFromThem) {
  files["bad"] = R"({"components": [{"type": "Board", "title": "/A/Title"}], "children": [
      {"name": "A",
       "positon": [1, 2], "children": [
        {"name": "Title", "components": [{"type": "Captoin"},
          {"type": "Caption", "txt": ""}]}]},
      {"name": "B", "extends": "ui/buton"}, {"name": "C"}]})";
  LogCapture log;
  Object& made = Templates::Load("bad");
  EXPECT_THAT(log.lines, ElementsAre("bad.json:4: /A/Title: no component Captoin; did you mean Caption?",
                                     "bad.json:6: /B: extends ui/buton: no such file",
                                     "bad.json:3: /A: Object has no field positon; did you mean position?",
                                     "bad.json:5: /A/Title: Caption has no field txt; did you mean text?"));
  EXPECT_TRUE(made.Find("A/Title")->Components().empty());
  EXPECT_FALSE(made.Find("B"));
  EXPECT_TRUE(made.Find("C"));
  EXPECT_FALSE(made.Get<Board>()->title);
}

TEST_F(TemplateTest, KeepsWhatItInheritsDespiteAFault) {
  files["bad"] = R"({"extends": "ui/popup", "nme": "Bad",
      "components": [{"type": "Board", "showTme": 1, "showTime": 2}, {"type": "Knbo"}]})";
  LogCapture log;
  Object& made = Templates::Load("bad");
  EXPECT_EQ(log.lines.size(), 3u);
  EXPECT_EQ(made.Get<Board>()->title->text, "Hello");
  EXPECT_EQ(made.Get<Board>()->showTime, 2);
}

TEST_F(TemplateTest, DoubtsANewChildThatIsNearlyAnInheritedOne) {
  files["doubt"] = R"({"extends": "ui/popup", "children": [{"name": "Frame", "children": [
      {"name": "Titel"}, {"name": "Title bar"}, {"name": "Title2"}, {"name": "Noo"}, {"name": "No"}]}]})";
  LogCapture log;
  EXPECT_TRUE(Templates::Load("doubt").Find("Frame/Titel"));
  EXPECT_THAT(log.lines, ElementsAre("doubt.json:2: /Frame/Titel: nothing called Titel is inherited; did you "
                                     "mean Title?"));
}

TEST_F(TemplateTest, MakesNothingOfWhatCannotBeRead) {
  std::string deep = "{}";
  for (int i = 0; i < 5000; ++i) deep = R"({"children": [)" + deep + "]}";
  files["deep"] = deep;
  files["torn"] = R"({"name": "To)";
  files["list"] = "[]";
  files["a"] = R"({"extends": "b"})";
  files["b"] = R"({"extends": "a"})";
  struct {
    const char *path, *message;
  } cases[] = {
      {"deep", "deep: nested deeper than anyone would write"},
      {"torn", "torn.json:1: damaged JSON: parse error at line 1, column 13"},
      {"list", "list: expected an object, found a list"},
      {"a", "a extends b extends a: needs itself"},
      {"none", "none: no such file"},
  };
  for (auto& each : cases) {
    LogCapture log;
    try {
      Templates::Load(each.path);
      ADD_FAILURE() << each.path << " was made";
    } catch (const std::exception& error) {
      EXPECT_TRUE(std::string_view(error.what()).starts_with(each.message)) << error.what();
    }
    EXPECT_TRUE(world.Templates().Children().empty());
  }
}

TEST_F(TemplateTest, EndsCallsThatGoInACircle) {
  files["circle"] = R"({"components": [{"type": "Knob", "onTap": [
      {"on": "/", "do": "Knob.Tap"}, {"on": "/", "do": "Knob.Tap"}]}]})";
  LogCapture log;
  Templates::Instantiate("circle").Get<Knob>()->Tap();
  EXPECT_EQ(log.lines.size(), 1u);
  EXPECT_TRUE(log.Has("/Scene/circle(Clone) Knob.Tap: this call leads back to itself without end"));
}

TEST_F(TemplateTest, MayReferToEachOther) {
  files["home"] = R"({"components": [{"type": "Board", "row": "@shop"}]})";
  files["shop"] = R"({"components": [{"type": "Board", "row": "@home"}]})";
  Object& home = Templates::Load("home");
  EXPECT_EQ(home.Get<Board>()->row->Get<Board>()->row, Ref<Object>(home));
}

}  // namespace
