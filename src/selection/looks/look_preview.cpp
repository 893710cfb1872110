/*
 * Puts one look at a time to work in a set of holders. Show empties them and starts Load, which
 * either settles for a picture or fetches templates and sets copies of them going through Begin or
 * LoadNotes. Looks whose templates are in use gather in taken; Show moves them to former, and
 * LetGo frees those once the next look has loaded. The demonstrations are routines of this
 * component, so the next Show stops them together with a load still under way. Greet, Act and
 * Paint do nothing while there is no singer or no notes.
 */
#include "selection/looks/look_preview.h"

#include <algorithm>

#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "charts/note.h"
#include "engine/assets/assets.h"
#include "engine/assets/memory.h"
#include "engine/motion/tween.h"
#include "engine/widgets/button.h"
#include "engine/widgets/late_picture.h"
#include "hud/intro_data.h"
#include "play/combo_text_effect.h"
#include "play/health_bar.h"
#include "selection/looks/note_show.h"
#include "stage/map_data.h"
#include "ui/popups/common_popup.h"

namespace quorvel {

REGISTER(LookPreview)

void LookPreview::Show(const LookList& of, const CustomObjectResource& look) {
  // Must come first: a load still waiting would otherwise fill the holders and set loaded for a
  // look that is no longer wanted.
  StopRoutines();
  // Goes through a copy of the children, since destroying one changes the list itself.
  for (auto& holder : {world, screen, panel, skills})
    for (Object* before : std::vector(holder->Children())) before->DestroyNow();
  picture->Owner().SetActive(false);
  waiting->SetActive(false);
  list = &of;
  shownId = look.id;
  loaded = nullptr;
  // Added to former rather than put in its place: after several quick calls it still holds the
  // looks of loads that were stopped before their LetGo.
  former.insert(former.end(), taken.begin(), taken.end());
  taken.clear();
  Run(Load(look));
}

void LookPreview::ShowPicture(const CustomObjectResource& look) {
  picture->Owner().SetActive(true);
  LatePicture::Show(*picture, look.iconSprite);
}

void LookPreview::ShowSkills(const CustomObjectResource& look) {
  for (const Skill& skill : look.Skills()) {
    Object& button = Object::Copy(*skillTemplate, skills.Get());
    button.SetActive(true);
    LatePicture::Show(*button.Find("Icon")->Get<Image>(), skill.icon);
    // The skill is copied into the handler, because the tap comes long after this loop has ended.
    button.Get<Button>()->onTap.Add(
        *this, [skill] { CommonPopup::ins().Show(skill.Name(), skill.Information(), {}, true); });
  }
}

// ==== loading it ====

// Of a singer who is still locked nothing is fetched only to be looked at. Those who came with the game
// dance.
bool LookPreview::IsOnlyPicture(const CustomObjectResource& look) const {
  // A look with a cloud address counts as there only if the download button is enabled, even when
  // it is already downloaded. So a locked singer with an address and the setting at 0 stays a
  // picture, while one without an address dances if IsDownloaded says so.
  const bool mayBeShown = look.cloudAssetUrl.empty() || GameConfig.ENABLE_DOWNLOAD_CHARACTER_BUTTON >= 1;
  const bool isThere = mayBeShown && look.IsDownloaded();
  return list->look == Look::song ||
         (list->Kind().IsSinger() && !isThere && !list->Kind().IsUnlocked(look.id));
}

// Stages never enter taken, so LetGo does not know them; their bundles are let go here, once the
// new one has come. Without a song the answer is null, and Load shows the picture.
Answer<Ref<Object>> LookPreview::LoadStage(std::string songId) {
  const Play play = LentBy(songId);
  if (!play.song) co_return nullptr;
  auto& bundles = AssetDeliveryDownload::Instance();
  const Ref<Object> stage = co_await bundles.CheckAndDownloadMap(play);
  bundles.UnloadAllCurrentAssets({songId});  // of those looked at before
  co_return stage;
}

Answer<Ref<Object>> LookPreview::Take(CustomObjectResource look) {
  // Noted before the wait, so that a load stopped halfway is still passed on to former and let go
  // later.
  taken.push_back(look);
  co_return co_await look.Load();
}

// Singers are large. Whoever has looked at a hundred of them shall not carry them all along.
void LookPreview::LetGo(const std::vector<CustomObjectResource>& looks) {
  // Looks are compared by id, and one that the present look has taken again stays: with 5 and 7 in
  // former and 7 in taken, only 5 is let go.
  for (auto& look : looks)
    if (std::ranges::find(taken, look.id, &CustomObjectResource::id) == taken.end()) look.LetGo();
  Assets::ReleaseUnused();
}

void LookPreview::Destroyed() {
  // With taken emptied into former, LetGo finds nothing to spare and frees them all.
  former.insert(former.end(), taken.begin(), taken.end());
  taken.clear();
  LetGo(former);
  ReturnMemory();
}

// The look is passed by value, as the routine outlives the reference that Show was given.
Routine LookPreview::Load(CustomObjectResource look) {
  ShowSkills(look);
  if (IsOnlyPicture(look)) {
    ShowPicture(look);
    co_return;
  }
  waiting->SetActive(true);
  const bool isOfNotes = list->look == Look::notes || list->look == Look::hits || list->look == Look::words;
  if (isOfNotes)
    co_await LoadNotes(look);
  else
    loaded = list->look == Look::stage ? co_await LoadStage(look.id) : co_await Take(look);
  waiting->SetActive(false);
  // Null here means that the fetch failed or, for notes, that LoadNotes found something unfit. The
  // picture then stands in, and onShown is still called.
  if (!loaded) ShowPicture(look);
  if (loaded && !isOfNotes) Begin(*loaded);
  // Waits until taken is complete, for only then can LetGo tell what the new look shares with the
  // old.
  LetGo(std::exchange(former, {}));
  onShown();
}

// With what stands beside the look in songs.
Routine LookPreview::LoadNotes(CustomObjectResource look) {
  Ref<Object> own = co_await Take(look);
  // Whatever the look does not bring itself comes from what is in use. For hits, own is the splash
  // and the theme is fetched; for words, both are fetched and own is only the word.
  Ref<Object> theme = own, hit = own;
  if (list->look != Look::notes) theme = co_await Take(GetCustomNote());
  if (list->look != Look::hits) hit = co_await Take(LookList::Of(Look::hits).InUse());
  const Ref<NoteThemeData> data = theme ? theme->Get<NoteThemeData>() : nullptr;
  // A missing hit is no reason to stop, since Put does without splashes; a missing look or an
  // unfit theme is.
  if (!own || !data || !NoteShow::CanShow(*data)) co_return;
  notes = Object::Make("Notes", world.Get()).Add<NoteShow>();
  // Put makes the targets that Paint dyes, and the beat comes last because each tick copies the
  // templates set here.
  notes->Put(*data, hit, list->look == Look::words ? own : nullptr);
  Paint();
  beat->Add(notes->Owner());
  loaded = own;
}

// ==== showing it ====

void LookPreview::Begin(const Object& look) {
  // The kind of look picks the holder, but the components found on the copy pick what it does. A
  // look with none of them simply stands there.
  Object& holder = list->look == Look::pause ? *panel : list->look == Look::bar ? *screen : *world;
  Object& made = Object::Copy(look, &holder);
  made.SetActive(true);
  if (auto stage = made.Get<MapData>()) return ClearStage(*stage);
  if (auto found = made.Get<Character>()) return void(Run(Dance(found)));
  if (auto countdown = made.Get<IntroData>()) Run(CountDown(countdown));
  if (auto bar = made.Get<HealthBar>()) Run(Pull(bar));
  if (auto combo = made.Get<ComboTextEffect>()) Run(CountTurns(combo));
}

Routine LookPreview::Dance(Ref<Character> found) {
  singer = found;
  // Scaled to nothing, the singer stays unseen until its resource has come and ResetScale gives it
  // a size.
  singer->Owner().scale = {};
  co_await singer->LoadCharacterResource();
  const bool looksLeft = list->look == Look::player;  // as the player's side does
  // True if the prefab faces the other way than its place asks: for a player that is one not made
  // as boyfriend, for an opponent one that is. Partners never get it.
  singer->ResetScale(list->look != Look::partner && singer->isBoyfriendPrefab != looksLeft);
  Object& body = singer->Owner();
  const float closeUp = 1.4f, floor = -2.6f, hop = 0.6f;
  const float tallest = 5.2f;  // what the frame has room for
  body.scale = body.scale * closeUp;
  body.position = {0, floor};
  // Dividing by the scale of the world holder gives the height in the preview's own units,
  // close-up included. At 6.5 the body shrinks by 5.2 / 6.5 = 0.8.
  const float height =
      (singer->GetTopPosition().y - singer->GetFootPosition().y) / world->WorldPlacement().yy;
  if (height > tallest) body.scale = body.scale * (tallest / height);
  // Taken after the last change of scale, as the foot moves with it. A foot at -1 under a scale of
  // 2 gives -2, so the body stands at -0.6 and the foot on the floor at -2.6.
  const float foot = singer->footTranform ? singer->footTranform->position.y * body.scale.y : 0;
  body.position.y = floor - foot;
  Sequence(body)
      .Then(MoveYTo(body, floor - foot + hop, 0.16f).With(Ease::outQuad))
      .Then(MoveYTo(body, floor - foot, 0.2f).With(Ease::inQuad));
  beat->Add(body);
}

void LookPreview::ClearStage(MapData& stage) {
  for (auto& each : {stage.myPlayer, stage.opPlayer, stage.girlFriendPlayer})
    if (each) each->Owner().SetActive(false);
}

// Its sounds are heard once. Whoever goes on looking knows them.
Routine LookPreview::CountDown(Ref<IntroData> countdown) {
  while (true) {
    countdown->Preview();
    co_await Seconds(3.5f);
    // Cleared after the first round, so that round still has its sounds. This is the copy made in
    // Begin; the loop itself runs until Show stops it.
    for (auto clip :
         {&IntroData::intro3Clip, &IntroData::intro2Clip, &IntroData::intro1Clip, &IntroData::introGoClip})
      (*countdown).*clip = nullptr;
  }
}

Routine LookPreview::Pull(Ref<HealthBar> bar) {
  bar->Init();
  // Six steps of 0.7 seconds, after which the bar rests at 0.45 of its maximum.
  for (const float share : {0.7f, 0.8f, 0.55f, 0.3f, 0.2f, 0.45f}) {
    co_await Seconds(0.7f);
    bar->currentHealth = share * bar->MAX_HEALTH;
    bar->UpdateBar();
  }
}

Routine LookPreview::CountTurns(Ref<ComboTextEffect> combo) {
  for (int turn = 8;; turn += 8) {
    combo->ShowComboText(turn);
    co_await Seconds(1.1f);
  }
}

// ==== what the player does ====

void LookPreview::Greet() {
  if (singer) singer->RandomAction();
}

void LookPreview::Act(const std::string& animation) {
  if (singer) singer->PlayAnimationByName(animation);
}

void LookPreview::Cheer() {
  // Off and on again, so that the confetti starts anew even if it is still active from the last
  // time.
  confetti->SetActive(false);
  confetti->SetActive(true);
  if (singer) Run(SingThanks(singer));
}

Routine LookPreview::SingThanks(Ref<Character> by) {
  by->PlayAnimationByName("bow");
  co_await Seconds(1.1f);
  // The singer may have gone during the wait, so it is asked for again. The greeting then runs as
  // the singer's own routine, not the preview's.
  if (by) by->Run(by->SingGreeting(0.3f));
}

void LookPreview::Paint() {
  if (!notes) return;
  // Colours belong to a note look: the one shown or, while hits or words are shown, the one in
  // use.
  dyes = NoteDyes(list->look == Look::notes ? shownId : LookKind::Of(Look::notes).InUse());
  notes->Dye(dyes.ByLane());
}

void LookPreview::Frame() {
  if (notes) dyes.GoRound();
}

// Companions only listen, and whom the song brings along sings as it was recorded.
bool LookPreview::HasVoice() const {
  // The singer is tested first because list is null until Show has been called, and there is no
  // singer before that.
  return singer && !singer->voice.empty() && list->look != Look::partner && shownId != list->Kind().usual;
}

}  // namespace quorvel
