/*
 * Lays out texts with one font and style and checks where lines break, where letters stand and how
 * large the whole becomes. Most expected widths are measured from other strings with the same
 * font, so they need no numbers taken from it. Tests change the style of the fixture before they
 * measure, which is harmless to the others because gtest builds a new fixture for each test.
 */
#include "engine/draw/text.h"

#include <gtest/gtest.h>

#include "engine/draw/window.h"

using namespace engine;

namespace {

class TextTest : public testing::Test {
 protected:
  TextLayout Measure(std::string_view text, float width = 0) {
    TextLayout layout;
    LayOut(layout, font, text, style, width);
    return layout;
  }
  float Width(std::string_view text) { return Measure(text).size.x; }

  // Two fonts are given because the texts below mix Latin and Cyrillic with Japanese, Chinese and
  // Korean.
  static FontFiles Files() {
    FontFiles files;
    files.files = {"CherryBomb-Regular.otf", "NotoSansCJK-Bold.ttc"};
    return files;
  }
  Font font{Files()};
  TextStyle style;
};

}  // namespace

TEST_F(TextTest, BreaksLinesWhereReadersExpectIt) {
  // Each text is as wide as the longest of its lines, which are given with a bar between them.
  struct {
    const char *text, *lines;
  } cases[] = {
      {"one two three", "one two|three"},
      {"one two", "one two"},
      {"one\ntwo\n", "one|two|"},
      {"Bravo tous !", "Bravo|tous !"},  // no sign alone at the start of a line
      {"on dit « bravo »", "on dit|« bravo »"},
      {"вот песня — пой", "вот|песня —|пой"},  // nor a dash
      {"歌おう、光る港", "歌おう、|光る港"},   // Japanese keeps its words whole
      {"新しい港の灯台", "新しい|港の|灯台"},
      {"港を取り消し", "港を|取り消し"},
      {"次のお知らせ", "次の|お知らせ"},
      {"曲「灯」の楽譜", "曲|「灯」の|楽譜"},
      {"你好「灯」", "你好|「灯」"},           // nor an opening bracket at the end
      {"노래하세요 친구", "노래하세요|친구"},  // Korean breaks at spaces only
      {"Incomprehensible", "Incompr|ehensib|le"},
  };
  // Centred lines are evened out, as tests further down show, and would break at other places than
  // these.
  style.align = Align::left;
  for (auto& c : cases) {
    std::string_view rest = c.lines;
    float widest = 0;
    int lines = 0;
    // The last part has no bar after it, so find gives npos and the loop ends once that part is
    // counted. "one|two|" makes three lines, the last of them empty.
    for (std::size_t end = 0; end != rest.npos; ++lines) {
      end = rest.find('|');
      widest = std::max(widest, Width(rest.substr(0, end)));
      rest.remove_prefix(end == rest.npos ? rest.size() : end + 1);
    }
    // The half unit keeps rounding from pushing the longest line out. "one two three" gets the
    // width of "one two" and a little more, so "three" has to go down.
    auto layout = Measure(c.text, widest + 0.5f);
    EXPECT_EQ(layout.lines, lines) << c.text;
    EXPECT_NEAR(layout.size.x, widest, 0.1f) << c.text;
    // A line is 48 high at the fixture's size, so three lines make 144.
    EXPECT_NEAR(layout.size.y, float(lines) * 48, 0.1f) << c.text;
  }
}

TEST_F(TextTest, EachLetterIsFoundWhereItIsDrawn) {
  style.align = Align::left;
  const std::string text = "Zoë sings\nla la";  // "sings" stands on a line of its own
  // The room ends inside "sings", so that word can't stay beside "Zoë" and moves down whole.
  const float room = Width("Zoë si");
  const struct {
    const char* before;
    int line;
    const char* left;  // of it, on its line
  } cases[] = {
      {"", 0, ""},
      {"Zo", 0, "Zo"},
      {"Zoë", 0, "Zoë"},
      {"Zoë ", 1, ""},
      {"Zoë sin", 1, "sin"},
      {"Zoë sings", 1, "sings"},
      {"Zoë sings\n", 2, ""},
      {"Zoë sings\nla la", 2, "la la"},
  };
  for (auto& c : cases) {
    const LetterPlace place = FindLetter(font, text, std::strlen(c.before), style, room);
    EXPECT_EQ(place.line, c.line) << c.before;
    EXPECT_NEAR(place.along, Width(c.left), 0.1f) << c.before;
  }
}

TEST_F(TextTest, CentredLinesAreAboutEquallyLong) {
  // There is room for everything but "again". Filling the first line would leave that word alone
  // below and make the layout nearly as wide as the room; evened out, the wider line stays under
  // 0.7 of it.
  float room = Width("Sing until the lamps burn");
  auto layout = Measure("Sing until the lamps burn again", room);
  EXPECT_EQ(layout.lines, 2);
  EXPECT_LT(layout.size.x, room * 0.7f);
}

