#pragma once

#include "views/CView.h"

namespace Project {

[[noreturn]] void ThrowMissingControl(Teskar::CObjID id);

/// The control below a view that has an id. Throws when the layout has none, or something else in its place.
template <typename Control> Control& RequireControl(const Teskar::CView& view, Teskar::CObjID id)
{
    Control* const control = view.FindChild<Control>(id);
    if (!control)
        ThrowMissingControl(id);
    return *control;
}

} // namespace Project
