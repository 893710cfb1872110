/*
 * Turns the named actions of animation clips into calls on the running song. Each row of the table
 * pairs a name with a small function, and the function's signature decides which value it wants
 * and whose object it works on. When an action comes, Action::Call asks Find for that object,
 * converts the argument and runs the function. The helpers before the table hold what several rows
 * share, such as the rules of health, the choice of singers and random places. A constant at the
 * end registers the table with AnimationTool's class, so a new action needs just a row, as long as
 * Find knows its object.
 */
#include "play/animation_tool.h"

#include <algorithm>
#include <set>

#include "achievements/game_activity_center.h"
#include "catalogue/level_controller.h"
#include "charts/note_events.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "engine/draw/camera.h"
#include "engine/motion/tween.h"
#include "engine/objects/random.h"
#include "play/game_controller.h"
#include "play/health.h"
#include "play/health_bar.h"
#include "play/player_health2.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"
#include "play/song_load.h"
#include "play/stage_camera.h"
#include "stage/action_text.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

namespace {

// ==== whom an action is about. Where there is no song, or it has no such thing, the action does nothing ====

template <class Whom>
Whom* Find(Entity& tool) {
  if constexpr (std::is_same_v<Whom, AnimationTool>) {
    // The cast holds because the table is registered for AnimationTool's class, so the entity that
    // runs an action is one.
    return static_cast<AnimationTool*>(&tool);
  } else if constexpr (std::is_same_v<Whom, LevelController>) {
    return LevelController::ins.Get();
  } else if constexpr (std::is_same_v<Whom, PlayerHealth2>) {
    return PlayerHealth2::ins.Get();
  } else {
    // The stage and the health bar are reached through the game, and either may be missing while a
    // game exists. Another kind of object needs its own branch in Find, as nothing here returns
    // for it.
    GameController* game = GameController::THIS.Get();
    if constexpr (std::is_same_v<Whom, GameController>) return game;
    if constexpr (std::is_same_v<Whom, MapData>) return game ? game->mapData.Get() : nullptr;
    if constexpr (std::is_same_v<Whom, HealthBar>) return game ? game->healthBar.Get() : nullptr;
  }
}

// Left without a body on purpose of matching: a function that fits neither form below, for
// instance one with two values, does not compile as a row.
template <auto act, class Function = decltype(act)>
struct Action;
template <auto act, class Whom>
struct Action<act, void (*)(Whom&)> {
  // No type here means that the action takes no value; Call ignores whatever argument comes along.
  static constexpr const TypeInfo* parameter = nullptr;
  static void Call(Entity& tool, const Argument&) {
    if (Whom* whom = Find<Whom>(tool)) act(*whom);
  }
};
template <auto act, class Whom, class Value>
struct Action<act, void (*)(Whom&, Value)> {
  using Plain = std::remove_cvref_t<Value>;
  // Reference and const are stripped, so a row that takes const std::string& gets a real
  // std::string to be converted into, which lives until the call is over.
  static constexpr const TypeInfo* parameter = &typeInfo<Plain>;
  static void Call(Entity& tool, const Argument& argument) {
    Whom* whom = Find<Whom>(tool);
    if (!whom) return;
    Plain value{};
    Convert(argument, *parameter, &value);
    // Only faults raised by the action itself are caught here. Those of Convert, which runs
    // before, pass on every time.
    try {
      act(*whom, value);
    } catch (const UnreadableText& fault) {
      // The set belongs to this instantiation, so each row remembers its own messages. The first
      // occurrence of a message is thrown on, and repeats of it are swallowed.
      static std::set<std::string> told;  // each once, though a clip may come by it with every beat
      if (told.insert(fault.what()).second) throw;
    }
  }
};

// ==== health ====

bool MayChangeHealth(const GameController& game) { return Of(game.play.SungAs()).scriptsChangeHealth; }

// DecreaseHP gets the loss as a positive amount: -10 becomes DecreaseHP(10, minimum). The minimum
// has no say in healing, and 0 goes to Heal.
void ChangeHealth(GameController& game, float by, int minimumHealth) {
  by < 0 ? game.health.DecreaseHP(-by, minimumHealth) : game.health.Heal(by);
}

// None of what the player did is to blame for it, should it be the end.
void ChangeByStage(GameController& game, float by, int minimumHealth) {
  // Cleared before the change, because the change itself may be what ends the song.
  game.health.deathCause = {};
  ChangeHealth(game, by, minimumHealth);
}

// Seen from the side that the chart calls the player's. More than 0 heals whoever sings it.
void ChangeSide(GameController& game, float change, int minimumHealth) {
  // The sign is turned before the damage ratio is applied, so the ratio weakens or strengthens
  // only what is a loss in the end. With a ratio of 0.5, -10 takes 5; with the characters swapped,
  // -10 heals 10 and +10 takes 5.
  if (!MayChangeHealth(game)) return;
  if (game.play.isSwapCharacter) change = -change;
  ChangeByStage(game, change < 0 ? change * game.health.bfDamageReceivedRatio : change, minimumHealth);
}

// The part is measured against the health of this moment: at 80, a part of -0.25 takes 20, or
// heals 20 with the characters swapped. The damage ratio is not applied here.
void ChangeSideByPart(GameController& game, float part, int minimumHealth) {
  if (!MayChangeHealth(game) || !game.healthBar) return;
  const float change = game.healthBar->currentHealth * part;
  ChangeByStage(game, game.play.isSwapCharacter ? -change : change, minimumHealth);
}

// Without a stage the limit is 0, which is still not the same as noLeastHealth.
int LeastHealth(const GameController& game) {
  return game.mapData ? game.mapData->minHPRemainWhenEnemyDamage : 0;
}

// Passed on as the minimum by the actions that set no limit of their own.
constexpr int noLeastHealth = -1;

// Only songs whose mechanisms are on become harder on their way.
void SetDamage(float& damage, float wanted) {
  // The comparison is with the present damage, not with the one at the start. With mechanisms off,
  // damage lowered from 4 to 2 cannot be set back to 4 this way; the Reset actions do not pass
  // through here and can do it.
  if (wanted <= damage || MainStorage::IsEnableMechanism()) damage = wanted;
}

// ==== singers ====

Ref<Character> Singer(const MapData& stage, CharacterRole written) {
  // The written role is first translated by the stage's Now, so an action reaches whoever holds
  // that role at present. The result may be null.
  return stage.*MapData::Of(stage.Now(written)).main;
}

void ChangeLooks(const MapData& stage, CharacterRole role, const char* name, const StateMachinePtr& looks) {
  DebugLog::Log(name);
  if (auto singer = Singer(stage, role)) singer->ChangeAnimator(looks);
}

// 0 is the girlfriend, 1 the boyfriend, and any other number, negative ones included, the
// opponent.
void FocusSinger(GameController& game, int who) {
  if (!game.mapData) return;
  const CharacterRole role = who == 0   ? CharacterRole::Girlfriend
                             : who == 1 ? CharacterRole::Boyfriend
                                        : CharacterRole::Opponent;
  game.FocusCharacter(Singer(*game.mapData, role));
}

// ==== notes ====

void MapNotes(GameController& game, const NoteMappingData& added) {
  // Does nothing on a custom map or on a stage without a mapping of its own.
  auto mapping = game.mapData ? game.mapData->noteMappingData : nullptr;
  if (game.load.isUseCustomMap || !mapping) return;
  // An old entry gives way only if id, tag and noteType all agree; one that differs in a single
  // field stays beside the new one.
  auto isReplaced = [&](const NoteMappingItem& old) {
    return std::ranges::any_of(added.list, [&](auto& item) {
      return item.id == old.id && item.tag == old.tag && item.noteType == old.noteType;
    });
  };
  auto& now = mapping->listRuntime;
  // Old entries go before the new ones are added. The other way round, the new ones would match
  // themselves and be erased too.
  std::erase_if(now, isReplaced);
  now.insert(now.end(), added.list.begin(), added.list.end());
  // Comes last, when listRuntime is complete.
  if (game.musicController && game.musicController->levelData) game.musicController->levelData->ProcessData();
}

// ==== the camera ====

// A marker on the stage: where the camera goes and how it turns. Its scale is [seconds, size of the view].
void MoveMainCamera(GameController& game, const Object& to) {
  if (!game.mainCamera) return;
  // One duration serves all three motions, so place, turn and size arrive together: a scale of [2,
  // 5] takes 2 seconds and ends at a size of 5.
  const float seconds = to.scale.x;
  MoveTo(game.mainCamera, to.position, seconds);
  TurnTo(game.mainCamera, to.rotation, seconds);
  Change(game.mainCamera, &Camera::size, to.scale.y, seconds);
}

// ==== chance ====

// "1,2,3:4,5,6": anywhere between the two.
std::optional<Vec3> AnyBetween(const std::string& text) {
  // A text with fewer than two points gives nothing, and the callers then leave the object as it
  // is. Each axis is drawn separately, so the result can lie anywhere in the box between the
  // points.
  const ActionText fields(text, "x,y,z:x,y,z");
  if (fields.Count() < 2) return {};
  const Vec3 low = fields.Vector(0), high = fields.Vector(1);
  return Vec3(Dice().Float(low.x, high.x), Dice().Float(low.y, high.y), Dice().Float(low.z, high.z));
}

// The text speaks of places in the world, while position is relative to the parent. Hence the flat
// part goes through the parent's inverse placement and the depth is a plain difference: a drawn z
// of 5 under a parent at z 2 becomes 3. The object must have a parent.
void PutAnywhere(AnimationTool& tool, const std::string& text) {
  auto place = AnyBetween(text);
  if (!place) return;
  Object& object = tool.Owner();
  const Placement parent = object.Parent()->WorldPlacement();
  object.position = Vec3(parent.Inverse()(place->Flat()), place->z - parent.z);
}

// Only z is used, yet the text needs both full points: "0,0,-30:0,0,30" turns to somewhere between
// -30 and 30.
void TurnAnyhow(AnimationTool& tool, const std::string& text) {
  if (auto turn = AnyBetween(text)) tool.Owner().rotation = turn->z;
}

// ==== the table ====

using Game = GameController;
using Text = const std::string&;
using Thing = Ref<Object>;

template <auto act>
constexpr Operation Does(std::string_view name) {
  // Type and function both come from the signature, so a row cannot announce one type of value and
  // receive another.
  return {name, Action<act>::parameter, Action<act>::Call};
}
// The plus turns the lambda into a plain function pointer, the form that Action matches; a lambda
// that captures something would not compile. The variadic part is needed because commas in the
// parameters and the body would otherwise split the macro's arguments.
#define ACTION(name, ...) Does<+[] __VA_ARGS__>(#name)

// Where two rows have one name, the value decides: 2 is a whole number, 2.0 is not.
// clang-format off
constexpr Operation actions[] = {
    // ---- health. Ways to play without it leave out what changes it by more than a set value ----
    ACTION(ChangeMainPlayerHealth, (Game& game, int by) {
      // The cast cuts towards zero: -5 at a ratio of 0.5 takes 2, and a loss that comes to less
      // than 1 vanishes. Swapped characters make no difference here, unlike in ChangeBfHealth.
      if (by < 0) by = int(float(by) * game.health.bfDamageReceivedRatio);
      if (MayChangeHealth(game)) ChangeHealth(game, float(by), noLeastHealth);
    }),
    ACTION(ChangeMainPlayerHealth, (Game& game, float by) {
      // The same with fractions kept: -5.0 at a ratio of 0.5 takes 2.5.
      if (by < 0) by *= game.health.bfDamageReceivedRatio;
      if (MayChangeHealth(game)) ChangeHealth(game, by, noLeastHealth);
    }),
    ACTION(ChangeBfHealth, (Game& game, float by) { ChangeSide(game, by, noLeastHealth); }),
    ACTION(ChangeBfHealthHasMinHp, (Game& game, float by) { ChangeSide(game, by, LeastHealth(game)); }),
    ACTION(ChangeBfHealthPercent, (Game& game, float part) { ChangeSideByPart(game, part, noLeastHealth); }),
    ACTION(ChangeBfHealthPercentHasMinHp, (Game& game, float part) {
      ChangeSideByPart(game, part, LeastHealth(game));
    }),
    ACTION(ChangeMainPlayerHealthPercent, (HealthBar& bar, float part) {
      // Here the part is what remains, not what is added: 0.5 leaves half of the present health,
      // while ChangeBfHealthPercent with 0.5 changes it by half.
      bar.SetPlayerHealth(bar.currentHealth * part);
    }),
    ACTION(SetPlayerHealth, (HealthBar& bar, float health) { bar.SetPlayerHealth(health); }),
    ACTION(SetPlayerMaxHealth, (HealthBar& bar, float health) { bar.SetMaxHealth(health); }),
    ACTION(ChangeHealthIncreaseRatio, (HealthBar& bar, float ratio) {
      bar.ChangeHealthIncreaseRatio(ratio);
    }),
    ACTION(ResetHealthIncreaseRatio, (HealthBar& bar) { bar.ResetHealthIncreaseRatio(); }),
    ACTION(ChangeHpBonusByLongNoteRatio, (Game& game, float ratio) {
      game.health.hpBonusByLongNoteRatio = ratio;
    }),
    ACTION(ResetHpBonusByLongNoteRatio, (Game& game) {
      // Goes back to the configured value, whatever the ratio was set to before.
      game.health.hpBonusByLongNoteRatio = GameConfig.HP_BONUS_BY_LONG_NOTE_RATIO;
    }),
    ACTION(ChangeHPReduceWhenMissNote, (Game& game, float damage) {
      SetDamage(game.health.damageReceivedWhenMissNote, damage);
    }),
    ACTION(ChangeHPReduceWhenPressWrongNote, (Game& game, float damage) {
      SetDamage(game.health.damageReceivedWhenPressWrongNote, damage);
    }),
    ACTION(ResetHPReduceWhenMissNote, (Game& game) {
      // The value to return to depends on the difficulty being played.
      game.health.ResetHpReduceWhenMissNote(game.play.difficulty);
    }),
    ACTION(ResetHPReduceWhenPressWrongNote, (Game& game) {
      game.health.ResetHPReduceWhenPressWrongNote(game.play.difficulty);
    }),
    ACTION(ChangeEnemyDamage, (MapData& stage, float damage) { stage.enemyDamage = damage; }),
    ACTION(ChangeMinHPRemainWhenEnemyDamage, (MapData& stage, int health) {
      stage.minHPRemainWhenEnemyDamage = health;
    }),
    ACTION(ChangePlayerHealth2, (PlayerHealth2& health, int by) { health.Change(by); }),
    ACTION(SetPlayerHealth2, (PlayerHealth2& health, int value) { health.SetHP(value); }),

    // ---- score: so much more, or so many times as much ----
    ACTION(AddGameScore, (Game& game, int points) {
      game.updateScore({.judgement = Judgement::GOOD, .score = points});
    }),
    ACTION(AddGameScore, (Game& game, float times) {
      // updateScore takes a difference, so the wanted total is worked out first: at 3000 points,
      // 2.0 adds 3000 and 0.5 takes away 1500. The product is a double and is held between 0 and
      // 2e9, which still fits an int, so the cast cannot overflow.
      const int score = game.scoring.card.score;
      const double wanted = std::clamp(double(score) * times, 0.0, 2e9);
      game.updateScore({.judgement = Judgement::GOOD, .score = int(wanted) - score});
    }),

    // ---- how the stage is seen ----
    ACTION(FocusCharacter, (Game& game, int who) { FocusSinger(game, who); }),
    ACTION(FocusSceneObject, (Game& game, Thing object) { game.FocusObject(object); }),
    ACTION(UnFocusSceneObjectIn, (Game& game, float seconds) {
      game.camera.SetTimeCameraFocusObject(seconds);
    }),
    ACTION(LockFocusCharacter, (Game& game) { game.camera.LockFocusCharacter(); }),
    ACTION(UnlockFocusCharacter, (Game& game) { game.camera.UnlockFocusCharacter(); }),
    ACTION(SetMainCamZoom46, (Game& game, Thing marker) { if (marker) MoveMainCamera(game, *marker); }),
    ACTION(SetMainCamZoom46, (Game& game, Text text) {
      const ActionText to(text, "zoom:seconds");
      game.camera.SetMainCamZoom46(to.Number(0), to.Number(1));
    }),
    ACTION(SetCameraZoom, (Game& game, Text text) {
      const ActionText to(text, "zoom:seconds:ease");
      game.camera.SetCameraZoom(to.Number(0, 1), to.Number(1, 0), to.EaseAt(2));
    }),
    ACTION(SetCameraHudZoom54, (Game& game, Text text) {
      const ActionText to(text, "zoom:seconds:ease");
      game.camera.SetCameraHudZoom54(to.Number(0, 1), to.Number(1, 0), to.EaseAt(2));
    }),
    ACTION(AddCameraHudZoom54, (Game& game, Text text) {  // nothing reads its second field
      // The unread field still counts as a place, so the seconds are field 2 and the ease is field
      // 3.
      const ActionText by(text, "zoom::seconds:ease");
      game.camera.AddCameraHudZoom55(by.Number(0, 1), by.Number(2, 0), by.EaseAt(3));
    }),
    ACTION(AddCameraZoom55, (Game& game, Text text) {
      const ActionText by(text, "zoom:zoom of the interface:seconds");
      game.camera.AddCameraZoom(by.Number(0), by.Number(1), by.Number(2));
    }),
    ACTION(AddCameraSpeed55, (Game& game, float seconds) { game.camera.AddCameraSpeed55(seconds); }),
    ACTION(SetCameraSpeed55, (Game& game, float seconds) { game.camera.SetCameraSpeed55(seconds); }),
    ACTION(ResetCameraSpeed55, (Game& game) { game.camera.SetCameraSpeed55(0.5f); }),
    ACTION(ScreenShakeScale, (Game& game, Text text) {
      // Both fields are handed over as they stand, not as numbers; the same goes for rotation and
      // position below.
      const ActionText by(text, "stage:lanes");
      game.camera.ScreenShakeScale(by.Field(0), by.Field(1));
    }),
    ACTION(ScreenShakeRotation, (Game& game, Text text) {
      const ActionText by(text, "stage:lanes");
      game.camera.ScreenShakeRotation(by.Field(0), by.Field(1));
    }),
    ACTION(ScreenShakePosition, (Game& game, Text text) {
      const ActionText by(text, "stage:lanes");
      game.camera.ScreenShakePosition(by.Field(0), by.Field(1));
    }),
    ACTION(SetMapZoom, (Game& game, Text text) {
      const ActionText to(text, "zoom:seconds");
      game.camera.SetMapZoom(to.Number(0), to.Number(1));
    }),

    // ---- notes ----
    ACTION(ChangeScrollSpeed, (Game& game, Text text) {
      const ActionText to(text, "speed:seconds");
      game.speed.ChangeScrollSpeed(to.Number(0), to.Number(1));
    }),
    ACTION(AddScrollSpeed, (Game& game, Text text) {
      const ActionText by(text, "speed:seconds");
      game.speed.AddScrollSpeed(by.Number(0), by.Number(1));
    }),
    ACTION(MappingNote, (Game& game, Ref<NoteMappingData> added) { if (added) MapNotes(game, *added); }),
    ACTION(ChangeTapArea, (Game& game, Thing look) { if (look) game.ChangeTapArea(*look); }),

    // ---- singers, and what the stage brings along ----
    ACTION(ChangeMyPlayer, (MapData& stage, StateMachinePtr looks) {
      ChangeLooks(stage, CharacterRole::Boyfriend, "Change my player", looks);
    }),
    ACTION(ChangeOpponentPlayer, (MapData& stage, StateMachinePtr looks) {
      ChangeLooks(stage, CharacterRole::Opponent, "ChangeOpponentPlayer", looks);
    }),
    ACTION(ChangeGirlfriendPlayer, (MapData& stage, StateMachinePtr looks) {
      ChangeLooks(stage, CharacterRole::Girlfriend, "ChangeGirlfriendPlayer", looks);
    }),
    ACTION(ChangeMyPlayerInMap, (MapData& stage, Thing singer) { stage.ChangeMyPlayerInMap(singer); }),
    ACTION(ChangeMyPlayerInMap, (MapData& stage, Text path) {
      // The path is searched from the stage's own object, so it must be written relative to that.
      stage.ChangeMyPlayerInMap(stage.Owner().Find(path));
    }),
    ACTION(ChangeOpPlayerInMap, (MapData& stage, Thing singer) { stage.ChangeOpPlayerInMap(singer); }),
    ACTION(ChangeOpPlayerInMap, (MapData& stage, Text path) {
      stage.ChangeOpPlayerInMap(stage.Owner().Find(path));
    }),
    ACTION(ChangeGirlFriendInMap, (MapData& stage, Thing singer) { stage.ChangeGirlfriendInMap(singer); }),
    ACTION(ChangeCustomGameOver, (MapData& stage, Ref<Animator> scene) { stage.animCustomGameOver = scene; }),
    ACTION(ChangeTextScoreBonusEffect_48, (MapData& stage, Thing look) {
      stage.textScoreBonusEffect = look;
    }),

    // ---- the way of the story. Only the game's own templates may do this: content/bundle_limits.cpp ----
    ACTION(GoToHome, (Game& game) { game.GoToHome(); }),
    ACTION(NextLevel, (Game& game) { game.NextLevel(); }),
    ACTION(ChangeListSongWeekStoryMode, (LevelController& level, Text text) {
      // Outside story mode the list of songs stays untouched. Within it, the flag is raised after
      // the list has changed.
      if (!level.IsStoryMode()) return;
      level.songs.ChangeListSongWeek(text);
      level.needUpdateListSong = true;
    }),
    ACTION(UnlockWeekStoryMode, (AnimationTool&, Text week) {
      // The unused tool stands for the object that each row must name. As it is found even without
      // a song, this action does not depend on one.
      PlayerData::SetWeekUnlocked(GameMode::StoryMode, week, 1);
    }),
    ACTION(UnlockWeekStoryModeNoteUp, (AnimationTool&, Text week) {
      PlayerData::SetWeekUnlocked(GameMode::StoryModeNoteUp, week, 1);
    }),
    ACTION(FireActionEvent, (LevelController& level, Ref<ActionEvent> event) {
      // A clip may bring no event, and its id is read below.
      if (!event) return;
      const Play& play = level.presentPlay;
      GameActivityCenter::Instance().PushActivity(std::make_shared<ActionEventActivity>(event->eventId, play));
    }),

    // ---- the rest ----
    ACTION(PlaySound, (AnimationTool&, ClipPtr clip) { AudioManager2::Instance().PlaySFX(clip); }),
    ACTION(ShowTextGameController, (AnimationTool&, int seconds) { AnimationTool::ShowTextGame(seconds); }),
    ACTION(RandomPosition, (AnimationTool& tool, Text text) { PutAnywhere(tool, text); }),
    ACTION(RandomRotation, (AnimationTool& tool, Text text) { TurnAnyhow(tool, text); }),
};
// clang-format on

const Registered registered(AnimationTool::Class(), actions);

}  // namespace

}  // namespace quorvel
