#pragma once

#include "foundation/CPoint.h"

#include <cstdint>

namespace platform {
class OpaqueIconRef;
}

namespace Teskar {

/// The picture of a menu item. Holds a reference to a platform icon.
class CMaskIcon {
public:
    CMaskIcon() = default;
    explicit CMaskIcon(platform::OpaqueIconRef* icon);
    CMaskIcon(const CMaskIcon& other);
    CMaskIcon& operator=(CMaskIcon other);
    ~CMaskIcon();

    platform::OpaqueIconRef* IconRef() const { return fIcon; }
    int32_t Width() const { return fIcon ? kSide : 0; }
    int32_t Height() const { return Width(); }
    CPointL Dimensions() const { return { Width(), Height() }; }

private:
    static constexpr int32_t kSide = 128;

    platform::OpaqueIconRef* fIcon = nullptr;
};

} // namespace Teskar
