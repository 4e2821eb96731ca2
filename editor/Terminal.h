#pragma once

#include <exception>
#include <string>

namespace editor {

/// One clear line on stderr, whatever a file's name holds.
void Complain(const std::string& text);

/// Shows how far long work has come, on one line that the next text replaces; silent unless stderr
/// is a terminal. Any thread may call it, as often as it likes.
void ShowProgress(const char* work, double part);
void EndProgress();

/// From now on Ctrl-C, or a request to end, asks the run to stop instead of killing it half-way.
void CatchInterrupts();
bool Interrupted();

struct Cancelled : std::exception {
    const char* what() const noexcept override { return "cancelled"; }
};
void ThrowIfInterrupted();

} // namespace editor
