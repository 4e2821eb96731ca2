#pragma once

#include "app/CProcess.h"

#include <cstdint>

namespace Teskar {

// The default owners of windows, chosen by the process. Null if there is no process.
CExecutable* GetWindowOwner();
CExecutable* GetFloaterOwner();
CExecutable* GetDocumentOwner();
CExecutable* GetAppModalOwner();
CExecutable* GetDocModalOwner();

// The names for native windows, chosen by the process or otherwise by the framework.
uint32_t WindowSignature(EWindowSignature signature);
CString WindowClassToName(EWindowClass windowClass);

} // namespace Teskar
