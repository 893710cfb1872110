// Scrolling, and lists that use their rows again.
#include <algorithm>

#include "engine/widgets/button.h"
#include "engine/widgets/list_view.h"
#include "stage.h"

namespace engine {
namespace {

class ScrollTest : public WidgetTest {
 protected:
  ScrollTest() {
    content.anchorMin = content.anchorMax = {0, 0}, view.content = content, view.SetPart({0, 1});
  }
  float Top() { return content.Owner().position.y + 600; }  // 0 at the start, 600 at the end

  ScrollView& view = Put<ScrollView>("view", {0, 0, 400, 400});
  RectTransform& content = Put<RectTransform>("content", {0, 0, 400, 1000}, &view.Owner());
};

TEST_F(ScrollTest, AThrownContentGlidesAndRests) {
  Drag({200, 100}, {0, 100});
  float let = Top();
  Finger(InputEvent::up, {200, 200});
  Frame(5);
  EXPECT_GT(Top(), let + 20);
  Frame(300);
  float rest = Top();
  EXPECT_LE(rest, 600);
  Frame(10);
  EXPECT_EQ(Top(), rest);

  view.SetPart({0, 1});
  Drag({200, 100}, {0, 100});
  Frame(20);  // holds still before it lifts
  let = Top();
  Finger(InputEvent::up, {200, 200});
  Frame(30);
  EXPECT_NEAR(Top(), let, 1);
}

TEST_F(ScrollTest, TheEndsGiveWayAndSpringBack) {
  Drag({200, 300}, {0, -200});
  EXPECT_LT(Top(), -30);
  EXPECT_GT(Top(), -120);
  Finger(InputEvent::up, {200, 100});
  float lowest = 0;
  for (int i = 0; i < 120; ++i) Frame(), lowest = std::max(lowest, Top());
  EXPECT_NEAR(Top(), 0, 1e-3);
  EXPECT_LT(lowest, 1) << "without swinging over";

  view.elastic = false;
  Drag({200, 300}, {0, -200});
  EXPECT_NEAR(Top(), 0, 1e-3);
  Finger(InputEvent::up, {200, 100});
}

TEST_F(ScrollTest, TheWheelTurnsWhatLiesUnderTheMouse) {
  auto wheel = [&](Vec2 at, float notches) {
    Input::The().Feed({.kind = InputEvent::scroll, .position = at, .turned = {0, notches}});
    Frame(60);
  };
  wheel({200, 200}, -1);
  EXPECT_NEAR(Top(), 140, 1);
  wheel({200, 900}, -1);
  EXPECT_NEAR(Top(), 140, 1);
  wheel({200, 200}, 3);
  EXPECT_NEAR(Top(), 0, 1);
}

class Songs : public Component, public ListView::Source {
 public:
  int count = 1000, columns = 1, made = 0, bound = 0;
  std::string tapped;
  int Count() override { return count; }
  int Columns(int row) override { return IsWeek(row) ? 1 : columns; }
  const Object& Model(int row) override { return IsWeek(row) ? week : song; }
  void Made(Object& cell) override {
    ++made;
    cell.Get<Button>()->onTap.Add(this, [this, &cell] { tapped += cell.name + " "; });
  }
  void Bind(Object& cell, int row) override {
    ++bound;
    cell.name = std::to_string(row);
    EXPECT_EQ(cell.tag, IsWeek(row) ? "week" : "song");
  }

 private:
  static bool IsWeek(int row) { return row % 3 == 0; }
  static Object& Template(const char* tag, float size) {
    Object& made = Object::Make(tag);
    made.SetActive(false);
    made.tag = tag;
    made.Add<RectTransform>().sizeDelta = {size, size};
    made.Add<Button>();
    return made;
  }
  Object &song = Template("song", 50), &week = Template("week", 80);
  FIELDS(Songs, Component)
};
REGISTER(Songs)

class ListTest : public WidgetTest {
 protected:
  ListTest() { list.SetSource(&songs); }
  std::string Tapped() { return std::exchange(songs.tapped, ""); }

