/*
 * Reads a stage script as text and turns the calls in it into planned events. A pass collapses the
 * blanks, cuts the script at its "if curBeat" or "if curStep" markers, takes the numbers from the
 * condition on a block's first line and hands the further lines to GatheredEvents. There Call
 * makes one event of a line, which is copied for each step or beat; the calls of onSongStart come
 * last. Many pieces are views, so the string they were cut from has to outlive them. Rewriting
 * step conditions stands apart from the passes and gives back text.
 */
#include "lua_event_script_converter.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <set>
#include <stdexcept>

#include "core/debug_log.h"
#include "engine/objects/read_text.h"

namespace quorvel {

namespace {

constexpr std::string_view white = " \t\r\n\f\v";
constexpr int longestRange = 100000;  // no song has a tenth of it

// Quotes at most 80 characters, so that a very long line does not flood the message.
[[noreturn]] void Fail(const std::string& what, std::string_view where) {
  throw std::runtime_error(what + ": " + std::string(where.substr(0, 80)));
}

bool Contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

// Gives at least one part, which is why callers may read the first without asking: "a,b" becomes
// "a" and "b", an empty text one empty part. A text that begins with the separator has an empty
// first part. The separator must not be empty, or the loop would never get on. The parts point
// into the text.
std::vector<std::string_view> Split(std::string_view text, std::string_view at) {
  std::vector<std::string_view> parts;
  for (auto end = text.find(at); end != text.npos; end = text.find(at)) {
    parts.push_back(text.substr(0, end));
    text.remove_prefix(end + at.size());
  }
  parts.push_back(text);
  return parts;
}

int Whole(std::string_view text) {
  const auto number = ReadNumber<int>(text);
  if (!number) Fail("no whole number", text);
  return *number;
}

}  // namespace

// ---- texts ----

std::string LuaEventScriptConverter::CollapseBlanks(std::string_view text) {
  std::string collapsed;
  bool inBlanks = false;
  for (char c : Trimmed(text)) {
    // Line breaks do not count as blanks, because the passes split the script at them later. Other
    // runs become one space, so that "if", three blanks and "curBeat" match the marker "if
    // curBeat".
    bool isBlank = c != '\r' && c != '\n' && Contains(white, {&c, 1});
    if (!isBlank) collapsed += c;
    if (isBlank && !inBlanks) collapsed += ' ';
    inBlanks = isBlank;
  }
  return collapsed;
}

static void SkipWhite(std::string_view& text) {
  // In a text of nothing but white the search gives npos, and removing more than the size would be
  // undefined.
  text.remove_prefix(std::min(text.find_first_not_of(white), text.size()));
}

// Takes " == 18" off the beginning of the text and gives " == 4". Empty when something else stands there.
static std::string TakeStepCondition(std::string_view& text) {
  // Works on a copy, so that the caller's text stays as it was when no condition is found.
  std::string_view rest = text;
  SkipWhite(rest);
  std::string_view operation = rest.starts_with("==") ? "==" : rest.starts_with("%") ? "%" : "";
  rest.remove_prefix(operation.size());
  SkipWhite(rest);
  std::uint64_t step = 0;
  auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), step);
  if (operation.empty() || error != std::errc()) return "";
  text = rest.substr(std::size_t(end - rest.data()));
  // Whole division: steps 16 to 19 all become beat 4.
  return fmt::format(" {} {}", operation, step / 4);
}

// Copies the text piece by piece. "if curStep == 18 then" becomes "if curBeat == 4 then", while
// "curStep >= 18" keeps its wording, since only == and % are taken.
std::string LuaEventScriptConverter::RewriteStepConditions(const std::string& text) {
  constexpr std::string_view step = "curStep";
  std::string rewritten;
  std::string_view rest = text;
  for (auto found = rest.find(step); found != rest.npos; found = rest.find(step)) {
    rewritten += rest.substr(0, found);
    rest.remove_prefix(found + step.size());
    std::string condition = TakeStepCondition(rest);
    rewritten += condition.empty() ? std::string(step) : "curBeat" + condition;
  }
  return rewritten.append(rest);
}

