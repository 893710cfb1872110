/*
 * Packs a bundle of three files once and shares its bytes among the tests, which read them back
 * whole, damage copies of them or try to pack what is not allowed. ReasonAgainst turns the
 * exception of a refused file into its text, so a table can pair bytes with reasons. Names are
 * checked while packing, where the tests meet the throw directly.
 */
#include "engine/assets/bundle_file.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::HasSubstr;

namespace {

const std::string packed = BundleFile::Pack(
    "tilt", {{"maps/tilt.json", "{}"}, {"Level/tilt_Inst.ogg", "la la"}, {"Level/tilt.json", ""}});

std::string ReasonAgainst(std::string bytes) {
  try {
    BundleFile bundle(std::move(bytes));
    return "none";
  } catch (const std::runtime_error& error) {
    return error.what();
  }
}

std::string With(std::size_t place, char byte) {
  std::string changed = packed;
  changed[place] = byte;
  return changed;
}

}  // namespace

TEST(BundleFile, GivesEachFileAsItWasPacked) {
  BundleFile bundle(packed);
  EXPECT_EQ(bundle.Name(), "tilt");
  ASSERT_EQ(bundle.Entries().size(), 3u);
  EXPECT_EQ(bundle.Find("Level/tilt_Inst.ogg")->content, "la la");
  // An empty file is still found; a name that was not packed gives none.
  EXPECT_EQ(bundle.Find("Level/tilt.json")->content, "");
  EXPECT_FALSE(bundle.Find("Level/tilt"));
}

TEST(BundleFile, TellsWhyAFileIsRefused) {
  struct Case {
    std::string bytes, reason;
  };
  // Length decides the words: 12 bytes count as damaged, half of the file as cut off, and one byte
  // too many as damaged again.
  const Case cases[] = {
      {"", "this is no song bundle"},
      {"<html>404</html>", "this is no song bundle"},
      {packed.substr(0, 12), "damaged"},
      {packed.substr(0, packed.size() / 2), "cut off: only"},
      {packed + " ", "damaged"},
      {With(8, 2), "made for a newer version of the game"},
      {With(packed.size() - 1, 'o'), "damaged"},
      {With(30, 'o'), "damaged"},
  };
  for (auto& one : cases) EXPECT_THAT(ReasonAgainst(one.bytes), HasSubstr(one.reason)) << one.bytes;
}

// Whoever makes a bundle on purpose can make its checksum right, too.
TEST(BundleFile, HoldsNoNameThatLeadsElsewhere) {
  for (auto name : {"../preferences.db", "/etc/passwd", "maps//tilt.json", "maps/", "a\\b", "maps/./a", ""})
    EXPECT_THROW(BundleFile::Pack("tilt", {{name, "x"}}), std::runtime_error) << name;
  EXPECT_THROW(BundleFile::Pack("../tilt", {}), std::runtime_error);
  EXPECT_THROW(BundleFile::Pack("tilt", {{"a", "1"}, {"a", "2"}}), std::runtime_error);
}