TEST_F(TextTest, CentredLinesEndWithASentenceWhereThatTakesNoMoreOfThem) {
  // The room is a little wider than the widest line expected, and the two lines differ much in
  // length. A break that merely evened them out would fall elsewhere and give another width than
  // that of the sentence.
  const struct {
    const char *text, *widest, *room;
  } cases[] = {
      {"Hello! Sing with all of us", "Sing with all of us", "Sing with all of us!!"},
      {"Sing with all of us! Hello", "Sing with all of us!", "Sing with all of us!!"},
      {"だめだよ。あとで歌ってね", "あとで歌ってね", "あとで歌ってね！！"},
      {"無法載入，請稍後再試一次", "請稍後再試一次", "請稍後再試一次！！"},
  };
  for (auto& c : cases) {
    auto layout = Measure(c.text, Width(c.room));
    EXPECT_EQ(layout.lines, 2) << c.text;
    EXPECT_NEAR(layout.size.x, Width(c.widest), 0.1f) << c.text;
  }
}

TEST_F(TextTest, OnlyColourTagsAreNotRead) {
  EXPECT_EQ(Measure("a <color=#FFD040>b</color> c").characters, 5);
  EXPECT_EQ(Width("a <color=#FFD040>b</color> c"), Width("a b c"));
  // Neither <i> nor a colour of two digits is a tag here, so their signs count as text: 6 up to
  // the blank after b, 3 for <i>, a blank, and 11 for the last, which makes 21.
  EXPECT_EQ(Measure("a < b <i> <color=#12>").characters, 21);
  style.tags = false;
  EXPECT_EQ(Measure("<color=#FFD040>b").characters, 16);
  // 0xff never occurs in UTF-8, and 0xc3 lacks the byte that should follow it. Each counts as one
  // character.
  EXPECT_EQ(Measure("\xff\xc3").characters, 2);  // damaged text is still a text
}

TEST_F(TextTest, LeavesOutPicturesThatNoFontHas) {
  // These are two pictures, a joiner and a skin tone, and none of them may leave a gap. The Gothic
  // letter below must take up room instead.
  EXPECT_EQ(Width("Party\U0001F389\U0001F468\u200d\U0001F3FD"), Width("Party"));
  EXPECT_GT(Width("Party\U00010348"), Width("Party")) << "a letter that is missing can be seen to be";
}

TEST_F(TextTest, EvenDigitsKeepACounterStill) {
  EXPECT_NE(Width("1111"), Width("8888"));
  style.evenDigits = true;
  EXPECT_EQ(Width("1111"), Width("8888"));
}

TEST_F(TextTest, OutlinesLeaveWordsApart) {
  // The width of the blank alone, got as the difference between the same letters with and without
  // it.
  const auto gap = [&] { return Width("ещё раз") - Width("ещёраз"); };
  const float usual = gap();
  style.outline = 6;
  EXPECT_GT(gap(), usual + 2);
}

TEST_F(TextTest, ShrinksToFitItsBox) {
  EXPECT_EQ(SizeToFit(font, "Play", style, {500, 60}, 10), 40);
  float size = SizeToFit(font, "Weiterspielen", style, {150, 60}, 10);
  style.size = size;
  EXPECT_LE(Width("Weiterspielen"), 150);
  EXPECT_GT(size, 15);
  // Floats near 1e9 lie 64 apart, so the size and the limit 64 below it are neighbours. A search
  // between the two finds no middle and still has to come to an end.
  for (float step : {64.f, 128.f}) {  // between such sizes there is no other
    style.size = 1e9f + step;
    EXPECT_LE(SizeToFit(font, "Play", style, {1, 1}, style.size - 64), style.size);
  }
}

TEST_F(TextTest, MeasuringOpensNoWindowAndAgreesWithWhatIsDrawn) {
  bool wasOpen = Window::IsOpen();
  TextLayout layout;
  style.outline = 4;
  style.align = Align::right;
  Measure("Miri", 300);
  EXPECT_EQ(Window::IsOpen(), wasOpen);
  LayOut(layout, font, "Miri", style, 300, 1);
  // Four letters give four outlines at 0 to 3 and four fills at 4 to 7, so the first quad and quad
  // 4 belong to the same M. With two letters shown, 2 + 2 quads remain.
  ASSERT_EQ(layout.quads.size(), 8u);  // outlines first, then the letters
  EXPECT_NEAR(layout.quads.back().area.Right(), 300, 4);
  EXPECT_GT(layout.quads.front().area.height, layout.quads[4].area.height);
  style.shown = 2;
  LayOut(layout, font, "Miri", style, 300, 1);
  EXPECT_EQ(layout.quads.size(), 4u);
}
