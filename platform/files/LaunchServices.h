#pragma once

#include "platform/files/Files.h"

#include <string>

/// Starts other programs for the user. They run independently, and their arguments aren't interpreted by a
/// shell.
namespace platform {

/// Opens a URL with the user's default program for it.
OSStatus LSOpenCFURLRef(const std::string& url);
/// Opens a document with a program.
OSStatus LSOpenFromRefSpec(const FSRef& document, const FSRef& application);
/// Opens the folder that contains an object.
OSStatus RevealInFileBrowser(const FSRef& ref);

} // namespace platform