  Songs& songs = Object::Make("songs").Add<Songs>();
  ListView& list = Put<ListView>("list", {0, 0, 400, 300});
};

TEST_F(ListTest, AFewCellsShowAThousandRows) {
  EXPECT_EQ(list.First(), 0);
  EXPECT_EQ(list.Last(), 4);  // 80 + 50 + 50 + 80 + 50
  Tap({200, 299});
  Tap({200, 219});
  EXPECT_EQ(Tapped(), "0 1 ");
  for (int row = 0; row < 1000; row += 7) list.JumpTo(row);
  list.JumpTo(500);
  EXPECT_EQ(list.First(), 500);
  Tap({200, 299});
  EXPECT_EQ(Tapped(), "500 ");
  list.JumpTo(5000);
  EXPECT_EQ(list.Last(), 999);
  EXPECT_LE(songs.made, 10);
  EXPECT_FALSE(list.Cell(500));

  list.JumpTo(500);
  songs.bound = 0;
  Frame(10);
  EXPECT_EQ(songs.bound, 0) << "a list at rest rests";
  songs.count = 600;
  list.Reload(true);
  EXPECT_EQ(list.First(), 500);
  songs.count = 3;
  list.Reload(true);
  EXPECT_EQ(list.First(), 0);
  Tap({200, 299});
  EXPECT_EQ(Tapped(), "0 ");
  songs.count = 0;
  list.Reload(false);
  EXPECT_EQ(list.Last(), -1);
  songs.Owner().DestroyNow();
  Frame(2);
  list.Reload(false);
}

TEST_F(ListTest, ComesBackToWhereItWasLeftHoweverOften) {
  list.spacing = 18;
  list.Reload(false);
  list.JumpTo(500);
  for (int times = 0; times < 3; ++times) list.JumpTo(list.First());
  EXPECT_EQ(list.First(), 500);
  list.Reveal(501);
  EXPECT_EQ(list.First(), 500) << "it can be seen already";
  list.Reveal(510);
  EXPECT_EQ(list.Last(), 510);
}

TEST_F(ListTest, RowsMayStandBesideEachOther) {
  list.vertical = false;
  list.horizontal = true;
  list.Reload(false);
  EXPECT_EQ(list.Last(), 6);
  Tap({79, 150});
  Tap({81, 150});
  EXPECT_EQ(Tapped(), "0 1 ");
  Drag({300, 150}, {-250, 0});
  Frame(10);
  EXPECT_GT(list.First(), 2);
  Finger(InputEvent::up, {50, 150});
  list.JumpTo(999);
  Tap({399, 150});
  EXPECT_EQ(Tapped(), "999 ");
}

TEST_F(ListTest, AFewOfAKindMayShareALine) {
  songs.columns = 2;
  list.spacing = 10;
  list.Reload(false);  // 0, then 1 and 2
  Tap({175, 190});
  Tap({200, 190});
  Tap({225, 190});
  EXPECT_EQ(Tapped(), "1 2 2 ") << "between them, the nearer one is meant";
  list.JumpTo(500);
  EXPECT_EQ(list.First(), 499);
  list.Reveal(502);
  EXPECT_EQ(list.First(), 499) << "it can be seen already";
}

TEST_F(ListTest, AFingerNeverTapsTheRowThatCameUnderIt) {
  Finger(InputEvent::down, {200, 299});
  list.JumpTo(500);
  Finger(InputEvent::up, {200, 299});
  EXPECT_EQ(Tapped(), "");

  Drag({200, 20}, {0, 250});
  Finger(InputEvent::up, {200, 270});
  Frame(3);
  Finger(InputEvent::down, {200, 100});  // stops the list, and means no row
  Finger(InputEvent::up, {200, 100});
  EXPECT_EQ(Tapped(), "");
  float stopped = list.content->Owner().position.y;
  Frame(10);
  EXPECT_EQ(list.content->Owner().position.y, stopped);
  Tap({200, 100});
  EXPECT_NE(Tapped(), "");

  Time().scale = 0;  // over a paused game
  list.IgnoreSecondTap();
  Tap({200, 100});
  EXPECT_EQ(Tapped(), "");
  Frame(30);
  Tap({200, 100});
  EXPECT_NE(Tapped(), "");
}

}  // namespace
}  // namespace engine
