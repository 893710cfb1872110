#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <random>

#include "atlas.h"
#include "build.h"
#include "contour.h"
#include "drawing.h"
#include "gallery.h"
#include "packing.h"
#include "rig_file.h"
#include "source_error.h"

namespace art {
namespace {

namespace fs = std::filesystem;
using ::testing::HasSubstr;

// A folder with one small figure: a body with a head on it, and two mouths to choose from.
class ArtTest : public ::testing::Test {
 protected:
  ArtTest() {
    fs::create_directories(folder);
    Write("defs.svg",
          R"(<defs><linearGradient id="shared"><stop stop-color="#00f"/></linearGradient></defs>)");
    Write("doll.svg", doll);
  }
  ~ArtTest() override { fs::remove_all(folder); }

  void Write(const std::string& name, const std::string& text) { std::ofstream(folder / name) << text; }
  std::string Read(const std::string& name) {
    std::ifstream file(folder / name);
    return {std::istreambuf_iterator<char>(file), {}};
  }
  void BuildDoll() { Build({folder / "doll.svg", folder / "out/doll", folder}); }
  std::string Fault() {
    try {
      BuildDoll();
    } catch (const SourceError& error) {
      return error.what();
    }
    return "no fault";
  }

  static constexpr const char* doll =
      R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100" data-scale="2">
<g id="body" data-part="root" data-pivot="50 90"><rect x="30" y="40" width="40" height="50" fill="#f00"/></g>
<g id="head" data-part="body" data-pivot="50 40" data-swing="60 6"><rect x="40" y="10" width="20" height="30" fill="url(#shared)"/></g>
<g id="smile" data-slot="mouth" data-part="head"><rect x="45" y="30" width="10" height="2"/></g>
<g id="song" data-slot="mouth" data-part="head"><rect x="45" y="30" width="10" height="8"/></g>
</svg>)svg";
  fs::path folder = fs::temp_directory_path() / ("art-test-" + std::to_string(::getpid()));
};

// The greatest of any colour at any pixel.
int Difference(const Surface& one, const Surface& other) {
  if (one.Width() != other.Width() || one.Height() != other.Height()) return 255;
  int greatest = 0;
  for (int y = 0; y < one.Height(); ++y)
    for (int x = 0; x < one.Width(); ++x)
      for (int shift : {0, 8, 16, 24}) {
        int before = one.Row(y)[x] >> shift & 255, after = other.Row(y)[x] >> shift & 255;
        greatest = std::max(greatest, std::abs(before - after));
      }
  return greatest;
}

TEST_F(ArtTest, PartsAreCutOutWhereTheyStand) {
  BuildDoll();
  Sheet sheet = ReadAtlas(folder / "out/doll");
  const Part& head = *sheet.Find("head");
  EXPECT_EQ(head.offsetX, 80);
  EXPECT_EQ(head.offsetY, 20);
  EXPECT_EQ(head.picture.Width(), 40);
  EXPECT_EQ(head.picture.Height(), 60);
  EXPECT_EQ(head.picture.Row(30)[20], 0xff0000ffu) << "the shared gradient is blue";
  EXPECT_EQ(sheet.Find("body")->picture.Row(50)[40], 0xffff0000u);
  Json list = Json::parse(Read("out/doll.atlas.json"));
  EXPECT_EQ(list["parts"][1]["swing"], Json({60, 6}));
  EXPECT_EQ(list["foot"], Json({50, 100}));
}

TEST_F(ArtTest, AMirrorEndsAPartWhereItStands) {
  Write("doll.svg",
        R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100" data-mirror="10 90">
<g id="hills" data-part="root"><rect x="-40" y="50" width="180" height="50"/></g>
<g id="floor" data-part="root" data-mirror="no"><rect x="-40" y="90" width="180" height="10"/></g>
</svg>)svg");
  const Sheet sheet = Draw(folder / "doll.svg", folder / "defs.svg");
  EXPECT_EQ(sheet.parts[0].offsetX, 9) << "a pixel lies below the reflection";
  EXPECT_EQ(sheet.parts[0].picture.Width(), 82);
  EXPECT_EQ(sheet.parts[0].mirror->at(1), 90);
  EXPECT_EQ(sheet.parts[1].picture.Width(), 180);
  EXPECT_FALSE(sheet.parts[1].mirror);
}

TEST_F(ArtTest, ADrawingWithoutPartsIsOnePicture) {
  Write(
      "doll.svg",
      R"(<svg xmlns="http://www.w3.org/2000/svg" width="30" height="20"><circle cx="15" cy="10" r="5"/></svg>)");
  BuildDoll();
  Surface picture = Surface::ReadPng(folder / "out/doll.png");
  EXPECT_EQ(picture.Width(), 30);
  EXPECT_EQ(picture.Height(), 20);
  EXPECT_EQ(Json::parse(Read("out/doll.atlas.json"))["parts"][0]["rect"], Json({0, 0, 30, 20}));
}

TEST_F(ArtTest, OnlyWhatIsSeenIsKeptOfLargeParts) {
  Write("doll.svg", R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="600" height="600">
<defs><radialGradient id="light"><stop stop-color="#fc8"/><stop offset="1" stop-color="#fc8" stop-opacity="0"/></radialGradient></defs>
<g id="halo" data-part="root"><circle cx="301" cy="299" r="250" fill="url(#light)"/></g>
<g id="lamps" data-part="root"><circle cx="50" cy="50" r="40" fill="#f80"/><circle cx="550" cy="550" r="45" fill="#08f"/></g>
</svg>)svg");
  Write("doll.rig.json", R"({"poses": {"bright": {"halo": {"sx": 1.2}}}})");
  BuildDoll();
  Json parts = Json::parse(Read("out/doll.atlas.json"))["parts"];
  EXPECT_EQ(parts[0]["scale"], 0.25);
  EXPECT_GT(parts[1]["pieces"].size(), 2u);
  Surface atlas = Surface::ReadPng(folder / "out/doll.png");
  EXPECT_LT(atlas.Width() * atlas.Height(), 300 * 300);

  Sheet drawn = Draw(folder / "doll.svg", folder / "defs.svg"), kept = ReadAtlas(folder / "out/doll");
  for (std::size_t i = 0; i < 2; ++i) {
    EXPECT_EQ(kept.parts[i].offsetX, drawn.parts[i].offsetX);
    EXPECT_LE(Difference(kept.parts[i].picture, drawn.parts[i].picture), 4) << drawn.parts[i].name;
  }
}

TEST_F(ArtTest, PosesAddUpAndLanesShareAClip) {
  Write("singer.json",
        R"({"clips": {"Sing@": {"length": 1, "keys": [[0, "@*2+open", "linear"], [1, "rest"]]}}})");
  Write("doll.rig.json", R"({"moves": "singer", "poses": {
    "open": {"mouth": "song"}, "left": {"head": {"r": -10}}, "right": {"head": {"r": 10, "sx": 1.5}},
    "up": {"head": {"y": -5}}, "down": "up*-1"}})");
  BuildDoll();
  Json list = Json::parse(Read("out/doll.atlas.json"));
  EXPECT_EQ(list["poses"]["right*2+open"],
            Json::parse(R"({"head": {"r": 20.0, "sx": 2.0}, "mouth": "song"})"));
  EXPECT_EQ(list["poses"]["down*2+open"]["head"]["y"], 10);
  EXPECT_EQ(list["clips"]["Sing3"]["keys"][0], Json({0.0, "right*2+open", "linear"}));

