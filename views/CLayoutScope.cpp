#include "views/CLayoutScope.h"

#include "views/CContext.h"

namespace Teskar {

CLayoutScope::CLayoutScope(CContext* context)
    : fContext(context)
{
    if (fContext)
        ++fContext->fLayoutDepth;
}

CLayoutScope::~CLayoutScope()
{
    if (fContext && --fContext->fLayoutDepth == 0)
        Guarded([this] { fContext->FixupSystemControls(); });
}

} // namespace Teskar
