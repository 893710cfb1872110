// Copies of object trees. References between parts of the tree lead to the copied parts; those that lead
// outside stay as they are.
#include <algorithm>

#include "object.h"
#include "world.h"

namespace engine {

// First copies everything and notes each original's twin, then turns the references.
class TreeCopier {
 public:
  static Object& Copy(Object& source) {
    Object* copy = Clone(source);
    TurnReferences(*copy);
    ForgetTwins(source);
    return *copy;
  }

  // The heir is a copy, too, though of a derived class.
  static Component& Replace(Component& old, const ClassInfo& info, Object& tree) {
    Object& owner = *old.owner_;
    Component& heir = Clone(old, info, owner);
    owner.components_.pop_back();
    *std::ranges::find(owner.components_, &old) = &heir;
    TurnReferences(tree);
    delete &old;
    return heir;
  }

 private:
  static void* Whole(Entity* entity) { return dynamic_cast<void*>(entity); }

  // A derived class lists the fields of its base first, though they may lie elsewhere in it.
  static void CopyFields(const ClassInfo& from, Entity* source, const ClassInfo& to, Entity* copy) {
    auto into = to.Fields().begin();
    for (auto& field : from.Fields()) field.type->copy((into++)->In(Whole(copy)), field.In(Whole(source)));
  }

  static Object* Clone(Object& source) {
    auto* copy = new Object;
    CopyFields(Object::Class(), &source, Object::Class(), copy);
    source.twin_ = copy;
    copy->components_.reserve(source.components_.size());
    for (Component* component : source.components_) Clone(*component, *component->info_, *copy);
    copy->children_.reserve(source.children_.size());
    for (Object* child : source.children_) {
      Object* twin = Clone(*child);
      twin->parent_ = copy;
      copy->children_.push_back(twin);
    }
    return copy;
  }

  static Component& Clone(Component& source, const ClassInfo& info, Object& owner) {
    auto* copy = static_cast<Component*>(info.make());
    owner.Own(*copy, info);
    CopyFields(*source.info_, &source, info, copy);
    source.twin_ = copy;
    return *copy;
  }

  static void ForgetTwins(Object& source) {
    source.twin_ = nullptr;
    for (Component* component : source.components_) component->twin_ = nullptr;
    for (Object* child : source.children_) ForgetTwins(*child);
  }

  // ---- references ----

  static void TurnReferences(Object& copy) {
    for (Component* component : copy.components_) TurnFields(*component->info_, Whole(component));
    for (Object* child : copy.children_) TurnReferences(*child);
  }

  static void TurnFields(const ClassInfo& info, void* record) {
    for (auto& field : info.Fields())
      if (field.refers) Turn(*field.type, field.In(record));
  }

  static void Turn(const TypeInfo& type, void* field) {
    switch (type.kind) {
      case Kind::Ref:
        if (Entity* target = type.ref->get(field); target && target->twin_)
          type.ref->set(field, target->twin_);
        break;
      case Kind::Event: TurnCalls(*static_cast<EventBase*>(field)); break;
      case Kind::Record: TurnFields(type.record(), field); break;
      case Kind::List:
        for (std::size_t i = 0, size = type.list->size(field); i < size; ++i)
          Turn(*type.list->element, type.list->at(field, i));
        break;
      case Kind::Map:
        type.map->each(
            field,
            [](void* element, const std::string&, void* value) {
              Turn(*static_cast<const TypeInfo*>(element), value);
            },
            const_cast<TypeInfo*>(type.map->element));
        break;
      case Kind::Owned: TurnOwned(type, field); break;
      default: break;
    }
  }

  static void TurnCalls(EventBase& event) {
    auto twin = [](const Ref<Entity>& ref) { return ref ? ref->twin_ : nullptr; };
    auto argument = [](const BoundCall& call) {
      auto* ref = std::get_if<Ref<Entity>>(&call.argument);
      return ref ? *ref : Ref<Entity>();
    };
    auto leadsInside = [&](const BoundCall& call) { return twin(call.target) || twin(argument(call)); };
    if (std::none_of(event.bound.begin(), event.bound.end(), leadsInside)) return;  // shares the original's
    for (auto& call : event.bound.Change()) {
      if (Entity* target = twin(call.target)) call.target = target;
      if (Entity* target = twin(argument(call))) call.argument = Ref<Entity>(target);
    }
  }

  // Copies share an owned record, unless it refers to scene things: then each needs its own.
  static void TurnOwned(const TypeInfo& type, void* pointer) {
    void* shared = type.owned->get(pointer);
    if (!shared) return;
    const ClassInfo* info = ClassInfo::TryOf(type.owned->type(pointer));
    if (!info || !info->Refers()) return;
    void* own = info->create();
    for (auto& field : info->Fields()) field.type->copy(field.In(own), field.In(shared));
    type.owned->set(pointer, info->Cast(own, type.record()));
    TurnFields(*info, own);
  }
};

Object& Object::Copy(const Object& source, Object* parent) {
  Object& copy = TreeCopier::Copy(const_cast<Object&>(source));
  copy.name += "(Clone)";
  copy.SetParent(parent);
  return copy;
}

Component& Object::Replace(Component& below, const ClassInfo& heir) {
  return TreeCopier::Replace(below, heir, *this);
}

}  // namespace engine
