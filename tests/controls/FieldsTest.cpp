/*
 * Checks text and number fields from the outside: the tests put fields into a recording window,
 * send simulated keys, clicks and composed text, and compare the text, the focus and the messages
 * that result. Most tests clear the recorded messages with Take just before the step they examine,
 * so the order of these calls is part of the check. Tests about closing and interruptions post
 * their steps to the queue, where each step checks what the previous one has caused. CNumberFormat
 * is tested directly, without a window.
 */
#include "TestControls.h"

#include "app/CDocument.h"
#include "app/CKeyboard.h"
#include "app/CKeyboardMessage.h"
#include "controls/alerts/CSystemAlert.h"
#include "controls/buttons/CPushButton.h"
#include "controls/fields/CEditNumber.h"
#include "controls/fields/TextFocus.h"
#include "controls/popups/CComboBox.h"
#include "layout/CJorvane.h"
#include "platform/controls/NSControl.h"
#include "platform/desktop/NSWindow.h"
#include "views/panes/CCasePane.h"
#include "views/panes/CScrollPane.h"
#include "views/panes/CSwitchPane.h"
#include "views/windows/CDialog.h"
#include "views/windows/CFloater.h"

#include <gmock/gmock.h>

#include <cmath>

namespace Teskar {
namespace {

using namespace test;
using platform::NSCommandKeyMask;
using platform::NSShiftKeyMask;
using testing::ElementsAre;
using testing::IsEmpty;

const CObjID kName("test/name");
const CObjID kNote("test/note");
const CObjID kAmount("test/amount");
const CObjID kGoButton("test/go");
const CObjID kStopButton("test/stop");

// Return and Enter are different keys: in a field with several lines, Return starts a new line
// while Enter enters the text.
enum Key : uint16_t {
    kA = 0,
    kX = 7,
    kC = 8,
    kV = 9,
    kReturn = 36,
    kTab = 48,
    kEscape = 53,
    kBackspace = 51,
    kEnter = 76,
    kDown = 125,
    kUp = 126,
    kF2 = 120,
    kF4 = 118,
    kForwardDelete = 117,
};

// Rows are 30 pixels apart and fields 24 high, so row 1 reaches from 40 to 64. A maximum of 0
// doesn't limit the text. The field belongs to its parent's children, and no test deletes it.
CEditString& AddText(CView& parent, int32_t row, CObjID id, uint32_t editOptions = 0, int32_t maximum = 0)
{
    return *new CEditString(parent, { 10, 10 + row * 30, 150, 34 + row * 30 }, {}, {}, {}, id, editOptions,
        parent.ControlFont(), ETextAlign::Left, maximum);
}

// The last two arguments are the steps of the arrow keys: 1, or 10 with Shift. Each number field
// gets the ID kAmount, so a test that compares messages should have only one of them.
CEditNumber& AddNumber(CView& parent, int32_t row, CNumberFormat format, CNumber value, CNumber minimum,
    CNumber maximum, uint32_t editOptions = 0)
{
    return *new CEditNumber(parent, { 10, 10 + row * 30, 150, 34 + row * 30 }, {}, {}, {}, kAmount,
        editOptions, parent.ControlFont(), ETextAlign::Left, 0, format, value, minimum, maximum, 1, 10);
}

// A button is either the one that Return presses or, with isOK false, the one that Escape presses;
// never both.
void AddDefaultPush(CView& parent, int32_t left, CObjID id, bool isOK)
{
    new CPushButton(
        parent, { left, 200, left + 90, 224 }, {}, {}, id, parent.PushButtonFont(), "Push", isOK, !isOK);
}

// Serves the program right after the key, so that a test can check the effect in its next line.
// Steps inside Post call the platform functions directly instead, as the queue is already running
// there.
void Press(uint16_t key, uint32_t modifiers = 0)
{
    platform::test::PressKey(key, modifiers);
    Serve();
}

void Type(std::u16string_view text)
{
    platform::test::Type(text);
    Serve();
}

// The zeros suit text fields, whose messages carry no numbers. Number fields need all three
// values.
Heard FieldValue(CObjID id, int32_t action, double current = 0, double old = 0, double first = 0)
{
    return { id, action, current, old, first };
}

} // namespace

TEST(CNumberFormat, FormatsValidatesAndStepsNumbers)
{
    constexpr uint32_t fixed = kNumber_Decimal | kNumber_FixedDecimal;
    // Without kNumber_Decimal the number is rounded to an integer whatever the digits say, so 12.7
    // becomes 13. Padding counts the minus sign: -7 in 3 places is -07. The sign is chosen after
    // rounding, so 0.001 with two digits gets no plus and -1e-16 no minus.
    const struct {
        CNumberFormat format;
        double number;
        const char* text;
    } texts[] = {
        { { 0, 2 }, 12.7, "13" },
        { { kNumber_Decimal, 2 }, 0.4567, "0.46" },
        { { fixed, 2 }, 3, "3.00" },
        { { kNumber_PadInteger, 3 }, 7, "007" },
        { { kNumber_PadInteger, 3 }, -7, "-07" },
        { { kNumber_ShowPlus, 0 }, 5, "+5" },
        { { kNumber_ShowPlus, 0 }, 0, "0" },
        { { kNumber_Decimal | kNumber_ShowPlus, 2 }, 0.001, "0" },
        { { kNumber_Decimal | kNumber_ShowPlus, 2 }, -1e-16, "0" },
    };
    for (const auto& c : texts)
        EXPECT_EQ(c.format.ToText(c.number).View(), c.text);

    // A number counts as inside if it is after rounding to the digits: 99.504 becomes 99.50 and
    // passes, 99.52 doesn't. With 10 digits, the limits of int32_t scaled by 10^10 are about
    // 2.1e19, more than 64 bits with a sign can hold. Limits in reverse order mean the same range.
    const struct {
        int32_t digits;
        double number;
        double minimum;
        double maximum;
        bool isIn;
    } ranges[] = {
        { 2, 99.504, 0, 99.5, true },
        { 2, 99.52, 0, 99.5, false },
        { 10, 5, INT32_MIN, INT32_MAX, true },
        { 0, 5, 10, 0, true },
        { 0, 11, 10, 0, false },
    };
    for (const auto& c : ranges)
        EXPECT_EQ(
            CNumberFormat({ kNumber_Decimal, c.digits }).IsInRange(c.number, c.minimum, c.maximum), c.isIn)
            << c.number;

    // Without wrapping, 355 + 10 stops at 360. With it, 365 becomes 5 and -5 becomes 355. A step
    // of -1e-20 is lost when 360 is added to it, so careless wrapping would give 360 instead of 0.
    const struct {
        uint32_t options;
        double from;
        double step;
        double to;
    } steps[] = {
        { 0, 355, 10, 360 },
        { 0, 5, -10, 0 },
        { kNumber_WrapAround, 355, 10, 5 },
        { kNumber_WrapAround, 5, -10, 355 },
        { kNumber_WrapAround, 0, -1e-20, 0 },
        { kNumber_WrapAround, 0, -1e300, 0 },
    };
    for (const auto& c : steps) {
        const double to = CNumberFormat({ c.options, 0 }).Step(c.from, c.step, 0, 360).Float();
        // Beyond the precision of a double, any number within the limits is acceptable.
        EXPECT_TRUE(to == c.to || (c.step < -1e100 && to >= 0 && to <= 360)) << c.from << " to " << to;
    }
}

TEST(CEditString, ReportsTypingAndEntering)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CEditString& name = AddText(window, 0, kName, 0, 3);
    CEditString& note = AddText(window, 1, kNote, kEdit_MultiLine);
    // A field without an ID sends no messages, which is why its typing doesn't appear in the lists
    // below.
    CEditString& secret = AddText(window, 2, CObjID(), kEdit_Password);
    AddDefaultPush(window, 10, kGoButton, true);
    AddDefaultPush(window, 120, kStopButton, false);
    Serve();
    EXPECT_FALSE(TextInputHasFocus());