// The first closing bracket ends the call, and a comma parts two values even inside quotes. "f()"
// gives one empty value, not none.
std::vector<std::string> LuaEventScriptConverter::GetCallArguments(const std::string& line) {
  auto begin = line.find('('), end = line.find(')');
  if (begin == line.npos || end == line.npos) return {};
  if (end < begin) Fail("a call that ends before it begins", line);
  std::string inside = line.substr(begin + 1, end - begin - 1);
  std::erase_if(inside, [](char c) { return c == '"' || c == '\''; });
  // The parts are views into the local string, so they are copied before it goes.
  auto parts = Split(inside, ",");
  return {parts.begin(), parts.end()};
}

// ---- calls ----

// The text after the first blank: arguments keep the one that follows their comma.
static std::string Stripped(const std::string& argument) {
  auto blank = argument.find(' ');
  return blank == argument.npos ? argument : argument.substr(blank + 1);
}

// "doTweenAlpha('x', 'y', 1, 2)" is called doTweenAlpha.
static std::string CalledName(std::string_view line) {
  auto bracket = line.find('(');
  if (bracket == line.npos) Fail("a call without brackets", line);
  return std::string(line.substr(0, bracket));
}

namespace {

// The events that stages know, by what stands in the line. The first that fits counts.
struct Call {
  // Only a reference: the line must outlive the Call. It has to be declared before the arguments,
  // because members are set in that order and the arguments are read from it.
  const std::string& line;
  std::vector<std::string> arguments = LuaEventScriptConverter::GetCallArguments(line);

  const std::string& Needed(std::size_t index) const {
    if (index >= arguments.size()) Fail("a call with too few values", line);
    return arguments[index];
  }
  std::string Optional(std::size_t index) const { return index < arguments.size() ? arguments[index] : ""; }

  NoteEventData Event(std::string tag, std::string name, std::string data1, std::string data2,
                      std::string data3 = "") const {
    NoteEventData event;
    event.tag = std::move(tag);
    event.eventName = std::move(name);
    event.eventData1 = std::move(data1);
    event.eventData2 = std::move(data2);
    event.eventData3 = std::move(data3);
    event.mustHitSection = true;
    return event;
  }

