#include "modes/tiles_hop/star_list.h"

#include <filesystem>

#include "core/data/data_asset.h"
#include "core/values/kept_values.h"

namespace quorvel::TilesHop {

REGISTER(SongHolder)
REGISTER(SongManager)

static const Assets::Loader songs(typeid(SongTilesHop), [](const std::string& path) {
  const auto song = std::static_pointer_cast<SongTilesHop>(ReadDataAsset<SongTilesHop>(path));
  song->name = std::filesystem::path(path).filename();
  return std::static_pointer_cast<Asset>(song);
});

void SongTilesHop::LoadStars() { stars = Kept<int>(name + "Stars"); }

void SongHolder::SetSong(const SongTilesHopPtr& of) {
  song = of;
  UpdateInfo();
}

void SongHolder::UpdateInfo() {
  if (!song) return;
  song->LoadStars();
  songName->SetText(song->name);
  for (std::size_t i = 0; i < stars.size(); ++i)
    stars[i]->color = int(i) < song->stars ? activeStars : inactiveStars;
}

void SongManager::Started() {
  for (std::filesystem::path file : Assets::List("Songs"))
    if (const auto song = Assets::Load<SongTilesHop>(file.replace_extension()))
      Object::Copy(*songHolderPrefab, contentHolder.Get()).Get<SongHolder>()->SetSong(song);
}

}  // namespace quorvel::TilesHop
