#include "TestProcess.h"

#include "app/CTimer.h"
#include "app/CValueMessage.h"
#include "app/DisposeLater.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> gDisposalSteps;

/// Records when it is deleted.
struct Mortal : CMessenger {
    explicit Mortal(std::string name, const CMessenger* holder = nullptr)
        : name(std::move(name))
        , holder(holder)
    {
    }
    ~Mortal() override { gDisposalSteps.push_back(name); }
    const CMessenger* DisposalHolder() const override { return holder; }

    std::string name;
    const CMessenger* holder;
};

struct LateDocument : CExecutable {
    explicit LateDocument(CExecutable* owner = CProcess::Get())
        : CExecutable(owner, "document", true, true, false, true)
    {
    }
    ~LateDocument() override { gDisposalSteps.push_back("deleted"); }
    bool RunStart() override
    {
        if (onRun)
            onRun();
        return true;
    }
    void RunEnd() override { gDisposalSteps.push_back("run ended"); }
    void DoClose() override
    {
        gDisposalSteps.push_back("closed");
        if (onClose)
            onClose();
    }
    std::function<void()> onRun;
    std::function<void()> onClose;
};

} // namespace

TEST(DisposeLater, WaitsForTheOutermostEvent)
{
    gDisposalSteps.clear();
    {
        const CEventScope outer;
        {
            const CEventScope inner;
            auto* first = new Mortal("first");
            DisposeLater(first);
            DisposeLater(first);
            DisposeLater(std::make_unique<Mortal*>(nullptr));
        }
        EXPECT_THAT(gDisposalSteps, IsEmpty());
        auto* second = new Mortal("second");
        DisposeLater(second);
        delete second;
        gDisposalSteps.push_back("event ends");
    }
    EXPECT_THAT(gDisposalSteps, ElementsAre("second", "event ends", "first"));
    DisposeLater(new Mortal("at once"));
    EXPECT_EQ(gDisposalSteps.back(), "at once");
}

TEST(DisposeLater, DeletesObjectsBeforeTheirHolder)
{
    gDisposalSteps.clear();
    const CEventScope event;
    {
        Mortal window("window");
        DisposeLater(new Mortal("pane", &window));
        DisposeLater(new Mortal("other"));
        DeleteDisposedOf(window);
    }
    EXPECT_THAT(gDisposalSteps, ElementsAre("pane", "window"));
}

TEST(DisposeLater, DetachesExecutablesImmediately)
{
    TestProcess process;
    gDisposalSteps.clear();
    Post([&] {
        auto* document = new LateDocument;
        document->Open();
        EXPECT_TRUE(document->BecomeBullseye());
        CMessageEvent::Post(CValueMessage(), document, CMessageEvent::kMessenger, 0);
        DisposeLater(document);
        EXPECT_EQ(process.Locate("document"), nullptr);
        EXPECT_EQ(CMessenger::Bullseye(), &process);
        EXPECT_THAT(gDisposalSteps, ElementsAre("closed"));
    });
    process.RunQueue();
    EXPECT_THAT(gDisposalSteps, ElementsAre("closed", "deleted"));
}

TEST(DisposeLater, WaitsForRunningExecutables)
{
    TestProcess process;
    const struct {
        const char* what;
        void (*end)(LateDocument& document);
    } cases[] = {
        { "disposed of in its run", [](LateDocument& document) { DisposeLater(&document); } },
        { "its owner closes", [](LateDocument& document) { document.Owner()->Close(); } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        CExecutable owner(&process, false, false);
        owner.Open();
        gDisposalSteps.clear();
        auto* document = new LateDocument(&owner);
        document->onRun = [&] { Post([&] { c.end(*document); }); };
        document->Run();
        EXPECT_THAT(gDisposalSteps, ElementsAre("closed", "run ended", "deleted"));
    }
}

TEST(DisposeLater, RethrowsErrorsButStillDeletes)
{
    TestProcess process;
    gDisposalSteps.clear();
    auto* document = new LateDocument;
    document->Open();
    document->onClose = [] { throw CError("close", "", false, true); };
    EXPECT_THROW(DisposeLater(document), CError);
    EXPECT_THAT(gDisposalSteps, ElementsAre("closed", "deleted"));
    EXPECT_THAT(Alerts(), IsEmpty());
}

TEST(DisposeLater, TreatsATimerTickAsAnEvent)
{
    TestProcess process;
    gDisposalSteps.clear();
    CTimer timer(
        CSystemTime(0.001),
        [](CTimer& timer, const CSystemTime&, const CSystemTime&, void*) {
            timer.StopTicking();
            DisposeLater(new Mortal("gone"));
            gDisposalSteps.push_back("tick");
            CProcess::Get()->SetClosing(true);
        },
        nullptr, nullptr);
    timer.StartTicking();
    process.Run();
    EXPECT_THAT(gDisposalSteps, ElementsAre("tick", "gone"));
}