  std::optional<NoteEventData> Convert() const;
  NoteEventData ConvertTriggerEvent() const;
};

// triggerEvent('Play Animation', 'hey', 'bf') gets the tag "Play Animation- hey- bf", with the
// blanks after the commas, while its data are "hey" and "bf" without them. An event of another
// name takes the whole line as its tag and may lack values.
NoteEventData Call::ConvertTriggerEvent() const {
  const std::string& name = Needed(0);
  if (name == "Lyric" || name == "lyric")
    return Event("makeLuaText-" + Needed(1) + "-" + Needed(2), "Lyric", Needed(1), Needed(2), Optional(3));
  if (name == "Change Character" || name == "Play Animation")
    return Event(name + "-" + Needed(1) + "-" + Needed(2), name, Stripped(Needed(1)), Stripped(Needed(2)));
  return Event(std::string(Trimmed(line)), name, Optional(1), Optional(2), Optional(3));
}

// Words are looked for anywhere in the line, so the order decides: doTweenZoom has to come before
// doTween, and the rule for any line with brackets last. The last rule leaves missing values
// empty, where the named calls throw for those they need. A line such as "end" gives nothing.
std::optional<NoteEventData> Call::Convert() const {
  auto has = [&](std::string_view word) { return Contains(line, word); };
  if (has("setTextString"))
    return Event("makeLuaText-" + Needed(0) + "-" + Needed(1), "Lyric", Needed(0), Needed(1));
  if (has("makeLuaText")) {
    bool isSung = Needed(0) == "set" || Needed(0) == "sung";
    return Event("makeLuaText-" + Needed(1), "Lyric", isSung ? Needed(0) : "", Needed(1), Optional(2));
  }
  if (has("cameraShake"))
    return Event("Screen Shake-" + Needed(1) + "-" + Needed(2), "Screen Shake", Needed(1), Needed(2));
  // The target keeps the blank after its comma, so it is trimmed for the comparison.
  // doTweenZoom('z', 'camGame', 1.2, 0.5) gives the data " 1.2" and " 0.5"; zooms of other targets
  // go on to the doTween rule.
  if (has("doTweenZoom") && arguments.size() > 3 && Trimmed(arguments[1]) == "camGame")
    return Event("doTweenZoom-" + Needed(1) + "-" + Needed(2), "Set Cam Zoom", Needed(2), Needed(3));
  // CalledName takes all that stands before the bracket, so the indentation has to go first.
  std::string whole(Trimmed(line));
  if (has("doTween")) return Event(whole, CalledName(whole), Needed(1), Needed(2), Needed(3));
  if (has("triggerEvent")) return ConvertTriggerEvent();
  if (has("(") && has(")")) return Event(whole, CalledName(whole), Optional(0), Optional(1), Optional(2));
  return std::nullopt;
}

// A range may ask for a hundred thousand events, and a call may be as long as its file.
class GatheredEvents {
 public:
  void Add(const std::string& line, const std::vector<int>& steps, const std::vector<int>& beats) {
    const std::size_t count = steps.size() + beats.size();
    if (line.empty() || count == 0) return;
    const auto event = Call{line}.Convert();
    if (!event) return;
    const std::size_t bytes = sizeof(NoteEventData) + line.size();
    // Asked before the copies are made, and by division, so that the product cannot overflow and
    // the room cannot fall below zero. Of the 32 MB, 100000 events may take about 335 bytes each.
    if (count > room_ / bytes) Fail("more than any stage does", line);
    room_ -= count * bytes;
    for (int step : steps) all.push_back(event->AtStep(step));
    for (int beat : beats) all.push_back(event->AtBeat(beat));
  }

  std::vector<NoteEventData> all;

 private:
  std::size_t room_ = 32 << 20;
};

}  // namespace

std::vector<NoteEventData> LuaEventScriptConverter::ConvertScriptLine(const std::string& line,
                                                                      const std::vector<int>& steps,
                                                                      const std::vector<int>& beats) {
  GatheredEvents events;
  events.Add(line, steps, beats);
  // A member is not moved on return by itself; without this the whole list would be copied.
  return std::move(events.all);
}

// ---- conditions ----

// "curBeat==8orcurBeat==12": 8 and 12.
static std::vector<int> NumbersOfEquality(std::string_view condition) {
  std::vector<int> numbers;
  std::set<int> known;
  for (std::string_view part : Split(condition, "or")) {
    auto sides = Split(part, "==");
    if (sides.size() < 2) Fail("a condition that compares nothing", part);
    int number = Whole(sides[1]);
    // The set only remembers what was seen; the list keeps the order of the script, so 12, 8 and
    // 12 again give 12 and 8.
    if (known.insert(number).second) numbers.push_back(number);
  }
  return numbers;
}

