#pragma once

#include "views/CPane.h"

namespace Teskar {

/// Reserves the corner in which a window can be resized. The desktop does the resizing.
class CSizeBox : public CPane {
public:
    CSizeBox(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, bool liveResize, bool isFiller);
    CSizeBox(CView& parent, CJorvane& layout);
    ~CSizeBox() override { DestructPane(); }

    static constexpr int32_t DefaultWidth() { return 15; }
    static constexpr int32_t DefaultHeight() { return 15; }
    static void Measure(CContext& context, CJorvane& layout);

    virtual void SetLiveResize(bool live) { fResizesLive = live; }
    /// A filler ignores clicks.
    virtual void SetFiller(bool isFiller) { fIsFiller = isFiller; }
    virtual bool CanResize() const;

    CPointL GetMinSize() const override { return { DefaultWidth(), DefaultHeight() }; }
    CPointL GetDefaultSize() const override { return GetMinSize(); }
    void SetCursor(const CMouseState& state) override;
    void Click(const CMouseClick& click) override;

private:
    bool fResizesLive;
    bool fIsFiller;
};

} // namespace Teskar
