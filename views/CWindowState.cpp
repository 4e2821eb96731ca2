/*
 * Remembers how a window was placed, computes its default bounds, and reads and writes the
 * placement as a versioned stream. In the default placement a negative size or position is a
 * percentage of the available space, resolved against the monitor's bounds when GetDefaultBounds
 * is called.
 */
#include "views/CWindowState.h"

#include "foundation/CStream.h"
#include "views/CMonitor.h"
#include "views/windows/CWindow.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr uint32_t kVersion = 1;
// Length written ahead of the fields, so that GetStream can skip a version it does not know. It
// has to match what ForEachField visits.
constexpr uint32_t kFieldBytes = 60;

/// Passes every stored number to `visit`, in the order of the stream.
template <typename State, typename Visit> void ForEachField(State& state, Visit visit)
{
    // Writing and reading share this order, so changing it changes the stream format.
    visit(state.fState);
    visit(state.fMonitor);
    for (auto* bounds : { &state.fLast, &state.fUser }) {
        visit(bounds->left);
        visit(bounds->top);
        visit(bounds->right);
        visit(bounds->bottom);
    }
    for (auto* point : { &state.fSize, &state.fPos }) {
        visit(point->x);
        visit(point->y);
    }
    visit(state.fSlop.x);
    visit(state.fSlop.y);
}

/// One axis of a window's initial position. `before` and `after` below are the offsets of the frame's edges
/// from the content's.
struct Extent {
    int64_t start;
    int64_t end;
};

int64_t PartOf(int64_t length, int32_t negativePercent)
{
    return int64_t(RoundF(-double(negativePercent) / 100 * double(length)));
}

Extent PlaceIn(Extent area, int32_t size, int32_t position, int64_t before, int64_t after)
{
    const int64_t space = area.end - area.start;
    const int64_t around = after - before;
    // A positive size is the content's own, a negative one includes the frame. With an area of 0
    // to 1000, frame offsets of -8 and 8, and -50 for both values, the content is 500 - 16 = 484,
    // the offset is half of the remaining 500, and the result is 258 to 742, a centred window.
    const int64_t content = size >= 0 ? std::max(size, 1) : PartOf(space, size) - around;
    const int64_t offset = position >= 0 ? position : PartOf(space - content - around, position);
    const int64_t start = area.start + offset - before;
    return { start, start + content };
}

} // namespace

void CWindowState::SetState(int32_t state, const CRectL& last, const CRectL& user)
{
    fState = state;
    fLast = last;
    fUser = user;
}

void CWindowState::SetDefault(
    int32_t monitor, const CPointL& size, const CPointL& position, const CPointS& slop)
{
    fState = kWinState_Default;
    fMonitor = monitor;
    fSize = size;
    fPos = position;
    fSlop = slop;
}

void CWindowState::SetSizeIfZero(const CPointL& size)
{
    // Each axis is filled in separately, and a negative percentage is kept.
    if (fSize.x == 0)
        fSize.x = size.x;
    if (fSize.y == 0)
        fSize.y = size.y;
}

CRectL CWindowState::GetDefaultBounds(CWindow& window) const
{
    const CRectL area = window.GetScreenBounds(EMonitor(fMonitor));
    const CRectL delta = window.GetFrameDelta();
    const Extent x = PlaceIn({ int64_t(area.left) + fSlop.x, int64_t(area.right) - fSlop.x }, fSize.x, fPos.x,
        delta.left, delta.right);
    const Extent y = PlaceIn({ int64_t(area.top) + fSlop.y, int64_t(area.bottom) - fSlop.y }, fSize.y, fPos.y,
        delta.top, delta.bottom);
    return { Saturate<int32_t>(x.start), Saturate<int32_t>(y.start), Saturate<int32_t>(x.end),
        Saturate<int32_t>(y.end) };
}

void CWindowState::PutStream(CStream& stream) const
{
    stream << kVersion << kFieldBytes;
    ForEachField(*this, [&](auto field) { stream << field; });
}

void CWindowState::GetStream(CStream& stream)
{
    // Reading into a fresh object leaves this one untouched if the stream throws midway, and an
    // unknown version resets it to the defaults.
    CWindowState read;
    const uint32_t version = stream.Get_unum32();
    const uint32_t length = stream.Get_unum32();
    if (version == kVersion)
        ForEachField(read, [&](auto& field) { stream >> field; });
    else
        stream.Skip(length);
    *this = read;
}

} // namespace Teskar
