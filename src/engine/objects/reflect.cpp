#include "reflect.h"

#include <cmath>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

namespace engine {

void CopyText(void* to, const void* from) { CopyAs<std::string>(to, from); }

#define ENGINE_COMMON_LIST_CODE(T, Name)                                                               \
  void Name##Copy(void* to, const void* from) { CopyAs<std::vector<T>>(to, from); }                    \
  const ListOps Name##Ops{                                                                             \
      &typeInfo<T>, [](const void* list) { return static_cast<const std::vector<T>*>(list)->size(); }, \
      [](void* list, std::size_t i) -> void* { return &(*static_cast<std::vector<T>*>(list))[i]; },    \
      [](void* list, std::size_t n) { std::vector<T>(n).swap(*static_cast<std::vector<T>*>(list)); }};
ENGINE_COMMON_LIST_CODE(int, intList)
ENGINE_COMMON_LIST_CODE(float, floatList)
ENGINE_COMMON_LIST_CODE(std::string, textList)

ClassInfo& Record::Class() {
  static ClassInfo info;
  info.name = "Record";
  return info;
}

ClassInfo& Entity::Class() {
  static ClassInfo info;
  info.name = "Entity";
  info.type = &typeid(Entity);
  return info;
}
static const Registered entityRegistered(Entity::Class(), {});

static bool Refers(const TypeInfo& type) {
  switch (type.kind) {
    case Kind::Ref:
    case Kind::Event: return true;
    case Kind::List: return Refers(*static_cast<const ListOps*>(type.ops)->element);
    case Kind::Map: return Refers(*static_cast<const MapOps*>(type.ops)->element);
    case Kind::Record:
      for (auto& field : type.record().Fields())
        if (field.refers) return true;
      return false;
    default: return false;
  }
}

void FieldCollector::Add(const char* names, const TypeInfo* const* types, const void* const* addresses) {
  std::string_view rest = names;
  for (; *types; ++types, ++addresses) {
    auto end = rest.find(',');
    std::string_view name = rest.substr(0, end);
    rest.remove_prefix(end == rest.npos ? rest.size() : rest.find_first_not_of(' ', end + 1));
    fields.push_back(
        {name, *types, std::uint32_t(static_cast<const char*>(*addresses) - sample_), Refers(**types)});
  }
}

// A field that FIELDS forgets would silently not be stored. Its bytes show up as a gap.
static void CheckListsAll(const ClassInfo& info, const std::vector<Field>& fields) {
  auto up = [](std::size_t n, std::size_t align) { return (n + align - 1) / align * align; };
  std::size_t end = fields.empty()                           ? 0
                    : fields.front().offset % 8              ? 0
                    : fields.front().offset == sizeof(void*) ? 8
                                                             : 0;
  for (auto& field : fields) {
    bool baseEnds = info.base && field.offset == up(info.base().size, field.type->align);
    if (field.offset != up(end, field.type->align) && !baseEnds)
      throw std::logic_error(std::string(info.name) + ": FIELDS leaves out a field before " +
                             std::string(field.name));
    end = field.offset + field.type->size;
  }
  if (!fields.empty() && up(end, info.align) != info.size)
    throw std::logic_error(std::string(info.name) + ": FIELDS leaves out a field after " +
                           std::string(fields.back().name));
}

std::span<const Field> ClassInfo::Fields() const {
  if (!collected_) {
    collected_ = true;
    if (create) {
      void* sample = create();
      FieldCollector collector(sample);
      collect(sample, collector);
      destroy(sample);
      fields_ = std::move(collector.fields);
      if (listsAll) CheckListsAll(*this, fields_);
    }
  }
  return fields_;
}

const Field* ClassInfo::FindField(std::string_view name) const {
  for (auto& field : Fields())
    if (field.name == name) return &field;
  return nullptr;
}

const Operation* ClassInfo::FindOperation(std::string_view name) const {
  for (const ClassInfo* info = this; info; info = info->base ? &info->base() : nullptr)
    for (auto& operation : info->operations)
      if (operation.name == name) return &operation;
  return nullptr;
}

bool ClassInfo::Is(const ClassInfo& other) const {
  for (const ClassInfo* info = this; info; info = info->base ? &info->base() : nullptr)
    if (info == &other) return true;
  return false;
}

namespace {
struct Registry {
  std::unordered_map<std::string_view, const ClassInfo*> byName;
  std::unordered_map<std::type_index, const ClassInfo*> byType;
};
Registry& Classes() {
  static Registry registry;
  return registry;
}
}  // namespace

Registered::Registered(ClassInfo& info, std::span<const Operation> operations) {
  info.operations = operations;
  if (!Classes().byName.emplace(info.name, &info).second) std::terminate();
  Classes().byType.emplace(*info.type, &info);
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
  auto found = Classes().byName.find(name);
  return found == Classes().byName.end() ? nullptr : found->second;
}

const ClassInfo* ClassInfo::TryOf(const std::type_info& type) {
  auto found = Classes().byType.find(type);
  return found == Classes().byType.end() ? nullptr : found->second;
}

const ClassInfo& ClassInfo::Of(const std::type_info& type) {
  if (auto* info = TryOf(type)) return *info;
  throw std::logic_error(std::string("class without REGISTER: ") + type.name());
}

void Convert(const Argument& from, const TypeInfo& type, void* to) {
  auto number = std::get_if<double>(&from);
  auto wrong = [] { throw std::runtime_error("operation called with an argument of another kind"); };
  switch (type.kind) {
    case Kind::Bool:
      if (auto flag = std::get_if<bool>(&from))
        *static_cast<bool*>(to) = *flag;
      else
        wrong();
      break;
    case Kind::Int:
      if (number)
        *static_cast<int*>(to) = int(*number);
      else
        wrong();
      break;
    case Kind::Float:
      if (number)
        *static_cast<float*>(to) = float(*number);
      else
        wrong();
      break;
    case Kind::Text:
      if (auto text = std::get_if<std::string>(&from))
        *static_cast<std::string*>(to) = *text;
      else
        wrong();
      break;
    case Kind::Ref: {
      auto ref = std::get_if<Ref<Entity>>(&from);
      if (!ref || !static_cast<const RefOps*>(type.ops)->set(to, ref->Get())) wrong();
      break;
    }
    default: wrong();
  }
}

bool SetField(const ClassInfo& info, void* object, std::string_view name, const Argument& value) {
  const Field* field = info.FindField(name);
  if (field) Convert(value, *field->type, field->In(object));
  return field;
}

std::optional<Argument> GetField(const ClassInfo& info, const void* object, std::string_view name) {
  const Field* field = info.FindField(name);
  if (!field) return {};
  const void* at = field->In(object);
  switch (field->type->kind) {
    case Kind::Bool: return *static_cast<const bool*>(at);
    case Kind::Int: return double(*static_cast<const int*>(at));
    case Kind::Float: return double(*static_cast<const float*>(at));
    case Kind::Text: return *static_cast<const std::string*>(at);
    default: return Argument();
  }
}

}  // namespace engine
