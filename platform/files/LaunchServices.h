#pragma once

#include "platform/files/Files.h"

#include <string>

/// Other programs that do something for the user. They run on by themselves, and get what they are given as
/// arguments that no shell reads.
namespace platform {

/// Opens a URL with the program that the user chose for it.
OSStatus LSOpenCFURLRef(const std::string& url);
/// Opens a document with a program.
OSStatus LSOpenFromRefSpec(const FSRef& document, const FSRef& application);
/// Shows the folder that holds an object.
OSStatus RevealInFileBrowser(const FSRef& ref);

} // namespace platform
