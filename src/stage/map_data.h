// The stage of a song: who sings there, the song's music and charts, and how hard it is. Every song brings
// one as a template, "maps/salt-and-sparks".
#pragma once
#include "charts/chart_stage.h"
#include "charts/map_tuning.h"
#include "charts/note.h"
#include "engine/media/clip.h"
#include "engine/motion/animator.h"
#include "engine/motion/video_player.h"
#include "stage/food.h"
#include "stage/sub_character.h"

namespace quorvel {

using Characters = std::vector<Ref<Character>>;

class MapData : public Component, public ChartStage {
 public:
  // ---- singers ----
  Ref<Character> myPlayer, opPlayer, girlFriendPlayer;  // the main one of each role
  Characters myPlayers, opPlayers, girlFriendPlayers;   // all of each role
  // The one of each role that sang last.
  Ref<Character> activeMyPlayer, activeOpPlayer, activeGirlFriendPlayer;
  bool isAllowChangeCharacter = true;  // the player's chosen singers come here, too
  bool hasCharacterShadow = true;
  bool isUseGfSection = false;  // the companion sings sections of her own

  Ref<Character> CurrentMyPlayer() const { return activeMyPlayer ? activeMyPlayer : myPlayer; }
  Ref<Character> CurrentOpPlayer() const { return activeOpPlayer ? activeOpPlayer : opPlayer; }
  Ref<Character> CurrentGirlFriendPlayer() const {
    return activeGirlFriendPlayer ? activeGirlFriendPlayer : girlFriendPlayer;
  }

  // Those on the stage who carry the tag, else the main one.
  Characters GetMyPlayer(const std::string& tag) const { return WithTag(myPlayers, myPlayer, tag); }
  Characters GetOpPlayer(const std::string& tag) const { return WithTag(opPlayers, opPlayer, tag); }
  Characters GetGirlFriendPlayer(const std::string& tag) const {
    return WithTag(girlFriendPlayers, girlFriendPlayer, tag);
  }
  Characters GetPlayer(const std::string& tag) const;   // of all roles
  Characters GetPlayers(const BoxBaseData& note);       // who sings it; the first is now the active one
  Characters GetSubPlayers(const Characters& singers);  // the shadows of those who have one
  std::map<std::string, Ref<SubCharacter>> subCharactersHash;  // by the name of the singer's object

  // ---- other singers ----
  // Where those of one role are kept.
  struct Role {
    Ref<Character> MapData::*main, MapData::*active;
    Characters MapData::*all;
  };
  static const Role& Of(CharacterRole role);

  // The two change places and look at each other again. `scaled`: each becomes as large as its kind is there.
  static void SwapCharacter(Character& one, Character& other, bool scaled);
  void SwapCharacter();  // the sides of the stage change roles
  // `source` takes the part of `target`. If both are drawn as one figure, `target` takes over its looks and
  // stays, and with it whatever the stage plans for it.
  void ChangeCharacterInfo(Character& target, Character& source, CharacterRole role);
  static bool IsValidCharacterFormat(const Character& singer);
  // During a song: one who stands there already is the main singer from now on.
  void ChangeMyPlayerInMap(Ref<Object> object) { ChangeInMap(CharacterRole::Boyfriend, object); }
  void ChangeOpPlayerInMap(Ref<Object> object) { ChangeInMap(CharacterRole::Opponent, object); }
  void ChangeGirlfriendInMap(Ref<Object> object) { ChangeInMap(CharacterRole::Girlfriend, object); }
  void ChangeInMap(CharacterRole role, const Ref<Object>& object);
  Event<> singersChanged;
  // Charts name the player and the opponent as they were written, also when the two have changed sides.
  CharacterRole Now(CharacterRole written) const;

  // ---- the song ----
  ClipPtr backgroundMusicStart, backgroundMusicEnd;  // before and after it
  ClipPtr musicInst, musicVoice;
  std::vector<TextPtr> noteDatas;  // its charts: easy, normal, hard, hell
  TextPtr voiceData;               // what the stage's own voices sing
  float voiceBpmDeltaBefore = -1, voiceBpmDeltaAfter = -1, voiceBpmMaxTime = 2;
  Ref<NoteMappingData> noteMappingData;
  int bpm = 100;
  float lastChorus = 0;  // begins at this second: the greatest light of the stage waits for it