  Sheet sheet = ReadAtlas(folder / "out/doll");
  Rig rig = ReadRig(folder / "out/doll.atlas.json", "", sheet);
  EXPECT_NEAR(rig.At(*rig.FindClip("Sing0"), 0.25).joints["head"].turn, -15, 1e-9);
}

TEST_F(ArtTest, ADanceIsWrittenOnceForBothSides) {
  Write("singer.json", R"({"dance": [[0, "rest"]]})");
  Write("doll.rig.json",
        R"({"moves": "singer", "dance": [[0, "dance@*2", "outQuad"], [0.85, "rest"]], "poses": {
    "danceL": {"head": {"r": -5}}, "danceR": {"head": {"r": 5}}}})");
  BuildDoll();
  const Json clips = Json::parse(Read("out/doll.atlas.json"))["clips"];
  EXPECT_EQ(clips["danceRight"]["keys"],
            Json::parse(R"([[0.0, "danceR*2", "outQuad"], [0.85, "rest", "linear"]])"));
  EXPECT_EQ(clips["Idle"]["keys"], Json::parse(R"([[0.0, "danceL*2", "outQuad"], [0.85, "rest", "linear"],
                                                  [1.0, "danceR*2", "outQuad"], [1.85, "rest", "linear"]])"));
}

