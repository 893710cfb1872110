#include <gtest/gtest.h>

#include <algorithm>
#include <future>
#include <limits>
#include <thread>

#include "engine/objects/json.h"
#include "engine/objects/shapes.h"

using namespace engine;

namespace {

ENUM(Difficulty, easy, normal, hard)

struct Piece : Record {
  std::string name;
  float length = 0.1f;
  FIELDS(Piece, Record, name, length)
};
struct Request : Record {
  std::string deviceId;
  int version = 7;
  FIELDS(Request, Record, deviceId, version)
};
struct Song : Request {
  std::int64_t plays = 0;
  double offset = 0;
  Difficulty difficulty = Difficulty::normal;
  std::vector<Piece> pieces;
  std::map<std::string, int> best{{"nobody", 0}};
  std::vector<std::vector<int>> lanes;
  Color color;
  bool hasVocal = true;
  FIELDS(Song, Request, plays, offset, difficulty, pieces, best, lanes, color, hasVocal)
};

struct Offer : Record {
  std::string name;
  int price = 0;
  Color color;
  std::string Fault() const { return price < 0 ? "nobody sells for less than nothing" : ""; }
  FIELDS(Offer, Record, name, price, color)
};
struct Bundle : Record {
  static constexpr bool isWhole = true;
  std::vector<Offer> parts;
  FIELDS(Bundle, Record, parts)
};
struct Stall : Record {
  std::vector<Offer> offers;
  std::vector<Bundle> bundles;
  FIELDS(Stall, Record, offers, bundles)
};

int AfterAWhile(int value) {
  std::this_thread::sleep_for(std::chrono::milliseconds(5));
  return value;
}
struct SlowToMake : Record {
  int size = AfterAWhile(0);
  FIELDS(SlowToMake, Record, size)
};

struct Filter : Record {
  virtual ~Filter() = default;
  virtual bool Pass(int wins) const = 0;
  bool inverted = false;
  FIELDS(Filter, Record, inverted)
};
struct WinFilter : Filter {
  int more = 0;
  bool Pass(int wins) const override { return (wins > more) != inverted; }
  FIELDS(WinFilter, Filter, more)
};
struct AllFilter : Filter {
  std::vector<std::shared_ptr<Filter>> filters;
  bool Pass(int wins) const override {
    return std::ranges::all_of(filters, [&](auto& filter) { return filter->Pass(wins); });
  }
  FIELDS(AllFilter, Filter, filters)
};
REGISTER(WinFilter)
REGISTER(AllFilter)

struct Achievement : Record {
  std::shared_ptr<Filter> filter;
  FIELDS(Achievement, Record, filter)
};

struct Forgetful : Record {
  std::string a;
  int forgotten = 0;
  float c = 0;
  FIELDS(Forgetful, Record, a, c)
};
struct BeginsWithARecord : Record {
  Vec2 at;
  int index = 0;
  FIELDS(BeginsWithARecord, Record, at, index)
};
struct Branch : Record {  // holds more of its own kind
  std::vector<Branch> branches;
  int leaves = 0;
  FIELDS(Branch, Record, branches, leaves)
};

TEST(Record, ComesBackFromItsText) {
  Song song;
  song.deviceId = "line\none \"two\" \\ \xC3\xA9 \x01";
  song.plays = std::numeric_limits<std::int64_t>::max();
  song.offset = -1.0 / 3;
  song.difficulty = Difficulty::hard;
  song.pieces.resize(2);
  song.pieces[1].name = "refrain";
  song.best.clear();
  song.lanes = {{1, 2}, {}};
  song.color = {0.1f, 0.2f, 0.3f, 0.4f};
  for (Layout layout : {Layout::compact, Layout::indented}) {
    std::string text = ToJson(song, layout);
    auto read = FromJson<Song>(text);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->deviceId, song.deviceId);
    EXPECT_EQ(read->plays, song.plays);
    EXPECT_EQ(read->offset, song.offset);
    EXPECT_EQ(read->best, song.best);
    EXPECT_EQ(ToJson(*read, layout), text);
  }
}

