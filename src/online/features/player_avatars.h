// The pictures that players can show of themselves: the faces of all singers, and pictures of their own.
#pragma once
#include <filesystem>
#include <optional>

#include "content/custom_object_resource.h"
#include "economy/wallet.h"

namespace quorvel {

struct PlayerAvatarData {
  std::string id;  // of its picture
  UnlockType unlockType = UnlockType::BY_ADS;
  int price = 0;  // coins or gems

  void SetUnlockType(UnlockType type);
  bool IsUnlocked() const;
  bool IsSelected() const;
  Money Price() const;
};

struct PlayerAvatars {
  static constexpr int inRow = 4;  // on every screen, since its row says what a face costs
  static std::vector<PlayerAvatarData> All();
  // Those who sing in songs, weeks or collections of such a name. No text: all.
  static std::vector<PlayerAvatarData> Find(const std::string& text);

  // Those that this player has: opened faces, and pictures of their own, the newest first.
  static std::vector<std::string> Owned();
  static std::string First();  // that everybody has
  static std::string Current();

  // Battles tell foes its place among all faces. None: it is a picture of the player's own.
  static std::optional<int> Number();

  static void Unlock(const PlayerAvatarData& avatar);
  static void Use(const std::string& id);
  static inline Event<> changed;  // the player has another one, or another frame round it

  // A picture of this device is cut to a square and handed to a server, from which others have it. The answer
  // tells the player why that failed, and the picture stays as it was; empty: it is done.
  static Answer<std::string> Upload(std::filesystem::path picture);
};

}  // namespace quorvel
