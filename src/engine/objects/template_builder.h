// Builds the object tree of one template file.
#pragma once
#include <optional>

#include "json_reader.h"
#include "object.h"
#include "template.h"

namespace engine {

// Two passes: first the whole tree, then the fields, so that a reference can point anywhere in the tree.
// Faults are logged with their line and place. Each costs the component that it is in, or an object whose
// base cannot be made. What is inherited stays, with all that is sound of the entry.
class TemplateBuilder : private JsonReader {
 public:
  explicit TemplateBuilder(std::string file);
  TemplateBuilder(std::string file, Object& made);  // for calls into a tree that lives
  ~TemplateBuilder() override;

  Object& BuildTree(const Node& node);  // throws when the root extends something that cannot be made
  void ReadAllFields();
  void LeaveOutFaulty();

  void ReadCall(const std::string& place, const Node& node,
                EventBase& event);  // adds it, unless it is faulty

 private:
  struct Part {
    Object* object;
    Component* component;  // none: the object itself
    const Node* node;
    bool isNew = false;  // nothing that is inherited
  };

  // ---- tree ----
  Object& Make(const Node& node, Object& parent);
  void Fill(const Node& node, Object& object);
  void AddComponents(const Node& list, Object& object);
  void AddChildren(const Node& list, Object& object);
  Object* TryMakeChild(const Node& node, Object& parent);
  const ClassInfo* ComponentClass(const Node& entry);
  const Node& ListOf(const Node& node, const char* key);

  // ---- what a file of unknown origin may use ----
  std::string Find(const std::string& name) const { return limits_ ? limits_->find(name) : name; }
  std::string FindTemplate(const std::string& name) const;  // throws when it may not use that one
  void MakeRoom(std::size_t parts, std::uint64_t size);     // throws when there is none left
  bool IsBarred(const ClassInfo& info, std::string_view member) const;
  bool MayChange(const ClassInfo& info) const;  // one that is inherited

  // ---- fields ----
  void ReadStretch(const Node& node, Anchoring& anchoring);

  // ---- references ----
  void ReadReference(const Node& node, const TypeInfo& type, void* field) override;
  std::shared_ptr<Asset> LoadAsset(const Node& node, const TypeInfo& type);
  template <class Fits>
  Entity* Resolve(const Node& node, const std::string& wanted, Fits fits);
  Object* FindObject(const std::string& reference);
  Object* FindInTree(std::string_view path);

  // ---- calls ----
  void ReadCalls(const Node& node, EventBase& event);
  void AddCall(const Node& node, EventBase& event);
  std::optional<BoundCall> ReadCall(const Node& node, const EventBase& event);
  const Operation* FindOperation(const std::string& className, const std::string& name, const Node& call);
  std::optional<Argument> ReadArgument(const Node& call, const Operation& operation, const EventBase& event);
  Argument ReadValueOf(const TypeInfo& type, const Node& node);

  // ---- faults ----
  using JsonReader::Fault;
  void Fault(const std::string& place, const std::string& what) override;
  void UnknownField(const std::string& name, const ClassInfo& info) override;
  bool IsLeftOut(std::string_view key) override;
  bool IsFaulty(const Object& object) const;
  std::string PathOf(const Object& object) const;
  std::string WhereIs(const std::string& place) const;  // the present fault

  std::string file_;
  TemplateLimits* limits_;  // none for the game's own
  Ref<Object> root_;
  std::vector<Part> parts_;
  const Node* source_ = nullptr;
  std::vector<Ref<Object>> faulty_;  // or their parts: what follows from that is no further fault
  std::vector<Ref<Entity>> leftOut_;
  Part now_{};  // what is being built or read
  bool finished_ = false;
  int faults_ = 0;
  enum class Fate { none, good, faulty } call_ = Fate::none;  // of the call that is being read
};

}  // namespace engine
