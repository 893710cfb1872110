/*
 * Registers developer console commands that open scenes and screens, raise popups and overlays,
 * tune GameConfig, hand out rewards and change the window. AddUiCommands binds each name to a help
 * text and to a handler, which is a function above it or a lambda. A handler refuses bad input by
 * throwing, with a message that says what was wanted. The handlers keep no state of their own but
 * act on the game's singletons and statics, so what they change outlasts the command.
 */
#include "ui/ui_commands.h"

#include <algorithm>
#include <stdexcept>

#include "ads/ads_banner_storage.h"
#include "ads/ads_manager.h"
#include "ads/analytics.h"
#include "content/asset_bundle_center.h"
#include "core/data/data_asset.h"
#include "core/misc_utils.h"
#include "core/read_number.h"
#include "core/texts/text_translator.h"
#include "core/values/setting_controller.h"
#include "core/values/spare_values.h"
#include "engine/assets/assets.h"
#include "engine/draw/screen.h"
#include "engine/driver/console.h"
#include "engine/input/window_input.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/ad_card.h"
#include "ui/popups/alpha_loading.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/language_setting_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/popups/scene_loading_icon.h"
#include "ui/popups/small_loading_ui.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/screens.h"

namespace quorvel {

static void SpeakLanguage(const std::string& code) {
  // An unknown code throws before the texts are renewed, so they are only rebuilt after a language
  // was really chosen.
  if (!SettingController::ChooseLanguage(code)) throw std::invalid_argument("there is no language " + code);
  UpdateAllTexts();
}

static void OpenScreen(std::span<const std::string> arguments) {
  if (arguments.empty() || arguments.size() > 2) throw std::invalid_argument("a name is wanted, and a text");
  // Open returns null for a name without a screen, which is the only sign of failure; a left out
  // second word becomes an empty text.
  if (!Screens::Open(arguments[0], arguments.size() > 1 ? arguments[1] : ""))
    throw std::invalid_argument("there is no screen " + arguments[0]);
}

static void OpenScene(const std::string& name) {
  // Looks for the asset first, so that a misspelt name gives another message than a scene that is
  // there but fails to load.
  if (!Assets::Has("scenes/" + name + ".json")) throw std::runtime_error(NoSuchAsset("scenes/" + name));
  if (!Scenes::Load(name)) throw std::runtime_error("the scene " + name + " cannot be opened");
}

static void Ask(const std::string& message, int answers) {
  CommonPopup::Answers all{{Translated("Yes"), {}}, {Translated("No"), {}}, {"Use VPN", {}}, {"OK", {}}};
  // Keeps the first answers of the list: 2 leaves Yes and No, 0 is raised to 1 and leaves Yes, and
  // 9 is lowered to 4.
  all.resize(std::clamp(answers, 1, 4));
  CommonPopup::ins().Show("", Translated(message), all, true);
}

static void ShowLoading(const std::string& kind) {
  if (kind == "scene")
    SceneLoading::Instance().StartLoading();
  else if (kind == "icons")
    SceneLoadingIcon::Instance().StartLoading();
  else if (kind == "network")
    AlphaLoading::Instance().StartLoading(0.3f);
  else if (kind == "small")
    SmallLoadingUI::Instance().ShowLoading();
  else
    throw std::invalid_argument("there is only scene, icons, network and small");
}

static void EndLoading() {
  // Each overlay is asked for with Exists first, so that Instance is called only for those that
  // are there; ending is therefore fine when nothing loads.
  if (SceneLoading::Exists()) SceneLoading::Instance().EndLoading();
  if (SceneLoadingIcon::Exists()) SceneLoadingIcon::Instance().EndLoading();
  if (AlphaLoading::Exists()) AlphaLoading::Instance().EndLoading(0.3f);
  if (SmallLoadingUI::Exists()) SmallLoadingUI::Instance().HideLoading();
}

static void AskForAd() {
  // Makes a callback for each outcome. It copies only the pointer, which stays valid after this
  // function returns because the outcomes are string literals; pass no temporary text here.
  auto tell = [](const char* outcome) { return [outcome] { ToastManager::Instance().showToast(outcome); }; };
  AdsManager::Instance().ShowRewardedAd(tell("Watched"), tell("There is none"), tell("Skipped"), true);
}

// As the value that it takes the place of.
static Argument Read(const std::string& text, const Argument& present) {
  // The present value decides what "1" means: true where a bool stands, the number 1 elsewhere.
  // Other text that reads as a number becomes a double, so "40" gives 40.0, and whatever is left
  // stays text.
  const bool isOn = text == "1" || text == "true", isOff = text == "0" || text == "false";
  if (std::holds_alternative<bool>(present) && (isOn || isOff)) return isOn;
  const auto number = ReadNumber<double>(text);
  return number ? Argument(*number) : Argument(text);
}

static void Tune(const std::string& name, const std::string& value) {
  // The present value is fetched first for two reasons: an unknown name is refused before anything
  // is written, and Read needs its type.
  const auto present = GetField(GameConfig.Class(), &GameConfig, name);
  if (!present) throw std::invalid_argument("there is no value " + name);
  SetField(GameConfig.Class(), &GameConfig, name, Read(value, *present));
  // Takes the part after the last dot: "a.b" gives "b". Without a dot, rfind returns npos, and
  // npos + 1 wraps to 0, so the whole name is used.
  if (config::ChangesNothing(name.substr(name.rfind('.') + 1))) Log(name + " changes nothing yet");
}

static void ShowEvents(std::span<const std::string> parts) {
  // Without a word every sent event is listed; with one, those whose name contains it anywhere, in
  // the same case. Further words are ignored.
  for (auto& event : Analytics::Sent())
    if (parts.empty() || event.name.find(parts[0]) != event.name.npos) Log(event.Text());
}

static void ShowBannerCounters() {
  for (auto& banner : AdsBannerStorage::GetBannerCounters())
    Log(Key(banner.bannerId, ": seen ", banner.viewed, ", tapped ", banner.clicked));
}

static void ExpectEvent(const std::string& name) {
  if (!Analytics::HasSent(name)) throw std::runtime_error("nobody has counted " + name);
}

static void GiveReward(const std::string& name) {
  const auto reward = Assets::Load<RewardData>("rewards/" + name);
  if (!reward) throw std::invalid_argument("there is no reward " + name);
  const auto received = RewardSystem::HandleReceivedReward(*reward);
  if (received.empty()) ToastManager::Instance().showToast("There is nothing left to give");
  RewardReceivedPopup::Instance().Show(received);
}

static void Earn(std::span<const std::string> arguments) {
  // Checked before the words are read by index. The third one is optional and passed on as an
  // empty text if left out.
  if (arguments.size() < 2 || arguments.size() > 3) throw std::invalid_argument("earn coin 100");
  const auto currency = MiscUtils::ParseEnum<Currency>(arguments[0]);
  const auto amount = ReadNumber<int>(arguments[1]);
  if (!amount) throw std::invalid_argument(arguments[1] + " is no whole number");
  Wallet::Earn({currency, *amount, arguments.size() > 2 ? arguments[2] : ""}, "console");
}

static void Turn(const std::string& way) {
  if (way == "wide") return Screen::The().SetOrientation(Orientation::landscape);
  if (way == "upright") return Screen::The().SetOrientation(Orientation::portrait);
  // For "21:9" the colon is at 2, which gives 21 and 9. Without a colon both cuts are held at the
  // text's end, since substr throws beyond it; the height then reads as 0 and the check below
  // refuses it.
  const auto colon = std::min(way.find(':'), way.size());
  const float width = ReadNumber<float>(way.substr(0, colon)).value_or(0);
  const float height = ReadNumber<float>(way.substr(std::min(colon + 1, way.size()))).value_or(0);
  if (width <= 0 || height <= 0)
    throw std::invalid_argument("a screen is wide, upright or as 21:9, not " + way);
  // The numbers are a ratio, so they are scaled up to a window: 21:9 becomes 2100 by 900 and is
  // held wide. A square such as 1:1 counts as upright.
  Screen::The().SetWindow({width * 100, height * 100});
  Screen::The().SetOrientation(width > height ? Orientation::landscape : Orientation::portrait);
}

static void TakeHands(const std::string& what) {
  if (what != "keys" && what != "fingers") throw std::invalid_argument("there are only keys and fingers");
  WindowInput::isTouched = what == "fingers";
}

// Handlers with a fixed list of parameters are added in the plain form. Those in braces receive
// the words as a span, so they must deal with the number of words themselves: OpenScreen and Earn
// check it, and the lambdas ignore it.
void AddUiCommands() {
  Console::Add("scene", "Open a scene: scene Home", OpenScene);
  Console::Add({"open", "Open a screen, and say what it is about: open settings latency", OpenScreen});
  Console::Add("turn", "Hold the screen wide or upright, or in a window of some shape: turn wide, turn 21:9",
               Turn);
  Console::Add("hands", "Play with keys, or with fingers on the screen: hands keys", TakeHands);
  Console::Add("language", "Speak another language: language de", SpeakLanguage);
  Console::Add("ask", "Show a message with so many answers: ask \"Ready?\" 2", Ask);
  Console::Add("load", "Show a loading overlay: load scene, icons, network or small", ShowLoading);
  Console::Add("loaded", "End all loading overlays", EndLoading);
  Console::Add({"ad", "Ask for an ad, and tell how it ended", [](auto) { AskForAd(); }});
  Console::Add("ads", "Let there be ads, none, or such that break off: ads plenty, none or torn",
               [](const std::string& how) { AdCard::supply = MiscUtils::ParseEnum<AdSupply>(how); });
  Console::Add("config", "Tune a value: config MAX_HEALTH 40", Tune);
  Console::Add("reward", "Give one of assets/rewards: reward coins", GiveReward);
  Console::Add({"earn", "Put something into the wallet: earn gem 3, earn ticket 5 pier-token", Earn});
  Console::Add({"events", "List what has been counted: events FreePlay", ShowEvents});
  Console::Add({"banners", "List what banners have counted since a server last heard of it",
                [](auto) { ShowBannerCounters(); }});
  Console::Add({"bundles", "List the bundles that are loaded (with --debug)",
                [](auto) { AssetBundleCenter::Instance().LogLoadedAssetBundles(); }});
  Console::Add("counted", "Fail unless this has been counted: counted Coin:GetMore:WatchAds", ExpectEvent);
  Console::Add("toast", "Show a short notice: toast Failed",
               [](const std::string& text) { ToastTranslated(text); });
}

}  // namespace quorvel
