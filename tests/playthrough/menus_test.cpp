/*
 * Walks through the menus of the program without a window, over a song list that each test
 * chooses. Start writes that list into the home folder, builds the engine on it and adds the
 * commands that scripts use, so it comes before any script. Most tests then play a walk from a
 * file. The last one opens screen after screen in each shape and language, while Signs lays out
 * the labels on display again and notes those that do not fit.
 */
#include <fmt/format.h>

#include "core/time/clock_commands.h"
#include "engine/draw/label.h"
#include "engine/draw/screen.h"
#include "engine/driver/script.h"
#include "engine/objects/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/shown.h"
#include "names_are_songs.h"
#include "played_song.h"
#include "screens/shop/shop_commands.h"
#include "ui/popups/ad_card.h"
#include "ui/ui_commands.h"
#include "ui/widgets/text_ellipsis.h"

using namespace quorvel;

namespace {

// Songs in some 40 mods, as players meet them: titles that are long or written otherwise, faces that this
// game lacks, and a few that one looks for. Every fifth one costs coins.
std::string Songs(int count) {
  const std::string titles[] = {
      "Lamp {}", "夜明けの灯台 {}", "Étoile {}",
      "The Unreasonably Long Ballad of the Lighthouse Keeper Who Never Whistled {}"};
  // A mod holds at least four songs. 2000 songs make 40 mods of 50, 200 make 40 of 5, and 10 make
  // three, with 4, 4 and 2.
  const int inMod = std::max(count / 40, 4);
  std::string all;
  for (int i = 0; i < count; ++i) {
    const int mod = i / inMod, week = i / 4;
    // Three titles are fixed so that one walk can look for them in a list of any size used here:
    // places 0, 6 and 9 of 10, or 0, 1001 and 1999 of 2000. The rest take the four patterns in
    // turn.
    const std::string title = i == 0               ? "Salt and Sparks"
                              : i == count / 2 + 1 ? "Nuit à Zürich"
                              : i == count - 1     ? "The Very Last One"
                                                   : fmt::format(fmt::runtime(titles[i % 4]), i);
    // Doubled braces stand for single ones in the JSON. Song 6 and every seventh after it name a
    // face that does not exist. The day is i % 28 + 1, so it stays between 1 and 28.
    all += fmt::format(
        R"({}{{"id": "song-{}", "songName": "{}", "singer": "The Harbour Master's Orchestra {}", "weekId": "week-{}",
           "modId": "mod-{}", "modName": "Mod {}", "opCharacterIcon": "@characters/{}/icon.neutral", "bpm": 120,
           "unlock": true, "createdDate": "2026-01-{:02}"}})",
        i ? ", " : "", i, title, mod, week, mod, mod, i % 7 == 6 ? "nobody" : "wick", i % 28 + 1);
  }
  return all;
}

// The whole program, with a stage on which nobody sings.
class Playthrough : public PlayedSong {
 protected:
  // The base's SetUp is deliberately not called: these scenes and the song list have to be in the
  // home folder before Start builds the engine.
  void SetUp() override {
    Screen::The().SetWindow({1080, 1920});  // a test before this one may have left a wide one
    Screen::The().SetOrientation(Orientation::portrait);
    for (const char* scene : {"Game", "GameTwoVimmer", "GameLandscape"})
      WriteFile(home / "scenes" / (std::string(scene) + ".json"),
                R"({"components": [{"type": "Canvas"}, {"type": "Label", "text": "On stage"}]})");
  }
  void Start(const std::string& songs) {
    WriteFile(home / "SongData.json", R"({"listSong": [)" + songs + "]}");
    engine.emplace(Options{.headless = true,
                           .data = home / "player",
                           .seed = 1,
                           .content = {home / "", "assets", "build/content"}});
    AddUiCommands();
    AddPlayCommands();
    AddShopCommands();
    AdCard::Offer();
    PlayerData::IsAppJustStarted = true;
  }
  NamesAreSongs namesAreSongs;
  static constexpr const char* three = R"(
      {"id": "salt-and-sparks", "songName": "Salt and Sparks", "singer": "Lantern Quay", "weekId": "lantern-quay", "unlock": true},
      {"id": "rope-and-reel", "songName": "Rope and Reel", "singer": "Lantern Quay", "weekId": "lantern-quay", "unlock": true},
      {"id": "half-past-dusk", "songName": "Half Past Dusk", "singer": "Clock Hill", "weekId": "clock-hill", "unlock": true})";
};

// Which texts can be read, and where.
class Signs {
 public:
  // Reads what is on display at this moment and adds to faults, so one Signs can gather from many
  // screens.
  void Look() { Visit(ShownNow()); }
  std::string faults;

