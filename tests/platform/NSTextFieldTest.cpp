/*
 * Drives text fields in a real window by keyboard and mouse, and checks their text, selection,
 * focus and notifications. A focused field doesn't handle keys itself: an editor, either the
 * window's or one that the field supplies, becomes first responder and works on the field's
 * behalf. Focus therefore translates an editor back to its field. The content view counts the
 * events that the fields let through. The fixture's helpers send events and handle them before
 * they return, while tests that call the functions in test directly have to call Serve themselves.
 */
#include "platform/controls/NSTextField.h"
#include "platform/controls/NSTextView.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSDragging.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"
#include "platform/drawing/NSImage.h"

#include <gmock/gmock.h>

using namespace platform;
using platform::test::Serve;
using testing::ElementsAre;

namespace {

/// Counts the calls, and can refuse to give up the keyboard focus.
class Field : public NSTextField {
public:
    using NSTextField::NSTextField;

    void textDidChange() override { ++changes; }
    // When mayEnd is false, the field makes itself first responder again, and the success of that
    // call becomes the refusal. Doing so must not lead to a second question.
    bool textShouldEndEditing() override
    {
        ++questions;
        // Some fields take the focus back themselves when they refuse.
        return mayEnd || !window()->makeFirstResponder(this);
    }
    bool becomeFirstResponder() override { return isWilling; }
    NSTextView* _fieldEditor() override
    {
        // Records whether the field itself was already first responder when its editor was
        // requested.
        wasFirst = window()->firstResponder() == this;
        return editor;
    }

    int changes = 0;
    int questions = 0;
    bool mayEnd = true;
    bool isWilling = true;
    bool wasFirst = false;
    // Null leaves the choice to the window, which then provides its own editor.
    NSTextView* editor = nullptr;
};

/// Records all keys, and ignores "#".
class Editor : public NSTextView {
public:
    void keyDown(NSEvent* event) override
    {
        // The key is recorded before the check, so "#" is in the list although it never becomes
        // text.
        keys.push_back(event->keyCode());
        if (event->characters() != u"#")
            NSTextView::keyDown(event);
    }
    std::vector<int> keys;
};

class FieldContent : public NSView {
public:
    bool isFlipped() const override { return true; }
    bool acceptsFirstResponder() const override { return true; }
    void mouseDown(NSEvent*) override { ++presses; }
    // Unlike the other handlers of keys in a chain, this one doesn't pass the key on, so the count
    // is where an unused key ends.
    void keyDown(NSEvent*) override { ++keys; }
    void flagsChanged(NSEvent*) override { ++flags; }
    void scrollWheel(NSEvent*) override { ++turns; }

    int presses = 0;
    int turns = 0;
    int keys = 0;
    int flags = 0;
};

/// A window with two fields, one above the other. Points are in screen coordinates.
class TextField : public testing::Test {
protected:
    TextField()
    {
        window.setContentView(&content);
        content.addSubview(&first);
        content.addSubview(&second);
        window.makeKeyAndOrderFront();
        Serve();
    }
    ~TextField() override
    {
        for (NSObject* each : std::initializer_list<NSObject*>{ &window, &content, &first, &second, &editor })
            each->release();
    }

    void Type(std::u16string_view text)
    {
        test::Type(text);
        Serve();
    }
    // Sends the release as well, so a modifier key pressed this way changes the flags twice.
    void Press(uint16_t key, uint32_t flags = 0)
    {
        test::PressKey(key, flags);
        test::ReleaseKey(key, flags);
        Serve();
    }
    void Click(const NSPoint& where, int count = 1)
    {
        test::Click(where, count);
        Serve();
    }
    /// The view with the keyboard focus. If that is an editor, returns its field.
    const NSView* Focus()
    {
        // Without a first responder the cast gives null too, and the result is null.
        const auto* view = window.firstResponder();
        const auto* text = dynamic_cast<const NSTextView*>(view);
        return text ? text->editedField() : view;
    }

