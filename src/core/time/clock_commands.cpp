/*
 * Moves the server's clock by an answer set on its request, the device's by
 * DateTime::deviceIsAhead, and the game's by the debug offset of TimeHelper. Times that are typed
 * go through Read, which throws before a clock is touched if the text does not fit.
 */
#include "core/time/clock_commands.h"

#include <stdexcept>

#include "core/servers/application_client.h"
#include "core/time/time_helper.h"
#include "engine/driver/console.h"
#include "engine/objects/clock.h"

namespace quorvel {

static DateTime Read(const std::string& text, const char* pattern) {
  if (auto time = DateTime::Parse(text, pattern)) return *time;
  throw std::invalid_argument(text + " is not written as " + pattern);
}

static Ticks Length(double seconds) {
  // Rounds down to whole ticks, for negative seconds too.
  return std::chrono::floor<Ticks>(std::chrono::duration<double>(seconds));
}

// A server has this clock, which goes on from there.
static void SetServerClock(const std::string& time) {
  auto& question = ApplicationClient::ServerTimeClient().GetServerTime;
  if (time == "off") return void(question.answer = nullptr);
  // The time at which the game would have started, so that each answer only adds what has passed
  // since. Set to 18:00:00 after 40 seconds, it is 17:59:20, and a question 10 seconds later is
  // told 18:00:10.
  const DateTime start = Read(time, "yyyy-MM-dd HH:mm:ss") - Length(Time().SinceStart());
  question.Answer([start] {
    const DateTime now = start + Length(Time().SinceStart());
    GetServerTimeResponse answer;
    answer.utcTime = now.Text("yyyy-MM-ddTHH:mm:ss.fffZ");
    answer.utcTimestamp = (now - DateTime(1970, 1, 1)) / std::chrono::seconds(1);
    return answer;
  });
}

static void SetDeviceClock(const std::string& time) {
  DateTime::deviceIsAhead += Read(time, "yyyy-MM-dd HH:mm:ss") - DateTime::UtcNow();
}

static void Sleep(float seconds) {
  Time().missed += seconds;
  DateTime::deviceIsAhead += Length(seconds);
}

void AddClockCommands() {
  Console::Add("server-clock",
               "Let a server tell this time, or none: server-clock \"2027-01-31 18:00:00\"; off",
               SetServerClock);
  Console::Add("device-clock", "Set the device's clock: device-clock \"2027-01-31 18:00:00\"",
               SetDeviceClock);
  Console::Add("sleep", "Let the machine sleep for so many seconds: sleep 3600", Sleep);
  Console::Add("dct", "Debug Change Time: dct \"31/01/2027 18:00:00\"",
               [](const std::string& time) { TimeHelper::SetDebugTime(Read(time, "dd/MM/yyyy HH:mm:ss")); });
  Console::Add("drt", "Debug Reset Time", TimeHelper::ResetDebugTime);
}

}  // namespace quorvel
