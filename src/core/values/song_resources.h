// Whom and what a shared song brings along: the singers and the stage, as servers and players' files name
// them.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

struct BaseSongResource : Record {
  std::string assetId;  // in its bundle; empty: what everybody has
  std::string avatarUrl, name, assetBundleUrl;

  virtual ~BaseSongResource() = default;
  virtual const std::string& Id() const { return assetId; }
  virtual std::string AssetId() const { return assetId; }

  FIELDS(BaseSongResource, Record, assetId, avatarUrl, name, assetBundleUrl)
};

struct SongCharacter : BaseSongResource {
  std::string characterId;
  const std::string& Id() const override { return characterId; }
  std::string AssetId() const override { return assetId.empty() ? "default-bf" : assetId; }

  // A song that brings no singer of its own is sung by whomever the player has chosen.
  static SongCharacter Default();
  bool IsDefault() const { return characterId.empty(); }

  FIELDS(SongCharacter, BaseSongResource, characterId)
};

inline SongCharacter SongCharacter::Default() {
  SongCharacter character;
  character.name = "Default character";
  return character;
}

struct SongOpponent : BaseSongResource {
  std::string opponentId;
  const std::string& Id() const override { return opponentId; }
  std::string AssetId() const override { return assetId.empty() ? "default-op" : assetId; }

  FIELDS(SongOpponent, BaseSongResource, opponentId)
};

struct SongGirlfriend : BaseSongResource {
  std::string girlFriendId;
  const std::string& Id() const override { return girlFriendId; }
  std::string AssetId() const override { return assetId.empty() ? "default-gf" : assetId; }

  FIELDS(SongGirlfriend, BaseSongResource, girlFriendId)
};

struct SongStage : BaseSongResource {
  std::string stageId;
  const std::string& Id() const override { return stageId; }
  std::string AssetId() const override { return assetId.empty() ? "default-map" : assetId; }

  FIELDS(SongStage, BaseSongResource, stageId)
};

}  // namespace quorvel
