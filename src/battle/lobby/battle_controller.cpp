/*
 * Runs the battle lobby: it loads the player, shows the weeks and leads on to a battle, to
 * training or to another scene. Started hooks up the events and then loads the player. Success
 * opens the battle buttons and settles what is owed; failure leaves training and a way to try
 * again. Player, match settings and week prices are shared through BattleGameConfiguration, so the
 * player must be set there before anything that shows weeks or trophies. Answers about payments
 * may arrive after the lobby is gone: they change the shared data first and touch the screen only
 * if the lobby still exists.
 */
#include "battle/lobby/battle_controller.h"

#include "ads/analytics_hub.h"
#include "battle/rules/battle_books.h"
#include "catalogue/level_controller.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/player_data.h"
#include "online/features/player_avatars.h"
#include "online/features/player_name_popup.h"
#include "selection/songs/tapped_song.h"
#include "ui/money/buy.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/rewarded_ad.h"
#include "ui/popups/scene_loading.h"
#include "ui/popups/scene_loading_icon.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(BattleController, PrevWeek, NextWeek, OnPreviewMapBtnClicked, OnUnlockWeekByCoinButtonClicked,
         OnBtnFindBattleClicked, OnBtnFindBattleRandomWeekClicked, OnQuickMatchButtonClicked,
         OnCustomGameButtonClicked, OnTrainingButtonClicked, OnAdsTrainingButtonClicked, OnHomeButtonClicked,
         OnStoryModeButtonClicked, OnCloudSongButtonClicked)

static BattleGameConfiguration& Battles() { return BattleGameConfiguration::Instance(); }
static IApplicationServer& Server() { return ApplicationServerHost::Server(); }

// What others see beside the name.
static void TellLook(Jov::Online::Player& player) {
  // The server hears of the avatar only if it has changed; without a number of its own the player
  // keeps the present one. The rest of the look is sent each time.
  const int before = std::exchange(player.avatarId, PlayerAvatars::Number().value_or(player.avatarId));
  if (player.avatarId != before) Server().UpdatePlayerAvatar(player.playerId, player.avatarId);
  GamePlayer look = GamePlayer::CurrentPlayer();
  look.avatarId = MainStorage::GetPlayerAvatarId();
  look.frameId = PlayerData::GetCurrentLocalFrameId();
  Server().SetPlayerInfo(SetPlayerInfoRequest(look));
}

void BattleController::Started() {
  SceneController::Started();
  LevelController::ins->SetGameMode(GameMode::Online);
  Battles().ResetMatch();
  AudioManager2::Instance().PlayBGMusic("menuTheme");
  others->SetActive(GameConfig.IS_ENABLE_ONLINE_MODE > 0);
  trainer->SetActive(GameConfig.Online.USE_ORIGINAL_GAME_PLAY == 0);  // else it would be any song
  difficultyController->SetDifficulty(Battles().MatchSettings.difficulty);
  // Taken and cleared at once, so that this week counts for one visit only.
  keptWeek = std::exchange(weekOfStory, 0);
  SceneLoading::Instance().EndLoading();
  if (SceneLoadingIcon::Exists()) SceneLoadingIcon::Instance().EndLoading();

  // Whoever goes to sing does not come back to what lay over the lobby.
  for (auto* going :
       {&customBattleController->OnGoingToMatchEvent, &notificationController->OnStartingGameEvent})
    going->Add(this, [] {
      while (Screens::IsAnyOpen()) Screens::Close();
    });
  PlayerNamePopup::ChangePlayerNameEvent.Add(this, [this](auto& name) { Run(Rename(name)); });
  UnheardBattles::heard.Add(this, [this] { OnBattleHeard(); });
  // Zero is passed over in silence. The text already says won or lost, so the sign is dropped: -12
  // reads "Trophies lost: 12".
  UnheardBattles::heardLate.Add(this, [](int trophies) {
    if (trophies != 0)
      ToastTranslated(trophies > 0 ? "A battle that you won has been counted. Trophies won: {0}"
                                   : "A battle that you lost has been counted. Trophies lost: {0}",
                      std::abs(trophies));
  });
  // Comes before the loading, so that an authentication that finishes meanwhile is not missed.
  SubscribeAuthentication();
  ReloadConfigurationAndPlayer();
}