    Click(name);
    EXPECT_TRUE(TextInputHasFocus());
    Type(u"abcd");
    EXPECT_EQ(name.GetString().View(), "abc") << "no more than three characters";
    // Four keys were typed but only three edits are reported: the refused character doesn't count
    // as a change.
    EXPECT_THAT(window.Take(),
        ElementsAre(FieldValue(kName, kValue_EditBegin), FieldValue(kName, kValue_Edited),
            FieldValue(kName, kValue_Edited), FieldValue(kName, kValue_Edited)));
    // Return enters the text and then sends the ID of the field by itself, as a button would. Tab
    // only enters the text, and does so again even though nothing has changed since Return.
    Press(kReturn);
    EXPECT_THAT(window.Take(), ElementsAre(FieldValue(kName, kValue_Entered), Heard{ kName }));
    Press(kTab);
    EXPECT_THAT(
        window.Take(), ElementsAre(FieldValue(kName, kValue_Entered), FieldValue(kNote, kValue_EditBegin)));
    // The text has the form of a translatable string with a key and a default. If it were taken as
    // one, converting another string with the key x below would give "y" instead of its own
    // default "other".
    Type(u"$$$/x=y");
    Press(kReturn);
    Type(u"z");
    EXPECT_EQ(note.GetString().View(), "$$$/x=y\nz");
    window.Take();
    Press(kEnter);
    EXPECT_THAT(window.Take(), ElementsAre(FieldValue(kNote, kValue_Entered), Heard{ kNote }));
    Click(secret);
    EXPECT_THAT(window.Take(), ElementsAre(FieldValue(kNote, kValue_Entered)));
    EXPECT_EQ(CString("$$$/x=other").ConvertZString(), CString("other"))
        << "typed text doesn't define a translation";

    Type(u"$$$/k=v");
    Press(kA, NSCommandKeyMask);
    Press(kC, NSCommandKeyMask);
    Press(kX, NSCommandKeyMask);
    // Return reaches the default button here because this field has no ID of its own to send. The
    // fields above have one and kept the key to themselves.
    Press(kReturn);
    Press(kEscape);
    EXPECT_THAT(window.Take(), ElementsAre(Heard{ kGoButton }, Heard{ kStopButton }))
        << "the keys did nothing else";
    Click(name);
    // Cutting must have no effect in a password field, so the whole text is still there.
    EXPECT_EQ(secret.GetString().View(), "$$$/k=v");
    Press(kA, NSCommandKeyMask);
    Press(kF2);
    EXPECT_EQ(name.GetString().View(), "");
    Press(kV, NSCommandKeyMask);
    Press(kF4);
    EXPECT_EQ(name.GetString().View(), "abcabc") << "the password never reached the clipboard";
}

TEST(CEditString, ValidatesComposedTextLikeTypedText)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CEditNumber& amount = AddNumber(window, 0, { kNumber_Decimal, 2 }, 30.4567, -99, 99);
    CEditString& name = AddText(window, 1, kName, 0, 3);
    Serve();
    // The first argument of Compose is the provisional text, the second the final one. The loop
    // covers input with and without a visible provisional stage.
    for (const std::u16string_view sign : { u"", u"´" }) {
        Click(amount);
        Press(kA, NSCommandKeyMask);
        window.Take();
        // Everything is selected, so accepting the letter would wipe out the number. A refused
        // composition has to leave the text, the more precise value behind it and the message list
        // as they were.
        platform::test::Compose(sign, u"é");
        EXPECT_EQ(amount.GetString().View(), "30.46");
        EXPECT_EQ(amount.GetValue(), 30.4567);
        EXPECT_THAT(window.Take(), IsEmpty());
        Press(kTab);
        platform::test::Compose(sign, u"éà");
        EXPECT_EQ(name.GetString().View(), "éà");
        // Two more characters would make four. The composition is refused as a whole and not cut
        // to "éàé".
        platform::test::Compose(sign, u"éà");
        EXPECT_EQ(name.GetString().View(), "éà") << "no more than three characters";
    }
    Click(amount);
    Press(kA, NSCommandKeyMask);
    // The provisional character is no digit, but only the final one counts. A full-width 2 and an
    // Arabic 4 are read by their numeric value, which gives 24.
    platform::test::Compose(u"に", u"２");
    Type(u"٤");
    EXPECT_EQ(amount.GetValue(), 24);
}

