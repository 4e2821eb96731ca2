#pragma once

namespace Teskar {

// What has the keyboard focus, for those who must tell typing from commands.

/// A control that takes Return for itself.
bool EnterSurrenderHasFocus();
/// A text that is being edited.
bool TextInputHasFocus();

} // namespace Teskar
