#pragma once

#include "tests/views/TestDesktop.h"

#include "graphics/CBrush.h"
#include "graphics/CColor.h"
#include "graphics/CSystemPort.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/NSImage.h"
#include "views/CPane.h"
#include "views/CViewState.h"
#include "views/windows/CWindow.h"

/// Shared by the tests of this folder: windows that are built in code, and panes that can be told apart.
namespace Teskar::test {

/// Fills itself with a colour, and records clicks.
class ColoredPane : public CPane {
public:
    ColoredPane(CView& parent, const CRectL& frame, uint32_t color, CFlags<uint32_t> options = 0,
        CFlags<uint32_t> binding = 0)
        : CPane(parent, frame, options, binding, {})
        , color(color)
    {
    }
    ~ColoredPane() override { DestructPane(); }

    void Draw(const CViewState& state) override
    {
        state.GetDrawPort()->FillRegion(state.GetDrawArea(), CBrush(CColor(color)));
    }
    void Click(const CMouseClick& click) override
    {
        clicks.push_back(click.Where());
        if (onClick)
            onClick();
    }

    uint32_t color;
    std::vector<CPointL> clicks;
    std::function<void()> onClick;
};

/// A window state with this position on the screen and this content size
inline CWindowState At(int32_t x, int32_t y, int32_t width, int32_t height)
{
    return CWindowState(kWinState_Normal, { x, y, x + width, y + height });
}

/// The colour of a pixel in a window's content
inline uint32_t PixelAt(const CWindow& window, int32_t x, int32_t y)
{
    const auto picture
        = CRetained<platform::NSImage>::Adopt(platform::test::CreatePicture(*window.GetOSWindow()));
    return picture->pixels[size_t(y) * size_t(picture->width) + size_t(x)] & 0xFFFFFF;
}

/// A window whose pixels can be read.
struct ShownWindow : CWindow {
    ShownWindow()
        : CWindow(CProcess::Get(), kWin_Dialog, kWin_CanMove, At(100, 100, 200, 100), "canvas", false)
    {
        BuildWindow();
    }
    ~ShownWindow() override { DestructWindow(); }

    uint32_t Pixel(int32_t x, int32_t y) const { return PixelAt(*this, x, y); }
};

} // namespace Teskar::test
