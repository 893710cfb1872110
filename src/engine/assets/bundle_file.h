// One file that holds many: a song with its stage, its charts, its music and its pictures. The game brings
// its own songs along like this, and servers hand out others. assets/FORMATS.md describes every byte.
#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class BundleFile {
 public:
  struct Entry {
    std::string name;  // "Level/tilt_Inst.ogg"
    std::string_view content;
  };

  // Both check it all. They throw a runtime_error that tells a player what is wrong with the file.
  static std::shared_ptr<const BundleFile> Open(const std::filesystem::path& path);
  explicit BundleFile(std::string bytes);
  BundleFile(const BundleFile&) = delete;
  static bool IsMeant(std::string_view bytes);  // they are one, though perhaps damaged

  std::string_view Bytes() const { return bytes_; }
  const std::string& Name() const { return name_; }  // whose files these are: "tilt"
  const std::vector<Entry>& Entries() const { return entries_; }
  const Entry* Find(std::string_view name) const;  // none: it holds no such file
  bool Holds(const std::string& asset) const;      // "Level/tilt_Inst", whatever kind of file that is
  // "characters/zed" of "characters/zed.json" and "characters/zed.rig.json": several files may make one
  // asset. "characters/zed.icon.png" is another one.
  static std::string AssetOf(const std::filesystem::path& file);

  // The bytes of a bundle. Throws when a name is not allowed, or is there twice.
  static std::string Pack(const std::string& name, std::vector<Entry> entries);
  static void Seal(std::string& bytes);  // writes the size and the checksum of what follows the head

 private:
  const std::string bytes_;
  std::string name_;
  std::vector<Entry> entries_;  // by name
};

}  // namespace engine
