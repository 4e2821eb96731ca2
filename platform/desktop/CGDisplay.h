#pragma once

#include "platform/desktop/NSGeometry.h"

#include <cstdint>
#include <string>
#include <vector>

/// The displays by their numbers, in coordinates that grow downwards from the main one's upper left corner.
namespace platform {

class CGColorSpace;

using CGDirectDisplayID = uint32_t;

CGDirectDisplayID CGMainDisplayID();
/// Empty when there is nobody to look at a window.
std::vector<CGDirectDisplayID> CGGetActiveDisplayList();
NSRect CGDisplayBounds(CGDirectDisplayID display);
/// In millimetres; 0 when unknown.
NSSize CGDisplayScreenSize(CGDirectDisplayID display);
/// One character for each bit of a pixel.
std::string CGDisplayModeCopyPixelEncoding(CGDirectDisplayID display);
CGColorSpace* CGDisplayCopyColorSpace(CGDirectDisplayID display);

constexpr int kCGFloatingWindowLevelKey = 5;
constexpr int kCGStatusWindowLevelKey = 9;
int CGWindowLevelForKey(int key);

enum { kUIModeNormal = 0, kUIModeAllHidden = 3, kUIModeAllSuppressed = 4 };
/// The desktop's own bars stay as they are.
void SetSystemUIMode(int mode, uint32_t options);

} // namespace platform