// ==== the player ====

// The server may say it again and again: that leads the player back to the first week but once.
void BattleController::SubscribeAuthentication() {
  IAuthentication& authentication = Server().Authentication;
  authentication.OnAuthenticated.Add(this, [this](auto&) {
    UnsubscribeAuthentication();
    ReloadConfigurationAndPlayer();
  });
  // A failure also ends both subscriptions; they come back only when the player answers the
  // message.
  authentication.OnAuthenticationFailed.Add(this, [this] {
    UnsubscribeAuthentication();
    somethingWentWrong->Show([this] {
      SubscribeAuthentication();
      ReloadConfigurationAndPlayer();
    });
  });
}

void BattleController::UnsubscribeAuthentication() {
  Server().Authentication.OnAuthenticated.Remove(this);
  Server().Authentication.OnAuthenticationFailed.Remove(this);
}

void BattleController::ReloadConfigurationAndPlayer() {
  Battles().FillUnlockWeekCollection();
  Run(LoadPlayer());
}

Routine BattleController::SayThatItAsks() {
  constexpr float aMoment = 0.7f;
  co_await RealSeconds(aMoment);
  asking->SetActive(true);
}

// Whoever has been here before is known.
Routine BattleController::LoadPlayer() {
  auto& battles = Battles();
  if (!battles.IsOfflinePlayer()) {
    battles.Player->Initialize();
    OnLoadedPlayerSuccessfully(battles.Player);
    co_return;
  }
  GetPlayerRequest request;
  request.playerId = GamePlayer::CachedDeviceId();
  const RoutineHandle patience = Run(SayThatItAsks());
  const auto player = co_await Ask(Server().GetPlayer, request);
  // The wait has to be stopped before the sign is hidden, or it could still show the sign after
  // the answer has come.
  if (patience) patience->Stop();
  asking->SetActive(false);
  // The first test is for an answer, the second for a player in it. If either fails, the weeks
  // offer only training, and the message lets the player load again.
  if (player && *player) co_return OnLoadedPlayerSuccessfully(*player);
  ShowWeeks([this](int week) { OfferTraining(week); });
  networkErrorController->Show([this] { Run(LoadPlayer()); });
}

// The lobby opens at the week of the last battle, or where the player comes from.
void BattleController::ShowWeeks(std::function<void(int)> show) {
  const BattleMatchSettings& last = Battles().MatchSettings;
  const int first = LevelController::ins->weeks.GetWeekByWeekIndex(1);
  weekDropdown->Owner().SetActive(true);
  // The week brought along comes before that of the last battle: with 4 kept and 2 played last,
  // the lobby opens at 4. With neither, it opens at the first week.
  weekDropdown->Show(keptWeek > 0 ? keptWeek : last.isChosen ? last.week : first);
  // This can run twice in one visit, first for training and then, after a successful retry, for
  // battles. Without the removal a change of week would call both.
  weekDropdown->OnValueChangedEvent.Remove(this);
  weekDropdown->OnValueChangedEvent.Add(this, show);
  show(GetCurrentWeek());
}

// The order matters: everything below reads the shared player, and UpdateTrophyWeeks must have
// brought the prices up to date before ShowWeeks shows them.
void BattleController::OnLoadedPlayerSuccessfully(Jov::Online::PlayerPtr player) {
  auto& battles = Battles();
  battles.Player = std::move(player);
  TellLook(*battles.Player);
  SyncPlayerName();
  playerUI->Owner().SetActive(true);
  playerUI->UpdateUI(*battles.Player);
  DebugLog::Log(battles.Player->ToString());
  UpdateTrophyWeeks();
  ShowWeeks([this](int week) { OnWeekChanged(week); });
  ApplyAbandonedGamePenalty();
  notificationController->Listen();
  Run(TellUnheardBattles());
}

