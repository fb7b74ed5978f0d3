/*
 * Drives an edit field with simulated touches, keys and typed letters and compares its text,
 * focus, selection and pixels with what a person would expect. The helpers queue input in the
 * global Input and then run a frame, in which the field takes it up. Clock, Input and Clipboard
 * are shared by the fixture's field and the second fields that some tests add. Touches are given
 * in pixels from the lower left corner, while At counts from the centre of the 100 x 80 screen.
 */
#include "engine/device/EditField.h"

#include "engine/device/Clipboard.h"
#include "engine/input/Input.h"
#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

class EditFieldTest : public RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        Global<Clock>().SetFixedStep(0.1);
        field = Add({10, 10, 50, 10});  // 80 x 20 pixels in the upper half
    }
    // The field goes first, while what the base class has set up still stands. Second fields are
    // locals of a test and are gone before this runs.
    void TearDown() override {
        field.reset();
        RenderTest::TearDown();
    }

    // The third margin is the lower one: 80 - 10 - 50 leaves the fixture's field y 50 to 70, and
    // {50, 10, 10, 10} gives y 10 to 30. So a touch at y 55 hits the former and one at y 20 the
    // latter.
    static std::unique_ptr<EditField> Add(const Insets& margins) {
        auto made = std::make_unique<EditField>();
        made->SetMargins(margins);
        made->SetStyle({.font = &Global<Fonts>().Default(), .pixelSize = 16});
        return made;
    }
    static void Frame() {
        Global<Clock>().NextFrame();
        Global<Input>().NextFrame(0.1f);
        Global<Scene>().BeginFrame();
        Global<Scene>().Update();
    }
    static void Touch(Vector2 position) {
        Global<Input>().PressTouch(1, position);
        Frame();
        Global<Input>().ReleaseTouch(1);
        Frame();
    }
    // All presses arrive in one frame. The release is only seen in the next frame that somebody
    // runs.
    static void Press(Key key, int count = 1) {
        for (int i = 0; i < count; ++i) Global<Input>().PressKey(key);
        Frame();
        Global<Input>().ReleaseKey(key);
    }
    static void Type(const std::string& text) {
        Global<Input>().Type(text);
        Frame();
    }

    std::unique_ptr<EditField> field;
};

TEST_F(EditFieldTest, TakesTheTouchesInsideItAndTheKeyboardWithThem) {
    std::string heard;
    field->FocusChanged.Add([&](bool on) { heard += on ? "on " : "off "; });
    field->TextChanged.Add([&](const std::string& text) { heard += text + " "; });
    Type("a");  // nobody has the keyboard
    Global<Input>().PressTouch(1, {50, 55});
    Frame();
    EXPECT_TRUE(Global<Input>().Touches().empty());
    Type("46");
    Type("é");
    Press(Key::Backspace);
    EXPECT_EQ(field->Text(), "46");
    EXPECT_EQ(heard, "on 46 46é 46 ");
    // The finger is still down here. Hiding takes the focus away, so the 7 reaches nobody and
    // TextChanged stays silent.
    field->SetVisible(false);
    Type("7");
    EXPECT_EQ(heard, "on 46 46é 46 off ");

    Global<Input>().ReleaseTouch(1);
    Frame();
    Global<Input>().PressTouch(1, {50, 55});
    Frame();
    EXPECT_EQ(Global<Input>().Touches().size(), 1u) << "a hidden field is not there";
}

TEST_F(EditFieldTest, OnlyTheFocusedOneOfSeveralIsEdited) {
    const auto other = Add({50, 10, 10, 10});
    field->SetText("12");
    other->SetText("34");
    Touch({89, 55});
    Touch({89, 20});
    EXPECT_FALSE(field->IsFocused());
    Press(Key::Backspace);
    EXPECT_EQ(field->Text(), "12");
    EXPECT_EQ(other->Text(), "3");
    Press(Key::Backspace, 3);  // repeats
    EXPECT_EQ(other->Text(), "");
}

