// The road of challenges: songs to be sung on conditions. Whoever meets those of one stop may go on to all
// that follow it.
#pragma once
#include "achievements/achievement.h"
#include "achievements/song_filters.h"

namespace quorvel {

// A song, how it is sung, and what it takes. Its words are those of its filters.
struct ChallengeAchievement : BaseAchievement {
  SongFilter songFilter;
  Difficulty difficultMode = Difficulty::normal;
  std::vector<GameMode> gameModes;  // the player may choose among these; none: as usual

  std::string SongId() const;
  std::vector<GameMode> GameModes() const;
  std::string Description() const;

  bool check(const GameActivity& activity) override { return MeetsAll(activity); }  // collects nothing
  bool Show() const override { return true; }

  // ---- while it is sung, and after that ----
  bool IsFailed(const MatchRecorder& record) const;  // whatever comes now
  std::string GetResultText(const MatchRecorder& record) const;
  std::string GetLiveText(const MatchRecorder& record) const;       // the same, in one line
  std::string GetConditionText(const MatchRecorder& record) const;  // with a sign before each

  // ---- at a stop of the road. An ad leads past it, too ----
  bool IsPassed(Id challenge) const;
  bool IsPassedByAd(Id challenge) const;
  void MarkPassed(Id challenge) const;
  void MarkPassedByAd(Id challenge) const;

  FIELDS(ChallengeAchievement, BaseAchievement, songFilter, difficultMode, gameModes)

 protected:
  bool Accepts(const GameActivity& activity) const override;
  std::string ReplaceKeywords(std::string text) const override;
};
using ChallengeAchievementPtr = std::shared_ptr<ChallengeAchievement>;

// A stop of the road. Any one of its achievements opens what follows.
struct BaseChallenge : Record {
  virtual ~BaseChallenge() = default;
  static constexpr bool hasUnlistedFields = true;

  std::string id;  // stays as it is: players' files have it
  std::vector<ChallengeAchievementPtr> challengeAchievements;
  std::vector<std::shared_ptr<BaseChallenge>> nextChallenges;
  FIELDS(BaseChallenge, Record, id, challengeAchievements, nextChallenges)

  bool CanPlay = false;  // the one before it is behind the player: ChallengeRoadMap::Open finds out

  // Also books it. False: the song was won, but not on these conditions.
  virtual bool check(ChallengeAchievement& achievement, const GameActivity& activity) const;
  std::vector<std::shared_ptr<BaseChallenge>> NextChallenges() const;
  bool HasNextChallenge() const { return !NextChallenges().empty(); }
  bool IsGotOver() const;
  bool IsAnyPassed() const;
  bool Locked() const { return !CanPlay && !IsGotOver(); }
};
using ChallengePtr = std::shared_ptr<BaseChallenge>;

struct GeneralChallenge : BaseChallenge {
  FIELDS(GeneralChallenge, BaseChallenge)
};
// A place where nothing is sung yet.
struct EmptyChallenge : BaseChallenge {
  bool check(ChallengeAchievement&, const GameActivity&) const override { return false; }
  FIELDS(EmptyChallenge, BaseChallenge)
};

struct ChallengeRoadMap : Asset, Record {  // "achievements/ChallengeRoadMap"
  ChallengePtr start;
  void Open() const;  // finds out who can be played now
  FIELDS(ChallengeRoadMap, Record, start)
};

// What a song is about that is sung for the road.
struct ChallengeErrand : Errand {
  ChallengeErrand(ChallengePtr challenge, ChallengeAchievementPtr achievement)
      : PlayingChallenge(std::move(challenge)), PlayingChallengeAchievement(std::move(achievement)) {}
  const ChallengePtr PlayingChallenge;
  const ChallengeAchievementPtr PlayingChallengeAchievement;

  static std::shared_ptr<ChallengeErrand> Of(const Play& play) {  // none: it is not about one
    return std::dynamic_pointer_cast<ChallengeErrand>(play.errand);
  }
};

}  // namespace quorvel
