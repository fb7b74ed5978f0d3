/*
 * Checks how LineEditor erases, steps, replaces a selection and keeps to its maximum length. Most
 * tests start from With, which sets a text and a selection.
 */
#include "engine/text/LineEditor.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

// The first MoveTo drops any selection, the second stretches one from there. Equal places give a
// bare caret.
LineEditor With(const std::u32string& text, std::size_t anchor, std::size_t caret) {
    LineEditor editor;
    editor.SetText(text);
    editor.MoveTo(anchor, false);
    editor.MoveTo(caret, true);
    return editor;
}

TEST(LineEditor, RemovesWhatIsSelectedOrTheCharacterBeforeTheCaret) {
    LineEditor editor = With(U"abcd", 3, 3);
    EXPECT_TRUE(editor.EraseBackward());
    EXPECT_EQ(editor.Text(), U"abd");
    EXPECT_EQ(editor.Caret(), 2u);

    // The caret stands in front of the anchor here; "bc" goes all the same.
    editor = With(U"abcd", 3, 1);
    EXPECT_TRUE(editor.EraseBackward());
    EXPECT_EQ(editor.Text(), U"ad");
    EXPECT_EQ(editor.Caret(), 1u);

    editor = With(U"abcd", 0, 0);
    EXPECT_FALSE(editor.EraseBackward());
    EXPECT_TRUE(editor.EraseForward());
    EXPECT_EQ(editor.Text(), U"bcd");
}

TEST(LineEditor, ACharacterIsWhatAPersonSees) {
    // These take up to three code points, yet one step or one erasure must pass over the whole of
    // each.
    for (const std::u32string character : {U"é", U"e\u0301", U"🌙", U"👩\u200D🚀", U"🇨🇭"}) {
        LineEditor editor;
        editor.SetText(U"a" + character);
        editor.StepBackward(false);
        EXPECT_EQ(editor.Caret(), 1u);
        editor.StepForward(false);
        EXPECT_TRUE(editor.EraseBackward());
        EXPECT_EQ(editor.Text(), U"a");
    }
}

TEST(LineEditor, TypedTextReplacesTheSelection) {
    LineEditor editor = With(U"46.54", 2, 5);
    EXPECT_TRUE(editor.Insert(U".9"));
    EXPECT_EQ(editor.Text(), U"46.9");
    editor.SelectAll();
    EXPECT_EQ(editor.Selected(), U"46.9");
    // With a selection, a step goes to its beginning rather than from 4 to 3.
    editor.StepBackward(false);
    EXPECT_EQ(editor.Caret(), 0u);
    EXPECT_FALSE(editor.HasSelection());
}

TEST(LineEditor, RefusesWhatIsTooLong) {
    LineEditor editor;
    editor.maxLength = 5;
    EXPECT_TRUE(editor.SetText(U"12345"));
    EXPECT_FALSE(editor.SetText(U"123456"));
    EXPECT_FALSE(editor.Insert(U"6"));
    // The limit counts what remains: five characters go and one comes.
    editor.SelectAll();
    EXPECT_TRUE(editor.Insert(U"7"));
    EXPECT_EQ(editor.Text(), U"7");
}

}  // namespace
}  // namespace Engine
