#pragma once

/// This process in relation to others on the desktop.
namespace platform {

/// Also true if there is no window system to report which process is in front.
bool IsFrontProcess();

void SetFrontProcess();

} // namespace platform
