#include "foundation/CException.h"

#include "foundation/Framework.h"
#include "foundation/Hooks.h"
#include "platform/files/Resources.h"
#include "platform/Memory.h"

#include <cstdio>

namespace Teskar {

namespace {

struct SystemErrorText {
    int32_t code;
    const char* text;
};

constexpr SystemErrorText kSystemErrorTexts[] = {
    { -23, "$$$/Teskar/SystemError/Mac/openErr=The requested read or write permission is not allowed." },
    { -27, "$$$/Teskar/SystemError/Mac/abortErr=The I/O operation was aborted." },
    { -33, "$$$/Teskar/SystemError/Mac/dirFulErr=The directory is full." },
    { -34, "$$$/Teskar/SystemError/Mac/dskFulErr=The disk is full." },
    { -35, "$$$/Teskar/SystemError/Mac/nsvErr=The specified volume could not be found." },
    { -36, "$$$/Teskar/SystemError/Mac/ioErr=A file system I/O error has occurred." },
    { -37, "$$$/Teskar/SystemError/Mac/bdNamErr=The file name is invalid or contains illegal characters." },
    { -38, "$$$/Teskar/SystemError/Mac/fnOpnErr=The file is not open." },
    { -39, "$$$/Teskar/SystemError/Mac/eofErr=The end of the file was prematurely reached." },
    { -42, "$$$/Teskar/SystemError/Mac/tmfoErr=Too many files are open at the same time." },
    { -43, "$$$/Teskar/SystemError/Mac/fnfErr=The file or directory could not be found." },
    { -44, "$$$/Teskar/SystemError/Mac/wPrErr=The disk volume is locked." },
    { -45, "$$$/Teskar/SystemError/Mac/fLckdErr=The file is locked." },
    { -46, "$$$/Teskar/SystemError/Mac/vLckdErr=The disk volume is locked." },
    { -47, "$$$/Teskar/SystemError/Mac/fBsyErr=The file is busy." },
    { -48, "$$$/Teskar/SystemError/Mac/dupFNErr=A file or directory already exists with the same name." },
    { -49, "$$$/Teskar/SystemError/Mac/opWrErr=The file is already open for writing." },
    { -53, "$$$/Teskar/SystemError/Mac/volOffLinErr=The specified volume is off-line." },
    { -54, "$$$/Teskar/SystemError/Mac/permErr=The file is locked." },
    { -56, "$$$/Teskar/SystemError/Mac/nsDrvErr=The specified disk drive could not be found." },
    { -57, "$$$/Teskar/SystemError/Mac/noMacDskErr=The disk is not a Macintosh disk." },
    { -58, "$$$/Teskar/SystemError/Mac/extFSErr=An external file system error has occurred." },
    { -59, "$$$/Teskar/SystemError/Mac/fsRnErr=An internal file system error has occurred." },
    { -61, "$$$/Teskar/SystemError/Mac/wrPermErr=A write permissions error has occurred." },
    { -108, "$$$/Teskar/SystemError/Mac/memFullErr=There is not enough memory." },
    { -120, "$$$/Teskar/SystemError/Mac/dirNFErr=The directory could not be found." },
    { -122,
        "$$$/Teskar/SystemError/Mac/badMovErr=An attempt was made to move a directory into an enclosing "
        "directory." },
    { -123, "$$$/Teskar/SystemError/Mac/wrgVolTypErr=The volume is not a compatible type." },
    { -124, "$$$/Teskar/SystemError/Mac/volGoneErr=The server volume has been disconnected." },
    { -147, "$$$/Teskar/SystemError/Mac/rgnTooBigError=The region is too big or complex." },
    { -192, "$$$/Teskar/SystemError/Mac/resNotFound=The resource could not be found." },
    { -193, "$$$/Teskar/SystemError/Mac/resFNotFound=The resource file could not be found." },
    { -500, "$$$/Teskar/SystemError/Mac/rgnTooBigErr=The bitmap is too complex to be made into a region." },
    { -1410, "$$$/Teskar/SystemError/Mac/errFSNameTooLong=The file name is too long." },
    { -5000, "$$$/Teskar/SystemError/Mac/wrPermErr=A write permissions error has occurred." },
};

constexpr const char* kUnknownErrorText
    = "$$$/Teskar/SystemError/Mac/Unknown=An unknown operating system error has occurred.";

int32_t OrElse(int32_t code, int32_t fallback)
{
    return code != 0 ? code : fallback;
}

} // namespace

CString CException::Task() const
{
    CString task;
    GetTask(task);
    return task;
}

void CException::GetTask(CString& task) const
{
    task = "$$$/Teskar/Exception/Task=The operation could not be completed.";
}

CString CException::Error() const
{
    CString error;
    GetError(error);
    return error;
}

void CException::GetError(CString& error) const
{
    error.Clear();
}

void CSystemError::GetError(CString& error) const
{
    for (const SystemErrorText& known : kSystemErrorTexts) {
        if (known.code == fCode) {
            error = known.text;
            return;
        }
    }
    error = kUnknownErrorText;
}

void CAbort::GetTask(CString& task) const
{
    task = "$$$/Teskar/Abort/Task=The operation was not completed.";
}

void CAbort::GetError(CString& error) const
{
    error = "$$$/Teskar/Abort/Error=The operation has been canceled.";
}

CError::CError(bool silent, bool showAlert)
    : fSilent(silent)
    , fShowAlert(showAlert)
{
}

CError::CError(const std::exception&) { }

CError::CError(const CString& task, const std::exception&)
    : fTask(task)
{
}

CError::CError(const CException& exception)
    : CError(exception.Task(), exception)
{
}

CError::CError(const CString& task, const CException& exception)
    : CError(task, exception.Error(), exception.IsSilent(), exception.ShowAlert())
{
}

CError::CError(const CString& task, const CString& error, bool silent, bool showAlert)
    : fTask(task)
    , fError(error)
    , fSilent(silent)
    , fShowAlert(showAlert)
{
}

CError::CError(const char* task, const char* error, bool silent, bool showAlert)
    : CError(CString().AssignUTF8(task), CString().AssignUTF8(error), silent, showAlert)
{
}

CError::CError(const CString& error, bool silent, bool showAlert)
    : CError(CString(), error, silent, showAlert)
{
}

CError::CError(const char* error, bool silent, bool showAlert)
    : CError(CString().AssignUTF8(error), silent, showAlert)
{
}

void CDebugError::GetTask(CString& task) const
{
    task.AssignUTF8(fText ? fText : "An unknown debugging error was generated.");
}

void CDebugError::GetError(CString& error) const
{
    if (fFile)
        error.AssignUTF8("File " + std::string(fFile) + ", Line " + std::to_string(fLine) + ".");
    else
        error = "File not specified.";
}

void RSThrow(int32_t code)
{
    if (code != 0)
        throw CSystemError(code);
}

void RSThrowNull(const void* pointer)
{
    if (!pointer)
        throw CSystemError(platform::memFullErr);
}

void RSThrowMemNull(const void* pointer)
{
    if (!pointer)
        throw CSystemError(OrElse(platform::MemError(), platform::memFullErr));
}

void RSThrowResNull(const void* pointer)
{
    if (!pointer)
        throw CSystemError(OrElse(platform::ResError(), platform::resNotFound));
}

void RSThrowResNeg(int16_t value)
{
    if (value < 0)
        throw CSystemError(OrElse(platform::ResError(), platform::resFNotFound));
}

void RSThrowQDNull(const void*) { }

void DSThrow(int32_t code, const char* file, int32_t line)
{
    if (code != 0)
        DebugMessage("Exception thrown: \"CSystemError from OSThrow\".", file, line, false);
    RSThrow(code);
}

void DSThrowNull(const void* pointer, const char* file, int32_t line)
{
    if (!pointer)
        DebugMessage("Exception thrown: \"CSystemError from OSThrowNull\".", file, line, false);
    RSThrowNull(pointer);
}

void DSThrowMemNull(const void* pointer, const char* file, int32_t line)
{
    if (!pointer)
        DebugMessage("Exception thrown: \"CSystemError from OSThrowMemNull\".", file, line, false);
    RSThrowMemNull(pointer);
}

void DSThrowResNull(const void* pointer, const char* file, int32_t line)
{
    if (!pointer)
        DebugMessage("Exception thrown: \"CSystemError from OSThrowResNull\".", file, line, false);
    RSThrowResNull(pointer);
}

void DSThrowResNeg(int16_t value, const char* file, int32_t line)
{
    if (value < 0)
        DebugMessage("Exception thrown: \"CSystemError from OSThrowResNeg\".", file, line, false);
    RSThrowResNeg(value);
}

void DSThrowQDNull(const void*, const char*, int32_t) { }

void DebugMessage(const char* text, const char* file, int32_t line, bool thenThrow)
{
    if (!IsMainThread() && Hooks().postDebugLine) {
        Hooks().postDebugLine(text, file, line, thenThrow);
        return;
    }
    std::fprintf(stderr, "%s,%s,%d\n", text, file, int(line));
    if (thenThrow)
        throw CDebugError(text, file, line);
}

} // namespace Teskar
