#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/NSObject.h"

#include <cstdint>

namespace platform {

class CGContext;

/// A system icon, which can be drawn at any size.
class OpaqueIconRef : public NSObject {
public:
    explicit OpaqueIconRef(uint32_t type)
        : fType(type)
    {
    }

    uint32_t type() const { return fType; }

private:
    uint32_t fType;
};
using IconRef = OpaqueIconRef*;

constexpr uint32_t kAlertNoteIcon = 'note';
constexpr uint32_t kAlertCautionIcon = 'caut';
constexpr uint32_t kAlertStopIcon = 'stop';

/// Returns null for other types. The caller must release the icon.
IconRef GetIconRef(uint32_t type);
void AcquireIconRef(IconRef icon);
void ReleaseIconRef(IconRef icon);

enum IconTransform : int16_t { kTransformNone = 0, kTransformDisabled = 1 };
enum IconAlignment : int16_t { kAlignNone = 0, kAlignAbsoluteCenter = 5 };

/// The icon is square, but `kAlignNone` stretches it over the rectangle.
void PlotIconRefInContext(
    CGContext* context, const NSRect& rect, int16_t alignment, int16_t transform, IconRef icon);

} // namespace platform
