#pragma once

namespace Teskar {

class CSystemPort;

/// Something that draws itself when passed to `CSystemPort::DrawGraphic`.
class CGraphic {
public:
    virtual ~CGraphic() = default;

    virtual void Draw(CSystemPort& port) const = 0;
};

} // namespace Teskar
