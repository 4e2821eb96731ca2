#pragma once

#include "views/CPane.h"

namespace Teskar {

/// The base class of drawn controls that look different while the mouse is over them.
class CHoverPane : public CPane {
public:
    using CPane::CPane;

    void MouseEnter(const CMouseState&) override { ShowHover(true); }
    void MouseMove(const CMouseState&) override { ShowHover(true); }
    void MouseMoveContextual(const CMouseState&) override { ShowHover(true); }
    void MouseLeave() override { ShowHover(false); }

protected:
    virtual void ShowHover(bool isOver) = 0;
};

} // namespace Teskar
