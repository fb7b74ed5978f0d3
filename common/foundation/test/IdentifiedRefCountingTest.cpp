/*
 * Checks a cache that keeps one shared object for each name and drops it when its count falls to
 * zero.
 */
#include "common/foundation/basics/IdentifiedRefCounting.h"

#include <gtest/gtest.h>

#include <memory>

#include "common/foundation/test/LogCapture.h"

namespace Tovu {
namespace {

TEST(IdentifiedRefCounting, CountsUntilNobodyNeedsTheObject) {
    LogCapture log;
    IdentifiedRefCounting<std::string, std::shared_ptr<int>> counting;
    const auto first = std::make_shared<int>(1);
    // Without an object there is nothing to count for a new name, so the count stays 0.
    EXPECT_EQ(counting.IncrementRefCount("a"), 0);
    EXPECT_EQ(counting.IncrementRefCount("a", first), 1);
    EXPECT_EQ(counting.IncrementRefCount("a", std::make_shared<int>(2)), 2);
    // The second object raised the count but didn't replace the first.
    EXPECT_EQ(counting.GetCachedObj("a"), first);
    EXPECT_EQ(counting.DecrementObject(first), 1);
    EXPECT_EQ(counting.DecrementObject(first), 0);
    EXPECT_EQ(counting.GetCachedObj("a"), nullptr);
    EXPECT_EQ(counting.DecrementRefCount("a"), 0);
    EXPECT_EQ(log.Errors().size(), 2u);
    EXPECT_EQ(counting.IncrementRefCount("", first), counting.kInvalid);
    // A null object, like an empty name, gives kInvalid rather than a count.
    EXPECT_EQ(counting.DecrementObject(nullptr), counting.kInvalid);
    EXPECT_EQ(counting.DecrementObject(first), counting.kInvalid) << "it belongs to nobody any more";
}

}  // namespace
}  // namespace Tovu