TEST(CEditString, HandlesEditingKeys)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CEditNumber& amount = AddNumber(window, 0, {}, 0, 0, 9999);
    CEditString& name = AddText(window, 1, kName, 0, 3);
    Serve();
    // The cast gives both pointers the same type, which the braced list needs.
    for (const CEditString* field : { static_cast<CEditString*>(&amount), &name }) {
        Click(*field);
        Press(kA, NSCommandKeyMask);
        Type(u"123");
        // The text goes from "123" to "23", then to "243" with the 4 typed after the 2, and to
        // "24" when the 3 is deleted. It never exceeds the three characters that the second field
        // allows.
        Press(kCode_Home);
        Press(kForwardDelete);
        Press(kCode_Right);
        Type(u"4");
        Press(kCode_End);
        Press(kCode_Left);
        Press(kForwardDelete);
        EXPECT_EQ(field->GetString().View(), "24");
        // The first key goes back to the start of the word, the second extends the selection over
        // it, and the third deletes the selection.
        Press(kCode_Left, NSCommandKeyMask);
        Press(kCode_Right, NSCommandKeyMask | NSShiftKeyMask);
        Press(kBackspace, NSCommandKeyMask);
        EXPECT_EQ(field->GetString().View(), "") << "it was selected as a word";
    }
}

TEST(CEditString, MovesAndDeletesByWordsFromItsSelection)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CEditString& name = AddText(window, 0, kName);
    Click(name);
    // The typed "!" shows where the caret ended up. Positions 4 to 7 are "two". Moving right
    // starts at the end of the selection and stops before "three"; with everything selected it
    // stays at the end. Deleting removes just the selection and not another word next to it, so
    // both spaces remain around the "!".
    const struct {
        const char* what;
        int32_t first;
        int32_t last;
        uint16_t key;
        uint32_t modifiers;
        const char* text;
    } cases[] = {
        { "right", 4, 7, kCode_Right, NSCommandKeyMask, "one two !three" },
        { "right from everything", 0, 13, kCode_Right, NSCommandKeyMask, "one two three!" },
        { "back", 4, 7, kBackspace, NSCommandKeyMask, "one ! three" },
        { "back with Shift", 4, 7, kBackspace, NSCommandKeyMask | NSShiftKeyMask, "one ! three" },
        { "delete", 4, 7, kForwardDelete, NSCommandKeyMask, "one ! three" },
    };
    for (const auto& c : cases) {
        name.SetString("one two three");
        name.SetSelection(c.first, c.last);
        Press(c.key, c.modifiers);
        Type(u"!");
        EXPECT_EQ(name.GetString().View(), c.text) << c.what;
    }
}

TEST(CEditString, LeavesCommandKeysToWhoeverUsesThem)
{
    struct Album : RecordingWindow {
        using RecordingWindow::RecordingWindow;
        bool HandleKeyboard(const CKeyboardMessage& key) override
        {
            // Only a match is counted and consumed. Other keys go on to the base class, without
            // which the window would lose its usual keys.
            const bool isBack = key.MatchesKeyCommand(kKey_Left, CKeyboardMod::kCommand, true);
            pagesBack += isBack;
            return isBack || RecordingWindow::HandleKeyboard(key);
        }
        int pagesBack = 0;
    };
    ControlsProcess process;
    Album album(&process);
    CEditString& name = AddText(album, 0, kName);
    Click(name);
    Type(u"one");
    // The window has to get the key before the field does. If the field had used it as well, the
    // caret would be before "one" and the next character would give "!one".
    Press(kCode_Left, NSCommandKeyMask);
    EXPECT_EQ(album.pagesBack, 1);
    Type(u"!");
    EXPECT_EQ(name.GetString().View(), "one!");
}

TEST(CEditString, CanBeTypedIntoAfterAClickOnItsFrame)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CEditString& name = AddText(window, 0, kName);
    Serve();
    Click(name);
    Type(u"a");
    // The corner lies on the frame and not in the text. The caret has to stay behind the "a", and
    // the field has to keep accepting keys.
    Click(name, 0, 0);
    Type(u"b");
    EXPECT_EQ(name.GetString().View(), "ab");
}

TEST(CEditString, DoubleClickSelectsAWordOrAWholeNumber)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CEditNumber& amount = AddNumber(window, 0, { kNumber_Decimal, 2 }, 1.5, 0, 99);
    CEditString& name = AddText(window, 1, kName);
    // The edit field of a combo box is a child that it creates itself, so the cases below look it
    // up by its ID.
    auto& time
        = *new CComboBox(window, { 10, 70, 150, 94 }, {}, {}, kNote, kCombo_Editable, window.ControlFont());
    name.SetString("one two");
    time.SetString("1/60");
    Serve();
    // Typing "8" replaces whatever the double click has selected. In fields for numbers and times
    // that is everything, including the point of "1.5" and the slash of "1/60"; in plain text it
    // is one word.
    const struct {
        CEditString& field;
        /// How far the mouse moves before it is released the second time
        double slip;
        const char* text;
    } cases[] = {
        { amount, 60, "8" },
        { *time.FindChild<CEditString>(kComboBox_Edit), 60, "8" },
        { name, 0, "one 8" },
    };
    for (const auto& c : cases) {
        const platform::NSPoint place = PlaceIn(c.field);
        platform::test::Click(place);
        // This press follows a complete click at the same place, which makes it the second half of
        // a double click. Moving 60 pixels to the left before the release must not reduce the
        // selection.
        platform::test::PressMouse(place);
        platform::test::MoveMouse({ place.x - c.slip, place.y });
        platform::test::ReleaseMouse({ place.x - c.slip, place.y });
        Type(u"8");
        EXPECT_EQ(c.field.GetString().View(), c.text);
    }
}

