// Whom the player tries out.
#pragma once
#include "catalogue/play.h"
#include "stage/character_config.h"

namespace quorvel {

class Character;

struct SingerOnTest : Errand {
  explicit SingerOnTest(std::string id) : characterID(std::move(id)) {}
  std::string characterID;
};

int CoinsOfTest(const Play& play, bool isWin);

// On the stage of all tests, in the middle of the light.
void StandAlone(Character& singer, Object& stage);
Ref<Object> AboveSinger(Ref<Object> judgement);  // there it hides no face

const CharacterConfig& WholeCast();
Object& TemplateOf(const CharacterData& singer);
const CharacterData& SingerOf(const Play& play);  // the first one of the cast, if the play names none

}  // namespace quorvel
