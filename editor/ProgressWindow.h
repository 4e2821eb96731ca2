#pragma once

#include <functional>

namespace editor {

/// Runs a long task on its own thread. After a second, a small window appears that shows the progress and can
/// cancel the task, which throws `Cancelled`.
void RunWithProgressWindow(const std::function<void()>& work);

} // namespace editor
