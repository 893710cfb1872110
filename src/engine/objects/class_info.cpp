#include "class_info.h"

#include <cxxabi.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

#include "reflect.h"

namespace engine {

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

std::string ClassName(const std::type_info& type) {
  if (auto* info = ClassInfo::TryOf(type)) return std::string(info->name);
  std::unique_ptr<char, void (*)(void*)> plain(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                               std::free);
  std::string name = plain ? plain.get() : type.name();
  auto colons = name.rfind("::");
  return colons == name.npos ? name : name.substr(colons + 2);
}

// ---- fields ----

static bool MayRefer(const TypeInfo& type) {
  switch (type.kind) {
    case Kind::Ref:
    case Kind::Event:
    case Kind::Owned: return true;  // an owned record may be of a class that is not known yet
    case Kind::List: return MayRefer(*type.list->element);
    case Kind::Map: return MayRefer(*type.map->element);
    case Kind::Record: return type.record().Refers();
    default: return false;
  }
}

static bool HasText(const TypeInfo& type) {
  switch (type.kind) {
    case Kind::Ref:
    case Kind::Event:
    case Kind::Asset: return false;
    case Kind::List: return HasText(*type.list->element);
    case Kind::Map: return HasText(*type.map->element);
    default: return true;
  }
}

// The names come as the macro saw them: "id, songName, price".
void FieldCollector::Add(const char* names, const TypeInfo* const* types, const void* const* addresses) {
  std::string_view rest = names;
  for (; *types; ++types, ++addresses) {
    auto end = rest.find(',');
    auto offset = std::uint32_t(static_cast<const char*>(*addresses) - sample_);
    fields.push_back({rest.substr(0, end), *types, offset, MayRefer(**types), HasText(**types)});
    if (end != rest.npos) rest.remove_prefix(rest.find_first_not_of(" \n", end + 1));
  }
}

static void CollectWithBases(const ClassInfo& info, void* sample, FieldCollector& collector) {
  if (info.base) CollectWithBases(info.base(), info.toBase(sample), collector);
  if (info.collect) info.collect(sample, collector);
}

// A field that FIELDS forgets would silently not be stored. It shows up as a gap between the others, unless
// it is so small that it hides in their padding.
static void CheckListsAll(const ClassInfo& info, const std::vector<Field>& fields) {
  if (fields.empty()) return;
  auto alignedTo = [](std::size_t align, std::size_t n) { return (n + align - 1) / align * align; };
  auto complain = [&](const char* where, std::string_view field) {
    throw std::logic_error(std::string(info.name) + ": FIELDS leaves out a field " + where + " " +
                           std::string(field));
  };
  // A class with virtual functions begins with their table. A record that begins with another record starts
  // one step later, since the two must not share an address.
  std::size_t end = info.isPolymorphic ? sizeof(void*) : fields.front().type->kind == Kind::Record ? 1 : 0;
  for (auto& field : fields) {
    if (field.offset != alignedTo(field.type->align, end)) complain("before", field.name);
    end = field.offset + field.type->size;
  }
  if (alignedTo(info.align, end) != info.size) complain("after", fields.back().name);
}

// Several threads read files. The first one to need a class collects its fields, and the others wait. Only on
// the same thread does it come by again meanwhile: it holds more of its own kind.
static std::recursive_mutex collectingMutex;

std::span<const Field> ClassInfo::Fields() const {
  std::atomic_ref state(state_);
  if (state.load(std::memory_order_acquire) == State::known) return fields_;
  std::lock_guard lock(collectingMutex);
  if (state != State::unknown) return fields_;
  state = State::collecting;
  if (create) {
    std::unique_ptr<void, void (*)(void*)> sample(create(), destroy);
    FieldCollector collector(sample.get());
    CollectWithBases(*this, sample.get(), collector);
    fields_ = std::move(collector.fields);
  }
  state = State::unknown;
  if (listsAll) CheckListsAll(*this, fields_);  // throws at every use, until it is mended
  state = State::known;
  return fields_;
}

bool ClassInfo::Refers() const {
  std::lock_guard lock(collectingMutex);
  if (state_ == State::collecting) return true;  // it holds more of its own kind: not known yet
  return std::ranges::any_of(Fields(), &Field::refers);
}

const Field* ClassInfo::FindField(std::string_view name) const {
  auto fields = Fields();
  auto found = std::ranges::find(fields, name, &Field::name);
  return found == fields.end() ? nullptr : &*found;
}

// ---- classes ----

const Operation* ClassInfo::FindOperation(std::string_view name) const {
  auto found = std::ranges::find(operations, name, &Operation::name);
  if (found != operations.end()) return &*found;
  return base ? base().FindOperation(name) : nullptr;
}

std::vector<std::string_view> ClassInfo::OperationNames() const {
  auto names = base ? base().OperationNames() : std::vector<std::string_view>();
  for (auto& operation : operations) names.push_back(operation.name);
  return names;
}

bool ClassInfo::Is(const ClassInfo& other) const { return this == &other || (base && base().Is(other)); }

void* ClassInfo::Cast(void* object, const ClassInfo& to) const {
  return this == &to ? object : base().Cast(toBase(object), to);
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
  if (!Classes().byName.emplace(info.name, &info).second) {
    std::fprintf(stderr, "two classes are registered as %s\n", std::string(info.name).c_str());
    std::abort();
  }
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
  throw std::logic_error(ClassName(type) + " needs a REGISTER line in its .cpp");
}

std::vector<std::string_view> ClassInfo::Names() {
  std::vector<std::string_view> names;
  for (auto& [name, info] : Classes().byName) names.push_back(name);
  std::ranges::sort(names);
  return names;
}

}  // namespace engine
