/*
 * Checks how failures reach the user and how shared services are torn down. Guarded runs a
 * function, catches what it throws and reports it through the hooks, which the tests replace to
 * record alerts and beeps. The hooks are global, so each test that sets them resets them at its
 * end. The service tests record destructor calls in a string to check the order of disposal.
 */
#include "foundation/CException.h"
#include "foundation/CReporter.h"
#include "foundation/CService.h"
#include "foundation/Framework.h"
#include "foundation/Hooks.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>

using namespace Teskar;

namespace {

struct Alert {
    std::string message, information;

    bool operator==(const Alert&) const = default;
};
std::vector<Alert> gAlerts;
int gBeeps = 0;

void WatchReports()
{
    gAlerts.clear();
    gBeeps = 0;
    // The hook has no captures, so it writes to the globals. It converts copies, because the
    // parameters are const.
    Hooks().showAlert = [](const CString& message, const CString& information, const CString&) {
        gAlerts.push_back({ std::string(CString(message).ConvertZString().View()),
            std::string(CString(information).ConvertZString().View()) });
    };
    Hooks().beep = [] { ++gBeeps; };
}

} // namespace

TEST(CReporter, ShowsErrorsAccordingToTheirKind)
{
    WatchReports();
    const Alert nothingKnown{ "The operation could not be completed.", "" };
    // The last argument of CError chooses between an alert and a mere beep, and a cancellation
    // gives neither. The text of a standard exception is not shown to the user; a general message
    // replaces it.
    struct {
        const char* what;
        void (*fail)();
        std::vector<Alert> alerts;
        int beeps;
    } cases[] = {
        { "a full disk", [] { throw CSystemError(-34); },
            { { "The operation could not be completed.", "The disk is full." } }, 0 },
        { "an unknown status", [] { throw CSystemError(12345); },
            { { "The operation could not be completed.",
                "An unknown operating system error has occurred." } },
            0 },
        { "an error without a task", [] { throw CError("Why", false, true); }, { { "Why", "" } }, 0 },
        { "task and error", [] { throw CError("What", "Why", false, true); }, { { "What", "Why" } }, 0 },
        { "a cancellation", [] { throw CAbort(true, false); }, {}, 0 },
        { "a small mishap", [] { throw CError("Why", false, false); }, {}, 1 },
        { "a standard exception", [] { throw std::runtime_error("secret detail"); }, { nothingKnown }, 0 },
        { "anything else", [] { throw 7; }, { nothingKnown }, 0 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        gAlerts.clear();
        gBeeps = 0;
        Guarded(c.fail);
        EXPECT_EQ(gAlerts, c.alerts);
        EXPECT_EQ(gBeeps, c.beeps);
    }
    Hooks() = {};
}

TEST(CReporter, DoesNotOpenAlertsOverAlerts)
{
    static int alerts = 0;
    // Fails in both possible ways while its alert is open: through a nested Guarded and by
    // throwing itself. Neither may call the hook again, so the count stays 1.
    Hooks().showAlert = [](const CString&, const CString&, const CString&) {
        ++alerts;
        Guarded([] { throw CSystemError(1); });
        throw CSystemError(2);
    };
    testing::internal::CaptureStderr();
    Guarded([] { throw CError("Why", false, true); });
    EXPECT_EQ(alerts, 1);
    EXPECT_TRUE(testing::internal::GetCapturedStderr().ends_with("test-foundation: Why\n"))
        << "errors that can't be shown are written to standard error";
    Hooks() = {};
}

TEST(DebugMessage, IsPassedToTheMainThread)
{
    TeskarInitialize();
    static int posted = 0;
    Hooks().postDebugLine = [](const char*, const char*, int, bool) { ++posted; };
    // Joined before the counter is read, so the two threads never use it at once.
    std::thread([] { DebugMessage("text", "file", 1, true); }).join();
    EXPECT_EQ(posted, 1);
    // On the main thread the same call throws instead of posting.
    EXPECT_THROW(DebugMessage("text", "file", 1, true), CDebugError);
    EXPECT_EQ(posted, 1);
    Hooks() = {};
}

namespace {

std::string gDisposed;

// Each letter makes a separate type with its own service and its own failure switch.
template <char Name> struct Managed {
    Managed()
    {
        if (shouldFail)
            throw std::runtime_error("no");
    }
    ~Managed() { gDisposed.push_back(Name); }

    static CServiceT<Managed>& Service()
    {
        static CServiceT<Managed> service;
        return service;
    }
    static inline bool shouldFail = false;
};

} // namespace

TEST(CService, IsDisposedNewestFirst)
{
    // With false, Get only looks and does not create the object.
    EXPECT_EQ(Managed<'A'>::Service().Get(false), nullptr);
    Managed<'A'>::Service().Get();
    Managed<'B'>::Service().Get();
    Managed<'C'>::Service().Get();
    // A repeated Get must not renew the place of A in the order, or A would be disposed first.
    Managed<'A'>::Service().Get();
    CService::DisposeAll();
    EXPECT_EQ(gDisposed, "CBA");
    EXPECT_EQ(Managed<'A'>::Service().Get(false), nullptr);
}

TEST(CService, CanBeCreatedAgainAfterAFailedReset)
{
    using Service = Managed<'X'>;
    Service::Service().Get();
    Service::shouldFail = true;
    // The old object is already gone when the constructor throws, so the service must end up empty
    // and not point to it.
    EXPECT_THROW(Service::Service().Reset(), std::runtime_error);
    EXPECT_EQ(Service::Service().Get(false), nullptr);
    Service::shouldFail = false;
    EXPECT_NE(Service::Service().Get(), nullptr);
    // Drops the letters logged so far, including the one from the failed Reset.
    gDisposed.clear();
    CService::DisposeAll();
    EXPECT_EQ(gDisposed, "X");
}
