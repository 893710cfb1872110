/*
 * Runs the lucky draws from the choice to the prize: a popup picks an open draw, takes tickets,
 * lets a light run round the cells and then shows the reward. The reward is fixed during the
 * payment, so the spin is only for show and has to stop on a fitting cell. Frame moves the light
 * while the routine End waits for `stepsLeft` to reach zero, and `drawing` keeps the popup from
 * closing or drawing again meanwhile. The buttons and the controller further down lead here
 * through the screen that a draw names.
 */
#include "screens/shop/gacha_popup.h"

#include <algorithm>

#include "ads/analytics.h"
#include "core/random_utils.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/objects/players_time.h"
#include "ui/money/buy.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/menu_queue.h"

namespace quorvel {

REGISTER(GachaPopup, DrawGacha, ShowChances, Leave)
REGISTER(GachaButton, Open)
REGISTER(GachaButtons)
REGISTER(GachaController)

// ---- which draws there are ----

static std::vector<GachaMaster> OpenDraws() {
  // A system switched off or a missing file gives an empty list, which the callers take to mean
  // that no draw is open.
  const std::string path = GachaMasterCollection::path;
  if (GameConfig.GACHA_SYSTEM_ENABLE < 1 || !Assets::Has(path + ".json")) return {};
  return Assets::Load<GachaMasterCollection>(path)->GetActiveGachaMasters();
}

static std::string ScreenOf(const GachaMaster& master) {
  return master.customGachaPopup.empty() ? "gacha" : master.customGachaPopup;
}

static Money PriceOf(const GachaMaster& master) {
  return {Currency::ticket, master.numItemPerRound, master.itemRequire.id};
}

// That of this name, or whose screen it is; else the first one that the player can afford.
static std::optional<GachaMaster> Choose(const std::string& id, const std::string& screen) {
  // The searches go from exact to loose, each one only if those before found nothing. A draw that
  // leaves customGachaPopup empty is not matched by the name "gacha", so on the common screen
  // affordability usually decides.
  const auto draws = OpenDraws();
  auto found = std::ranges::find(draws, id, &GachaMaster::id);
  if (found == draws.end()) found = std::ranges::find(draws, screen, &GachaMaster::customGachaPopup);
  if (found == draws.end()) found = std::ranges::find_if(draws, Wallet::HasEnough, PriceOf);
  if (found == draws.end()) found = draws.begin();
  return found == draws.end() ? std::nullopt : std::optional(*found);
}

// ---- the screen ----

// Tickets also come while it is open: the shop over it has some.
void GachaPopup::Started() {
  Wallet::changed.Add(*this, [this](const Money&, Id) { UpdateInfo(); });
}

void GachaPopup::Show(const std::string& id) {
  const auto chosen = Choose(id, Owner().name);
  // A draw with another screen is handed over: this popup closes and that screen opens with the
  // draw's id. Choose tries the id first, so the draw is found there at once and not handed on
  // again.
  if (chosen && ScreenOf(*chosen) == Owner().name) {
    gachaMaster = *chosen;
    // GachaController passes over draws marked here, so one that was opened by hand does not open
    // by itself later.
    PlayerData::SetShowGacha(gachaMaster.id, 1);
    return Fill();
  }
  Close();
  if (chosen)
    Screens::Open(ScreenOf(*chosen), chosen->id);
  else
    ToastTranslated("No draw is open today. Look in again later!");
}

// Whoever writes a draw breaks its lines with this sign.
static std::string InLines(std::string text) {
  constexpr std::string_view sign = "T_T";
  // The search resumes at the line break just put in, so "oneT_Ttwo" ends up as two lines.
  for (auto at = text.find(sign); at != text.npos; at = text.find(sign, at))
    text.replace(at, sign.size(), "\n");
  return text;
}

void GachaPopup::Fill() {
  const auto& rewards = gachaMaster.listRewards;
  // Fewer rewards than cells repeat: with 8 rewards, cell 9 shows reward 1. FindTarget takes the
  // same remainder, so the two must change together. An empty list skips the loop, and with it a
  // remainder by zero.
  for (std::size_t i = 0; i < listRewardUI.size() && !rewards.empty(); ++i)
    listRewardUI[i]->SetData(rewards[i % rewards.size()]);
  title->SetText(Translated(gachaMaster.title));
  descriptionText->SetText(InLines(gachaMaster.DescriptionByCurrentLanguage()));
  numItemPerRoundText->SetText("x" + std::to_string(gachaMaster.numItemPerRound));
  iconItemInButton->picture = gachaMaster.itemRequire.icon.Picture();
  playerItems->Count({Currency::ticket, 0, gachaMaster.itemRequire.id}, gachaMaster.itemRequire.icon);
  UpdateInfo();
}

void GachaPopup::UpdateInfo() {
  const bool canDraw = Wallet::HasEnough(PriceOf(gachaMaster));
  buttonDrawEffect->SetActive(canDraw && !drawing);
  buttonDrawImg->color = buttonDrawImg->color.WithAlpha(canDraw ? 1 : 0.6f);
}

void GachaPopup::ShowChances() {
  Screens::Open<GachaRewardProbabilityPopup>("gacha-chances")->Show(gachaMaster);
}

void GachaPopup::Leave() {
  if (!drawing) Close();
}

// ---- a draw ----

void GachaPopup::DrawGacha() {
  const Money price = PriceOf(gachaMaster);
  if (drawing || !Affords(price)) return;
  // Clears what an earlier draw left, since the test after the payment reads `drawn` to learn
  // whether this one gave anything.
  drawn.reset();
  Wallet::Pay(price, "draw", [this] {
    drawn = GachaDraw::Draw(gachaMaster);
    return bool(drawn);
  });
  if (!drawn) return ToastTranslated("Nothing came out this time. It costs you nothing.");
  // Money is held back before the light starts, or the purses would give the result away. Tell
  // lets go of it.
  if (const auto money = RewardSystem::MoneyIn(drawn->entry.reward)) held = Purse::HoldBack(*money);
  Analytics::SendDesignEvent("Gacha:" + gachaMaster.id + ":Draw", 1);
  StartSpin();
}

// One of the cells that show the reward; any, if none does.
int GachaPopup::FindTarget() const {
  std::vector<int> cells;
  const auto& rewards = gachaMaster.listRewards;
  for (std::size_t i = 0; i < listRewardUI.size(); ++i)
    if (rewards[i % rewards.size()].reward.id == drawn->entry.reward.id) cells.push_back(int(i));
  return cells.empty() ? 0 : RandomUtils::PickRandom(cells);
}

void GachaPopup::StartSpin() {
  drawing = true;
  spinTimer = 0;
  const int cells = int(listRewardUI.size());
  // Whole rounds plus the way from the present cell to the target. With 12 cells, 5 rounds, the
  // light on 3 and the target 7 this gives 60 + 7 - 3 = 64, and (3 + 64) % 12 is 7. A target
  // behind the light shortens the run by less than a round.
  stepsLeft = minRounds * cells + FindTarget() - headIndex;
  AudioManager2::Instance().PlaySFX(drawSoundEff);
  UpdateInfo();
  // `stepsLeft` must be set before this, as End takes zero for a light that has stopped.
  Run(End());
}

// It runs evenly, and hesitates before it stops.
void GachaPopup::Frame() {
  if (stepsLeft <= 0) return;
  constexpr int slowSteps = 9;
  constexpr float slower = 0.026f;
  spinTimer += PlayersTime::StepOf(this);
  // At the default interval a step takes 0.02 s while 9 or more are left, 0.046 s with 8 left and
  // 0.228 s for the last one.
  if (spinTimer < stepInterval + slower * float(std::max(0, slowSteps - stepsLeft))) return;
  spinTimer = 0;
  // Counts down before MoveLight, which drops the tail as soon as no step is left.
  if (--stepsLeft < slowSteps) AudioManager2::Instance().PlaySFX(stepSound);
  MoveLight();
}

void GachaPopup::MoveLight() {
  const int cells = int(listRewardUI.size()), tail = 5;
  headIndex = (headIndex + 1) % cells;
  for (int behind = 0; behind < cells; ++behind) {
    const bool isLit = behind < (stepsLeft > 0 ? tail : 1);
    // While it runs, the head and its tail shine with 1, 0.8, 0.6, 0.4 and 0.2. The other cells
    // are set to 0, which also wipes the light from where it was.
    const float light = isLit ? 1 - float(behind) / float(tail) : 0;
    // Adding `cells` keeps the index from going below zero: with 12 cells and the head on 1, the
    // cell 3 behind is 10.
    Image& selected = *listRewardUI[std::size_t((headIndex - behind + cells) % cells)]->selected;
    selected.color = selected.color.WithAlpha(light);
  }
}

Routine GachaPopup::End() {
  co_await Until([this] { return stepsLeft <= 0; });
  co_await Seconds(0.4f);
  Tell();
  co_await Seconds(0.5f);
  // Stays set until the reward has been told, so Leave and DrawGacha do nothing up to here.
  drawing = false;
  UpdateInfo();
}

void GachaPopup::Tell() {
  if (!drawn) return;
  // Taking the reward out of `drawn` makes a second call do nothing.
  const DrawnReward told = *std::exchange(drawn, std::nullopt);
  held.reset();
  RewardReceivedPopup::Instance().Show(told.received);
}

// ---- the ways there ----

void GachaButton::SetMaster(const GachaMaster& to) {
  master = to;
  Owner().name = master.id;
  icon->picture = master.itemRequire.icon.Picture();
  caption->SetOriginText(master.caption);
  caption->OnUpdateTextLandguage();
  Wallet::changed.Add(*this, [this](const Money&, Id) { UpdateInfo(); });
  UpdateInfo();
}

void GachaButton::UpdateInfo() { mark->SetActive(Wallet::HasEnough(PriceOf(master))); }

// In place of another draw that is open, once that has stopped.
void GachaButton::Open() {
  const auto present = Owner().InParents<GachaPopup>();
  // Leave would do nothing during a spin and the other screen would open all the same, so the tap
  // is dropped here.
  if (present && present->IsDrawing()) return;
  if (present && present->Owner().name != ScreenOf(master)) present->Leave();
  Screens::Open(ScreenOf(master), master.id);
}

void GachaButtons::Started() {
  for (const GachaMaster& master : OpenDraws()) {
    Object& button = Object::Copy(*gachaButton, &Owner());
    button.SetActive(true);
    button.Get<GachaButton>()->SetMaster(master);
  }
}

void GachaController::Started() {
  const auto draws = OpenDraws();
  const auto next =
      std::ranges::find_if(draws, [](auto& master) { return !PlayerData::IsShowGacha(master.id); });
  if (next != draws.end() && Wallet::HasEnough(PriceOf(*next)))
    MenuQueue::Instance().OpenScreen(ScreenOf(*next), next->id);
}

}  // namespace quorvel
