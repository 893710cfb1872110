// The page of a player, over whichever screen names one.
//
//   PlayerStatisticsCanvasManager::Open(player.playerId, player.name, player.frameId, player.avatarId);
#pragma once
#include "online/features/player_frame_border_ui.h"
#include "online/features/player_statistics_data.h"
#include "online/features/update_player_avatar.h"
#include "selection/looks/look_preview.h"

namespace engine {
class Label;
}

namespace quorvel {

// Who it is, what they have sung, and with whom: their favourite singers dance there.
class PlayerStatisticsUI : public Component {
 public:
  // As boards name the player; no id: the one of this device.
  void Open(const std::string& playerId, const std::string& name, const std::string& frameId,
            const std::string& avatarId);
  void Open(const std::string& playerId, const std::string& name, const std::string& frameId,
            const PicturePtr& avatar);

 private:
  void ShowPlayer(const std::string& playerId, const std::string& name, const std::string& frameId);
  void Enabled() override;
  void ResetDisplay();
  void ShowFact(Label& fact, const std::string& text);  // empty: nobody has counted it, and its row is gone
  Routine LoadPlayerInfo(std::string playerId);
  void ShowStatistics(const PlayerStatisticsData& data);
  static void ShowFavoriteCharacter(LookPreview& holder, Look kind, const std::string& id);
  Routine Greet(Ref<LookPreview> holder);

  Ref<Object> facts;
  Ref<Label> playerNameTxt, totalPPTxt, maxPPOfSongTxt, favoriteSongTxt;
  Ref<Image> playerAvatarImg;
  Ref<PlayerFrameBorderUI> playerFrameBorderUI;
  Ref<LookPreview> favoriteBF, favoriteGF;
  Ref<UpdatePlayerAvatar> updateAvatar;  // on one's own page
  Ref<Object> loading;                   // while a server is asked

  FIELDS(PlayerStatisticsUI, Component, facts, playerNameTxt, totalPPTxt, maxPPOfSongTxt, favoriteSongTxt,
         playerAvatarImg, playerFrameBorderUI, favoriteBF, favoriteGF, updateAvatar, loading)
};

struct PlayerStatisticsCanvasManager {
  static void Open(const std::string& playerId, const std::string& userName, const std::string& frameId,
                   const std::string& avatarId);
  static void Open(const std::string& playerId, const std::string& userName, const std::string& frameId,
                   const PicturePtr& avatar);  // which is there already
};

}  // namespace quorvel
