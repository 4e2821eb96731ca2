#pragma once

#include "controls/menus/CCommandItem.h"
#include "graphics/CMaskIcon.h"

namespace Teskar {

/// A command with a small icon before its title, which can be bold.
class CIconCommandItem : public CCommandItem {
public:
    CIconCommandItem(const CMaskIcon& icon, const CString& title, const CKeyCommand& command, CItemID id,
        CFlags<uint32_t> options);

protected:
    CRetained<platform::NSMenuItem> MakeNativeItem() override;
    void ShowTitle(platform::NSMenuItem& item) const override;

private:
    CMaskIcon fIcon;
};

} // namespace Teskar
