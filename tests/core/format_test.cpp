#include "core/format.h"

#include <gtest/gtest.h>

#include <limits>

using namespace quorvel;

TEST(Format, ShowsNumbersAsTheirPlaceholdersSay) {
  struct Case {
    const char* text;
    Filling filling;
    const char* shown;
  };
  for (auto& [text, filling, shown] : std::initializer_list<Case>{
           {"{0}", -12, "-12"},
           {"{0}", 0.7f, "0.7"},
           {"{0}", 3.0, "3"},
           {"{0:00}", 7, "07"},
           {"{0:00}", 123, "123"},
           {"{0:D4}", 42, "0042"},
           {"{0:F2}", 0.125, "0.13"},
           {"{0:F2}", 2, "2.00"},
           {"{0:0.0}", 9.96f, "10.0"},
           {"{0:0.#}", 1.5f, "1.5"},
           {"{0:0.#}", 2.04, "2"},
           {"{0:0.0}", -0.04, "0.0"},
           {"{0:#,###0}", 0, "0"},
           {"{0:#,###0}", 500, "500"},
           {"{0:#,###0}", 999.5, "1,000"},
           {"{0:#,###0}", -1234567, "-1,234,567"},
           {"{0:F2}", std::numeric_limits<double>::infinity(), "inf"},
           {"{0:F999999999}", 1, "1.00000000000000000000"},
           {"{0:yyyy}", 3, "3"},
           {"{0:F2}", "Ann", "Ann"},
       })
    EXPECT_EQ(Format(text, filling), shown) << text;
}

TEST(Format, TakesTextsFromAnywhere) {
  EXPECT_EQ(Format("{1:00}:{0:00} {1}", 3, 7), "07:03 7");
  EXPECT_EQ(
      Format("Try {song_name} of {week_name}?", Named("week_name", "{song_name}"), Named("song_name", "{0}")),
      "Try {0} of {song_name}?");
  for (const char* text : {"{2}", "{", "}{", "{}", "{:00}", "{-1}", "{99999999999999999999}", "{title"})
    EXPECT_EQ(Format(text, "a", "b"), text);
  EXPECT_EQ(Format("{a{0}", 1), "{a1");
}
