#include "template.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

#include "json_read.h"
#include "world.h"

namespace engine {

namespace {

std::unordered_map<std::string, Ref<Object>>& Loaded() {
  static std::unordered_map<std::string, Ref<Object>> loaded;
  return loaded;
}

// Two passes: first the whole tree, then the fields, so that a reference can point anywhere in the tree.
struct Builder {
  Object* root = nullptr;
  struct Part {
    Object* object;
    Component* component;
    const Node* node;
  };
  std::vector<Part> parts;

  static const Node& List(const Node& node, const char* key) {
    static const Node none = Node::array();
    auto found = node.find(key);
    return found == node.end() ? none : *found;
  }

  void Object_(const Node& node, Object& object) {
    for (auto& entry : List(node, "components")) {
      auto type = entry.at("type").get<std::string>();
      const ClassInfo* info = ClassInfo::Find(type);
      if (!info || !info->make) throw std::runtime_error("no component " + type + " (REGISTER missing?)");
      parts.push_back({&object, &FindOrAttach(object, *info), &entry});
    }
    for (auto& entry : List(node, "children")) {
      auto name = entry.value("name", std::string());
      Ref<Object> child = object.Find(name);  // overrides one of the extended template
      if (name.empty() || !child) child = &Make(entry, &object);
      Object_(entry, *child);
    }
  }

  Object& Make(const Node& node, Object* parent) {
    auto base = node.value("extends", std::string());
    Object& object = base.empty() ? Object::Make("", parent) : Object::Copy(Templates::Load(base), parent);
    if (!root) root = &object;
    if (!base.empty()) object.name.resize(object.name.size() - std::string_view("(Clone)").size());
    object.name = node.value("name", object.name);  // paths need it before the fields are read
    parts.push_back({&object, nullptr, &node});
    return object;
  }

  Component& FindOrAttach(Object& object, const ClassInfo& info) {
    for (Component* component : object.Components()) {
      bool taken = std::ranges::any_of(parts, [&](auto& part) { return part.component == component; });
      if (!taken && ClassInfo::Of(typeid(*component)).Is(info)) return *component;
    }
    return object.Attach(info);
  }

  // "/Frame/Title" inside the tree, "@icons/star" an asset or another template
  Entity* Resolve(const std::string& text, const std::function<bool(Entity*)>& fits) {
    Entity* found = nullptr;
    if (text.starts_with('@')) {
      found = &Templates::Load(text.substr(1));
    } else if (text.starts_with('/')) {
      found = root->Find(text.substr(1)).Get();
    }
    if (!found) throw std::runtime_error("nothing at " + text);
    if (fits(found)) return found;
    for (Component* component : static_cast<Object*>(found)->Components())
      if (fits(component)) return component;
    throw std::runtime_error("nothing of the wanted class at " + text);
  }

  void Reference(const TypeInfo& type, void* field, const Node& node) {
    if (type.kind == Kind::Asset) {
      auto& ops = *static_cast<const AssetOps*>(type.ops);
      auto path = node.get<std::string>();
      if (!path.starts_with('@')) throw std::runtime_error("an asset is written \"@folder/name\"");
      if (!ops.set(field, Templates::loadAsset(path.substr(1), ops.target())))
        throw std::runtime_error(path + " is of another kind");
      return;
    }
    if (type.kind == Kind::Ref) {
      auto& ops = *static_cast<const RefOps*>(type.ops);
      if (node.is_null()) {
        ops.set(field, nullptr);
        return;
      }
      ops.set(field, Resolve(node.get<std::string>(), [&](Entity* e) { return ops.set(field, e); }));
      return;
    }
    auto& bound = static_cast<EventBase*>(field)->bound;
    bound.clear();
    for (auto& entry : node) {
      auto call = entry.at("do").get<std::string>();
      auto dot = call.find('.');
      const ClassInfo* info = ClassInfo::Find(call.substr(0, dot));
      const Operation* operation = info ? info->FindOperation(call.substr(dot + 1)) : nullptr;
      if (!operation) throw std::runtime_error("no operation " + call);
      auto is = [&](Entity* e) {
        auto* c = dynamic_cast<Component*>(e);
        return c && ClassInfo::Of(typeid(*c)).Is(*info);
      };
      BoundCall made{static_cast<Component*>(Resolve(entry.at("on").get<std::string>(), is)), operation, {}};
      if (operation->parameter && entry.contains("with"))
        made.argument = ReadArgument(entry["with"], *operation->parameter);
      if (operation->parameter && !entry.contains("with")) throw std::runtime_error(call + " needs \"with\"");
      bound.push_back(std::move(made));
    }
  }
  Argument ReadArgument(const Node& node, const TypeInfo& type) {
    if (type.kind == Kind::Ref) {
      auto& ops = *static_cast<const RefOps*>(type.ops);
      alignas(Ref<Entity>) char scratch[sizeof(Ref<Entity>)] = {};
      return Ref<Entity>(Resolve(node.get<std::string>(), [&](Entity* e) { return ops.set(scratch, e); }));
    }
    if (node.is_boolean()) return node.get<bool>();
    if (node.is_number()) return node.get<double>();
    return node.get<std::string>();
  }

  void ReadParts() {
    Reading reading{[this](auto& type, void* field, auto& node) { Reference(type, field, node); },
                    [](auto& key, auto& info) {
                      if (key != "type" && key != "components" && key != "children" && key != "extends")
                        throw std::runtime_error(std::string(info.name) + " has no field " + key);
                    }};
    for (auto& part : parts) {
      Entity* entity = part.component ? static_cast<Entity*>(part.component) : part.object;
      const ClassInfo& info = part.component ? ClassInfo::Of(typeid(*part.component)) : Object::Class();
      try {
        ReadFields(*part.node, info, dynamic_cast<void*>(entity), reading);
      } catch (const std::exception& error) {
        std::string path;
        for (const Object* at = part.object; at != root->Parent(); at = at->Parent())
          path = "/" + at->name + path;
        throw std::runtime_error(path + " " + std::string(info.name) + "." + error.what());
      }
    }
  }
};

}  // namespace

Object& Templates::Load(const std::string& path) {
  Ref<Object>& loaded = Loaded()[path];
  if (loaded) return *loaded;
  Builder builder;
  try {
    Node node = Node::parse(readText(path));
    builder.Object_(node, builder.Make(node, &World::The().Templates()));
    builder.ReadParts();
  } catch (const std::exception& error) {
    if (builder.root) builder.root->DestroyNow();
    throw std::runtime_error(path + ": " + error.what());
  }
  if (builder.root->name.empty()) builder.root->name = path.substr(path.rfind('/') + 1);
  return *(Loaded()[path] = builder.root);
}

}  // namespace engine