TEST(CEditString, UndoesOnlyTextThatIsNotEnteredYet)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CEditNumber& amount = AddNumber(window, 0, {}, 5, 0, 999);
    CEditString& name = AddText(window, 1, kName);
    CEditString& note = AddText(window, 2, kNote, kEdit_MultiLine);
    name.SetString("5");
    note.SetString("5");
    Serve();
    // All three fields start with "5", so the same steps can be applied to a number, a line and
    // several lines.
    for (CEditString* field : { static_cast<CEditString*>(&amount), &name, &note }) {
        Click(*field);
        field->SelectAll();
        Type(u"12");
        // One undo takes back both typed characters and the replacement of the old text.
        field->DoUndo();
        EXPECT_EQ(field->GetString().View(), "5");
        Type(u"12");
        Press(kEnter);
        // Entering makes "12" the new starting point, so there is nothing to go back to until the
        // next key. Leaving with Tab enters the text, too, and returning doesn't bring the old
        // state back.
        EXPECT_FALSE(field->CanUndo());
        Type(u"3");
        EXPECT_TRUE(field->CanUndo());
        Press(kTab);
        Click(*field);
        EXPECT_FALSE(field->CanUndo());
    }
}

TEST(CEditString, ContinuesWithALongTextWhereTheUserLeftIt)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CEditString& name = AddText(window, 0, kName);
    CEditString& letter = AddText(window, 1, kNote, kEdit_MultiLine | kEdit_CanScroll);
    letter.SetEnclosureView({ 10, 40, 150, 200 });
    // A hundred empty lines are far more than the 160 pixels of the field can show, so it has
    // something to scroll.
    letter.SetString(("Dear Anna," + std::string(100, '\n')).c_str());
    Click(letter);
    // Positions 5 to 9 are "Anna". The selection is made before scrolling, so it is out of sight
    // when the user leaves.
    letter.SetSelection(5, 9);
    const std::vector<uint32_t> beginning = PixelsOf(letter);
    platform::test::Scroll(PlaceIn(letter), -100);
    Serve();
    const std::vector<uint32_t> end = PixelsOf(letter);
    // If scrolling had no visible effect, the comparisons below would pass without proving
    // anything.
    ASSERT_FALSE(end == beginning);
    const struct {
        const char* what;
        std::function<void()> leave;
    } cases[] = {
        { "to another field", [&] { Click(name); } },
        { "to another window", [&] { RecordingWindow(&process).Close(); } },
        { "to another program", [&] { window.Deactivate(); } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        c.leave();
        window.Activate();
        // Returning must neither select the whole text nor scroll to the selection: the picture
        // and the positions 5 and 9 have to be the same after each way of leaving.
        letter.BecomeBullseyeWithSelect();
        Serve();
        EXPECT_TRUE(PixelsOf(letter) == end) << "scrolled";
        int32_t first = 0;
        int32_t last = 0;
        letter.GetSelection(first, last);
        EXPECT_EQ(first, 5);
        EXPECT_EQ(last, 9);
    }
    // Typing replaces "Anna", which shows that the native text still has the selection that
    // GetSelection reports.
    Type(u"Bob");
    EXPECT_TRUE(letter.GetString().View().starts_with("Dear Bob,"));
}

TEST(CEditString, GrowsWithItsTextByDefault)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    auto* field = dynamic_cast<CEditString*>(
        MakeKivPane("CEditString(text_auto_grow: 1, width: 20, height: 24);", window, nullptr));
    ASSERT_TRUE(field);
    field->SetString("wider");
    // The size is brought up to date explicitly before it is measured, because SetString alone
    // isn't relied on for that.
    field->SyncAutoGrow();
    const int32_t width = field->GetView().Width();
    EXPECT_GT(width, 20);
    field->SetString("wider than any field becomes by itself");
    field->SyncAutoGrow();
    EXPECT_GT(field->GetView().Width(), width);
    // Growth has a limit: the longer text makes the field wider again, but it stays below 150
    // pixels.
    EXPECT_LT(field->GetView().Width(), 150);
}

TEST(CEditString, GrowsToFitItsLines)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    for (const uint32_t frame : { uint32_t(kEdit_NoOptions), uint32_t(kEdit_NoFrame) }) {
        // The field is anchored at its top right corner, so it has to grow to the left while its
        // right edge stays at 150.
        auto& note = *new CEditString(window, { 100, 10, 150, 30 }, CEditString::DefaultWhiteSpace(), {}, {},
            kNote, kEdit_AutoGrow | kEdit_MultiLine | frame, window.ControlFont(), ETextAlign::Left, 0,
            { .anchor = EPos::TopRight });
        Serve();
        Click(note);
        const CPointL empty = note.GetView().Size();
        const CRectL around = CEditString::DefaultFrameSize();
        // An empty field shrinks to 5 pixels plus the frame, if it has one. The 50 pixels it was
        // created with don't act as a minimum.
        EXPECT_EQ(empty.x, 3 + 2 + (frame == kEdit_NoFrame ? 0 : around.left + around.right));
        // Returns the size after the line and a Return, which means that the empty line after it
        // is already included.
        const auto type = [&](std::u16string_view line) {
            Type(line);
            Press(kReturn);
            return note.GetView().Size();
        };
        Type(u"M");
        const int32_t one = note.GetView().Height();
        Type(u"ing");
        EXPECT_EQ(note.GetView().Height(), one) << "a longer line isn't higher";
        // Return alone turns "Ming" into two lines. The next call makes three, and a fourth line
        // must not change the size any more. As "i" is narrower than "Ming", the width stays the
        // same as well.
        const CPointL two = type(u"");
        EXPECT_GT(two.x, empty.x);
        const CPointL three = type(u"i");
        EXPECT_GT(three.y, two.y);
        EXPECT_EQ(type(u"i"), three) << "no more than three lines";
        EXPECT_EQ(note.GetEnclosureView().right, 150);
        // The next round puts another field at the same place, where this one would be in the way.
        note.Hide();
    }
}