 private:
  void Visit(const std::vector<engine::Shown>& shown) {
    for (auto& one : shown) {
      if (auto label = one.object->Get<Label>(); label && !label->text.empty()) Visit(*label);
      Visit(one.children);
    }
  }

  void Visit(const Label& label) {
    const Anchoring* place = label.Owner().Anchored();
    if (!place || place->Area().width <= 0 || label.Owner().Get<TextEllipsis>()) return;
    const Vec2 room{place->Area().width, place->Area().height};
    Font& font = label.font ? *label.font : *Font::Usual();
    // A copy, so that the label itself keeps its size. A label that may shrink is measured at the
    // size it would shrink to, not at the one it asks for.
    TextStyle style = label;
    if (label.smallest > 0) style.size = SizeToFit(font, label.text, style, room, label.smallest);
    TextLayout text;
    LayOut(text, font, label.text, style, room.x);
    constexpr float air = 4;  // below the letters
    // In a room of 200 by 40 a text may be 201 wide and 44 high. Beyond that, with a word cut in
    // two, or at a size below 18, it is noted, even if it fits otherwise.
    if (text.cutsWord || text.size.x > room.x + 1 || text.size.y > room.y + air || style.size < 18)
      faults += fmt::format("{} ({}) at size {}\n", label.text, label.Owner().Parent()->name, style.size);
  }
};

}  // namespace

TEST_F(Playthrough, EveryButtonOfTheMenusLeadsWhereItSays) {
  Start(three);
  Scenes::Load("Home");
  EXPECT_TRUE(Script::Play("tests/playthrough/menus.walk"));
}

TEST_F(Playthrough, GiftsDrawsAndTheShopGiveOnceHoweverOftenOneTaps) {
  Start(three);
  PlayerData::SetNumberTimePlaySong(2);  // whoever has only had the lesson is greeted by nobody
  PlayerData::LoginBonusShownThisSession = false;
  AddClockCommands();
  EXPECT_TRUE(Script::Play("tests/playthrough/shop.walk"));
}

TEST_F(Playthrough, WeeksAreFoundByFingersKeysAndPads) {
  Start(three);
  EXPECT_TRUE(Script::Play("tests/playthrough/weeks.walk"));
}

TEST_F(Playthrough, ASongIsFoundAmongFewOnAWideScreen) {
  Start(Songs(10));  // of which the one that a pad comes to first has no price
  // The same walk is played here wide and in German and below upright and in Japanese, so its
  // steps must not depend on either.
  EXPECT_TRUE(Script::Play("turn", "wait 0.1\nturn 21:9\nlanguage de"));
  EXPECT_TRUE(Script::Play("tests/playthrough/songs.walk"));
}

TEST_F(Playthrough, ASongIsFoundAmongTwoThousand) {
  Start(Songs(2000));
  EXPECT_TRUE(Script::Play("turn", "wait 0.1\nturn upright\nlanguage ja"));
  EXPECT_TRUE(Script::Play("tests/playthrough/songs.walk"));
}

TEST_F(Playthrough, WhatMenusSayFitsInEveryLanguageAndShape) {
  Start(Songs(200));
  ASSERT_TRUE(Script::Play(
      "options",
      "wait 0.1\nconfig CUSTOM_SONG_OPTION_ENABLE 1\nconfig UNLOCK_CUSTOM_SONG_OPTION_DEFAULT 0\n"
      "config IS_ENABLE_ONLINE_MODE 1"));
  const auto languages = GameConfig.LANGUAGES_CODE;  // of which the menus may learn more
  for (const char* shape : {"upright", "wide"})
    for (const std::string& language : languages) {
      ASSERT_TRUE(Script::Play(
          "menu", fmt::format("turn {}\nlanguage {}\nscene ModeSelect5\nwait 0.3", shape, language)));
      Signs signs;
      signs.Look();
      for (const char* screen : {"ways", "songs", "practice", "weeks", "song-options song-0", "two-players",
                                 "hold", "boosts", "shop", "gacha", "pier-machine", "login-bonus"}) {
        ASSERT_TRUE(Script::Play(screen, fmt::format("open {}\nwait 0.1", screen)));
        signs.Look();
        // Closes the screen again, so that the next one is read without this one beneath it.
        ASSERT_TRUE(Script::Play("back", "key 27\nwait 0.1"));
      }
      ASSERT_TRUE(Script::Play("battles", "scene Battle\nwait 0.5"));
      signs.Look();
      ASSERT_TRUE(Script::Play("search", "tap Custom\nwait 0.5"));
      signs.Look();
      ASSERT_TRUE(Script::Play("outcome", "key 27\nwait 0.2\nopen battle-result\nwait 3"));
      signs.Look();
      EXPECT_EQ(signs.faults, "") << shape << " " << language;
    }
}
