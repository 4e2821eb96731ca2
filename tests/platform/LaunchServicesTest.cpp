/*
 * Puts a script named xdg-open first in PATH and checks which arguments it gets when addresses,
 * documents and folders are opened. The script answers through a named pipe.
 */
#include "platform/files/LaunchServices.h"

#include "tests/platform/TestFolder.h"

#include <gtest/gtest.h>

#include <sys/stat.h>

using namespace platform;

TEST(LaunchServices, ArgumentsAreNotInterpretedByAShell)
{
    const TestFolder folder;
    const std::string answer = folder.Path("answer");
    // Reading a pipe waits for its writer, so Read() needs no polling for the script.
    ASSERT_EQ(mkfifo(answer.c_str(), 0600), 0);
    // Each argument is followed by a bar, so one that was split would show additional bars.
    const FSRef opener = folder.Write("xdg-open", "#!/bin/sh\nprintf '%s|' \"$@\" > " + answer + "\n");
    ASSERT_EQ(chmod(opener.path.c_str(), 0700), 0);
    setenv("PATH", (folder.ref.path + ":/usr/bin:/bin").c_str(), true);

    const std::string url = "http://example.org/?a=$(touch x)&b='\"; exit";
    EXPECT_EQ(LSOpenCFURLRef(url), noErr);
    EXPECT_EQ(folder.Read("answer"), url + '|');

    // The byte E9 isn't valid UTF-8 here, and has to arrive unchanged.
    const FSRef document = folder.Write("caf\xE9 $HOME", "");
    EXPECT_EQ(LSOpenFromRefSpec(document, opener), noErr);
    EXPECT_EQ(folder.Read("answer"), document.path + '|');
    EXPECT_EQ(RevealInFileBrowser(document), noErr);
    EXPECT_EQ(folder.Read("answer"), "file://" + folder.ref.path + '|');

    for (const char* notAnURL : { "", "--help", "/etc/passwd", "no scheme: here", ":" })
        EXPECT_EQ(LSOpenCFURLRef(notAnURL), paramErr) << notAnURL;
    EXPECT_EQ(LSOpenFromRefSpec(document, folder.Ref("missing")), fnfErr);
}
