#pragma once

/// This process among the others on the desktop.
namespace platform {

/// Where no window system tells which process is in front, this one counts as front.
bool IsFrontProcess();

void SetFrontProcess();

} // namespace platform
