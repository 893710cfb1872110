#include <gtest/gtest.h>

#include "engine/objects/world.h"
#include "engine/widgets/flow.h"

using namespace engine;

namespace {

RectTransform& Make(const char* name, Object* parent, Vec2 size) {
  auto& rect = Object::Make(name, parent).Add<RectTransform>();
  rect.sizeDelta = size;
  return rect;
}

// "x,y wxh" as seen from the world
std::string Shown(const RectTransform& rect) {
  Rect area = rect.Area();
  Vec2 at = rect.Owner().WorldPlacement()({area.x, area.y});
  auto text = [](float f) { return std::to_string(int(std::lround(f))); };
  return text(at.x) + "," + text(at.y) + " " + text(area.width) + "x" + text(area.height);
}

std::string Children(const Object& parent) {
  std::string text;
  for (Object* child : parent.Children())
    text += (text.empty() ? "" : "; ") + Shown(*RectTransform::Of(child));
  return text;
}

}  // namespace

TEST(RectTransform, HangsOnItsParentByAnchors) {
  World world;
  RectTransform& screen = Make("screen", nullptr, {1000, 2000});
  screen.pivot = {0, 0};
  RectTransform& rect = Make("rect", &screen.Owner(), {});
  struct {
    const char* what;
    Vec2 anchorMin, anchorMax, pivot, sizeDelta, position;
    const char* shown;
  } cases[] = {
      {"in the middle", {.5, .5}, {.5, .5}, {.5, .5}, {100, 50}, {0, 0}, "450,975 100x50"},
      {"at the upper right corner", {1, 1}, {1, 1}, {1, 1}, {100, 50}, {-10, -20}, "890,1930 100x50"},
      {"all of it with a rim", {0, 0}, {1, 1}, {.5, .5}, {-40, -60}, {0, 0}, "20,30 960x1940"},
      {"a bar along the lower edge", {0, 0}, {1, 0}, {.5, 0}, {0, 120}, {0, 8}, "0,8 1000x120"},
      {"the right half", {.5, 0}, {1, 1}, {0, 0}, {0, 0}, {0, 0}, "500,0 500x2000"},
  };
  for (auto& c : cases) {
    rect.anchorMin = c.anchorMin;
    rect.anchorMax = c.anchorMax;
    rect.pivot = c.pivot;
    rect.sizeDelta = c.sizeDelta;
    rect.Owner().position = c.position;
    EXPECT_EQ(Shown(rect), c.shown) << c.what;
  }
  screen.sizeDelta = {500, 500};
  EXPECT_EQ(Shown(rect), "250,0 250x500") << "follows its parent at once";
  rect.SetSize({30, 40});
  EXPECT_EQ(Shown(rect), "250,0 30x40");
}

TEST(Flow, StandsItsChildrenInOrder) {
  World world;
  Flow& flow = Object::Make("flow").Add<Flow>();
  flow.pivot = {0, 0};
  flow.sizeDelta = {300, 200};
  for (auto size : {Vec2(40, 20), Vec2(60, 50), Vec2(20, 30)}) Make("child", &flow.Owner(), size);
  RectTransform& badge = Make("badge", &flow.Owner(), {10, 10});
  badge.apart = true;
  badge.anchorMin = badge.anchorMax = {1, 1};
  Make("hidden", &flow.Owner(), {70, 70}).Owner().SetActive(false);
  auto shown = [&](Way way, Vec2 align) {
    flow.way = way;
    flow.align = align;
    std::string all = Children(flow.Owner());
    return all.substr(0, all.find("; 295,"));  // the badge, which stays at its corner
  };
  flow.spacing = 10;
  flow.padding.left = 5;
  flow.padding.top = 7;
  EXPECT_EQ(shown(Way::row, {0, 1}), "5,173 40x20; 55,143 60x50; 125,163 20x30");
  EXPECT_EQ(shown(Way::column, {0, 1}), "5,173 40x20; 5,113 60x50; 5,73 20x30");
  flow.cell = {130, 50};
  EXPECT_EQ(shown(Way::grid, {0, 1}), "5,143 130x50; 145,143 130x50; 5,83 130x50");
  flow.fillsRows = true;
  EXPECT_EQ(shown(Way::grid, {0, 1}), "5,143 130x50; 145,143 130x50; 5,83 295x50");
  flow.padding = {};
  EXPECT_EQ(shown(Way::row, {.5, .5}), "80,90 40x20; 130,75 60x50; 200,85 20x30");

  flow.Owner().Children()[1]->Get<RectTransform>()->anchorMax = {1.5, .5};
  EXPECT_EQ(shown(Way::row, {.5, 0}), "0,0 40x20; 50,0 220x50; 280,0 20x30") << "takes what is left";
}

TEST(Flow, FitsItsContentAtEveryDepth) {
  World world;
  Flow& page = Object::Make("page").Add<Flow>();
  page.pivot = {0, 0};
  page.sizeDelta = {230, 0};
  page.fitHeight = true;
  page.spacing = 10;
  Flow& icons = Object::Make("icons", &page.Owner()).Add<Flow>();  // its height follows from the page's width
  icons.way = Way::grid;
  icons.anchorMin.x = 0;
  icons.anchorMax.x = 1;
  icons.sizeDelta = {0, 0};
  icons.fitHeight = true;
  for (int i = 0; i < 5; ++i) Make("icon", &icons.Owner(), {});
  Make("title", &page.Owner(), {100, 40});
  EXPECT_EQ(Shown(page), "0,0 230x350");
  EXPECT_EQ(Children(page.Owner()), "0,50 230x300; 65,0 100x40");
  icons.Owner().Children()[0]->SetActive(false);
  EXPECT_EQ(Shown(page), "0,0 230x250");
}
