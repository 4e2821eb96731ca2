#pragma once

namespace Teskar {
class CString;
}

namespace Project {

/// Tells the user something that he has to know. Runs that show nothing write it to standard error.
void ShowMergeAlert(const Teskar::CString& message);

} // namespace Project