TEST(CEditString, HandlesKeysAccordingToItsOptions)
{
    // The clipboard first gets "old" from the other field and then "x" from this one, except from
    // a password, where "old" remains. The "a" replaces the selected text, Return and Tab may add
    // a character, and pasting adds the clipboard. This gives "ax", or "aold" for the password, or
    // "a\n\tx" where both keys are typed. A field that is only to be read keeps its "x".
    const struct {
        const char* what;
        uint32_t options;
        /// After selecting and copying everything, typing a letter, Return and Tab, and pasting
        const char* text;
        bool returnEnters;
        bool tabLeaves;
    } cases[] = {
        { "a line", 0, "ax", true, true },
        { "only to read", kEdit_ReadOnly, "x", true, true },
        { "a secret", kEdit_Password, "aold", true, true },
        { "several lines", kEdit_MultiLine, "a\nx", false, true },
        { "lines that Return enters", kEdit_MultiLine | kEdit_ReturnIsEnter, "ax", true, true },
        { "a page that scrolls", kEdit_MultiLine | kEdit_CanScroll, "a\n\tx", false, false },
    };
    ControlsProcess process;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        RecordingWindow window(&process);
        CEditString& other = AddText(window, 0, CObjID());
        CEditString& field = AddText(window, 1, kName, c.options);
        AddDefaultPush(window, 10, kGoButton, true);
        AddDefaultPush(window, 120, kStopButton, false);
        other.SetString("old");
        field.SetString("x");
        Serve();
        const auto copyAll = [](const CPane& from) {
            Click(from);
            Press(kA, NSCommandKeyMask);
            Press(kC, NSCommandKeyMask);
        };
        copyAll(other);
        copyAll(field);
        Type(u"a");
        window.Take();
        Press(kReturn);
        // Entering sends kValue_Entered first and the ID by itself last, so looking at the last
        // message is enough to tell it from a new line.
        EXPECT_EQ(window.Take().back() == Heard{ kName }, c.returnEnters);
        Press(kTab);
        EXPECT_EQ(other.IsBullseye(), c.tabLeaves);
        // After a Tab that has left the field, this returns to it. If the Tab was typed as text,
        // this leaves the field for the other one, so the expectation is reversed.
        Press(kTab, NSShiftKeyMask);
        EXPECT_EQ(other.IsBullseye(), !c.tabLeaves) << "it always leaves the field";
        // Brings the focus back to the field, so that both kinds of cases go on from the same
        // state.
        if (!c.tabLeaves)
            Press(kTab);
        // The position is beyond the end of the text and is limited to it, which puts the caret
        // behind the last character.
        field.SetSelection(99, 99);
        Press(kV, NSCommandKeyMask);
        EXPECT_EQ(field.GetString().View(), c.text);
        window.Take();
        Press(kEscape);
        EXPECT_THAT(window.Take(), ElementsAre(Heard{ kStopButton }));
    }
}

TEST(CEditString, KeepsTheFocusWhileItsTextIsInvalid)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CEditString& name = AddText(window, 0, kName);
    CEditString& note = AddText(window, 1, kNote);
    AddDefaultPush(window, 10, kGoButton, true);
    AddDefaultPush(window, 120, kStopButton, false);
    Serve();
    int32_t questions = 0;
    // The lambda has no captures; the counter reaches it through the data pointer. Counting shows
    // how often the field asks, not only what it does with the answer.
    name.SetValidateCallback(
        [](CEditString& field, void* data, bool) {
            ++*static_cast<int32_t*>(data);
            return field.GetString() == CString("good");
        },
        &questions);
    Click(name);
    Type(u"bad");
    window.Take();
    Press(kTab);
    EXPECT_TRUE(name.IsBullseye());
    EXPECT_TRUE(name.IsEditable());
    // There is no kValue_Entered, because the invalid text was refused before it could be
    // reported.
    EXPECT_THAT(window.Take(), ElementsAre(FieldValue(kName, kValue_EditBegin))) << "editing starts again";
    Click(note);
    EXPECT_TRUE(name.IsBullseye());
    Press(kReturn);
    EXPECT_THAT(window.Take(), IsEmpty());
    // Tab, the click and Return have each asked exactly once. Escape must not ask at all, so the
    // count is the same after it and becomes 4 only when the valid text is entered.
    EXPECT_EQ(questions, 3);
    Press(kEscape);
    EXPECT_THAT(window.Take(), ElementsAre(Heard{ kStopButton })) << "the dialog can still be cancelled";
    EXPECT_EQ(questions, 3);
    Press(kA, NSCommandKeyMask);
    Type(u"good");
    window.Take();
    Click(note);
    EXPECT_TRUE(note.IsBullseye());
    EXPECT_THAT(
        window.Take(), ElementsAre(FieldValue(kName, kValue_Entered), FieldValue(kNote, kValue_EditBegin)));
    EXPECT_EQ(questions, 4);
    Click(name);
    Type(u"bad");
    // The text is invalid again at this point. Cancelling throws it away, so it must not keep the
    // window open.
    window.SetModal(true);
    window.Cancel();
    bool closing = false;
    EXPECT_FALSE(window.StillOpen(closing)) << "the window can be cancelled, too";
}

