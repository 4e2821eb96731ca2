/*
 * Builds the application menu with its standard entries for services, hiding and quitting. The
 * constructor adds a placeholder item to the CMenu, but the entries themselves go straight into
 * the native menu, so the CMenu has no items of its own for them. Their titles pass through
 * WithProgramName(), and Quit() hands the request to the CProcess.
 */
#include "controls/menus/CAppleMenu.h"

#include "app/CommandIds.h"
#include "app/CProcess.h"
#include "app/DisposeLater.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/files/Bundle.h"

namespace Teskar {

namespace {

// The name takes the place of ^0; a title without it, such as Show All, gets no name.
std::string WithProgramName(const char* text)
{
    CString name;
    name.AssignUTF8(platform::CFBundleGetMainName());
    CString title(text);
    title.ConvertZString().ReplaceHatParam(0, name);
    return std::string(title.View());
}

void Quit()
{
    HandleEvent([] {
        THandlerInfo info;
        if (CProcess* process = CProcess::Get())
            process->HandleAppQuit(info);
    });
}

} // namespace

CAppleItems::CAppleItems()
    : CMenuItem(kItem_AppleItems)
{
}

CAppleMenu::CAppleMenu(CMenuID id)
    : CMenu(CString(U'\x14'), id, {})
{
    Append(std::make_unique<CAppleItems>());

    auto& application = *platform::NSApplication::sharedApplication();
    platform::NSMenu& menu = NativeMenu();
    // The CMenu constructor has turned this off, but the entries below depend on it: whether they
    // have an action decides if they are enabled.
    menu.setAutoenablesItems(true);
    application.setAppleMenu(&menu);
    const auto add = [&](const char* title, std::function<void()> action = {}, const char* key = "") {
        return menu.insertItemWithTitle(WithProgramName(title), std::move(action), key, menu.numberOfItems());
    };
    const auto addSeparator = [&] { menu.addItem(platform::NSMenuItem::separatorItem()); };

    addSeparator();
    // The desktop doesn't provide any services.
    const auto services = CRetained<platform::NSMenu>::Adopt(new platform::NSMenu);
    auto* const servicesItem = add("$$$/Teskar/Menu/System/Services=Services");
    servicesItem->setSubmenu(services.Get());
    servicesItem->setEnabled(false);
    application.setServicesMenu(services.Get());
    addSeparator();
    // The desktop has its own way of hiding applications. Without an action, these entries are disabled.
    add("$$$/Teskar/Menu/System/HideProductName=Hide ^0", {}, "h");
    // Hide has the same letter, so this entry needs the Option key as well.
    add("$$$/Teskar/Menu/System/HideOthers=Hide Others", {}, "h")
        ->setKeyEquivalentModifierMask(platform::NSCommandKeyMask | platform::NSAlternateKeyMask);
    add("$$$/Teskar/Menu/System/ShowAll=Show All");
    addSeparator();
    add("$$$/Teskar/Menu/System/QuitProductName=Quit ^0", Quit, "q");
}

} // namespace Teskar
