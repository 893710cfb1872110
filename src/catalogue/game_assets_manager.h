// The frames that players put round their pictures.
#pragma once
#include "content/icon.h"
#include "core/singleton.h"

namespace quorvel {

struct FrameDataMaster : Record {
  std::string id;
  Icon sprite;
  FIELDS(FrameDataMaster, Record, id, sprite)
};

struct ListFrameDataMaster : Asset, Record {
  static constexpr const char* DEFAULT_FRAME_ID = "default";
  std::vector<FrameDataMaster> listFrameDataMaster;

  const FrameDataMaster* GetFrame(const std::string& id) const;  // the default one for an id that is unknown

  FIELDS(ListFrameDataMaster, Record, listFrameDataMaster)
};

class GameAssetsManager : public Singleton<GameAssetsManager> {
 public:
  std::shared_ptr<ListFrameDataMaster> listFrameDataMaster;

  void OnCreated() override { LoadFrames(); }
  void LoadFrames();
  PicturePtr GetFrameSprite(const std::string& frameId) const;

  FIELDS(GameAssetsManager, Component, listFrameDataMaster)
};

}  // namespace quorvel
