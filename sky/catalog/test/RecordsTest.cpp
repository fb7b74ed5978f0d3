/*
 * Checks how records are read from names, numbers and JSON, and when two calendar events count as
 * the same. Reading refuses an event whose required fields are wrong and tolerates errors in the
 * others. Equality looks at the ids first and compares further fields only without them, so the
 * tests for reading also compare the dictionaries.
 */
#include "sky/catalog/records/Records.h"

#include <gtest/gtest.h>

#include "common/foundation/basics/Json.h"
#include "sky/catalog/records/CalendarEvent.h"
#include "sky/catalog/records/EnumNames.h"

namespace Tovu::Sky {
namespace {

using namespace SkyCalculator;

TEST(EnumNames, AreThoseOfTheServer) {
    EXPECT_EQ(EnumByName<SkyObjectType>("MeteorShower"), SkyObjectType::MeteorShower);
    EXPECT_EQ(EnumByName<DeepSpaceType>("Unknown"), DeepSpaceType::Unknown);
    EXPECT_EQ(EnumByName<ConstellationType>("Regular"), ConstellationType::Regular);
    EXPECT_EQ(EnumByName<CalendarEventType>("FarthestApproach"), CalendarEventType::FarthestApproach);
    // Names must match exactly, and digits are not taken for a value. "Rise" is refused although
    // CalendarEventType has a Rise, so not every enumerator can be found by name.
    for (const char* unknown : {"", "star", "Rise", "37"}) {
        EXPECT_FALSE(EnumByName<SkyObjectType>(unknown)) << unknown;
        EXPECT_FALSE(EnumByName<CalendarEventType>(unknown)) << unknown;
    }
    EXPECT_EQ(EnumByValue<SourceType>(1), SourceType::Server);
    // Cut to 32 bits, the last value would become 0. It has to be checked before it is converted
    // to a smaller type.
    for (const long long value : {-1LL, 2LL, 64LL, 1LL << 32}) EXPECT_FALSE(EnumByValue<SourceType>(value)) << value;
}

TEST(CalendarEvent, ComesBackFromItsDictionary) {
    CalendarEvent eclipse{.Id = "e1", .Type = CalendarEventType::TotalLunarEclipse, .StartDate = 2461400.25};
    eclipse.FullnameTag = "eclipse";
    eclipse.Objects = {CalendarEventObject::Moon, CalendarEventObject::Earth};
    eclipse.AssociatedInfo["CulminationJd"] = 2461400.5;
    const CalendarEvent pass{.Type = CalendarEventType::AboveHorizon,
                             .StartDate = 2461400,
                             .EndDate = 2461401,
                             .Objects = {CalendarEventObject::Iss}};
    for (const CalendarEvent& event : {eclipse, pass}) {
        // The dictionary goes through text, so numbers and names must survive being written and
        // parsed.
        const auto read = CalendarEvent::FromDictionary(RequireJson(JsonText(event.ToDictionary())));
        ASSERT_TRUE(read);
        EXPECT_EQ(*read, event);
        // The eclipse has an id, which is enough to make it equal to what was read. Only the
        // dictionaries show whether its tag, dates and further information came back as well.
        EXPECT_EQ(read->ToDictionary(), event.ToDictionary());
    }
}

TEST(CalendarEvent, ReadsWhatItCan) {
    const auto read = [](const char* text) { return CalendarEvent::FromDictionary(RequireJson(text)); };
    // Type and start date are required, and the type has to be a whole number that is known: 27.0
    // is refused, and so is 1028, which would turn into 4 if cut to eight bits. An id may be
    // missing, but one that is present must be text, so null is refused too.
    for (const char* broken : {
             R"([])",
             R"({"type": 27})",
             R"({"startDate": 1})",
             R"({"type": 27.0, "startDate": 1})",
             R"({"type": 47, "startDate": 1})",
             R"({"type": 1028, "startDate": 1})",
             R"({"type": 27, "startDate": 1, "id": 5})",
             R"({"type": 27, "startDate": 1, "id": null})",
         }) {
        EXPECT_FALSE(read(broken)) << broken;
    }
    // A start date written as text is accepted, and wrong optional fields become empty. Of the
    // four objects only the first is kept: 5 is no dictionary, type 99 is unknown, and the last
    // number does not fit into 32 bits.
    const auto event = read(R"({"type": 27, "startDate": "2461400.5", "hintTag": 7, "associatedInfo": 3,
        "objects": [{"type": 2, "number": 31}, 5, {"type": 99, "number": 1}, {"type": 2, "number": 99999999999}]})");
    ASSERT_TRUE(event);
    EXPECT_EQ(event->StartDate, 2461400.5);
    EXPECT_EQ(event->EndDate, 0);
    EXPECT_EQ(event->HintTag, "");
    EXPECT_EQ(event->Objects, std::vector{CalendarEventObject::Moon});
    EXPECT_EQ(event->AssociatedInfo, Json::object());
}

TEST(CalendarEvent, IsTheSameWithinASecond) {
    // Dates are counted in days, so a second is one part in 86400. Less than that is no
    // difference, a full second is one.
    constexpr double second = 1 / 86400.0;
    const CalendarEvent rise{.Type = CalendarEventType::Rise,
                             .Objects = {CalendarEventObject::Sun, CalendarEventObject::Moon}};
    CalendarEvent other = rise;
    other.StartDate = 0.9 * second;
    EXPECT_EQ(rise, other);
    other.StartDate = second;
    EXPECT_NE(rise, other);
    other = rise;
    std::swap(other.Objects[0], other.Objects[1]);
    EXPECT_NE(rise, other);

    // Ids say more than dates.
    other = rise;
    other.Id = "a";
    EXPECT_NE(rise, other);
    // The same id makes them equal, although type, objects and start date differ.
    EXPECT_EQ(other, (CalendarEvent{.Id = "a", .StartDate = 5}));
}

TEST(CalendarEvent, KnowsItsKind) {
    EXPECT_TRUE(IsAllDay({.Type = CalendarEventType::FullMoon}));
    EXPECT_TRUE(IsAllDay({.Type = CalendarEventType::MeteorShower}));
    EXPECT_FALSE(IsAllDay({.Type = CalendarEventType::MoonCloseToPlanet}));
    EXPECT_FALSE(IsAllDay({.Type = CalendarEventType::HybridSolarEclipse}));
    EXPECT_FALSE(IsAllDay({.Type = CalendarEventType::AboveHorizon}));
    EXPECT_TRUE(HasIss({.Objects = {CalendarEventObject::Iss}}));
    // The station must come first to count: as the second object, behind the Moon, it does not
    // make this one of its events.
    EXPECT_FALSE(HasIss({.Objects = {CalendarEventObject::Moon, CalendarEventObject::Iss}}));
    EXPECT_LT(CalendarEventObject::Pluto, CalendarEventObject::Iss);
}

}  // namespace
}  // namespace Tovu::Sky
