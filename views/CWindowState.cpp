#include "views/CWindowState.h"

#include "foundation/CStream.h"

namespace Teskar {

namespace {

constexpr uint32_t kVersion = 1;
constexpr uint32_t kFieldBytes = 60;

/// Hands every stored number to `visit`, in the order of the stream.
template <typename State, typename Visit> void ForEachField(State& state, Visit visit)
{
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

} // namespace

void CWindowState::PutStream(CStream& stream) const
{
    stream << kVersion << kFieldBytes;
    ForEachField(*this, [&](auto field) { stream << field; });
}

void CWindowState::GetStream(CStream& stream)
{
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
