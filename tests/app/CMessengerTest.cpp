/*
 * Checks how the focus moves through a tree of messengers, and how unhandled messages climb to a
 * supervisor. Each Field is linked to a supervisor when it is created and records its gains and
 * losses of the focus in gMessageSteps. The Focus fixture starts with a1 focused and the steps
 * cleared, so the steps in a test come from its own moves. The last test sends messages from the
 * bottom of a chain of three and looks at which handler the top one received.
 */
#include "TestProcess.h"

#include "app/CAppleEvent.h"
#include "app/CCommandMessage.h"
#include "app/CKeyboardMessage.h"
#include "app/CMenuMessage.h"
#include "app/CScrollMessage.h"
#include "app/CValueMessage.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;

namespace {

std::vector<std::string> gMessageSteps;

/// A messenger with a supervisor, which records when it gets and loses the focus.
class Field : public CMessenger {
public:
    Field(std::string name, CMessenger& supervisor, bool canBullseye = true)
        : fName(std::move(name))
    {
        SetSupervisor(&supervisor);
        InitCapabilities(true, canBullseye);
    }

    bool ConfirmSurrender(bool) override
    {
        // The question is counted before the answer, because a forced move asks too but ignores a
        // refusal.
        ++questions;
        return !refuses;
    }

    int questions = 0;
    bool refuses = false;

protected:
    void Target_Activate() override { gMessageSteps.push_back(fName + " target"); }
    void Target_Deactivate() override { gMessageSteps.push_back(fName + " no target"); }
    void Bullseye_Activate() override { gMessageSteps.push_back(fName + " bullseye"); }
    void Bullseye_Deactivate() override { gMessageSteps.push_back(fName + " no bullseye"); }
    void Target_Disable() override { gMessageSteps.push_back(fName + " disabled"); }

private:
    std::string fName;
};

/// Two groups of fields below the process. Groups can't have the focus themselves.
class Focus : public testing::Test {
protected:
    Focus()
    {
        // The members are complete when the constructor's body runs, so a1 can take the focus
        // here. The steps this causes are then dropped.
        EXPECT_TRUE(a1.BecomeBullseye());
        gMessageSteps.clear();
    }

    // Supervisors are declared before the fields that refer to them, so they are destroyed after
    // them.
    TestProcess process;
    Field a{ "a", process, false };
    Field a1{ "a1", a };
    Field a2{ "a2", a };
    Field b{ "b", process, false };
    Field b1{ "b1", b };
};

} // namespace

TEST_F(Focus, MovesAlongTheTargetChain)
{
    EXPECT_EQ(CMessenger::Bullseye(), &a1);
    EXPECT_TRUE(b1.BecomeBullseye());
    // The old chain is left from the bottom up, and the new one is entered from the top down. The
    // process is part of both chains.
    EXPECT_THAT(gMessageSteps,
        ElementsAre("a1 no bullseye", "a1 no target", "a no target", "b target", "b1 target", "b1 bullseye"));
    EXPECT_TRUE(b.IsTarget());
    EXPECT_FALSE(a.IsTarget());

    gMessageSteps.clear();
    // Group a can't hold the focus itself, but it still remembers a1 although b1 had the focus in
    // between.
    EXPECT_TRUE(a.BecomeBullseye()) << "a group passes the focus on to the field that last had it";
    EXPECT_EQ(CMessenger::Bullseye(), &a1);
}

TEST_F(Focus, StaysIfItsOwnerRefusesToGiveItUp)
{
    a1.refuses = true;
    EXPECT_FALSE(CMessenger::ConfirmBullseyeSurrender(false));
    EXPECT_FALSE(b1.BecomeBullseye());
    EXPECT_EQ(CMessenger::Bullseye(), &a1);
    EXPECT_THAT(gMessageSteps, ElementsAre());

    // The two refused attempts above may have counted questions already, so the count starts again
    // for the forced move.
    a1.questions = 0;
    EXPECT_TRUE(b1.BecomeBullseye(kForce));
    EXPECT_EQ(a1.questions, 1) << "the field is asked even if it can't refuse";
    EXPECT_EQ(CMessenger::Bullseye(), &b1);
}

TEST_F(Focus, LeavesADisabledMessenger)
{
    a1.SetCanTarget(false);
    // The field gives up the focus and its place in the chain before it is disabled. Group a
    // leaves the chain too, since the process takes the focus.
    EXPECT_THAT(gMessageSteps, ElementsAre("a1 no bullseye", "a1 no target", "a no target", "a1 disabled"));
    EXPECT_EQ(CMessenger::Bullseye(), &process);
    // Force overrides a refusal, but not a messenger that can't be a target.
    EXPECT_FALSE(a1.BecomeBullseye(kForce));
    EXPECT_TRUE(process.IsBullseye());
}

TEST_F(Focus, MovesToTheProcessWhenItsOwnerIsDeleted)
{
    {
        // The inner scope deletes the field while it has the focus. Group a must forget it as its
        // target, or the next move through a would use a deleted object.
        Field last("last", a);
        EXPECT_TRUE(last.BecomeBullseye());
    }
    EXPECT_EQ(CMessenger::Bullseye(), &process);
    EXPECT_EQ(a.Target(), nullptr);
    EXPECT_TRUE(a2.BecomeBullseye());
}

TEST(CMessenger, PassesMessagesUpToAHandler)
{
    // Each handler returns true, which ends the climb, and notes its own name so that the test can
    // tell which one was chosen.
    struct Listener : CMessenger {
        bool HandleMenu(const CMenuMessage&) override { return Note("menu"); }
        bool HandleKeyboard(const CKeyboardMessage&) override { return Note("keyboard"); }
        bool HandleCommand(const CCommandMessage&) override { return Note("command"); }
        bool HandleValue(const CValueMessage&) override { return Note("value"); }
        bool HandleApple(const CAppleEventMessage&) override { return Note("apple"); }
        bool HandleOther(const CMessage&) override { return Note("other"); }
        bool Note(const char* kind)
        {
            last = kind;
            return true;
        }
        std::string last;
    };
    Listener top;
    Field middle("middle", top);
    Field bottom("bottom", middle);
    const struct {
        const char* kind;
        // The messages are sent as plain CMessage objects, so the handler has to follow from the
        // real type of each message.
        std::unique_ptr<CMessage> message;
    } cases[] = {
        { "menu", std::make_unique<CMenuMessage>() },
        { "keyboard", std::make_unique<CKeyboardMessage>() },
        { "command", std::make_unique<CCommandMessage>() },
        { "value", std::make_unique<CValMsg<int>>(&bottom, kID_NULL, kValue_Changed, 2, 1, 0) },
        { "apple", std::make_unique<CAppleEventMessage>() },
        { "other",
            std::make_unique<CScrollMessage>(&bottom, kID_NULL, CPointL(), CPointL(), CPointL(), CPointL()) },
    };
    for (const auto& c : cases) {
        // Neither bottom nor middle handles these messages, so each one climbs two levels to top.
        EXPECT_TRUE(bottom.Send(*c.message));
        EXPECT_EQ(top.last, c.kind);
        // Send starts at the supervisor, not at the sender. Top has a handler for the message, but
        // isn't asked about what it sends itself.
        EXPECT_FALSE(top.Send(*c.message)) << "there is no supervisor above it";
    }
}
