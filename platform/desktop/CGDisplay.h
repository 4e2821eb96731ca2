#pragma once

#include "platform/desktop/NSGeometry.h"

#include <cstdint>
#include <string>
#include <vector>

/// The displays, identified by number. The origin of their coordinates is the main display's upper left
/// corner, and y grows downwards.
namespace platform {

class CGColorSpace;

using CGDirectDisplayID = uint32_t;

CGDirectDisplayID CGMainDisplayID();
/// Empty if the program runs without a display.
std::vector<CGDirectDisplayID> CGGetActiveDisplayList();
NSRect CGDisplayBounds(CGDirectDisplayID display);
/// In millimetres; 0 if unknown.
NSSize CGDisplayScreenSize(CGDirectDisplayID display);
/// One character for each bit of a pixel.
std::string CGDisplayModeCopyPixelEncoding(CGDirectDisplayID display);
CGColorSpace* CGDisplayCopyColorSpace(CGDirectDisplayID display);

constexpr int kCGFloatingWindowLevelKey = 5;
constexpr int kCGStatusWindowLevelKey = 9;
int CGWindowLevelForKey(int key);

enum { kUIModeNormal = 0, kUIModeAllHidden = 3, kUIModeAllSuppressed = 4 };
/// Has no effect on the desktop's own panels.
void SetSystemUIMode(int mode, uint32_t options);

} // namespace platform
