/*
 * Finds the message for a host status in a table of known codes, with a general text for all
 * others.
 */
#include "host/CTamrishError.h"

namespace Teskar {

namespace {

struct HostErrorText {
    int16_t code;
    const char* text;
};

// Each text consists of a key, an equals sign and the English message. The codes are unique and
// the whole table is searched, so the order doesn't matter and a new code needs only a new line.
constexpr HostErrorText kHostErrorTexts[] = {
    { -128, "$$$/Teskar/TamrishError/userCanceledErr=The operation was canceled." },
    { -111, "$$$/Teskar/TamrishError/memWZErr=An attempt was made to operate on a free memory block." },
    { -109, "$$$/Teskar/TamrishError/nilHandleErr=An attempt was made to use a NULL handle." },
    { -108, "$$$/Teskar/TamrishError/memFullErr=There is not enough memory." },
    { -50, "$$$/Teskar/TamrishError/paramErr=There is an error in the parameter list." },
    { -46, "$$$/Teskar/TamrishError/vLckdErr=The disk volume is locked." },
    { -45, "$$$/Teskar/TamrishError/fLckdErr=The file is locked." },
    { -43, "$$$/Teskar/TamrishError/fnfErr=The file or directory could not be found." },
    { -39, "$$$/Teskar/TamrishError/eofErr=The end of the data was prematurely reached." },
    { -36, "$$$/Teskar/TamrishError/ioErr=A file system error has occurred." },
    { -34, "$$$/Teskar/TamrishError/dskFulErr=The disk is full." },
    { -23, "$$$/Teskar/TamrishError/openErr=The requested read or write permission is not allowed." },
    { -20, "$$$/Teskar/TamrishError/writErr=The data could not be written." },
    { -19, "$$$/Teskar/TamrishError/readErr=The data could not be read." },
};

} // namespace

// Always replaces the caller's string. Code -108 gives the message about memory, while a code that
// isn't listed, including 0, gets the general one.
void CTamrishError::GetError(CString& error) const
{
    for (const HostErrorText& known : kHostErrorTexts) {
        if (known.code == fCode) {
            error = known.text;
            return;
        }
    }
    error = "$$$/Teskar/TamrishError/Unknown=An unknown host error has occurred.";
}

} // namespace Teskar
