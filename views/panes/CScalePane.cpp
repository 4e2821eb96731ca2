#include "views/panes/CScalePane.h"

#include <algorithm>
#include <cmath>

namespace Teskar {

namespace {

int32_t Scaled(int32_t length, double scale, double baseResolution, double localResolution)
{
    return Saturate<int32_t>(RoundF(length * (localResolution / baseResolution * scale)));
}

double ScaleOf(int32_t length, int32_t baseLength, double baseResolution, double localResolution)
{
    if (length < 1 || baseLength < 1 || !(baseResolution > 0) || !(localResolution > 0))
        return 1;
    return length / (localResolution / baseResolution * baseLength);
}

/// Replaces a value if the new one is valid.
void Replace(double& value, double given)
{
    if (given > 0)
        value = given;
}

} // namespace

CScalePane::CScalePane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    int32_t baseWidth, int32_t baseHeight, CObjID id, const CPointD& scale, const CPointD& baseResolution,
    const CPointD& localResolution)
    : CScrollPane(parent, frame, options, binding,
        Scaled(baseWidth, scale.x, baseResolution.x, localResolution.x),
        Scaled(baseHeight, scale.y, baseResolution.y, localResolution.y), id)
{
    InitScaling(baseWidth, baseHeight, scale, baseResolution, localResolution);
}

void CScalePane::InitScaling(int32_t baseWidth, int32_t baseHeight, const CPointD& scale,
    const CPointD& baseResolution, const CPointD& localResolution)
{
    fBase = GetBounds();
    if (XScrollable()) {
        fBase.left = 0;
        fBase.right = baseWidth;
    }
    if (YScrollable()) {
        fBase.top = 0;
        fBase.bottom = baseHeight;
    }
    fScale = scale;
    fBaseResolution = baseResolution;
    fLocalResolution = localResolution;
    fFactor = Factor();
}

CPointD CScalePane::Factor() const
{
    return { fLocalResolution.x / fBaseResolution.x * fScale.x,
        fLocalResolution.y / fBaseResolution.y * fScale.y };
}

void CScalePane::SetScale(const CScaling& scaling)
{
    CRectL base = fBase;
    CPointD scale = fScale;
    CPointD baseResolution = fBaseResolution;
    CPointD localResolution = fLocalResolution;
    const CPointD none(-1);
    if (XScrollable()) {
        if (scaling.base) {
            base.left = scaling.base->left;
            base.right = scaling.base->right;
        }
        Replace(scale.x, scaling.scale.value_or(none).x);
        Replace(baseResolution.x, scaling.baseResolution.value_or(none).x);
        Replace(localResolution.x, scaling.localResolution.value_or(none).x);
    }
    if (YScrollable()) {
        if (scaling.base) {
            base.top = scaling.base->top;
            base.bottom = scaling.base->bottom;
        }
        Replace(scale.y, scaling.scale.value_or(none).y);
        Replace(baseResolution.y, scaling.baseResolution.value_or(none).y);
        Replace(localResolution.y, scaling.localResolution.value_or(none).y);
    }
    if (IsFitInView()) {
        const double fit = CalcFitScale(GetView(), base, baseResolution, localResolution, fCushion);
        // If the pane has no space, it keeps its scale.
        if (std::isfinite(fit) && fit > 0)
            scale = { fit, fit };
    }
    if (base == fBase && scale == fScale && baseResolution == fBaseResolution
        && localResolution == fLocalResolution) {
        PostSetScale();
        return;
    }

    CPointL anchor = scaling.anchor.value_or(CPointL());
    double fx = scaling.fx;
    double fy = scaling.fy;
    if (!scaling.anchor) {
        const CRectL& view = GetView();
        anchor = CPointL(CPointD(view.left + view.Width() * 0.5, view.top + view.Height() * 0.5));
        LocalToBase(anchor, FloorF);
        fx = fy = 0.5;
    }
    fBase = base;
    fScale = scale;
    fBaseResolution = baseResolution;
    fLocalResolution = localResolution;
    fFactor = Factor();

    CRectL bounds = GetBounds();
    if (XScrollable()) {
        bounds.left = 0;
        bounds.right = Saturate<int32_t>(RoundF(fFactor.x * fBase.Width()));
    }
    if (YScrollable()) {
        bounds.top = 0;
        bounds.bottom = Saturate<int32_t>(RoundF(fFactor.y * fBase.Height()));
    }
    anchor.x = std::max(std::min(anchor.x, fBase.right - 1), fBase.left);
    anchor.y = std::max(std::min(anchor.y, fBase.bottom - 1), fBase.top);
    Map(anchor, fBase, bounds, FloorF);
    SetViewBounds(bounds, anchor, fx, fy, scaling.round, ERepaint::Later);
    PostSetScale();
}

