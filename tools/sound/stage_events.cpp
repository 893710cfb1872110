#include "stage_events.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <stdexcept>
#include <string_view>

#include "engine/motion/ease.h"
#include "engine/objects/near_word.h"

namespace sound {

namespace {

int ToLower(char letter) { return std::tolower(static_cast<unsigned char>(letter)); }

std::vector<std::string_view> Eases() {
  std::vector<std::string_view> names;
  for (std::string_view rest = EnumList(engine::Ease{}); !rest.empty();) {  // "standard, linear, …"
    names.push_back(rest.substr(0, rest.find(',')));
    rest.remove_prefix(std::min(rest.size(), names.back().size() + 2));
  }
  return names;
}

constexpr double longest = 256;  // beats of anything

// Of what stands on a line, everything has to be read.
class Values {
 public:
  Values(const Words& words, int bpm) : words_(words), bpm_(bpm) {}

  double Number(std::size_t i, double missing, double lowest, double highest) const {
    return Has(i) ? sound::Number(words_[i], lowest, highest) : missing;
  }
  std::string Written(std::size_t i, double missing, double lowest, double highest) const {
    return Text(Number(i, missing, lowest, highest));
  }
  std::string Beats(std::size_t i, double missing) const {
    return Text(Number(i, missing, 0, longest) * 60 / bpm_);
  }
  std::string Ease(std::size_t i, const std::string& missing) const {
    if (!Has(i)) return missing;
    const auto isMeant = [&](std::string_view name) {  // OutBack, as charts write it, or outBack
      return std::ranges::equal(name, words_[i], {}, ToLower, ToLower);
    };
    const std::vector<std::string_view> eases = Eases();
    if (std::ranges::none_of(eases, isMeant))
      throw std::runtime_error("there is no ease '" + words_[i] + "'" + engine::DidYouMean(words_[i], eases));
    return words_[i];
  }
  const std::string& Word(std::size_t i, const char* what) const {
    if (!Has(i)) throw std::runtime_error("'" + words_[0] + "' needs " + what);
    return words_[i];
  }
  std::string Rest(std::size_t from, const char* what) const {
    Word(from, what);
    return MayRest(from);
  }
  std::string MayRest(std::size_t from) const {
    read_ = words_.size();
    return Join(words_, from);
  }
  void CheckIsRead() const {
    if (read_ < words_.size())
      throw std::runtime_error("'" + words_[0] + "' has no use for '" + Join(words_, read_) + "'");
  }

 private:
  bool Has(std::size_t i) const {
    read_ = std::max(read_, i + 1);
    return i < words_.size();
  }