  const std::vector<TextPtr>& NoteDatas() const override { return noteDatas; }
  Ref<NoteMappingData> NoteMapping() const override { return noteMappingData; }
  float VoiceBpmBefore() const override;
  float VoiceBpmAfter() const override;
  float DataOffsetTime() const { return noteMappingData ? noteMappingData->dataOffsetTime : 0; }
  bool HasHellDifficulty() const { return noteDatas.size() > 3; }
  bool HasVoicePlayer() const;
  bool HasBothVoicePlayer() const;

  // ---- a video as the song ----
  Ref<VideoPlayer> videoPlayer;
  Vec3 videoPlayerDefaultPosition;
  bool isYoutubeVideoOnly = false;
  std::string youtubeUrl;
  int startYoutubeTime = 0, endYoutubeTime = 0;  // the part of it to play, in seconds
  static constexpr Vec3 outOfSight{999, 999, 999};
  void MoveVideoPlayerOutOfSight();  // while a story is told
  void ResetVideoPlayerPositionToDefault();

  // ---- how hard it is ----
  float enemyDamage = 0;               // what the opponent's notes take from the player
  int minHPRemainWhenEnemyDamage = 0;  // and always leave
  int hpReduceWhenPressWrong = 1;      // unless the tuning says more
  int maxHealth = 0;
  MapDataConfig mapDataConfig;
  MapDataConfigV2 mapDataConfigV2;

  // ---- looks of its own, as templates ----
  Ref<Object> tapArea, perfectArea, shortNote, longNote, tapEffect;
  Ref<Object> textScoreBonusEffect, comboTextEachTurnEffect;
  Ref<Object> introAsset;  // the countdown
  Ref<Object> healthBarCustom, timeBarCustom;
  bool isShowOpNote = true;
  float cameraWidth = -1;
  float CameraWidth() const;

  Food food;  // that it leaves on a plate of a food run; without a picture, one that suits the opponent

  // ---- what happens around the song ----
  std::vector<Ref<Object>> listStartAnimation, listEndAnimation, listLoseAnimation;
  std::vector<Ref<Object>> listTick;  // they dance to the beat
  Ref<Animator> animCustomGameOver;
  void DisableAllInGameTextAnimation();  // hides lyrics and the like

  FIELDS(MapData, Component, myPlayer, opPlayer, girlFriendPlayer, myPlayers, opPlayers, girlFriendPlayers,
         textScoreBonusEffect, comboTextEachTurnEffect, introAsset, listStartAnimation, listEndAnimation,
         listLoseAnimation, listTick, tapArea, perfectArea, shortNote, longNote, tapEffect,
         backgroundMusicStart, backgroundMusicEnd, musicInst, musicVoice, noteDatas, voiceData,
         voiceBpmDeltaBefore, voiceBpmDeltaAfter, voiceBpmMaxTime, noteMappingData, videoPlayer,
         isYoutubeVideoOnly, enemyDamage, minHPRemainWhenEnemyDamage, hpReduceWhenPressWrong, maxHealth,
         isAllowChangeCharacter, hasCharacterShadow, animCustomGameOver, healthBarCustom, timeBarCustom,
         mapDataConfig, mapDataConfigV2, isShowOpNote, isUseGfSection, videoPlayerDefaultPosition,
         cameraWidth, youtubeUrl, startYoutubeTime, endYoutubeTime, bpm, lastChorus, food)

 private:
  void StandOnGround(Character& companion);
  void TurnFacesTo(const Character& singer);
  void Created() override;
  void Started() override;
  bool isSwapped_ = false;

  static Characters WithTag(const Characters& all, Ref<Character> main, const std::string& tag);
  Ref<Character> ShadowOf(const Character& singer);
};

}  // namespace quorvel
