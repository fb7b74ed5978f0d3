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
    void TearDown() override {
        field.reset();
        RenderTest::TearDown();
    }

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
    Press(Key::Right, 2);
    Global<Input>().SetShift(false);
    Press(Key::Cut);
    EXPECT_EQ(field->Text(), "345");
    Press(Key::End);
    Press(Key::Paste);
    EXPECT_EQ(field->Text(), "34512");
}

TEST_F(EditFieldTest, AFieldThatWasHiddenUnderTheFingerLeavesLaterTouchesToOthers) {
    const auto other = Add({50, 10, 10, 10});
    field->SetText("12345");
    Global<Input>().PressTouch(1, {89, 55});
    Frame();
    field->SetVisible(false);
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

TEST_F(EditFieldTest, KeysAndLettersOfALongFrameKeepTheirOrder) {
    field->SetFocused(true);
    Input& input = Global<Input>();
    input.Type("Berm");
    input.PressKey(Key::Backspace);
    input.Type("n");
    Frame();
    EXPECT_EQ(field->Text(), "Bern");
}

TEST_F(EditFieldTest, WhatIsTypedAfterTabIsMeantForTheNextField) {
    const auto next = Add({50, 10, 10, 10});
    int framesLeft = 0;  // until the application has moved the focus
    field->Returned.Add([&] { framesLeft = 2; });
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
    Global<Input>().TypeDraft("");
    Global<Input>().Type("서");
    draft("울");
    EXPECT_EQ(field->Text(), "서울");

    Touch({11, 55});
    Type("울");  // the input method sends it once more
    Type("a");
    EXPECT_EQ(field->Text(), "a서울") << "it stays when the caret goes elsewhere";
    draft("울");
    field->SetFocused(false);
    field->SetFocused(true);
    Type("b");
    EXPECT_EQ(field->Text(), "a울b서울") << "or the keyboard";

    Press(Key::SelectAll);
    draft("");
    Press(Key::Copy);
    EXPECT_EQ(Global<Clipboard>().Text(), "a울b서울") << "nothing was drafted";
}

TEST_F(EditFieldTest, HebrewGrowsToTheLeft) {
    field->SetText("אבג");
    Touch({12, 55});
    Type("ד");
    EXPECT_EQ(field->Text(), "אבגד");
    Touch({80, 55});
    Type("ה");
    EXPECT_EQ(field->Text(), "האבגד");
}

TEST_F(EditFieldTest, ANumericFieldTakesNumbersOnly) {
    field->SetNumeric(true);
    field->SetFocused(true);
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
    for (const char* south : {"33.8688° S", "33.8688W ", "-33.8688° S"}) {
        field->SetText("");
        Type(south);
        EXPECT_EQ(field->Text(), "-33.8688") << south;
    }
    for (const char* east : {"13,5", "13.5° N", "13.5° E", "13。5", "１３、５", "13｡5"}) {
        field->SetText("");
        Type(east);
        EXPECT_EQ(field->Text(), "13.5") << east;
    }
    Type("S");
    EXPECT_EQ(field->Text(), "13.5") << "a letter alone is a slip of the finger";
}

TEST_F(EditFieldTest, TypingReplacesANumberUntilItIsTouchedAgain) {
    field->SetNumeric(true);
    field->SetText("0");
    Touch({20, 55});
    Type("-31");
    EXPECT_EQ(field->Text(), "-31");
    Touch({89, 55});
    Type(".5");
    EXPECT_EQ(field->Text(), "-31.5");
}

TEST_F(EditFieldTest, ShowsAboveTheApplicationAndOnlyInItsPlace) {
    AddSprite(Root(), {0, 0, -100}, {100, 80}, {0, 0, 1, 1});
    field->SetColor({1, 1, 0, 1});
    field->SetText("MMMMMMMMMMMM");  // wider than the field
    field->SetFocused(true);
    Draw();
    EXPECT_EQ(At(39, 15), "ffff00") << "the caret stays in sight at the right end";
    EXPECT_EQ(At(41, 15), "0000ff") << "nothing behind the edge";
    EXPECT_EQ(At(-41, 15), "0000ff");
    field.reset();
    Draw();
    EXPECT_EQ(At(39, 15), "0000ff");
}

}  // namespace
}  // namespace Engine
