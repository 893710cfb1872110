// A player who looks for a song, listens to it and sings it.
#include "ads/analytics.h"
#include "ads_by_hand.h"
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"
#include "engine/input/keys.h"
#include "engine/objects/scene.h"
#include "engine/objects/template.h"
#include "engine/widgets/input_field.h"
#include "selection/songs/free_play_controller.h"
#include "selection/songs/music_player_screen.h"
#include "selection/songs/practice_tabs.h"
#include "selection/songs/song_disc_avatar.h"
#include "selection/songs/song_option_popup.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

// Six songs of three mods. The last one costs coins.
class Songs : public ScreenTest {
 protected:
  Songs() {
    HaveScene("Game");
    Assets::AddRoot("build/content");
    auto catalogue = std::make_shared<SongData>();
    const char* names[] = {"Café Noir", "Anchor", "Bell", "Candle", "Dusk", "Ember"};
    for (int i = 0; i < 6; ++i) {
      Song& song = catalogue->listSong.emplace_back();
      song.id = song.songName = names[i];
      song.singer = i == 4 ? "Bell and Sons" : "band";
      song.modId = song.modName = i < 2 ? "Harbour" : i < 4 ? "Hill" : "Hollow";
      song.weekId = "week " + song.modId;
      song.createdDate = i == 3 ? "2027-01-01" : "2026-01-01";
    }
    catalogue->listNewSongsID = {"Candle"};
    level = world.Kept().Add<LevelController>();
    level->PrepareListSong(catalogue);
    Open("FreePlay");
    world.ActiveScene().InChildren<FreePlayController>()->SelectListSong(  // the tab outlives a test
        ListSongController::ALL_SONGS, true, "", 0);
  }
  void Open(const std::string& screen) {
    Keep("ModeSelect5subScene", std::string());  // otherwise the menu opens where the player was last
    Scenes::Load("ModeSelect5");
    Play(0.3f);
    world.ActiveScene().Get<SceneController>()->OpenSubScreen(screen);
    Play(0.3f);
  }
  ListSongController& List() { return *world.ActiveScene().InChildren<ListSongController>(); }
  std::string Listed() {
    std::string names;
    for (auto& song : List().Songs()) names += song->songName + " ";
    return names;
  }
  void Search(const std::string& text) {
    world.ActiveScene().InChildren<InputField>()->Set(text);
    Frame();
  }
  void Press(std::initializer_list<int> keys) {
    for (int key : keys)
      for (auto way : {InputEvent::keyDown, InputEvent::keyUp}) {
        Input::The().Feed({.kind = way, .id = key});
        Play(0.2f);
      }
  }
  void GoBack() {
    auto& song = World::The().ActiveScene().Add<SceneController>();
    Frame();
    song.GoBack(level->presentPlay.from);
    Play(0.6f);
  }
  std::string Sung() { return Scenes::ActiveName() == "Game" ? level->GetCurrentSong()->id : ""; }

  Ref<LevelController> level;
};

}  // namespace

TEST_F(Songs, AreFoundByAnyPartOfTheirNamesWithOrWithoutAccents) {
  for (auto [text, found] :
       std::initializer_list<std::pair<std::string, std::string>>{{"cafe", "Café Noir "},
                                                                  {"CAFÉ", "Café Noir "},
                                                                  {"bell", "Bell Dusk "},
                                                                  {"hollow", "Dusk Ember "},
                                                                  {"zz", ""}}) {
    Search(text);
    EXPECT_EQ(Listed(), found) << text;
    EXPECT_EQ(bool(FindShown("Nothing")), found.empty());
  }
  Search("bell");
  EXPECT_FALSE(FindShown("Harbour")) << "nothing was found in this mod";
  Tap("Hollow");
  EXPECT_EQ(Listed(), "Dusk Ember ");
  EXPECT_TRUE(FindShown("Hill")) << "choosing a mod ends the search";
}

