/*
 * Plays the game from a text, line by line. The first word of a line picks an action from a table,
 * which checks the number of arguments before the action runs; a line whose first word is not in
 * the table goes to the console whole. Most actions feed events to Input and then let frames pass,
 * because fed events wait in a queue until a frame begins. Failure travels as an exception from
 * wherever it arises up to Script::Play, which logs it with the line and stops. The places of
 * fingers that are down outlive a line, so later lines can go on from them.
 */
#include "script.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <optional>
#include <sstream>
#include <stdexcept>

#include "engine/draw/show.h"
#include "engine/driver/console.h"
#include "engine/driver/engine.h"
#include "engine/driver/file_dialog.h"
#include "engine/input/input.h"
#include "engine/media/pictures.h"
#include "engine/objects/log.h"
#include "engine/objects/near_word.h"
#include "engine/objects/read_text.h"
#include "engine/store/files.h"
#include "engine/widgets/shown.h"

namespace engine {

namespace {

using Arguments = std::span<const std::string>;

// Throws and so never returns; Number and PlaceOf rely on that when they read their optional right
// after the check.
void Fail(const std::string& reason) { throw std::runtime_error(reason); }

void Miss(const std::string& text, const std::string& how) {
  Fail("\"" + text + "\" " + how + ". There is " + TextsInFront());
}

float Number(const std::string& text) {
  const auto number = ReadNumber<float>(text);
  if (!number) Fail("\"" + text + "\" is no number");
  return *number;
}

// Looks at the characters alone, to tell coordinates from words: "-3.5" passes, "1e3" does not.
// Whether the text can really be read is left to Number.
bool IsNumber(const std::string& text) {
  return !text.empty() && text.find_first_not_of("0123456789.-") == text.npos;
}

// Game time, so that a script does the same in a window and without one. At least one frame.
void Pass(float seconds) {
  double end = Time().real + seconds;
  // The frame comes before the test, so Pass(0) still plays one and takes up whatever was just
  // fed. A game that quits ends a long wait early.
  do Engine::The().NextFrame();
  while (Time().real < end && !Engine::The().Quits());
}

void Touch(InputEvent::Kind kind, int finger, Vec2 at) {
  Input::The().Feed({.kind = kind, .id = finger, .position = at});
  Pass(0);
}

std::map<int, Vec2>& Fingers() {  // where each one that is down was last
  static std::map<int, Vec2> fingers;
  return fingers;
}

// ---- what a line can do ----

void Wait(Arguments seconds) { Pass(Number(seconds[0])); }

void WaitUntil(Arguments given) {
  // Ten seconds of game time unless the line says otherwise. The text is looked for before a frame
  // is played, so one that is already there costs no time.
  float patience = given.size() > 1 ? Number(given[1]) : 10;
  double end = Time().real + patience;
  while (!IsTextShown(given[0])) {
    if (Time().real >= end) Miss(given[0], "has not come after " + std::to_string(int(patience)) + " s");
    Pass(0);
  }
}

Vec2 PlaceOf(const std::string& what) {
  auto shown = FindShown(what);
  if (!shown) Miss(what, "is not shown");
  return shown->at;
}

void Tap(Arguments what) {
  // "tap 100 200" touches that place, while "tap 5" looks for something shown as 5, since a place
  // needs both numbers.
  bool isPlace = what.size() == 2 && IsNumber(what[0]) && IsNumber(what[1]);
  if (what.size() == 2 && !isPlace) Fail("tap takes a name, a text in quotes, or two numbers");
  Vec2 at = isPlace ? Vec2(Number(what[0]), Number(what[1])) : PlaceOf(what[0]);
  Touch(InputEvent::down, 0, at);
  Touch(InputEvent::up, 0, at);
}

void Down(Arguments given) {
  int finger = int(Number(given[0]));
  // The assignment hands on the place that it has just stored, so the finger goes there now and Up
  // can find it later.
  Touch(InputEvent::down, finger, Fingers()[finger] = {Number(given[1]), Number(given[2])});
}

void Move(Arguments given) {
  int finger = int(Number(given[0]));
  Touch(InputEvent::move, finger, Fingers()[finger] = {Number(given[1]), Number(given[2])});
}

void Up(Arguments given) {
  int finger = int(Number(given[0]));
  // The line names no place, so the finger leaves where Down or Move last put it, and is then
  // forgotten.
  Touch(InputEvent::up, finger, Fingers()[finger]);
  Fingers().erase(finger);
}

void Key(Arguments given) {
  int key = int(Number(given[0]));
  Input::The().Feed({.kind = InputEvent::keyDown, .id = key});
  Pass(given.size() > 1 ? Number(given[1]) : 0);
  Input::The().Feed({.kind = InputEvent::keyUp, .id = key});
  // Without this frame the release would still be queued when the next line runs.
  Pass(0);
}

// The pad of scripts is there from its first use on.
void HavePad() {
  // A real pad will do as well. The new one is listed by Pads() once a frame has taken the event,
  // hence the wait.
  if (Input::The().Pads().empty()) {
    Input::The().Feed({.kind = InputEvent::padCame, .id = -1, .name = "Scripted pad"});
    Pass(0);
  }
}

// With 1000 added it is one of the second player's pad.
void Button(Arguments given) {
  HavePad();
  // 1003 becomes button 3 of pad 1, and 3 stays button 3 of pad 0. Input puts the two together
  // again in the same way.
  const int code = int(Number(given[0])), button = code % Input::otherPad, pad = code / Input::otherPad;
  Input::The().Feed({.kind = InputEvent::buttonDown, .id = button, .pad = pad});
  Pass(given.size() > 1 ? Number(given[1]) : 0);
  Input::The().Feed({.kind = InputEvent::buttonUp, .id = button, .pad = pad});
  Pass(0);
}

// Stays where it is pushed, unless it is told for how long.
void Stick(Arguments given) {
  static constexpr std::string_view axes[] = {"Horizontal", "Vertical", "3rd axis", "4th axis",
                                              "5th axis",   "6th axis", "7th axis", "8th axis"};
  // Input makes a new axis for any name it hears, so a misspelt one would pass without a word if
  // it were not stopped here.
  if (std::ranges::find(axes, given[0]) == std::end(axes))
    Fail("no pad has \"" + given[0] + "\"" + DidYouMean(given[0], axes));
  HavePad();
  Input::The().Feed({.kind = InputEvent::axis, .name = given[0], .value = Number(given[1])});
  Pass(given.size() > 2 ? Number(given[2]) : 0);
  if (given.size() < 3) return;
  // An event without a value carries 0, which brings the axis back to its middle.
  Input::The().Feed({.kind = InputEvent::axis, .name = given[0]});
  Pass(0);
}

void Type(Arguments words) {
  std::string text;
  // The words are joined by one space each and go in as a single text event, with no key pressed
  // for them.
  for (auto& word : words) text += (text.empty() ? "" : " ") + word;
  Input::The().Feed({.kind = InputEvent::text, .name = text});
  Pass(0);
}

void Pick(Arguments files) { FileDialog::answer.emplace(files.begin(), files.end()); }

// A misspelt folder is not made: nobody would look there.
void Write(const std::string& file, const std::string& content) {
  // Made absolute first, because a bare "shot.png" has no parent folder to check.
  const auto folder = std::filesystem::absolute(file).parent_path();
  if (!std::filesystem::is_directory(folder)) Fail("there is no folder " + folder.string());
  if (!WriteFile(file, content)) Fail(file + " cannot be written");
}

// The part that has the most frequent colour, or 0 if no colour has half of it: only one can outlast all
// others.
float Plain(const Bitmap& picture) {
  std::vector<std::uint32_t> pixels(picture.pixels.size() / 4);
  std::memcpy(pixels.data(), picture.pixels.data(), pixels.size() * 4);
  std::uint32_t lasting = 0;
  int lead = 0;
  // A vote in one pass: equal pixels add to the lead, others take from it, and at 0 the next pixel
  // takes over. A A B A ends with A, whose share is 3/4. A B C ends with C, which is why the share
  // is counted afterwards: 1/3 is no majority and gives 0.
  for (auto pixel : pixels) {
    if (lead == 0) lasting = pixel;
    lead += pixel == lasting ? 1 : -1;
  }
  // An empty picture makes this 0/0, which is not greater than a half either, so the result is 0.
  const float share = float(std::ranges::count(pixels, lasting)) / float(pixels.size());
  return share > 0.5f ? share : 0;
}

// A picture in which next to nothing shows is written, too, for whoever looks for the reason.
void Shot(Arguments file) {
  const Bitmap picture = Photograph();
  Write(file[0], EncodePng(picture));
  if (Plain(picture) > 0.95f) Fail("over 95 % of the picture has one colour");
}

void Dump(Arguments file) { Write(file[0], DescribeShown()); }

// Without a time it stays away.
void Hide(Arguments seconds) {
  Engine::The().SetHidden(true);
  if (seconds.empty()) return;
  Pass(Number(seconds[0]));
  Engine::The().SetHidden(false);
}

void KeepRealTime(Arguments) { Engine::The().KeepRealTime(); }

void Expect(Arguments text) {
  if (!IsTextShown(text[0])) Miss(text[0], "is not shown");
}

void Command(const std::string& line) {
  // The limit is set once, before the first try. A command that throws Later is run again from its
  // start in each following frame, and after 60 s of game time the exception goes on to the
  // caller.
  const double patience = 60, end = Time().real + patience;
  while (true) try {
      Console::Do(line);
      return Pass(0);
    } catch (const Console::Later&) {
      if (Time().real >= end) throw;
      Pass(0);
    }
}

// Actions read given[0] and further without looking, so the bounds in the table must cover each
// index that an action uses unasked.
struct Action {
  std::size_t fewest, most;
  void (*run)(Arguments);
};
const std::map<std::string, Action, std::less<>> actions = {
    {"wait", {1, 1, Wait}},     {"until", {1, 2, WaitUntil}},
    {"tap", {1, 2, Tap}},       {"down", {3, 3, Down}},
    {"move", {3, 3, Move}},     {"up", {1, 1, Up}},
    {"key", {1, 2, Key}},       {"type", {1, 99, Type}},
    {"shot", {1, 1, Shot}},     {"dump", {1, 1, Dump}},
    {"expect", {1, 1, Expect}}, {"button", {1, 2, Button}},
    {"stick", {2, 3, Stick}},   {"pick", {0, 99, Pick}},
    {"hide", {0, 1, Hide}},     {"real-time", {0, 0, KeepRealTime}},
};

void Play(const std::string& line) {
  auto words = Words(line);
  if (words.empty() || words[0].starts_with('#')) return;
  auto action = actions.find(words[0]);
  if (action == actions.end()) return Command(line);
  // A view into words, which therefore has to live until the action has returned.
  Arguments given = Arguments(words).subspan(1);
  if (given.size() < action->second.fewest || given.size() > action->second.most)
    Fail(words[0] + " takes other arguments");
  action->second.run(given);
}

}  // namespace

bool Script::Play(const std::filesystem::path& file) {
  auto lines = ReadFile(file);
  if (!lines) {
    LogError("there is no script " + file.string());
    return false;
  }
  return Play(file.string(), *lines);
}

bool Script::Play(const std::string& name, const std::string& lines) {
  std::istringstream in(lines);
  int number = 0;
  // A script that makes the game quit ends here and counts as played well, even if lines are left.
  for (std::string line; std::getline(in, line) && !Engine::The().Quits();) {
    ++number;
    try {
      // The namespace is needed: a plain Play would find the members of Script, and the line would
      // be taken for the path of another script.
      engine::Play(line);
    } catch (const std::exception& error) {
      LogError(name + ":" + std::to_string(number) + ": " + line + ": " + error.what());
      return false;
    }
  }
  return true;
}

}  // namespace engine
