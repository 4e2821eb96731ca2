#include "TestProcess.h"

#include "app/CKeyboard.h"
#include "app/CKeyboardMessage.h"
#include "app/CKeyCommand.h"
#include "app/KeyTables.h"
#include "app/MessageIds.h"
#include "platform/desktop/Keyboard.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;

namespace {

/// Creates keyboard messages from the events that a window receives.
class Keys : public testing::Test {
protected:
    Keys()
    {
        window.makeKeyAndOrderFront();
        // The window only receives keys once it is the key window.
        while (!window.isKeyWindow())
            Turn();
    }
    ~Keys() override { window.release(); }

    CKeyboardMessage Press(uint16_t key, uint32_t modifierFlags = 0)
    {
        platform::test::PressKey(key, modifierFlags);
        const CKeyboardMessage message(Next());
        platform::test::ReleaseKey(key, modifierFlags);
        EXPECT_TRUE(CKeyboardMessage(Next()).IsKeyUp());
        return message;
    }

    /// The character message that follows a key press.
    CKeyboardMessage Type(uint16_t key, uint32_t modifierFlags = 0)
    {
        CKeyboardMessage message = Press(key, modifierFlags);
        message.ID(kMsg_KeyChar);
        return message;
    }

    static const platform::NSEvent* Next()
    {
        return platform::NSApplication::sharedApplication()->nextEventMatchingMask(
            platform::NSEventMaskFromType(platform::NSEventType::KeyDown)
                | platform::NSEventMaskFromType(platform::NSEventType::KeyUp),
            platform::GetCurrentEventTime() + 5, platform::NSRunLoopMode::Default, true);
    }

    platform::NSAutoreleasePool pool;
    platform::NSWindow& window = *new platform::NSWindow({ { 100, 100 }, { 300, 200 } });
};

} // namespace

