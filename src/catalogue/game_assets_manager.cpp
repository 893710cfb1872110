/*
 * Loads the list of frames once and looks up the picture for a frame's id.
 */
#include "catalogue/game_assets_manager.h"

#include <algorithm>

#include "core/data/data_asset.h"

namespace quorvel {

REGISTER(GameAssetsManager)
static const DataFiles<ListFrameDataMaster> frames("framesdata/ListFrameDataMaster");

const FrameDataMaster* ListFrameDataMaster::GetFrame(const std::string& id) const {
  // The default is tried only after the wanted id, and null is left for a list that has neither.
  // The pointer leads into the list, so it holds only while the list stays unchanged.
  for (const std::string& wanted : {id, std::string(DEFAULT_FRAME_ID)}) {
    auto found = std::ranges::find(listFrameDataMaster, wanted, &FrameDataMaster::id);
    if (found != listFrameDataMaster.end()) return &*found;
  }
  return nullptr;
}

void GameAssetsManager::LoadFrames() {
  if (!listFrameDataMaster)
    listFrameDataMaster = Assets::Load<ListFrameDataMaster>("framesdata/ListFrameDataMaster");
}

PicturePtr GameAssetsManager::GetFrameSprite(const std::string& frameId) const {
  auto* frame = listFrameDataMaster ? listFrameDataMaster->GetFrame(frameId) : nullptr;
  return frame ? frame->sprite.Picture() : nullptr;
}

}  // namespace quorvel
