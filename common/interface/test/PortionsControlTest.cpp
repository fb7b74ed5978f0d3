/*
 * Checks how a row divides its width among its child controls. Each test fills a row, lets one
 * frame lay it out and compares all places as one string. A portion of 1 or more is a width in
 * points, one between 0 and 1 is a part of the row, and 0 stands for what is left.
 */
#include "common/interface/control/PortionsControl.h"

#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

class PortionsControlTest : public InterfaceTest {
protected:
    PortionsControl& MakeRow(float width, std::vector<float> portions) {
        auto& row = Make<PortionsControl>(*root, "Row", {width, 50});
        row.SetPortions(std::move(portions));
        return row;
    }
    // "left+width" of each child, in points from the row's left edge.
    static std::string Places(const PortionsControl& row) {
        Frame();
        std::string places;
        for (const Control* child : row.Object().GetAllBelow<Control>()) {
            if (child == &row) continue;
            EXPECT_EQ(child->Size().y, 50);
            // Positions are centres, so half the difference of the widths turns them into left
            // edges: a child of 100 centred 50 left of the middle of a row of 200 starts at -50 +
            // 50 = 0.
            const float left = child->Position().x - row.Position().x + (row.Size().x - child->Size().x) / 2;
            places += std::to_string(std::lround(left)) + "+" + std::to_string(std::lround(child->Size().x)) + " ";
        }
        return places;
    }
};

TEST_F(PortionsControlTest, DividesItsWidth) {
    const struct {
        float width;
        std::vector<float> portions;
        int children;
        // The last child takes all that remains, whatever its portion: 34 after 33 and 33, or the
        // full 200 with a portion of 0.25.
        std::string places;
    } kCases[] = {
        {100, {}, 3, "0+33 33+33 66+34 "},
        {200, {40, 0.5f, 0}, 3, "0+40 40+100 140+60 "},
        {200, {1, 0.5f, 0}, 3, "0+1 1+100 101+99 "},
        {200, {0.25f}, 1, "0+200 "},
        {200, {}, 0, ""},
    };
    for (const auto& c : kCases) {
        PortionsControl& row = MakeRow(c.width, c.portions);
        for (int i = 0; i < c.children; ++i) Make(row, "Cell");
        EXPECT_EQ(Places(row), c.places);
    }
}

TEST_F(PortionsControlTest, OnlyItsOwnPortionsFollowTheNumberOfChildren) {
    PortionsControl& equal = MakeRow(200, {});
    PortionsControl& chosen = MakeRow(200, {0.5f, 0.5f});
    for (PortionsControl* row : {&equal, &chosen}) {
        Make(*row, "Cell");
        Make(*row, "Cell");
        EXPECT_EQ(Places(*row), "0+100 100+100 ");
        // Places expects a height of 50 of every child, also of those the row does not lay out.
        // Cells beyond the chosen portions keep their width of 10 in the middle, at (200 - 10) / 2
        // = 95.
        Make(*row, "Cell", {10, 50});
        Make(*row, "Cell", {10, 50});
    }
    EXPECT_EQ(Places(equal), "0+50 50+50 100+50 150+50 ");
    EXPECT_EQ(Places(chosen), "0+100 100+100 95+10 95+10 ") << "these do not tell where four would stand";
}

TEST_F(PortionsControlTest, AChildThatIsNoControlTakesNoRoom) {
    PortionsControl& row = MakeRow(200, {0.25f, 0.25f, 0.5f});
    Make(row, "Cell");
    row.Object().AddChild("Sound");
    Make(row, "Cell");
    // "Sound" uses up no portion. The second cell is the last control and so gets the remaining
    // 150.
    EXPECT_EQ(Places(row), "0+50 50+150 ");
}

}  // namespace
}  // namespace Tovu::Interface
