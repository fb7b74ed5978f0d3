/*
 * Checks how a JSON table becomes colours and font sizes by tag, and which messages a faulty table
 * leaves in the log. The fixture directs the read-only folder to a temporary one; Read writes a
 * table there and then constructs Styles, which loads it at once. Faults give a fallback value and
 * a message, so the tests compare both. The last test loads without that redirection.
 */
#include "common/interface/look/Styles.h"

#include <gtest/gtest.h>

#include "common/foundation/test/LogCapture.h"
#include "engine/base/Global.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Interface {
namespace {

using Engine::Color;

const Color kYellow{1, 235 / 255.0f, 4 / 255.0f, 1};

// Globals are reset before and after each test, so the redirected folder doesn't reach the next
// one. The members exist before the constructor's body runs, which needs the path of folder_.
class StylesTest : public testing::Test {
protected:
    StylesTest() {
        Engine::ResetGlobals();
        Engine::Global<Engine::Folders>().SetReadOnlyData(folder_.Path());
    }
    ~StylesTest() override { Engine::ResetGlobals(); }

    // The table has to be written first, because the constructor of Styles reads it. A further
    // call in the same test puts a new table in the same place.
    Styles Read(const std::string& table) {
        Engine::Files::Write(folder_ / Styles::StyleTablePath, table);
        return Styles();
    }

    Engine::TemporaryFolder folder_;
    LogCapture log_;
};

// The modes "normal" and "base" name each other as parent, so loading has to break the circle.
// "both" is a colour as well as a size, and "own" stands in both modes.
constexpr const char* kTable = R"({
    "colors": {"white": [255, 255, 255, 255], "both": [0, 0, 255, 255], "veil": [0, 0, 0, 51], "broken": "white"},
    "alpha": {"half": 50},
    "fontSizes": {"big": 30, "both": 12},
    "modes": {
        "normal": {"parent": "base", "byNumber": ["white", 50], "byTag": ["white", "half"], "veil": ["veil", 50], "literal": [255, 0, 0, 255],
                   "sizeFirst": "both", "number": 24, "text": "24", "none": null, "colour": "white", "unknown": "what",
                   "object": {}, "short": [1, 2], "own": 1},
        "base": {"parent": "normal", "own": 2, "inherited": "big"}
    }
})";

TEST_F(StylesTest, EntriesAreColoursOrSizes) {
    const Styles styles = Read(kTable);
    // The second number is a percentage: 50 gives an alpha of 0.5.
    EXPECT_EQ(styles.ColorByKey("byNumber"), (Color{1, 1, 1, 0.5f}));
    EXPECT_EQ(styles.ColorByKey("byTag"), (Color{1, 1, 1, 0.5f}));
    // The two alphas multiply: 51 / 255 is 0.2, and 50 percent of it is 0.1.
    EXPECT_EQ(styles.ColorByKey("veil"), (Color{0, 0, 0, 0.1f}));
    EXPECT_EQ(styles.ColorByKey("literal"), (Color{1, 0, 0, 1}));
    // The first key has no entry, so the second one is used.
    EXPECT_EQ(styles.ColorByKey("missing", "colour"), (Color{1, 1, 1, 1}));
    // "both" is read as the size 12, "own" takes 1 from its mode and not 2 from the parent, and
    // "inherited" finds 30 through the parent.
    const std::pair<const char*, int> sizes[] = {{"sizeFirst", 12}, {"number", 24}, {"text", 24},
                                                 {"none", 0},       {"own", 1},     {"inherited", 30}};
    for (const auto& [tag, size] : sizes) EXPECT_EQ(styles.FontSizeByKey(tag), size) << tag;
    // The list is complete, so the lookups above must not have logged anything.
    EXPECT_EQ(log_.Errors(),
              (std::vector<std::string>{"Styles Error: tag broken isn't color", "Styles Error: there isn't tag what",
                                        "Styles Error: color tag object isn't tag or color",
                                        "Styles Error: color tag short isn't tag or color",
                                        "Styles Error: parent normal inherits from base"}));
}

