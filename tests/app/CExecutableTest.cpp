/*
 * Checks the life of a tree of executables: opening, asking, closing, suspending and deleting,
 * also when a hook throws or deletes part of the tree. Recorder writes each hook it receives to
 * the shared gExecutableSteps and can run one callback from inside that hook, which is how the
 * tests delete or fail at an exact moment. The tests build a tree, clear the steps, make one call
 * on the owner and compare the steps that follow. The last two tests add a process, to check names
 * and the focus as well.
 */
#include "TestProcess.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> gExecutableSteps;

/// Records what happens to it, and runs the test's callback at each step.
class Recorder : public CExecutable {
public:
    Recorder(std::string name, CExecutable* owner, bool autoDelete = false)
        : CExecutable(owner, true, autoDelete)
        , fName(std::move(name))
    {
        // Creating a recorder forgets the steps so far, so a tree must be complete before the
        // steps that matter are recorded.
        gExecutableSteps.clear();
    }
    ~Recorder() override { Step("delete"); }

    bool ConfirmClose() override
    {
        // The answer is read before Step, because the callback may delete this object and its
        // members can't be used afterwards.
        const bool agrees = !refuses;
        Step("confirm");
        return agrees;
    }
    // The cast is unchecked, so the children of a Recorder must be Recorders too.
    void JustClosed(CExecutable* child) override { Step("lost " + static_cast<Recorder*>(child)->fName); }

    bool refuses = false;
    std::function<void()> onStep;

protected:
    void DoOpen() override { Step("open"); }
    void DoClose() override { Step("close"); }
    void DoSuspend() override { Step("suspend"); }
    void DoResume(bool) override { Step("resume"); }

private:
    void Step(const std::string& what)
    {
        gExecutableSteps.push_back(fName + " " + what);
        // The callback is moved to a local variable before it runs. It therefore runs once, even
        // if it causes further steps, and it stays alive if it deletes this recorder. Nothing
        // after the call may use a member.
        if (const auto callback = std::exchange(onStep, nullptr))
            callback();
    }

    std::string fName;
};

} // namespace

TEST(CExecutable, OpensBeforeItsChildrenAndClosesAfterThem)
{
    Recorder owner("owner", nullptr);
    Recorder first("first", &owner);
    // The owner deletes this child when it closes, so the test must not delete it or use the
    // pointer after Close.
    auto* second = new Recorder("second", &owner, true);
    EXPECT_EQ(second->Owner(), &owner);
    owner.Open();
    EXPECT_THAT(gExecutableSteps, ElementsAre("owner open", "first open", "second open"));
    gExecutableSteps.clear();
    owner.Close();
    // Children close from last to first. The owner hears of each loss before an automatically
    // deleted child is destroyed, and closes itself at the end.
    EXPECT_THAT(gExecutableSteps,
        ElementsAre("second close", "owner lost second", "second delete", "first close", "owner lost first",
            "owner close"));
    gExecutableSteps.clear();
    owner.Close();
    EXPECT_THAT(gExecutableSteps, IsEmpty());
}

