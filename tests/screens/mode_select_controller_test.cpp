/*
 * Tests the main menu: choosing a way to play, coming back to it, following news, and opening
 * closed weeks with a gem or an ad. The fixture makes a first week with the songs ant and bee and
 * a second one with cat, and opens the first alone. Tests tap buttons by their text or call the
 * ModeSelectController's handlers, then look at the LevelController's mode and week, the open
 * screen and the active scene. Open loads the menu again, which is how they check what it
 * remembers and how it takes up changed settings.
 */
#include "screens/mode_select_controller.h"

#include "ads/analytics.h"
#include "ads_by_hand.h"
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "content/remote_config.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/values/player_data.h"
#include "ui/scenes/regular_event_button_controller.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

// The menu of a catalogue of two weeks, the second of which is closed.
class Menu : public ScreenTest {
 protected:
  Menu() {
    HaveScene("Game");
    auto catalogue = std::make_shared<SongData>();
    for (const char* id : {"ant", "bee", "cat"}) {
      Song& song = catalogue->listSong.emplace_back();
      song.id = song.songName = id;
      // The std::string makes this a comparison of text; two plain pointers would be compared by
      // address.
      song.weekId = id == std::string("cat") ? "second" : "first";
      WriteFile(home / "maps" / (song.id + ".json"), "{}");
    }
    level = world.Kept().Add<LevelController>();
    level->PrepareListSong(catalogue);
    level->weeks.UnlockFirstWeek();
    Open();
  }

  void Open() {
    Scenes::Load("ModeSelect5");
    Play(0.3f);
  }
  // Tests ask for the controller at each use because Open loads the scene anew.
  ModeSelectController& Controller() { return *ModeSelectController::ins; }

  Ref<LevelController> level;
};

}  // namespace

TEST_F(Menu, OffersNoWayToPlayThatHasNoScene) {
  // The fixture provides the "Game" scene alone, so the mode for cloud songs has nowhere to go.
  // Neither the button nor a remembered screen name may change the mode.
  Controller().OnCloudSongButtonClicked();
  Controller().OpenSubScreen("Cloud");  // as another version of the game has kept it
  EXPECT_EQ(level->gameMode(), GameMode::StoryMode);
  EXPECT_FALSE(Screens::IsAnyOpen());
}

TEST_F(Menu, EveryWayToPlayHasItsMode) {
  // With a scene for each mode in place, the menu is loaded again before its buttons are tried.
  for (const Mode& mode : Modes()) HaveScene(mode.scene);
  Open();
  struct {
    void (ModeSelectController::*button)();
    GameMode mode;
  } cases[] = {
      {&ModeSelectController::OnClickStoryMode, GameMode::StoryMode},
      {&ModeSelectController::OnClickStoryModeNoteUp, GameMode::StoryModeNoteUp},
      {&ModeSelectController::OnClickFreePlayShottingGame, GameMode::FreePlayShottingGame},
      {&ModeSelectController::OnClickTilesHopFreePlay, GameMode::TilesHopFreePlay},
      {&ModeSelectController::OnClickFreePlayTilesHop, GameMode::FreePlay},
      {&ModeSelectController::OnClickCharacterTestMode, GameMode::CharacterTest},
      {&ModeSelectController::OnClickCharacterTestV2Mode, GameMode::CharacterTestV2},
      {&ModeSelectController::OnChallengeMenuClicked, GameMode::Challenge},
  };
  for (auto& [button, mode] : cases) {
    (Controller().*button)();
    EXPECT_EQ(NameOf(level->gameMode()), NameOf(mode));
    Screens::Close();
  }
}

TEST_F(Menu, ComesBackToWhereThePlayerWas) {
  EXPECT_EQ(level->gameMode(), GameMode::StoryMode);
  Tap("Songs");
  EXPECT_TRUE(Analytics::HasSent("FreePlay"));
  Play(0.3f);
  // Another mode is set behind the menu's back. On return the menu goes by the screen last opened,
  // the song list, and puts its mode back.
  level->SetGameMode(GameMode::Food);
  Open();
  EXPECT_EQ(level->gameMode(), GameMode::FreePlay);
  EXPECT_TRUE(IsTextShown("cat"));

  level->SetGameMode(GameMode::Challenge);  // from which the player has turned back
  // What follows "search_" is the text to look for, and case does not matter: "AN" finds ant but
  // not cat.
  Controller().OpenSubScreen("search_AN");
  EXPECT_EQ(level->gameMode(), GameMode::FreePlay);
  Play(0.3f);
  EXPECT_TRUE(IsTextShown("ant"));
  EXPECT_FALSE(IsTextShown("cat"));
  Open();  // searches are not remembered
  EXPECT_FALSE(IsTextShown("ant"));
}

