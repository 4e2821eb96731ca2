#pragma once

#include "app/CKeyCommand.h"
#include "controls/menus/CMenuBar.h"

#include <initializer_list>
#include <memory>

namespace Teskar {

/// An entry of a menu. Without a text it is a separator.
struct CMenuEntry {
    const char* text = nullptr;
    CItemID id{};
    CKeyCommand key{};
    uint32_t options = kMenuItem_NoOptions;
};

// The menus of plug-ins repeat those of the host.
std::unique_ptr<CMenu> MakeMenu(
    const char* title, CMenuID id, std::initializer_list<CMenuEntry> entries = {});
/// The menu with the program's name.
std::unique_ptr<CMenu> MakeApplicationMenu(const CString& about, const CString& preferences);

/// Stands in for the host's menu bar while a plug-in without one of its own runs.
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
