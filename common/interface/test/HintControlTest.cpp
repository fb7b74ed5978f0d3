/*
 * Checks a short message that fades in, stays and fades out. The fixture builds the control from
 * its template, and the tests count frames: 16 to come, 60 to stay and 16 to go, 92 in all. Most
 * checks keep a few frames away from these limits, so that they don't depend on the exact frame of
 * a change.
 */
#include "common/interface/buttons/HintControl.h"

#include "common/interface/look/Styles.h"
#include "common/interface/templates/Hints.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;

class HintControlTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        // A control left over from the test before would be found here instead of the new one.
        EXPECT_FALSE(HintControl::Instance());
        root->Object().Instantiate(MakeHintControl(), "Hints");
        Frame();
        hints = HintControl::Instance();
        ASSERT_TRUE(hints);
    }
    const Hint& Top() const { return *hints->hints[0]; }
    float Opacity() const { return Top().text->alpha; }
    bool Shows() const { return Top().Object().IsActive() && Opacity() > 0; }

    static constexpr int kFade = 16;  // frames
    static constexpr int kStay = 60;
    HintControl* hints = nullptr;
};

TEST_F(HintControlTest, ATextComesStaysAndGoes) {
    EXPECT_FALSE(Shows());
    hints->Show(HintType::Top, "Golden hour on", "SunColor");
    Frame(kFade / 2);
    EXPECT_GT(Opacity(), 0.2f);
    EXPECT_LT(Opacity(), 0.8f);
    Frame(kFade);
    EXPECT_EQ(Opacity(), 1);
    EXPECT_EQ(Top().designSize, Top().text->designSize + Vector2(16, 8));
    EXPECT_EQ(Top().text->color, Global<Styles>().ColorByKey("SunColor"));
    EXPECT_FALSE(hints->hints[1]->Object().IsActive());
    // 8 + 16 frames have passed, and 76 more make 100, beyond the 92.
    Frame(kStay + kFade);
    EXPECT_FALSE(Shows());
}

TEST_F(HintControlTest, ANewTextGoesWithTheOldOne) {
    hints->Show(HintType::Top, "Sun", "SunColor");
    // Two frames before the fading would begin. The new text takes over at full opacity but gets
    // no time of its own: after 74 + 22 = 96 frames it is gone.
    Frame(kFade + kStay - 2);
    hints->Show(HintType::Top, "Moon");
    EXPECT_EQ(Top().text->Text(), "Moon");
    EXPECT_EQ(Top().text->color, Global<Styles>().ColorByKey("Text"));
    EXPECT_EQ(Opacity(), 1);
    Frame(kFade + 6);
    EXPECT_FALSE(Shows());
}

TEST_F(HintControlTest, ANewTextDuringTheFadingStartsAfresh) {
    hints->Show(HintType::Top, "Sun");
    // Frame 84 is in the middle of the fading. From here the new text has its whole time: it still
    // stands after 72 frames and is gone after 94.
    Frame(kFade + kStay + kFade / 2);
    EXPECT_LT(Opacity(), 0.8f);
    hints->Show(HintType::Top, "Moon");
    Frame(kFade + kStay - 4);
    EXPECT_EQ(Opacity(), 1);
    Frame(kFade + 6);
    EXPECT_FALSE(Shows());
}

TEST_F(HintControlTest, GoesAlsoWhenItsScreenWasHidden) {
    hints->Show(HintType::Top, "Sun");
    Frame(kFade + 10);
    hints->SetActive(false);
    Frame(kStay);
    hints->SetActive(true);
    // The control is active for just 26 + 20 = 46 frames, fewer than the 76 before the fading. The
    // hint can be gone only if being hidden doesn't hold it up.
    Frame(kFade + 4);
    EXPECT_FALSE(Shows());
}

}  // namespace
}  // namespace Tovu::Interface
