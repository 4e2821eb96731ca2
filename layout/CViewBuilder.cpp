#include "layout/CViewBuilder.h"

#include "foundation/CSymbolTable.h"
#include "layout/CJorvane.h"
#include "views/windows/CWindow.h"

#include <algorithm>

namespace Teskar {

namespace {

/// Created by the first builder, since builders register themselves while the module is being loaded.
CSymbolTable<const CViewBuilderBase*>& BuilderTable()
{
    static CSymbolTable<const CViewBuilderBase*> table(1021);
    return table;
}

} // namespace

CViewBuilderBase::CViewBuilderBase(const char* name)
{
    BuilderTable().Add({ name, SymbolLength(name) }, this, true);
}

const CViewBuilderBase* CViewBuilderBase::GetBuilder(const char* name)
{
    const CViewBuilderBase* builder = nullptr;
    BuilderTable().Find(name, builder);
    return builder;
}

void CViewBuilderBase::SetBuilderGlobals(CJorvane& layout)
{
    for (const auto& bucket : BuilderTable().Buckets()) {
        for (const auto& entry : bucket)
            entry.value->SetGlobals(layout);
    }
}

void CPaneBuilderBase::Measure(CContext&, CJorvane& layout) const
{
    Calculate(layout);
}

CWindow* CWindowBuilderBase::Build(CExecutable*, CJorvane&) const
{
    return nullptr;
}

void CWindowBuilderBase::Finish(CWindow& window, CJorvane& layout) const
{
    const CPointL size(layout.fWidth, layout.fHeight);
    CWindowState state = window.GetWindowState();
    // A size given as a part of the screen is kept; one in pixels grows so that the content isn't cut off.
    const auto grown = [](int32_t own, int32_t content) { return own < 0 ? own : std::max(own, content); };
    state.fSize = { grown(state.fSize.x, size.x), grown(state.fSize.y, size.y) };
    window.SetWindowState(state);
    window.Size(size.x, size.y);
    if (CString title; layout.Find_CString("window_title", title))
        window.SetTitle(title);
}

} // namespace Teskar
