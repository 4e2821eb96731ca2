#pragma once

#include "app/CMessage.h"

namespace Teskar {

class CMenuItem;

/// A command, identified by its id.
class CCommandMessage : public CMessage {
public:
    using CMessage::CMessage;

    std::unique_ptr<CMessage> Clone() const override { return std::make_unique<CCommandMessage>(*this); }
};

/// The command of a menu item, with the item's id.
class CMenuCommand : public CCommandMessage {
public:
    CMenuCommand(CItemID id, CMenuItem& item)
        : CCommandMessage(id)
        , fItem(&item)
    {
    }

    std::unique_ptr<CMessage> Clone() const override { return std::make_unique<CMenuCommand>(*this); }

    CMenuItem* Item() const { return fItem; }

private:
    CMenuItem* fItem;
};

} // namespace Teskar