TEST_F(Menu, EachScreenHasItsOwnSongs) {
  Tap("Play");
  Play(0.3f);
  level->ChooseWeek(1);
  // The song list opens on top of the weeks and switches to free play. Closing it must bring back
  // both the story mode and the chosen second week, or a week would be played in the wrong mode.
  Screens::Open("songs", "cat");  // as from a board or a link
  EXPECT_EQ(level->gameMode(), GameMode::FreePlay) << "no song that was searched for wins a week";
  Screens::Close();
  EXPECT_EQ(level->gameMode(), GameMode::StoryMode);
  EXPECT_EQ(level->currentWeek(), 1);
}

// ---- our own news ----

TEST_F(Menu, EachPieceOfNewsLeadsWhereItSays) {
  // Each case gives the banner's screen name and id, the screen that should open and the week that
  // should then be chosen. An empty name means that the tap opens nothing, as for names that the
  // menu doesn't know.
  struct {
    const char *screen, *about, *opens;
    int week = 0;
  } cases[] = {
      {"StoryMode", "second", "weeks", 1},     {"FreePlay", "second", "songs", 1},
      {"character", "volta", "look"},          {"search_ant", "ant", "songs"},
      {"achievements", "all", "achievements"}, {"TwoVimmer", "first", "ways"},  // which tells what opens it
      {"../scenes/Home", "first", ""},         {"of tomorrow", "first", ""},
  };
  for (auto& [screen, about, opens, week] : cases) {
    level->songData->localAdsBanners.clear();
    // Two banners are added but only the "local" one counts as news, so there must be no button to
    // a next piece.
    for (const char* kind : {"of no kind", "local"}) {
      auto& banner = level->songData->localAdsBanners.emplace_back();
      banner.adsId = kind;
      banner.text = "News";
      banner.screenName = screen;
      banner.screenId = about;
    }
    level->ChooseWeek(0);
    Open();
    EXPECT_FALSE(FindShown("Next")) << "there is one piece of news";
    Tap("News");
    Play(0.3f);
    EXPECT_EQ(Screens::GetSeen().screen, opens) << screen;
    EXPECT_EQ(bool(FindShown("Back")), Screens::IsAnyOpen()) << screen << " can be left again";
    EXPECT_EQ(level->currentWeek(), week) << screen;
    // Screens can lie on top of each other, so they are closed until none is left and the next
    // case starts from the bare menu.
    for (; Screens::IsAnyOpen(); Play(0.5f)) Screens::Close();
  }
}

TEST_F(Menu, SpeaksAnotherLanguageAtOnce) {
  auto& banner = level->songData->localAdsBanners.emplace_back();
  banner.adsId = "local";
  banner.text = "News";
  Open();
  Screens::Open("language");
  Play(0.5f);
  Tap("Deutsch");
  Play(0.1f);
  // The menu is already loaded when the language changes, so its texts must be replaced in place.
  // "Neues" shows that a banner's text from the catalogue is translated as well.
  for (const char* text : {"Spielen", "Anonym", "Neues", "Laden"}) EXPECT_TRUE(IsTextShown(text)) << text;
}

TEST_F(Menu, TellsOfEventsUntilTheyClose) {
  auto& event = level->songData->eventDataMasters.emplace_back();
  event.eventId = event.eventName = "Lamps";
  event.startTime = "01/01/2020 12:00:00AM";
  // The event ended long ago but closes in 2090, and it is the closing time that decides whether
  // the menu still tells of it.
  event.endTime = "01/01/2021 12:00:00AM";
  event.closeTime = "01/01/2090 12:00:00AM";
  auto& banner = level->songData->localAdsBanners.emplace_back();
  banner.adsId = "local";
  banner.text = "An address";
  banner.url = "file:///etc/passwd";
  Open();
  level->songData->listSong.front().opCharacterIcon.name = "nobody";
  RemoteConfig::onRemoteConfigLoad();
  Play(0.1f);
  EXPECT_FALSE(log.Has("nobody")) << "no neighbour lives there";
  Tap("An address");
  // A banner whose address is a file is refused with a line in the log.
  EXPECT_TRUE(log.Has("not opened"));
  Tap("Next");
  EXPECT_TRUE(IsTextShown("Lamps"));

  // With banners switched off the event is the only news left, so it shows without a tap on Next.
  GameConfig.LOCAL_ADS_BANNER_ENABLE = 0;
  Open();
  HaveScene("EventRegular");
  Tap("Lamps");
  Play(0.5f);
  EXPECT_EQ(Scenes::ActiveName(), "EventRegular");
  EXPECT_TRUE(level->eventService.IsCurrentRegularEvent("Lamps"));

  Open();
  // The closing time moves into the past after the news has been drawn. The tap must check it
  // again, stay in the menu and take the news away.
  event.closeTime = event.endTime;
  Tap("Lamps");
  Play(0.5f);
  EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5");
  EXPECT_FALSE(IsTextShown("Lamps"));
}

