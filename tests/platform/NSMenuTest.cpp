/*
 * Drives menus with simulated clicks, keys and prepared answers, and compares the resulting steps
 * with the expected ones. The menus note updates, opening, closing and chosen items in one shared
 * list. Reading that list through MenuSteps also empties it, so an expectation covers what
 * happened since the last reading. Events are sent first and handled by Serve, but
 * popUpContextMenu returns only after its menu has closed, so a timer started beforehand has to
 * send its keys. Tests that need the menu bar install it themselves, and the fixture removes it
 * again.
 */
#include "platform/controls/NSMenu.h"
#include "platform/controls/NSPopUpButton.h"
#include "platform/controls/NSTextField.h"
#include "platform/controls/NSTextView.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSTimer.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"

#include <gmock/gmock.h>

using namespace platform;
using platform::test::Serve;
using testing::Contains;
using testing::ElementsAre;

namespace {

constexpr uint16_t kF10 = 109;
constexpr uint32_t kMainStyle = NSTitledWindowMask | NSResizableWindowMask;

std::vector<std::string> gMenuSteps;

// Moves the steps out and leaves an empty list, so a second call in a row returns nothing.
std::vector<std::string> MenuSteps()
{
    return std::exchange(gMenuSteps, {});
}

/// Records the calls and the chosen items.
class Menu : public NSMenu {
public:
    explicit Menu(const std::string& title)
        : NSMenu(title)
    {
        // Without automatic enabling, the flag set by a test alone decides whether an item can be
        // chosen.
        setAutoenablesItems(false);
    }

    NSMenuItem& Add(const std::string& title, const std::string& key = {}, uint32_t mask = NSCommandKeyMask)
    {
        // The title is copied, because the action runs long after the argument is gone.
        const auto note = [title] { gMenuSteps.push_back(title); };
        NSMenuItem* item = insertItemWithTitle(title, note, key, numberOfItems());
        if (!key.empty())
            item->setKeyEquivalentModifierMask(mask);
        return *item;
    }

    // This also runs when a shortcut is looked up, without the menu being opened.
    void menuNeedsUpdate(NSMenu*) override { gMenuSteps.push_back("update"); }
    void menuWillOpen() override { gMenuSteps.push_back("open"); }
    void menuDidClose() override { gMenuSteps.push_back("close"); }
};

class MenuContent : public NSView {
public:
    bool isFlipped() const override { return true; }
    bool acceptsFirstResponder() const override { return true; }
    // Counts the key and then passes it on, so that a key the content doesn't use can still reach
    // a menu item.
    void keyDown(NSEvent* event) override
    {
        ++keys;
        NSView::keyDown(event);
    }
    int keys = 0;
};

/// A window with the top left corner of its content at (100, 300).
class Menus : public testing::Test {
protected:
    Menus()
    {
        window.setContentView(&content);
        // The items of the bar keep the menus alive after this release, so file and edit stay
        // usable until the bar goes.
        for (Menu* menu : { &file, &edit }) {
            bar.insertItemWithTitle(menu->title(), {}, {}, bar.numberOfItems())->setSubmenu(menu);
            menu->release();
        }
    }
    ~Menus() override
    {
        // The application has to let go of the bar before the fixture releases it.
        app.setMainMenu(nullptr);
        for (NSObject* each : std::initializer_list<NSObject*>{ &bar, &window, &content })
            each->release();
    }

    // Sends only the press, and handles it before returning so that the steps can be read at once.
    void Press(uint16_t key, uint32_t flags = 0)
    {
        test::PressKey(key, flags);
        Serve();
    }

    NSAutoreleasePool pool;
    NSApplication& app = *NSApplication::sharedApplication();
    NSMenu& bar = *new NSMenu;
    Menu& file = *new Menu("File");
    Menu& edit = *new Menu("Edit");
    NSWindow& window = *new NSWindow({ { 100, 100 }, { 300, 200 } }, kMainStyle);
    MenuContent& content = *new MenuContent;
};

} // namespace

