#pragma once

#include "views/CView.h"
#include "views/CWindowPort.h"

namespace Teskar {

/// The root of a view tree, and the port that all its views draw into. It keeps track of the areas that need
/// painting, in port coordinates, and paints them on request. While it isn't visible, nothing needs painting.
class CContext : public CView, public CWindowPort {
public:
    CContext(CMessenger* supervisor, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        int32_t contentWidth, int32_t contentHeight, CObjID id);
    /// Resizes with its port.
    CContext(CMessenger* supervisor, const CRectL& frame, CFlags<uint32_t> options, CObjID id);
    ~CContext() override;

    virtual void OrientAndClipAll();
    virtual CRegion GetContextInvalid() const;
    virtual void ValidateContext(const CRegion& region);
    virtual void InvalidateContext(const CRegion& region);
    /// Paints the marked areas inside the region.
    virtual void UpdateContext(const CRegion& region);
    virtual void CaptureMouse() { }
    virtual void ReleaseMouse() { }

    using CView::GetEraser;
    CPointL LocalToPortOffset() const override { return LocalToEnclosureOffset(); }
    CRegion GetVisibleView() const override;
    CRectL GetEnclosureBounds() const override;
    void UpdateAll(ERepaint when) override;
    void UpdateView() override;
    void SetVacant() override;

private:
    friend class CLayoutScope;

    CRegion fInvalid;
    /// The number of layout scopes that currently exist
    int fLayoutDepth = 0;
};

} // namespace Teskar
