#include "content/bundle_limits.h"

#include <gtest/gtest.h>

#include "engine/objects/class_info.h"

using namespace quorvel;

// A name that nobody has would allow nothing, or bar nothing.
TEST(BundleLimits, NameWhatThereIs) {
  const TemplateLimits limits = BundleLimits();
  for (auto& name : limits.components) EXPECT_TRUE(ClassInfo::Find(name)) << name;
  for (auto& each : limits.barred) {
    const auto dot = each.find('.');
    const ClassInfo* info = ClassInfo::Find(each.substr(0, dot));
    ASSERT_TRUE(info) << each;
    EXPECT_TRUE(info->FindOperation(each.substr(dot + 1)) || info->FindField(each.substr(dot + 1))) << each;
  }
}
