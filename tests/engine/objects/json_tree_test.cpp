/*
 * Reads JSON into a tree and asks its values for text, numbers and truth. Reading does not throw
 * on damage: it hands back what it understood, with a description in fault. Lookups of missing
 * parts give none, so they can be chained without checks.
 */
#include "engine/objects/json_tree.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(JsonTree, ValuesAreAskedForAsWhatOneNeeds) {
  struct Case {
    const char *json, *text;
    double number;
    int whole;
    bool yes;
  };
  // The 7 is the fallback given to Number and Int. Text keeps a number as written, "-2.70", while
  // Int cuts it to -2. A quoted "1.5" still counts as a number, but not as true.
  for (const Case& c : std::initializer_list<Case>{
           {"null", "", 7, 7, false},
           {"12", "12", 12, 12, true},
           {"-2.70", "-2.70", -2.7, -2, true},
           {"5e9", "5e9", 5e9, 7, true},  // no int is that large
           {"18446744073709551615", "18446744073709551615", 18446744073709551615.0, 7, true},
           {"true", "true", 7, 7, true},
           {R"("1.5")", "1.5", 1.5, 1, false},
           {R"("true")", "true", 7, 7, true},
           {R"("nan")", "nan", 7, 7, false},
           {R"([1, {"a": "\"b\"", "c": null}])", R"([1,{"a":"\"b\"","c":null}])", 7, 7, false},
       }) {
    JsonTree tree = ReadJsonTree(c.json);
    EXPECT_EQ(tree.fault, "") << c.json;
    EXPECT_EQ(tree.root.Text(), c.text);
    EXPECT_EQ(tree.root.Number(7), c.number) << c.json;
    EXPECT_EQ(tree.root.Int(7), c.whole) << c.json;
    EXPECT_EQ(tree.root.Bool(), c.yes) << c.json;
  }
}

TEST(JsonTree, LookingForWhatIsNotThereGivesNone) {
  JsonValue root = ReadJsonTree(R"({"a": [1, 2], "b": 3, "b": 4})").root;
  EXPECT_EQ(root["a"][1].Int(), 2);
  // Of two members with the same name the later one counts.
  EXPECT_EQ(root["b"].Int(), 4);
  EXPECT_TRUE(root["a"][2].IsNone());
  EXPECT_TRUE(root["x"]["y"][0]["z"].IsNone());
}

TEST(JsonTree, ReadsLettersOfOlderEditors) {
  // Bytes that do not form valid UTF-8 are taken one by one as Latin-1 letters, so \xe9 becomes é.
  // Valid text stays as it is.
  for (auto& [written, read] : {std::pair("Caf\xe9", "Café"),
                                {"Café 歌 \U0001f3b5", "Café 歌 \U0001f3b5"},
                                {"\xed\xa0\x80", "í\u00a0\u0080"},
                                {"\xc0\xaf\xff", "À¯ÿ"}}) {
    JsonTree tree = ReadJsonTree(std::string("[\"") + written + "\", 7]");
    EXPECT_EQ(tree.fault, "") << written;
    EXPECT_EQ(tree.root[0].Text(), read);
    // The value behind the text shows that the repair did not swallow the closing quote.
    EXPECT_EQ(tree.root[1].Int(), 7);
  }
}

TEST(JsonTree, KeepsWhatStandsBeforeTheDamage) {
  JsonTree tree = ReadJsonTree(R"({"a": [1, [2, 3], [4, )");
  // Lists still open at the damage are closed with what they hold.
  EXPECT_EQ(tree.root.Json(), R"({"a":[1,[2,3],[4]]})");
  EXPECT_NE(tree.fault.find("damaged JSON: parse error at line 1"), std::string::npos) << tree.fault;

  EXPECT_TRUE(ReadJsonTree("").root.IsNone());
  // Nesting this deep must end in a fault, not in an exhausted stack.
  EXPECT_NE(ReadJsonTree(std::string(100000, '[')).fault, "");
}
