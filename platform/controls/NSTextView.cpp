#include "platform/controls/NSTextView.h"

namespace platform {

NSTextView::NSTextView(const NSRect& frame)
    : NSView(frame)
{
}

NSTextView::~NSTextView() = default;

void NSTextView::setEditable(bool) { }

void NSTextView::setSelectable(bool) { }

NSRange NSTextView::selectedRange() const
{
    return {};
}

void NSTextView::setSelectedRange(const NSRange&) { }

bool NSTextView::hasMarkedText() const
{
    return false;
}

void NSTextView::undo() { }

void NSTextView::cut() { }

void NSTextView::copy() { }

void NSTextView::paste() { }

void NSTextView::deleteSelection() { }

void NSTextView::selectAll() { }

void NSTextView::keyDown(NSEvent*) { }

bool NSTextView::performKeyEquivalent(NSEvent*)
{
    return false;
}

void NSTextView::insertNewline() { }

void NSTextView::insertNewlineIgnoringFieldEditor() { }

int NSTextView::numberOfLines() const
{
    return 0;
}

double NSTextView::defaultLineHeightForFont(NSFont*) const
{
    return 0;
}

NSRect NSTextView::lineFragmentRect(int) const
{
    return {};
}

NSPoint NSTextView::locationInLineFragment(int) const
{
    return {};
}

} // namespace platform
