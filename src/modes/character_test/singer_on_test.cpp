/*
 * Holds what the singer tests share. SingerOf finds the singer whom a play names, TemplateOf gives
 * the prefab to copy, and StandAlone places the copy on the stage; CoinsOfTest works out the pay.
 */
#include "modes/character_test/singer_on_test.h"

#include <algorithm>

#include "core/values/game_config.h"
#include "core/values/reward_amount.h"
#include "engine/assets/assets.h"
#include "engine/objects/log.h"
#include "engine/objects/template.h"
#include "play/song_view.h"
#include "stage/character.h"

namespace quorvel {

int CoinsOfTest(const Play& play, bool isWin) {
  if (!isWin || !play.song) return 0;
  const int usual = GameConfig.NUM_COIN_BONUS_EACH_SONG_CHARACTER_TEST;
  // The song's own bonus for this difficulty comes first, the usual amount only where it has none.
  const int coins = play.song->GetCoinBonus(play.difficulty).value_or(usual);
  return RewardAmount(float(coins), GameConfig.REWARD_COIN_BOOST_RATIO);
}

void StandAlone(Character& singer, Object& stage) {
  Object& place = singer.Owner();
  const float larger = 1.25f;
  place.SetParent(&stage);
  // After SetParent, so that the singer is part of the stage when the layer is set.
  SongView::SetLayerRecursively(stage, SongView::mapLayer, {});
  singer.ResetScale(false);
  // Multiplies the scale that ResetScale leaves, so the two must stay in this order.
  place.scale = place.scale * larger;
  place.position = {0, -0.28f};
  place.SetActive(true);
}

Ref<Object> AboveSinger(Ref<Object> judgement) {
  if (judgement) judgement->position.y = 3.2f;
  return judgement;
}

const CharacterConfig& WholeCast() {
  return *Templates::Load("characters/CharacterConfig").Get<CharacterConfig>();
}

Object& TemplateOf(const CharacterData& singer) {
  const std::string usual = "characters/default-bf";
  // A missing prefab is logged and replaced by the usual singer, so callers get no sign of it.
  if (Assets::Has(singer.characterPrefab + ".json")) return Templates::Load(singer.characterPrefab);
  LogError("There is no singer " + singer.characterID + "; the usual one sings");
  return Templates::Load(usual);
}

const CharacterData& SingerOf(const Play& play) {
  const auto& cast = WholeCast().characterData;
  const auto* wanted = dynamic_cast<const SingerOnTest*>(play.errand.get());
  const auto found =
      wanted ? std::ranges::find(cast, wanted->characterID, &CharacterData::characterID) : cast.end();
  // Also reached when the errand is of another kind or its id is not in the cast. The cast must
  // not be empty.
  return found == cast.end() ? cast.front() : *found;
}

}  // namespace quorvel
