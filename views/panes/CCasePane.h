#pragma once

#include "views/CPane.h"

namespace Teskar {

/// A page of a switch pane.
class CCasePane : public CPane {
public:
    /// The title can be the key of a localised text.
    CCasePane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CString& title);
    CCasePane(CView& parent, CJorvane& layout);
    ~CCasePane() override { DestructPane(); }

    virtual const CString& GetTitle() const { return fTitle; }
    virtual void SetTitle(const CString& title) { fTitle = title; }

private:
    CString fTitle;
};

} // namespace Teskar
