#pragma once

#include "foundation/CException.h"
#include "platform/Status.h"

#include <cstdint>

namespace Teskar {

/// A status of the host. It is returned to the host unchanged, or shown to the user.
class CTamrishError : public CException {
public:
    explicit CTamrishError(int16_t code = 0)
        : fCode(code)
    {
    }

    int16_t Code() const { return fCode; }
    void GetError(CString& error) const override;

private:
    int16_t fCode;
};

/// Throws every status but success.
inline void ThrowHostStatus(int16_t status)
{
    if (status != 0)
        throw CTamrishError(status);
}

/// For things that the host must provide but didn't.
inline void ThrowIfMissing(const void* pointer)
{
    if (!pointer)
        throw CTamrishError(platform::paramErr);
}

} // namespace Teskar