TEST(Record, WritesBaseFieldsFirstAndShortNumbers) {
  Piece piece;
  EXPECT_EQ(ToJson(piece), R"({"name":"","length":0.1})");
  EXPECT_EQ(ToJson(piece, Layout::indented), "{\n  \"name\": \"\",\n  \"length\": 0.1\n}");
  EXPECT_TRUE(ToJson(Song()).starts_with(R"({"deviceId":"","version":7,"plays":0)"));
}

TEST(Record, StaysReadableWhateverItHolds) {
  Piece piece;
  piece.name = "cut \xC3";  // half a character
  piece.length = std::numeric_limits<float>::quiet_NaN();
  auto read = FromJson<Piece>(ToJson(piece));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->name, "cut \xEF\xBF\xBD");
  EXPECT_EQ(read->length, 0.1f);
}

TEST(Record, PassesOverUnknownKeysAndKeepsMissingOnes) {
  auto song = FromJson<Song>(R"({"new": {"a": [1]}, "version": 25.0, "difficulty": "hard", "pieces": [["x"]],
                                 "color": "#FF000080", "hasVocal": null})");
  EXPECT_EQ(song->version, 25);
  EXPECT_EQ(song->difficulty, Difficulty::hard);
  EXPECT_EQ(song->pieces[0].name, "x");
  EXPECT_EQ(song->pieces[0].length, 0.1f);
  EXPECT_NEAR(song->color.a, 0.5f, 0.01f);
  EXPECT_TRUE(song->hasVocal);
  EXPECT_FALSE(FromJson<Song>("null"));
}

