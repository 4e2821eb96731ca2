#include "views/windows/WindowOwners.h"

namespace Teskar {

namespace {

CExecutable* AskProcess(CExecutable* (CProcess::*owner)())
{
    CProcess* const process = CProcess::Get();
    return process ? (process->*owner)() : nullptr;
}

} // namespace

CExecutable* GetWindowOwner()
{
    return AskProcess(&CProcess::DefaultWindowOwner);
}

CExecutable* GetFloaterOwner()
{
    return AskProcess(&CProcess::DefaultFloaterOwner);
}

CExecutable* GetDocumentOwner()
{
    return AskProcess(&CProcess::DefaultDocumentOwner);
}

CExecutable* GetAppModalOwner()
{
    return AskProcess(&CProcess::DefaultAppModalOwner);
}

CExecutable* GetDocModalOwner()
{
    return AskProcess(&CProcess::DefaultDocModalOwner);
}

uint32_t WindowSignature(EWindowSignature signature)
{
    CProcess* const process = CProcess::Get();
    return process ? process->GetWindowSignature(signature) : CProcess::StandardSignature(signature);
}

CString WindowClassToName(EWindowClass windowClass)
{
    CProcess* const process = CProcess::Get();
    const CString name = process ? process->GetWindowClassName(windowClass) : CString();
    return name.NotEmpty() ? name : CProcess::StandardClassName(windowClass);
}

} // namespace Teskar