TEST_F(ArtTest, HeadIconsShareOneFrame) {
  Write("doll.rig.json", R"({"poses": {"sad": {"head": {"y": 20}, "mouth": "song"}},
    "icons": {"of": "head", "size": 64, "poses": {"neutral": "rest", "losing": "sad"}}})");
  BuildDoll();
  EXPECT_FALSE(ReadAtlas(folder / "out/doll").Find("icon.neutral")) << "a list of faces needs no figures";
  Sheet sheet = ReadAtlas(folder / "out/doll.icon");
  const Part &neutral = *sheet.Find("icon.neutral"), &losing = *sheet.Find("icon.losing");
  EXPECT_EQ(neutral.picture.Width(), 64);
  EXPECT_EQ(losing.picture.Height(), 64);
  EXPECT_EQ(neutral.parent, "none");
  EXPECT_LT(neutral.picture.InkedBox().y, losing.picture.InkedBox().y) << "the sad head hangs lower";
  const auto redOf = [](const Part& icon) { return std::ranges::count(icon.picture.Pixels(), 0xFFFF0000); };
  EXPECT_EQ(redOf(neutral), 0);
  EXPECT_GT(redOf(*sheet.Find("icon.portrait")), 0) << "a portrait has shoulders";
}

TEST_F(ArtTest, ListsLoadASmallFile) {
  Write("note.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="900" height="400" data-icons="fish.1">
    <g id="fish.1" data-part="root"><rect x="50" y="50" width="800" height="200"/></g>
    <g id="fish.2" data-part="root"><rect x="50" y="50" width="800" height="300"/></g></svg>)");
  Build({folder / "note.svg", folder / "out/note", folder});
  Sheet icons = ReadAtlas(folder / "out/note.icon");
  ASSERT_EQ(icons.parts.size(), 1u);
  EXPECT_EQ(icons.Find("icon.fish.1")->picture.Width(), 160);
  EXPECT_EQ(icons.Find("icon.fish.1")->picture.Height(), 40);
}

