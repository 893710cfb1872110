// References to things the engine owns. They read as none once the thing is destroyed.
#pragma once
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <string_view>
#include <type_traits>

namespace engine {

// Rows of generations: a reference is valid while its generation equals its row's. Main thread only.
class Slots {
 public:
  static std::uint32_t Take();
  static void Release(std::uint32_t slot);
  static std::uint32_t Generation(std::uint32_t slot) { return generations_[slot]; }

 private:
  static std::uint32_t first_;
  static std::uint32_t* generations_;
};

// Anything that a Ref can point at: scene objects, components, running routines.
class Entity {
 public:
  static class ClassInfo& Class();
  Entity() : slot_(Slots::Take()) {}
  Entity(const Entity&) = delete;
  Entity& operator=(const Entity&) = delete;
  virtual ~Entity() { ForgetRefs(); }

 protected:
  // From here on every Ref to this reads as none, though its memory may live on for a moment.
  void ForgetRefs() {
    if (slot_) Slots::Release(slot_);
    slot_ = 0;
  }

 private:
  template <class>
  friend class Ref;
  friend class TreeCopier;
  std::uint32_t slot_;
  Entity* twin_ = nullptr;  // its copy, while a tree is being copied
};

[[noreturn]] void ThrowNone(std::string_view signature);

// Copied freely; made from a T* or a T&. Keep these, never plain pointers: what a pointer points at may be
// gone in the next frame. T may also be an interface that some component implements.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(U* target) {
    const Entity* entity = AsEntity(target);
    if (!entity || !entity->slot_) return;  // none, or already destroyed
    target_ = target;
    slot_ = entity->slot_;
    generation_ = Slots::Generation(slot_);
  }
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(U& target) : Ref(&target) {}
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(const Ref<U>& other) : target_(other.target_), slot_(other.slot_), generation_(other.generation_) {}

  T* Get() const { return Slots::Generation(slot_) == generation_ ? target_ : nullptr; }
  explicit operator bool() const { return Get() != nullptr; }
  T& operator*() const {
    if (T* target = Get()) [[likely]]
      return *target;
    ThrowNone(__PRETTY_FUNCTION__);
  }
  T* operator->() const { return &**this; }
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }

 private:
  template <class>
  friend class Ref;

  template <class U>
  static const Entity* AsEntity(const U* target) {
    if constexpr (std::is_convertible_v<const U*, const Entity*>)
      return target;
    else
      return dynamic_cast<const Entity*>(target);
  }

  T* target_ = nullptr;
  std::uint32_t slot_ = 0;
  std::uint32_t generation_ = 0;
};

}  // namespace engine
