#pragma once

#include <exception>
#include <string>

namespace editor {

/// A program may be started without some of its standard streams. The next files would take their places, and
/// get what is meant for a terminal. Comes before anything is opened.
void FillStandardStreams();

// One clear line on stderr, whatever a file's name holds
void Tell(const std::string& text);
void Complain(const std::string& text);

/// Shows how far long work has come, on one line that the next text replaces; silent unless stderr
/// is a terminal. Any thread may call it, as often as it likes.
void ShowProgress(const char* work, double part);
void EndProgress();

struct Progress {
    const char* work = "";
    double part = 0;
};
/// What was shown last, or nothing after the end.
Progress CurrentProgress();

/// From now on Ctrl-C, or a request to end, asks the run to stop instead of killing it half-way; and writing
/// that can't go on fails.
void CatchInterrupts();
void Interrupt();
bool Interrupted();

struct Cancelled : std::exception {
    const char* what() const noexcept override { return "cancelled"; }
};
void ThrowIfInterrupted();

} // namespace editor
