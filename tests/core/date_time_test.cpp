#include "core/date_time.h"

#include <gtest/gtest.h>

using namespace quorvel;
using namespace std::chrono_literals;

TEST(DateTime, ReadsAndWritesByPattern) {
  const DateTime evening(2026, 7, 4, 20h + 5min + 9s + 40ms), midnight(2024, 2, 29);
  struct {
    const char *text, *pattern;
    DateTime moment;
  } cases[] = {
      {"2026-07-04", "yyyy-MM-dd", evening.Date()},
      {"07/04/2026 20:05", "MM/dd/yyyy HH:mm", evening - 9s - 40ms},
      {"07/04/2026 08:05:09PM", "MM/dd/yyyy hh:mm:sstt", evening - 40ms},
      {"02/29/2024 12:00:00AM", "MM/dd/yyyy hh:mm:sstt", midnight},
      {"2026-07-04T20:05:09.040Z", "yyyy-MM-ddTHH:mm:ss.fffZ", evening},
  };
  for (auto& [text, pattern, moment] : cases) {
    EXPECT_EQ(moment.Text(pattern), text);
    EXPECT_EQ(DateTime::Parse(text, pattern), moment) << text;
  }
  for (const char* wrong : {"", "2026-02-29", "2026-13-01", "26-07-04", "2026-07-04 ", "2026-07", "x"})
    EXPECT_FALSE(DateTime::Parse(wrong, "yyyy-MM-dd")) << wrong;
  EXPECT_FALSE(DateTime::Parse("24:00", "HH:mm"));
  EXPECT_FALSE(DateTime::Parse("13:00PM", "hh:mmtt"));
}

TEST(DateTime, ReadsAnyUsualForm) {
  const DateTime moment(2026, 3, 5, 16h + 30min);
  for (const char* text :
       {"03/05/2026 16:30", "3/5/2026 4:30:00 PM", "2026-03-05 16:30:00", "2026-03-05T16:30:00"})
    EXPECT_EQ(DateTime::Parse(text), moment) << text;
  EXPECT_FALSE(DateTime::Parse("25/12/2026"));
}

TEST(DateTime, CountsInTicksSinceYearOne) {
  EXPECT_EQ(DateTime().Text("yyyy-MM-dd HH:mm"), "0001-01-01 00:00");
  EXPECT_EQ(DateTime(1970, 1, 1).SinceYear1().count(), 621355968000000000);
  EXPECT_EQ(Hours(DateTime(2026, 3, 1) - DateTime(2026, 2, 28, 22h + 30min)), 1.5);
  EXPECT_GT(DateTime::UtcNow(), DateTime(2024, 1, 1));
  EXPECT_LT(DateTime::UtcNow(), DateTime(2200, 1, 1));
  EXPECT_LE(DateTime::Now() - DateTime::UtcNow(), 14h);
}