TEST_F(Songs, StandInTabsThatArePinnedAndComeBack) {
  Tap("New");
  EXPECT_EQ(Listed(), "Bell Candle Café Noir Anchor Dusk Ember ") << "the mod with the newest song leads";
  Tap("More");  // of the last open row
  Play(0.2f);
  Tap("Favourite");
  Tap("Favorite");
  EXPECT_EQ(Listed(), "Dusk ");
  Search("ember");
  Tap("Hollow");
  Tap("Pin");
  Frame();
  EXPECT_GT(PlayerData::GetModPinStatus(GameMode::FreePlay, "Hollow"), 0);
  EXPECT_LT(FindShown("Hollow")->at.x, FindShown("Harbour")->at.x);
  Tap("Back");
  Play(0.5f);
  EXPECT_FALSE(Screens::IsAnyOpen());
  Open("FreePlay");
  EXPECT_EQ(Listed(), "Dusk Ember ");
}

TEST_F(Songs, AreGoneOnWithFromWhereThePlayerComesBack) {
  std::erase(level->songs.allSongs, level->songs.GetSong("Anchor"));  // a mod may have a single song
  level->songs.UpdateListSong();
  Open("FreePlay");
  Press({Key::down, Key::up, Key::right, Key::right, Key::right, Key::right, Key::right, Key::enter});
  EXPECT_EQ(Listed(), "Dusk Ember ") << "keys reach the last tab, which lies beyond the edge";
  Tap("Dusk");
  Play(0.5f);
  ASSERT_EQ(Sung(), "Dusk");
  level->presentPlay.song = level->songs.GetSong("Café Noir");  // which has followed it
  GoBack();
  EXPECT_EQ(Listed(), "Café Noir ");
  EXPECT_TRUE(FindShown("Harbour")) << "its tab is in sight";
  Press({Key::enter, Key::enter});  // the first one shows what the second does
  Play(0.5f);
  EXPECT_EQ(Sung(), "Café Noir");
}

TEST_F(Songs, SayThatTheStoryOpensThemBeforeTheFirstThatWaits) {
  GameConfig.CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE = GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 1;
  const auto noticeAt = [&] {
    List().loadListSong(ListSongController::ALL_SONGS);
    const auto songs = List().Songs();
    return std::ranges::find(songs, nullptr) - songs.begin();
  };
  PlayerData::SetSongUnlocked(GameMode::FreePlay, "Anchor", 1);
  EXPECT_EQ(noticeAt(), 2);
  Keep("high_score_star_Anchor", 3);  // has opened the next one
  EXPECT_EQ(noticeAt(), 3);
}

TEST_F(Songs, LeadToTheBoardOfTheirWayToPlay) {
  EXPECT_FALSE(FindShown("Ranking")) << "nobody can be asked";
  GameConfig.IS_CALL_API_REQUEST = 1;
  for (auto [mode, hasBoard] : {std::pair{GameMode::TwoVimmer, false}, {GameMode::FreePlayNoteUp, true}}) {
    Screens::Open("songs", "", SongList{.mode = mode});
    Play(0.3f);
    EXPECT_EQ(bool(FindShown("Ranking")), hasBoard) << NameOf(mode);
  }
  Tap("Ranking");
  EXPECT_EQ(Screens::GetSeen().screen, "leaderboard");
  EXPECT_EQ(Screens::GetSeen().about, "FreePlayNoteUp");
  EXPECT_TRUE(Analytics::HasSent("INavigationMenu:click:Leaderboard_FreePlayNoteUp"));
  GameConfig.IS_CALL_API_REQUEST = 0;
}

TEST_F(Songs, ThatFollowedAFoundOneEndItsSearch) {
  Search("dusk");
  Tap("Dusk");
  Play(0.5f);
  ASSERT_EQ(Sung(), "Dusk");
  level->presentPlay.from.about = "dusk";  // as an achievement asks for it
  level->presentPlay.song = level->songs.GetSong("Anchor");
  GoBack();
  EXPECT_EQ(world.ActiveScene().InChildren<InputField>()->Text(), "");
  EXPECT_TRUE(FindShown("Anchor"));
  EXPECT_TRUE(FindShown("Harbour")) << "all tabs are back";
}