TEST_F(Menus, AreChosenByMouseAndKey)
{
    file.Add("First");
    file.Add("Second").setEnabled(false);
    file.Add("Third");
    app.setMainMenu(&bar);
    window.makeKeyAndOrderFront();
    // The content is 200 high. The window without a menu bar is 228 high, as the end of this test
    // shows, and the bar adds 21.
    EXPECT_EQ(window.frame(), (NSRect{ { 100, 100 }, { 300, 249 } })) << "the menu bar is above the content";
    // The content is flipped, so its own (0, 0) is its top edge, at y = 200 in the window.
    EXPECT_EQ(content.convertPoint({ 0, 200 }, nullptr), NSPoint()) << "the content doesn't move";
    Serve();

    // The content ends at y = 300 on the screen, so this is 10 above it, on the first title in the
    // bar.
    test::Click({ 115, 310 });
    Serve();
    EXPECT_THAT(MenuSteps(), ElementsAre("update", "open"));
    // The first press selects "First", and the second one goes past "Second" to "Third".
    Press(kCode_Down);
    Press(kCode_Down);
    Press(kCode_Return);
    // The menu closes before the action of the item runs.
    EXPECT_THAT(MenuSteps(), ElementsAre("close", "Third")) << "the disabled item is skipped";

    test::Click({ 115, 310 });
    Serve();
    // A click outside the menu closes it without choosing an item.
    test::Click({ 300, 150 });
    Serve();
    EXPECT_THAT(MenuSteps(), ElementsAre("update", "open", "close"));
    EXPECT_TRUE(window.isKeyWindow());
    // The keys pressed while the menu was open went to the menu and not to the content.
    EXPECT_EQ(content.keys, 0);

    Press(kF10);
    EXPECT_EQ(MenuSteps().back(), "open");
    Press(kCode_Escape);
    EXPECT_EQ(MenuSteps().back(), "close");

    app.setMainMenu(nullptr);
    EXPECT_EQ(window.frame(), (NSRect{ { 100, 100 }, { 300, 228 } })) << "the content doesn't move";
}

TEST_F(Menus, AppearWhenTheWindowBecomesWideEnough)
{
    file.Add("Open");
    app.setMainMenu(&bar);
    // A width of 20 leaves no room for the titles. The height is already the one that includes the
    // bar, so only the width changes later.
    window.setFrame({ { 100, 100 }, { 20, 249 } });
    window.makeKeyAndOrderFront();
    Serve();
    test::ResizeWindow(window, { 300, 249 });
    Serve();
    test::Click({ 115, 310 });
    Serve();
    Press(kCode_Escape);
    EXPECT_THAT(MenuSteps(), ElementsAre("update", "open", "close"));
}

TEST_F(Menus, HandleShortcuts)
{
    edit.Add("Undo", "z");
    // Shares its letter with "Undo". Being disabled, it must still claim Command-Shift-Z, or that
    // would undo.
    edit.Add("Redo", "z", NSCommandKeyMask | NSShiftKeyMask).setEnabled(false);
    // The mask doesn't contain Shift although typing a plus needs it, so the lookup has to accept
    // the additional Shift here.
    edit.Add("Larger", "+");
    edit.Add("Clear", "\b", 0);
    edit.Add("Back", "\uF702");
    // The bit 0x800000 is not among the flags of the key press below, which must find the item
    // nevertheless.
    edit.Add("Find", "f", NSCommandKeyMask | NSAlternateKeyMask | 0x800000);
    app.setMainMenu(&bar);
    window.makeKeyAndOrderFront();
    const struct {
        const char* what;
        uint16_t key;
        uint32_t flags;
        std::vector<std::string> chosen;
    } cases[] = {
        { "command-Z", 6, NSCommandKeyMask, { "Undo" } },
        { "a disabled item's key, which would be another one's without Shift", 6,
            NSCommandKeyMask | NSShiftKeyMask, {} },
        { "plus, which needs Shift", 24, NSCommandKeyMask | NSShiftKeyMask, { "Larger" } },
        { "a plain key that the content leaves", 51, 0, { "Clear" } },
        { "an arrow", 123, NSCommandKeyMask, { "Back" } },
        { "an arrow with Shift, which selects text", 123, NSCommandKeyMask | NSShiftKeyMask, {} },
        { "two modifiers", 3, NSCommandKeyMask | NSAlternateKeyMask, { "Find" } },
        { "one of the two", 3, NSCommandKeyMask, {} },
        { "the letter alone", 6, 0, {} },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Press(c.key, c.flags);
        // Both menus in the bar are updated, File and Edit, even when no item fits the key. The
        // title of the chosen item follows.
        std::vector<std::string> steps{ "update", "update" };
        steps.insert(steps.end(), c.chosen.begin(), c.chosen.end());
        EXPECT_EQ(MenuSteps(), steps) << "each menu is updated once";
    }
}

