/*
 * Lists what the cameras show as a tree of Shown and answers questions about it. ShownNow starts
 * one walk per camera without a target, and Look::Visit carries placement and clip rectangle down
 * while it collects entries in drawing order. FindShown, IsTextShown, TextsInFront and
 * DescribeShown each take a fresh list, so nothing is kept between calls. Those that search or
 * gather texts go through Each, while the JSON comes from Write, which recurses by itself.
 */
#include "shown.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <ranges>

#include "engine/draw/camera.h"
#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/draw/screen.h"
#include "engine/objects/world.h"
#include "engine/widgets/collider.h"
#include "engine/widgets/fingers.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/switch.h"

namespace engine {

namespace {

Rect Common(const Rect& a, const Rect& b) {
  float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  // Rectangles that do not meet give a negative width or height, which IsEmpty counts as empty.
  return {x, y, std::min(a.Right(), b.Right()) - x, std::min(a.Top(), b.Top()) - y};
}
bool IsEmpty(const Rect& r) { return r.width <= 0 || r.height <= 0; }

std::string WithoutTags(const Label& label) {
  std::string text = label.text;
  if (!label.tags) return text;
  for (std::size_t at = 0; (at = text.find('<', at)) != text.npos;) {
    std::string_view rest = std::string_view(text).substr(at);
    // Position 14 means exactly six characters after the #, as in <color=#ff8800>. Another < stays
    // in the text and is stepped over, while after an erase the search goes on at the same place,
    // where the next tag may follow directly.
    bool isTag = rest.starts_with("</color>") || (rest.starts_with("<color=#") && rest.find('>') == 14);
    isTag ? (void)text.erase(at, rest.find('>') + 1) : (void)++at;
  }
  return text;
}

// Walks what one camera sees, as the painter does.
class Look {
 public:
  explicit Look(const Camera& camera) : camera_(camera) {}

  void Visit(Object& object, const Placement& around, Rect clip, std::vector<Shown>& into) {
    if (!object.IsActive()) return;
    Placement place = around * object.LocalPlacement();
    // A group that is nearly transparent hides its whole branch, not just itself.
    if (auto group = object.Get<Group>(); group && group->IsOn() && group->opacity < 0.01f) return;
    Rect own = Bounds(object, place), inside = Common(own, clip);

    std::vector<Shown> children;
    // Children may lie outside a parent that does not clip, so they then keep the clip from above.
    Rect childClip = Clips(object) ? inside : clip;
    if (!IsEmpty(childClip))
      for (Object* child : object.Children())
        if (!Camera::HasOwn(*child)) Visit(*child, place, childClip, children);

    auto label = object.Get<Label>();
    bool tells = object.Anchored() || label || object.Get<Collider>();
    // The layer is one bit in the camera's mask. A layer it leaves out hides this object but not
    // its children.
    bool seen = tells && camera_.layers >> object.layer & 1 && !IsEmpty(inside);
    // An object that shows takes its children into its entry; otherwise they move up into the list
    // of the nearest one that does, so none are lost.
    if (seen)
      into.push_back({object, inside.Center(), label ? WithoutTags(*label) : "", std::move(children)});
    else
      std::ranges::move(children, std::back_inserter(into));
  }

 private:
  static bool Clips(const Object& object) {
    return std::ranges::any_of(object.Components(), [](Component* component) {
      auto* group = dynamic_cast<Group*>(component);
      auto* widget = dynamic_cast<Widget*>(component);
      return component->IsOn() && ((group && group->clips) || (widget && widget->Clips()));
    });
  }

