/*
 * Tests how loosely written JSON becomes numbers and texts, and how the catalogue numbers of a
 * deep space object are read and written with these rules. LogCapture shows which failures are
 * logged and which pass in silence.
 */
#include "sky/catalog/records/JsonHelper.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "common/foundation/test/LogCapture.h"
#include "sky/catalog/records/DeepSpaceCatalogCollection.h"

namespace Tovu::Sky {
namespace {

TEST(JsonHelper, ReadsNumbersHoweverTheyAreWritten) {
    struct Case {
        const char* json;
        std::optional<double> real;
        std::optional<int> integer;
    };
    const Case cases[] = {
        {"3.9", 3.9, 3},
        {"-3.9", -3.9, -3},
        {"3e9", 3e9, {}},
        {R"(" 42 ")", 42, 42},
        {R"("1,000")", 1000, 1000},
        {R"("1,5")", 15, 15},
        {R"("12.0")", 12, 12},
        {R"("12.5")", 12.5, {}},
        {R"("1.5e3")", 1500, 1500},
        {R"("25E-1")", 2.5, {}},
        {R"~("(7)")~", -7, -7},
        {R"("8-")", -8, -8},
        {R"("¤ -.5")", -0.5, {}},
        {R"("99999999999")", 99999999999, {}},
        {R"("--1")", {}, {}},
        {R"~("(1")~", {}, {}},
        {R"("1e")", {}, {}},
        {R"("1 2")", {}, {}},
        {R"("abc")", {}, {}},
        {R"("")", {}, {}},
        {"true", {}, {}},
        {"{}", {}, {}},
        {"null", {}, {}},
    };
    for (const Case& c : cases) {
        const Json node = RequireJson(c.json);
        EXPECT_EQ(JsonHelper::ParseDouble(node), c.real) << c.json;
        EXPECT_EQ(JsonHelper::ParseInt(node), c.integer) << c.json;
    }
}

TEST(JsonHelper, ReadsDictionariesStrictly) {
    const Json dictionary = RequireJson(R"({"real": 3.0, "text": " +17 ", "big": 9007199254740993, "half": "1.5"})");
    // Even a whole real is refused as a long, but a text with spaces and a plus is read.
    EXPECT_EQ(JsonHelper::GetLong(dictionary, "real"), std::nullopt);
    EXPECT_EQ(JsonHelper::GetLong(dictionary, "text"), 17);
    // This is 2^53 + 1, which a double cannot hold. A detour through double would give ...992.
    EXPECT_EQ(JsonHelper::GetLong(dictionary, "big"), 9007199254740993);
    EXPECT_EQ(JsonHelper::GetLong(dictionary, "half"), std::nullopt);
    EXPECT_EQ(JsonHelper::GetLong(dictionary, "missing"), std::nullopt);
    // A null in place of the dictionary counts as a missing member.
    EXPECT_EQ(JsonHelper::GetLong(Json(), "real"), std::nullopt);
    EXPECT_EQ(JsonHelper::GetDouble(dictionary, "text"), 17.0);
    EXPECT_EQ(JsonHelper::GetDouble(dictionary, "half"), 1.5);
    EXPECT_EQ(JsonHelper::ParseString(JsonHelper::Member(dictionary, "real")), std::nullopt);
}

TEST(JsonHelper, LogsATextThatIsNoJson) {
    const LogCapture log;
    EXPECT_EQ(JsonHelper::ParseToJsonTree("{\"a\": "), std::nullopt);
    ASSERT_EQ(log.Errors().size(), 1u);
    // Only the beginning is compared, as the rest comes from the parser.
    EXPECT_TRUE(log.Errors()[0].starts_with("JsonHelper.ParseToJsonTree: string parsing error: "));
}

// The members are set in another order than they are written, so the order belongs to the
// collection. Reading the text back gives an equal collection.
TEST(DeepSpaceCatalogCollection, WritesItsNumbersInTheOrderOfTheCatalogues) {
    DeepSpaceCatalogCollection andromeda;
    andromeda.M = 31;
    andromeda.ESO = "1-2";
    andromeda.NGC = 224;
    EXPECT_EQ(JsonText(andromeda.ToJson()), R"({"NGC":224,"M":31,"ESO":"1-2"})");
    EXPECT_EQ(DeepSpaceCatalogCollection::ParseJson(JsonText(andromeda.ToJson())), andromeda);
}

TEST(DeepSpaceCatalogCollection, LeavesOutWhatItCannotRead) {
    // A number may come as text, but the number 12 is not taken as a text, and "abc" is no number.
    // The unreadable fields are left out and the rest is kept.
    const auto read = DeepSpaceCatalogCollection::ParseJson(R"({"NGC": "224", "Ced": 12, "IC": "abc"})");
    ASSERT_TRUE(read);
    EXPECT_EQ(JsonText(read->ToJson()), R"({"NGC":224})");

    const LogCapture log;
    // An empty object is an empty collection, while a list or an empty text gives nothing. None of
    // these is logged; only the broken text below is.
    EXPECT_EQ(DeepSpaceCatalogCollection::ParseJson("{}"), DeepSpaceCatalogCollection());
    EXPECT_EQ(DeepSpaceCatalogCollection::ParseJson("[]"), std::nullopt);
    EXPECT_EQ(DeepSpaceCatalogCollection::ParseJson(""), std::nullopt);
    EXPECT_EQ(log.Errors().size(), 0u);
    EXPECT_EQ(DeepSpaceCatalogCollection::ParseJson("{"), std::nullopt);
    EXPECT_EQ(log.Errors().size(), 1u);
}

}  // namespace
}  // namespace Tovu::Sky