TEST_F(EditFieldTest, SelectsByTouchAndByKeysAndKnowsTheClipboard) {
    field->SetText("12345");
    field->SetFocused(true);
    Global<Input>().PressTouch(1, {11, 55});
    Frame();
    Global<Input>().MoveTouch(1, {89, 55});
    Frame();
    Global<Input>().ReleaseTouch(1);
    Press(Key::Copy);
    EXPECT_EQ(Global<Clipboard>().Text(), "12345");
    Press(Key::Home);
    Global<Input>().SetShift(true);
    Global<Input>().PressKey(Key::Right);
    Global<Input>().PressKey(Key::Right);
    // Both arrows are handled in the frame below, when shift is up again, so a key must carry the
    // shift state of its own moment. Otherwise nothing would be selected for Cut.
    Global<Input>().SetShift(false);  // within the same frame
    Frame();
    Press(Key::Cut);
    EXPECT_EQ(field->Text(), "345");
    Press(Key::End);
    Press(Key::Paste);
    EXPECT_EQ(field->Text(), "34512");
}

TEST_F(EditFieldTest, ATouchMeansWholeCharacters) {
    for (const std::string character : {"e\u0301", "\u2600\uFE0F", "🇨🇭"}) {
        for (float x = 10; x < 90; x += 2) {
            field->SetText("a" + character + "b");
            Touch({x, 55});
            Press(Key::Backspace);
            // The caret may stand in four places: at the start Backspace deletes nothing, further
            // on "a", the whole character or "b". A caret between the two code points of the
            // character would leave half of it.
            const std::string left = field->Text();
            EXPECT_TRUE(left == "a" + character + "b" || left == character + "b" || left == "ab" ||
                        left == "a" + character)
                << left;
        }
    }
}

TEST_F(EditFieldTest, AFieldThatWasHiddenUnderTheFingerLeavesLaterTouchesToOthers) {
    const auto other = Add({50, 10, 10, 10});
    field->SetText("12345");
    Global<Input>().PressTouch(1, {89, 55});
    Frame();
    field->SetVisible(false);
    // Touch 1 ends while the field is hidden, and its number is used again below. A field that
    // still followed it would take the drag to x 11 for its own, and the "6" would not land at the
    // end.
    Global<Input>().ReleaseTouch(1);
    Frame();
    field->SetVisible(true);
    Global<Input>().PressTouch(1, {89, 20});
    Frame();
    Global<Input>().MoveTouch(1, {11, 20});
    Frame();
    field->SetFocused(true);
    Type("6");
    EXPECT_EQ(field->Text(), "123456");
}

TEST_F(EditFieldTest, ASecondTapMeansWhatTheFirstOneHasHit) {
    field->SetVisible(false);
    Touch({50, 55});  // what lies there opens the page of the field
    field->SetVisible(true);
    // This press comes 0.2 seconds after the first and two pixels beside it, so it belongs to the
    // same pair of taps and goes where the first one went.
    Global<Input>().PressTouch(1, {52, 53});
    Frame();
    EXPECT_FALSE(field->IsFocused());
    EXPECT_EQ(Global<Input>().Touches().size(), 1u) << "the application hears of it";
    Global<Input>().ReleaseTouch(1);
    for (int i = 0; i < 5; ++i) Frame();
    Touch({50, 55});
    EXPECT_TRUE(field->IsFocused());
}

TEST_F(EditFieldTest, KeysAndLettersOfALongFrameKeepTheirOrder) {
    field->SetFocused(true);
    Input& input = Global<Input>();
    // All of this falls into one frame. Handling the letters first and the keys afterwards would
    // make "Bermn" and then "Berm".
    input.Type("Berm");
    input.PressKey(Key::Backspace);
    input.Type("n");
    Frame();
    EXPECT_EQ(field->Text(), "Bern");
}

