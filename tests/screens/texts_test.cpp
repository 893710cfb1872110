#include <filesystem>
#include <regex>

#include "core/texts/text_translator.h"
#include "core/texts/text_translator_ui.h"
#include "engine/draw/label.h"
#include "engine/objects/json_tree.h"
#include "engine/objects/template.h"
#include "screens/ways_to_play.h"
#include "selection/looks/look_lists.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

// What players read, wherever it is written.
class Texts : public ScreenTest {
 protected:
  static void Expect(const std::string& text, const std::string& where) {
    EXPECT_TRUE(TextTranslator::Table().contains(text))
        << where << " says, and texts/ does not know: " << text;
  }
  static void ExpectAllOf(const Object& object, const std::string& file) {
    auto label = object.Get<Label>();
    auto translator = object.Get<TextTranslatorUI>();
    if (label && translator && translator->IsOn() && !label->text.empty()) Expect(label->text, file);
    for (auto& child : object.Children()) ExpectAllOf(*child, file);
  }
  // What stands in the brackets of a call, from behind the first one.
  static std::string Arguments(std::string_view code) {
    int depth = 1;
    bool isQuoted = false;
    std::size_t end = 0;
    for (; end < code.size() && depth > 0; ++end) {
      if (code[end] == '\\')
        ++end;
      else if (code[end] == '"')
        isQuoted = !isQuoted;
      else if (!isQuoted)
        depth += (code[end] == '(') - (code[end] == ')');
    }
    return std::string(code.substr(0, end - 1));
  }
};

}  // namespace

TEST_F(Texts, OfAllScreensAreInTheTable) {
  for (const char* folder : {"scenes", "screens", "hud", "dialogue"})
    for (auto& file : Assets::List(folder))
      if (file.ends_with(".json") && !file.ends_with(".animator.json"))
        ExpectAllOf(Templates::Load(file.substr(0, file.size() - 5)), file);
}

TEST_F(Texts, OfTheCodeAreInTheTable) {
  for (auto& list : lookLists)
#include "screens/ways_to_play.h"
    for (auto text : {list.title, list.fromEvents}) Expect(text, "selection/looks/look_lists.h");
  const std::regex call(R"re(Translated\(\s*((?:"(?:[^"\\]|\\.)*"\s*)+)[,)])re"),
      part(R"re("((?:[^"\\]|\\.)*)")re");
  for (auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    if (!entry.is_regular_file()) continue;
    const std::string code = ReadFile(entry.path()).value();
    for (std::sregex_iterator found(code.begin(), code.end(), call), end; found != end; ++found) {
      const std::string written = (*found)[1];
      std::string text;
      for (std::sregex_iterator piece(written.begin(), written.end(), part); piece != end; ++piece)
        text += (*piece)[1];
      for (auto line = text.find("\\n"); line != text.npos; line = text.find("\\n"))
        text.replace(line, 2, "\n");
      Expect(text, entry.path().string());
    }
  }
}

TEST_F(Texts, NoneIsShownAsItStandsInTheCode) {
  const std::regex shown(R"((showToast|SetText|LoadingText::Show)\()"),
      translated(R"((Translated|GetCurrentLanguageText)\()"), literal(R"re("(?:[^"\\]|\\.)*")re"),
      noWords(R"(<[^>]*>|\{[^}]*\}|\\.)"), word("[A-Za-z]{2}");
  for (auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    const std::string file = entry.path().string();
    if (!entry.is_regular_file() || file.ends_with("commands.cpp")) continue;
    const std::string code = ReadFile(entry.path()).value();
    for (std::sregex_iterator call(code.begin(), code.end(), shown), end; call != end; ++call) {
      std::string said = Arguments(std::string_view(call->suffix().first, code.end()));
      for (std::smatch known; std::regex_search(said, known, translated);)
        said = known.prefix().str() + said.substr(std::size_t(known.position() + known.length()) +
                                                  Arguments(known.suffix().str()).size() + 1);
      for (std::sregex_iterator text(said.begin(), said.end(), literal); text != end; ++text)
        EXPECT_FALSE(std::regex_search(std::regex_replace(text->str(), noWords, ""), word))
            << file << " shows " << text->str() << " to everybody, whatever language they speak";
    }
  }
}

TEST_F(Texts, NameEveryPlace) {
  const std::regex place(R"(\n(week|mod) +([^\n]+))");
  for (auto& file : Assets::List("songs")) {
    const std::string song = file.ends_with(".song") ? Assets::Read(file) : "";
    for (std::sregex_iterator found(song.begin(), song.end(), place), end; found != end; ++found)
      Expect((*found)[2], file);
  }
}

TEST_F(Texts, OfEventsAndNewsAreInTheTable) {
  const std::string file = "songs/season.json";
  const JsonTree season = ReadJsonTree(Assets::Read(file));
  const std::pair<const char*, std::vector<const char*>> lists[] = {
      {"eventDataMasters", {"eventName", "eventDescription"}}, {"localAdsBanners", {"text", "description"}}};
  for (auto& [list, texts] : lists)
    for (auto& entry : season.root[list].Items())
      for (auto* text : texts) Expect(entry[text].Text(), file);
}