TEST(CExecutable, AsksBeforeItCloses)
{
    const struct {
        const char* what;
        bool isAsked;
        bool ownerRefuses;
        bool lastRefuses;
        bool staysOpen;
        std::vector<std::string> questions;
    } cases[] = {
        { "nobody wants to close", false, false, false, true, {} },
        { "all agree", true, false, false, false, { "owner confirm", "last confirm", "first confirm" } },
        { "a child refuses for all", true, false, true, true, { "owner confirm", "last confirm" } },
        { "the owner refuses", true, true, false, true, { "owner confirm" } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Recorder top("top", nullptr);
        Recorder owner("owner", &top);
        Recorder first("first", &owner);
        Recorder last("last", &owner);
        top.Open();
        owner.refuses = c.ownerRefuses;
        last.refuses = c.lastRefuses;
        owner.SetAllClosing(c.isAsked);
        gExecutableSteps.clear();
        bool closing = owner.IsClosing();
        EXPECT_EQ(owner.StillOpen(closing), c.staysOpen);
        EXPECT_EQ(first.IsOpen(), c.staysOpen);
        // The closing mark also concerns the executable above the owner: top has it after everyone
        // agreed and must be without it after a refusal.
        EXPECT_EQ(top.IsClosing(), !c.staysOpen);
        // When all agree, the owner really closes, which records other steps too. They are removed
        // so that just the questions are compared.
        std::erase_if(gExecutableSteps, [](const std::string& step) { return !step.ends_with("confirm"); });
        EXPECT_EQ(gExecutableSteps, c.questions);
    }
}

TEST(CExecutable, StaysClosedIfOpeningFails)
{
    Recorder executable("executable", nullptr);
    // The callback throws from inside DoOpen, and the executable must not count as open
    // afterwards.
    executable.onStep = [] { throw CError("open", "", false, true); };
    EXPECT_THROW(executable.Open(), CError);
    EXPECT_TRUE(executable.IsClosed());
}

TEST(CExecutable, ChildrenCanDeleteEachOther)
{
    const struct {
        const char* what;
        bool isFirstToLast;
        void (*visit)(CExecutable& owner);
    } cases[] = {
        { "open", true, [](CExecutable& owner) { owner.Open(); } },
        { "suspend", true, [](CExecutable& owner) { owner.Suspend(); } },
        { "resume", true, [](CExecutable& owner) { owner.Resume(false); } },
        { "close", false, [](CExecutable& owner) { owner.Close(); } },
        { "confirm", false,
            [](CExecutable& owner) {
                bool closing = true;
                owner.StillOpen(closing);
            } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Recorder owner("owner", nullptr);
        std::vector<std::unique_ptr<Recorder>> children;
        for (const char* name : { "0", "1", "2", "3" })
            children.push_back(std::make_unique<Recorder>(name, &owner));
        // Opening and the visits to suspend and resume start with a closed tree here, while
        // closing and asking need an open one.
        if (!c.isFirstToLast)
            owner.Open();
        // The first child that is visited deletes the next one and the last one.
        const size_t first = c.isFirstToLast ? 0 : 3;
        // From first to last, child 0 deletes 1 and 3, so 2 is left. In the other direction, child
        // 3 deletes 2 and 3 - 3 = 0, so 1 is left. The visit must skip the deleted children and
        // still reach the one that is left exactly once.
        children[first]->onStep = [&] {
            children[c.isFirstToLast ? 1 : 2].reset();
            children[3 - first].reset();
        };
        gExecutableSteps.clear();
        c.visit(owner);
        const std::string left = c.isFirstToLast ? "2 " : "1 ";
        EXPECT_EQ(std::count(gExecutableSteps.begin(), gExecutableSteps.end(), left + c.what), 1);
    }
}

TEST(CExecutable, CanBeDeletedInAnyHook)
{
    const struct {
        const char* what;
        bool isOpen;
        void (*visit)(CExecutable& owner);
    } cases[] = {
        { "open", false, [](CExecutable& executable) { executable.Open(); } },
        { "resume", true, [](CExecutable& executable) { executable.Resume(false); } },
        { "suspend", true, [](CExecutable& executable) { executable.Suspend(); } },
        { "close", true, [](CExecutable& executable) { executable.Close(); } },
        { "confirm", true,
            [](CExecutable& executable) {
                bool closing = true;
                executable.StillOpen(closing);
            } },
        { "run", false, [](CExecutable& executable) { executable.Run(); } },
    };
    for (const auto& c : cases) {
        for (const bool isOwner : { true, false }) {
            SCOPED_TRACE(std::string(c.what) + (isOwner ? ", in its own" : ", in its child's"));
            // The owner is on the heap because a hook deletes it during the visit. It must not be
            // used after that, and the child, which lives on the stack, outlives it.
            auto* owner = new Recorder("owner", nullptr);
            Recorder child("child", owner);
            if (c.isOpen)
                owner->Open();
            (isOwner ? *owner : child).onStep = [=] { delete owner; };
            gExecutableSteps.clear();
            c.visit(*owner);
            EXPECT_EQ(std::count(gExecutableSteps.begin(), gExecutableSteps.end(), "owner delete"), 1);
            // The child must have been detached, or its destructor would later reach for the
            // deleted owner.
            EXPECT_EQ(child.Owner(), nullptr);
        }
    }
}

TEST(CExecutable, ClosesAllChildrenEvenIfOneFails)
{
    Recorder owner("owner", nullptr);
    Recorder first("first", &owner);
    Recorder last("last", &owner);
    owner.Open();
    // The error comes from the child that closes first. The other child and the owner must still
    // close, and Close throws the error when they have.
    last.onStep = [] { throw CError("last", "", false, true); };
    gExecutableSteps.clear();
    EXPECT_THROW(owner.Close(), CError);
    EXPECT_THAT(gExecutableSteps,
        ElementsAre("last close", "owner lost last", "first close", "owner lost first", "owner close"));
    EXPECT_TRUE(last.IsClosed());
    EXPECT_TRUE(owner.IsClosed());
}

TEST(CExecutable, CanBeDeletedBeforeItsChildren)
{
    TestProcess process;
    auto owner = std::make_unique<CExecutable>(&process, "owner", true, true, false, false);
    CExecutable child(owner.get(), "child", true, true, false, false);
    EXPECT_EQ(process.Locate("child"), &child);
    EXPECT_TRUE(child.BecomeBullseye());
    // The child has the focus and is still open when its owner goes. It must then be out of reach
    // by name and without an owner, and the focus must have moved to the process.
    owner.reset();
    EXPECT_EQ(process.Locate("child"), nullptr);
    EXPECT_EQ(child.Owner(), nullptr);
    EXPECT_TRUE(child.RetireTarget());
    EXPECT_EQ(CMessenger::Bullseye(), &process);
}

TEST(CExecutable, ReportsCloseErrorsAfterDetaching)
{
    TestProcess process;
    // These are static so that the alert's lambda can use them without a capture.
    static CExecutable* child;
    static bool isReachable;
    // It starts as true, so the test also fails if no alert is shown at all.
    isReachable = true;
    Hooks().showAlert = [](const CString&, const CString&, const CString&) {
        CProcess* const process = CProcess::Get();
        // An alert can run other code, so by then nothing may lead to the half-destroyed
        // executable: not its name, the target, the child's owner or the focus.
        isReachable = process->Locate("broken") || process->Target() || child->Owner()
            || CMessenger::Bullseye() != process;
    };
    auto broken = std::make_unique<CExecutable>(&process, "broken", true, true, false, false);
    Recorder kept("kept", broken.get());
    child = &kept;
    // The pointer isn't kept, because the owner deletes this child.
    new Recorder("deleted", broken.get(), true);
    auto* failing = new Recorder("failing", broken.get(), true);
    broken->Open();
    EXPECT_TRUE(broken->BecomeBullseye());
    failing->onStep = [] { throw CError("close", "", false, true); };
    gExecutableSteps.clear();
    // The error is raised while the owner is being destroyed, so it arrives as an alert instead of
    // an exception. Both automatically deleted children must be gone, although one of them failed
    // to close.
    broken.reset();
    EXPECT_FALSE(isReachable);
    EXPECT_THAT(gExecutableSteps, testing::Contains("deleted delete"));
    EXPECT_THAT(gExecutableSteps, testing::Contains("failing delete"));
}