TEST_F(Menus, EnableItemsWithAnAction)
{
    const struct {
        const char* what;
        bool isAutomatic, hasAction, hasSubmenu, isEnabled, expected;
    } cases[] = {
        { "automatic, with an action", true, true, false, true, true },
        { "automatic, with an action, but disabled", true, true, false, false, false },
        { "automatic, with a submenu", true, false, true, true, true },
        { "automatic, with neither", true, false, false, true, false },
        { "by hand, with neither", false, false, false, true, true },
        { "by hand, disabled", false, true, false, false, false },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        auto& menu = *new NSMenu;
        menu.setAutoenablesItems(c.isAutomatic);
        NSMenuItem& item = *menu.insertItemWithTitle("x", {}, {}, 0);
        if (c.hasAction)
            item.setAction([] {});
        if (c.hasSubmenu) {
            // The item keeps its submenu, so the test gives up its own reference straight away.
            auto* const submenu = new NSMenu;
            item.setSubmenu(submenu);
            submenu->release();
        }
        item.setEnabled(c.isEnabled);
        // An item is enabled if its own flag is set and, in an automatic menu, it also has an
        // action or a submenu.
        EXPECT_EQ(menu.IsItemEnabled(item), c.expected);
        menu.release();
    }
}

TEST_F(Menus, LeaveEditingToTextFields)
{
    // Takes the plain delete key, which the focused text field must get first.
    edit.Add("Clear", "\b", 0);
    edit.Add("Copy", "c");
    edit.Add("Next", "\uF706", 0);
    app.setMainMenu(&bar);
    auto& field = *new NSTextField({ {}, { 300, 30 } });
    content.addSubview(&field);
    window.makeKeyAndOrderFront();
    window.makeFirstResponder(&field);
    test::Type(u"ab");
    // Deletes the "b". If the menu item took this key, the text would end up as "abc".
    Press(51);
    // Alt on its own, which other views observe
    Press(58, NSAlternateKeyMask);
    test::ReleaseKey(58);
    Serve();
    test::Type(u"c");
    Serve();
    EXPECT_EQ(field.stringValue(), "ac");
    // With Command the order is reversed: the menu gets the key before the field can copy.
    Press(8, NSCommandKeyMask);
    EXPECT_EQ(MenuSteps().back(), "Copy");
    // The field has no use for this key, so it goes on to the menu.
    Press(99); // F3
    EXPECT_THAT(MenuSteps(), Contains("Next"));
    Press(kF10);
    EXPECT_EQ(MenuSteps().back(), "open");
    Press(kCode_Escape);
    field.release();
}

