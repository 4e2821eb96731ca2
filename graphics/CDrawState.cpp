#include "graphics/CDrawState.h"

#include "graphics/CSystemPort.h"
#include "graphics/ContextAttributes.h"
#include "platform/drawing/NSGraphicsContext.h"

namespace Teskar {

CDrawState::CDrawState(CSystemPort& port, ERestore restore)
    : fPort(&port)
    , fRestore(restore)
{
}

CDrawState::CDrawState(const CDrawState& other)
    : fPort(other.fPort)
{
}

CDrawState& CDrawState::operator=(const CDrawState& other)
{
    if (this != &other) {
        fPort = other.fPort;
        fRestore = ERestore::No;
    }
    return *this;
}

CDrawState::~CDrawState()
{
    if (fPort && fRestore == ERestore::AtEnd)
        Apply(*fPort);
}

platform::NSGraphicsContext* CDrawState::Apply(CSystemPort& port) const
{
    platform::NSGraphicsContext* graphicsContext = port.GetOSPort();
    if (!graphicsContext)
        return nullptr;
    platform::CGContext* context = graphicsContext->graphicsPort();
    SetStrokeColor(*context, CColor(0x00000000));
    SetFillColor(*context, CColor(0x00FFFFFF));
    SetBlendMode(*context, EDrawMode::Copy);
    return graphicsContext;
}

} // namespace Teskar
