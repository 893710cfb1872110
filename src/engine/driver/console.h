// Commands for developers: typed in the running game, or read from a script.
#pragma once
#include <functional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

namespace engine {

class Console {
 public:
  struct Command {
    std::string word, description;
    std::function<void(std::span<const std::string> arguments)> run;  // throws when they don't fit
  };

  // Console::Add("dsc", "Debug Set Player Coin", [](int coins) { … });
  // Arguments are whole numbers, numbers or texts. The same word again replaces the command.
  template <class Function>
  static void Add(const std::string& word, const std::string& description, Function function) {
    Add({word, description, Reading(std::function(std::move(function)))});
  }
  static void Add(Command command);

  // False, with a line in the log, for an unknown word, arguments that don't fit, or a command that failed.
  static bool Run(std::string_view line);

  // What a command throws that has come too early. Scripts wait and try it again.
  struct Later : std::runtime_error {
    using runtime_error::runtime_error;
  };
  static void Do(std::string_view line);  // throws what `Run` would log, and a `Later`
  static const std::vector<Command>& Commands();

 private:
  template <class... Parameters>
  static auto Reading(std::function<void(Parameters...)> function) {
    return [function](std::span<const std::string> arguments) {
      Expect(arguments.size(), sizeof...(Parameters));
      std::size_t next = 0;
      std::tuple<std::decay_t<Parameters>...> read{Read<std::decay_t<Parameters>>(arguments[next++])...};
      std::apply(function, read);
    };
  }
  static void Expect(std::size_t given, std::size_t wanted);
  template <class T>
  static T Read(const std::string& text);
};

// The words of a line; quotes hold one together: say "two words"
std::vector<std::string> Words(std::string_view line);

}  // namespace engine
