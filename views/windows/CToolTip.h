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

/// The small, frameless window in which a tip shows its text.
class CToolTip {
public:
    CToolTip();
    CToolTip(const CToolTip&) = delete;
    CToolTip& operator=(const CToolTip&) = delete;
    ~CToolTip();

    /// Opens next to a rectangle, and keeps the window on the screen. The text is shown as it is.
    void Show(const std::string& text, const platform::NSRect& hot, ETipPlacement placement,
        const platform::NSScreen& screen);
    platform::NSRect Frame() const;

private:
    platform::NSWindow* fWindow;
    platform::NSTextField* fText;
};

} // namespace Teskar
