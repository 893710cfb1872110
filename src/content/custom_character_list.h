// Singers of animated pictures: those that the player has made, and those of others that a server hands out.
// They stand among the looks like all other singers.
#pragma once
#include "content/character_gif_data.h"
#include "content/custom_object_resource.h"
#include "engine/draw/picture.h"

namespace quorvel {

// What the template "characters/gif" has: whoever sings as a description says.
class GifCharacter {
 public:
  virtual ~GifCharacter() = default;
  CharacterGifData characterData;
};

struct CustomCharacterList {
  static constexpr const char* folder = "characters/gif";  // of looks that are such a singer

  // ---- the player's own, the newest first ----
  static void AddNewCharacter(const std::string& id);
  static void RemoveCharacter(const std::string& id);  // its file stays
  static std::vector<CharacterGifData> LoadCharacterList();
  static inline Event<const std::string&> changed;

  // ---- of others ----
  static Routine DownloadCustomCharacterCor();  // without a connection, the last list counts

  // ---- as looks ----
  static std::vector<CharacterResource> OwnLooks();
  static std::vector<CharacterResource> LooksOfOthers();
  static std::optional<CharacterResource> Find(const std::string& id);
  static std::optional<CharacterGifData> GetCharacterGifData(const std::string& id);
  static Ref<Object> TemplateOf(const std::string& id);  // none: there is no such singer
};

}  // namespace quorvel