TEST(CKeyboard, FindsKeysByName)
{
    const struct {
        const char* name;
        uint32_t key;
        uint32_t virtualKey;
    } cases[] = {
        { "PageDown", 135, 121 },
        { "F5", 104, 96 },
        { "Pad0", 159, 82 },
        { " ", 1, 49 },
        { "z", 35, 6 },
        { "+", 82, 24 },
        { "plus", 82, 24 },
        { "escape", 99, 53 },
        { "Return", 4, 36 },
        { "padenter", 167, 76 },
        { "$$$/Test/Key=left", 140, 123 },
        { "pad clear", 0, 255 },
        { "none", 0, 255 },
        { "", 0, 255 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        EXPECT_EQ(CKeyboard::StringToKey(c.name), c.key);
        EXPECT_EQ(CKeyboard::StringToCode(c.name), c.virtualKey);
    }
    size_t count = 0;
    for (const auto& bucket : CKeyStrTable::Get()->Buckets())
        count += size_t(std::distance(bucket.begin(), bucket.end()));
    EXPECT_EQ(count, 159u);
    EXPECT_EQ(CKeyboard::KeyCode(36), 255u);
}

TEST(CKeyboard, ParsesModifiers)
{
    EXPECT_EQ(CKeyboard::StringToModifiers("Cmd+Shift"), 9u);
    EXPECT_EQ(CKeyboard::StringToModifiers("ctrl+opt+none"), 6u);
    EXPECT_EQ(CKeyboard::StringToModifiers("cmd++shift"), 9u);
    EXPECT_EQ(CKeyboard::StringToModifiers("hyper"), 0u);
}

TEST(CKeyCommand, ParsesTextAndConvertsToMenuShortcuts)
{
    const struct {
        const char* text;
        uint32_t key, modifiers;
        uint16_t character, virtualKey;
        int16_t glyph;
        uint8_t menuModifiers;
    } cases[] = {
        { "cmd+shift+z", 35, 9, 'Z', 255, 0, 1 },
        { "cmd++", 82, 1, '+', 255, 0, 0 },
        { "+", 82, 0, '+', 255, 0, 8 },
        { "Shift+PageDown", 135, 8, 12, 121, 107, 9 },
        { "opt+ctrl+F12", 111, 6, 63247, 111, 122, 14 },
        { "F15", 114, 0, 63250, 113, 137, 8 },
        { "pad3", 152, 0, '3', 255, 0, 8 },
        { "cmd+escape", 99, 1, 0, 255, 0, 0 },
        { "nothing+known", 0, 0, 0, 255, 0, 0 },
        { "", 0, 0, 0, 255, 0, 0 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        const CKeyCommand command{ CString(c.text) };
        EXPECT_EQ(command, CKeyCommand(c.key, c.modifiers));
        uint16_t character, virtualKey;
        int16_t glyph;
        uint8_t menuModifiers;
        EXPECT_EQ(command.GetMenuCommand(character, virtualKey, glyph, menuModifiers), c.character != 0);
        EXPECT_EQ(character, c.character);
        EXPECT_EQ(virtualKey, c.virtualKey);
        EXPECT_EQ(glyph, c.glyph);
        EXPECT_EQ(menuModifiers, c.menuModifiers);
    }
}

TEST(CKeyboardMod, ConvertsToClassicFlags)
{
    CKeyboardMod modifiers(255);
    EXPECT_EQ(modifiers.GetMacModifiers(), 0x1F00);
    modifiers.SetMacModifiers(0x1F00);
    EXPECT_EQ(modifiers, 31u);
    EXPECT_TRUE(CKeyboardMod(4 | 16 | 32).Contextual());
    EXPECT_FALSE(CKeyboardMod(5).Contextual());
}

TEST_F(Keys, MatchShortcuts)
{
    const CKeyCommand redo(CString("cmd+shift+z"));
    constexpr uint32_t kRedoFlags = platform::NSCommandKeyMask | platform::NSShiftKeyMask;
    EXPECT_TRUE(redo.Matches(Press(kCode_Z, kRedoFlags), false));
    EXPECT_FALSE(redo.Matches(Press(kCode_Z, platform::NSCommandKeyMask), false));
    EXPECT_FALSE(redo.Matches(Press(kCode_A, kRedoFlags), false));
    EXPECT_FALSE(redo.Matches(Type(kCode_Z, kRedoFlags), false));

    auto* event = new platform::NSEvent({ .type = platform::NSEventType::KeyDown,
        .modifierFlags = kRedoFlags,
        .keyCode = kCode_Z,
        .isARepeat = true });
    const CKeyboardMessage repeated(event);
    event->release();
    EXPECT_TRUE(redo.Matches(repeated, true));
    EXPECT_FALSE(redo.Matches(repeated, false));
    EXPECT_TRUE(repeated.MatchesTranslatedLetterCommand('z', redo.Modifiers(), true));
    EXPECT_FALSE(repeated.MatchesTranslatedLetterCommand('z', redo.Modifiers(), false));
}

TEST_F(Keys, MatchLettersOfTheUsersLayout)
{
    platform::KeyboardLayout layout = platform::GetKeyboardLayout();
    const platform::KeyboardLayout ansi = layout;
    layout[kCode_Z] = u'y';
    platform::SetKeyboardLayout(layout);
    const CKeyboardMod command(CKeyboardMod::kCommand);
    const CKeyboardMessage undo = Type(kCode_Z, platform::NSCommandKeyMask);
    EXPECT_TRUE(undo.MatchesCharCommand('y', command, false));
    EXPECT_TRUE(undo.MatchesCharCommand('Y', command, false));
    EXPECT_FALSE(undo.MatchesCharCommand('z', command, false));
    platform::SetKeyboardLayout(ansi);

    EXPECT_TRUE(Type(kCode_S).MatchesLetter('s'));
    EXPECT_TRUE(Type(kCode_S).MatchesHotKey('s'));
    EXPECT_FALSE(Type(kCode_S, platform::NSAlternateKeyMask).MatchesLetter('s'));
    EXPECT_TRUE(Type(kCode_S, platform::NSAlternateKeyMask).MatchesHotKey('s'));
    EXPECT_FALSE(Type(kCode_S, platform::NSCommandKeyMask).MatchesHotKey('s'));
    EXPECT_FALSE(Press(kCode_S).MatchesLetterCommand('s', {}, false, false));
    EXPECT_TRUE(Press(kCode_S).MatchesLetterCommand('s', {}, false, true));
}

TEST_F(Keys, MatchOKAndCancel)
{
    EXPECT_TRUE(Press(kCode_Return).IsOK());
    EXPECT_TRUE(Type(kCode_Enter, platform::NSNumericPadKeyMask).IsOK());
    EXPECT_FALSE(CKeyboardKey(46, 13).IsOKChar({})) << "control-M";
    EXPECT_FALSE(CKeyboardKey(8, 3).IsOKChar({})) << "control-C";
    EXPECT_TRUE(Press(kCode_Escape).IsCancel());
    EXPECT_TRUE(Type(kCode_Escape).IsCancel());
    EXPECT_FALSE(CKeyboardKey(33, 27).IsCancelChar({})) << "control-[";
    EXPECT_TRUE(Type(kCode_Period, platform::NSCommandKeyMask).IsCancel());
    EXPECT_FALSE(Type(kCode_Period).IsCancel());
}

TEST_F(Keys, EveryMessageIncludesTheHeldSpaceBar)
{
    platform::test::PressKey(kCode_Space);
    Next();
    EXPECT_EQ(CKeyboard::Modifiers(), CKeyboardMod::kSpacebar);
    EXPECT_EQ(CKeyboardMod(nullptr), CKeyboardMod::kSpacebar);
    EXPECT_EQ(Press(kCode_A, platform::NSCommandKeyMask | platform::NSShiftKeyMask).Mods(), 41u);
    platform::test::ReleaseKey(kCode_Space);
    Next();
    EXPECT_EQ(CKeyboard::Modifiers(), 0u);
    EXPECT_FALSE(CKeyboard::KeyState(255)) << "no such key";
}