  Rect Bounds(const Object& object, const Placement& place) const {
    Rect area{-0.5f, -0.5f, 1, 1};  // a text in the world
    if (object.Anchored()) area = object.Anchored()->Area();
    if (auto collider = object.Get<Collider>()) {
      area = collider->Bounds();
      // Collider bounds are used as world coordinates, so the object's placement is not applied
      // again.
      return OnScreen(area, Placement());
    }
    return OnScreen(area, place);
  }
  Rect OnScreen(const Rect& area, const Placement& place) const {
    Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    // All four corners are needed, because under a turned placement two opposite ones would not
    // enclose the area.
    for (Vec2 corner :
         {Vec2(area.x, area.y), {area.Right(), area.y}, {area.Right(), area.Top()}, {area.x, area.Top()}}) {
      Vec2 at = camera_.WorldToScreen(place(corner));
      low = {std::min(low.x, at.x), std::min(low.y, at.y)};
      high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
  }

  const Camera& camera_;
};

template <class Function>
void Each(const std::vector<Shown>& shown, const Function& function) {
  // A parent comes before its children, so the order stays that of drawing.
  for (const Shown& one : shown) {
    function(one);
    Each(one.children, function);
  }
}

bool CanBeTouched(const Shown& shown) {
  Ref<Widget> hit = Fingers::Hit(shown.at);
  // Either one may be the deeper: a tap on a text can hit the button around it, a tap on a panel a
  // widget inside it.
  return hit && (hit->Owner().IsBelow(*shown.object) || shown.object->IsBelow(hit->Owner()));
}

}  // namespace

std::vector<Shown> ShownNow() {
  std::vector<Shown> all;
  Vec2 screen = Screen::The().Size();
  for (const Camera* camera : Camera::All()) {
    if (camera->target) continue;
    Object& top = camera->ownTree ? camera->Owner() : *World::The().ActiveScene().Parent();
    // Visit applies the top object's own placement, so only what lies above it is passed in.
    Placement around = top.Parent() ? top.Parent()->WorldPlacement() : Placement();
    Look(*camera).Visit(top, around, {0, 0, screen.x, screen.y}, all);
  }
  return all;
}

std::optional<Shown> FindShown(const std::string& nameOrText) {
  std::vector<Shown> all = ShownNow(), found;
  Each(all, [&](const Shown& one) {
    if (one.object->name == nameOrText) found.push_back(one);
  });
  if (found.empty())
    Each(all, [&](const Shown& one) {
      if (one.text == nameOrText) found.push_back(one);
    });
  if (found.empty()) return std::nullopt;
  // Searched from the back, so the one drawn last wins among those that can be touched. If none
  // can, the last one found is returned all the same.
  auto best = std::find_if(found.rbegin(), found.rend(), CanBeTouched);
  return best == found.rend() ? found.back() : *best;
}

bool IsTextShown(const std::string& part) {
  bool shown = false;
  // The part may stand anywhere in a text, unlike in FindShown, which wants the whole. An empty
  // part matches as soon as anything shows.
  Each(ShownNow(), [&](const Shown& one) { shown |= one.text.find(part) != one.text.npos; });
  return shown;
}

// ---- as JSON ----
namespace {

std::string Quoted(std::string_view text) {
  std::string quoted = "\"";
  for (char c : text) {
    char code[8];
    if (c == '"' || c == '\\')
      quoted += {'\\', c};
    else if (std::uint8_t(c) >= ' ')
      quoted += c;
    else
      quoted.append(code, std::size_t(std::snprintf(code, sizeof code, "\\u%04x", c)));
  }
  return quoted + "\"";
}

void Write(const std::vector<Shown>& all, const std::string& indent, std::string& text) {
  for (const Shown& one : all) {
    text += &one == &all.front() ? "" : ",";
    // The indent brings its own line break and grows by two spaces with each level.
    text += indent + "{\"name\": " + Quoted(one.object->name) + ", \"at\": [" +
            std::to_string(std::lround(one.at.x)) + ", " + std::to_string(std::lround(one.at.y)) + "]";
    if (!one.text.empty()) text += ", \"text\": " + Quoted(one.text);
    if (auto slider = one.object->Get<Slider>()) {
      char value[32];
      std::snprintf(value, sizeof value, "%.4g", double(slider->Value()));
      text += ", \"slider\": " + Quoted(value);
    }
    if (auto onOff = one.object->Get<Switch>()) text += onOff->Value() ? ", \"on\": true" : ", \"on\": false";
    if (!one.children.empty()) {
      text += ", \"children\": [";
      Write(one.children, indent + "  ", text);
      text += "]";
    }
    text += "}";
  }
}

}  // namespace

std::string TextsInFront() {
  constexpr std::size_t most = 8;
  std::vector<std::string> texts;
  Each(ShownNow(), [&](const Shown& one) {
    if (!one.text.empty()) texts.push_back(Quoted(one.text));
  });
  std::string inFront;
  // Reversed before the cut, so the eight drawn last remain, the frontmost first.
  for (auto& text : texts | std::views::reverse | std::views::take(most))
    inFront += (inFront.empty() ? "" : ", ") + text;
  return inFront.empty() ? "no text" : inFront;
}

std::string DescribeShown() {
  std::string text = "[";
  Write(ShownNow(), "\n  ", text);
  return text + "\n]\n";
}

}  // namespace engine
