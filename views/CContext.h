#pragma once

#include "views/CView.h"
#include "views/CWindowPort.h"

namespace Teskar {

/// The root of a tree of views, with the port that they all draw into. It remembers what has to be painted,
/// in port coordinates, and paints it when asked. While it isn't visible, nothing has to be.
class CContext : public CView, public CWindowPort {
public:
    CContext(CMessenger* supervisor, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        int32_t contentWidth, int32_t contentHeight, CObjID id);
    /// As large as its port.
    CContext(CMessenger* supervisor, const CRectL& frame, CFlags<uint32_t> options, CObjID id);
    ~CContext() override;

    virtual void OrientAndClipAll();
    virtual CRegion GetContextInvalid() const;
    virtual void ValidateContext(const CRegion& region);
    virtual void InvalidateContext(const CRegion& region);
    /// Paints what is marked within the region.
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
    /// How many scopes stand.
    int fLayoutDepth = 0;
};

} // namespace Teskar