    NSAutoreleasePool pool;
    NSApplication& app = *NSApplication::sharedApplication();
    NSWindow& window = *new NSWindow({ { 100, 100 }, { 300, 200 } });
    FieldContent& content = *new FieldContent;
    Field& first = *new Field({ { 0, 0 }, { 300, 30 } });
    Field& second = *new Field({ { 0, 40 }, { 300, 30 } });
    Editor& editor = *new Editor;
    // The content's top is at y = 300 on the screen. The three points are therefore 10, 55 and 180
    // below it: in the first field, in the second, and below both.
    const NSPoint kInFirst{ 150, 290 };
    const NSPoint kInSecond{ 150, 245 };
    const NSPoint kInContent{ 150, 120 };
};

} // namespace

TEST_F(TextField, AcceptsTypedText)
{
    std::string entered;
    first.setAction([&] {
        // An action can run its own event loop, for example for a dialog.
        test::Type(u"x");
        Serve();
        entered = first.stringValue();
    });
    first.setStringValue("old");
    Click(kInFirst);
    EXPECT_EQ(Focus(), &first);
    EXPECT_TRUE(first.wasFirst);
    EXPECT_EQ(first.changes, 0) << "setters don't notify anyone";
    // Selects the whole text, so that the typing replaces "old" instead of adding to it.
    Press(0, NSCommandKeyMask);
    Type(u"One two");
    EXPECT_EQ(first.stringValue(), "One two");
    // Each of the seven characters is one change.
    EXPECT_EQ(first.changes, 7);
    first.currentEditor()->selectAll();
    Press(kCode_Right);
    // With a selection, the right arrow only moves to its end, which is 7.
    EXPECT_EQ(first.currentEditor()->selectedRange(), (NSRange{ 7, 0 }));

    // The point is 12 from the left edge, within the first word, so the double click selects
    // "One".
    Click({ 112, 290 }, 2);
    EXPECT_EQ(first.currentEditor()->selectedRange(), (NSRange{ 0, 3 }));
    Press(kCode_X, NSCommandKeyMask);
    EXPECT_EQ(first.stringValue(), " two");
    Press(kCode_V, NSCommandKeyMask);
    Press(kCode_Z, NSCommandKeyMask);
    EXPECT_EQ(first.stringValue(), " two");
    // Cutting, pasting and undoing the paste add one change each to the seven.
    EXPECT_EQ(first.changes, 10);
    Press(kCode_Return);
    // Return selects the text before the action runs. Otherwise the typed letter would be added to
    // " two".
    EXPECT_EQ(entered, "x");
    EXPECT_EQ(content.keys, 0);
}

TEST_F(TextField, KeepsTheFocusWhileItRefusesToEndEditing)
{
    Click(kInFirst);
    first.mayEnd = false;
    // Two clicks and the Tab below are three attempts to leave, which makes three questions.
    for (const NSPoint& where : { kInSecond, kInContent }) {
        Click(where);
        EXPECT_EQ(Focus(), &first);
    }
    Press(kCode_Tab);
    EXPECT_EQ(Focus(), &first);
    EXPECT_EQ(first.questions, 3);
    EXPECT_EQ(content.presses, 0) << "the press is dropped";
    Type(u"a");
    EXPECT_EQ(first.stringValue(), "a");

    first.mayEnd = true;
    Press(kCode_Tab);
    EXPECT_EQ(Focus(), &second);
    Press(kCode_Tab, NSShiftKeyMask);
    EXPECT_EQ(Focus(), &first);
    // Arriving by Tab selects the whole text, here one character.
    EXPECT_EQ(first.currentEditor()->selectedRange(), (NSRange{ 0, 1 }));
    // The first field gives up the focus before the second one declines it, so nobody has it at
    // the end.
    second.isWilling = false;
    Click(kInSecond);
    EXPECT_EQ(Focus(), nullptr);
}

