/*
 * Finds fields by name through reflection and then reads and writes them as up to four floats. Of
 * follows a path within one owner, and Find tries the object before its components. Get and Set
 * use the stored pointer without asking for the owner, so the channel must be tested first.
 */
#include "channel.h"

#include <cmath>

namespace engine {

namespace {

// Vectors, rectangles and colours are rows of floats.
int FloatsIn(const TypeInfo& type) {
  auto fields = type.record().Fields();
  // One field of another kind, or more than four, makes the record no channel, though a path may
  // still lead to a single field in it.
  for (auto& field : fields)
    if (field.type->kind != Kind::Float) return 0;
  return fields.size() <= std::tuple_size_v<Numbers> ? int(fields.size()) : 0;
}

}  // namespace

Channel Channel::Of(class Entity& owner, std::string_view path) {
  Channel channel;
  const ClassInfo* info = ClassInfo::TryOf(typeid(owner));
  void* record = dynamic_cast<void*>(&owner);
  while (info) {
    auto dot = path.find('.');
    // For "color.a" the first round finds the record and the second its field; without a dot the
    // whole rest is the name.
    const Field* field = info->FindField(path.substr(0, dot));
    if (!field) return path == "opacity" ? Of(owner, "color.a") : Channel();
    channel.first_ = record = field->In(record);
    channel.kind_ = field->type->kind;
    switch (channel.kind_) {
      case Kind::Record: channel.count_ = std::uint8_t(FloatsIn(*field->type)); break;
      case Kind::Float:
      case Kind::Int:
      case Kind::Bool: channel.count_ = 1; break;
      default: return {};
    }
    if (dot == path.npos) break;
    if (channel.kind_ != Kind::Record) return {};
    info = &field->type->record();
    path.remove_prefix(dot + 1);
  }
  // Only a channel with an owner counts as found, so a field without usable numbers ends up as
  // none.
  if (channel.count_) channel.owner_ = owner;
  if (path == "active" && dynamic_cast<Object*>(&owner))
    channel.switch_ = [](class Entity& object, bool on) { static_cast<Object&>(object).SetActive(on); };
  if (path == "on" && dynamic_cast<Component*>(&owner))
    channel.switch_ = [](class Entity& component, bool on) { static_cast<Component&>(component).SetOn(on); };
  return channel;
}

Channel Channel::Find(Object& object, std::string_view field) {
  if (Channel own = Of(object, field)) return own;
  for (Component* component : object.Components())
    if (Channel found = Of(*component, field)) return found;
  return {};
}

Numbers Channel::Get() const {
  Numbers numbers{};
  if (kind_ == Kind::Int)
    numbers[0] = float(*static_cast<const int*>(first_));
  else if (kind_ == Kind::Bool)
    numbers[0] = *static_cast<const bool*>(first_) ? 1 : 0;
  else
    std::copy_n(static_cast<const float*>(first_), count_, numbers.begin());
  return numbers;
}

void Channel::Set(const Numbers& numbers) const {
  if (switch_)
    switch_(*owner_, numbers[0] >= 0.5f);
  else if (kind_ == Kind::Int)
    *static_cast<int*>(first_) = int(std::lround(numbers[0]));
  else if (kind_ == Kind::Bool)
    *static_cast<bool*>(first_) = numbers[0] >= 0.5f;
  else
    std::copy_n(numbers.begin(), count_, static_cast<float*>(first_));
}

}  // namespace engine
