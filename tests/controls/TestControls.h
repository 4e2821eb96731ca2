#pragma once

#include "app/DisposeLater.h"
#include "foundation/Framework.h"
#include "foundation/ScreenPoints.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/TestSeam.h"
#include "platform/drawing/NSImage.h"
#include "platform/files/Resources.h"
#include "tests/app/TestProcess.h"
#include "tests/controls/RecordingWindow.h"
#include "views/CPane.h"

#include <filesystem>

namespace Teskar::test {

/// A process with the plug-in's pictures and cursors.
class ControlsProcess : public TestProcess {
public:
    ControlsProcess() { ClearResourceRefNum(); }
    ~ControlsProcess() override
    {
        platform::CloseResFile(fFile);
        ClearResourceRefNum();
    }

private:
    int16_t fFile
        = platform::OpenResFile(std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path()
            / "Lumifuse.plugin/resources");
};

/// Lets everything happen that waits.
inline void Serve()
{
    auto& application = *platform::NSApplication::sharedApplication();
    const platform::NSAutoreleasePool pool;
    while (platform::NSEvent* event = application.nextEventMatchingMask(platform::NSAnyEventMask,
               platform::GetCurrentEventTime() + 0.02, platform::NSRunLoopMode::Default, true))
        application.sendEvent(event);
}

/// The place on the screen that is a part of a pane's way from its top left to its bottom right.
inline platform::NSPoint PlaceIn(const CPane& pane, double x = 0.5, double y = 0.5)
{
    const CRectL& view = pane.GetView();
    CPointL place(view.left + int32_t(view.Width() * x), view.top + int32_t(view.Height() * y));
    pane.LocalToGlobal(place);
    return TranslateScreenCPointToCG(place);
}

inline platform::NSPoint OnScreen(const CView& view, const CPointL& local)
{
    CPointL place = local;
    view.LocalToGlobal(place);
    return TranslateScreenCPointToCG(place);
}

/// Each step has a turn of the loop to itself, so that no two movements become one.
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

inline void PressKey(uint16_t key, uint32_t modifiers = 0)
{
    platform::test::PressKey(key, modifiers);
    platform::test::ReleaseKey(key, modifiers);
    Serve();
}

/// Holds a modifier key for as long as it lives.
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

// Keys by their codes
enum EKeyCode : uint16_t {
    kCode_Return = 36,
    kCode_Tab = 48,
    kCode_Escape = 53,
    kCode_Command = 55,
    kCode_Shift = 56,
    kCode_Option = 58,
    kCode_Home = 115,
    kCode_PageUp = 116,
    kCode_End = 119,
    kCode_PageDown = 121,
    kCode_Left = 123,
    kCode_Right = 124,
    kCode_Down = 125,
    kCode_Up = 126,
};

/// What a window shows when all is painted, as rows of pixels
inline std::vector<uint32_t> Pixels(const CWindow& window)
{
    platform::NSImage* const picture = platform::test::CreatePicture(*window.GetOSWindow());
    std::vector<uint32_t> pixels = picture->pixels;
    picture->release();
    return pixels;
}

inline void Click(const CPane& pane, double x = 0.5, double y = 0.5)
{
    platform::test::Click(PlaceIn(pane, x, y));
    Serve();
}

} // namespace Teskar::test
