#pragma once

#include "app/DisposeLater.h"
#include "platform/drawing/NSImage.h"
#include "tests/controls/RecordingWindow.h"
#include "tests/views/TestDesktop.h"
#include "views/CPane.h"

namespace Teskar::test {

using ControlsProcess = TestDesktop;

/// A place in a pane, in screen coordinates. `x` and `y` run from 0 at the top left to 1 at the bottom right.
inline platform::NSPoint PlaceIn(const CPane& pane, double x = 0.5, double y = 0.5)
{
    const CRectL& view = pane.GetView();
    CPointL place(view.left + int32_t(view.Width() * x), view.top + int32_t(view.Height() * y));
    pane.LocalToGlobal(place);
    return TranslateScreenCPointToCG(place);
}

inline void PressKey(uint16_t key, uint32_t modifiers = 0)
{
    platform::test::PressKey(key, modifiers);
    platform::test::ReleaseKey(key, modifiers);
    Serve();
}

/// Holds a modifier key down for as long as it exists.
class HeldKey {
public:
    explicit HeldKey(uint16_t key)
        : fKey(key)
    {
        platform::test::PressKey(key);
        Serve();
    }
    HeldKey(const HeldKey&) = delete;
    ~HeldKey()
    {
        platform::test::ReleaseKey(fKey);
        Serve();
    }

private:
    uint16_t fKey;
};

/// The pixels of a window, row by row, after everything has been painted
inline std::vector<uint32_t> Pixels(const CWindow& window)
{
    platform::NSImage* const picture = platform::test::CreatePicture(*window.GetOSWindow());
    std::vector<uint32_t> pixels = picture->pixels;
    picture->release();
    return pixels;
}

/// The pixels of a pane that isn't scrolled, row by row
inline std::vector<uint32_t> PixelsOf(const CPane& pane)
{
    const std::vector<uint32_t> all = Pixels(*pane.GetWindow());
    const CPointL content = pane.GetWindow()->GetView().Size();
    const auto menuBarHeight = int32_t(all.size()) / content.x - content.y;
    CRectL area = pane.GetView();
    pane.LocalToPort(area);
    std::vector<uint32_t> pixels;
    for (int32_t y = area.top; y < area.bottom; ++y) {
        const auto row = all.begin() + (y + menuBarHeight) * content.x;
        pixels.insert(pixels.end(), row + area.left, row + area.right);
    }
    return pixels;
}

inline void Click(const CPane& pane, double x = 0.5, double y = 0.5)
{
    platform::test::Click(PlaceIn(pane, x, y));
    Serve();
}

} // namespace Teskar::test
