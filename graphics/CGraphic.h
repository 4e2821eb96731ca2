#pragma once

namespace Teskar {

class CSystemPort;

/// Something that draws itself; `CSystemPort::DrawGraphic` has it drawn.
class CGraphic {
public:
    virtual ~CGraphic() = default;

    virtual void Draw(CSystemPort& port) const = 0;
};

} // namespace Teskar
