#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "json.h"
#include "json_reader.h"
#include "near_word.h"
#include "template.h"
#include "unique_name.h"

namespace engine {

namespace {

auto& UniqueNames() {
  static std::vector<std::pair<ClassInfo& (*)(), std::string_view>> names;
  return names;
}

// Empty for what a list may hold twice.
std::string NameOf(const TypeInfo& type, const void* entry) {
  const bool isOwned = type.kind == Kind::Owned;
  if (!isOwned && type.kind != Kind::Record) return "";
  const void* record = isOwned ? type.owned->get(entry) : entry;
  if (!record) return "";
  const ClassInfo& info = isOwned ? ClassInfo::Of(type.owned->type(entry)) : type.record();
  for (auto& [of, field] : UniqueNames())
    if (info.Is(of())) return *static_cast<const std::string*>(info.FindField(field)->In(record));
  return "";
}

class WrittenReader : public JsonReader {
 public:
  WrittenReader(const WrittenJson& rules, std::string_view text) : rules_(rules), text_(text) {}
  bool isFaulty = false;  // what is being read
  bool hasGap = false;    // something that is in it was left out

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

  // Of a record that is faulty anyway, or not whole, nothing more is said.
  void RecordRead(const ClassInfo& info, const void* record) override {
    if (isFaulty || hasGap) return;
    std::string fault = info.fault ? info.fault(record) : "";
    if (fault.empty() && rules_.doubt) fault = rules_.doubt(info, record);
    if (fault.empty()) return;
    // "price: -3 is less than nothing", "days[2]: day 3 is missing"
    const std::string place = fault.substr(0, fault.find(": ")), field = place.substr(0, place.find('['));
    if (!info.FindField(field)) return JsonReader::Fault(fault);
    Step step(*this, field);
    std::optional<Step> entry;
    if (place != field) entry.emplace(*this, std::stoul(place.substr(field.size() + 1)));
    JsonReader::Fault(fault.substr(place.size() + 2));
  }

  // A word in a list belongs to the record around it.
  bool ReadEntry(const Node& node, const TypeInfo& type, void* entry) override {
    const bool wasFaulty = std::exchange(isFaulty, false), hadGap = std::exchange(hasGap, false);
    ReadValue(node, type, entry);
    if (!isFaulty) CheckIsAlone(type, entry);
    const bool goes = isFaulty && type.record && !(Owner() && Owner()->isWhole);
    isFaulty = wasFaulty || (isFaulty && !goes);
    hasGap = hadGap || goes;
    return !goes;
  }

  void CheckIsAlone(const TypeInfo& type, const void* entry) {
    const std::string name = NameOf(type, entry);
    if (name.empty()) return;
    const std::string place = PlaceText(), list = place.substr(0, place.rfind('['));
    const auto [first, isNew] = lines_.try_emplace({list, name}, LineOf(text_, Way()));
    if (!isNew) JsonReader::Fault(name + " is there already, in line " + std::to_string(first->second));
  }

  const WrittenJson& rules_;
  std::string_view text_;
  std::map<std::pair<std::string, std::string>, int> lines_;  // of what has a name, by list and name
};

}  // namespace

UniqueName::UniqueName(ClassInfo& (*info)(), std::string_view field) {
  UniqueNames().emplace_back(info, field);
}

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
