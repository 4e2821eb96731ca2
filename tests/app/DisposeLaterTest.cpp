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

std::vector<std::string> gSteps;

/// Tells when it goes.
struct Mortal : CMessenger {
    explicit Mortal(std::string name, const CMessenger* holder = nullptr)
        : name(std::move(name))
        , holder(holder)
    {
    }
    ~Mortal() override { gSteps.push_back(name); }
    const CMessenger* DisposalHolder() const override { return holder; }

    std::string name;
    const CMessenger* holder;
};

struct Document : CExecutable {
    explicit Document(CExecutable* owner = CProcess::Get())
        : CExecutable(owner, "document", true, true, false, true)
    {
    }
    ~Document() override { gSteps.push_back("deleted"); }
    bool RunStart() override
    {
        if (onRun)
            onRun();
        return true;
    }
    void RunEnd() override { gSteps.push_back("run ended"); }
    void DoClose() override
    {
        gSteps.push_back("closed");
        if (onClose)
            onClose();
    }
    std::function<void()> onRun;
    std::function<void()> onClose;
};

} // namespace

TEST(DisposeLater, WaitsForTheOutermostEvent)
{
    gSteps.clear();
    {
        const CEventScope outer;
        {
            const CEventScope inner;
            auto* first = new Mortal("first");
            DisposeLater(first);
            DisposeLater(first);
            DisposeLater(std::make_unique<Mortal*>(nullptr));
        }
        EXPECT_THAT(gSteps, IsEmpty());
        auto* second = new Mortal("second");
        DisposeLater(second);
        delete second;
        gSteps.push_back("event ends");
    }
    EXPECT_THAT(gSteps, ElementsAre("second", "event ends", "first"));
    DisposeLater(new Mortal("at once"));
    EXPECT_EQ(gSteps.back(), "at once");
}

TEST(DisposeLater, LetsNothingOutliveItsHolder)
{
    gSteps.clear();
    const CEventScope event;
    {
        Mortal window("window");
        DisposeLater(new Mortal("pane", &window));
        DisposeLater(new Mortal("other"));
        DeleteDisposedOf(window);
    }
    EXPECT_THAT(gSteps, ElementsAre("pane", "window"));
}

TEST(DisposeLater, TakesAnExecutableOutOfEverythingAtOnce)
{
    TestProcess process;
    gSteps.clear();
    Post([&] {
        auto* document = new Document;
        document->Open();
        EXPECT_TRUE(document->BecomeBullseye(false));
        CMessageEvent::Post(CValueMessage(), document, CMessageEvent::kMessenger, 0);
        DisposeLater(document);
        EXPECT_EQ(process.Locate("document"), nullptr);
        EXPECT_EQ(CMessenger::Bullseye(), &process);
        EXPECT_THAT(gSteps, ElementsAre("closed"));
    });
    process.RunQueue();
    EXPECT_THAT(gSteps, ElementsAre("closed", "deleted"));
}

TEST(DisposeLater, SparesWhatRuns)
{
    TestProcess process;
    const struct {
        const char* what;
        void (*end)(Document& document);
    } cases[] = {
        { "disposed of in its run", [](Document& document) { DisposeLater(&document); } },
        { "its owner closes", [](Document& document) { document.Owner()->Close(); } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        CExecutable owner(&process, false, false);
        owner.Open();
        gSteps.clear();
        auto* document = new Document(&owner);
        document->onRun = [&] { Post([&] { c.end(*document); }); };
        document->Run();
        EXPECT_THAT(gSteps, ElementsAre("closed", "run ended", "deleted"));
    }
}

TEST(DisposeLater, PassesOnWhatFailedAndEndsAllTheSame)
{
    TestProcess process;
    gSteps.clear();
    auto* document = new Document;
    document->Open();
    document->onClose = [] { throw CError("close", "", false, true); };
    EXPECT_THROW(DisposeLater(document), CError);
    EXPECT_THAT(gSteps, ElementsAre("closed", "deleted"));
    EXPECT_THAT(Alerts(), IsEmpty());
}

TEST(DisposeLater, CountsATimersTickAsAnEvent)
{
    TestProcess process;
    gSteps.clear();
    CTimer timer(
        CSystemTime(0.001),
        [](CTimer& timer, const CSystemTime&, const CSystemTime&, void*) {
            timer.StopTicking();
            DisposeLater(new Mortal("gone"));
            gSteps.push_back("tick");
            CProcess::Get()->SetClosing(true);
        },
        nullptr, nullptr);
    timer.StartTicking();
    process.Run();
    EXPECT_THAT(gSteps, ElementsAre("tick", "gone"));
}