TEST(CEditString, IsEnteredBeforeItsDocumentDecidesToClose)
{
    struct Letter : CDocument {
        using CDocument::CDocument;
        CWindow* GetDocumentWindow() const override { return window; }
        // Records what the window has heard since the close was requested, and agrees only the
        // second time. The first refusal lets the test check that the user can go on typing.
        bool ConfirmClose() override
        {
            heard.push_back(window->Take());
            return heard.size() > 1;
        }
        RecordingWindow* window = nullptr;
        std::vector<std::vector<Heard>> heard;
    };
    ControlsProcess process;
    Letter letter(&process, kID_NULL, false);
    letter.Open();
    RecordingWindow window(&letter);
    // The window needs the document as its owner, so the document can learn about the window only
    // afterwards. This has to happen before anything asks it to close.
    letter.window = &window;
    CEditString& name = AddText(window, 0, kName);
    name.SetValidateCallback(
        [](CEditString& field, void*, bool) { return field.GetString() != CString("bad"); }, nullptr);
    Serve();
    Click(name);
    Type(u"bad");
    // Messages from typing are dropped first, so that ConfirmClose finds only those which closing
    // itself has caused.
    const auto tryToClose = [&] {
        window.Take();
        letter.SetClosing(true);
    };
    Post(tryToClose);
    Post([&] {
        EXPECT_THAT(letter.heard, IsEmpty()) << "the text is invalid";
        // The caret is still behind "bad", which becomes "badge" and thereby valid.
        platform::test::Type(u"ge");
    });
    Post([&] {
        // Now the text is valid, but reporting it fails. The document must not be asked in this
        // case either, since it would decide without the user's last input.
        window.react = [] { throw CError("report", "disk full", false, true); };
        tryToClose();
    });
    Post([&] {
        EXPECT_THAT(letter.heard, IsEmpty()) << "the text got lost";
        EXPECT_THAT(Alerts(), ElementsAre("report"));
        window.react = nullptr;
        // Selects the "bad" of "badge". The close that follows is refused by the document, and the
        // selection has to survive that: typing "ca" then gives "cage".
        name.SetSelection(0, 3);
        tryToClose();
    });
    Post([&] {
        EXPECT_EQ(letter.heard.size(), 1U);
        platform::test::Type(u"ca");
    });
    Post([&] {
        EXPECT_EQ(name.GetString().View(), "cage") << "typing goes on where it was";
        tryToClose();
    });
    letter.Run();
    // ConfirmClose was called twice, and both times the entry had already arrived and was the only
    // message.
    EXPECT_THAT(letter.heard, testing::Each(ElementsAre(FieldValue(kName, kValue_Entered))));
    EXPECT_EQ(letter.heard.size(), 2U);
}

