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
  const std::regex call(R"re(Translated\(\s*((?:"(?:[^"\\]|\\.)*"\s*)+)\))re"),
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

TEST_F(Texts, OfEventsAndNewsAreInTheTable) {
  const std::string file = "songs/season.json";
  const JsonTree season = ReadJsonTree(Assets::Read(file));
  const std::pair<const char*, std::vector<const char*>> lists[] = {
      {"eventDataMasters", {"eventName", "eventDescription"}}, {"localAdsBanners", {"text", "description"}}};
  for (auto& [list, texts] : lists)
    for (auto& entry : season.root[list].Items())
      for (auto* text : texts) Expect(entry[text].Text(), file);
}
