/*
 * Types into a text field, moves its caret and selects, comparing the text after each step. Width
 * counts columns, 2 for a full-width character and 1 for a half-width one, while caret positions
 * count characters. A new field has its caret at the end.
 */
#include "engine/dialogs/text_field.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(TextField, HoldsNoMoreThanItsWidth) {
    TextField name("ほがらか京\b", 14);
    EXPECT_EQ(name.Text(), "ほがらか京") << "the end mark of saved names goes";
    // Tab and newline are dropped. From 10 columns, ﾒ makes 11 and 都 13; 市 would make 15, and
    // typing ends there, though the X after it would still fit.
    name.Insert("ﾒ\t都\n市X");
    EXPECT_EQ(name.Text(), "ほがらか京ﾒ都") << "1 and 2; the next would be one too many";
    name.Insert("X");
    EXPECT_EQ(name.Text(), "ほがらか京ﾒ都X");
    name.Insert("Y");
    EXPECT_EQ(name.Text(), "ほがらか京ﾒ都X");
    name.SelectAll();
    name.Insert("新しい都");
    EXPECT_EQ(name.Text(), "新しい都") << "the selection makes room";
    EXPECT_EQ(TextField("とても長い名前", 4).Text(), "とても長い名前") << "what is there already stays";
}

TEST(TextField, EditsAtTheCaret) {
    TextField field("都の名前");
    field.MoveBy(-2);
    field.Insert("X");
    EXPECT_EQ(field.Text(), "都のX名前");
    field.DeleteForward();
    field.DeleteBackward();
    EXPECT_EQ(field.Text(), "都の前");
    EXPECT_EQ(field.TextBefore(field.Caret()), "都の");
    field.MoveTo(0);
    field.DeleteBackward();
    field.MoveBy(-1);
    EXPECT_EQ(field.Text(), "都の前");
    // Positions beyond the text stop at its end.
    field.MoveTo(99);
    field.DeleteForward();
    EXPECT_EQ(field.Text(), "都の前");
}

TEST(TextField, SelectsByMoving) {
    TextField field("abcde");
    field.MoveTo(1);
    field.MoveBy(1, true);
    field.MoveBy(1, true);
    EXPECT_EQ(field.SelectedText(), "bc");
    // Without selecting, a move only drops the selection and goes to its left edge, 1, not one
    // back from the caret at 3.
    field.MoveBy(-1);
    EXPECT_EQ(field.Caret(), 1u) << "to the side of the selection";
    EXPECT_EQ(field.SelectedText(), "");
    field.MoveTo(4);
    field.MoveTo(2, true);
    EXPECT_EQ(field.SelectedText(), "cd");
    field.Insert("\n");
    EXPECT_EQ(field.Text(), "abcde") << "nothing that can be typed replaces nothing";
    field.DeleteBackward();
    EXPECT_EQ(field.Text(), "abe");
}

}  // namespace
}  // namespace engine
