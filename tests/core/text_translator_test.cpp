#include "core/texts/text_translator.h"

#include <algorithm>
#include <set>

#include "core/common_utils.h"
#include "core/texts/text_translator_ui.h"
#include "core/texts/text_utils.h"
#include "core/values/languages.h"
#include "core/values/setting_controller.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"
#include "new_player.h"

using namespace quorvel;

namespace {

class Translations : public NewPlayer {
 protected:
  Translations() {
    Assets::Reset();
    Assets::AddRoot(home);
    WriteFile(home / "texts/a.json",
              R"({"Play": {"en": "Play", "ja": "プレイ", "de": ""}, "text_1": {"en": "Go"}})");
    TextTranslator::LoadTable();
    PlayerData::IsDebugMode = true;
  }
  ~Translations() override {
    PlayerData::IsDebugMode = false;
    Assets::Reset();
    TextTranslator::LoadTable();
  }
  void Choose(std::string_view language) {
    auto& codes = GameConfig.LANGUAGES_CODE;
    SettingController::CurrentLanguage = int(std::ranges::find(codes, language) - codes.begin());
  }

  World world;
  LogCapture log;
};

std::set<std::string> Placeholders(const std::string& text) {
  std::set<std::string> found;
  for (auto begin = text.find('{'); begin != text.npos; begin = text.find('{', begin + 1))
    found.insert(text.substr(begin, text.find('}', begin) - begin));
  return found;
}

}  // namespace

TEST_F(Translations, StayEnglishWhereOneIsMissing) {
  Choose("ja");
  EXPECT_EQ(TextTranslator::GetCurrentLanguageTextByContentDefault("Play"), "プレイ");
  EXPECT_EQ(TextTranslator::GetCurrentLanguageTextByContentDefault("Stop"), "Stop");
  EXPECT_TRUE(log.Has("the text Stop"));
  Choose("de");
  EXPECT_EQ(TextTranslator::GetCurrentLanguageText("text_7", "Play"), "Play");
  EXPECT_TRUE(log.Has("Language de lacks the text Play"));

  EXPECT_EQ(TextTranslator::GetText("text_1", "Go", "en"), "Go");
  EXPECT_EQ(TextTranslator::GetText("text_1", "Went", "en"), "Went");
  EXPECT_EQ(TextTranslator::GetText("text_1", "Go", "ja"), "Go");
  EXPECT_EQ(TextTranslator::GetText("text_2", "Go", "ja"), "");

  Choose("ja");
  GameConfig.SETTING_LANGUAGE_ENABLE = 0;
  EXPECT_EQ(TextTranslator::GetCurrentLanguageTextByContentDefault("Play"), "Play");
  EXPECT_EQ(TextTranslator::GetText("Play", "ja"), "プレイ");
}

TEST_F(Translations, OfAGuestsLanguageAreEnglishWhereItSaysNothing) {
  WriteFile(home / "texts/b.json", R"({"Two Vimmer": {"en": "Two players"}})");
  WriteFile(home / "languages/nl.json", R"({"name": "Nederlands", "texts": {"Play": "Spelen"}})");
  TextTranslator::LoadTable();
  Choose("nl");
  EXPECT_EQ(Translated("Play"), "Spelen");
  EXPECT_EQ(Translated("Two Vimmer"), "Two players");
}

TEST_F(Translations, WriteNumbersAndDatesAsTheLanguageDoes) {
  Assets::AddRoot("assets");
  TextTranslator::LoadTable();
  const DateTime evening(2027, 6, 1, std::chrono::hours(20));
  const struct {
    const char *language, *thousands, *percent, *date;
  } cases[] = {{"en", "5,100", "79.75%", "01/06/2027 20:00"},
               {"de", "5.100", "79,75 %", "01.06.2027 20:00"},
               {"ru", "5\u00a0100", "79,75 %", "01.06.2027 20:00"},
               {"ja", "5,100", "79.75%", "2027/06/01 20:00"}};
  for (auto& [language, thousands, percent, date] : cases) {
    Choose(language);
    EXPECT_EQ(TextUtils::FormatThousands(5100), thousands);
    EXPECT_EQ(TextUtils::FormatPercent(79.75, "F2"), percent);
    EXPECT_EQ(CommonUtils::FormatDateTime(evening), date);
  }
  Choose("de");
  EXPECT_EQ(Translated("{0}%", 99.5), "99,5 %");
  EXPECT_EQ(Format("{0}", 99.5), "99.5") << "files and servers have one language";
}

