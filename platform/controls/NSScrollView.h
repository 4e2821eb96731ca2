#pragma once

#include "platform/desktop/NSView.h"

namespace platform {

enum class NSBorderType { None = 0, Line = 1, Bezel = 2 };

/// Shows a part of a text field of several lines.
class NSScrollView : public NSView {
public:
    explicit NSScrollView(const NSRect& frame = {});

    bool isFlipped() const override { return true; }

    /// Retained, and put into the scroll view.
    void setDocumentView(NSView* view);
    NSView* documentView() const { return fDocumentView; }
    void setHasVerticalScroller(bool hasScroller);
    void setBorderType(NSBorderType type);
    /// What is left for the document between borders and scroller.
    NSRect contentRect() const;

private:
    NSView* fDocumentView = nullptr;
    NSBorderType fBorderType = NSBorderType::None;
    bool fHasVerticalScroller = false;
};

} // namespace platform
