// Reads JSON into fields. Only for the engine's own .cpp files: the JSON library is heavy to include.
#pragma once
#include <nlohmann/json.hpp>

#include <stdexcept>

#include "json_place.h"
#include "reflect.h"

namespace engine {

using Node = nlohmann::ordered_json;

// How much a text may hold. A value takes fifty times the memory of the two letters that it may be written
// in.
struct JsonLimits {
  // Values of a template or a drawing: ten times the largest one.
  static constexpr std::size_t drawn = 50'000;
  static constexpr std::size_t stored = 1'000'000;
  static constexpr std::size_t keys = 20'000;  // of one object: each is compared with all before it
  static constexpr std::size_t deepest = 200;  // a template uses two levels for each object below another
};
class DamagedJson : public std::runtime_error {
 public:
  DamagedJson(const std::string& what, std::size_t at) : std::runtime_error(what), at(at) {}
  std::size_t at;  // where in the text
};
// Throws one line with the place for damaged text, and for text that is absurdly long or nested absurdly
// deep.
Node ParseJson(std::string_view text, std::size_t most = JsonLimits::stored);

// What a fault means, and what references are, differs between records and templates.
class JsonReader {
 public:
  virtual ~JsonReader() = default;
  void ReadFields(const Node& node, const ClassInfo& info, void* record);

 protected:
  // The place is "parts[2].length", inside the record that is read. When this returns, the field keeps its
  // value and reading goes on.
  virtual void Fault(const std::string& place, const std::string& what) = 0;
  virtual void UnknownField(const std::string& name, const ClassInfo& info) = 0;
  virtual void MissingField(std::string_view name, const ClassInfo& info);  // of a list without names
  virtual void ReadReference(const Node& node, const TypeInfo& type, void* field) = 0;  // Ref, Asset, Event
  virtual bool IsLeftOut(std::string_view) { return false; }  // what is no field, beside the outermost ones
  virtual void RecordRead(const ClassInfo&, const void*) {}   // with all its fields
  virtual bool ReadEntry(const Node& node, const TypeInfo& type, void* entry) {  // of a list; false: it goes
    ReadValue(node, type, entry);
    return true;
  }

  void Fault(const std::string& what) { Fault(PlaceText(), what); }
  void ReadValue(const Node& node, const TypeInfo& type, void* field);
  std::vector<JsonStep> Way() const;  // to the value that is read
  std::string PlaceText() const;      // the same in words
  const ClassInfo* Owner() const;     // of the field that is read

  // A step on the way to the value that is read: a key, or an index of a list.
  class Step {
   public:
    Step(JsonReader& reader, std::string_view key, const ClassInfo* owner = nullptr)
        : reader_(reader), outer_(reader.place_), step_{key}, owner_(owner) {
      reader.place_ = this;
    }
    Step(JsonReader& reader, std::size_t index)
        : reader_(reader), outer_(reader.place_), step_{{}, index}, owner_(nullptr) {
      reader.place_ = this;
    }
    Step(const Step&) = delete;
    ~Step() { reader_.place_ = outer_; }

   private:
    friend class JsonReader;
    JsonReader& reader_;
    const Step* outer_;
    JsonStep step_;
    const ClassInfo* owner_;  // whose field it is
  };

 private:
  void ReadField(const std::string& name, const Node& node, const ClassInfo& info, void* record);
  void ReadText(const Node& node, const ClassInfo& info, void* record);
  void ReadInOrder(const Node& node, const ClassInfo& info, void* record);
  void ReadEnum(const Node& node, const char* names, void* field);
  void ReadList(const Node& node, const TypeInfo& type, void* list);
  void ReadMap(const Node& node, const TypeInfo& type, void* map);
  void ReadOwned(const Node& node, const TypeInfo& type, void* pointer);
  template <class T>
  void ReadPlain(const Node& node, const char* wanted, void* field);
  template <class T>
  void ReadWhole(const Node& node, void* field);
  template <class T>
  void ReadFraction(const Node& node, void* field);
  const Step* place_ = nullptr;
};

// "damaged JSON: parse error at line 2, ..."
std::string FaultText(const Node::exception& error);

std::string Found(const Node& node);  // "found 12": the value in short, for messages

}  // namespace engine
