#pragma once

#include "tests/app/TestProcess.h"

#include "foundation/Framework.h"
#include "foundation/ScreenPoints.h"
#include "graphics/CBrush.h"
#include "graphics/CColor.h"
#include "graphics/CSystemPort.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"
#include "platform/drawing/NSImage.h"
#include "platform/files/Resources.h"
#include "views/CPane.h"
#include "views/CViewState.h"
#include "views/windows/CWindow.h"

#include <filesystem>

/// What the tests of this room share: windows that are built in code, and panes that can be told apart.
namespace Teskar::test {

/// Fills itself with one colour, and writes down what happens to it.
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

/// A process with the plug-in's resources, from which cursors come.
class TestDesktop : public TestProcess {
public:
    TestDesktop()
    {
        const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
        fResources = platform::OpenResFile(program.parent_path().parent_path() / "Lumifuse.plugin/resources");
        ClearResourceRefNum();
    }
    ~TestDesktop() override
    {
        platform::CloseResFile(fResources);
        ClearResourceRefNum();
    }

private:
    int16_t fResources;
};

/// At a place on the screen, with content of a size
inline CWindowState At(int32_t x, int32_t y, int32_t width, int32_t height)
{
    return CWindowState(kWinState_Normal, { x, y, x + width, y + height });
}

/// The colour that a window shows at a point of its content
inline uint32_t PixelAt(const CWindow& window, int32_t x, int32_t y)
{
    const auto picture
        = CRetained<platform::NSImage>::Adopt(platform::test::CreatePicture(*window.GetOSWindow()));
    return picture->pixels[size_t(y) * size_t(picture->width) + size_t(x)] & 0xFFFFFF;
}

/// A window that is shown, with its pixels.
struct Canvas : CWindow {
    Canvas()
        : CWindow(CProcess::Get(), kWin_Dialog, kWin_CanMove, At(100, 100, 200, 100), "canvas", false)
    {
        BuildWindow();
    }
    ~Canvas() override { DestructWindow(); }

    uint32_t Pixel(int32_t x, int32_t y) const { return PixelAt(*this, x, y); }
};

/// A local point, as input is given
inline platform::NSPoint OnScreen(const CView& view, const CPointL& local)
{
    CPointL where = local;
    view.LocalToGlobal(where);
    return TranslateScreenCPointToCG(where);
}

/// Lets everything happen that waits.
inline void Serve()
{
    auto* const application = platform::NSApplication::sharedApplication();
    for (;;) {
        const platform::NSAutoreleasePool pool;
        platform::NSEvent* const event = application->nextEventMatchingMask(platform::NSAnyEventMask,
            platform::GetCurrentEventTime() + 0.002, platform::NSRunLoopMode::Default, true);
        if (!event)
            return;
        application->sendEvent(event);
    }
}

/// Presses, moves and releases the mouse. Each step has a turn of the loop to itself, so that no two
/// movements become one.
inline void Drag(const CView& view, const CPointL& from, const std::vector<CPointL>& path)
{
    platform::test::PressMouse(OnScreen(view, from));
    for (const CPointL& point : path)
        Post([at = OnScreen(view, point)] { platform::test::MoveMouse(at); });
    Post([at = OnScreen(view, path.empty() ? from : path.back())] { platform::test::ReleaseMouse(at); });
    Serve();
}

} // namespace Teskar::test
