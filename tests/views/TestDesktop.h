#pragma once

#include "foundation/ScreenPoints.h"
#include "tests/app/PluginResources.h"
#include "tests/app/TestProcess.h"
#include "views/CView.h"

/// What the tests of all rooms with windows share: a process for them, and the mouse.
namespace Teskar::test {

/// A process with the plug-in's resources.
class TestDesktop : public TestProcess {
    PluginResources fResources;
};

/// A local point, as input is given
inline platform::NSPoint OnScreen(const CView& view, const CPointL& local)
{
    CPointL where = local;
    view.LocalToGlobal(where);
    return TranslateScreenCPointToCG(where);
}

/// Presses, moves and releases the mouse. Each step has a turn of the loop to itself, so that no two
/// movements become one.
inline void Drag(const CView& view, const CPointL& from, const std::vector<CPointL>& path)
{
    // The press isn't the second one of a double click, however fast the test is.
    CView::VoidMultiClick();
    platform::test::PressMouse(OnScreen(view, from));
    for (const CPointL& point : path)
        Post([at = OnScreen(view, point)] { platform::test::MoveMouse(at); });
    Post([at = OnScreen(view, path.empty() ? from : path.back())] { platform::test::ReleaseMouse(at); });
    Serve();
}

} // namespace Teskar::test
