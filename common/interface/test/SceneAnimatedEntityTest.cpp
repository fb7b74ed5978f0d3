/*
 * Follows a float that moves to a target over time, by recording each value it passes to its
 * setter and each result it passes to its completion. The setter is called at once on construction
 * and on every change, then once per frame; the completion comes a frame after the arrival.
 */
#include "common/interface/look/SceneAnimatedEntity.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

class SceneAnimatedEntityTest : public InterfaceTest {
protected:
    // It ends in the 15th frame.
    static constexpr float kTime = 0.24f;

    SceneAnimatedFloat::Completion Note() {
        return [this](bool arrived) { ends += arrived ? "true " : "false "; };
    }
    // Hands over the recorded values and empties the record, so the next check sees only what came
    // since.
    std::vector<float> Take() { return std::exchange(values, {}); }

    std::vector<float> values;
    std::string ends;
};

TEST_F(SceneAnimatedEntityTest, TellsItsValuesAndArrivesTwice) {
    SceneAnimatedFloat value(
        1, [this](float v) { values.push_back(v); }, root);
    EXPECT_EQ(Take(), std::vector<float>{1});
    value.ChangeValue(3, kTime, Note());
    EXPECT_EQ(Take(), std::vector<float>{1});
    EXPECT_EQ(value.Target(), 3);
    Frame(15);
    ASSERT_EQ(values.size(), 15u);
    EXPECT_TRUE(std::ranges::is_sorted(values));
    EXPECT_EQ(values.back(), 3);
    EXPECT_EQ(ends, "");
    Take();
    Frame(5);
    // The target is told once more in the frame that calls the completion, and after that nothing
    // comes.
    EXPECT_EQ(Take(), std::vector<float>{3});
    EXPECT_EQ(ends, "true ");
    value.SetValue(7);
    EXPECT_EQ(Take(), std::vector<float>{7});
}

TEST_F(SceneAnimatedEntityTest, ANewerChangeTakesOverWhereTheValueIs) {
    SceneAnimatedFloat value(
        0, [this](float v) { values.push_back(v); }, root);
    value.ChangeValue(100, kTime, Note());
    Frame(7);
    const float middle = value.Value();
    Take();
    value.ChangeValue(0, kTime, Note());
    EXPECT_EQ(Take(), std::vector<float>{middle});
    EXPECT_EQ(ends, "");
    Frame();
    // The replaced change hears false only in the next frame, not inside ChangeValue, and that
    // frame still brings just one value.
    EXPECT_EQ(ends, "false ");
    EXPECT_EQ(values.size(), 1u);
    EXPECT_LT(values[0], middle);
    Frame(20);
    EXPECT_EQ(value.Value(), 0);
    EXPECT_EQ(ends, "false true ");
}

TEST_F(SceneAnimatedEntityTest, NothingIsHeardOfAnOwnerOrAValueThatIsGone) {
    EXPECT_THROW(SceneAnimatedFloat(0, {}, nullptr), std::invalid_argument);
    auto& owner = Make<>(*root, "owner");
    std::optional<SceneAnimatedFloat> value;
    value.emplace(
        0.0f, [this](float v) { values.push_back(v); }, &owner);
    value->ChangeValue(1, kTime, Note());
    Take();
    owner.SetActive(false);
    Frame(20);
    owner.SetActive(true);
    value->ChangeValue(1, kTime, Note());
    value.reset();
    // Drops the value that ChangeValue told at once. `ends` is not cleared, so its last check
    // covers the inactive owner as well as the destroyed value.
    Take();
    Frame(20);
    EXPECT_TRUE(Take().empty());
    EXPECT_EQ(ends, "");
}

}  // namespace
}  // namespace Tovu::Interface