TEST_F(EditFieldTest, WhatIsTypedAfterTabIsMeantForTheNextField) {
    const auto next = Add({50, 10, 10, 10});
    int framesLeft = 0;  // until the application has moved the focus
    field->Returned.Add([&](bool) { framesLeft = 2; });
    // Tab sets framesLeft to 2 within the first frame, which ends with 1; the second ends with 0
    // and focuses the next field. "8" and ".2" must be kept until then, and "5" follows directly.
    const auto frame = [&] {
        Frame();
        if (framesLeft > 0 && --framesLeft == 0) next->SetFocused(true);
    };
    field->SetFocused(true);
    Input& input = Global<Input>();
    input.Type("47");
    input.PressKey(Key::Tab);
    input.Type("8");
    frame();
    input.Type(".2");
    frame();
    input.Type("5");
    frame();
    EXPECT_EQ(field->Text(), "47");
    EXPECT_EQ(next->Text(), "8.25");

    // Without a Tab nobody is expected to take over, so the "9" is dropped and not kept.
    next->SetFocused(false);
    input.Type("9");
    frame();
    next->SetFocused(true);
    frame();
    EXPECT_EQ(next->Text(), "8.25") << "nobody had the keyboard";
}

TEST_F(EditFieldTest, ShowsWhatAnInputMethodStillWorksOn) {
    const auto draft = [](const char* text) {
        Global<Input>().TypeDraft(text);
        Frame();
    };
    field->SetFocused(true);
    for (const char* text : {"ㅅ", "서", "성"}) {
        draft(text);
        EXPECT_EQ(field->Text(), text);
    }
    // The end of the old draft, the finished syllable and the new draft share one frame and must
    // be applied in this order.
    Global<Input>().TypeDraft("");
    Global<Input>().Type("서");
    draft("울");
    EXPECT_EQ(field->Text(), "서울");

    // The touch leaves the drafted syllable in the text and moves the caret to the beginning. Its
    // repetition is swallowed once, and the "a" goes in at the caret.
    Touch({11, 55});
    Type("울");  // the input method sends it once more
    Type("a");
    EXPECT_EQ(field->Text(), "a서울") << "it stays when the caret goes elsewhere";
    draft("울");
    field->SetFocused(false);
    field->SetFocused(true);
    Type("b");
    EXPECT_EQ(field->Text(), "a울b서울") << "or the keyboard";

    draft("울");
    Type("울");
    Type("울");
    EXPECT_EQ(field->Text(), "a울b울울서울") << "it is finished, and the next one may be the same";

    Press(Key::SelectAll);
    // An empty draft with none before it must not replace the selection, as typed letters would.
    draft("");
    Press(Key::Copy);
    EXPECT_EQ(Global<Clipboard>().Text(), "a울b울울서울") << "nothing was drafted";
}

TEST_F(EditFieldTest, ANumberInWideFiguresStaysInItsField) {
    const auto next = Add({50, 10, 10, 10});
    for (EditField* each : {field.get(), next.get()}) each->SetNumeric(true);
    field->SetFocused(true);
    Global<Input>().TypeDraft("３５");
    Frame();
    next->SetFocused(true);
    // The field already shows plain figures while the repetition comes in wide ones, so it must be
    // recognised in spite of the conversion, and although another field has the keyboard by now.
    Type("３５");  // the input method sends it once more
    EXPECT_EQ(field->Text(), "35");
    EXPECT_EQ(next->Text(), "");
}

TEST_F(EditFieldTest, HebrewGrowsToTheLeft) {
    field->SetText("אבג");
    // The text begins at the right, so a touch at the left puts the caret behind the last letter,
    // and one at the right before the first.
    Touch({12, 55});
    Type("ד");
    EXPECT_EQ(field->Text(), "אבגד");
    Touch({80, 55});
    Type("ה");
    EXPECT_EQ(field->Text(), "האבגד");
}

