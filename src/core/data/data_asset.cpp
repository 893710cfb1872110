/*
 * Knows which kinds of data files there are, and reads one file into a record. Kinds put
 * themselves on a shared list when they are constructed, and Of finds the one that fits a path
 * best. Faults met while reading are logged with file and line.
 */
#include "core/data/data_asset.h"

#include <algorithm>

#include "engine/assets/near_asset.h"
#include "engine/objects/log.h"

namespace quorvel {

static std::vector<const DataKind*>& Kinds() {
  // Made at the first call, because kinds may be static objects of several source files, whose
  // order of construction is not fixed.
  static std::vector<const DataKind*> kinds;
  return kinds;
}

DataKind::DataKind(std::string where, ClassInfo& (*info)()) : where(std::move(where)), info(info) {
  // The list keeps the bare pointer and never drops it, so a kind has to live as long as anyone
  // calls Of.
  Kinds().push_back(this);
}

// A file that is named counts more than its folder, and a folder more than those around it.
const DataKind* DataKind::Of(const std::string& path) {
  const DataKind* nearest = nullptr;
  for (const DataKind* kind : Kinds()) {
    const bool isHere = kind->IsList() ? path == kind->where : path.starts_with(kind->where);
    // The longest match wins: for "guns/guns" a list of that name beats the folder "guns/".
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

std::string NoSuchAsset(const std::string& name) { return "there is no " + name + engine::NearAsset(name); }

}  // namespace quorvel
