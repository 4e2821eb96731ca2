#pragma once

#include "app/CProcess.h"

#include <cstdint>

namespace Teskar {

// Who owns a window for which nothing else is said, as the process decides. Null without a process.
CExecutable* GetWindowOwner();
CExecutable* GetFloaterOwner();
CExecutable* GetDocumentOwner();
CExecutable* GetAppModalOwner();
CExecutable* GetDocModalOwner();

// What native windows are called, by the process or else by the framework.
uint32_t WindowSignature(EWindowSignature signature);
CString WindowClassToName(EWindowClass windowClass);

} // namespace Teskar
