/*
 * Packs small bundles in memory, takes them into use beside a game of a few files on disk, and
 * checks what their templates may reach, what they may spend and what is left once they are
 * unloaded. The fixture writes the game's files below two roots, and Use mounts a bundle with
 * limits that name Lamp and stages/ but bar Lamp.Sell and Lamp.price. A test then loads a template
 * through PathOf and looks at the objects made. What the limits refuse shows up as lines in the
 * log.
 */
#include "engine/assets/asset_bundle.h"

#include <gmock/gmock.h>

#include "engine/assets/assets.h"
#include "engine/assets/text_asset.h"
#include "engine/objects/log.h"
#include "engine/objects/scene.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"
#include "scratch_folder.h"

using namespace engine;
using testing::ElementsAre;

namespace {

class Lamp : public Component {
 public:
  void Light() { ++lit; }
  void Sell() {}
  TextPtr note;
  Ref<Object> shade;
  Event<> onTouch;
  int price = 0;
  static inline int lit = 0;
  FIELDS(Lamp, Component, note, shade, onTouch, price)
};
REGISTER(Lamp, Light, Sell)

class Shop : public Component {
 public:
  FIELDS(Shop, Component)
};
// Known to the engine but absent from the limits in Use, so a refusal of Shop comes from the
// limits and not from an unknown type.
REGISTER(Shop)

struct Film : Asset {
  Room room;
};
const Assets::Loader films(typeid(Film), [](const std::string& path) {
  auto film = std::make_shared<Film>();
  film->room = Assets::RoomFor(path);
  // Takes 1 << 20 = 1,048,576 of the room that belongs to the path. The film holds that Room, and
  // a full one throws here, before there is a film to return.
  film->room.Take(1 << 20);
  return film;
});

class AssetBundleTest : public testing::Test {
 protected:
  AssetBundleTest() {
    Assets::AddRoot(home / "edited");
    Assets::AddRoot(home / "rendered");
    Write("rendered/notes/sea.txt", "the game's sea");
    Write("rendered/stages/quay.json", R"({"children": [{"name": "Water"}]})");
    Write("rendered/screens/shop.json", R"({"components": [{"type": "Shop"}]})");
  }
  // Runs while the world still stands, since members go after the body. Bundles that a test has
  // already unloaded read as none and are skipped; the rest go before Assets is reset.
  ~AssetBundleTest() override {
    for (auto& bundle : used_)
      if (bundle) bundle->Unload(true);
    Assets::Reset();
  }

  // ASSERT_TRUE needs a void function, which a constructor is not; in here a failure ends this
  // write and the caller goes on.
  void Write(const std::string& file, const std::string& text) { ASSERT_TRUE(WriteFile(home / file, text)); }

  AssetBundle& Use(std::vector<BundleFile::Entry> files, const std::string& from = "downloads/tilt") {
    auto file = std::make_shared<BundleFile>(BundleFile::Pack("tilt", std::move(files)));
    // Hands out the bundle itself, not its place in used_, so the reference outlives later growth
    // of the vector and ends with Unload.
    return *used_.emplace_back(
        AssetBundle::Use(file, home / from, {{}, {"Lamp"}, {"stages/"}, {"Lamp.Sell", "Lamp.price"}}));
  }

  ScratchFolder home;
  World world;
  LogCapture log;

 private:
  std::vector<Ref<AssetBundle>> used_;
};

}  // namespace

// A name is looked up in the bundle first: notes/sea gives its own text, while stages/quay, which
// it lacks, comes from the game. Outside the bundle the plain name still gives the game's text.
TEST_F(AssetBundleTest, ItsFilesSeeOneAnotherFirstAndThenTheGames) {
  AssetBundle& bundle = Use({{"maps/tilt.json",
                              R"({"extends": "stages/quay", "components": [
                                   {"type": "Lamp", "note": "@notes/sea", "shade": "@maps/shade"}]})"},
                             {"maps/shade.json", R"({"name": "Paper"})"},
                             {"notes/sea.txt", "another sea"}});
  EXPECT_THAT(bundle.AssetNames(), ElementsAre("maps/shade", "maps/tilt", "notes/sea"));

  Object& map = Templates::Load(bundle.PathOf("maps/tilt"));
  EXPECT_TRUE(map.Find("Water"));
  EXPECT_EQ(map.Get<Lamp>()->note->text, "another sea");
  EXPECT_EQ(map.Get<Lamp>()->shade->name, "Paper");
  EXPECT_EQ(Assets::Load<TextAsset>("notes/sea")->text, "the game's sea");
  EXPECT_TRUE(log.lines.empty()) << log.lines[0];
}

