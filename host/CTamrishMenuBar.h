#pragma once

#include "app/CKeyCommand.h"
#include "controls/menus/CMenuBar.h"

#include <initializer_list>
#include <memory>

namespace Teskar {

/// A menu item, or a separator if it has no text.
struct CMenuEntry {
    const char* text = nullptr;
    CItemID id{};
    CKeyCommand key{};
    uint32_t options = kMenuItem_NoOptions;
};

// Plug-ins use the same menus as the host.
std::unique_ptr<CMenu> MakeMenu(
    const char* title, CMenuID id, std::initializer_list<CMenuEntry> entries = {});
/// The application menu.
std::unique_ptr<CMenu> MakeApplicationMenu(const CString& about, const CString& preferences);

/// Replaces the host's menu bar while a plug-in without its own is running.
class CTamrishMenuBar : public CMenuBar {
public:
    CTamrishMenuBar();
};

extern const CMenuID kMenu_QvImage;
extern const CMenuID kMenu_QvLayer;
extern const CMenuID kMenu_QvType;
extern const CMenuID kMenu_QvSelect;
extern const CMenuID kMenu_QvFilter;
extern const CMenuID kMenu_Qv3D;
extern const CItemID kCmnd_QvZoomIn;
extern const CItemID kCmnd_QvZoomOut;
extern const CItemID kCmnd_QvFitOnScreen;
extern const CItemID kCmnd_QvActualPixels;
extern const CItemID kCmnd_QvPrintSize;

} // namespace Teskar