TEST_F(Songs, HaveTheirOwnPricesAgainWhenWhatLayOverThemCloses) {
  Screens::Open("songs", "", SongList{.mode = GameMode::TwoVimmer});
  Play(0.3f);
  ASSERT_TRUE(FindShown("Price"));
  ListSongController& below = *Screens::Cover()->Owner().InChildren<ListSongController>();
  Screens::Open("songs", "", SongList{.mode = GameMode::FreePlay});
  PlayerData::SetSongUnlocked(GameMode::FreePlay, "Ember", 1);
  Play(0.3f);
  below.Refresh();  // as a download does that ends now
  Screens::Close();
  Play(0.5f);
  EXPECT_TRUE(FindShown("Price")) << "it is open in another way to play";
}

TEST_F(Songs, StandBesideEachOtherOnAWideScreen) {
  Screen::The().SetWindow({1920, 1080});
  Screen::The().FollowWindow();
  Frame();
  EXPECT_EQ(FindShown("Anchor")->at.y, FindShown("Café Noir")->at.y);
  EXPECT_GT(FindShown("Anchor")->at.x, FindShown("Café Noir")->at.x);
  Screen::The().SetWindow({1080, 1920});
}

TEST_F(Songs, ArePaidOnceTheyAreThereWithTheCoinsThatAreLeft) {
  PlayerData::SetCoin(120);
  Search("ember");
  Tap("Ember");
  Play(0.3f);
  Tap("Yes");
  PlayerData::SetCoin(119);  // spent elsewhere, while it loads
  Play(0.5f);
  EXPECT_EQ(Sung(), "");
  EXPECT_EQ(PlayerData::GetCoin(), 119);
  Screens::Close();  // the shop
  PlayerData::SetCoin(120);
  Tap("Ember");
  Play(0.3f);
  Tap("Yes");
  Play(0.5f);
  EXPECT_EQ(Sung(), "Ember");
  EXPECT_TRUE(IsTextShown("Unlocked!"));
  EXPECT_EQ(PlayerData::GetCoin(), 0);
}

TEST_F(Songs, AskNothingOfTwoPlayersWhoCannotPay) {
  PlayerData::SetCoin(0);
  Open("TwoVimmer");
  Search("ember");
  Tap("Ember");
  Play(0.3f);
  Tap("Yes");
  Play(0.5f);
  EXPECT_EQ(Screens::GetSeen().screen, "shop");
}

TEST_F(Songs, AreSungAsTheyWereTappedWhateverTheirCellShowsByThen) {
  Tap("Anchor");
  Search("dusk");
  Play(0.5f);
  EXPECT_EQ(Sung(), "Anchor");
}

TEST_F(Songs, AreSungAsTheirDrawerSays) {
  WriteFile(home / "scenes/GameDownToUp.json", "{}");
  const SongPtr dusk = level->songs.GetSong("Dusk");
  dusk->SetSwapCharacterUnlocked();
  dusk->SetNoteUpUnlocked(GameMode::FreePlay);
  Tap("More");
  Play(0.2f);
  Tap("Sides");
  Tap("Direction");
  List().Refresh();  // as a preview or another difficulty does
  Tap("Dusk");
  Play(0.5f);
  EXPECT_TRUE(level->presentPlay.isSwapCharacter);
  EXPECT_EQ(level->presentPlay.mode, GameMode::FreePlayNoteUp);
}

TEST_F(Songs, LeaveNothingToChooseInASolo) {
  HaveScene("GameCharTestSimulatorV2");
  Open("CharacterTest");
  Tap("More");
  Play(0.2f);
  EXPECT_TRUE(FindShown("Favourite"));
  EXPECT_FALSE(FindShown("Sides"));
  EXPECT_FALSE(FindShown("Difficulty"));
}

TEST_F(Songs, ChanceTakesOneThatIsOpen) {
  Search("hollow");
  Tap("Random song");
  Play(0.5f);
  EXPECT_EQ(Sung(), "Dusk");
}

TEST_F(Songs, ChanceOffersOneThatThePlayerCanPayForWhereNoneIsOpen) {
  Search("ember");
  for (int coins : {119, 120}) {
    PlayerData::SetCoin(coins);
    Tap("Random song");
    Play(0.3f);
    EXPECT_EQ(bool(FindShown("Yes")), coins == 120);
    EXPECT_TRUE(IsTextShown(Translated("Not enough coin!")));
  }
  EXPECT_EQ(PlayerData::GetCoin(), 120) << "it asks first";
}

