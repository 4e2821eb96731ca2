#pragma once

#include "foundation/CObjID.h"

namespace Project {

// The commands of the View menu
extern const Teskar::CItemID kCmnd_PiZoomIn;
extern const Teskar::CItemID kCmnd_PiZoomOut;
extern const Teskar::CItemID kCmnd_PiFitOnScreen;
extern const Teskar::CItemID kCmnd_PiFitInView;
extern const Teskar::CItemID kCmnd_PiActualPixels;

} // namespace Project
