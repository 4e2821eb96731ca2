/*
 * Converts shapes in place between port, drawing and global coordinates, using offsets that derive
 * from the port's global origin.
 */
#pragma once

#include "graphics/CSystemPort.h"

namespace Teskar {

/// A port on the screen, which knows its position there.
class CScreenPort : public CSystemPort {
public:
    CPointL GetGlobalOrigin() const override = 0;
    virtual CRectL GetGlobalBounds() const;
    // Overriding this also moves the result of `GetGlobalBounds`, which converts through it.
    virtual CPointL PortToGlobalOffset() const { return GetGlobalOrigin(); }
    // With a global origin of (100, 50) and an origin of (0, 20), the offset is (100, 30).
    virtual CPointL DrawToGlobalOffset() const { return GetGlobalOrigin() - GetOrigin(); }

    template <typename Shape> void PortToGlobal(Shape& shape) const { Move(shape, PortToGlobalOffset()); }
    template <typename Shape> void GlobalToPort(Shape& shape) const { Move(shape, -PortToGlobalOffset()); }
    template <typename Shape> void DrawToGlobal(Shape& shape) const { Move(shape, DrawToGlobalOffset()); }
    template <typename Shape> void GlobalToDraw(Shape& shape) const { Move(shape, -DrawToGlobalOffset()); }

private:
    template <typename Shape> static void Move(Shape& shape, const CPointL& by) { shape.Offset(by.x, by.y); }
};

} // namespace Teskar
