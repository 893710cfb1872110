// What a ball's song can show, for scenes that ask for it.
#include "engine/objects/template.h"
#include "modes/tiles_hop/song_film.h"
#include "modes/tiles_hop/tiles_hop_game_ui.h"
#include "ui/screen_test.h"

using namespace quorvel;
using namespace quorvel::TilesHop;

class TilesHopScreen : public ScreenTest {};

TEST_F(TilesHopScreen, ShowsTheWordForAHit) {
  // The path in scoreBonusText and the name of the child must agree, or the effect has no text to
  // play on. The child takes its parts from hud/judgement.
  WriteFile(home / "hud.json", R"({"components": [{"type": "TilesHopGameUI", "scoreBonusText": "/Word"}],
                                   "children": [{"extends": "hud/judgement", "name": "Word"}]})");
  Assets::AddRoot(home);
  Object& hud = Templates::Instantiate("hud");
  hud.Get<TilesHopGameUI>()->PlayScoreBonusTextEffect(Judgement::COOL, "128");
  const auto word = hud.InChildren<TextScoreBonusEffect>();
  EXPECT_TRUE(word->gTextCool->IsOn());
  EXPECT_FALSE(word->gTextPerfect->IsOn());
  EXPECT_EQ(word->gTextCool->order, 25);
}

TEST_F(TilesHopScreen, NobodyWaitsForAFilmOfTheWeb) {
  auto& film = Object::Make("film").Add<MyYoutubePlayer>();
  std::string told;
  film.OnYoutubeLoadedError.Add(film, [&] { told += "gone "; });
  film.OnVideoReadyToStart.Add(film, [&] { told += "go on"; });
  film.LoadYoutubeVideo(film.Owner().Add<YoutubeController>(), "https://films.example/tilt");
  film.PreLoadVideo("https://films.example/tilt");
  // Both events arrive within the two calls, with no frame played in between, and the error comes
  // first. A silent player would leave the string empty, and whoever waits for the film would wait
  // on.
  EXPECT_EQ(told, "gone go on");
}
