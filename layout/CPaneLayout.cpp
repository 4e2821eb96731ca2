/*
 * Connects the basic view classes with layout texts by registering their builders and by reading a
 * pane's settings from layout variables. The layout constructors hand on to each other, from the
 * one that reads all settings to the one that is given them. `Measure` adds the cushions around a
 * content size that is already known.
 */
#include "layout/CJorvane.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"
#include "views/CPane.h"

namespace Teskar {

namespace {

// These two names are known, but texts can't create such views.
const CViewBuilderBase gViewBuilder("CView");
const CViewBuilderBase gContextBuilder("CContext");
const CPaneBuilder<CPane> gPaneBuilder("CPane");

} // namespace

CPane::CPane(CView& parent, CJorvane& layout)
    : CPane(parent, layout, KivFrame(layout, &parent), KivViewOptions(layout, {}), KivViewBinding(layout, {}),
        KivBoundsWidth(layout, 0), KivBoundsHeight(layout, 0), KivViewID(layout, kID_NULL))
{
}

CPane::CPane(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id)
    : CPane(parent, layout, frame, options, binding, frame.Width(), frame.Height(), id)
{
}

CPane::CPane(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id)
    : CPane(parent, frame, options, binding, contentWidth, contentHeight, id)
{
    // This call gets the pane itself, so it has to wait until the delegated constructor has built
    // it.
    KivViewTips(layout, *this);
}

void CPane::Measure(CContext&, CJorvane& layout)
{
    // An undefined size stays undefined, since cushions alone don't make a measure. The sum is
    // made in double, where it can't overflow: a width of 100 with cushions of 8 and 12 gives 120.
    const auto grow = [](int32_t& size, int32_t start, int32_t end) {
        if (size != kUndefinedMetric)
            size = Saturate<int32_t>(double(size) + start + end);
    };
    grow(layout.fWidth, KivCushionLeft(layout, 0), KivCushionRight(layout, 0));
    grow(layout.fHeight, KivCushionTop(layout, 0), KivCushionBottom(layout, 0));
}

} // namespace Teskar
