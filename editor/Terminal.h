#pragma once

#include <exception>
#include <string>

namespace editor {

/// Opens any standard streams that the program was started without. Otherwise, the next files to be opened
/// would take their places, and receive text meant for the terminal. Call this before opening anything.
void FillStandardStreams();

// Print a single line to stderr, even if a file name contains control characters.
void PrintMessage(const std::string& text);
void PrintError(const std::string& text);

/// Shows the progress of a long task, on a line that the next output replaces; silent unless stderr is a
/// terminal. Can be called from any thread, as often as you like.
void ShowProgress(const char* work, double part);
void EndProgress();

struct Progress {
    const char* work = "";
    double part = 0;
};
/// The progress reported last, or an empty one after `EndProgress`.
Progress CurrentProgress();

/// From now on, Ctrl-C and requests to terminate ask the run to stop instead of killing it, and writing to a
/// closed pipe or beyond the file size limit fails with an error.
void CatchInterrupts();
void Interrupt();
bool Interrupted();

struct Cancelled : std::exception {
    const char* what() const noexcept override { return "cancelled"; }
};
void ThrowIfInterrupted();

} // namespace editor
