// Each test begins with a data folder of its own, so that none writes into that of whoever runs it.
#include <gtest/gtest.h>

#include <optional>

#include "engine/store/files.h"
#include "scratch_folder.h"

namespace {

class DataFolders : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { engine::SetDataFolder(folder_.emplace()); }
  void OnTestEnd(const testing::TestInfo&) override { folder_.reset(); }

  std::optional<ScratchFolder> folder_;
};

const int added = [] {
  testing::UnitTest::GetInstance()->listeners().Append(new DataFolders);
  return 0;
}();

}  // namespace
