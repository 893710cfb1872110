// What a singer can do for whoever plays with it. Designers write each skill down in a file of its own, which
// singers name: "skills": ["@skills/heal"].
#pragma once
#include <optional>

#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

ENUM(SkillType, AutoPlaySkill, HealingSkill, IncreaseCoinSkill)

struct Skill : Asset, Record {
  SkillType type{};
  std::string skillName;  // empty: the usual one of its type
  std::string icon;       // a picture, loaded when something shows it
  int refillTimeInSeconds = 30;
  int autoPlayInSeconds = 5;
  int refillRate = 50;  // of the whole health, in percent
  int xTimes = 2;       // as many coins at the end of a song

  // ---- as players read it, in their language ----
  std::string Name() const;
  std::string Information() const;
  std::string ExtraInfo() const;  // "x2" on its picture; mostly empty

  bool IsActive() const { return type != SkillType::IncreaseCoinSkill; }  // others work by themselves
  int EffectionDuration() const;                                          // in seconds; -1: at once

  static std::optional<Skill> FromText(std::string_view name);

  FIELDS(Skill, Record, type, skillName, icon, refillTimeInSeconds, autoPlayInSeconds, refillRate, xTimes)
};

}  // namespace quorvel
