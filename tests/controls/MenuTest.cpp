/*
 * Tests menus and menu bars by comparing what the platform's own menu shows with the expected
 * items, and by recording where chosen commands go. Receiver plays the program's part: an update
 * asks it about items through HandleMenu, and a chosen item reaches it through HandleCommand. The
 * choice for a popup menu is queued before Popup, which has delivered the command by the time it
 * returns. Each test creates its process first, so that the menus and bars are gone before it.
 */
#include "controls/menus/CCommandItem.h"
#include "controls/menus/CMenu.h"

#include "app/CCommandMessage.h"
#include "app/CKeyboard.h"
#include "app/CMouse.h"
#include "controls/fields/CEditString.h"
#include "controls/menus/CAppleMenu.h"
#include "controls/menus/CMenuBar.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/TestSeam.h"
#include "tests/controls/TestControls.h"
#include "views/CDesktop.h"
#include "views/ControlInterfaces.h"
#include "views/windows/CDialog.h"

#include <gmock/gmock.h>

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace Teskar {
namespace {

using test::TestProcess;
using testing::ElementsAre;

const CMenuID kMenu("test/menu");
const CItemID kOpen("test/open");
const CItemID kSave("test/save");
const CItemID kUndo("test/undo");

// Enabled sets how an item starts, and EnabledByDefault keeps it enabled when an update gets no
// answer. With Enabled alone, an item without an answer is disabled by its first update.
constexpr uint32_t kLive = kMenuItem_Enabled | kMenuItem_EnabledByDefault;

/// Answers the menus' questions about their items, and records their commands.
struct Receiver : CMessenger {
    bool HandleMenu(const CMenuMessage& message) override
    {
        ++asked[message.ID().Value()];
        // Looks the answer up with find, since operator[] would add an empty function that throws
        // when called. Without an answer the result is false, which leaves the item to its
        // defaults.
        const auto answer = answers.find(message.ID().Value());
        if (answer != answers.end())
            answer->second(message);
        return answer != answers.end();
    }
    bool HandleCommand(const CCommandMessage& command) override
    {
        commands.push_back(command.ID());
        return true;
    }

    std::map<uint32_t, std::function<void(const CMenuMessage&)>> answers;
    std::map<uint32_t, int> asked;
    std::vector<CObjID> commands;
};

std::unique_ptr<CCommandItem> Item(const char* title, CItemID id, uint32_t options = kLive)
{
    return std::make_unique<CCommandItem>(title, id, options);
}

/// The menu items as the platform shows them: + enabled, - disabled, * checked, | separator.
std::vector<std::string> Shown(const CMenu& menu)
{
    std::vector<std::string> shown;
    // Reads the platform's menu and not the items of CMenu, so it also shows whether changes were
    // passed on. Groups don't appear as such, just the items in them.
    for (int index = 0; index < menu.NativeMenu().numberOfItems(); ++index) {
        const auto& item = *menu.NativeMenu().itemAtIndex(index);
        shown.push_back(item.isSeparatorItem()
                ? "|"
                : item.title() + (item.isEnabled() ? "+" : "-") + (item.state() ? "*" : ""));
    }
    return shown;
}

} // namespace

TEST(CMenu, ShowsTheItemsOfGroupsInOrder)
{
    TestProcess process;
    CMenu menu(kMenu, kLive);
    menu.Append(Item("Open", kOpen));
    // The group is still empty when Undo is added after it. What it receives later has to appear
    // in its place, between Open and Undo, and not at the end.
    CGroupItem& group = menu.Append(std::make_unique<CGroupItem>(kItem_NULL));
    menu.Append(Item("Undo", kUndo, kMenuItem_NoOptions));
    group.Append(std::make_unique<CSeparatorItem>());
    CCommandItem& save = group.Append(Item("Save && Close", kSave, kLive | kMenuItem_Checked));
    EXPECT_THAT(Shown(menu), ElementsAre("Open+", "|", "Save & Close+*", "Undo-"));
    EXPECT_EQ(save.GetPosition(), 2u);
    EXPECT_EQ(menu.LocateItemByPos(2), &save);
    EXPECT_EQ(menu.LocateItem(kSave), &save);

    group.Prepend(Item("New", CItemID("test/new")));
    EXPECT_THAT(Shown(menu), ElementsAre("Open+", "New+", "|", "Save & Close+*", "Undo-"));
    // The result is kept because it holds the group, and with it the item that save refers to. The
    // new text of save must then no longer reach the menu.
    const auto removed = menu.Remove(&group);
    EXPECT_THAT(Shown(menu), ElementsAre("Open+", "Undo-"));
    save.SetText("Elsewhere");
    menu.SetEnabled(false);
    EXPECT_THAT(Shown(menu), ElementsAre("Open-", "Undo-"));
}

TEST(CMenu, UsesItsReceiversAnswersOrTheDefaults)
{
    TestProcess process;
    Receiver receiver;
    CMenu menu(&receiver, "Edit", kMenu, kLive);
    // Three ways to end an update: Undo starts disabled and is changed by its answer, Save gets no
    // answer and isn't enabled by default, so it turns off, and Open has NoDefaults and keeps its
    // state without an answer.
    menu.Append(Item("Undo", kUndo, kMenuItem_NoOptions));
    menu.Append(std::make_unique<CCommandItem>(
        "Save", CKeyCommand(kKey_A, CKeyboardMod::kCommand), kSave, kMenuItem_Enabled));
    menu.Append(Item("Open", kOpen, kMenuItem_NoDefaults | kMenuItem_Enabled));

    receiver.answers[kUndo.Value()] = [](const CMenuMessage& message) {
        message.Enable();
        message.SetChecked(true);
        message.SetText("Undo Typing");
    };
    menu.Update();
    EXPECT_THAT(Shown(menu), ElementsAre("Undo Typing+*", "Save-", "Open+"));

    receiver.answers.clear();
    receiver.asked.clear();
    menu.Update(EMenuUpdate::Keys);
    EXPECT_THAT(Shown(menu), ElementsAre("Undo Typing+*", "Save-", "Open+"))
        << "only Save has a key, so the others aren't updated";
    EXPECT_EQ(receiver.asked[kSave.Value()], 1);
    EXPECT_EQ(receiver.asked[kUndo.Value()], 0);
    // A full update without answers takes back what the earlier answer changed: the text, the
    // check mark and the enabled state of Undo return to its own.
    menu.Update();
    EXPECT_THAT(Shown(menu), ElementsAre("Undo-", "Save-", "Open+"));
}

TEST(CMenu, CanBeChangedWhileItUpdates)
{
    TestProcess process;
    Receiver receiver;
    CMenu menu(&receiver, "File", kMenu, kLive);
    menu.Append(Item("Open", kOpen));
    CCommandItem& save = menu.Append(Item("Save", kSave));
    menu.Append(Item("Undo", kUndo));
    // Runs while the update is at Save. It moves the other items, deletes the one being asked
    // about and then still uses the message, which must cope with an item that is gone.
    receiver.answers[kSave.Value()] = [&](const CMenuMessage& message) {
        menu.Prepend(Item("First", CItemID("test/first")));
        menu.DisposeItem(&save);
        message.SetText("Gone");
    };
    menu.Update();
    EXPECT_THAT(Shown(menu), ElementsAre("First+", "Open+", "Undo+"));
    // First isn't checked, so the test leaves open whether an item added during an update is asked
    // about in the same one.
    for (const CItemID id : { kOpen, kSave, kUndo })
        EXPECT_EQ(receiver.asked[id.Value()], 1) << id.Value();
}

TEST(CMenu, SendsTheChosenCommandToItsOpener)
{
    struct : TestProcess {
        bool HandleCommand(const CCommandMessage& command) override
        {
            commands.push_back(command.ID());
            return true;
        }
        std::vector<CObjID> commands;
    } process;
    Receiver receiver;
    Receiver other;
    CMenu menu(&receiver, "File", kMenu, kLive);
    menu.Append(Item("Open", kOpen));
    menu.Append(Item("Save", kSave));
    platform::test::QueueAnswer({ .choice = 1, .paths = {} });
    // Choices count from 0, so 1 is Save. The opener replaces the menu's receiver for this popup
    // only, which is why GetReceiver still gives the old one afterwards.
    menu.Popup(&other, CMouseClick());
    EXPECT_THAT(other.commands, ElementsAre(kSave));
    EXPECT_EQ(menu.GetReceiver(), &receiver);
    EXPECT_EQ(gOpenMenuCount, 0);

    // Without a receiver, the command goes to the process.
    platform::test::QueueAnswer({ .choice = 0, .paths = {} });
    menu.Popup(nullptr, CMouseClick());
    EXPECT_THAT(process.commands, ElementsAre(kOpen));
    // The menu's own receiver is no fallback: neither popup sent it a command.
    EXPECT_TRUE(receiver.commands.empty());
}

TEST(CMenu, CanBeDeletedByItsOwnCommand)
{
    TestProcess process;
    auto menu = std::make_unique<CMenu>("File", kMenu, kLive);
    menu->Append(Item("Close", kOpen));
    struct Closer : CMessenger {
        explicit Closer(std::unique_ptr<CMenu>& menu)
            : menu(menu)
        {
        }
        bool HandleCommand(const CCommandMessage&) override
        {
            // Destroys the menu while its Popup is still running, so Popup must not use the menu
            // once the command is sent. Closer refers to the test's own pointer, which is
            // therefore empty afterwards.
            menu.reset();
            return true;
        }
        std::unique_ptr<CMenu>& menu;
    } closer(menu);
    platform::test::QueueAnswer({ .choice = 0, .paths = {} });
    menu->Popup(&closer, CMouseClick());
    EXPECT_FALSE(menu);
}

TEST(CAppleMenu, DisablesWhatTheDesktopDoesNotSupport)
{
    TestProcess process;
    CAppleMenu menu(kMenu);
    std::vector<std::string> enabled;
    const platform::NSMenu& native = menu.NativeMenu();
    for (int index = 0; index < native.numberOfItems(); ++index) {
        if (native.IsItemEnabled(*native.itemAtIndex(index)))
            enabled.push_back(native.itemAtIndex(index)->title());
    }
    // Quit is the one enabled item. Its title goes on with the name of the program, so just the
    // beginning is compared.
    EXPECT_THAT(enabled, ElementsAre(testing::StartsWith("Quit")));
}

TEST(CAppleMenu, ShowsTheNameOfTheProgram)
{
    TestProcess process;
    const CAppleMenu menu(kMenu);
    const platform::NSMenu& native = menu.NativeMenu();
    EXPECT_EQ(native.itemAtIndex(native.numberOfItems() - 1)->title(), "Quit test-controls");
}

TEST(CMenuBar, RestoresThePreviousMenuBar)
{
    TestProcess process;
    auto& application = *platform::NSApplication::sharedApplication();
    const auto host = CRetained<platform::NSMenu>::Adopt(new platform::NSMenu("host"));
    // Covers a program without a main menu and one that already had one. The cast gives both
    // entries the same type, which the list in braces needs.
    for (platform::NSMenu* former : { static_cast<platform::NSMenu*>(nullptr), host.Get() }) {
        application.setMainMenu(former);
        Receiver receiver;
        auto bar = std::make_unique<CMenuBar>(&receiver);
        CMenu& file = bar->Append(std::make_unique<CMenu>("&File", kMenu, kLive));
        CDesktop::Get()->InstallMenuBar(bar.get());
        bar->Prepend(std::make_unique<CAppleMenu>(CMenuID("test/apple")));

        platform::NSMenu& shown = *application.mainMenu();
        ASSERT_EQ(shown.numberOfItems(), 2);
        EXPECT_EQ(shown.itemAtIndex(1)->title(), "File");
        EXPECT_EQ(shown.itemAtIndex(1)->submenu(), &file.NativeMenu());
        EXPECT_FALSE(shown.itemAtIndex(0)->isEnabled()) << "nothing handles the program menu yet";
        file.SetText("Datei");
        file.SetEnabled(false);
        EXPECT_EQ(shown.itemAtIndex(1)->title(), "Datei");
        EXPECT_FALSE(shown.itemAtIndex(1)->isEnabled());
        EXPECT_TRUE(bar->RemoveID(kMenu));
        EXPECT_EQ(shown.numberOfItems(), 1);

        bar.reset();
        EXPECT_EQ(application.mainMenu(), former);
    }
    // The second round leaves host as the main menu, so it is taken out before the local reference
    // to it goes away.
    application.setMainMenu(nullptr);
}

TEST(CMenuBar, HandlesShortcutsThroughTheMainMenu)
{
    TestProcess process;
    Receiver receiver;
    CMenuBar bar(&receiver);
    CMenu& menu = bar.Append(std::make_unique<CMenu>("File", kMenu, kLive));
    menu.Append(std::make_unique<CCommandItem>("Save",
        CKeyCommand(kKey_A + 18, CKeyboardMod::kCommand | CKeyboardMod::kShift), kSave, kMenuItem_NoOptions));
    CDesktop::Get()->InstallMenuBar(&bar);
    const auto press = [](uint32_t modifiers) {
        platform::NSEventRecord record;
        record.type = platform::NSEventType::KeyDown;
        record.keyCode = 1;
        record.modifierFlags = modifiers;
        record.characters = u"S";
        record.charactersIgnoringModifiers = u"S";
        const auto event = CRetained<platform::NSEvent>::Adopt(new platform::NSEvent(record));
        return platform::NSApplication::sharedApplication()->mainMenu()->performKeyEquivalent(event.Get());
    };
    constexpr uint32_t commandShift = platform::NSCommandKeyMask | platform::NSShiftKeyMask;
    press(commandShift);
    EXPECT_TRUE(receiver.commands.empty()) << "the item isn't enabled";
    // The press itself asks the receiver about the item, even though it is disabled. That lets an
    // answer enable it just in time in the next press.
    EXPECT_EQ(receiver.asked[kSave.Value()], 1);
    receiver.answers[kSave.Value()] = [](const CMenuMessage& message) { message.Enable(); };
    menu.SetEnabled(false);
    EXPECT_TRUE(press(commandShift)) << "the receiver now enables it";
    // The modifiers have to match exactly: Command alone doesn't trigger Command-Shift, so the
    // three presses yield one command.
    EXPECT_FALSE(press(platform::NSCommandKeyMask));
    EXPECT_THAT(receiver.commands, ElementsAre(kSave));
}

TEST(CMenuBar, HandlesShortcutsInsideAModalDialog)
{
    test::ControlsProcess process;
    Receiver receiver;
    receiver.answers[kSave.Value()] = [](const CMenuMessage& message) { message.Enable(); };
    CMenuBar bar(&receiver);
    CCommandItem& save = bar.Append(std::make_unique<CMenu>("File", kMenu, kLive))
                             .Append(Item("Save", kSave, kMenuItem_NoOptions));
    CDesktop::Get()->InstallMenuBar(&bar);

    const struct {
        uint32_t key;
        uint16_t code;
        bool isTyping;
    } cases[] = {
        { kKey_A + 18, platform::kCode_S, false },
        { kKey_A + 18, platform::kCode_S, true },
        { kKey_Home, platform::kCode_Home, false },
        { kKey_Delete, platform::kCode_Delete, false },
    };
    for (const auto& [key, code, isTyping] : cases) {
        save.SetCommand(CKeyCommand(key, CKeyboardMod::kCommand));
        CDialog dialog(&process, kWin_CanBullseye, CWindowState(0, { 200, 100 }, { 20, 20 }), kID_NULL);
        dialog.Open();
        const auto& field = *new CEditString(
            dialog, { 10, 10, 100, 34 }, {}, {}, {}, kID_NULL, {}, dialog.ControlFont(), ETextAlign::Left, 0);
        if (isTyping)
            test::Click(field);
        EXPECT_EQ(field.IsEditable(), isTyping);
        // Run doesn't return until the dialog closes, so the key press is posted beforehand.
        // Closing is posted from inside, after the key press, so that the key is handled while the
        // dialog is still running.
        test::Post([&] {
            platform::test::PressKey(code, platform::NSCommandKeyMask);
            test::Post([&] { dialog.SetClosing(true); });
        });
        dialog.Run();
        // Takes the commands and leaves the list empty, so that each case sees just its own.
        EXPECT_THAT(std::exchange(receiver.commands, {}), ElementsAre(kSave));
    }
}

} // namespace Teskar