TEST(CEditString, IsEnteredBeforeAnyoneItMayConcernDecidesToClose)
{
    struct Letter : CDocument {
        using CDocument::CDocument;
        bool ConfirmClose() override
        {
            heard.push_back(palette->Take());
            return true;
        }
        RecordingWindow* palette = nullptr;
        std::vector<std::vector<Heard>> heard;
    };
    const Heard entry = FieldValue(kName, kValue_Entered);
    // The values are indices into the owners array below, so both have to keep the same order.
    enum EOwner { kProgram, kAnother, kPart };
    const struct {
        const char* what;
        EOwner owner;
        bool closesProgram;
        // Each inner list is one call of ConfirmClose with the messages heard by then. An empty
        // outer list means that the document wasn't asked, while a list with an empty one inside
        // means that it was asked without any entry before.
        std::vector<std::vector<Heard>> refused;
        std::vector<std::vector<Heard>> accepted;
    } cases[] = {
        { "a document, in a palette of the program", kProgram, false, {}, { { entry } } },
        { "a document, in a palette of another one", kAnother, false, { {} }, { {} } },
        { "a document, in a palette of one that it owns", kPart, false, {}, { { entry } } },
        { "the program, in a palette of the program", kProgram, true, {}, { { entry } } },
        { "the program, in a palette of another document", kAnother, true, {}, { { entry } } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        ControlsProcess process;
        process.Open();
        CDocument other(&process, kID_NULL, false);
        other.Open();
        Letter letter(&process, kID_NULL, false);
        letter.Open();
        CDocument part(&letter, kID_NULL, false);
        part.Open();
        CExecutable* const owners[] = { &process, &other, &part };
        RecordingWindow palette(owners[c.owner]);
        letter.palette = &palette;
        CEditString& name = AddText(palette, 0, kName);
        name.SetValidateCallback(
            [](CEditString& field, void*, bool) { return field.GetString() != CString("bad"); }, nullptr);
        Click(name);
        Type(u"bad");
        palette.Take();
        // The cast gives both branches a common base type, so that the reference is bound to the
        // object itself.
        CExecutable& closing = c.closesProgram ? static_cast<CExecutable&>(process) : letter;
        Post([&] { closing.SetClosing(true); });
        Post([&] {
            EXPECT_EQ(letter.heard, c.refused);
            // Turns "bad" into "badge", so the second attempt finds a valid text.
            platform::test::Type(u"ge");
        });
        Post([&] {
            palette.Take();
            closing.SetClosing(true);
        });
        process.RunQueue();
        EXPECT_EQ(letter.heard, c.accepted);
    }
}

TEST(CEditString, InAPaletteGetsWhatIsTypedAfterAnInterruption)
{
    ControlsProcess process;
    process.Resume(false);
    RecordingWindow document(&process);
    AddText(document, 0, kNote);
    RecordingWindow closing(&process);
    CFloater palette(
        &process, kWin_CanMove | kWin_CanTarget, CWindowState(0, { 200, 200 }, { 450, 20 }), kID_NULL, false);
    palette.Open();
    CEditString& name = AddText(palette, 0, kName);
    CDialog dialog(&process, kWin_CanBullseye, CWindowState(0, { 200, 200 }, { 450, 300 }), kID_NULL);
    CDialog own(&palette, kWin_CanBullseye, CWindowState(0, { 200, 200 }, { 450, 300 }), kID_NULL);
    Serve();
    // Each interruption takes the keyboard away from the palette in a different manner. Nothing
    // clicks the field afterwards, so the typed text arrives only if the palette gets the focus
    // back by itself.
    const struct {
        const char* what;
        std::function<void()> interrupt;
    } cases[] = {
        { "the end of a document", [&] { closing.Close(); } },
        { "an alert",
            [] {
                // Run doesn't return before the alert is answered, so the key that answers it has
                // to be posted first. The dialog that is closed while it runs needs the same
                // order.
                Post([] { platform::test::PressKey(kReturn); });
                CSystemAlert::Run(EAlertStyle::OK, EAlertIcon::Note, "Done", "", "");
            } },
        { "a dialog",
            [&] {
                dialog.Open();
                dialog.Close();
            } },
        { "a dialog of the palette",
            [&] {
                own.Open();
                own.Close();
            } },
        { "a dialog that is closed while it runs",
            [&] {
                Post([&] { dialog.Close(); });
                dialog.Run();
            } },
        { "a dialog for which the desktop hides palettes",
            [&] {
                dialog.Open();
                // The palette is hidden at the level of the desktop, behind the back of its own
                // window object. The dialog closes while the palette can't take the focus, which
                // therefore has to return when the palette reappears.
                palette.GetOSWindow()->miniaturize();
                dialog.Close();
                Serve();
                palette.GetOSWindow()->deminiaturize();
            } },
        { "another program",
            [&] {
                process.Suspend();
                process.Resume(false);
            } },
        { "another program, and an alert that opened meanwhile",
            [&] {
                process.Suspend();
                // The program is resumed from within the alert, so the alert has opened while
                // another program was active and is answered only after the return.
                Post([&] {
                    process.Resume(false);
                    platform::test::PressKey(kReturn);
                });
                CSystemAlert::Run(EAlertStyle::OK, EAlertIcon::Note, "Done", "", "");
            } },
        { "another program, during which a dialog was closed",
            [&] {
                dialog.Open();
                process.Suspend();
                dialog.Close();
                process.Resume(false);
            } },
    };
    for (const auto& c : cases) {
        Click(name);
        c.interrupt();
        Serve();
        // Removes the text of the previous case without touching the focus, which is what is being
        // tested.
        name.SetString({});
        Type(u"typed");
        EXPECT_EQ(name.GetString().View(), "typed") << "after " << c.what;
    }
    Click(name);
    dialog.Open();
    // A window that opens during the dialog is newer than the palette's claim to the focus, so it
    // has to win when the dialog closes.
    RecordingWindow opened(&process);
    dialog.Close();
    EXPECT_TRUE(opened.IsTarget()) << "the dialog has opened this";
    document.Select();
    Click(name);
    document.Deactivate();
    process.Suspend();
    // Selecting another window while the program is suspended also overrides what was active
    // before, even though the palette had the focus at that time.
    opened.Select();
    process.Resume(false);
    EXPECT_TRUE(opened.IsTarget()) << "the user has returned to this";
}

TEST(CEditNumber, KeepsMoreDigitsThanItShows)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CEditNumber& amount = AddNumber(window, 0, { kNumber_Decimal, 2 }, 0.4567, 0, 99.5);
    CEditString& note = AddText(window, 1, kNote);
    Serve();
    Click(amount);
    Click(note);
    // The field shows 0.46, but entering it unchanged reports 0.4567. Otherwise just passing
    // through a field would round its value.
    EXPECT_THAT(window.Take(),
        ElementsAre(FieldValue(kAmount, kValue_EditBegin),
            FieldValue(kAmount, kValue_Entered, 0.4567, 0.4567, 0.4567),
            FieldValue(kNote, kValue_EditBegin)));
    Click(amount);
    Press(kA, NSCommandKeyMask);
    // Typing passes through other numbers on the way. Once the text equals the one that was shown
    // at first, the precise value is back and not 0.46.
    Type(u"0.46");
    EXPECT_EQ(amount.GetValue(), 0.4567);
    EXPECT_FALSE(amount.CanUndo()) << "the text is the same as before";
    window.Take();
    // The steps apply to the precise value and not to the text: 0.4567 + 1 + 10 - 1 = 10.4567. In
    // each message, old and first are both the value before that key.
    Press(kUp);
    Press(kUp, NSShiftKeyMask);
    Press(kDown);
    EXPECT_THAT(window.Take(),
        ElementsAre(FieldValue(kAmount, kValue_Nudged, 1.4567, 0.4567, 0.4567),
            FieldValue(kAmount, kValue_Nudged, 11.4567, 1.4567, 1.4567),
            FieldValue(kAmount, kValue_Nudged, 10.4567, 11.4567, 11.4567)));
    Press(kA, NSCommandKeyMask);
    Type(u"2x-5");
    EXPECT_EQ(amount.GetString().View(), "25") << "other keys are ignored";
    EXPECT_THAT(window.Take(),
        ElementsAre(FieldValue(kAmount, kValue_Edited, 2, 10.4567, 10.4567),
            FieldValue(kAmount, kValue_Edited, 25, 2, 2)));
    // A text that isn't a number leaves the last value, 25, as it was. This includes "nan", which
    // some conversions would accept.
    for (const char* text : { "nan", "word" }) {
        amount.SetString(text);
        EXPECT_EQ(amount.GetValue(), 25);
    }

    // Even a field that doesn't report what is typed continues from the typed number.
    amount.ID(CObjID());
    Press(kA, NSCommandKeyMask);
    Type(u"7");
    Press(kUp);
    EXPECT_EQ(amount.GetString().View(), "8");
}

