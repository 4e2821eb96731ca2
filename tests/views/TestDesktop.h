#pragma once

#include "foundation/ScreenPoints.h"
#include "tests/app/PluginResources.h"
#include "tests/app/TestProcess.h"
#include "views/CView.h"

/// Shared by the tests of all folders with windows: a process, and the mouse.
namespace Teskar::test {

/// A process with the plug-in's resources.
class TestDesktop : public TestProcess {
    PluginResources fResources;
};

/// Converts a point in a view to the screen coordinates of input events.
inline platform::NSPoint OnScreen(const CView& view, const CPointL& local)
{
    CPointL where = local;
    view.LocalToGlobal(where);
    return TranslateScreenCPointToCG(where);
}

/// Presses, moves and releases the mouse. Each step gets its own turn of the event loop, so that movements
/// aren't combined.
inline void Drag(const CView& view, const CPointL& from, const std::vector<CPointL>& path)
{
    // However fast the test is, the press must not count as a double click.
    CView::VoidMultiClick();
    platform::test::PressMouse(OnScreen(view, from));
    for (const CPointL& point : path)
        Post([at = OnScreen(view, point)] { platform::test::MoveMouse(at); });
    Post([at = OnScreen(view, path.empty() ? from : path.back())] { platform::test::ReleaseMouse(at); });
    Serve();
}

} // namespace Teskar::test