TEST_F(Menus, OpenAsContextMenus)
{
    file.Add("First");
    file.Add("Second").setEnabled(false);
    auto* const event
        = new NSEvent({ .type = NSEventType::LeftMouseDown, .windowNumber = window.windowNumber() });
    window.makeKeyAndOrderFront();
    // The timer fires in the event loop that popUpContextMenu runs, so the keys arrive while the
    // menu is open.
    NSTimer::scheduledTimerWithTimeInterval(0, false, [](NSTimer*) {
        test::PressKey(kCode_Down);
        test::PressKey(kCode_Return);
    });
    NSMenu::popUpContextMenu(&file, event, nullptr);
    EXPECT_THAT(MenuSteps(), ElementsAre("update", "open", "close", "First"));

    // Each prepared answer replaces the user for one of the three calls: 0 chooses "First", 1
    // names the disabled "Second" and so runs nothing, and -1 chooses nothing.
    for (const int choice : { 0, 1, -1 })
        test::QueueAnswer({ choice, {} });
    for (int count = 0; count < 3; ++count)
        NSMenu::popUpContextMenu(&file, event, nullptr);
    EXPECT_THAT(MenuSteps(),
        ElementsAre(
            "update", "open", "close", "First", "update", "open", "close", "update", "open", "close"));
    // Disabled items are offered too, so an answer's number is the index in the menu.
    EXPECT_THAT(test::LastQuestion().choices, ElementsAre("First", "Second"));
    event->release();
}

TEST_F(Menus, PopUpButtonsSelectTheItemBeforeTheirAction)
{
    // These items have no action of their own, so the number noted below can only come from the
    // button.
    for (const char* title : { "One", "Two", "Three" })
        file.insertItemWithTitle(title, {}, {}, file.numberOfItems());
    auto& button = *new NSPopUpButton({ { 10, 10 }, { 120, 24 } });
    content.addSubview(&button);
    button.setMenu(&file);
    button.selectItemAtIndex(1);
    // The value must already be the new one when the action runs. The action then removes the
    // items, including the chosen one, so neither the button nor the menu may use that item
    // afterwards.
    button.setAction([&] {
        gMenuSteps.push_back(std::to_string(button.objectValue()));
        while (file.numberOfItems() > 0)
            file.removeItemAtIndex(0);
    });
    window.makeKeyAndOrderFront();
    Serve();
    // The short delay gives the click time to open the menu before the keys arrive.
    NSTimer::scheduledTimerWithTimeInterval(0.05, false, [](NSTimer*) {
        // Starts from the selected item.
        for (const uint16_t key : { kCode_Down, kCode_Return })
            test::PressKey(key);
    });
    // This is (50, 20) in the flipped content, inside the button. Down moves from index 1 to index
    // 2, hence the "2".
    test::Click({ 150, 280 });
    Serve();
    EXPECT_THAT(MenuSteps(), ElementsAre("update", "open", "close", "2"));

    button.setEnabled(false);
    test::Click({ 150, 280 });
    Serve();
    // A disabled button doesn't even update its menu.
    EXPECT_THAT(MenuSteps(), ElementsAre());
    button.release();
}

TEST_F(Menus, SelectTheTypedItem)
{
    for (const char* title : { "Alpha soft", "Soft", "Sunny", "Sober & dark" })
        file.Add(title);
    auto* const event
        = new NSEvent({ .type = NSEventType::LeftMouseDown, .windowNumber = window.windowNumber() });
    window.makeKeyAndOrderFront();
    // The text is compared with the start of the titles, ignoring case, so "s" skips "Alpha soft".
    // Repeating the letter goes on to the next match, and a letter that fits nothing leaves the
    // selection as it was.
    const struct {
        const char16_t* typed;
        const char* chosen;
    } cases[] = {
        { u"s", "Soft" },
        { u"ss", "Sunny" },
        { u"SOB", "Sober & dark" },
        { u"alpha s", "Alpha soft" },
        { u"sx", "Soft" },
    };
    for (const auto& c : cases) {
        // The timer can refer to the loop variable, because it fires before popUpContextMenu
        // returns.
        NSTimer::scheduledTimerWithTimeInterval(0, false, [&](NSTimer*) {
            test::Type(c.typed);
            test::PressKey(kCode_Return);
        });
        NSMenu::popUpContextMenu(&file, event, nullptr);
        EXPECT_EQ(MenuSteps().back(), c.chosen);
    }
    event->release();
}