TEST_F(Menu, AButtonForTheSeasonTakesThePlaceOfItsNews) {
  auto& event = level->songData->eventDataMasters.emplace_back();
  event.eventId = event.eventName = "Lamps";
  event.startTime = "01/01/2020 12:00:00AM";
  event.endTime = "01/01/2090 12:00:00AM";
  auto& button = Object::Make("Season").Add<RegularEventButtonController>();
  auto isThere = [&](int newsEnabled) {
    // UpdateInfo is called by hand because the setting or the dates have just changed. The button
    // shows only while banners are off and the event runs, so the event isn't announced twice.
    GameConfig.LOCAL_ADS_BANNER_ENABLE = newsEnabled;
    button.UpdateInfo();
    return button.Owner().IsActive();
  };
  EXPECT_FALSE(isThere(1));
  EXPECT_TRUE(isThere(0));
  event.endTime = event.startTime;
  EXPECT_FALSE(isThere(0));
}

TEST_F(Menu, StartsOnlyOpenWeeks) {
  // The second week is closed, so starting it must leave the player in the menu.
  level->ChooseWeek(1);
  Controller().OnClickStartStoryMode();
  Play(0.5f);
  EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5");

  level->ChooseWeek(0);
  // The first tap opens the weeks, and the second, on the button of the same name there, starts
  // the chosen one with its first song.
  Tap("Play");
  Play(0.5f);
  Tap("Play");
  Play(0.5f);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
  EXPECT_EQ(level->GetCurrentSong()->id, "ant");
}

TEST_F(Menu, AGemOpensAWeekOnce) {
  level->ChooseWeek(1);
  Controller().OnClickTryWeekWithGem();
  EXPECT_FALSE(level->weeks.IsWeekUnlocked(GameMode::StoryMode, 1));  // there is no gem
  Screens::Close();                                                   // but a shop

  PlayerData::SetGem(1);
  Tap("Play");
  Play(0.5f);
  Tap("Gem");
  // This call follows right after the tap, like a double tap. With one gem the purse must end at 0
  // and the game must still begin.
  Controller().OnClickTryWeekWithGem();
  Play(0.5f);
  EXPECT_TRUE(level->weeks.IsWeekUnlocked(GameMode::StoryMode, 1));
  EXPECT_EQ(PlayerData::GetGem(), 0);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
}

TEST_F(Menu, AWeekThatCannotBeLoadedCostsNothing) {
  PlayerData::SetGem(1);
  level->ChooseWeek(1);
  // Cat is the only song of the second week, so without it the week can't be loaded. That has to
  // be found out before the gem is spent or the week opened.
  level->songs.GetSong("cat")->isIncludeInBuild = false;
  Controller().OnClickTryWeekWithGem();
  Play(0.5f);
  EXPECT_FALSE(level->weeks.IsWeekUnlocked(GameMode::StoryMode, 1));
  EXPECT_EQ(PlayerData::GetGem(), 1);
  EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5");
}

TEST_F(Menu, WithoutItsAdAWeekStaysClosed) {
  // These are ten times Clip::rate zero samples: silence that is still playing when the failed try
  // is checked.
  auto music = std::make_shared<Clip>(std::vector<std::int16_t>(10 * Clip::rate));
  AudioManager2::Instance().PlayBGMusic(music, false);
  level->ChooseWeek(1);
  Controller().OnClickTryWeekWithAds();
  Play(0.5f);
  EXPECT_TRUE(AudioManager2::Instance().IsPlayingBGM());  // the menu goes on
  EXPECT_EQ(Scenes::ActiveName(), "ModeSelect5");
  EXPECT_FALSE(level->weeks.IsWeekUnlocked(GameMode::StoryMode, 1));
  // Until here no ad could be shown. Now one can, and after Watch the week opens and starts.
  AdsByHand ads;
  Controller().OnClickTryWeekWithAds();  // the menu can be used again
  Play(0.3f);
  ads.Watch();
  Play(0.3f);
  EXPECT_TRUE(level->weeks.IsWeekUnlocked(GameMode::StoryMode, 1));
  EXPECT_EQ(Scenes::ActiveName(), "Game");
}
