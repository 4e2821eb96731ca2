#pragma once

#include "views/CView.h"

namespace Project {

[[noreturn]] void ThrowMissingControl(Teskar::CObjID id);

/// The control with an id inside a view. Throws if the layout doesn't have it, or if it is of another kind.
template <typename Control> Control& RequireControl(const Teskar::CView& view, Teskar::CObjID id)
{
    Control* const control = view.FindChild<Control>(id);
    if (!control)
        ThrowMissingControl(id);
    return *control;
}

} // namespace Project