TEST_F(TextField, LosesTheFocusWhenDisabledHiddenOrRemoved)
{
    // Each case takes away the field's ability to be edited and then restores it, so that the next
    // case can focus it again.
    const struct {
        const char* what;
        void (*go)(Field&);
        void (*come)(Field&, FieldContent&);
    } cases[] = {
        { "disabled", [](Field& f) { f.setEnabled(false); },
            [](Field& f, FieldContent&) { f.setEnabled(true); } },
        { "hidden", [](Field& f) { f.setHidden(true); },
            [](Field& f, FieldContent&) { f.setHidden(false); } },
        { "removed", [](Field& f) { f.removeFromSuperview(); },
            [](Field& f, FieldContent& c) { c.addSubview(&f); } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        window.makeFirstResponder(&first);
        // Focusing the field may follow earlier questions, so the count starts afresh for the step
        // that matters.
        first.questions = 0;
        c.go(first);
        EXPECT_EQ(Focus(), nullptr);
        EXPECT_EQ(first.questions, 0) << "the field isn't asked";
        // The letter must get lost and not end up in the field that remains.
        Type(u"a");
        EXPECT_EQ(second.stringValue(), "");
        c.come(first, content);
    }
}

TEST_F(TextField, CanHaveItsOwnEditor)
{
    first.editor = &editor;
    window.makeFirstResponder(&first);
    EXPECT_EQ(window.firstResponder(), &editor);
    EXPECT_EQ(window.fieldEditor(false, &first), &editor);
    // True asks for an editor to be created if needed, but a field's own editor isn't lent to
    // another field.
    EXPECT_EQ(window.fieldEditor(true, &second), nullptr) << "the editor is used by another field";
    Type(u"a#");
    EXPECT_EQ(editor.keys.size(), 2);
    EXPECT_EQ(first.stringValue(), "a");

    // The length is the largest 32-bit signed number. It has to be cut down to the one character
    // that exists.
    editor.setSelectedRange({ 0, 2147483647 });
    EXPECT_EQ(editor.selectedRange(), (NSRange{ 0, 1 }));
    editor.deleteSelection();
    EXPECT_EQ(first.stringValue(), "");
    // Only the press is sent, because the release would count as a second change of the flags.
    test::PressKey(kCode_Option, NSAlternateKeyMask);
    Serve();
    EXPECT_EQ(content.flags, 1) << "modifier keys also reach the content, for its cursor";
}

TEST_F(TextField, ProtectsReadOnlyAndSecretText)
{
    first.setStringValue("text");
    first.setEditable(false);
    window.makeFirstResponder(&first);
    // The field can have the focus and be copied from, but typing leaves it unchanged.
    Type(u"a");
    EXPECT_EQ(content.keys, 1) << "keys that the field ignores are passed on";
    Press(kCode_C, NSCommandKeyMask);
    // Copying uses the key, so the count stays at 1.
    EXPECT_EQ(content.keys, 1);
    window.makeFirstResponder(&second);
    second.currentEditor()->paste();
    EXPECT_EQ(first.stringValue(), "text");
    EXPECT_EQ(second.stringValue(), "text");

    auto& secret = *new NSSecureTextField({ { 0, 80 }, { 300, 30 } });
    content.addSubview(&secret);
    secret.setStringValue("secret");
    window.makeFirstResponder(&secret);
    // Three ways to cut follow. None of them may change the secret or the pasteboard, which still
    // holds "text" from the copy above.
    Press(kCode_X, NSCommandKeyMask);
    Press(kCode_Delete, NSShiftKeyMask); // also cuts
    secret.currentEditor()->cut();
    window.makeFirstResponder(&second);
    second.currentEditor()->paste();
    EXPECT_EQ(secret.stringValue(), "secret");
    EXPECT_EQ(second.stringValue(), "text") << "all of it was selected, and replaced with the same text";
    secret.release();
}

TEST_F(TextField, CanBeDeletedWhileItsContextMenuIsOpen)
{
    // Covers both kinds of layout, the scrolling single line and the wrapped text.
    for (const bool isScrollable : { true, false }) {
        auto& field = *new Field({ { 0, 80 }, { 300, 30 } });
        field.setScrollable(isScrollable);
        field.setStringValue("text");
        content.addSubview(&field);
        const NSPoint place{ 150, 205 };
        Click(place);
        field.currentEditor()->selectAll();
        field.currentEditor()->copy();
        // Button 1 is the right one, so this opens the context menu. Serve returns while the menu
        // is still open.
        test::PressMouse(place, 1);
        test::ReleaseMouse(place, 1);
        Serve();
        field.removeFromSuperview();
        // Gives up the test's last reference. The letter below then reaches a menu whose field is
        // gone.
        field.release();
        Type(u"p");
    }
}

TEST_F(TextField, KeepsItsSelectionIfItIsRightClickedFromAnotherWindow)
{
    first.setStringValue("text");
    // Stands above the first window without covering it, and takes the keyboard away from it.
    auto& other = *new NSWindow({ { 100, 400 }, { 300, 200 } });
    other.makeKeyAndOrderFront();
    Serve();
    // The click has to focus the field, which selects its four characters, without then placing
    // the cursor at the mouse.
    test::PressMouse(kInFirst, 1);
    test::ReleaseMouse(kInFirst, 1);
    Serve();
    EXPECT_EQ(first.currentEditor()->selectedRange(), (NSRange{ 0, 4 })) << "the menu is for that";
    other.release();
}

TEST_F(TextField, LooksActiveWhileAMenuIsOpen)
{
    first.setScrollable(false);
    first.setFrame({ {}, { 300, 100 } });
    // Blanks leave no letters in the way, so the pixel read below shows the bare selection colour.
    first.setStringValue("          ");
    window.makeFirstResponder(&first);
    first.currentEditor()->selectAll();
    const auto selectionColor = [&] {
        // Lets the window draw its current state before the picture is taken.
        Serve();
        NSImage* picture = test::CreatePicture(window);
        const uint32_t color = picture->pixels[size_t(10 * picture->width + 20)];
        picture->release();
        return color;
    };
    const uint32_t active = selectionColor();
    test::PressMouse(kInFirst, 1);
    test::ReleaseMouse(kInFirst, 1);
    // The open menu takes the keys, but the field must not be drawn as if it had lost the focus.
    EXPECT_EQ(selectionColor(), active);
    Press(kCode_Escape);
    window.makeFirstResponder(nullptr);
    EXPECT_NE(selectionColor(), active);
}

TEST_F(TextField, PassesWheelAndDropsToTheContent)
{
    // With the content registered, the drop has a taker behind the field, and the path must not be
    // inserted as text.
    content.registerForDraggedTypes({ NSFilenamesPboardType });
    test::Scroll(kInFirst, 1);
    Serve();
    EXPECT_EQ(content.turns, 1);
    test::DropFiles(kInFirst, { "/tmp/a.jpg" });
    EXPECT_EQ(first.stringValue(), "");
}

TEST_F(TextField, InsertsReturnIfItHasSeveralLines)
{
    first.setScrollable(false);
    first.setFrame({ {}, { 300, 100 } });
    window.makeFirstResponder(&first);
    // A field editor ends editing on Return. Switched off, the same key inserts a line break.
    first.currentEditor()->setFieldEditor(false);
    Type(u"a");
    Press(kCode_Return);
    Type(u"bc");
    EXPECT_EQ(first.stringValue(), "a\nbc");
    const NSTextView& text = *first.currentEditor();
    EXPECT_EQ(text.numberOfLines(), 2);
    // Character 3 is the "c" after "a", the break and "b". It has to be at least one line height
    // down.
    EXPECT_GE(text.lineFragmentRect(3).origin.y, text.lineFragmentRect(0).size.height);

    // Moves the focus to the content first, so the picture contains neither a cursor nor an active
    // selection.
    const auto pictureWithoutFocus = [&] {
        window.makeFirstResponder(&content);
        Serve();
        NSImage* const picture = test::CreatePicture(window);
        // The pixels are copied, because the picture is released before they are compared.
        const std::vector<uint32_t> pixels = picture->pixels;
        picture->release();
        return pixels;
    };
    const std::vector<uint32_t> before = pictureWithoutFocus();
    window.makeFirstResponder(&first);
    first.currentEditor()->selectAll();
    EXPECT_TRUE(pictureWithoutFocus() == before) << "the selection is only visible during editing";
}
