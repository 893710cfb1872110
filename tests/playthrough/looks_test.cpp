// A player who makes the show their own: one of everything that can be chosen is bought, used and changed, is
// still there the next day, and is seen in a song.
#include "charts/data_event_handler.h"
#include "charts/lanes.h"
#include "core/values/main_storage.h"
#include "engine/driver/script.h"
#include "engine/motion/figure.h"
#include "engine/objects/template.h"
#include "engine/widgets/image.h"
#include "engine/widgets/shown.h"
#include "hud/intro_data.h"
#include "lanes/touch_effect.h"
#include "play/combo_text_effect.h"
#include "play/health_bar.h"
#include "play/text_score_bonus_effect.h"
#include "played_song.h"
#include "selection/looks/look_lists.h"
#include "stage/map_data.h"
#include "stage/scenery.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/ad_card.h"
#include "ui/ui_commands.h"

using namespace quorvel;

namespace {

class OwnShow : public PlayedSong {
 protected:
  void Start() {
    AddUiCommands();
    AdCard::Offer();
    Do("scene ModeSelect5\nwait 0.5");
  }
  // The engine goes first, before the assets that its objects may still use. After that the
  // program is built again from nothing, so whatever the test finds in use afterwards was read
  // back from what the player has stored.
  void Restart() {
    engine.reset();
    Assets::Reset();
    ForgetThisRun();
    PlayedSong::SetUp();
    Start();
  }
  void Do(const std::string& lines) {
    ASSERT_TRUE(Script::Play("looks", lines)) << lines << "\n" << DescribeShown();
  }
  void Open(const LookList& list) {
    Do("tap \"Choose looks\"\nwait 0.4\ntap " + std::string(list.link) + "\nwait 0.7");
  }
  void Leave() { Do("tap Back\nwait 0.4\ntap Back\nwait 0.4"); }

  // The first that is not everybody's.
  static CustomObjectResource Favourite(const LookList& list) {
    // The comparison serves as the index: 1 when there are several items, 0 when there is a single
    // one. An empty list makes at() throw. With one item the result is the usual look, which the
    // buying loop skips.
    const auto all = list.Items();
    return all.at(all.size() > 1);
  }
};

PicturePtr PictureOf(const std::string& name) { return Assets::Load<Picture>(name); }

// Lists show a small picture of it.
PicturePtr WholeOf(std::string icon) { return PictureOf(icon.erase(icon.find("icon."), 5)); }

}  // namespace