TEST_F(ArtTest, FaultsAreNamedWithTheirLine) {
  struct Case {
    const char *file, *found, *replacement, *answer;
  };
  const std::string rig =
      "{\"poses\": {\n\"left\": {\"head\": {\"r\": 5}},\n\"sing\": {\"mouth\": \"song\"}},\n"
      "\"clips\": {\n\"Idle\": {\"length\": 1, \"keys\": [[0, \"left\"]]}}}";
  const Case cases[] = {
      {"doll.svg", "</g>\n</svg>", "</svg>", "doll.svg:5: <g> has no end"},
      {"doll.svg", "</g>\n</svg>", "</g></g>\n</svg>", "doll.svg:5: </g> ends nothing"},
      {"doll.svg", "fill=\"#f00\"", "fill=\"#f0g\"", "doll.svg:2: fill: \"#f0g\" is no colour"},
      {"doll.svg", "fill=\"#f00\"", "style=\"stroke:none; fill: orenge\"", "did you mean orange?"},
      {"doll.svg", "fill=\"#f00\"", "transform=\"rotat(9)\"", "doll.svg:2: transform: "},
      {"doll.svg", "<rect x=\"30\"", "<path d=\"M1 2 3z\"/><rect x=\"30\"", "doll.svg:2: d: "},
      {"doll.svg", "<rect x=\"30\"", "<image href=\"photo.jpg\"/><rect x=\"30\"", "\"photo.jpg\" is no part"},
      {"doll.svg", "width=\"100\"", "width=\"100000\"", "doll.svg:1: the drawing is 200000 x 200 pixels"},
      {"doll.svg", "width=\"40\"", "width=\"9000\"", "doll.svg:2: the part \"body\" is 18000 x 100 pixels"},
      {"doll.svg", "data-part=\"body\"", "data-part=\"bdy\"",
       "doll.svg:3: the part \"head\" hangs on \"bdy\""},
      {"doll.svg", "data-part=\"root\"", "data-part=\"head\"", "hangs on itself"},
      {"doll.svg", "<rect x=\"30\"", "<g id=\"arm\" data-part=\"body\"/><rect x=\"30\"",
       "doll.svg:2: the part \"arm\" lies inside the part \"body\""},
      {"doll.svg", "url(#shared)", "url(#shard)", "doll.svg:3: nothing here has the id \"shard\""},
      {"doll.svg", "id=\"song\"", "id=\"head\"", "doll.svg:5: the id \"head\" is taken already (line 3)"},
      {"doll.svg", "\"60 6\"", "\"60\"", "doll.svg:3: data-swing should be 2 numbers"},
      {"doll.svg", "height=\"2\"", "height=\"0\"", "doll.svg:4: the part \"smile\" shows nothing"},
      {"doll.svg", "fill=\"#f00\"", "fil=\"#f00\"", "doll.svg:2: nothing reads \"fil\"; did you mean fill?"},
      {"doll.svg", "data-slot=\"mouth\"", "data-slot=\"muoth\"",
       "in the slot \"muoth\"; did you mean mouth?"},
      {"doll.svg", "data-swing", "data-swng", "doll.svg:3: nothing reads \"data-swng\""},
      {"doll.svg", "<rect x=\"40\"", "<rct x=\"40\"", "doll.svg:3: <rct> is nothing that can be drawn"},
      {"doll.rig.json", "\"keys\"", "\"kyes\"",
       "doll.rig.json:5: nothing reads \"kyes\"; did you mean keys?"},
      {"doll.rig.json", "\"clips\"", "\"clps\"", "doll.rig.json:4: nothing reads \"clps\""},
      {"doll.rig.json", "\"head\"", "\"haed\"",
       "doll.rig.json:2: there is no part \"haed\" to move; did you mean head?"},
      {"doll.rig.json", "\"sing\"", "\"unlit2\"", "doll.rig.json:3: the pose \"unlit1\" is missing"},
      {"doll.rig.json", "\"song\"", "\"hum\"", "doll.rig.json:3: the slot \"mouth\" has no part \"hum\""},
      {"doll.rig.json", "\"r\"", "\"turn\"", "doll.rig.json:2: \"turn\" is none of"},
      {"doll.rig.json", "[0, \"left\"]", "[0, \"right\"]", "doll.rig.json:5: there is no pose \"right\""},
      {"doll.rig.json", "\"length\": 1", "\"length\": 1, \"next\": \"Hop\"",
       "doll.rig.json:5: \"Idle\" leads to"},
      {"doll.rig.json", "}},\n\"clips\"", "}}\n\"clips\"",
       "doll.rig.json:3: damaged JSON: a comma is missing"},
      {"doll.rig.json", "{\"poses\"", "{\"moves\": \"singer\", \"poses\"",
       "doll.rig.json:1: the moves \"singer\" do not fit: "},
      {"doll.rig.json", "{\"r\": 5}", "{\"r\": \"5\"}", "doll.rig.json:2: a value of the wrong kind"},
  };
  for (const Case& fault : cases) {
    Write("doll.svg", doll);
    Write("doll.rig.json", rig);
    ASSERT_EQ(Fault(), "no fault");
    std::string before = Read("out/doll.atlas.json"), text = Read(fault.file);
    Write(fault.file,
          text.replace(text.find(fault.found), std::string(fault.found).size(), fault.replacement));
    EXPECT_THAT(Fault(), HasSubstr(fault.answer)) << fault.replacement;
    EXPECT_EQ(Read("out/doll.atlas.json"), before) << "a fault leaves the finished files alone";
  }
  EXPECT_EQ(std::distance(fs::directory_iterator(folder / "out"), {}), 2) << "no drafts are left";
}

