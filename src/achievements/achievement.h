// Something that players can be proud of, as designers write it down: what it takes, what it says and what it
// gives. Each is collected once.
#pragma once
#include "achievements/achievement_filter.h"
#include "content/reward_data.h"
#include "content/reward_type.h"

namespace quorvel {

struct BaseAchievement : Record {
  static constexpr bool isWhole = true;  // without one of its filters it would be easier
  virtual ~BaseAchievement() = default;

  std::string id;  // stays as it is: players' files have it
  quorvel::Icon icon;
  std::vector<RewardData> rewards;
  bool usedSongOrWeekSprite = false;  // shows whom one sings against, too
  std::string title, content;         // "Beat ~singer~", in words of its filters
  std::vector<std::string> contents;  // one for each language; empty: the table of texts has them
  AchievementFilters filters;         // all of them

  virtual bool check(const GameActivity& activity) = 0;  // true: this has done it
  virtual bool Show() const = 0;                         // whether lists have it

  bool Collected() const;
  AchievementProgress Progress() const;

  // ---- as players see it, in their language ----
  std::string Title() const;
  std::string Content() const;
  bool UseAvatarAchievementFilter() const { return bool(SecondaryIcon()); }
  quorvel::Icon SecondaryIcon() const;

  FIELDS(BaseAchievement, Record, id, icon, rewards, usedSongOrWeekSprite, title, content, contents, filters)

 protected:
  virtual bool Accepts(const GameActivity& activity) const = 0;
  virtual std::string ReplaceKeywords(std::string text) const;
  // Asks every filter, also behind one that fails: those that count see everything.
  bool MeetsAll(const GameActivity& activity);
  bool Collect(const GameActivity& activity);
};
using AchievementPtr = std::shared_ptr<BaseAchievement>;
using Achievements = std::vector<AchievementPtr>;

// For songs that were won, and for what stages tell. The lessons count as no song.
struct GeneralAchievement : BaseAchievement {
  bool show = true;
  bool check(const GameActivity& activity) override { return Collect(activity); }
  bool Show() const override { return show; }
  FIELDS(GeneralAchievement, BaseAchievement, show)

 protected:
  bool Accepts(const GameActivity& activity) const override;
};

// A surprise: nobody sees it before it is there.
struct HiddenAchievement : BaseAchievement {
  bool check(const GameActivity& activity) override { return Collect(activity); }
  bool Show() const override { return Collected(); }
  FIELDS(HiddenAchievement, BaseAchievement)

 protected:
  bool Accepts(const GameActivity& activity) const override;
};

// For losing, which can be done with style.
struct LostGameAchievement : BaseAchievement {
  bool show = true;
  bool check(const GameActivity& activity) override { return Collect(activity); }
  bool Show() const override { return show; }
  FIELDS(LostGameAchievement, BaseAchievement, show)

 protected:
  bool Accepts(const GameActivity& activity) const override;
};

struct AchievementCollection : Asset, Record {  // "achievements/AchievementCollection"
  Achievements allAchievements;

  // Behind those that tell of a new way to play. What belongs to a week that the catalogue lacks is left out.
  Achievements AllAchievements() const;
  Achievements UncollectedAchievements() const;
  Achievements CheckActivity(
      const GameActivity& activity) const;  // those that it has completed, now collected

  FIELDS(AchievementCollection, Record, allAchievements)
};

}  // namespace quorvel
