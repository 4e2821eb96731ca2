/*
 * Runs whole applications inside the test process and checks their exit status, their error output
 * and how they follow documents. RunProgram starts an application from a factory; its Initialize
 * posts a task that plays the part of the system and hands Apple events to the application's
 * delegate. The hooks of that application add words to gProgramSteps, which the test compares with
 * the expected order. Two tests instead build an application on the stack and send commands and
 * menu messages to its documents.
 */
#include "TestProcess.h"

#include "app/CAppleEvent.h"
#include "app/CApplication.h"
#include "app/CCommandMessage.h"
#include "app/CDocument.h"
#include "app/CMenuMessage.h"
#include "app/CommandIds.h"
#include "app/CProcessDelegate.h"
#include "foundation/files/CFile.h"
#include "platform/desktop/AppleEvents.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;
using testing::EndsWith;

namespace {

std::vector<std::string> gProgramSteps;

/// A program that opens files until it is asked to quit.
struct Program : CApplication {
    void Initialize() override
    {
        EXPECT_EQ(CApplication::Get(), this);
        EXPECT_STREQ(GetArgv()[GetArgc() - 1], "argument");
        gProgramSteps.push_back("initialize");
        Post([this] {
            CAppleEvent reply;
            EXPECT_TRUE(HandleApple({ 'aevt', 'odoc', CAppleEvent(), reply }));
            // The list holds one file reference and one text item without a file. The whole run
            // expects a single "open", so the text item must not reach HandleOpenFile.
            platform::AEDesc files{ .type = 'list', .file = {}, .items = {} };
            files.items.push_back({ .type = 'fsrf', .file = CFile("/proc/self/exe").Ref(), .items = {} });
            files.items.push_back({ .type = 'TEXT', .file = {}, .items = {} });
            Order('odoc', files);
            // The same files are ordered again with an extra parameter. This order must open
            // nothing, or the steps would hold a second "open".
            Order('odoc', files, true);
            Order('quit', {});
        });
    }
    void HandleOpenFile(const CFile& file) override
    {
        gProgramSteps.push_back(file.IsValid() ? "open" : "?");
        // RunProgram returns this value as the exit status, so the expected 3 also shows that the
        // file has arrived.
        SetMainResult(3);
    }
    void Exit() override { gProgramSteps.push_back("exit"); }

    static void Order(uint32_t id, const platform::AEDesc& value, bool asksForMore = false)
    {
        platform::AppleEvent event{ .eventClass = 'aevt', .eventID = id, .parameters = {} };
        // An empty value adds no direct parameter, which is how 'quit' is sent.
        if (!value.items.empty())
            event.parameters['----'] = { value };
        if (asksForMore)
            event.parameters['more'] = {};
        platform::AppleEvent reply;
        // The cast is unchecked, so Order may run only while the delegate is a CProcessDelegate.
        static_cast<CProcessDelegate*>(platform::NSApplication::sharedApplication()->delegate())
            ->handleAppleEvent(event, reply);
    }
};

int RunProgram(CApplication::Factory create)
{
    char name[] = "program";
    char argument[] = "argument";
    // The array ends with a null pointer, as the arguments of main do, and the count of 2 leaves
    // it out.
    char* arguments[] = { name, argument, nullptr };
    // The result is static and outlives a run. Without the reset, the run whose factory returns no
    // application would give the 3 of the run before it instead of 0.
    CApplication::SetMainResult(0);
    return CApplication::RunProgram(2, arguments, create);
}

} // namespace

TEST(CApplication, ReturnsTheExitStatusOfTheProgram)
{
    gProgramSteps.clear();
    EXPECT_EQ(RunProgram([]() -> std::unique_ptr<CApplication> { return std::make_unique<Program>(); }), 3);
    EXPECT_THAT(gProgramSteps, ElementsAre("initialize", "open", "exit"));
    EXPECT_EQ(CApplication::Get(), nullptr);
    EXPECT_EQ(RunProgram([] { return std::unique_ptr<CApplication>(); }), 0);
}

TEST(CApplication, TracksTheCurrentDocument)
{
    const platform::NSAutoreleasePool pool;
    CApplication application;
    struct Document : CDocument {
        explicit Document(const char* id)
            : CDocument(id, false)
        {
        }
        // The window is owned by its document, so giving it the focus makes the document current,
        // and a close command sent to it ends at the document.
        CExecutable window{ this, {}, true, true, false, false };
    };
    auto first = std::make_unique<Document>("first");
    Document second("second");
    EXPECT_EQ(application.DefaultWindowOwner(), &application);
    EXPECT_TRUE(first->window.BecomeBullseye());
    EXPECT_EQ(application.DefaultWindowOwner(), first.get());
    EXPECT_TRUE(second.window.BecomeBullseye());
    EXPECT_EQ(application.GetCurrentDocument(), &second);
    // Deleting a document that isn't the current one must leave the current one as it is.
    first.reset();
    EXPECT_EQ(application.GetCurrentDocument(), &second);
    second.Open();
    EXPECT_TRUE(second.window.ReceiveCommand(CCommandMessage("teskar/command/close")));
    EXPECT_TRUE(second.IsClosing());
}

TEST(CApplication, EnablesItsMenuAndTheCloseCommandOfDocuments)
{
    struct Look : CMenuItemLook {
        void SetEnabled(bool enabled) override { isEnabled = enabled; }
        bool isEnabled = false;
    } look;
    const platform::NSAutoreleasePool pool;
    const CApplication application;
    CDocument document("document", false);
    const struct {
        const char* what;
        CMessenger* receiver;
        CItemID item;
    } cases[] = {
        { "the application's menu", CMessenger::Bullseye(), CItemID(kMenu_Apple.Value()) },
        { "Close", &document, kCmnd_Close },
    };
    for (const auto& c : cases) {
        // The look is shared by the cases, so it is reset to keep one case from passing on the
        // result of the previous one.
        look.isEnabled = false;
        c.receiver->ReceiveMenu(CMenuMessage(c.item, &look, false));
        EXPECT_TRUE(look.isEnabled) << c.what;
    }
}

TEST(CApplication, ReportsWhyItCouldNotStart)
{
    using Program = std::unique_ptr<CApplication>;
    struct WithoutWindow : CApplication {
        void Start() override { throw CError("no window", false, true); }
    };
    // The first three cases fail while the application is made, each with another kind of
    // exception, and the last one fails in Start. The exit status is 1 for each of them.
    const std::pair<CApplication::Factory, const char*> cases[] = {
        { []() -> Program { throw CError("no disk", false, true); }, "no disk\n" },
        { []() -> Program { throw CError("no sound", CException()); }, "no sound\n" },
        { []() -> Program { throw std::runtime_error("no reply"); }, " no reply\n" },
        { []() -> Program { return std::make_unique<WithoutWindow>(); }, "no window\n" },
    };
    for (const auto& [create, message] : cases) {
        testing::internal::CaptureStderr();
        EXPECT_EQ(RunProgram(create), 1);
        // The comparison covers the end of the output, so other text may stand before the message.
        EXPECT_THAT(testing::internal::GetCapturedStderr(), EndsWith(message));
    }
}
