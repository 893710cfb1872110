// Reads all that people write below assets/ as strictly as the content build reads drawings, so that a slip
// is told before the game leaves something out. What a value must name, its own floor knows:
//
//   static const DataRule<SongFilter> songs([](const SongFilter& filter) { return filter.GetSong() ? "" :
//   "…"; });
#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/object.h"
#include "engine/objects/reflect.h"

namespace quorvel {

class DataRules {
 public:
  using Rule = std::function<std::string(const void* record)>;  // what is wrong; mostly nothing
  static void Add(ClassInfo& (*info)(), Rule rule);
  // "there is no pp; did you mean pip?"
  static std::string NoSuch(const std::string& name, const std::vector<std::string>& known);
  static std::string Fault(const ClassInfo& info, const void* record);
};

template <class T>
struct DataRule {
  explicit DataRule(std::string (*fault)(const T&)) {
    DataRules::Add(&T::Class, [fault](const void* record) { return fault(*static_cast<const T*>(record)); });
  }
};

// The same for what a template has made.
struct TemplateRule {
  explicit TemplateRule(std::string (*fault)(const Object& prototype));
};

// What a floor above finds by other ways than below assets/. Its faults are logged.
struct DataReader {
  explicit DataReader(void (*read)());
};
void CheckTemplate(const std::string& path);

// "shop/ShopData.json:12: coinPacks[2].price: …", a line for each fault.
std::vector<std::string> CheckData(const std::filesystem::path& folder);

}  // namespace quorvel
