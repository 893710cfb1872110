#include "stage_events.h"

#include <cctype>
#include <map>
#include <set>
#include <stdexcept>

namespace sound {

namespace {

class Values {
 public:
  Values(const Words& words, int bpm) : words_(words), bpm_(bpm) {}
  std::string Number(std::size_t i, double missing) const { return Text(Get(i, missing)); }
  std::string Beats(std::size_t i, double missing) const { return Text(Get(i, missing) * 60 / bpm_); }
  std::string Word(std::size_t i, const std::string& missing) const {
    return i < words_.size() ? words_[i] : missing;
  }
  std::string Rest(std::size_t from = 1) const { return Join(words_, from); }

 private:
  double Get(std::size_t i, double missing) const {
    return i < words_.size() ? sound::Number(words_[i]) : missing;
  }

  const Words& words_;
  int bpm_;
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

// "assets/stages/effects.json" holds them.
StageEvent Effect(const std::string& name, const std::string& amount, const std::string& seconds) {
  static const std::set<std::string> known = {"blur", "dusk",  "grain", "grey", "mosaic",
                                              "rush", "split", "tint",  "wave"};
  if (!known.contains(name)) throw std::runtime_error("there is no effect '" + name + "'");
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
StageEvent WordGame(const std::string& seconds) {
  StageEvent event = Event("Words", seconds);
  event.covers = Number(seconds);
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
  StageEvent event = Event("Do", on + " " + action, with);
  event.calls = {{on, action, with}};
  return event;
}

const std::map<std::string, Reader> readers = {
    // zoom FACTOR BEATS EASE: the camera stays there
    {"zoom",
     [](const Values& v) {
       return Event("Set Cam Zoom", v.Number(1, 1), v.Beats(2, 1), v.Word(3, "InOutSine"));
     }},
    // bump STAGE INTERFACE: jumps closer and eases back within a beat
    {"bump", [](const Values& v) { return Event("Add Camera Zoom", v.Number(1, 0.015), v.Number(2, 0)); }},
    // shake SECONDS STRENGTH
    {"shake",
     [](const Values& v) {
       std::string seconds = v.Number(1, 0.3) + ",";
       return Event("Screen Shake", seconds + v.Number(2, 0.05), seconds + v.Number(3, 0.02));
     }},
    // speed FACTOR BEATS: of the notes
    {"speed", [](const Values& v) { return Event("Change Scroll Speed", v.Number(1, 1), v.Beats(2, 0)); }},
    // grow PART: the whole stage, within a beat; it stays so
    {"grow", [](const Values& v) { return Event("Add Map Zoom", v.Number(1, 0.1), "0"); }},
    // lean DEGREES BEATS: the whole stage, to the left; with a zoom, so that no edge shows
    {"lean", [](const Values& v) { return Lean(v.Number(1, 0), v.Beats(2, 1)); }},
    // scenery POSE WEIGHT BEATS: 0 takes it away
    {"scenery", [](const Values& v) { return Scenery(v.Word(1, ""), v.Number(2, 1), v.Beats(3, 0)); }},
    // effect NAME AMOUNT BEATS: over the stage, never over notes; 0 takes it away
    {"effect", [](const Values& v) { return Effect(v.Word(1, ""), v.Number(2, 0), v.Beats(3, 0)); }},
    {"lyric", [](const Values& v) { return Event("Lyric", "", v.Rest()); }},
    {"chat", [](const Values& v) { return Chat(v.Word(1, ""), v.Rest(2)); }},
    // pose WHO CLIP
    {"pose", [](const Values& v) { return Event("Play Animation", v.Word(2, ""), RoleOf(v.Word(1, ""))); }},
    // echo WHO BEATS: leaves after-images
    {"echo", [](const Values& v) { return Event("Echo", RoleOf(v.Word(1, "")), v.Beats(2, 4)); }},
    // words SECONDS: a game between the notes, which lasts no longer
    {"words", [](const Values& v) { return WordGame(v.Number(1, 9)); }},
    {"stage", [](const Values& v) { return ChangeOfStage(v.Word(1, "")); }},
    // do THING ACTION VALUE: /Tool is the song's own AnimationTool
    {"do", [](const Values& v) { return Call(v.Word(1, ""), v.Word(2, ""), v.Rest(3)); }},
    // somebody else takes the place
    {"opponent", [](const Values& v) { return Event("Change Character", "dad", v.Word(1, "")); }},
    {"companion", [](const Values& v) { return Event("Change Character", "gf", v.Word(1, "")); }},
};

}  // namespace

StageEvent ReadStageEvent(const Words& words, int bpm) {
  auto reader = words.size() < 2 ? readers.end() : readers.find(words[0]);
  if (reader == readers.end())
    throw std::runtime_error("'" + Join(words) + "' is no event; one looks like: at 3.1 shake .5 .1");
  return reader->second(Values(words, bpm));
}

}  // namespace sound
