#pragma once

#include "foundation/CAxis.h"
#include "graphics/CIconSet.h"
#include "views/CPane.h"

#include <memory>

namespace Teskar {

class CSizeBarTracker;

/// A thin bar between two panes of its parent, which are sized when it is dragged. A vertical bar lies
/// between a left and a right pane, a horizontal one between an upper and a lower pane; the left or upper one
/// is the first. A double click may snap one of them shut, and open it again.
class CSizeBar : public CPane {
public:
    enum class EOrientation : int32_t { Vertical, Horizontal };
    /// The pane that a double click shuts
    enum class ESnap : int32_t { None, First, Last };
    /// Hard limits can't be passed. At the others a pane stays for a while, and beyond them it closes.
    enum class ELimit : int32_t { None, Hard, Soft };

    struct CSettings {
        CObjID firstID;
        CObjID lastID;
        /// Least lengths; 0 is none.
        int32_t firstMinimum = 0;
        int32_t lastMinimum = 0;
        ESnap snap = ESnap::None;
        ELimit limit = ELimit::None;
        bool isAnimated = false;
    };

    CSizeBar(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, EOrientation orientation, const CSettings& settings);
    CSizeBar(CView& parent, CJorvane& layout);
    ~CSizeBar() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);
    static int32_t DefaultWidth(EOrientation orientation);
    static int32_t DefaultHeight(EOrientation orientation);
    /// The look of all such bars; one that can be dragged has a grip.
    static void DrawRidge(CSystemPort& port, const CRectL& bar, EOrientation orientation, bool hasGrip);

    virtual bool IsSnapClosed() const { return fIsSnapClosed; }
    virtual void ToggleSnapOpen();
    virtual bool IsAnimated() const { return fSettings.isAnimated; }
    virtual void SetAnimated(bool on) { fSettings.isAnimated = on; }
    /// Where the bar begins in its parent, along the way that it moves
    virtual int32_t GetLocation() const;
    virtual void SetLocation(int32_t location);

    CPointL GetMinSize() const override;
    void Draw(const CViewState& state) override;
    void MouseEnter(const CMouseState& state) override;
    void MouseLeave() override;
    void SetCursor(const CMouseState& state) override;
    void Click(const CMouseClick& click) override;
    bool MultiClick(const CMouseClick& click, uint32_t count) override;

protected:
    CSizeBar(CView& parent, CJorvane& layout, EOrientation orientation, const CSettings& settings);

    /// What works the bar from a press to its release
    virtual std::unique_ptr<CSizeBarTracker> MakeTracker();
    /// Hides a pane that has no room left.
    virtual void SetPaneRect(CPane* pane, const CRectL& rect);

private:
    friend class CSizeBarTracker;

    /// The bar and its panes at some time, in their parent. For a missing pane stands the room up to the
    /// parent's edge.
    struct CPlaces {
        CRectL bar;
        CRectL first;
        CRectL last;
    };

    CPane* FindPane(CObjID id) const;
    CPane* First() const { return FindPane(fSettings.firstID); }
    CPane* Last() const { return FindPane(fSettings.lastID); }
    bool HasBothPanes() const { return First() && Last(); }
    int32_t FirstMinimum() const { return First() ? fSettings.firstMinimum : 0; }
    int32_t LastMinimum() const { return Last() ? fSettings.lastMinimum : 0; }
    CPlaces Places() const;
    /// From one pane to the other
    static const CAxis& AxisOf(EOrientation orientation);
    int32_t LengthOf(const CRectL& rect) const;
    /// Moves the bar from where it was, as far as there is room, and has the panes follow.
    void MoveFrom(const CPlaces& places, int32_t distance);
    int32_t WithinRoom(const CPlaces& places, int32_t distance) const;
    void AnimateFrom(const CPlaces& places, int32_t distance);
    /// The length of the pane that a snap shuts
    int32_t SnapLength() const;

    EOrientation fOrientation;
    CSettings fSettings;
    CPointL fIconOffset;
    CIconSet fIcon;
    CIconSet fIconOnDark;
    int32_t fSnapDistance = 0;
    bool fIsSnapClosed = false;
    bool fHasRollover = false;
};

class CHorizontalSizeBar : public CSizeBar {
public:
    CHorizontalSizeBar(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CSettings& settings)
        : CSizeBar(parent, frame, options, binding, id, EOrientation::Horizontal, settings)
    {
    }
    CHorizontalSizeBar(CView& parent, CJorvane& layout);

    static void Measure(CContext& context, CJorvane& layout);
};

class CVerticalSizeBar : public CSizeBar {
public:
    CVerticalSizeBar(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CSettings& settings)
        : CSizeBar(parent, frame, options, binding, id, EOrientation::Vertical, settings)
    {
    }
    CVerticalSizeBar(CView& parent, CJorvane& layout);

    static void Measure(CContext& context, CJorvane& layout);
};

} // namespace Teskar
