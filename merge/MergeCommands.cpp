/*
 * Defines the IDs of the zoom and fit commands, each made from its own path-like string, which
 * must stay distinct.
 */
#include "merge/MergeCommands.h"

namespace Project {

using Teskar::CItemID;

const CItemID kCmnd_PiZoomIn("Project/Lumifuse/Command/ZoomIn");
const CItemID kCmnd_PiZoomOut("Project/Lumifuse/Command/ZoomOut");
const CItemID kCmnd_PiFitOnScreen("Project/Lumifuse/Command/FitOnScreen");
const CItemID kCmnd_PiFitInView("Project/Lumifuse/Command/FitInView");
const CItemID kCmnd_PiActualPixels("Project/Lumifuse/Command/ActualPixels");

} // namespace Project
