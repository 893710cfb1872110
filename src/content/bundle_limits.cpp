#include "content/bundle_limits.h"

namespace quorvel {

TemplateLimits BundleLimits() {
  TemplateLimits limits;
  // clang-format off
  limits.components = {
      // what is seen and heard
      "AudioSource", "Canvas", "Figure", "Group", "Image", "Label", "Particles", "RectTransform", "Sprite", "VideoPlayer",
      // what moves it
      "Animator", "ImageAnimate", "MovingLoop", "MovingLopUI", "OpacityLoop", "RotationLoop", "TweenPlayer",
      "AnimationController", "CameraShake", "ECCameraShake", "ECCameraShakeCaller", "ECCameraShakeProjectile",
      "SceneObjectAnimation", "ShakeRandom", "ShowAnimation", "ShowAnimationTranform",
      // the stage of a song
      "AllModLoader", "Character", "EchoFX", "MapData", "Scenery", "SetFullScreenEffect", "SubCharacter",
      "AudioProcessor", "AutoSetMainCamera", "AutoSetSortingOrderLayer", "ChangeMaterialColor", "ColorFromVideo",
      "ECdestroyMe", "ParallaxBackground", "PlayOnEnable", "RadomParticles", "RandomEnable", "RandomEnableSprite",
      "SkeletalCharacter", "SpectrumEffects", "TextAnimation", "WorldObjectPositionController",
      // a film as its song, or beside it
      "VideoPlayerListener", "YoutubeVideoPlayer",
      // what it does, and when
      "AnimationClipTrigger", "AnimationTick", "AnimationTool", "AnimationTrigger", "BeatTrigger", "ColliderDetector",
      "Collider", "DifficultyTrigger", "GameCounter", "LogicTrigger", "ObjectEnableByGameModeCondition",
      "ObjectEnableByPlayerPref", "ObjectEnableManager", "PlayerHealth2", "PlaySoundOnDisable", "PlaySoundTrigger",
      "QualityTrigger", "TimeLevelLoadTriggerManager",
      // what follows the player's hands
      "Joystick", "MoveToLane", "PlayerMoveController",
      // its own countdown and bars
      "HealthBar", "HealthBarAnimation", "IntroData", "MusicTimeBar", "Slider",
      // looks that the player can choose
      "ComboTextEffect", "NoteThemeData", "TextScoreBonusEffect",
      // its notes, and what happens with them
      "BoxBase", "DataEventHandler", "DoTrigger", "GameAccuracyHandler", "GameHealthChangeEventHandler", "NoteMappingData",
      "NoteSpriteList", "OnTapSprite", "StageLights", "TapAreaController", "TimeMusicTrigger", "TouchEffect",
      // its story, and a game of words between the notes
      "CharacterDialog", "Dialog", "InGameAnimationControl", "TextGameController", "TextTranslatorUI", "TimeCountDown",
  };
  // clang-format on
  limits.templates = {"characters/", "dialogue/", "notes/", "stages/",
                      // and looks
                      "combotexts/", "ComboTextEachTurns/", "countdownstartgame/", "healthbars/",
                      "toucheffects/", "hud/count", "hud/health-bar", "hud/judgement", "hud/turn-combo"};
  // What is stored, opened or earned, and the ways out of a song.
  limits.barred = {"AnimationTool.GoToHome",
                   "AnimationTool.NextLevel",
                   "AnimationTool.ChangeListSongWeekStoryMode",
                   "AnimationTool.UnlockWeekStoryMode",
                   "AnimationTool.UnlockWeekStoryModeNoteUp",
                   "AnimationTool.FireActionEvent",
                   "GameCounter.isSaveCount",
                   "MusicTimeBar.OnBtnSkipTimeClick",
                   "ObjectEnableByPlayerPref.SetEnable"};
  return limits;
}

}  // namespace quorvel
