#include "platform/files/LaunchServices.h"

#include <algorithm>
#include <cctype>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <vector>

namespace platform {

namespace {

constexpr char kOpener[] = "xdg-open";

/// A scheme is a letter, then letters, digits and certain symbols, then a colon.
bool HasScheme(const std::string& url)
{
    const auto end = std::find_if(url.begin(), url.end(),
        [](unsigned char c) { return !std::isalnum(c) && c != '+' && c != '-' && c != '.'; });
    return end != url.end() && *end == ':' && std::isalpha(static_cast<unsigned char>(url.front()));
}

/// Starts a program that keeps running when this one exits or the terminal is closed.
OSStatus Start(std::vector<std::string> arguments)
{
    std::vector<char*> pointers;
    for (std::string& argument : arguments)
        pointers.push_back(argument.data());
    pointers.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addopen(&files, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
    posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);

    pid_t process;
    const int error = posix_spawnp(&process, pointers[0], &files, &attributes, pointers.data(), environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&files);
    if (error != 0)
        return StatusForErrno(error);
    // Someone has to wait for the process, or it remains in the process table after it has exited.
    std::thread([process] { waitpid(process, nullptr, 0); }).detach();
    return noErr;
}

} // namespace

OSStatus LSOpenCFURLRef(const std::string& url)
{
    return HasScheme(url) ? Start({ kOpener, url }) : paramErr;
}

OSStatus LSOpenFromRefSpec(const FSRef& document, const FSRef& application)
{
    return Start({ application.path, document.path });
}

OSStatus RevealInFileBrowser(const FSRef& ref)
{
    FSRef folder;
    const OSErr status = FSGetCatalogInfo(ref, nullptr, &folder);
    return status == noErr ? LSOpenCFURLRef(CFURLCreateFromFSRef(folder)) : status;
}

} // namespace platform
