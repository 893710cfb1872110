// Writes a dialogue once for each language, as the game's dialogue box reads it:
//   talkc DIALOGUE OUT LANGUAGE...     OUTDialogue.json in English, OUTDialogue-de.json and so on
// The source is a list of lines: {"portrait": "pip", "expression": "laugh", "text": {"en": "Sing with me!",
// …}}
#include <fstream>
#include <iostream>
#include <nlohmann/json.hpp>

using Json = nlohmann::ordered_json;

static Json ReadSource(const std::string& file) {
  std::ifstream in(file);
  if (!in) throw std::runtime_error("cannot be read");
  return Json::parse(in, nullptr, true, true);
}

static Json InLanguage(const Json& source, const std::string& language) {
  Json lines = Json::array();
  for (const Json& line : source) {
    const std::string speaker = line.at("portrait");
    if (!line.at("text").contains(language))
      throw std::runtime_error("\"" + line["text"].value("en", speaker) + "\" is missing in " + language);
    lines.push_back({{"portrait", speaker},
                     {"expression", line.value("expression", "talk")},
                     {"text", line["text"][language]},
                     {"boxState", line.value("boxState", "normal")},
                     {"sound", speaker}});
  }
  return {{"dialogue", lines}};
}

static void Write(const std::string& file, const Json& dialogue) {
  std::ofstream out(file);
  out << dialogue.dump(1) << "\n";
  out.close();
  if (!out) throw std::runtime_error("cannot write " + file);
}

int main(int count, char** arguments) try {
  if (count < 4) throw std::runtime_error("usage: talkc DIALOGUE OUT LANGUAGE...");
  const Json source = ReadSource(arguments[1]);
  for (int at = 3; at < count; ++at) {
    const std::string language = arguments[at], suffix = language == "en" ? "" : "-" + language;
    Write(std::string(arguments[2]) + "Dialogue" + suffix + ".json", InLanguage(source, language));
  }
} catch (const std::exception& error) {
  std::cerr << "talkc: " << (count > 1 ? std::string(arguments[1]) + ": " : "") << error.what() << "\n";
  return 1;
}