TEST_F(StylesTest, AMissingTagShowsAndIsLogged) {
    Styles styles = Read(kTable);
    const std::size_t before = log_.Errors().size();
    EXPECT_EQ(styles.ColorByKey("nix"), kYellow);
    styles.FontSizeModifier = [](const std::string&, int size) { return 2 * size; };
    EXPECT_EQ(styles.FontSizeByKey("nix"), 100);
    EXPECT_EQ(styles.FontSizeByKey("number"), 48);
    // The two lookups of "nix" log one line each, and the known size none.
    EXPECT_EQ(log_.Errors().size(), before + 2);
    EXPECT_EQ(log_.Errors().back(), "Styles Error: font tag nix not exist");
}

TEST_F(StylesTest, ModesCanBeSwitched) {
    Styles styles = Read(kTable);
    int raised = 0;
    styles.OnModeChanged.Add([&] { ++raised; });
    // "normal" is already the current mode, so nothing is raised. The unknown mode after it is
    // refused, which leaves only a message.
    styles.SetCurrentModeTag("normal");
    styles.SetCurrentModeTag("night");
    EXPECT_EQ(raised, 0);
    EXPECT_EQ(log_.Errors().back(), "Styles Error: mode night not loaded");
    styles.SetCurrentModeTag("base");
    EXPECT_EQ(raised, 1);
    EXPECT_EQ(styles.FontSizeByKey("own"), 2);
}

TEST_F(StylesTest, TwoModesCanBeCompared) {
    const Styles styles = Read(R"({"colors": {}, "fontSizes": {}, "modes": {
        "normal": {"parent": "base", "sky": [0, 0, 0, 255], "small": 10},
        "base": {"ink": [0, 0, 0, 255]},
        "night": {"ink": [0, 0, 0, 255], "small": 12, "large": 30}
    }})");
    // Only the presence of tags is compared: "small" differs, 10 against 12, and isn't reported.
    // "ink" reaches "normal" through its parent, so it counts as present there.
    styles.CompareModes("normal", "night");
    styles.CompareModes("night", "day");
    EXPECT_EQ(log_.Errors(), (std::vector<std::string>{"Styles Error: color sky does not exist in night",
                                                       "Styles Error: font size large does not exist in normal",
                                                       "Styles Error: mode day not exist"}));
}

TEST_F(StylesTest, ABrokenTableGivesFallbacks) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "can't load"},
        {"[1]", "can't parse"},
        {"{}", "can't load color tags"},
        {R"({"colors": {}})", "can't load fontSize tags"},
        {R"({"colors": {}, "fontSizes": {}})", "can't load modes"},
    };
    // The log keeps growing over the cases, so only its last two lines are looked at: the cause,
    // then the default mode that is missing as a result.
    for (const auto& [table, message] : cases) {
        const Styles styles = Read(table);
        const std::vector<std::string> errors = log_.Errors();
        // With fewer than two lines the unsigned index below would wrap round.
        ASSERT_GE(errors.size(), 2u);
        EXPECT_EQ(errors[errors.size() - 2], std::string("Styles Error: ") + message);
        EXPECT_EQ(errors.back(), "Styles Error: mode normal not loaded");
        EXPECT_EQ(styles.ColorByKey("x"), kYellow);
        // Without a loaded mode a lookup gives the fallback silently, unlike a missing tag in a
        // loaded one.
        EXPECT_EQ(log_.Errors().size(), errors.size());  // no further line
    }
}

TEST(ShippedStyles, Load) {
    Engine::ResetGlobals();
    // The log has to listen before Styles is constructed, or it would miss the messages of
    // loading.
    const LogCapture log;
    const Styles styles;
    EXPECT_EQ(styles.CurrentModeTag(), "normal");
    EXPECT_TRUE(styles.FindColor("HrefColor") && styles.FindColor("SwitcherLabelOn"));
    EXPECT_TRUE(log.Errors().empty());
}

}  // namespace
}  // namespace Tovu::Interface
