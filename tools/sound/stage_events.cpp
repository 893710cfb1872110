#include "stage_events.h"

#include <map>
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
  std::string Rest() const { return Join(words_, 1); }

 private:
  double Get(std::size_t i, double missing) const {
    return i < words_.size() ? sound::Number(words_[i]) : missing;
  }

  const Words& words_;
  int bpm_;
};

using Reader = StageEvent (*)(const Values&);

StageEvent Event(std::string name, std::string first, std::string second, std::string third = "") {
  return {0, std::move(name), {std::move(first), std::move(second), std::move(third)}};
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
    {"lyric", [](const Values& v) { return Event("Lyric", "", v.Rest()); }},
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
