#pragma once

namespace Teskar {
class CExecutable;
class CString;
} // namespace Teskar

namespace Project {

/// Tells the user something that he has to know, in front of the main dialog or of another owner. Runs that
/// show nothing write it to standard error.
void ShowMergeAlert(const Teskar::CString& message, Teskar::CExecutable* owner = nullptr);

} // namespace Project
