#pragma once

namespace Teskar {
class CExecutable;
class CString;
} // namespace Teskar

namespace Project {

/// Shows the user an important message, in front of the main dialog or another owner. Silent runs write it to
/// standard error.
void ShowMergeAlert(const Teskar::CString& message, Teskar::CExecutable* owner = nullptr);

} // namespace Project