// Both bundles pack notes/sea.txt, and edited/ has one too. The edited file wins over the bundle
// below rendered/, the later root, and leaves the one from downloads/ as it is.
TEST_F(AssetBundleTest, WhatSomebodyEditsCountsMoreThanWhatTheBuildPacked) {
  Write("edited/notes/sea.txt", "a new sea");
  AssetBundle& packed = Use({{"notes/sea.txt", "packed"}}, "rendered/maps/tilt");
  AssetBundle& downloaded = Use({{"notes/sea.txt", "downloaded"}});
  EXPECT_EQ(Assets::Load<TextAsset>(packed.PathOf("notes/sea"))->text, "a new sea");
  EXPECT_EQ(Assets::Load<TextAsset>(downloaded.PathOf("notes/sea"))->text, "downloaded");
}

TEST_F(AssetBundleTest, ReadsAsNoneOnceItIsUnloaded) {
  const BundleFile::Entry lamp{"lamp.json", R"({"name": "Lamp"})"};
  for (bool withObjects : {false, true}) {
    Ref<AssetBundle> bundle = Use({lamp});
    Ref<Object> taken = Templates::Load(bundle->PathOf("lamp"));
    bundle->Unload(withObjects);
    EXPECT_FALSE(bundle);
    EXPECT_EQ(bool(taken), !withObjects);
  }
  EXPECT_NE(Use({lamp}).PathOf("lamp"), Use({lamp}).PathOf("lamp"));
}

// Of two songs on the quay, one also has a pier.
TEST_F(AssetBundleTest, TakesAlongWhatOnlyItNeededOfTheGame) {
  Write("rendered/stages/pier.json", R"({"components": [{"type": "Lamp", "note": "@stages/pier"}]})");
  Write("rendered/stages/pier.txt", "creaks");
  Assets::Keep("stages/pier", Assets::Load<TextAsset>("stages/pier"));
  AssetBundle& first =
      Use({{"map.json", R"({"extends": "stages/quay", "children": [{"extends": "stages/pier"}]})"}});
  AssetBundle& second = Use({{"map.json", R"({"extends": "stages/quay"})"}});
  for (auto* bundle : {&first, &second}) Templates::Load(bundle->PathOf("map"));
  auto letGo = [&] {
    World::Post(Assets::ReleaseUnused);  // in a frame, as the game does
    for (int frame = 0; frame < 2; ++frame) world.Frame(0.02f);
    return !Assets::IsLoaded("stages/pier", typeid(TextAsset));
  };
  EXPECT_FALSE(letGo());
  // The first map alone needed the pier. Once it is gone with its objects, nothing holds the text
  // or the template, while the second map still needs the quay.
  first.Unload(true);
  EXPECT_TRUE(letGo());
  EXPECT_FALSE(world.Templates().Find("pier"));
  EXPECT_TRUE(world.Templates().Find("quay"));
}

// Nobody knows who made a bundle.
TEST_F(AssetBundleTest, MayOnlyUseWhatItsLimitsName) {
  struct Case {
    std::string lamp, reason;
  };
  const Case cases[] = {
      {R"("components": [{"type": "Shop"}])", "a bundle may not use the component Shop"},
      {R"("extends": "screens/shop")", "screens/shop: a bundle may not use this template"},
      {R"("components": [{"type": "Lamp", "shade": "@screens/shop"}])", "may not use this template"},
  };
  for (auto& one : cases) {
    // Otherwise a reason from the case before could satisfy Has, as the last two share theirs.
    log.lines.clear();
    AssetBundle& bundle = Use({{"lamp.json", R"({"children": [{"name": "Lamp", )" + one.lamp + "}]}"}});
    Object& made = Templates::Load(bundle.PathOf("lamp"));
    EXPECT_TRUE(log.Has(one.reason)) << one.lamp;
    for (Object* left : made.Children()) EXPECT_TRUE(left->Components().empty()) << one.lamp;
    bundle.Unload(true);
  }
}

