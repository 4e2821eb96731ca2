#pragma once

#include "views/panes/CScrollPane.h"

#include <optional>

namespace Teskar {

/// Shows a rectangle of another coordinate space, such as the pixels of an image, at a certain scale. It can
/// automatically keep that rectangle fitted to its own size.
///
/// Base coordinates are those of the rectangle; normal ones start at its top left corner on the screen.
class CScalePane : public CScrollPane {
public:
    CScalePane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        int32_t baseWidth, int32_t baseHeight, CObjID id, const CPointD& scale = { 1, 1 },
        const CPointD& baseResolution = { 72, 72 }, const CPointD& localResolution = { 72, 72 });
    CScalePane(CView& parent, CJorvane& layout);
    CScalePane(CView& parent, CJorvane& layout, int32_t baseWidth, int32_t baseHeight, const CPointD& scale,
        const CPointD& resolution);
    CScalePane(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, int32_t baseWidth, int32_t baseHeight, CObjID id);
    ~CScalePane() override { DestructPane(); }

    /// The settings that `SetScale` should change. All others are kept.
    struct CScaling {
        std::optional<CRectL> base = {};
        std::optional<CPointD> scale = {};
        std::optional<CPointD> baseResolution = {};
        std::optional<CPointD> localResolution = {};
        /// The base point that appears at the fractions `fx` and `fy` of the view. Without one, the centre of
        /// the view stays in place.
        std::optional<CPointL> anchor = {};
        double fx = 0.5;
        double fy = 0.5;
        double (*round)(double) = CastF;
    };
    virtual void SetScale(const CScaling& scaling);
    const CRectL& GetBase() const { return fBase; }
    const CPointD& GetScale() const { return fScale; }
    const CPointD& GetBaseResolution() const { return fBaseResolution; }

    virtual bool IsFitInView() const { return fFitsInView && XScrollable() && YScrollable(); }
    virtual void FitInViewOn();
    virtual void FitInViewOff(const CPointD& scale);
    virtual void ScaleToFitInView(bool onlyShrink);
    int32_t GetFitInViewCushion() const { return fCushion; }

    // The scale at which the base has the given length in pixels
    double XScaleOf(int32_t length) const;
    double YScaleOf(int32_t length) const;
    double MinScaleOf(int32_t length) const;
    double MaxScaleOf(int32_t length) const;
    static double CalcFitScale(const CRectL& view, const CRectL& base, const CPointD& baseResolution,
        const CPointD& localResolution, int32_t cushion);

    /// Gets the base units that a local rectangle touches, and the local pixels that these cover.
    virtual void LocalFit(const CRectL& local, CRectL& base, CRectL& covered) const;
    virtual void RedrawBase(const CRectL& base, ERepaint when);

    // These convert points, rectangles and regions in place.
    template <typename Shape> void NormalToBase(Shape& shape, double (*round)(double) = CastF) const
    {
        Map(shape, NormalBounds(), fBase, round);
    }
    template <typename Shape> void BaseToNormal(Shape& shape, double (*round)(double) = CastF) const
    {
        Map(shape, fBase, NormalBounds(), round);
    }
    template <typename Shape> void LocalToBase(Shape& shape, double (*round)(double) = CastF) const
    {
        Map(shape, GetBounds(), fBase, round);
    }
    template <typename Shape> void BaseToLocal(Shape& shape, double (*round)(double) = CastF) const
    {
        Map(shape, fBase, GetBounds(), round);
    }

    void AdjustView(const CRectL& change) override;

protected:
    /// Called at the end of each `SetScale`.
    virtual void PostSetScale() { }
    void CalcBounds() override;

    // Map from one rectangle to another
    template <typename T>
    static void Map(CPointT<T>& point, const CRectL& from, const CRectL& to, double (*round)(double))
    {
        CRectT<T> rect(point);
        rect.Map(CRectT<T>(from), CRectT<T>(to), round);
        point = rect.TopLeft();
    }
    template <typename T>
    static void Map(CRectT<T>& rect, const CRectL& from, const CRectL& to, double (*round)(double))
    {
        rect.Map(CRectT<T>(from), CRectT<T>(to), round);
    }
    static void Map(CRegion& region, const CRectL& from, const CRectL& to, double (*round)(double))
    {
        region.Map(from, to, round);
    }

private:
    void InitScaling(int32_t baseWidth, int32_t baseHeight, const CPointD& scale,
        const CPointD& baseResolution, const CPointD& localResolution);
    CPointD Factor() const;
    /// Reads the settings that all constructors with a layout have in common.
    void FinishLayout(CJorvane& layout);
    CRectL NormalBounds() const { return { 0, 0, GetBounds().Width(), GetBounds().Height() }; }

    CRectL fBase;
    CPointD fScale{ 1, 1 };
    CPointD fBaseResolution{ 72, 72 };
    CPointD fLocalResolution{ 72, 72 };
    /// Local pixels per base unit
    CPointD fFactor{ 1, 1 };
    int32_t fCushion = 0;
    bool fFitsInView = false;
};

} // namespace Teskar