TEST_F(OwnShow, IsBoughtUsedKeptAndSung) {
  Start();
  Do("earn coin 5000\nearn gem 50");
  for (auto& list : lookLists) {
    const CustomObjectResource look = Favourite(list);
    const std::string usual = list.Kind().usual;
    if (look.id == usual) continue;  // there is no other one yet
    Open(list);
    // An ad has to play to its end before the look is unlocked, so it is given 12 where a payment
    // gets 0.5.
    const bool isForAd = look.UnlockTypeRuntime == UnlockType::BY_ADS;
    Do("tap " + look.id + "\nwait 0.7\ntap Unlock\nwait " + (isForAd ? "12" : "0.5"));
    // Unlocking already puts the look to use. The usual one is used in between, so that the last
    // "Use" has something to change.
    EXPECT_EQ(list.Kind().InUse(), look.id);
    Do("tap " + usual + "\nwait 0.7\ntap Use\nwait 0.5");
    EXPECT_EQ(list.Kind().InUse(), usual);
    Do("tap " + look.id + "\nwait 0.7\ntap Use\nwait 0.5");
    Leave();
  }

  Restart();
  for (auto& list : lookLists) {
    Open(list);
    Do("expect \"In use\"\nexpect \"" + Favourite(list).GetDisplayName() + "\"");
    Leave();
  }

  auto wanted = [](Look look) { return Favourite(LookList::Of(look)); };
  const std::string stage = wanted(Look::stage).id;
  LaneGameController& game = Load("salt-and-sparks");
  Play(game, nullptr, 1);
  const MapData& map = *game.mapData;
  auto headOf = [&](Look look) {  // lists show the shoulders, too
    const std::string portrait = wanted(look).iconSprite;
    // Swaps what follows the last dot for "neutral", so a portrait "a/icon.b" leads to the head
    // "a/icon.neutral".
    return PictureOf(portrait.substr(0, portrait.rfind('.')) + ".neutral");
  };
  EXPECT_EQ(map.myPlayer->icon, headOf(Look::player));
  EXPECT_EQ(map.opPlayer->icon, headOf(Look::opponent));
  EXPECT_EQ(map.girlFriendPlayer->icon, headOf(Look::partner));
  // WholeOf takes the five characters "icon." out of the name, so "a/icon.b" becomes "a/b", the
  // full picture that a note wears in the song.
  EXPECT_EQ(game.boxSquarePrefab->Get<BoxBase>()->Icons().at(2), WholeOf(wanted(Look::notes).iconSprite));
  BoxBase& hold = *game.boxSquareLongPrefab->Get<BoxBase>();
  const PicturePtr arrow = hold.Icons().at(0);
  ASSERT_EQ(hold.lineEndSpriteList.size(), Lanes::count);
  // Textures are compared here and not pictures: the end of a hold and its arrow are different
  // pictures, but both have to come from the chosen set.
  EXPECT_EQ(hold.lineEndSpriteList.front()->texture, arrow->texture);
  EXPECT_EQ(map.tapEffect->Get<TouchEffect>()->id, wanted(Look::hits).id);
  EXPECT_EQ(map.textScoreBonusEffect->Get<TextScoreBonusEffect>()->id, wanted(Look::words).id);
  const std::string turns = wanted(Look::turns).TemplatePath();
  EXPECT_EQ(game.comboTextEffectEachTurn->numSpritesSource.at(8),
            Templates::Load(turns).Get<ComboTextEffect>()->numSpritesSource.at(8));
  EXPECT_EQ(game.healthBar->Owner().Get<Image>()->picture, PictureOf("hud/neon/health"));
  EXPECT_EQ(map.introAsset->Get<IntroData>()->firstSprite->Get<Image>()->picture,
            WholeOf(wanted(Look::countdown).iconSprite));
  EXPECT_EQ(MainStorage::GetCustomGamePause(), wanted(Look::pause).id);
  // The choice of a stage is used up by the song that begins with it, as the loop below checks.
  // What was lent is therefore read from the play itself, and its id was noted before loading.
  EXPECT_EQ(game.play.stageOf->id, stage);
  EXPECT_TRUE(game.isCustomSong);
  for (Look look : {Look::stage, Look::song})
    EXPECT_FALSE(LookKind::Of(look).IsCustomInUse()) << "it serves one song";
  EXPECT_TRUE(LookKind::Of(Look::notes).IsCustomInUse());
}

TEST_F(OwnShow, AStageIsLentToASongThatKeepsItsOwnWordsHoweverOftenItBegins) {
  Start();
  LookKind::Of(Look::stage).Use("small-hours");
  Play(Load("tilt"), nullptr, 1);
  // Beginning again must keep the lent stage, although the choice served for one song. The
  // controller is fetched anew below, because the replay may have put another in place.
  GameController::THIS->ReplayLevel();
  Do("wait 3");
  const GameController& game = *GameController::THIS;
  const Object& stage = game.mapData->Owner();
  EXPECT_TRUE(stage.Find("Opponent/hush"));
  const auto& events = DataEventHandler::ins->listNoteEvents;
  EXPECT_NE(std::ranges::find(events, "One coin, one ball.", &JOV::NoteEventItem::eventData2), events.end());
  const auto lean = std::ranges::find(events, "Lean", &JOV::NoteEventItem::eventName);
  ASSERT_NE(lean, events.end());
  // The song's own event has to act on the scenery of the lent stage. Bound to any other it would
  // move something that is not on display.
  EXPECT_EQ(lean->onTrigger.bound.begin()->target, stage.Get<Scenery>()) << "which is seen";
}

TEST_F(OwnShow, LetsWhoeverSingsForThePlayerCelebrateWhatIsWon) {
  Start();
  const LookKind& singers = LookKind::Of(Look::player);
  const std::pair<std::string, const char*> cases[] = {{"wick", "characters/wick"},
                                                       {singers.usual, "characters/pip"}};
  for (auto& [singer, drawing] : cases) {
    singers.Use(singer);
    Do("reward coins\nwait 1");
    const Object& popup = RewardReceivedPopup::Instance().Owner();
    // The object is called "Pip" whoever celebrates, so its name proves nothing and the rig it
    // draws is compared.
    EXPECT_EQ(popup.Find("Container/Pip")->Get<Figure>()->rig, Assets::Load<Rig>(drawing));
    Do("tap Continue\nwait 1");
  }
}