TEST_F(EditFieldTest, MarksOnlyWhatIsSelectedWhereANumberStandsInHebrew) {
    field->SetColor(kWhite);
    field->SetText("אאאא 6");
    field->SetFocused(true);
    Press(Key::Home);
    Global<Input>().SetShift(true);
    // The 6 is last in the text but stands leftmost in the line. Home is at the far right and this
    // touch at the far left, so a single bar from one caret to the other would cover the 6 too,
    // which is not selected.
    Touch({11, 55});  // in front of the number
    Global<Input>().SetShift(false);
    Press(Key::Copy);
    ASSERT_EQ(Global<Clipboard>().Text(), "אאאא ");
    Draw();
    constexpr float kBelowTheText = 11;
    EXPECT_NE(At(-10, kBelowTheText), "000000");
    EXPECT_EQ(At(-37, kBelowTheText), "000000") << "the number";
}

TEST_F(EditFieldTest, ArrowKeysGoWhereTheyPoint) {
    struct Case {
        const char* text;
        Key onwards;
        Key back;
        const char* expected;
    };
    // In "abc", Home and Right lead behind the a and give "a1bc"; End and Left lead before the c
    // and give "a1b2c". Hebrew needs the opposite arrows for the same result.
    for (const Case& c : {Case{"abc", Key::Right, Key::Left, "a1b2c"}, {"אבג", Key::Left, Key::Right, "א1ב2ג"}}) {
        field->SetText(c.text);
        field->SetFocused(true);
        Press(Key::Home);
        Press(c.onwards);
        Type("1");
        Press(Key::End);
        Press(c.back);
        Type("2");
        EXPECT_EQ(field->Text(), c.expected);
    }
}

TEST_F(EditFieldTest, ANumericFieldTakesNumbersOnly) {
    field->SetNumeric(true);
    field->SetFocused(true);
    // The comma becomes a point, and the S does not turn a number that is already negative back to
    // positive.
    Type("-33,5 S");
    EXPECT_EQ(field->Text(), "-33.5");
    Global<Clipboard>().SetText("1\n2");
    Press(Key::Paste);
    EXPECT_EQ(field->Text(), "-33.512");
    for (const char* west : {"−９．１４", "–9,14", "‑9.14", "ー９．１４"}) {
        field->SetText("");
        Type(west);
        EXPECT_EQ(field->Text(), "-9.14") << west << " is not the other side of the world";
    }
    for (const char* south : {"33.8688° S", "33.8688W ", "-33.8688° S", "S 33.8688°", " W33.8688"}) {
        field->SetText("");
        Type(south);
        EXPECT_EQ(field->Text(), "-33.8688") << south;
    }
    for (const char* east : {"13,5", "13.5° N", "13.5° E", "13。5", "１３、５", "13｡5", "١٣٫٥", "۱۳٫۵", "१३.५"}) {
        field->SetText("");
        Type(east);
        EXPECT_EQ(field->Text(), "13.5") << east;
    }
    // Minutes are sixtieths and seconds 3600ths: 46 + 32/60 + 51/3600 = 46.5475. The sign must
    // survive zero degrees: 7.5/60 gives -0.125. Two angles in one text are not converted, their
    // figures are just strung together.
    const std::pair<const char*, const char*> angles[] = {{"1°15′W", "-1.25"},
                                                          {"-0° 7' 30\"", "-0.125"},
                                                          {" −1º 15´", "-1.25"},
                                                          {"46°32′51″ N", "46.5475"},
                                                          {"51°45′N 1°15′W", "-5145115"}};
    for (const auto& [angle, decimals] : angles) {
        field->SetText("");
        Type(angle);
        EXPECT_EQ(field->Text(), decimals) << angle;
    }
    field->SetText("13.5");
    Type("S");
    EXPECT_EQ(field->Text(), "13.5") << "a letter alone is a slip of the finger";
}

TEST_F(EditFieldTest, TypingReplacesANumberUntilItIsTouchedAgain) {
    field->SetNumeric(true);
    field->SetText("0");
    // The touch that brings the focus selects the whole number; the later one only places the
    // caret.
    Touch({20, 55});
    Type("-31");
    EXPECT_EQ(field->Text(), "-31");
    Touch({89, 55});
    Type(".5");
    EXPECT_EQ(field->Text(), "-31.5");
}

