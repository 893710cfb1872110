// The functions that games ask: each with its path and the token that opens it.
#pragma once
#include "battles.h"
#include "boards.h"
#include "clock.h"
#include "content.h"
#include "http.h"
#include "matches.h"
#include "players.h"
#include "settings.h"

namespace backend {

class Functions {
 public:
  // Remembers in a folder what it is told. What it says of banners and events stands in the content.
  Functions(std::filesystem::path folder, const Content& content, const Settings& settings,
            const Clock& clock);

  std::optional<Reply> Answer(const Request& request) const;  // none: there is no such function

 private:
  struct Route {
    const char *method, *path;
    std::string Settings::*token;  // none: open to all
    Reply (Functions::*answer)(const Request&) const;
  };
  static const Route routes[];

  Reply Now(const Request&) const;
  Reply ReadBoard(const Request& request) const;
  Reply PostToBoard(const Request& request) const;
  Reply KeepAvatar(const Request& request) const;
  Reply ShowAvatar(const Request& request) const;
  Reply Backup(const Request& request) const;
  Reply Restore(const Request& request) const;
  Reply KeepFeedback(const Request& request) const;
  Reply FollowUs(const Request& request) const;
  Reply Subscribe(const Request& request) const;
  Reply Unsubscribe(const Request& request) const;
  Reply UserInformation(const Request& request) const;
  Reply Banners(const Request& request) const;
  Reply CountBanners(const Request& request) const;
  Reply SongEvents(const Request& request) const;
  Reply SongsOfEvents(const Request& request) const;
  Reply Country(const Request&) const;
  Reply Hosted(const Request& request) const;
  Reply Exchange(const Request& request) const;
  Reply CountSongs(const Request& request) const;

  std::string Asks(const Request& request) const;  // the player's id; empty: nobody knows who that is
  bool IsOver(const std::string& boardKey) const;
  bool HasParcel(const Request& request) const;

  const std::filesystem::path folder_;
  const Content& content_;
  const Settings& settings_;
  const Clock& clock_;
  const Boards boards_;
  const Battles battles_;
  mutable Matches matches_;
  mutable Players players_;
};

}  // namespace backend
