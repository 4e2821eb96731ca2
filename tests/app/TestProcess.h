#pragma once

#include "app/CProcess.h"
#include "foundation/CException.h"
#include "foundation/Hooks.h"
#include "platform/Clock.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/TestSeam.h"

#include <functional>
#include <string>
#include <vector>

/// Shared by the tests of this folder: a process that runs in an existing application, and work for it.
namespace Teskar::test {

using platform::test::Serve;
using enum platform::EKeyCode;

/// Queued work that is defined by the test.
class Task : public CProcessEvent {
public:
    Task(std::function<void()> work, int8_t priority)
        : CProcessEvent(priority)
        , fWork(std::move(work))
    {
    }

    void Execute() override { fWork(); }

private:
    std::function<void()> fWork;
};

inline void Post(std::function<void()> work, int8_t priority = 0)
{
    CProcess::Get()->PostProcessEvent(std::make_unique<Task>(std::move(work), priority));
}

/// Runs the event loop until it would sleep. Returns whether there was an event, which is discarded.
inline bool Turn()
{
    return platform::test::NextEvent();
}

/// The error messages that the user would have seen.
inline std::vector<std::string>& Alerts()
{
    static std::vector<std::string> alerts;
    return alerts;
}

/// A process that adds its error messages to `Alerts`.
struct TestProcess : CProcess {
    TestProcess()
        : CProcess(false)
    {
        Alerts().clear();
        Hooks().showAlert = [](const CString& message, const CString&, const CString&) {
            Alerts().push_back(std::string(message.View()));
        };
    }
    ~TestProcess() override { Hooks().showAlert = nullptr; }

    /// Runs until all queued work is done.
    void RunQueue()
    {
        Post([this] { SetClosing(true); }, INT8_MIN);
        Run();
    }

private:
    platform::NSAutoreleasePool fPool;
};

} // namespace Teskar::test
