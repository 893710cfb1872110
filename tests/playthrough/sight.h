// What players can read and press, found by the painter's own walk, but without drawing anything.
#pragma once
#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "engine/draw/camera.h"
#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/draw/screen.h"
#include "engine/objects/world.h"
#include "engine/widgets/button.h"

namespace quorvel {

class Sight : public Painter {
 public:
  static std::vector<Button*> Buttons() {
    std::vector<Button*> all;
    for (const Camera* camera : Camera::All())
      if (camera->ownTree && !camera->target)
        for (auto& button : camera->Owner().AllInChildren<Button>())
          if (button->IsOn()) all.push_back(button.Get());
    return all;
  }
  static std::string PathOf(const Object& object) {
    std::string path;
    const Object* at = &object;
    for (int i = 0; i < 3 && at; ++i, at = at->Parent()) path = at->name + (i ? "/" : "") + path;
    return path;
  }
  // One line for each text or button that leaves the screen, or lies under another one.
  static std::string Faults() {
    Sight sight;
    for (const Camera* camera : Camera::All())
      if (!camera->target) sight.Look(*camera);
    std::ranges::stable_sort(sight.things_, {},
                             [](auto& thing) { return std::pair(thing.camera, thing.order); });
    return sight.Compare();
  }

 private:
  struct Thing {
    const Object* object;
    Rect area;
    int camera, order;
    std::string text;      // empty: a button
    bool isClear = false;  // one reads what lies below
    bool covers = false;   // all that was drawn before, as the night behind a popup does
  };
  struct Scope {
    Rect clip;
    float opacity = 1;
    int lift = 0;
    bool isReached = true;
  };

  void Look(const Camera& camera) {
    camera_ = &camera;
    ++number_;
    const Vec2 screen = Screen::The().Size();
    scope_ = {.clip = {-screen.x, -screen.y, 3 * screen.x, 3 * screen.y}};
    pixel_ = camera.ownTree ? 1 : 0.01f;
    Object& top = camera.ownTree ? camera.Owner() : *World::The().ActiveScene().Parent();
    here_ = top.Parent() ? top.Parent()->WorldPlacement() : Placement();
    Visit(top);
  }

  void Visit(Object& object) {
    if (!object.IsActive()) return;
    const auto outer = std::tuple(here_, scope_, pixel_, eye_);
    here_ = here_ * object.LocalPlacement();
    if (camera_->layers >> object.layer & 1) Show(object);
    if (scope_.opacity > 0.1f)
      for (Object* child : object.Children())
        if (!Camera::HasOwn(*child)) Visit(*child);
    std::tie(here_, scope_, pixel_, eye_) = outer;
  }

  void Show(Object& object) {
    for (Component* component : object.Components())
      if (auto* visual = dynamic_cast<Visual*>(component); visual && visual->IsOn()) visual->Prepare(*this);
    if (auto group = object.Get<Group>(); group && !group->touchable) scope_.isReached = false;
    for (Component* component : object.Components()) {
      if (!component->IsOn()) continue;
      if (auto* label = dynamic_cast<Label*>(component)) Read(*label);
      auto* widget = dynamic_cast<Widget*>(component);
      if (widget && FillsScreen(*widget))
        Cover(*widget);
      else if (auto* button = dynamic_cast<Button*>(widget))
        Add(*button, button->Area(), "");
    }
  }

  void Read(Label& label) {
    if (label.color.a < 0.1f || label.text.find_first_not_of(" \n") == std::string::npos) return;
    label_ = &label;
    label.Draw(*this);
  }
  void Draw(const TextLayout& text, Vec2 lowerLeft) override {
    constexpr float air = 0.2f;  // above and below the letters of a line
    const Anchoring* anchored = label_->Owner().Anchored();
    const float free = anchored ? anchored->Area().width / pixel_ - text.size.x : 0;
    const float along = label_->align == Align::left ? 0 : label_->align == Align::right ? free : free / 2;
    const float rim = text.lines > 0 ? air * text.size.y / float(text.lines) : 0;
    Add(*label_,
        {lowerLeft.x + along * pixel_, lowerLeft.y + rim * pixel_, text.size.x * pixel_,
         (text.size.y - 2 * rim) * pixel_},
        label_->text);
  }

