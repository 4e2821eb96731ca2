#pragma once

#include "app/CMessage.h"
#include "foundation/CPoint.h"

namespace Teskar {

/// A scroll pane's report to its scroller: which axes have changed, and their current positions.
class CScrollMessage : public CMessage {
public:
    CScrollMessage(CMessenger* sender, CObjID id, const CPointL& axes, const CPointL& position,
        const CPointL& maximum, const CPointL& page)
        : CMessage(sender, id)
        , fAxes(axes)
        , fPosition(position)
        , fMaximum(maximum)
        , fPage(page)
    {
    }

    std::unique_ptr<CMessage> Clone() const override { return std::make_unique<CScrollMessage>(*this); }

    const CPointL& Axes() const { return fAxes; }
    const CPointL& Position() const { return fPosition; }
    const CPointL& Maximum() const { return fMaximum; }
    const CPointL& Page() const { return fPage; }

private:
    CPointL fAxes;
    CPointL fPosition;
    CPointL fMaximum;
    CPointL fPage;
};

} // namespace Teskar