TEST(CEditNumber, ShowsOneAlertForANumberOutOfRange)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CEditNumber& amount = AddNumber(window, 0, {}, 5, 0, 10);
    CEditString& note = AddText(window, 1, kNote);
    Serve();
    // Leaving by key and leaving by click take the focus away differently, but both have to lead
    // to the same single alert.
    for (const bool clicks : { false, true }) {
        Click(amount);
        Press(kA, NSCommandKeyMask);
        Type(u"50");
        window.Take();
        // Clears the question of the previous round, so the check below can't pass with an old
        // one.
        platform::test::SetLastQuestion({});
        platform::test::QueueAnswer({ 0, {} });
        if (clicks)
            Click(note);
        else
            Press(kTab);
        EXPECT_THAT(platform::test::LastQuestion().text + platform::test::LastQuestion().information,
            testing::HasSubstr("between 0 and 10"));
        EXPECT_TRUE(amount.IsBullseye());
        // The 50 is replaced by the nearest limit, and this corrected number is what gets
        // reported. The field keeps the focus so the user can see it; as 10 is valid, the next
        // click leaves without a question.
        EXPECT_EQ(amount.GetString().View(), "10");
        EXPECT_THAT(window.Take(), ElementsAre(FieldValue(kAmount, kValue_Entered, 10, 10, 10)));
        // The queued answer has been used up, so the alert did appear and wait for it.
        EXPECT_FALSE(platform::test::TakeAnswer());
        Click(note);
        EXPECT_TRUE(note.IsBullseye());
    }
}

TEST(CEditString, AppearsWithItsPage)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    const CRectL area(0, 0, 300, 100);
    const CObjID ids[] = { kName, kNote };
    auto& pages = *new CSwitchPane(window, area, {}, {}, CObjID("test/pages"), CObjID());
    CCasePane* cases[2];
    for (int i : { 0, 1 })
        cases[i] = new CCasePane(pages, area, {}, {}, ids[i], "");
    const CEditString* const fields[]
        = { &AddText(*cases[0], 0, CObjID()), &AddText(*cases[1], 0, CObjID()) };
    // Going back to the first page shows that a control which was hidden once appears again. The
    // native control is checked because the platform shows it on its own, whatever the panes
    // around it do.
    for (int shown : { 0, 1, 0 }) {
        pages.SetCaseID(ids[shown]);
        for (int i : { 0, 1 })
            EXPECT_EQ(fields[i]->NativeControl()->isHidden(), i != shown)
                << i << " while page " << shown << " is visible";
    }
}

TEST(CEditString, KeepsTheFocusWhileItIsScrolledAway)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    auto& scrolled
        = *new CScrollPane(window, { 0, 0, 200, 60 }, kView_Target, kBind_YScrollable, 200, 300, kNote);
    CEditString& field = AddText(scrolled, 0, kName);
    Serve();
    Click(field);
    Type(u"a");
    // The field reaches from 10 to 34 in a view 60 high. Scrolling by 20 cuts off its upper part,
    // and scrolling by 100 moves it out of sight completely. It has to remain editable in both
    // cases.
    for (const int32_t distance : { 20, 100 }) {
        scrolled.ScrollTo({ 0, distance });
        EXPECT_TRUE(field.IsEditable());
        Type(u"b");
        EXPECT_EQ(field.GetVisibleView().GetBounds(), field.GetView()) << "typing scrolls back to the text";
    }
    EXPECT_EQ(field.GetString().View(), "abb");
    window.Take();
    Press(kCode_Return);
    EXPECT_THAT(window.Take(), testing::Contains(FieldValue(kName, kValue_Entered)));
}

TEST(CEditString, UsesTheColorsOfItsSubclass)
{
    struct Colored : CEditString {
        using CEditString::CEditString;
        // Returning true makes the field use these colors. The text is empty, so the background is
        // the color to look for in the picture.
        bool GetTextColors(CColor& text, CColor& background, CColor&) const override
        {
            text = CColor(0xFFFFFFFF);
            background = CColor(0xFF204060);
            return true;
        }
    };
    ControlsProcess process;
    RecordingWindow window(&process);
    new Colored(
        window, { 10, 10, 150, 34 }, {}, {}, {}, kName, {}, window.ControlFont(), ETextAlign::Left, 0);
    EXPECT_THAT(Pixels(window), testing::Contains(0xFF204060));
}

TEST(CEditString, StaysVisibleWhileItsWindowGrows)
{
    ControlsProcess process;
    RecordingWindow window(&process, { 400, 100 });
    // The left pane stretches with the window while the right one moves. After growing by 150,
    // they meet at 350 instead of 200.
    auto& growing = *new CPane(window, { 0, 0, 200, 100 }, kView_Target, kBind_SizeRight, {});
    new CPane(window, { 200, 0, 400, 100 }, {}, kBind_FixedRight, {});
    CEditString& field = AddText(growing, 0, CObjID());
    // Bound to the right edge, the field moves from 10 to 160 and reaches 300. That overlaps the
    // area from 200 on where the neighbour was before, so the neighbour has to move as well or it
    // would cover the field.
    field.SetBinding(field.GetBinding().Bits() | kBind_FixedRight);
    const double before = field.NativeControl()->frame().origin.x;
    window.SizeDelta(150, 0);
    EXPECT_EQ(field.NativeControl()->frame().origin.x, before + 150);
    Click(field);
    EXPECT_TRUE(field.IsBullseye()) << "the neighbour has moved, too";
}

} // namespace Teskar