TEST_F(Translations, LoseOnlyADamagedFile) {
  WriteFile(home / "texts/b.json", R"({"Stop": )");
  WriteFile(home / "texts/c.json", R"({"Play": {"en": "Again"}, "Home": {"en": "Home"}})");
  TextTranslator::LoadTable();
  EXPECT_TRUE(log.Has("texts/b.json:1: "));
  EXPECT_TRUE(log.Has("texts/c.json translates once more: Play"));
  EXPECT_EQ(TextTranslator::GetText("Play", "en") + TextTranslator::GetText("Home", "en"), "PlayHome");
}

TEST_F(Translations, OfScreensFollowTheLanguage) {
  Choose("ja");
  Object& title = Object::Make("title");
  title.Add<Label>([](Label& label) { label.text = "Play"; });
  auto& translator = title.Add<TextTranslatorUI>();
  Object& chosen = Object::Make("chosen");
  auto& label = chosen.Add<Label>([](Label& made) { made.text = "7"; });
  auto& inScript = chosen.Add<InScriptTextTranslatorUI>();

  EXPECT_EQ(title.Get<Label>()->text, "プレイ") << "before it is first seen";
  EXPECT_EQ(label.text, "7");
  inScript.SetOriginText("Play");
  inScript.OnUpdateTextLandguage();
  EXPECT_EQ(label.text, "プレイ");

  Object& copy = Object::Copy(title);
  Choose("en");
  translator.OnUpdateTextLandguage();
  copy.Get<TextTranslatorUI>()->OnUpdateTextLandguage();
  EXPECT_EQ(title.Get<Label>()->text + copy.Get<Label>()->text, "PlayPlay");
}

TEST_F(Translations, AnIntroGoesLineByLineOnTheBeat) {
  WriteFile(home / "texts/intro.txt", "one--two++one--two\n--đi\n");
  WriteFile(home / "intro.json", R"({"components": [
    {"type": "Label"},
    {"type": "SetUITextFromFile", "uiText": "/", "textFile": "texts/intro.txt", "bpm": 60}]})");
  Ref<Label> label = Templates::Instantiate("intro").Get<Label>();
  auto after = [&](int frames) {
    for (int i = 0; i < frames; ++i) world.Frame(0.5f);
    return label ? label->text : "gone";
  };
  EXPECT_EQ(after(1), "\nONE");
  EXPECT_EQ(after(7), "\nONE\nTWO");
  EXPECT_EQ(after(2), "\nĐI");
  EXPECT_EQ(after(5), "gone");
}

TEST(Texts, AreTranslatedIntoAllLanguages) {
  LogCapture log;
  Assets::Reset();
  Assets::AddRoot("assets");
  TextTranslator::LoadTable();
  EXPECT_THAT(log.lines, testing::IsEmpty());
  EXPECT_FALSE(TextTranslator::Table().empty());
  const Languages guests = AddLanguages();  // they may also say what singers do
  const auto isOfGuest = [&](auto& translation) { return guests.contains(translation.first); };
  for (auto& [text, translations] : TextTranslator::Table())
    for (auto& language : GameConfig.LANGUAGES_CODE) {
      if (std::ranges::all_of(translations, isOfGuest)) continue;
      std::string translated = TextTranslator::GetText(text, language);
      EXPECT_NE(translated, "") << "no " << language << " for \"" << text << '"';
      EXPECT_EQ(Placeholders(translated), Placeholders(TextTranslator::GetText(text, "en")))
          << language << ": " << text;
    }
  Assets::Reset();
  TextTranslator::LoadTable();
}