  const Words& words_;
  int bpm_;
  mutable std::size_t read_ = 1;
};

using Reader = StageEvent (*)(const Values&);

StageEvent Event(std::string name, std::string first, std::string second = "", std::string third = "") {
  return {.name = std::move(name), .values = {std::move(first), std::move(second), std::move(third)}};
}

std::string RoleOf(const std::string& side) {
  static const std::map<std::string, std::string> roles = {
      {"player", "bf"}, {"opponent", "dad"}, {"companion", "gf"}};
  const auto role = roles.find(side);
  if (role == roles.end())
    throw std::runtime_error("'" + side + "' is none of player, opponent and companion");
  return role->second;
}

constexpr std::string_view effects[] = {"blur", "dusk",  "grain", "grey", "mosaic",
                                        "rush", "split", "tint",  "wave"};

void NeedEffect(const std::string& name) {
  if (std::ranges::find(effects, name) == std::end(effects))
    throw std::runtime_error("there is no effect '" + name + "'" + engine::DidYouMean(name, effects));
}

// "assets/stages/effects.json" holds them.
StageEvent Effect(const std::string& name, const std::string& amount, const std::string& seconds) {
  NeedEffect(name);
  StageEvent event = Event("Effect", name, amount + ":" + seconds);
  const std::string on = "/Effects/" + name;
  event.calls = {{on, "SetFullScreenEffect.AddEffect", ""},
                 {on, "SetFullScreenEffect.SetShaderProperty", "amount:" + seconds + ":" + amount}};
  return event;
}

// A pose of the stage's drawing, laid on top of all that moves there.
StageEvent Scenery(const std::string& pose, const std::string& weight, const std::string& seconds) {
  const std::string much = weight + ":" + seconds;
  StageEvent event = Event("Scenery", pose, much);
  event.calls = {{"/", "Scenery.Pose", pose + ":" + much}};
  return event;
}

StageEvent Lean(const std::string& degrees, const std::string& seconds) {
  StageEvent event = Event("Lean", degrees, seconds);
  event.calls = {{"/", "Scenery.Lean", degrees + ":" + seconds}};
  return event;
}

// Who writes is named as on a poster: "Skipper".
StageEvent Chat(std::string speaker, const std::string& text) {
  constexpr double seconds = 3.5;  // with its fading
  if (!speaker.empty()) speaker[0] = char(std::toupper(static_cast<unsigned char>(speaker[0])));
  StageEvent event = Event("Minecraft Chat", speaker, text);
  event.covers = seconds;
  return event;
}

// A word whose letters are to be put in order.
StageEvent WordGame(double seconds) {
  StageEvent event = Event("Words", Text(seconds));
  event.covers = seconds;
  return event;
}

StageEvent ChangeOfStage(const std::string& stage) {
  StageEvent event = Event("Stage", stage);
  event.covers = 0.5;
  return event;
}

// Whatever a template can call.
StageEvent Call(const std::string& on, const std::string& action, const std::string& with) {
  if (!on.starts_with('/') || action.find('.') == action.npos)
    throw std::runtime_error(
        "'do' needs a thing and its action: do /Tool AnimationTool.SetCameraZoom 1.2:0.5");
  const std::string effect = "/Effects/";
  if (on.starts_with(effect)) NeedEffect(on.substr(effect.size()));
  StageEvent event = Event("Do", on + " " + action, with);
  event.calls = {{on, action, with}};
  return event;
}

constexpr const char *aName = "a name", *someWords = "some words";

const std::map<std::string, Reader> readers = {
    // zoom FACTOR BEATS EASE: the camera stays there
    {"zoom",
     [](const Values& v) {
       return Event("Set Cam Zoom", v.Written(1, 1, 0.2, 5), v.Beats(2, 1), v.Ease(3, "InOutSine"));
     }},
    // bump STAGE INTERFACE: jumps closer and eases back within a beat
    {"bump",
     [](const Values& v) {
       return Event("Add Camera Zoom", v.Written(1, 0.015, -1, 1), v.Written(2, 0, -1, 1));
     }},
    // shake SECONDS STRENGTH
    {"shake",
     [](const Values& v) {
       std::string seconds = v.Written(1, 0.3, 0, 60) + ",";
       return Event("Screen Shake", seconds + v.Written(2, 0.05, 0, 2), seconds + v.Written(3, 0.02, 0, 2));
     }},
    // speed FACTOR BEATS: of the notes
    {"speed",
     [](const Values& v) { return Event("Change Scroll Speed", v.Written(1, 1, 0.2, 5), v.Beats(2, 0)); }},
    // grow PART: the whole stage, within a beat; it stays so
    {"grow", [](const Values& v) { return Event("Add Map Zoom", v.Written(1, 0.1, -0.9, 5), "0"); }},
    // lean DEGREES BEATS: the whole stage, to the left; with a zoom, so that no edge shows
    {"lean", [](const Values& v) { return Lean(v.Written(1, 0, -180, 180), v.Beats(2, 1)); }},
    // scenery POSE WEIGHT BEATS: 0 takes it away
    {"scenery",
     [](const Values& v) {
       return Scenery(v.Word(1, "a pose of the stage"), v.Written(2, 1, -100, 100), v.Beats(3, 0));
     }},
    // effect NAME AMOUNT BEATS: over the stage, never over notes; 0 takes it away
    {"effect",
     [](const Values& v) { return Effect(v.Word(1, aName), v.Written(2, 0, 0, 100), v.Beats(3, 0)); }},
    {"lyric", [](const Values& v) { return Event("Lyric", "", v.Rest(1, someWords)); }},
    {"chat", [](const Values& v) { return Chat(v.Word(1, aName), v.Rest(2, someWords)); }},
    // pose WHO CLIP
    {"pose",
     [](const Values& v) { return Event("Play Animation", v.Word(2, "a clip"), RoleOf(v.Word(1, aName))); }},
    // echo WHO BEATS: leaves after-images
    {"echo", [](const Values& v) { return Event("Echo", RoleOf(v.Word(1, aName)), v.Beats(2, 4)); }},
    // words SECONDS: a game between the notes, which lasts no longer
    {"words", [](const Values& v) { return WordGame(v.Number(1, 9, 1, 60)); }},
    {"stage", [](const Values& v) { return ChangeOfStage(v.Word(1, aName)); }},
    // do THING ACTION VALUE: /Tool is the song's own AnimationTool
    {"do", [](const Values& v) { return Call(v.Word(1, "a thing"), v.Word(2, "an action"), v.MayRest(3)); }},
    // somebody else takes the place
    {"opponent", [](const Values& v) { return Event("Change Character", "dad", v.Word(1, aName)); }},
    {"companion", [](const Values& v) { return Event("Change Character", "gf", v.Word(1, aName)); }},
};

}  // namespace

StageEvent ReadStageEvent(const Words& words, int bpm) {
  const auto reader = readers.find(words.at(0));
  if (reader == readers.end())
    throw std::runtime_error("'" + Join(words) + "' is no event; one looks like: at 3.1 shake .5 .1" +
                             Nearest(words[0], readers));
  const Values values(words, bpm);
  StageEvent event = reader->second(values);
  values.CheckIsRead();
  return event;
}

}  // namespace sound
