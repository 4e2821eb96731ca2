/*
 * Prints messages and a replaceable progress line to stderr, and turns signals that ask to stop
 * into a flag. Messages and progress share one lock, so a message first erases the progress line
 * and then takes its place. The signal handler does no more than set the flag; a running task
 * stops when it polls it, for example through `ThrowIfInterrupted`.
 */
#include "editor/Terminal.h"

#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdint>
#include <cstdio>
#include <mutex>

namespace editor {

namespace {

/// Set by signal handlers, and read by all threads.
std::atomic<bool> gInterrupted = false;
static_assert(decltype(gInterrupted)::is_always_lock_free);

std::mutex gLine;
bool gLineShown = false;
Progress gProgress;

// The caller must hold `gLine`.
void EraseLine()
{
    if (gLineShown)
        std::fputs("\r\033[K", stderr);
    gLineShown = false;
}

} // namespace

void FillStandardStreams()
{
    // `open` takes the lowest free number, so going upwards fills each gap with itself: if 0 and 2
    // are closed, the calls return 0 and then 2.
    for (int stream = STDIN_FILENO; stream <= STDERR_FILENO; ++stream) {
        // Read-only, so that printing something that nobody would see is an error.
        if (fcntl(stream, F_GETFD) < 0)
            open("/dev/null", O_RDONLY);
    }
}

void PrintError(const std::string& text)
{
    PrintMessage("lumifuse: " + text);
}

void PrintMessage(const std::string& text)
{
    std::string line = text;
    for (char& c : line) {
        // Without the cast, the bytes of UTF-8 letters would be negative where `char` is signed,
        // and be replaced as well.
        if (uint8_t(c) < ' ' || c == '\x7F')
            c = '?';
    }
    const std::lock_guard lock(gLine);
    EraseLine();
    std::fprintf(stderr, "%s\n", line.c_str());
}

void ShowProgress(const char* work, double part)
{
    using Clock = std::chrono::steady_clock;
    static const bool terminal = isatty(STDERR_FILENO);
    static Clock::time_point next = Clock::now() + std::chrono::milliseconds(300);
    // A busy line only costs one report; waiting would hold up the thread that does the work.
    const std::unique_lock lock(gLine, std::try_to_lock);
    if (!lock)
        return;
    gProgress = { work, part };
    const auto now = Clock::now();
    if (!terminal || now < next)
        return;
    next = now + std::chrono::milliseconds(100);
    std::fprintf(stderr, "\r%s: %d %%\033[K", work, int(part * 100));
    gLineShown = true;
}

void EndProgress()
{
    const std::lock_guard lock(gLine);
    EraseLine();
    gProgress = {};
}

Progress CurrentProgress()
{
    const std::lock_guard lock(gLine);
    return gProgress;
}

void CatchInterrupts()
{
    struct sigaction action { };
    action.sa_handler = [](int) { Interrupt(); };
    action.sa_flags = SA_RESTART;
    for (const int signal : { SIGINT, SIGTERM, SIGHUP }) {
        struct sigaction before { };
        sigaction(signal, &action, &before);
        if (before.sa_handler == SIG_IGN) // for example, by nohup
            sigaction(signal, &before, nullptr);
    }
    // Both would kill the run immediately, and its unfinished files would be left behind.
    std::signal(SIGPIPE, SIG_IGN);
    std::signal(SIGXFSZ, SIG_IGN);
}

void Interrupt()
{
    gInterrupted = true;
}

bool Interrupted()
{
    return gInterrupted;
}

void ThrowIfInterrupted()
{
    if (Interrupted())
        throw Cancelled();
}

} // namespace editor