// Asks again every 15 seconds until no battle is left unheard. OnBattleHeard then brings the lobby
// up to date.
Routine BattleController::TellUnheardBattles() {
  constexpr float untilNextTry = 15;
  while (UnheardBattles::Any()) {
    UnheardBattles::TellAgain();
    co_await RealSeconds(untilNextTry);
  }
}

// The name on this device wins over the one the server knows. A failure is only logged, because
// the player can go on without it.
void BattleController::SyncPlayerName() {
  auto& player = *Battles().Player;
  const std::string local = BaseUser::LocalName();
  if (player.name == local) return;
  player.name = local;
  OnlineUpdatePlayerNameRequest request;
  request.playerId = player.playerId;
  request.name = local;
  Server().UpdatePlayerName(request, {}, [] { DebugLog::LogWarning("Failed to update player name"); });
}

// On this device the name holds at once. The server may make another one of it.
Routine BattleController::Rename(std::string name) {
  const Jov::Online::PlayerPtr player = Battles().Player;
  player->name = name;
  playerUI->UpdateUI(*player);
  OnlineUpdatePlayerNameRequest request;
  request.playerId = player->playerId;
  request.name = name;
  const auto answer = co_await Ask(Server().UpdatePlayerName, request);
  if (!answer) co_return networkErrorController->Show([this, name] { Run(Rename(name)); });
  Analytics::SendDesignEvent("BattleController:OnPlayerNameChanged");
  // An answer that comes too late is dropped: if the player has chosen A and then B, the answer
  // for A must not overwrite B.
  if (answer->name.empty() || player->name != name) co_return;
  player->name = answer->name;
  playerUI->UpdateUI(*player);
}

// The last one, for which the server took its time.
void BattleController::OnBattleHeard() {
  if (!playerUI->Owner().IsActive()) return;  // nobody is there yet whose trophies it could change
  playerUI->UpdateUI(*Battles().Player);
  UpdateTrophyWeeks();
  // The penalty was held back while a battle was unheard, so it gets another chance here.
  ApplyAbandonedGamePenalty();
}

// Whoever has left a battle pays for it here, at the latest. As long as no server answers, the debt stays.
void BattleController::ApplyAbandonedGamePenalty() {
  // The server is sent a new total and not a difference. Battles still unheard would change that
  // total, so they have to be counted first.
  if (!MainStorage::HasAbandonedGame() || UnheardBattles::Any()) return;
  const int penalty = MainStorage::GetAbandonedGameCrownPenalty();
  if (penalty <= 0) {
    MainStorage::ClearAbandonedGame();
    return DebugLog::Log("Cleared abandoned game information without applying penalty.");
  }
  // With 100 trophies and a penalty of 30 the server is asked for 70. With 20 it is asked for -10;
  // if it answers 0, the player is told of 20 lost and not of 30.
  const int before = Battles().Player->TotalTrophy(), total = before - penalty;
  auto pay = [lobby = Ref<BattleController>(this), penalty, before](const PlayerTrophy& trophies) {
    // Asked again because a second request may have gone out before this answer came; a debt
    // already settled must not be told twice.
    if (!MainStorage::HasAbandonedGame()) return;
    const int lost = before - trophies.totalTrophy;  // nobody has less than none
    const std::string text = BattleBooks::TellWhatWasOwed(lost);
    MainStorage::SettleAbandonedGame(penalty);
    Battles().Player->playerTrophy.totalTrophy = trophies.totalTrophy;
    DebugLog::Log("Applied crown penalty of ", penalty, ". New trophy count: ", trophies.totalTrophy);
    if (lobby) lobby->playerUI->UpdateUI(*Battles().Player);
    if (lost > 0) CommonPopup::ins().Show(Translated("NOTICE"), text, {{Translated("OK"), {}}}, true);
  };
  Server().CheatTrophy(Battles().Player->playerId, total, pay);
}

// ==== weeks ====

