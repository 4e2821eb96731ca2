#pragma once

#include <functional>

namespace editor {

/// Does long work on a thread of its own. Once a second has passed, a small window shows how far it has come
/// and can cancel it, which throws `Cancelled`.
void WorkInView(const std::function<void()>& work);

} // namespace editor
