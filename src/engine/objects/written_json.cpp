#include <utility>

#include "json.h"
#include "json_reader.h"
#include "near_word.h"
#include "template.h"

namespace engine {

namespace {

class WrittenReader : public JsonReader {
 public:
  WrittenReader(const WrittenJson& rules, std::string_view text) : rules_(rules), text_(text) {}
  bool isFaulty = false;  // what is being read

 private:
  void Fault(const std::string& place, const std::string& what) override {
    isFaulty = true;
    rules_.tell(LineOf(text_, Way()), place.empty() ? what : place + ": " + what);
  }
  void UnknownField(const std::string& name, const ClassInfo& info) override {
    if (rules_.mayBeNewer) return;
    std::vector<std::string_view> known;
    for (auto& field : info.Fields()) known.push_back(field.name);
    Step step(*this, name);
    JsonReader::Fault(std::string(info.name) + " has no such field" + DidYouMean(name, known));
  }

  // "@food/dishes/fish". All other references lead into a scene, which only templates know.
  void ReadReference(const Node& node, const TypeInfo& type, void* field) override {
    if (type.kind != Kind::Asset) return;
    const auto* name = node.get_ptr<const std::string*>();
    if (!name || !name->starts_with('@'))
      return JsonReader::Fault("an asset is written \"@folder/name\", " + Found(node));
    const auto asset =
        Templates::loadAsset ? Templates::loadAsset(name->substr(1), type.asset->target()) : nullptr;
    if (!asset || !type.asset->set(field, asset)) JsonReader::Fault("there is no asset " + *name);
  }

  // Of a record that is faulty anyway, nothing more is said.
  void RecordRead(const ClassInfo& info, const void* record) override {
    if (isFaulty) return;
    std::string fault = info.fault ? info.fault(record) : "";
    if (fault.empty() && rules_.doubt) fault = rules_.doubt(info, record);
    if (!fault.empty()) JsonReader::Fault(fault);
  }

  // A word in a list belongs to the record around it.
  bool ReadEntry(const Node& node, const TypeInfo& type, void* entry) override {
    const bool wasFaulty = std::exchange(isFaulty, false);
    ReadValue(node, type, entry);
    const bool goes = isFaulty && type.record && !(Owner() && Owner()->isWhole);
    isFaulty = wasFaulty || (isFaulty && !goes);
    return !goes;
  }

  const WrittenJson& rules_;
  std::string_view text_;
};

}  // namespace

bool WrittenJson::Read(const ClassInfo& info, void* record, std::string_view text) const {
  try {
    const Node node = ParseJson(text);
    WrittenReader reader(*this, text);
    reader.ReadFields(node, info, record);
    return !reader.isFaulty;
  } catch (const DamagedJson& damage) {
    tell(LineAt(text, damage.at), damage.what());
  } catch (const std::exception& error) {
    tell(1, error.what());
  }
  return false;
}

}  // namespace engine
