/*
 * Turns the command line into an `Options` and adds the folders where the game's own content lies.
 * `Read` goes through the arguments from left to right and throws a text that ends with the help
 * for whatever it can't accept. `UsualContent` supplies the last content folders, chosen by
 * whether an installed folder exists.
 */
#include "options.h"

#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "engine/objects/read_text.h"

namespace engine {

// An installed game finds its content from where it stands itself, so that the whole may be moved. One that
// was just built reads what stands in the project.
static std::vector<std::filesystem::path> UsualContent() {
  // Passing an error code keeps both file system calls from throwing; a failure leads to the
  // project's folders unless the installed one is found.
  std::error_code ignored;
  const auto program = std::filesystem::read_symlink("/proc/self/exe", ignored);
  const auto installed = (program.parent_path() / INSTALLED_CONTENT).lexically_normal();
  if (std::filesystem::is_directory(installed, ignored)) return {installed / "assets", installed / "content"};
  return {PROJECT_ASSETS, PROJECT_CONTENT};
}

const char* const Options::help =
    "--headless       runs without a display, as fast as it can; needs --script\n"
    "--check          only tells what is wrong with the data files below assets/\n"
    "--debug          for developers: more log lines, and a console on F1\n"
    "--script FILE    plays the lines of FILE (CONTRIBUTING.md tells what they can do)\n"
    "--data DIR       keeps the player's data in DIR\n"
    "--seed N         makes chance repeat itself\n"
    "--content DIR    prefers assets from DIR to the game's own\n"
    "--version        tells which version this is\n";

Options Options::Read(int count, const char* const* arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    std::string option = arguments[i];
    // Acts as soon as it is reached: a wrong option further left throws first, one further right
    // is never looked at.
    if (option == "--help") {
      std::fputs(help, stdout);
      std::exit(0);
    }
    if (option == "--version") {
      std::printf("%s " PROJECT_VERSION "\n", options.title.c_str());
      std::exit(0);
    }
    if (option == "--headless" || option == "--debug" || option == "--check") {
      (option == "--debug" ? options.debug : option == "--check" ? options.check : options.headless) = true;
      continue;
    }
    if (option != "--script" && option != "--data" && option != "--seed" && option != "--content")
      throw std::runtime_error("unknown option " + option + "\n" + help);
    // Steps on to the value, so the loop does not read it as an option. In "--seed 7" the 7 is
    // taken here; a lone "--seed" at the end reaches `count` and throws.
    if (++i == count) throw std::runtime_error(option + " needs a value\n" + help);
    std::string value = arguments[i];
    if (option == "--script") options.script = value;
    if (option == "--data") options.data = value;
    if (option == "--content") options.content.push_back(value);
    // Assigns and then asks whether a number was read, not whether it differs from zero, so a seed
    // of 0 is accepted.
    if (option == "--seed" && !(options.seed = ReadNumber<std::uint64_t>(value)))
      throw std::runtime_error(value + " is no seed: it takes a whole number\n" + help);
  }
  // These go last because the first folder wins: whatever --content named is preferred to them.
  for (auto& folder : UsualContent()) options.content.push_back(folder);
  return options;
}

}  // namespace engine
