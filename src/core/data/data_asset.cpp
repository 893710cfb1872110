#include "core/data/data_asset.h"

#include <algorithm>

#include "engine/objects/log.h"
#include "engine/objects/near_word.h"

namespace quorvel {

static std::vector<const DataKind*>& Kinds() {
  static std::vector<const DataKind*> kinds;
  return kinds;
}

DataKind::DataKind(std::string where, ClassInfo& (*info)()) : where(std::move(where)), info(info) {
  Kinds().push_back(this);
}

// A file that is named counts more than its folder, and a folder more than those around it.
const DataKind* DataKind::Of(const std::string& path) {
  const DataKind* nearest = nullptr;
  for (const DataKind* kind : Kinds()) {
    const bool isHere = kind->IsList() ? path == kind->where : path.starts_with(kind->where);
    if (isHere && (!nearest || kind->where.size() > nearest->where.size())) nearest = kind;
  }
  return nearest;
}

bool ReadDataFile(const std::string& path, const ClassInfo& info, void* record) {
  const std::string file = path + ".json";
  const WrittenJson written{
      .tell = [&](int line,
                  const std::string& fault) { LogError(file + ":" + std::to_string(line) + ": " + fault); },
      .mayBeNewer = Assets::IsInBundle(path)};
  if (!Assets::Has(file)) {
    LogError("there is no file " + file);
    return false;
  }
  return written.Read(info, record, Assets::Read(file));
}

void ThrowUnknown(std::string_view name) {
  const std::string folder(name.substr(0, name.rfind('/')));
  std::vector<std::string> files = Assets::List(folder);
  for (auto& file : files) file = file.substr(0, file.find('.'));
  const std::vector<std::string_view> known(files.begin(), files.end());
  throw std::runtime_error("there is no " + std::string(name) + DidYouMean(name, known));
}

}  // namespace quorvel