TEST_F(ArtTest, WhatOtherProgramsNoteForThemselvesIsPassedOver) {
  std::string saved = doll;
  saved.insert(saved.find("<g "), R"(<e:view xmlns:e="urn:editor" pagecolor="any" fil="any" id="view"/>)");
  Write("doll.svg", saved);
  EXPECT_EQ(Fault(), "no fault");
}

TEST_F(ArtTest, NamesTheLineOfAFaultInAPlan) {
  BuildDoll();
  auto fault = [&](const std::string& item) -> std::string {
    Write("plan.json", "{\"size\": [9, 9], \"items\": [\n" + item + "]}");
    try {
      WriteGallery(folder / "plan.json", folder / "out", folder / "plan.png", folder / "plan.d");
    } catch (const SourceError& error) {
      return error.what();
    }
    return "no fault";
  };
  EXPECT_EQ(fault(R"({"atlas": "doll", "at": [4, 8]})"), "no fault");
  EXPECT_THAT(fault(R"({"atlas": "doll", "att": [4, 8]})"), HasSubstr("plan.json:2: items[0].att: "));
  EXPECT_THAT(fault(R"({"atlas": "doll"})"), HasSubstr("plan.json:2: \"at\" takes 2 numbers"));
  EXPECT_THAT(fault(R"({"atlas": "doll", "part": "haed", "at": [4, 8]})"),
              HasSubstr("plan.json:2: there is no part"));
}

TEST(Contour, ReachesEquallyFarOnAllSides) {
  Surface square(20, 20);
  cairo_paint(Brush(square));
  Surface contour = Contour(square, 10);
  int margin = ContourMargin(10), edge = margin + 19;
  EXPECT_EQ(contour.Opacity(margin + 10, edge + 9), 255);
  EXPECT_EQ(contour.Opacity(margin + 10, edge + 11), 0);
  EXPECT_EQ(contour.Opacity(edge + 6, edge + 6), 255);  // 8.5 from the corner
  EXPECT_EQ(contour.Opacity(edge + 9, edge + 9), 0);    // 12.7 from it: corners are round
}

TEST(Packing, NothingOverlaps) {
  std::mt19937 random(7);
  std::vector<Box> sizes(60);
  for (Box& size : sizes) size = {0, 0, int(random() % 300 + 1), int(random() % 300 + 1)};
  Layout layout = Pack(sizes);
  double used = 0;
  for (std::size_t i = 0; i < sizes.size(); ++i) {
    const Box& a = layout.places[i];
    used += double(a.width) * a.height;
    EXPECT_TRUE(a.x >= 1 && a.y >= 1 && a.x + a.width < layout.width && a.y + a.height < layout.height);
    for (std::size_t j = 0; j < i; ++j) {
      const Box& b = layout.places[j];
      EXPECT_TRUE(a.x >= b.x + b.width + 2 || b.x >= a.x + a.width + 2 || a.y >= b.y + b.height + 2 ||
                  b.y >= a.y + a.height + 2);
    }
  }
  EXPECT_GT(used / (double(layout.width) * layout.height), 0.75);
}

}  // namespace
}  // namespace art
