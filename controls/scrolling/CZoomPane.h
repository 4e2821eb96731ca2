#pragma once

#include "views/panes/CScalePane.h"

#include <optional>
#include <type_traits>

namespace Teskar {

/// A scale pane that the user can zoom by clicking, dragging a marquee, turning the wheel, or with the
/// commands of its owner. Zooming steps through a list of presets. While the space bar is held, dragging
/// pans. The preview rectangle has the size at which the owner should render the picture: as large as it
/// appears, but never larger than the base. Anchors are points in the base.
class CZoomPane : public CScalePane {
public:
    CZoomPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        int32_t baseWidth, int32_t baseHeight, CObjID id, const CPointD& resolution, double zoom,
        double minimum, double maximum);
    CZoomPane(CView& parent, CJorvane& layout);
    CZoomPane(CView& parent, CJorvane& layout, int32_t baseWidth, int32_t baseHeight,
        const CPointD& resolution, double zoom, double minimum, double maximum);
    CZoomPane(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, int32_t baseWidth, int32_t baseHeight, CObjID id, double zoom,
        double minimum, double maximum);
    ~CZoomPane() override { DestructPane(); }

    double GetZoom() const { return fZoom; }
    bool CanZoomIn() const { return fMaximum > fZoom; }
    bool CanZoomOut() const { return fZoom > fMinimum; }

    /// The zoom is kept within the limits. The anchor moves to the middle of the view; without one, whatever
    /// is in the middle stays there.
    virtual void SetZoom(double zoom, std::optional<CPointL> anchor = {});
    virtual void IncZoom(std::optional<CPointL> anchor = {});
    virtual void DecZoom(std::optional<CPointL> anchor = {});
    // The next presets, which may be beyond the limits
    virtual double NextIncZoom(double zoom) const;
    virtual double NextDecZoom(double zoom) const;
    /// Zooms so that a local rectangle fills the view.
    virtual void BoundsZoom(const CRectL& rect, bool onlyIfBigger);
    virtual double GetFitZoom() const;
    virtual void FitZoom();
    virtual void FitIfBigger();
    virtual void SetPrintSize(bool on);
    virtual void SetActualPixels();
    /// Call this when the base has changed. Recalculates the limits, and keeps the zoom within them.
    virtual void UpdateZoom();
    /// Called after every change.
    virtual void ZoomChanged() { }

    /// What a click does, depending on the keys that are held
    enum class ETool { None, ZoomIn, ZoomOut, Pan };
    static ETool ToolFor(const CKeyboardMod& keys);

    virtual void ZoomClick(const CMouseClick& click, bool zoomOut);
    virtual void PanClick(const CMouseClick& click);
    virtual void DefaultClick(const CMouseClick&) { }

    // The preview. Floating-point shapes aren't rounded.
    const CRectL& GetPreviewBounds() const { return fPreview; }
    void CalculatePreviewBounds();
    template <typename Shape> void LocalToPreview(Shape& shape, double (*round)(double) = CastF) const
    {
        Map(shape, GetBounds(), fPreview, RoundingOf<Shape>(round));
    }
    template <typename Shape> void PreviewToLocal(Shape& shape, double (*round)(double) = CastF) const
    {
        Map(shape, fPreview, GetBounds(), RoundingOf<Shape>(round));
    }
    /// Gets the area of the preview that is needed to paint a local rectangle, and the local area that it
    /// covers.
    void PreviewFit(const CRectL& local, CRectL& preview, CRectL& covered) const;
    /// Draws a part of another port.
    void FixedCopy(const CSystemPort& source, const CRectL& from, const CRectL& to);

    void ScaleToFitInView(bool onlyShrink) override;
    void DrawBounds(const CViewState& state) override;
    void DrawBackground(const CViewState& state) override;
    void SetCursor(const CMouseState& state) override;
    void SetContextualCursor(const CMouseState& state) override;
    void Click(const CMouseClick& click) override;
    void ClickContextual(const CMouseClick&) override { }
    bool HandleMouseWheel(const CMouseState& state, EScrollWheelAxis axis, int32_t delta) override;
    bool HandleMouseScroll(const CMouseState& state, const CPointL& delta) override;

protected:
    void PostSetScale() override;

private:
    template <typename Shape> static auto RoundingOf(double (*round)(double)) -> double (*)(double)
    {
        if constexpr (std::is_same_v<Shape, CPointD> || std::is_same_v<Shape, CRectD>)
            return [](double value) { return value; };
        else
            return round;
    }
    void InitZoom(double zoom, double minimum, double maximum);
    bool WantsWheelZoom(const CMouseState& state) const;
    void ZoomByWheel(bool wholeStep, int32_t delta);
    void TakeScaleAsZoom();

    double fZoom = 1;
    double fWantedMinimum = 1;
    double fWantedMaximum = 1;
    double fMinimum = 1;
    double fMaximum = 1;
    CRectL fPreview;
    bool fIsPrintSize = false;
};

} // namespace Teskar
