/*
 * Tests that an Animation leads its animator from 0 to 1 and back, calls completions at the right
 * time and can be stopped, and that TabsAnimator places two tabs by the same value. Time passes
 * through Frame, so each test knows how far an animation has come. A recorder keeps the values,
 * and a string collects the letters of the completions in order.
 */
#include "common/interface/look/Animation.h"

#include "common/interface/buttons/TabsAnimator.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

struct Recorder : Animator {
    std::vector<float> values;
    void UpdateAppearance(float value) override { values.push_back(value); }
};

class AnimationTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        recorder = &root->Object().Add<Recorder>();
        animation = &root->Object().Add<Animation>();
        animation->animator = recorder;
        animation->animationCurve = MathLib::Curve::Linear;
        // Four frames on a linear curve: each adds a quarter.
        animation->animationTime = 4 * kFrame;
    }
    // Gives a completion that appends its letter, so the string shows which ones ran, in what
    // order and how often.
    Animation::CompletionHandler Tell(char what) {
        return [this, what] { ended += what; };
    }

    Recorder* recorder = nullptr;
    Animation* animation = nullptr;
    std::string ended;
};

// The values are 0.25, 0.5, 0.75, 1 and 1 again. The way out that is asked for meanwhile must
// leave no "o"; asked for after the end, it works.
TEST_F(AnimationTest, LeadsFromOneStateToTheOther) {
    animation->StartInAnimation(Tell('i'));
    EXPECT_TRUE(animation->InProcess() && !animation->OutProcess());
    animation->StartOutAnimation(Tell('o'));  // ignored
    Frame(10);
    ASSERT_EQ(recorder->values.size(), 5u) << "the end comes twice";
    EXPECT_NEAR(recorder->values[0], 0.25f, 1e-5f);
    EXPECT_EQ(recorder->values[4], 1);
    EXPECT_EQ(ended, "i");
    animation->StartOutAnimation(Tell('o'));
    EXPECT_TRUE(animation->OutProcess());
    Frame(10);
    EXPECT_EQ(recorder->values.back(), 0);
    EXPECT_EQ(ended, "io");
}

// Stopping with false drops the completion, with true it runs within the call. No frame passes
// between start and stop, so no value is recorded. With no duration the completion runs inside
// StartInAnimation itself.
TEST_F(AnimationTest, StopsWithOrWithoutItsCompletion) {
    animation->StartInAnimation(Tell('a'));
    animation->StopAnimation(false);
    animation->StartInAnimation(Tell('b'));
    EXPECT_EQ(ended, "");
    animation->StopAnimation(true);
    EXPECT_EQ(ended, "b");
    Frame(10);
    EXPECT_EQ(ended, "b");
    EXPECT_TRUE(recorder->values.empty());

    animation->animationTime = 0;
    animation->StartInAnimation(Tell('c'));
    EXPECT_EQ(ended, "bc");
    EXPECT_FALSE(animation->Process());
}

// The tabs stay one width apart: at 0.25 of 1000 they stand at -250 and 750. After the screen
// turns the width is 2000, and the distance halfway back must follow it.
TEST_F(AnimationTest, TabsStandSideBySideOnTheirWay) {
    auto& tabs = root->Object().Add<TabsAnimator>();
    for (auto* tab : {&tabs.tab0, &tabs.tab1}) {
        *tab = &Make(*root, "Tab");
        (*tab)->anchor = {Anchor::BothSides, Anchor::BothSides};
    }
    Frame();
    tabs.tab1->SetActive(false);
    animation->animator = &tabs;
    animation->SetAnimationState(0.25f);
    Frame();
    EXPECT_EQ(tabs.tab0->Position().x, -250);
    EXPECT_EQ(tabs.tab1->Position().x, 750);
    EXPECT_EQ(tabs.tab1->Size().x, 1000);

    animation->StartInAnimation();
    Frame(10);
    Engine::Global<Engine::Screen>().Turn();
    Frame();
    EXPECT_FALSE(tabs.tab0->Object().IsActive()) << "it would show beside the other";
    EXPECT_EQ(tabs.tab1->Position().x, 0);
    animation->StartOutAnimation();
    Frame(2);
    EXPECT_EQ(tabs.tab1->Position().x - tabs.tab0->Position().x, 2000);
}

}  // namespace
}  // namespace Tovu::Interface
