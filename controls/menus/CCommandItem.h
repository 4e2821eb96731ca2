#pragma once

#include "controls/menus/CTextItem.h"

namespace Teskar {

/// Sends its id as a command to the menu's receiver.
class CCommandItem : public CTextItem {
public:
    using CTextItem::CTextItem;

    bool HandleSelect(const CMenuSelection& selection) override;
};

} // namespace Teskar