TEST_F(Songs, AreOfferedToPractiseByModsOfTheStory) {
  level->weeks.UnlockWeek(1, GameMode::StoryMode);
  Open("PracticeFreePlay");
  const auto tabs = world.ActiveScene().AllInChildren<FreePlayTabHeader>();
  ASSERT_EQ(tabs.size(), 5u) << "all, new and favourite ones, and the two mods that the story has opened";
  tabs.back()->Select();
  EXPECT_EQ(Listed(), "Bell Candle ");
  Tap("Candle");
  Play(0.5f);
  ASSERT_EQ(Sung(), "Candle");
  GoBack();
  Press({Key::enter, Key::enter});  // the first one shows what the second does
  Play(0.5f);
  EXPECT_EQ(Sung(), "Candle") << "the main key begins where the player was";
}

// ---- options ----

TEST_F(Songs, CanBePlayedInPartAndByThemselvesWhichLastsForOnePlay) {
  level->gameDifficultMode = Difficulty::hard;
  auto popup = Screens::Open<SongOptionPopup>("song-options", "Anchor");
  Play(0.3f);
  EXPECT_EQ(level->gameDifficultMode, Difficulty::hard);
  popup->Owner().InChildren<SelectMode>()->NextMode();
  EXPECT_EQ(level->gameDifficultMode, Difficulty::hell);
  popup->Close();
  Play(0.5f);
  EXPECT_EQ(level->gameDifficultMode, Difficulty::hard);

  popup = Screens::Open<SongOptionPopup>("song-options", "Anchor");
  Play(0.3f);
  Tap("Opponent");
  for (auto& field : popup->Owner().AllInChildren<InputField>())
    field->Set("99999999999");  // too large: none
  popup->Owner().AllInChildren<InputField>().front()->Set("30");
  popup->Play();
  Play(0.5f);
  const quorvel::Play play = level->presentPlay;
  EXPECT_EQ(Sung(), "Anchor");
  EXPECT_TRUE(Analytics::HasSent("FreePlay:PlaySong:Anchor"));
  EXPECT_TRUE(play.isSwapCharacter);
  EXPECT_EQ(play.startTimeCustom, 30);
  EXPECT_EQ(play.endTimeCustom, 0);

  Open("FreePlay");
  Tap("Bell");
  Play(0.5f);
  EXPECT_EQ(level->presentPlay.startTimeCustom, 0);
  EXPECT_FALSE(level->presentPlay.isSwapCharacter);
}

// ---- listening ----

TEST_F(Songs, AreHeardOneAfterTheOtherUntilOneIsSung) {
  for (const char* name : {"Anchor", "Dusk"})
    WriteFile(home / "Audio/previews" / (std::string(name) + ".ogg"), Assets::Read("Audio/gameOver.ogg"));
  Open("FreePlay");
  auto player = MusicPlayerScreen::ins;
  player->Play(level->songs.GetSong("Anchor"));
  auto face = [](const char* song) { return SongDiscAvatar::ins->getAvatar(song).name; };
  EXPECT_EQ(face("foghorn-serenade"), "characters/skipper/icon.neutral");
  EXPECT_EQ(face("Anchor"), "characters/pip/icon.neutral") << "who sings everywhere";
  player->OnClickButtonPause();  // before it has come
  Play(0.2f);
  EXPECT_FALSE(player->IsPlaying());
  player->OnClickButtonPlay();
  EXPECT_TRUE(player->IsPlaying());
  player->OnClickButtonNext();
  EXPECT_EQ(player->Current()->id, "Dusk");
  player->OnClickButtonNext();
  EXPECT_EQ(player->Current()->id, "Anchor");
  Tap("Bell");
  Frame();
  EXPECT_FALSE(player->Current());
}

TEST_F(Songs, OfferToBeHeardOnlyWhereAPlayerIs) {
  WriteFile(home / "Audio/previews/Anchor.ogg", Assets::Read("Audio/gameOver.ogg"));
  Open("FreePlay");
  EXPECT_TRUE(FindShown("Listen"));
  Object& elsewhere = Templates::Instantiate("ui/song-row", &World::The().ActiveScene());
  elsewhere.Get<SongUI>()->SetInfo(level->songs.GetSong("Anchor"));
  EXPECT_FALSE(elsewhere.Find("Tile/Listen")->IsActive());
}
