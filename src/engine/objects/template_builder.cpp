#include "template_builder.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include "log.h"
#include "near_word.h"
#include "template.h"
#include "world.h"

namespace engine {

static std::string TextAt(const Node& node, const char* key) {  // empty when there is none
  auto found = node.is_object() ? node.find(key) : node.end();
  return found != node.end() && found->is_string() ? found->get<std::string>() : "";
}

TemplateBuilder::TemplateBuilder(std::string file)
    : file_(std::move(file)), limits_(Templates::limitsOf ? Templates::limitsOf(file_) : nullptr) {}

TemplateBuilder::TemplateBuilder(std::string file, Object& made) : TemplateBuilder(std::move(file)) {
  root_ = made;
  now_.object = &made;
  finished_ = true;
}

TemplateBuilder::~TemplateBuilder() {
  if (!finished_ && root_) root_->DestroyNow();
}

// ---- tree ----

// Of what is written and of what is there already: the objects and their components.
static std::size_t CountParts(const Node& node) {
  std::size_t count = 1;
  if (auto list = node.find("components"); list != node.end()) count += list->size();
  if (auto list = node.find("children"); list != node.end())
    for (auto& child : *list) count += CountParts(child);
  return count;
}
static std::size_t CountParts(const Object& root) {
  std::size_t count = 1 + root.Components().size();
  for (const Object* child : root.Children()) count += CountParts(*child);
  return count;
}

// The most that is made of it: a prototype, a copy in the scene, and what its letters need to be drawn.
static std::uint64_t SizeOf(const Node& node) {
  constexpr std::uint64_t value = 200, letter = 200, mostDrawn = 20'000;
  if (node.is_string()) {
    const std::uint64_t length = node.get_ref<const std::string&>().size();
    return 2 * length + letter * std::min(length, mostDrawn);
  }
  std::uint64_t size = value;
  if (node.is_structured())
    for (auto& each : node) size += SizeOf(each);
  return size;
}

Object& TemplateBuilder::BuildTree(const Node& node) {
  if (!node.is_object()) throw std::runtime_error(file_ + ": expected an object, " + Found(node));
  if (limits_) MakeRoom(CountParts(node), SizeOf(node));
  source_ = &node;
  try {
    root_ = Make(node, World::The().Templates());
  } catch (const std::exception& error) {
    throw std::runtime_error(file_ + " extends " + error.what());
  }
  if (root_->name.empty()) root_->name = file_.substr(file_.rfind('/') + 1);
  Fill(node, *root_);
  return *root_;
}

// An object without its parts, or with those that it inherits. Throws when its base cannot be made.
Object& TemplateBuilder::Make(const Node& node, Object& parent) {
  std::string base = TextAt(node, "extends"), name = TextAt(node, "name");
  if (base.empty()) return Object::Make(name, &parent);
  const std::string path = FindTemplate(base);
  const Object& prototype = Templates::LoadToExtend(path);
  if (limits_) MakeRoom(CountParts(prototype), limits_->sizes[path]);
  Object& object = Object::Copy(prototype, &parent);
  object.name = name.empty() ? prototype.name : name;
  return object;
}

void TemplateBuilder::Fill(const Node& node, Object& object) {
  parts_.push_back({&object, nullptr, &node});
  now_ = parts_.back();
  AddComponents(ListOf(node, "components"), object);
  AddChildren(ListOf(node, "children"), object);
}

const Node& TemplateBuilder::ListOf(const Node& node, const char* key) {
  static const Node nothing = Node::array();
  auto found = node.find(key);
  if (found == node.end()) return nothing;
  if (found->is_array()) return *found;
  Fault(key, "expected a list, " + Found(*found));
  return nothing;
}

static Component* Take(std::vector<Component*>& from, const ClassInfo& info) {
  auto found = std::ranges::find_if(from, [&](Component* each) { return typeid(*each) == *info.type; });
  if (found == from.end()) return nullptr;
  Component* component = *found;
  from.erase(found);  // a second entry of this class is another component
  return component;
}

static Component* TakeAncestor(std::vector<Component*>& from, const ClassInfo& info) {
  for (const ClassInfo* at = &info; at->base; at = &at->base())
    if (Component* nearest = Take(from, at->base())) return nearest;
  return nullptr;
}

// An entry changes the inherited component of its class. Only one that finds none takes the place of an
// ancestor, so a template that wants both names both.
void TemplateBuilder::AddComponents(const Node& list, Object& object) {
  auto inherited = object.Components();
  std::vector<std::pair<const ClassInfo*, Part>> entries;
  const Part owner = now_;
  for (auto& entry : list) {
    now_.node = &entry;
    if (const ClassInfo* info = ComponentClass(entry))
      entries.push_back({info, {&object, MayChange(*info) ? Take(inherited, *info) : nullptr, &entry}});
  }
  now_ = owner;
  for (auto& [info, part] : entries) {
    if (!part.component)
      if (Component* ancestor = TakeAncestor(inherited, *info))
        part.component = &root_->Replace(*ancestor, *info);
    part.isNew = !part.component;
    if (part.isNew) part.component = &object.Attach(*info);
    parts_.push_back(part);
  }
}

const ClassInfo* TemplateBuilder::ComponentClass(const Node& entry) {
  std::string name = TextAt(entry, "type");
  if (name.empty()) {
    Fault("a component needs a \"type\", " + Found(entry));
    return nullptr;
  }
  auto isComponent = [](const ClassInfo* info) { return info->make && info->Is(Component::Class()); };
  const ClassInfo* info = ClassInfo::Find(name);
  if (info && isComponent(info)) {
    if (!limits_ || limits_->components.contains(name)) return info;
    Fault("a bundle may not use the component " + name);
    return nullptr;
  }
  auto known = ClassInfo::Names();
  std::erase_if(known, [&](auto& each) { return !isComponent(ClassInfo::Find(each)); });
  Fault("no component " + name + DidYouMean(name, known));
  return nullptr;
}

// "; did you mean Title?" for a new child "Titel" beside an inherited one that nobody changes. Whoever adds a
// word or counts on means something new.
static std::string NearChild(const Node& list, const std::string& name,
                             const std::vector<Object*>& inherited) {
  constexpr std::size_t slip = 2;
  if (name.empty() || std::isdigit(std::uint8_t(name.back()))) return "";
  std::vector<std::string_view> known;
  for (const Object* child : inherited) {
    const auto changes = [&](const Node& entry) { return TextAt(entry, "name") == child->name; };
    const bool isAsLong =
        child->name.size() <= name.size() + slip && name.size() <= child->name.size() + slip;
    if (isAsLong && std::ranges::none_of(list, changes)) known.push_back(child->name);
  }
  return DidYouMean(name, known);
}

void TemplateBuilder::AddChildren(const Node& list, Object& object) {
  const Part outer = now_;
  auto inherited = object.Children();
  for (auto& entry : list) {
    now_ = outer;
    if (!entry.is_object()) {
      Fault("children", "expected an object, " + Found(entry));
      continue;
    }
    std::string name = TextAt(entry, "name");
    auto found = name.empty() ? inherited.end() : std::ranges::find(inherited, name, &Object::name);
    if (found == inherited.end()) {
      Object* child = TryMakeChild(entry, object);
      if (!child) continue;
      now_ = {child, nullptr, &entry};
      const bool mayBeMeant =
          !limits_ && !entry.contains("extends");  // a bundle could make this take minutes
      if (const std::string near = mayBeMeant ? NearChild(list, name, inherited) : ""; !near.empty())
        LogWarning(WhereIs("") + ": nothing called " + name + " is inherited" + near);
      Fill(entry, *child);
      continue;
    }
    Object& child = **found;
    inherited.erase(found);
    Fill(entry, child);
    if (entry.contains("extends")) {
      now_ = {&child, nullptr, &entry};
      Fault("it is inherited already, so it cannot extend " + TextAt(entry, "extends"));
    }
  }
  now_ = outer;
}

// A child whose base cannot be made is a fault of that child only. An empty one keeps its name, so that
// references to it are no further faults.
Object* TemplateBuilder::TryMakeChild(const Node& node, Object& parent) {
  try {
    return &Make(node, parent);
  } catch (const std::exception& error) {
    now_ = {&Object::Make(TextAt(node, "name"), &parent), nullptr, &node};
    leftOut_.push_back(now_.object);
    Fault("extends " + std::string(error.what()));
    return nullptr;
  }
}

// ---- what a file of unknown origin may use ----

std::string TemplateBuilder::FindTemplate(const std::string& name) const {
  std::string path = Find(name);
  const bool isOfTheGame = limits_ && path == name;
  if (isOfTheGame &&
      std::ranges::none_of(limits_->templates, [&](auto& each) { return path.starts_with(each); }))
    throw std::runtime_error(name + ": a bundle may not use this template");
  return path;
}

// Templates that extend one another several times would soon fill all memory. Each that asks for too much
// leaves less for the others, so that thousands of them come to an end, too.
void TemplateBuilder::MakeRoom(std::size_t parts, std::uint64_t size) {
  if (parts > limits_->parts) {
    limits_->parts /= 2;
    throw std::runtime_error(file_ + ": the bundle has too many objects");
  }
  limits_->room.Take(size);
  limits_->sizes[file_] += size;
  limits_->parts -= parts;
}

bool TemplateBuilder::IsBarred(const ClassInfo& info, std::string_view member) const {
  if (!limits_ || limits_->barred.empty()) return false;
  auto names = [&](const ClassInfo& of) { return std::string(of.name) + "." + std::string(member); };
  for (const ClassInfo* at = &info;; at = &at->base()) {
    if (limits_->barred.contains(names(*at))) return true;
    if (!at->base) return false;
  }
}

// What the game's own calls do with a component that can do more than a bundle may stays as the game wants
// it.
bool TemplateBuilder::MayChange(const ClassInfo& info) const {
  return std::ranges::none_of(info.operations, [&](auto& each) { return IsBarred(info, each.name); });
}

// ---- fields ----

void TemplateBuilder::ReadAllFields() {
  for (auto& part : parts_) {
    now_ = part;
    if (auto* anchoring = dynamic_cast<Anchoring*>(part.component)) ReadStretch(*part.node, *anchoring);
    if (part.component)
      ReadFields(*part.node, ClassInfo::Of(typeid(*part.component)), dynamic_cast<void*>(part.component));
    else
      ReadFields(*part.node, Object::Class(), part.object);
  }
}

// One word for three fields. It comes first, so that those can still say how much larger or smaller.
void TemplateBuilder::ReadStretch(const Node& node, Anchoring& anchoring) {
  auto found = node.find("stretch");
  if (found == node.end()) return;
  Step step(*this, "stretch");
  bool isWanted = false;
  ReadValue(*found, typeInfo<bool>, &isWanted);
  if (isWanted) anchoring.Stretch();
}

void TemplateBuilder::ReadReference(const Node& node, const TypeInfo& type, void* field) {
  if (type.kind == Kind::Event) return ReadCalls(node, *static_cast<EventBase*>(field));
  if (type.kind == Kind::Asset) {
    auto asset = LoadAsset(node, type);
    if (!type.asset->set(field, asset))
      Fault("not a " + ClassName(type.asset->target()) + ": " + node.dump());
    return;
  }
  type.ref->set(field, Resolve(node, ClassName(type.ref->target()), type.ref->accepts));
}

std::shared_ptr<Asset> TemplateBuilder::LoadAsset(const Node& node, const TypeInfo& type) {
  if (node.is_null()) return nullptr;
  if (node.is_string() && node.get_ref<const std::string&>().starts_with('@') && Templates::loadAsset) {
    auto asset = Templates::loadAsset(Find(node.get<std::string>().substr(1)), type.asset->target());
    if (!asset) LogError(file_ + ": " + PathOf(*now_.object) + " goes without " + node.get<std::string>());
    return asset;
  }
  Fault("an asset is written \"@folder/name\", " + Found(node));
  return nullptr;
}

// ---- references ----

// The object that the text names, or the first component there that fits.
template <class Fits>
Entity* TemplateBuilder::Resolve(const Node& node, const std::string& wanted, Fits fits) {
  if (node.is_null()) return nullptr;
  if (!node.is_string()) {
    Fault("expected a path such as \"/Frame/Title\", " + Found(node));
    return nullptr;
  }
  auto& reference = node.get_ref<const std::string&>();
  Object* object = FindObject(reference);
  if (!object) return nullptr;
  if (fits(object)) return object;
  for (Component* component : object->Components())
    if (fits(component)) return component;
  if (!IsFaulty(*object)) Fault("no " + wanted + " at " + reference);
  return nullptr;
}

Object* TemplateBuilder::FindObject(const std::string& reference) {
  if (reference.starts_with('/')) return FindInTree(std::string_view(reference).substr(1));
  if (!reference.starts_with('@')) {
    Fault("a reference begins with / in this file, with @ in others: " + reference);
    return nullptr;
  }
  try {
    return &Templates::Load(FindTemplate(reference.substr(1)));
  } catch (const std::exception& error) {
    Fault(error.what());
    return nullptr;
  }
}

Object* TemplateBuilder::FindInTree(std::string_view path) {
  Object* at = root_.Get();
  while (!path.empty()) {
    auto end = path.find('/');
    std::string_view name = path.substr(0, end);
    auto child = std::ranges::find(at->Children(), name, &Object::name);
    if (child == at->Children().end()) {
      std::vector<std::string_view> known;
      for (Object* each : at->Children()) known.push_back(each->name);
      if (!IsFaulty(*at))  // otherwise it may have stood in what is left out
        Fault("nothing called " + std::string(name) + " in " + PathOf(*at) + DidYouMean(name, known));
      return nullptr;
    }
    at = *child;
    path.remove_prefix(end == path.npos ? path.size() : end + 1);
  }
  return at;
}

// ---- calls ----

void TemplateBuilder::ReadCalls(const Node& node, EventBase& event) {
  event.bound.Clear();
  if (node.is_null()) return;
  if (!node.is_array()) return Fault("expected a list of calls, " + Found(node));
  for (std::size_t i = 0; i < node.size(); ++i) {
    Step step(*this, i);
    AddCall(node[i], event);
  }
}

void TemplateBuilder::ReadCall(const std::string& place, const Node& node, EventBase& event) {
  Step step(*this, place);
  AddCall(node, event);
}

// A fault costs no more than the call.
void TemplateBuilder::AddCall(const Node& node, EventBase& event) {
  call_ = Fate::good;
  auto call = ReadCall(node, event);
  if (call && call_ == Fate::good) event.bound.Change().push_back(std::move(*call));
  call_ = Fate::none;
}

// {"on": "/", "do": "Popup.Open", "with": 3}
std::optional<BoundCall> TemplateBuilder::ReadCall(const Node& node, const EventBase& event) {
  std::string what = TextAt(node, "do");
  auto dot = what.find('.');
  if (dot == what.npos || TextAt(node, "on").empty()) {
    Fault(R"(a call is written {"on": "/Path", "do": "Class.Operation", "with": value}, )" + Found(node));
    return {};
  }
  constexpr std::string_view keys[] = {"on", "do", "with"};
  for (auto& [key, value] : node.items())
    if (std::ranges::find(keys, key) == std::end(keys)) Fault("a call has no " + key + DidYouMean(key, keys));

  std::string className = what.substr(0, dot);
  const Operation* operation = FindOperation(className, what.substr(dot + 1), node);
  if (!operation) return {};
  auto isOfClass = [info = ClassInfo::Find(className)](Entity* entity) {
    const ClassInfo* its = ClassInfo::TryOf(typeid(*entity));
    return its && its->Is(*info);
  };
  Entity* target = Resolve(node["on"], className, isOfClass);
  auto argument = ReadArgument(node, *operation, event);
  if (!target || !argument) return {};  // reported, or left out with a faulty object
  return BoundCall{target, operation, std::move(*argument)};
}

// Whether a value is written as one of this type. A reference begins with / or @, as no other text does.
static bool LooksLike(const Node& value, const TypeInfo& type) {
  const bool refers = value.is_string() && value.get_ref<const std::string&>().find_first_of("/@") == 0;
  switch (type.kind) {
    case Kind::Int: return value.is_number_integer();
    case Kind::Text: return value.is_string() && !refers;
    case Kind::Ref:
    case Kind::Asset: return refers;
    default: return type.kind == Kind::Bool ? value.is_boolean() : value.is_number();
  }
}

// Of several operations with one name it is the first that takes such a value.
const Operation* TemplateBuilder::FindOperation(const std::string& className, const std::string& name,
                                                const Node& call) {
  const ClassInfo* info = ClassInfo::Find(className);
  const Operation* operation = info ? info->FindOperation(name) : nullptr;
  if (!info) {
    Fault("no class " + className + DidYouMean(className, ClassInfo::Names()));
  } else if (!operation) {
    Fault(className + " has no operation " + name + DidYouMean(name, info->OperationNames()));
  } else if (IsBarred(*info, name)) {
    Fault("a bundle may not call " + className + "." + name);
    return nullptr;
  } else if (auto with = call.find("with"); with != call.end()) {
    for (auto& each : info->operations)
      if (each.name == name && each.parameter && LooksLike(*with, *each.parameter)) return &each;
  }
  return operation;
}

static bool TellsFor(const EventBase& event, const TypeInfo& wanted) {
  return event.tells && wanted.kind <= Kind::Enum &&
         (event.tells->kind == Kind::Text) == (wanted.kind == Kind::Text);
}

std::optional<Argument> TemplateBuilder::ReadArgument(const Node& call, const Operation& operation,
                                                      const EventBase& event) {
  auto with = call.find("with");
  bool isGiven = with != call.end(), isWanted = operation.parameter;
  if (isGiven && isWanted) return ReadValueOf(*operation.parameter, *with);
  if (!isGiven && (!isWanted || TellsFor(event, *operation.parameter))) return Argument();
  Fault(std::string(operation.name) + (isWanted ? " needs a value: \"with\"" : " takes no value"));
  return {};
}

Argument TemplateBuilder::ReadValueOf(const TypeInfo& type, const Node& node) {
  auto read = [&](auto value) {
    ReadValue(node, type, &value);
    return value;
  };
  switch (type.kind) {
    case Kind::Bool: return read(false);
    case Kind::Enum:
    case Kind::Int: return double(read(0));
    case Kind::Int64: return double(read(std::int64_t()));
    case Kind::Float: return double(read(0.0f));
    case Kind::Double: return read(0.0);
    case Kind::Text: return read(std::string());
    case Kind::Asset: return LoadAsset(node, type);
    case Kind::Ref: return Ref<Entity>(Resolve(node, ClassName(type.ref->target()), type.ref->accepts));
    default: return {};
  }
}

// ---- faults ----

// Once, however many objects play it.
static void TellOfClip(const std::string& line) {
  static std::set<std::string> told;
  constexpr std::size_t most = 1000;
  if (told.size() < most && told.insert(line).second) LogError(line);
}

// "songs/42-tilt.song:57"
static bool IsPlace(const std::string& name) {
  const auto dot = name.find('.'), line = name.find(':', dot) + 1;
  return dot != name.npos && line != 0 && line < name.size() &&
         name.find_first_not_of("0123456789", line) == name.npos;
}

// What a tool has made of another text is named by where that stands. Mostly empty.
static std::string WrittenAt(const Node& source, const std::vector<JsonStep>& way) {
  std::string place;
  const Node* node = &source;
  for (auto& [key, index] : way) {
    const bool isThere = key.data() ? node->contains(key) : index < node->size();
    if (!isThere) break;
    node = key.data() ? &node->at(key) : &node->at(index);
    if (const std::string name = TextAt(*node, "name"); IsPlace(name)) place = name;
  }
  return place;
}

// The steps from the outermost value to this one.
static bool FindWay(const Node& from, const Node* wanted, std::vector<JsonStep>& way) {
  if (&from == wanted) return true;
  if (!from.is_structured()) return false;
  for (std::size_t index = 0; auto& [key, value] : from.items()) {
    way.push_back(from.is_object() ? JsonStep{key} : JsonStep{{}, index++});
    if (FindWay(value, wanted, way)) return true;
    way.pop_back();
  }
  return false;
}

// "stages/quay.json:12: /Lamp: Light.color"
std::string TemplateBuilder::WhereIs(const std::string& place) const {
  std::string where = file_;
  std::vector<JsonStep> way;
  if (source_ && now_.node &&
      FindWay(*source_, now_.node, way)) {  // a call that a clip makes stands elsewhere
    std::ranges::copy(Way(), std::back_inserter(way));
    if (std::string written = WrittenAt(*source_, way); !written.empty()) return written;
    where += ".json:" + std::to_string(LineOf(Templates::readText(file_), way));
  }
  where += ": " + PathOf(*now_.object);
  if (place.empty()) return where;
  return where + ": " + (now_.component ? ClassName(typeid(*now_.component)) + "." : "") + place;
}

void TemplateBuilder::Fault(const std::string& place, const std::string& what) {
  const std::string line = WhereIs(place) + ": " + what;
  if (call_ == Fate::none) {
    faulty_.push_back(now_.object);
    if (now_.isNew) leftOut_.push_back(now_.component);
  } else {
    call_ = Fate::faulty;
  }
  if (finished_) return TellOfClip(line);
  constexpr int told = 100;
  if (faults_ < told) LogError(line);
  if (faults_++ == told) LogError(file_ + ": and more of that kind");
}

void TemplateBuilder::UnknownField(const std::string& name, const ClassInfo& info) {
  std::vector<std::string_view> known;
  for (auto& field : info.Fields()) known.push_back(field.name);
  if (&info == &Object::Class()) known.insert(known.end(), {"extends", "components", "children"});
  const std::string place = PlaceText();
  Step step(*this, name);  // the line is that of the name
  Fault(place, std::string(info.name) + " has no field " + name + DidYouMean(name, known));
}

bool TemplateBuilder::IsLeftOut(std::string_view key) {
  if (!now_.component) return key == "extends" || key == "components" || key == "children";
  if (IsBarred(ClassInfo::Of(typeid(*now_.component)), key)) {
    LogError(file_ + ": " + PathOf(*now_.object) + ": a bundle may not set " +
             ClassName(typeid(*now_.component)) + "." + std::string(key));
    return true;
  }
  return key == "type" || (key == "stretch" && dynamic_cast<const Anchoring*>(now_.component));
}

bool TemplateBuilder::IsFaulty(const Object& object) const {
  return std::ranges::any_of(faulty_, [&](auto& each) { return each && object.IsBelow(*each); });
}

std::string TemplateBuilder::PathOf(const Object& object) const {
  if (&object == root_.Get() || !object.Parent()) return "/";
  std::string name = object.name.empty() ? "[" + std::to_string(object.SiblingIndex()) + "]" : object.name;
  std::string above = PathOf(*object.Parent());
  return above + (above == "/" ? "" : "/") + name;
}

void TemplateBuilder::LeaveOutFaulty() {
  for (auto& entity : leftOut_) {
    if (auto* component = dynamic_cast<Component*>(entity.Get())) component->Owner().RemoveNow(*component);
    if (auto* object = dynamic_cast<Object*>(entity.Get())) object->DestroyNow();
  }
  finished_ = true;
}

}  // namespace engine