TEST_F(EditFieldTest, ADoubleTapSelectsTheWord) {
    // Halves the time between the two presses from 0.2 to 0.1 seconds, since Touch takes two
    // frames.
    Global<Clock>().SetFixedStep(0.05);
    const auto typeAfterTwoTaps = [&](const std::string& text, float x) {
        field->SetFocused(false);
        field->SetText(text);
        Touch({x, 55});
        Touch({x + 3, 55});
        Type("9");
        return field->Text();
    };
    EXPECT_EQ(typeAfterTwoTaps("Rio Negro", 13), "9 Negro");
    EXPECT_EQ(typeAfterTwoTaps("Rio Negro", 80), "Rio 9");
    field->SetNumeric(true);
    EXPECT_EQ(typeAfterTwoTaps("8", 12), "9") << "the first tap has selected it";
    // Sign and point belong to the number, so it is replaced as a whole.
    EXPECT_EQ(typeAfterTwoTaps("-46.5", 30), "9");
}

TEST_F(EditFieldTest, AFingerThatTremblesSelectsNothing) {
    for (float x = 10; x < 80; ++x) {
        field->SetText("12345");
        Global<Input>().PressTouch(1, {x, 55});
        Frame();
        // Three pixels to the right and one up are no drag. Had they selected anything, the "0"
        // would replace it and leave fewer than six characters.
        Global<Input>().MoveTouch(1, {x + 3, 56});
        Frame();
        Global<Input>().ReleaseTouch(1);
        Frame();
        Type("0");
        EXPECT_EQ(field->Text().size(), 6u) << field->Text();
    }
}

TEST_F(EditFieldTest, ALongTextShowsItsBeginningUntilSomebodyEditsIt) {
    const auto look = [&](const char* text) {
        field->SetText(text);
        return Draw().pixels;
    };
    struct Name {
        const char* text;
        const char* withOtherEnd;  // as wide in every font, because Hebrew stands at the right
        const char* withOtherBeginning;
    };
    // Swapping two neighbours keeps the width, so equal pixels mean that the end is out of sight.
    // The last name begins with a number but still runs from right to left, because its first
    // letter decides.
    for (const auto& [text, withOtherEnd, withOtherBeginning] :
         {Name{"Sunrise over the hills", "Sunrise over the hilsl", "uSnrise over the hills"},
          Name{"זריחה מעל ההרים 86", "זריחה מעל ההרים 68", "רזיחה מעל ההרים 86"},
          Name{"29 זריחה מעל ההרים 86", "29 זריחה מעל ההרים 68", "92 זריחה מעל ההרים 86"}}) {
        EXPECT_TRUE(look(text) == look(withOtherEnd)) << text;
        EXPECT_FALSE(look(text) == look(withOtherBeginning)) << text;
    }
}

TEST_F(EditFieldTest, ShowsAboveTheApplicationAndOnlyInItsPlace) {
    AddSprite(Root(), {0, 0, -100}, {100, 80}, {0, 0, 1, 1});
    field->SetColor({1, 1, 0, 1});
    field->SetText("MMMMMMMMMMMM");  // wider than the field
    field->SetFocused(true);
    Draw();
    EXPECT_EQ(At(39, 15), "ffff00") << "the caret stays in sight at the right end";
    // Caret is in screen coordinates: (50, 40) + (39, 15) is (89, 55), one pixel inside the right
    // edge at 90.
    EXPECT_TRUE(Global<Input>().Caret().Contains(Vector2{kWidth, kHeight} / 2 + Vector2{39, 15}))
        << "an input method looks for it";
    EXPECT_EQ(At(41, 15), "0000ff") << "nothing behind the edge";
    EXPECT_EQ(At(-41, 15), "0000ff");
    field.reset();
    Draw();
    EXPECT_EQ(At(39, 15), "0000ff");
}

}  // namespace
}  // namespace Engine
