#pragma once

namespace Teskar {

// What has the keyboard focus, to tell typing from commands.

/// Whether the focus is on a control that handles Return itself.
bool EnterSurrenderHasFocus();
/// Whether the focus is on text that is being edited.
bool TextInputHasFocus();

} // namespace Teskar
