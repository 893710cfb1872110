#include <gmock/gmock.h>

#include "core/common_utils.h"
#include "core/misc_utils.h"
#include "core/random_utils.h"
#include "core/texts/format_utils.h"
#include "core/texts/text_utils.h"
#include "core/values/reward_amount.h"
#include "engine/objects/log.h"
#include "new_player.h"

using namespace quorvel;
using namespace std::chrono_literals;
using testing::UnorderedElementsAre;

TEST(CommonUtils, ComparesAndNames) {
  EXPECT_FALSE(CommonUtils::Compare(CompareMode::LESS_THAN, 3, 3));
  EXPECT_TRUE(CommonUtils::Compare(CompareMode::MORE_THAN, 3.5, 3.0));
  EXPECT_TRUE(CommonUtils::Compare(CompareMode(7), 2, 2));
  EXPECT_EQ(CommonUtils::CompareModeSymbol(CompareMode::MORE_THAN), ">");
  EXPECT_EQ(CommonUtils::CompareModeSymbol(CompareMode::EQUALS, "#FF0000"), "<color=#FF0000>=</color>");
  for (auto [number, ordinal] : std::initializer_list<std::pair<int, const char*>>{
           {1, "1st"}, {2, "2nd"}, {3, "3rd"}, {10, "10th"}, {12, "12th"}, {21, "21st"}, {111, "111th"}})
    EXPECT_EQ(CommonUtils::ToOrdinal(number), ordinal);
  EXPECT_THROW(CommonUtils::ToOrdinal(0), std::invalid_argument);
  EXPECT_EQ(CommonUtils::GetDifficultySuffix(Difficulty::normal), "");
  EXPECT_EQ(CommonUtils::GetDifficultySuffix(Difficulty::hell), "-hell");
  EXPECT_EQ(CommonUtils::ToStorageKey("https://a.b/c-d_e?f=é"), "httpsa.bcd_ef");
}

using Times = NewPlayer;
TEST_F(Times, AreWrittenForReaders) {
  EXPECT_EQ(CommonUtils::FormatCountdown(59s), "00:00:59");
  EXPECT_EQ(CommonUtils::FormatCountdown(26h + 3min + 4s), "01d - 02:03:04");
  EXPECT_EQ(CommonUtils::FormatDateTime(DateTime(2024, 3, 9, 7h + 5min)), "03/09/2024 07:05:00");

  struct Case {
    int seconds;
    const char *words, *clock;
  };
  for (auto [seconds, words, clock] :
       {Case{5, "5sec", "05"}, Case{65, "1m 5sec", "01:05"}, Case{600, "10m 0sec", "10:00"},
        Case{3605, "1h 5sec", "1:05"}, Case{3725, "1h 2m 5sec", "1:02:05"},
        Case{90061, "1d 1h 1m 1sec", "1:1:01:01"}}) {
    EXPECT_EQ(FormatUtils::ToDayHourMinSec(seconds), words);
    EXPECT_EQ(FormatUtils::ToClock(seconds), clock);
  }
}

TEST(CommonUtils, KeepsDownloadsInTheirFolder) {
  LogCapture log;
  const std::string home = DataFolder().string();
  EXPECT_EQ(CommonUtils::MakeLocalPathForUrl("https://ann@a.example:81/b c/d.png?size=2", "icons/7"),
            home + "/icons/7/a.example//bc/dpng");
  EXPECT_TRUE(std::filesystem::is_directory(home + "/icons/7/a.example/bc"));
  for (const char* url : {"", "a.example/b", "https://", "https://../b", "https://..:80/b"})
    EXPECT_EQ(CommonUtils::MakeLocalPathForUrl(url, "icons"), "") << url;
  EXPECT_EQ(CommonUtils::MakeLocalPathForUrl("https://a.example/b", "icons/../.."), "");
  EXPECT_EQ(CommonUtils::MakeLocalPathForUrl("https://a.example/../../b", "icons"),
            home + "/icons/a.example////b");
}

TEST(TextUtils, KnowsTheLettersOfAllLanguages) {
  EXPECT_EQ(TextUtils::RemoveDiacritics("Đường Ẵ"), "Duong A");
  EXPECT_EQ(TextUtils::ToUpper("süß ñ đường привет 歌 \xff"), "SÜß Ñ ĐƯỜNG ПРИВЕТ 歌 \xff");
  EXPECT_TRUE(FormatUtils::ContainsIgnoreCase({"Ép", "Tilt"}, "éP"));
  EXPECT_FALSE(FormatUtils::ContainsIgnoreCase({"Tilt"}, "Til"));
}

TEST(TextUtils, SearchesForWhatIsMeantHoweverItIsWritten) {
  for (auto [written, found] : std::initializer_list<std::pair<const char*, const char*>>{
           {"O’Clock", "oclock"},
           {"O'CLOCK", "oclock"},
           {"Ｏ＇Ｃｌｏｃｋ　１３", "oclock 13"},
           {"Cafe\u0301", "cafe"},
           {"Łódź, Straße, Æon", "lodz, strasse, aeon"},
           {"ﾊﾟﾀﾞ", "ハタ"},
           {"パダ", "ハタ"},
           {"Ёлка 歌 \xff", "елка 歌 \xff"}})
    EXPECT_EQ(TextUtils::ToSearchable(written), found) << written;
}

TEST(TextUtils, ChecksEmailAddresses) {
  for (const char* good : {"a@b.co", "Ann.O'Neil+game@mail.a-b.example"})
    EXPECT_TRUE(TextUtils::IsValidEmail(good)) << good;
  for (const char* bad : {"", "a", "@b.co", "a@b", "a.@b.co", "a..b@c.de", "a@-b.co", "a@b-.co", "a@b.co ",
                          "a@b@c.de", "a b@c.de"})
    EXPECT_FALSE(TextUtils::IsValidEmail(bad)) << bad;
  EXPECT_FALSE(TextUtils::IsValidEmail(std::string(1'000'000, 'a')));
}

TEST(RandomUtils, LosesNothing) {
  std::vector<int> all{1, 2, 3, 4};
  EXPECT_THAT(RandomUtils::TakeRandom(all, 9), UnorderedElementsAre(1, 2, 3, 4));
  EXPECT_THAT(RandomUtils::TakeRandom(all, 2), testing::SizeIs(2));
  EXPECT_THAT(RandomUtils::TakeRandom(std::vector<int>(), 2), testing::IsEmpty());
  EXPECT_THROW(RandomUtils::PickRandom(std::vector<int>()), std::out_of_range);

  std::map<std::vector<int>, int> orders;
  for (int i = 0; i < 2400; ++i) ++orders[RandomUtils::TakeRandom(std::vector{1, 2, 3}, 3)];
  ASSERT_EQ(orders.size(), 6u);
  for (auto& [order, count] : orders) EXPECT_NEAR(count, 400, 100);
}

TEST(MiscUtils, FindsValuesByName) {
  EXPECT_EQ(MiscUtils::ParseEnumOrDefault("HELL", Difficulty::easy), Difficulty::hell);
  for (const char* unknown : {"", "hel", "hard, hell"})
    EXPECT_EQ(MiscUtils::ParseEnumOrDefault(unknown, Difficulty::easy), Difficulty::easy);
}

TEST(RewardAmount, NeverTakesAnything) {
  EXPECT_EQ(RewardAmount(5, 1.5f), 7);
  EXPECT_EQ(RewardAmount(5, -3), 0);
  EXPECT_EQ(RewardAmount(-5, 2), 0);
  EXPECT_EQ(RewardAmount(5, 1e30f), 2'147'483'647);
}
