#pragma once

#include "foundation/Framework.h"
#include "foundation/ScreenPoints.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/TestSeam.h"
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

inline void Click(const CPane& pane, double x = 0.5, double y = 0.5)
{
    platform::test::Click(PlaceIn(pane, x, y));
    Serve();
}

} // namespace Teskar::test