TEST(Record, NamesThePlaceOfAFault) {
  struct {
    const char *text, *message;
  } cases[] = {
      {R"({"pieces": [{}, {"length": "x"}]})", R"(pieces[1].length: expected a number, found "x")"},
      {R"({"version": 3000000000})", "version: the number is too large: found 3000000000"},
      {R"({"version": 2.5})", "version: expected a whole number, found 2.5"},
      {R"({"difficulty": "hrad"})", "difficulty: no value hrad; did you mean hard?"},
      {R"({"difficulty": 3})", "difficulty: expected one of easy, normal, hard, found 3"},
      {R"({"best": {"x": true}})", "best.x: expected a whole number, found true"},
      {R"({"color": "reddish"})", R"(color: no Color: found "reddish")"},
      {R"({"pieces": {}})", "pieces: expected a list, found an object"},
      {R"({"version": 1)", "damaged JSON: parse error at line 1, column 14"},
  };
  for (auto& each : cases) {
    try {
      FromJson<Song>(each.text);
      ADD_FAILURE() << each.text << " was read";
    } catch (const std::exception& error) {
      EXPECT_TRUE(std::string_view(error.what()).starts_with(each.message)) << error.what();
    }
  }
  EXPECT_THROW(FromJson<Branch>(std::string(100'000, '[')), std::runtime_error);
}

TEST(Record, ThatPeopleWroteLosesOnlyItsFaultyEntries) {
  const std::string sound = R"({
"offers": [
  {"name": "lamp", "price": 3,
   "color": "#FF0000"},
  {"name": "rope, \"]\"", "price": 1}],
"bundles": [
  {"parts": [{"price": 1}, {"price": 2}]}]})";
  struct {
    const char *from, *to, *fault;
    std::size_t offers, bundles;
  } cases[] = {
      {"lamp", "lamp", "", 2, 1},
      {"\"price\": 3", "\"price\": \"3\"", R"(3: offers[0].price: expected a whole number, found "3")", 1, 1},
      {"\"price\": 1}]", "\"prise\": 1}]", "5: offers[1].prise: Offer has no such field; did you mean price?",
       1, 1},
      {"\"#FF0000\"", "[1, 0]", "4: offers[0].color: Color needs its b, too", 1, 1},
      {"#FF0000", "reddish", R"(4: offers[0].color: no Color: found "reddish")", 1, 1},
      {"\"price\": 3", "\"price\": -3", "3: offers[0]: nobody sells for less than nothing", 1, 1},
      {"2}", "-2}", "7: bundles[0].parts[1]: nobody sells for less than nothing", 2, 0},
      {"\"offers\"", "\"ofers\"", "2: ofers: Stall has no such field; did you mean offers?", 0, 1},
      {"3,", "3", "3: damaged JSON: a comma is missing", 0, 0},
      {"},", "}", "4: damaged JSON: a comma is missing", 0, 0},
      {"1}],", "1},\n],", "5: damaged JSON: there is a comma too many in line 5", 0, 0},
      {"#FF0000\"}", "#FF0000}", "4: damaged JSON: a quotation mark is missing in line 4", 0, 0},
      {"\"price\": 3", "price: 3", "3: damaged JSON: parse error at line 3", 0, 0},
  };
  for (auto& each : cases) {
    std::string text = sound, faults;
    text.replace(text.find(each.from), std::string(each.from).size(), each.to);
    Stall stall;
    WrittenJson{.tell = [&](int line, const std::string& fault) {
      faults += std::to_string(line) + ": " + fault;
    }}.Read(Stall::Class(), &stall, text);
    EXPECT_EQ(faults.substr(0, std::string(each.fault).size()), each.fault) << faults;
    EXPECT_EQ(faults.empty(), std::string(each.fault).empty()) << faults;
    EXPECT_EQ(stall.offers.size(), each.offers) << each.to;
    EXPECT_EQ(stall.bundles.size(), each.bundles) << each.to;
  }
}

TEST(Record, OfSeveralClassesSaysWhichOneItIs) {
  auto read = FromJson<Achievement>(R"({"filter": {"type": "AllFilter", "filters": [
      {"type": "WinFilter", "more": 3}, {"type": "WinFilter", "more": 9, "inverted": true}]}})");
  EXPECT_TRUE(read->filter->Pass(5));
  EXPECT_FALSE(read->filter->Pass(12));
  auto again = FromJson<Achievement>(ToJson(*read));
  EXPECT_TRUE(again->filter->Pass(5));
  EXPECT_FALSE(again->filter->Pass(12));
  EXPECT_THROW(FromJson<Achievement>(R"({"filter": {"type": "Vec2"}})"), std::runtime_error);
}

TEST(Record, FailsOnFirstUseWhenAFieldIsForgotten) {
  EXPECT_THROW(
      try { ToJson(Forgetful()); } catch (const std::logic_error& error) {
        EXPECT_STREQ(error.what(), "Forgetful: FIELDS leaves out a field before c");
        throw;
      },
      std::logic_error);
  EXPECT_EQ(ToJson(BeginsWithARecord()), R"({"at":{"x":0,"y":0},"index":0})");
}

TEST(Record, IsReadWholeWhenSeveralThreadsAreTheFirst) {
  std::vector<std::future<int>> sizes;
  for (int i = 0; i < 4; ++i)
    sizes.push_back(
        std::async(std::launch::async, [] { return FromJson<SlowToMake>(R"({"size": 3})")->size; }));
  for (auto& size : sizes) EXPECT_EQ(size.get(), 3);
}

TEST(Record, FieldsAreReachedByName) {
  Song song;
  EXPECT_TRUE(SetField(Song::Class(), &song, "version", 12.0));
  EXPECT_EQ(song.version, 12);
  EXPECT_EQ(std::get<double>(*GetField(Song::Class(), &song, "version")), 12);
  EXPECT_FALSE(SetField(Song::Class(), &song, "price", 1.0));
  EXPECT_THROW(SetField(Song::Class(), &song, "version", 1e10), std::runtime_error);
  EXPECT_THROW(SetField(Song::Class(), &song, "version", std::string("x")), std::runtime_error);
  EXPECT_THROW(SetField(Song::Class(), &song, "difficulty", 3.0), std::runtime_error);
}

}  // namespace
