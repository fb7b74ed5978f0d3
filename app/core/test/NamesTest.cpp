#include <gtest/gtest.h>

#include "app/core/calculators/EventData.h"
#include "app/core/providers/TableKind.h"

namespace Tovu::Quenvar {
namespace {

// Each list and its names stand side by side: one that is forgotten moves all that follow.
TEST(NamesTest, LeadBackToWhatTheyName) {
    EXPECT_EQ(Name(TableKind::Sun_AstronomicalTwilight), "Sun_AstronomicalTwilight");
    EXPECT_EQ(Name(TableKind::Count), "Count");
    EXPECT_EQ(TableKindOf("MilkyWay_Visibility"), TableKind::MilkyWay_Visibility);
    EXPECT_EQ(TableKindOf("Count"), std::nullopt);
    EXPECT_EQ(SkyEventTypeOf("FullMoon"), SkyEventType::FullMoon);
    EXPECT_EQ(SkyEventTypeOf("HalfMoon"), std::nullopt);
}

}  // namespace
}  // namespace Tovu::Quenvar
