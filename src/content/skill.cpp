/*
 * Turns a skill record into the texts that players read, and loads such records by name. The type
 * picks the wording and which number fields go into it; the texts are built anew at each call.
 */
#include "content/skill.h"

#include "core/data/data_asset.h"
#include "core/texts/text_translator.h"

namespace quorvel {

// Brings in the loader for Skill, so it has to exist before FromText loads anything.
static const DataFiles<Skill> skills("skills/");

// Throws when there is no such file; the leading "@" may be left out.
std::optional<Skill> Skill::FromText(std::string_view name) { return NamedAsset<Skill>(name); }

std::string Skill::Name() const {
  if (!skillName.empty()) return Translated(skillName);
  switch (type) {
    case SkillType::AutoPlaySkill: return Translated("Auto Play");
    case SkillType::HealingSkill: return Translated("Healing");
    default: return Translated("Coin bonus");
  }
}

std::string Skill::Information() const {
  switch (type) {
    case SkillType::AutoPlaySkill:
      return Translated("Auto play game in {0} seconds. Refill in {1} seconds.", autoPlayInSeconds,
                        refillTimeInSeconds);
    case SkillType::HealingSkill:
      return Translated("Restore {0}% HP. Refill in {1} seconds.", refillRate, refillTimeInSeconds);
    default: return Translated("Earn x{0} more coins at the end of the game.", xTimes);
  }
}

std::string Skill::ExtraInfo() const {
  return type == SkillType::IncreaseCoinSkill ? "x" + std::to_string(xTimes) : "";
}

int Skill::EffectionDuration() const { return type == SkillType::AutoPlaySkill ? autoPlayInSeconds : -1; }

}  // namespace quorvel