void BattleController::UpdateTrophyWeeks() {
  auto& battles = Battles();
  battles.UnlockWeeks = LevelController::ins->weeks.LoadUnlockWeek(battles.UnlockWeeks);
  PlayerTrophy& trophies = battles.Player->playerTrophy;
  // The trophies can only raise the highest week: with weeks 2, 3 and 4 at 100, 200 and 400 cups,
  // 250 trophies give week 3, unless MaxWeek() is already higher.
  trophies.maxWeek = trophies.MaxWeek();
  for (const quorvel::UnlockWeek& week : battles.UnlockWeeks.unlockWeeks)
    if (week.trophy <= trophies.totalTrophy) trophies.maxWeek = std::max(trophies.maxWeek, week.number);
}

void BattleController::OnWeekChanged(int week) {
  // The inner max keeps the upper bound from falling below 1, which std::clamp does not allow.
  week = std::clamp(week, 1, std::max(1, LevelController::ins->weeks.GetMaxWeekLocal()));
  const bool isOpen = Battles().Player->IsUnlockedWeek(week);
  gLockWeek->SetActive(!isOpen);
  findBattleBtn->SetActive(true);
  customBattleBtn->SetActive(isOpen);
  ways->SetActive(true);
  // OfferTraining may have shown these before the player could be loaded, so they are switched off
  // here.
  trainingBtn->SetActive(false);
  gAdsTraining->SetActive(false);
  difficultyController->SetVisibility(false);
  stage->ShowWeek(week);
  ShowPrices(week);
}

void BattleController::ShowPrices(int week) {
  const auto& prices = Battles().UnlockWeeks.unlockWeeks;
  const auto of = [&](int number) { return std::ranges::find(prices, number, &quorvel::UnlockWeek::number); };
  if (const auto price = of(week); price != prices.end()) {
    txtLockWeek->SetText(Translated("{0} cups", TextUtils::FormatThousands(price->trophy)));
    txtUnlockCoin->SetText(std::to_string(price->coin));
  }
  const auto next = of(week + 1);
  // A next week is named only if it exists on this device and also has a price.
  const bool hasNext = week + 1 <= LevelController::ins->weeks.GetMaxWeekLocal() && next != prices.end();
  // Counted from the place in the dropdown and not from the week itself: place 0 names WEEK 2.
  const int number = weekDropdown->GetCurrentWeekIndex() + 2;
  const std::string cups = hasNext ? TextUtils::FormatThousands(next->trophy) : "";
  txtNextWeek->SetText(hasNext ? Translated("WEEK {0} : {1} cups", number, cups) : "");
}

void BattleController::OnUnlockWeekByCoinButtonClicked() {
  const int week = GetCurrentWeek();
  UnlockWeek(week, Battles().UnlockWeeks.GetCoinForWeek(week));
}

// The week opens in the frame in which it is paid. If the server does not agree, both are taken back, also
// when the player has gone on meanwhile.
void BattleController::UnlockWeek(int week, int price) {
  // The loading sign is also the lock: while it turns, a second tap cannot pay again.
  if (circleLoading->IsActive()) return;
  const std::string reason = "battle-week";
  const bool isBought = Buy({Currency::coin, price}, reason, [week] {
    LevelController::ins->weeks.UnlockWeek(week, GameMode::Online);
    return true;
  });
  if (!isBought) return;
  circleLoading->SetActive(true);
  const Ref<BattleController> lobby = this;
  auto open = [=](const UnlockWeekResponse& answer) {
    int& last = Battles().Player->playerTrophy.maxWeek;
    // An answer lower than what the player already has takes no week away.
    last = std::max(last, answer.maxWeek);
    AnalyticsHub::PurchaseEvents.OnWeekUnlockedWithCoins(week, price);
    if (!lobby) return;
    lobby->circleLoading->SetActive(false);
    lobby->OnWeekChanged(lobby->GetCurrentWeek());
  };
  auto giveBack = [=] {
    // Week and price were copied when the purchase began, so exactly that one is undone, whatever
    // week is chosen by now.
    LevelController::ins->weeks.SetWeekUnlockStatus(GameMode::Online, week, 0);
    Wallet::Earn({Currency::coin, price}, reason);
    if (!lobby) return;
    // Must be off before another try, which would otherwise return at once. That try pays again,
    // since the coins have just been given back.
    lobby->circleLoading->SetActive(false);
    lobby->networkErrorController->Show([=] {
      if (lobby) lobby->UnlockWeek(week, price);
    });
  };
  UnlockWeekRequest request;
  request.playerId = Battles().Player->playerId;
  request.maxWeek = week;
  Server().UnlockWeek(request, open, giveBack);
}