// "curBeat>=16andcurBeat<20": 16 to 19.
static std::vector<int> NumbersOfRange(std::string_view condition) {
  // The longer sign is tried first, because ">=" also contains ">".
  std::string_view lower = Contains(condition, ">=") ? ">=" : ">",
                   upper = Contains(condition, "<=") ? "<=" : "<";
  // Wider than the numbers read, so that the corrections by one and the difference cannot
  // overflow, and the loop also ends when the upper end is the greatest int.
  std::int64_t from = 0, to = 0;
  for (std::string_view part : Split(condition, "and")) {
    if (Contains(part, lower)) from = Whole(Split(part, lower)[1]);
    if (Contains(part, upper)) to = Whole(Split(part, upper)[1]);
  }
  // Makes both ends inclusive: "curBeat>16andcurBeat<=20" gives 17 to 20. When the lower end
  // passes the upper, no number is left.
  if (lower == ">") ++from;
  if (upper == "<") --to;
  if (to - from >= longestRange) Fail("longer than any song", condition);
  std::vector<int> numbers;
  for (; from <= to; ++from) numbers.push_back(int(from));
  return numbers;
}

// At which steps or beats a block happens. Those that happen again and again are left out.
static std::vector<int> NumbersOf(std::string_view line) {
  // An equality goes before a range when both fit. A lone "curBeat > 8" is neither and gives no
  // numbers, so its block is passed over.
  bool isEquality = Contains(line, "==") && !Contains(line, "%");
  bool isRange = Contains(line, "and") && Contains(line, ">") && Contains(line, "<");
  if (!isEquality && !isRange) return {};
  auto begin = line.find("if"), end = line.find("then");
  if (end == line.npos) Fail("a condition without \"then\"", line);
  std::string condition(line.substr(begin + 2, end - begin - 2));
  std::erase(condition, ' ');
  return isEquality ? NumbersOfEquality(condition) : NumbersOfRange(condition);
}

// ---- passes ----

static void AddSongStart(const std::string& text, GatheredEvents& events) {
  // Takes the lines between the header and the first "end" after it, and plans them for step 0 in
  // either pass.
  auto begin = text.find("function onSongStart()");
  if (begin == text.npos) return;
  auto end = text.find("end", begin);
  if (end == text.npos) throw std::runtime_error("onSongStart does not end");
  auto lines = Split(std::string_view(text).substr(begin, end - begin), "\n");
  for (std::size_t i = 1; i < lines.size(); ++i) events.Add(std::string(lines[i]), {0}, {});
}

// From the first of its blocks on. The beats' part ends where the steps' begins.
static std::string_view RegionOf(std::string_view text, std::string_view marker) {
  // The marker must be in the text, or substr would throw; the pass makes sure of it first. When
  // steps are wanted both positions are the same, so the region runs to the end of the text, as it
  // does when the first step block stands before the beats.
  auto begin = text.find(marker), end = text.find("if curStep");
  bool endsEarlier = end != text.npos && end > begin;
  std::string_view region = text.substr(begin, endsEarlier ? end - begin : text.npos);
  DebugLog::Log("ConvertCurBeatToDataEvent: sIndex=", begin, ", eIndex=", std::int64_t(end),
                ", text length=", region.size());
  return region;
}

std::vector<NoteEventData> LuaEventScriptConverter::ConvertCurBeatToDataEvent(const std::string& text,
                                                                              bool beatPass) {
  std::string_view marker = beatPass ? "if curBeat" : "if curStep";
  std::string script = CollapseBlanks(text);
  if (!Contains(script, marker)) return {};
  GatheredEvents events;
  for (std::string_view block : Split(RegionOf(script, marker), marker)) {
    // The region begins with its marker, so the first part is empty.
    if (block.empty()) continue;
    auto lines = Split(block, "\n");
    // Split took the marker away, but NumbersOf needs its "if" and the counter's name to read the
    // condition.
    std::vector<int> numbers = NumbersOf(std::string(marker) + std::string(lines[0]));
    if (numbers.empty()) continue;
    // A block reaches to the next marker, so its "end" comes along and is dropped as a line
    // without a call.
    for (std::size_t i = 1; i < lines.size(); ++i) {
      const std::string line(lines[i]);
      beatPass ? events.Add(line, {}, numbers) : events.Add(line, numbers, {});
    }
  }
  AddSongStart(text, events);
  return std::move(events.all);
}

}  // namespace quorvel