  bool FillsScreen(const Widget& widget) const {
    const Vec2 screen = Screen::The().Size();
    const Rect area = OnScreen(widget.Area());
    return area.x < 2 && area.y < 2 && area.Right() > screen.x - 2 && area.Top() > screen.y - 2;
  }
  bool IsClear(const Visual& visual) const {
    const auto image = visual.Owner().Get<Image>();
    return !image || image->color.a * scope_.opacity < 0.2f;
  }
  // The night behind a popup: nobody minds what lies below it.
  void Cover(const Widget& widget) {
    if (widget.touchable && scope_.isReached && !IsClear(widget))
      things_.push_back({&widget.Owner(), {}, number_, widget.order + scope_.lift, "", false, true});
  }

  void Add(const Visual& visual, const Rect& own, const std::string& text) {
    const Rect area = Common(OnScreen(own), scope_.clip);
    if (area.width < 2 || area.height < 2) return;
    things_.push_back({&visual.Owner(), area, number_, visual.order + scope_.lift, text, IsClear(visual)});
  }

  std::string Compare() const {
    auto first = things_.begin();
    for (auto thing = things_.begin(); thing != things_.end(); ++thing)
      if (thing->covers) first = thing + 1;
    std::string faults = first == things_.end() ? "nothing shows\n" : "";
    for (auto one = first; one != things_.end(); ++one) {
      if (IsOutside(one->area)) faults += PathOf(*one) + " leaves the screen\n";
      for (auto next = one + 1; next != things_.end(); ++next)
        if (Touch(*one, *next)) faults += PathOf(*one) + " lies under " + PathOf(*next) + "\n";
    }
    return faults;
  }

  static bool IsOutside(const Rect& area) {
    constexpr float rim = 3;
    const Vec2 screen = Screen::The().Size();
    return area.x < -rim || area.y < -rim || area.Right() > screen.x + rim || area.Top() > screen.y + rim;
  }
  // Round corners may meet.
  static bool Touch(const Thing& one, const Thing& other) {
    if (one.object->IsBelow(*other.object) || other.object->IsBelow(*one.object)) return false;
    const Rect common = Common(one.area, other.area);
    if (common.width <= 0 || common.height <= 0) return false;
    const float least = std::min({one.area.width, one.area.height, other.area.width, other.area.height});
    if (!one.text.empty() && !other.text.empty())
      return std::min(common.width, common.height) > std::max(6.f, 0.15f * least);
    if (!one.text.empty() && other.isClear) return false;
    return common.width * common.height > 0.2f * one.area.width * one.area.height;
  }

  static std::string PathOf(const Thing& thing) {
    const std::string path = PathOf(*thing.object);
    return thing.text.empty() ? path : '"' + thing.text + "\" (" + path + ")";
  }

  static Rect Common(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::min(a.Right(), b.Right()) - x, std::min(a.Top(), b.Top()) - y};
  }
  Rect OnScreen(const Rect& own) const {
    Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (Vec2 corner :
         {Vec2(own.x, own.y), {own.Right(), own.y}, {own.Right(), own.Top()}, {own.x, own.Top()}}) {
      const Vec2 at = camera_->WorldToScreen(here_(corner));
      low = {std::min(low.x, at.x), std::min(low.y, at.y)};
      high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
  }

  float Sharpness() const override { return 0; }
  void Clip(Rect area) override { scope_.clip = Common(scope_.clip, OnScreen(area)); }
  void Tint(const Color& by) override { scope_.opacity *= by.a; }
  void Lift(int orders) override { scope_.lift += orders; }
  void Move(const Placement& by) override { here_ = here_ * by; }
  void StandUp() override {}
  void Fill(Rect, const Color&) override {}
  void Draw(const Picture&, Rect, const Color&) override {}
  void Quad(const Texture*, const Vec2[4], Rect, const Color&) override {}
  void Tiles(const Texture*, const Placement&, const Rect&, std::span<const Tile>, const Color&) override {}
  void Part(const Picture&, Rect, const Vec2[4], const Color&) override {}
  void Use(const MaterialPtr&) override {}
  void Use(MaskMode) override {}
  void Glow(bool) override {}
  void SetOrder(int) override {}

  const Camera* camera_ = nullptr;
  int number_ = 0;
  Scope scope_;
  Label* label_ = nullptr;
  std::vector<Thing> things_;
};

}  // namespace quorvel