// ==== into a battle ====

// Others will see it, but whoever wants to stay unknown may.
void BattleController::AskForNameOnce(std::function<void()> then) {
  const char* wasAsked = "BattleNameAsked";
  if (MainStorage::HasPlayerName() || Kept<int>(wasAsked) > 0) return then();
  // Noted before the popup opens, so that closing it without a name does not bring the question
  // back.
  Keep(wasAsked, 1);
  PlayerNamePopup::Open([lobby = Ref<BattleController>(this), then] {
    // The popup may outlast the lobby, and no search may begin while the lobby is being left.
    if (lobby && !lobby->IsLeaving()) then();
  });
}

void BattleController::Open(BattleSearch search) {
  AskForNameOnce([=, this] { Search(search); });
}

void BattleController::Search(BattleSearch search) {
  // Week and difficulty are read only now, after any question for the name, so the search uses
  // what is chosen at this moment.
  const int week = GetCurrentWeek();
  Battles().MatchSettings = BattleMatchSettings::CreateForWeek(week, difficultyController->GetDifficulty());
  customBattleController->Show(search);
  if (week == keptWeek) customBattleController->KeepInWeek(week, false);
}

void BattleController::OnCustomGameButtonClicked() {
  auto open = [this] { Open(BattleSearch::ofSong); };
  // Both callbacks are the same, so the search opens whichever of them the ad calls. With any
  // setting other than 1 there is no ad.
  GameConfig.Online.CUSTOM_BATTLE_ADS_REWARD == 1 ? ShowRewardedAd(open, open) : open();
}

// ==== alone ====

void BattleController::OfferTraining(int week) {
  // A locked week can be practised too, but through the ad button, which ends in the same
  // OnTrainingButtonClicked.
  const bool isOpen = Battles().Player->IsUnlockedWeek(week);
  trainingBtn->SetActive(isOpen);
  gAdsTraining->SetActive(!isOpen);
  difficultyController->SetVisibility(true);
  stage->ShowWeek(week);
}

void BattleController::OnTrainingButtonClicked() {
  auto& level = *LevelController::ins;
  const int week = GetCurrentWeek();
  const SongPtrs songs = level.songs.GetWeekSong(week);
  // Without this test front() would read from an empty list. It also comes before ChooseWeek, so
  // that a failed tap leaves the chosen week alone.
  if (songs.empty()) return DebugLog::LogWarning("No songs found for week ", week);
  level.ChooseWeek(week);
  AnalyticsHub::MatchEvents.OnTraining(week);
  const Difficulty difficulty = difficultyController->GetDifficulty();
  // Training is the first song of the week, played as in story mode and not as a battle.
  TappedSong{{.play = level.MakePlay(songs.front(), GameMode::StoryMode, difficulty)}}.Sing(*this);
}

void BattleController::OnAdsTrainingButtonClicked() {
  // The lobby may be gone when the ad ends, so it is held by a reference that can be tested.
  ShowRewardedAd([lobby = Ref<BattleController>(this)] {
    if (lobby) lobby->OnTrainingButtonClicked();
  });
}

// ==== elsewhere ====

void BattleController::OnHomeButtonClicked() {
  AudioManager2::Instance().StopBGM();
  Leave(SCENE_MODE_SELECT);
}

void BattleController::OnStoryModeButtonClicked() {
  LevelController::ins->ChooseWeek(GetCurrentWeek());
  // Written before the scene is loaded, so that the choice is already there when it starts.
  Keep(SCENE_MODE_SELECT + "subScene", std::string(NameOf(GameMode::StoryMode)));
  LoadScene(SCENE_MODE_SELECT);
}

}  // namespace quorvel