// Whatever is wrong with a call costs the call alone.
TEST_F(AssetBundleTest, CannotDoWhatIsBarred) {
  Write("rendered/stages/stall.json", R"({"components": [
      {"type": "Lamp", "price": 5, "onTouch": [{"on": "/", "do": "Lamp.Sell"}]}]})");
  // Of three calls one is barred by name and one aims at a forbidden template, so a single binding
  // is left: Lamp.Light on "/". The price keeps its default 0, as the bar leaves it unset.
  AssetBundle& bundle = Use({{"stall.json", R"({"extends": "stages/stall", "components": [{"type": "Lamp",
      "price": 1, "onTouch": [{"on": "/", "do": "Lamp.Sell"},
      {"on": "@screens/shop", "do": "Lamp.Light"}, {"on": "/", "do": "Lamp.Light"}]}]})"}});
  auto lamps = Templates::Load(bundle.PathOf("stall")).AllInChildren<Lamp>(true);
  EXPECT_TRUE(log.Has("a bundle may not call Lamp.Sell"));
  EXPECT_TRUE(log.Has("screens/shop: a bundle may not use this template"));
  EXPECT_TRUE(log.Has("a bundle may not set Lamp.price"));
  ASSERT_EQ(lamps.size(), 2u);
  EXPECT_EQ(lamps[0]->price, 5) << "the game's own stays as it is";
  EXPECT_EQ(lamps[1]->price, 0);
  EXPECT_EQ(std::ranges::distance(lamps[1]->onTouch.bound), 1);
}

TEST_F(AssetBundleTest, CannotFillTheMemoryWithObjects) {
  std::vector<BundleFile::Entry> files{{"0.json", "{}"}};
  std::vector<std::string> texts;
  // Eleven texts are pushed, so the vector does not move and what the entries were given stays in
  // place.
  texts.reserve(12);
  for (int i = 1; i < 12; ++i) {
    std::string twice = R"({"extends": ")" + std::to_string(i - 1) + "\"}";
    // Each pass doubles the list: 1, 2, 4, 8 children. Eleven levels of eight would make 8^11 =
    // 8,589,934,592 objects at the bottom, from twelve short files.
    for (int k = 0; k < 3; ++k) twice += ", " + twice;
    texts.push_back(R"({"children": [)" + twice + "]}");
    files.push_back({std::to_string(i) + ".json", texts.back()});
  }
  (void)Templates::Load(Use(files).PathOf("11"));
  EXPECT_TRUE(log.Has("the bundle has too many objects"));
}

// One long text, and a thousand copies of it.
TEST_F(AssetBundleTest, CannotFillTheMemoryWithTexts) {
  const std::string note = R"({"tag": ")" + std::string(1 << 20, 'a') + "\"}";
  std::string wall = R"({"children": [{"extends": "note"})";
  for (int i = 0; i < 1000; ++i) wall += R"(, {"extends": "note"})";
  wall += "]}";
  AssetBundle& bundle = Use({{"note.json", note}, {"wall.json", wall}});
  const std::size_t made = Templates::Load(bundle.PathOf("wall")).Children().size();
  EXPECT_GT(made, 10);
  EXPECT_LT(made, 300);
  EXPECT_TRUE(log.Has("there is no room to unpack it"));
  bundle.Unload(true);
  Room::ForStrangers().Take(Room::budget);  // all of it has been given back
}

TEST_F(AssetBundleTest, CountsWhatItUnpacksAndNothingOfTheGame) {
  EXPECT_THROW(Assets::RoomFor(Use({{"song.ogg", ""}}).PathOf("song.ogg")).Take(1 << 30), NoRoom);
  Assets::RoomFor("Audio/song.ogg").Take(1 << 30);
}

TEST_F(AssetBundleTest, GivesInTheNextSceneWhatAFullOneHadNoRoomFor) {
  const std::string path = Use({{"film", ""}}).PathOf("film");
  const auto load = [&] {
    Assets::ReleaseUnused();
    world.Frame(0.1f);
    return Assets::Load<Film>(path) != nullptr;
  };
  Room song = Room::ForStrangers();
  song.Take(Room::budget);
  EXPECT_FALSE(load());
  // Gives the room back, yet the film stays refused: the failure is remembered within the scene,
  // even though load first releases what is unused.
  song.Keep(0);
  EXPECT_FALSE(load()) << "what stands in a scene stays as it is";
  Write("rendered/scenes/Next.json", "{}");
  Scenes::Load("Next");
  world.Frame(0.1f);
  EXPECT_TRUE(load());
}
