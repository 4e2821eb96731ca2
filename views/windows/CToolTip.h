#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/desktop/NSScreen.h"

#include <cstdint>
#include <string>

namespace platform {
class NSTextField;
class NSWindow;
} // namespace platform

namespace Teskar {

enum class ETipPlacement : int32_t;

/// The window in which a tip shows its text: small, without a frame, and out of the mouse's way.
class CToolTip {
public:
    CToolTip();
    CToolTip(const CToolTip&) = delete;
    CToolTip& operator=(const CToolTip&) = delete;
    ~CToolTip();

    /// Opens beside a rectangle, wholly on the screen. The text is shown as it is.
    void Show(const std::string& text, const platform::NSRect& hot, ETipPlacement placement,
        const platform::NSScreen& screen);
    platform::NSRect Frame() const;

private:
    platform::NSWindow* fWindow;
    platform::NSTextField* fText;
};

} // namespace Teskar