void CScalePane::FitInViewOn()
{
    if (fFitsInView || !XScrollable() || !YScrollable())
        return;
    fFitsInView = true;
    SetScale({});
}

void CScalePane::FitInViewOff(const CPointD& scale)
{
    fFitsInView = false;
    SetScale({ .scale = scale });
}

void CScalePane::ScaleToFitInView(bool onlyShrink)
{
    const double fit = CalcFitScale(GetView(), fBase, fBaseResolution, fLocalResolution, fCushion);
    if (!std::isfinite(fit) || fit <= 0)
        return;
    if (!onlyShrink || fit <= 1) {
        SetScale({ .scale = CPointD(fit) });
        return;
    }
    const CRectL& view = GetView();
    const CRectL& bounds = GetBounds();
    const bool isInside = bounds.left >= view.left && bounds.top >= view.top && bounds.right <= view.right
        && bounds.bottom <= view.bottom;
    if (!isInside || (fScale.x < 1 && fScale.y < 1))
        SetScale({ .scale = CPointD(1) });
}

double CScalePane::XScaleOf(int32_t length) const
{
    return ScaleOf(length, fBase.Width(), fBaseResolution.x, fLocalResolution.x);
}

double CScalePane::YScaleOf(int32_t length) const
{
    return ScaleOf(length, fBase.Height(), fBaseResolution.y, fLocalResolution.y);
}

double CScalePane::MinScaleOf(int32_t length) const
{
    return std::min(XScaleOf(length), YScaleOf(length));
}

double CScalePane::MaxScaleOf(int32_t length) const
{
    return std::max(XScaleOf(length), YScaleOf(length));
}

double CScalePane::CalcFitScale(const CRectL& view, const CRectL& base, const CPointD& baseResolution,
    const CPointD& localResolution, int32_t cushion)
{
    const double width = double(view.Width()) - 2.0 * cushion;
    const double height = double(view.Height()) - 2.0 * cushion;
    const double widthAtFullHeight = RoundF(localResolution.x * baseResolution.y * base.Width()
        / (localResolution.y * baseResolution.x * base.Height()) * height);
    return widthAtFullHeight > width ? width * baseResolution.x / (base.Width() * localResolution.x)
                                     : height * baseResolution.y / (base.Height() * localResolution.y);
}

void CScalePane::LocalFit(const CRectL& local, CRectL& base, CRectL& covered) const
{
    base = local;
    LocalToBase(base, FloorF);
    base.Inset(-1);
    base = { std::max(std::min(base.left, fBase.right), fBase.left),
        std::max(std::min(base.top, fBase.bottom), fBase.top),
        std::min(std::max(base.right, fBase.left), fBase.right),
        std::min(std::max(base.bottom, fBase.top), fBase.bottom) };
    covered = base;
    BaseToLocal(covered, FloorF);
}

void CScalePane::RedrawBase(const CRectL& base, ERepaint when)
{
    CRectL local = base;
    BaseToLocal(local, FloorF);
    local.Inset(-1);
    RedrawBounds(CRegion(local), when);
}

void CScalePane::AdjustView(const CRectL& change)
{
    CScrollPane::AdjustView(change);
    if (IsFitInView())
        SetScale({});
}

void CScalePane::CalcBounds()
{
    CScrollPane::CalcBounds();
    if (!XScrollable()) {
        fBase.left = GetBounds().left;
        fBase.right = GetBounds().right;
    }
    if (!YScrollable()) {
        fBase.top = GetBounds().top;
        fBase.bottom = GetBounds().bottom;
    }
}

} // namespace Teskar
