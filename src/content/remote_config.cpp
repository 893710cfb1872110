/*
 * Fills the game's settings from the values of a service, which arrive as one JSON object, and
 * remembers them for starts without an answer. A value passes from Latest, which weighs the answer
 * against the remembered text, through GetRemoteString, where overrides go first, to Take, which
 * writes it only if it can be read. LoadNewConfig does this for all rows of the settings: once at
 * creation and, if no answer was there by then, once more when it has come. The getters ask anew
 * at every call.
 */
#include "content/remote_config.h"

#include <cmath>
#include <set>

#include "core/device_model.h"
#include "core/id_list.h"
#include "core/read_number.h"
#include "core/values/game_config.h"
#include "core/values/kept_values.h"
#include "engine/assets/assets.h"
#include "engine/objects/json_tree.h"
#include "engine/objects/log.h"
#include "engine/objects/scene.h"
#include "engine/store/files.h"

namespace quorvel {

REGISTER(RemoteConfig)

const char* KeyOf(FeatureFlag flag) {
  // The keys stand in the order of FeatureFlag. The assertion notices a missing or additional key,
  // but not two that have changed places.
  constexpr const char* keys[] = {"ODEFAULT",   "ONOTEUP",      "OTWOFK",    "OCHALLEGE",   "OTILESHOP",
                                  "OSHOOTINGG", "OCHARTEST",    "OLSBT",     "ISCLLAPI",    "FOOD_MODE",
                                  "OCHARTEST2", "OFPLMODE",     "CUSTOMMOS", "SONGOPTIONE", "CHEALTHBARE",
                                  "ISEOM",      "CTOUCHEFFE",   "CCOMBOTE",  "CPAUSEE",     "ALACENTYE",
                                  "SLANGUAGEE", "COUNTDOWNSGE", "PRACMODEE", "MNHFEE",      "PPRANKINGE",
                                  "CSONGOE2",   "CTAPAREAPE",   "SONGMPE",   "CCTETE",      "CHARBUILDEN"};
  static_assert(std::size(keys) == std::size_t(FeatureFlag::CHARACTER_BUILDER_ENABLE) + 1);
  return keys[std::size_t(flag)];
}

// ==== one value ====

void RemoteConfig::Arrive(const std::string& json) {
  const JsonTree answer = ReadJsonTree(json);
  if (!answer.fault.empty()) LogWarning("Some remote values cannot be read: " + answer.fault);
  // Starts empty, so keys that a later answer no longer has are gone. Even an answer without
  // values counts as one, and service_ is set from then on.
  service_.emplace();
  for (auto& value : answer.root.Items()) (*service_)[value.key] = value.Text();
}

std::string RemoteConfig::GetRemoteConfigsValueAsString(const std::string& key,
                                                        const std::string& otherwise) {
  if (!service_) return otherwise;
  const auto value = service_->find(key);
  return value == service_->end() ? otherwise : value->second;
}

// The service's, which is remembered; while it has not answered, what it said the last time.
static std::string Latest(const std::string& key) {
  const std::string before = Kept<std::string>(key);
  if (!RemoteConfig::IsRemoteConfigsReady()) return before;
  const bool outlastsService = GameConfig.LOAD_LAST_REMOTE_CONFIG_FROM_MEMORY > 0;
  // Suppose "150" is remembered and the answer lacks the key: with the setting at 1 it stays
  // "150", with 0 it becomes empty and is deleted. A key that is sent with an empty value is
  // deleted in both cases.
  const std::string now = RemoteConfig::GetRemoteConfigsValueAsString(key, outlastsService ? before : "");
  now.empty() ? Preferences::The().Delete(key) : Keep(key, now);
  return now;
}

// One value can hold others, which go before all: {"MAXHEL": 200}
static const JsonValue& Overrides() {
  static std::string text;
  static JsonValue overrides;
  if (const std::string now = Latest("MULTI_CONFIG"); now != text) {
    // Remembered before it is read, so a faulty text is parsed and reported once and not at every
    // lookup. It leaves no overrides at all, not even the earlier ones.
    text = now;
    const JsonTree tree = ReadJsonTree(text);
    overrides = tree.fault.empty() ? tree.root : JsonValue();
    if (!tree.fault.empty()) LogWarning("The remote value MULTI_CONFIG cannot be read: " + tree.fault);
  }
  return overrides;
}

std::string RemoteConfig::GetRemoteString(const std::string& key, const std::string& otherwise) {
  constexpr std::size_t longest = 12;
  if (key.size() > longest) LogError("ERROR : KEY IS NOT ALLOW THAN 12");
  // Latest runs even where an override wins, so the remembered value is kept up to date. An empty
  // override does not count. A key that is too long is only reported and still looked up.
  const std::string value = Latest(key), override = Overrides()[key].Text();
  if (!override.empty()) return override;
  return value.empty() ? otherwise : value;
}

// ==== what it means: false when it cannot be read ====

static bool Read(const std::string& text, int& value) {
  const auto number = ReadNumber<int>(text);
  value = number.value_or(value);
  return number.has_value();
}
static bool Read(const std::string& text, float& value) {
  const auto number = ReadNumber<float>(text);
  // Infinity and NaN are refused as well, since they would spread through whatever is calculated
  // with them.
  if (!number || !std::isfinite(*number)) return false;
  value = *number;
  return true;
}
static bool Read(const std::string& text, std::string& value) {
  value = text;
  return true;
}
static bool Read(const std::string& text, Color& value) {
  const auto color = Color::FromText(text);
  value = color.value_or(value);
  return color.has_value();
}
static bool Read(const std::string& text, config::Floats& value) {
  // Filled apart from the value, so that one bad part among several leaves the old list whole.
  config::Floats list;
  for (auto& part : SplitIds(text))
    if (!Read(part, list.emplace_back())) return false;
  value = list;
  return true;
}

template <class T>
static void Take(const std::string& key, T& value) {
  // Empty text leaves the value as it is, so no setting can be made empty from afar. During a
  // second load, "as it is" means what the first load gave.
  const std::string text = RemoteConfig::GetRemoteString(key);
  if (text.empty() || Read(text, value)) return;
  static std::set<std::string> told;
  if (told.insert(key + text).second)
    LogWarning("The remote value " + key + " cannot be read and does not count: " + text);
}

int RemoteConfig::GetRemoteInt(const std::string& key, int otherwise) {
  // The parameter doubles as the result: Take overwrites it only with something readable,
  // otherwise the caller's own value goes back.
  Take(key, otherwise);
  return otherwise;
}
float RemoteConfig::GetRemoteFloat(const std::string& key, float otherwise) {
  Take(key, otherwise);
  return otherwise;
}
Color RemoteConfig::GetRemoteColor(const std::string& key, Color otherwise) {
  Take(key, otherwise);
  return otherwise;
}

// ==== all values ====

template <class T>
static void TakeRow(std::string_view key, T& field) {
  // Rows whose type has no Read are passed over at compile time. The overloads take references
  // that are not const, so a field must have exactly one of their types.
  if constexpr (requires(std::string text) { Read(text, field); })
    if (!key.empty()) Take(std::string(key), field);
}

// {"device": {"Model 5": 120}, "bluetooth": {"Model 5": 310}}
static void TakeLatency(const JsonValue& byDevice, float& milliseconds) {
  const JsonValue& own = byDevice[DeviceModel()];
  if (own.IsNumber()) milliseconds = float(own.Number());
}

void RemoteConfig::LoadNewConfig() {
  Take("LLRCFM", GameConfig.LOAD_LAST_REMOTE_CONFIG_FROM_MEMORY);  // first: it decides about the others

#define SPARE VALUE
// Each row of the included lists becomes one TakeRow that writes to whatever is called config in
// the block around it. That is why the same macro serves both structs.
#define VALUE(remoteKey, type, name, ...) TakeRow(remoteKey, config.name);
  {
    config::Values& config = GameConfig;
#include "core/values/game_config.inc"
  }
  {
    config::OnlineValues& config = GameConfig.Online;
#include "core/values/game_config_online.inc"
  }
#undef VALUE
#undef SPARE

  const char* measured = "audio_latency_data.json";
  const JsonValue known = Assets::Has(measured) ? ReadJsonTree(Assets::Read(measured)).root : JsonValue();
  // Later sources win, so these lines must follow the rows above. If a row gives 100, the file 120
  // for this model and ADJLATIMED {"Model 5": 130}, the result is 130; a model that is not listed
  // changes nothing.
  TakeLatency(known["device"], GameConfig.DEFAULT_LATENCY_TIME);
  TakeLatency(known["bluetooth"], GameConfig.DEFAULT_LATENCY_BLUETOOTH_TIME);
  TakeLatency(ReadJsonTree(GetRemoteString("ADJLATIMED")).root, GameConfig.DEFAULT_LATENCY_TIME);
  TakeLatency(ReadJsonTree(GetRemoteString("ADJLABTIMED")).root, GameConfig.DEFAULT_LATENCY_BLUETOOTH_TIME);
  onRemoteConfigLoad();
}

// ==== when ====

void RemoteConfig::Created() {
  if (ins) return Owner().Destroy();
  ins = this;
  Scenes::Keep(Owner());
  if (auto file = ReadFile(DataFolder() / "remote-config.json")) Arrive(*file);
  // Noted after the file has been read, so that Frame loads again only if an answer is still to
  // come. The load below runs either way and then uses remembered values.
  isLoad = IsRemoteConfigsReady();
  LoadNewConfig();
}

// Rules do not change under notes that fall already.
void RemoteConfig::Frame() {
  if (isLoad || !IsRemoteConfigsReady() || IsSongPlayed()) return;
  // Nothing here sets it back, so a later answer reaches the getters but no longer the fields of
  // GameConfig.
  isLoad = true;
  LoadNewConfig();
}

}  // namespace quorvel
