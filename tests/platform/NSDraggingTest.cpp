/*
 * Drives drags from other programs, and from a view of the same window, over a view that accepts
 * files only on its left half. The goal and the source lie side by side in one window, and both
 * record what they are told. Tests of mouse drags send the whole series of events first. Serve
 * then delivers the press, and the drag that it starts uses up the remaining events.
 */
#include "platform/desktop/NSDragging.h"

#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"
#include "platform/drawing/NSImage.h"

#include <gmock/gmock.h>

using namespace platform;
using platform::test::Serve;
using testing::ElementsAre;

namespace {

/// Accepts files on its left half, and records the calls.
class Goal : public NSView {
public:
    explicit Goal(const NSRect& frame)
        : NSView(frame)
    {
        // Source doesn't register for a type, so drags over it find no taker.
        registerForDraggedTypes({ NSFilenamesPboardType });
    }

    uint32_t draggingEntered(NSDraggingInfo* info) override { return Note("enter", *info); }
    uint32_t draggingUpdated(NSDraggingInfo* info) override { return Note("move", *info); }
    void draggingExited(NSDraggingInfo* info) override { Note("exit", *info); }
    bool performDragOperation(NSDraggingInfo* info) override
    {
        Note("perform", *info);
        return true;
    }
    void concludeDragOperation(NSDraggingInfo* info) override { Note("conclude", *info); }

    std::vector<std::string> calls;
    NSPoint location;
    uint32_t allowed = 0;

private:
    // Location and mask are overwritten by each call, so a test sees those of the last one. The
    // result matters only for entering and moving; the other callers drop it.
    uint32_t Note(const char* call, const NSDraggingInfo& info)
    {
        calls.emplace_back(call);
        location = info.draggingLocation();
        allowed = info.draggingSourceOperationMask();
        return location.x < 50 ? NSDragOperationMove : NSDragOperationNone;
    }
};

/// Starts a drag when the mouse is pressed.
class Source : public NSView {
public:
    using NSView::NSView;

    void mouseDown(NSEvent* event) override
    {
        // The type has to be one that Goal registered for, or the goal would not be asked.
        NSPasteboard::dragPasteboard()->declareTypes({ NSFilenamesPboardType });
        auto* image = new NSImage(10, 10);
        dragImage(image, event->locationInWindow(), {}, event, NSPasteboard::dragPasteboard(), this, true);
        image->release();
    }
    // The test expects to find this mask unchanged in the goal.
    uint32_t draggingSourceOperationMaskForLocal(bool) override { return 0x37; }
    void draggedImage(NSImage*, const NSPoint& at, uint32_t operation) override
    {
        end = at;
        results.push_back(operation);
    }

    NSPoint end;
    std::vector<uint32_t> results;
};

class Dragging : public testing::Test {
protected:
    Dragging()
    {
        window.contentView()->addSubview(&goal);
        window.contentView()->addSubview(&source);
        window.makeKeyAndOrderFront();
    }
    ~Dragging() override
    {
        // These references come from new, so the fixture gives them up itself. The pool is drained
        // after them, so that it also takes what their release may have pooled.
        window.release();
        goal.release();
        source.release();
        pool.drain();
    }

    NSAutoreleasePool pool;
    NSWindow& window = *new NSWindow({ { 100, 100 }, { 200, 100 } });
    // On the screen the goal covers x from 100 to 200 and accepts files up to 150; the source
    // covers 200 to 300.
    Goal& goal = *new Goal({ { 0, 0 }, { 100, 100 } });
    Source& source = *new Source({ { 100, 0 }, { 100, 100 } });
};

} // namespace

TEST_F(Dragging, FilesFromOtherProgramsCanBeDropped)
{
    // The window starts at (100, 100), so this is (20, 30) inside it, and 20 is less than 50.
    EXPECT_TRUE(test::DropFiles({ 120, 130 }, { "/tmp/Küste.jpg", "/tmp/b.jpg" }));
    EXPECT_THAT(goal.calls, ElementsAre("enter", "move", "perform", "conclude"));
    EXPECT_EQ(goal.location, (NSPoint{ 20, 30 }));
    EXPECT_THAT(NSPasteboard::dragPasteboard()->filenames(), ElementsAre("/tmp/Küste.jpg", "/tmp/b.jpg"));

    goal.calls.clear();
    // Here x is 70 in the window, so the goal answers with no operation and gets an exit instead
    // of a drop.
    EXPECT_FALSE(test::DropFiles({ 170, 130 }, { "/tmp/a.jpg" })) << "the view refuses files there";
    EXPECT_THAT(goal.calls, ElementsAre("enter", "move", "exit"));
    EXPECT_FALSE(test::DropFiles({ 270, 130 }, { "/tmp/a.jpg" })) << "no view accepts files there";
    EXPECT_FALSE(test::DropFiles({ 700, 130 }, { "/tmp/a.jpg" })) << "there is no window there";
    EXPECT_FALSE(test::DropFiles({ 120, 130 }, {})) << "there are no files";
}

TEST_F(Dragging, ADragEndsWhenTheCallReturns)
{
    // The press hits the source. The first move reaches the refusing half at x = 80 and the second
    // the accepting half at x = 20, so the last answer decides.
    test::PressMouse({ 250, 150 });
    test::MoveMouse({ 180, 150 });
    test::MoveMouse({ 120, 140 });
    test::ReleaseMouse({ 120, 140 });
    Serve();
    EXPECT_THAT(source.results, ElementsAre(uint32_t(NSDragOperationMove)));
    EXPECT_EQ(goal.calls.back(), "conclude");
    EXPECT_EQ(goal.allowed, 0x37U);

    // Escape cancels the drag.
    test::PressMouse({ 250, 150 });
    test::MoveMouse({ 120, 140 });
    // Escape comes before the release, so the button goes up after the drag has ended and nothing
    // is dropped.
    test::PressKey(kCode_Escape);
    test::ReleaseMouse({ 120, 140 });
    Serve();
    EXPECT_EQ(source.results.back(), NSDragOperationNone);
    EXPECT_EQ(goal.calls.back(), "exit");
}
