#pragma once

#include "foundation/CAxis.h"
#include "graphics/CIconSet.h"
#include "views/CPane.h"

#include <memory>

namespace Teskar {

class CSizeBarTracker;

/// A thin bar between two panes of its parent, which are resized when it is dragged. A vertical bar is
/// between a left and a right pane, a horizontal one between an upper and a lower pane; the left or upper one
/// is the first. A double click can snap one of them shut, and open it again.
class CSizeBar : public CPane {
public:
    enum class EOrientation : int32_t { Vertical, Horizontal };
    /// The pane that a double click closes
    enum class ESnap : int32_t { None, First, Last };
    /// Hard limits can't be passed. Otherwise, a pane snaps to its least length, and closes if it gets much
    /// smaller.
    enum class ELimit : int32_t { None, Hard, Soft };

    struct CSettings {
        CObjID firstID;
        CObjID lastID;
        /// Least lengths; 0 means none.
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
    /// Draws the common look of these bars. Those that can be dragged have a grip.
    static void DrawRidge(CSystemPort& port, const CRectL& bar, EOrientation orientation, bool hasGrip);

    virtual bool IsSnapClosed() const { return fIsSnapClosed; }
    virtual void ToggleSnapOpen();
    virtual bool IsAnimated() const { return fSettings.isAnimated; }
    virtual void SetAnimated(bool on) { fSettings.isAnimated = on; }
    /// The bar's position in its parent, on the axis along which it moves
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

    /// Creates the tracker for dragging the bar.
    virtual std::unique_ptr<CSizeBarTracker> MakeTracker();
    /// Hides the pane if `rect` is empty.
    virtual void SetPaneRect(CPane* pane, const CRectL& rect);

private:
    friend class CSizeBarTracker;

    /// The positions of the bar and its panes in their parent at some point in time. If a pane is missing,
    /// the space up to the parent's edge is used instead.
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
    /// The axis from one pane to the other
    static const CAxis& AxisOf(EOrientation orientation);
    int32_t LengthOf(const CRectL& rect) const;
    /// Moves the bar from its position in `places`, as far as there is space, and adjusts the panes.
    void MoveFrom(const CPlaces& places, int32_t distance);
    int32_t LimitDistance(const CPlaces& places, int32_t distance) const;
    void AnimateFrom(const CPlaces& places, int32_t distance);
    /// The length of the pane that snapping closes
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
