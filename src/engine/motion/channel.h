// Access to what can move: up to four numbers of an object or a component, found by their field's name.
#pragma once
#include <array>
#include <string_view>

#include "engine/objects/object.h"

namespace engine {

using Numbers = std::array<float, 4>;

// "position", "position.y", "color", "fill", "active" … or "opacity", which may be that of a colour. Valid
// for as long as what it belongs to.
class Channel {
 public:
  Channel() = default;
  // A field of the object itself, else of its first component that has one of this name.
  static Channel Find(Object& object, std::string_view field);
  static Channel Of(Entity& owner, std::string_view field);  // none when there is no such field of numbers

  explicit operator bool() const { return Entity() != nullptr; }
  class Entity* Entity() const { return owner_.Get(); }
  int Count() const { return count_; }
  Numbers Get() const;
  void Set(const Numbers& numbers) const;

 private:
  Ref<class Entity> owner_;
  void* first_ = nullptr;
  std::uint8_t count_ = 0;
  Kind kind_ = Kind::Float;
  void (*switch_)(class Entity& owner, bool on) = nullptr;  // for flags that do more than change
};

}  // namespace engine
