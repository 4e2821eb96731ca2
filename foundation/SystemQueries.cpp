/*
 * Answers questions about the system's version and appearance from Gestalt values, and gives fixed
 * answers for features that don't exist here. Queries pass through GetGestaltValue, which turns a
 * failure into 0, so an unknown selector reads as version 0 or a cleared flag. The version and
 * appearance values are cached on first use and don't follow later changes.
 */
#include "foundation/SystemQueries.h"

#include "foundation/CException.h"
#include "platform/files/Bundle.h"
#include "platform/Gestalt.h"

namespace Teskar {

namespace {

constexpr int32_t kCantLoadBundle = -4960;

platform::CFBundle* SystemBundle(const char* name)
{
    platform::CFBundle* bundle = nullptr;
    // Turns the status into an exception, so callers don't have to test for null.
    RSThrow(LoadFrameworkBundle(name, bundle));
    return bundle;
}

} // namespace

bool GetGestaltValue(uint32_t selector, int32_t& value)
{
    if (platform::Gestalt(selector, &value) == 0)
        return true;
    value = 0;
    return false;
}

int32_t GestaltValue(uint32_t selector)
{
    int32_t value;
    // The result can be ignored, because the value is set to 0 on failure.
    GetGestaltValue(selector, value);
    return value;
}

bool GestaltFlag(uint32_t selector, uint32_t bit)
{
    // The range test comes first because shifting by 32 or more is undefined. For value 6 and bit
    // 1, 6 >> 1 is 3, whose lowest bit is set.
    return bit < 32 && (uint32_t(GestaltValue(selector)) >> bit & 1) != 0;
}

int32_t GSystemVersion()
{
    static const int32_t version = GestaltValue('sysv');
    return version;
}

bool IsMacX4OrLater()
{
    // The last hexadecimal digit is the minor update, so comparing with 0x103F accepts 0x1040 and
    // rejects 0x1039. The tests below work the same way.
    return GSystemVersion() > 0x103F;
}

bool IsMacX3OrLater()
{
    return GSystemVersion() > 0x102F;
}

bool IsMacX2OrLater()
{
    return GSystemVersion() > 0x101F;
}

bool IsMacX1OrLater()
{
    return GSystemVersion() > 0x100F;
}

bool IsMacX0OrLater()
{
    return GSystemVersion() > 0x0FFF;
}

bool IsMacOSX()
{
    return IsMacX0OrLater();
}

bool IsMac92OrLater()
{
    return GSystemVersion() > 0x091F;
}

bool IsMac91OrLater()
{
    return GSystemVersion() > 0x090F;
}

bool IsMac90OrLater()
{
    return GSystemVersion() > 0x08FF;
}

bool IsMac85OrLater()
{
    return GSystemVersion() > 0x084F;
}

bool IsMac80OrLater()
{
    return GSystemVersion() > 0x07FF;
}

bool IsMacClassic()
{
    // The exact opposite of IsMacX0OrLater, so a failed version query, which gives 0, also counts
    // as classic.
    return GSystemVersion() < 0x1000;
}

bool GAquaAppearance()
{
    static const bool isAqua = GestaltFlag('menu', 1);
    return isAqua;
}

bool GAquaGraphite()
{
    // This desktop doesn't have that theme.
    return false;
}

bool GAppearanceExists()
{
    static const bool exists = GestaltFlag('appr', 0);
    return exists;
}

bool GAppearanceCompatMode()
{
    static const bool isCompatible = GestaltFlag('appr', 1);
    return isCompatible;
}

int32_t GAppearanceVersion()
{
    static const int32_t version = GestaltValue('apvr');
    // If the appearance flag is set but no version is available, 0x0100 is reported.
    return version == 0 && GAppearanceExists() ? 0x0100 : version;
}

bool UIMacAqua()
{
    return GAquaAppearance();
}

bool UIMacClassic()
{
    return !GAquaAppearance();
}

bool UIWinClassic()
{
    return false;
}

bool UIWinXP()
{
    return false;
}

bool HostIsCarbon()
{
    return false;
}

int32_t LoadFrameworkBundle(const CString&, platform::CFBundle*& bundle)
{
    // There are no system bundles here.
    bundle = nullptr;
    // This status makes SystemBundle throw, and with it GetApplicationServicesBundle and
    // GetCoreFoundationBundle.
    return kCantLoadBundle;
}

platform::CFBundle* LoadPrivateFrameworkBundle(const CString&)
{
    return nullptr;
}

platform::CFBundle* GetApplicationServicesBundle()
{
    return SystemBundle("ApplicationServices.framework");
}

platform::CFBundle* GetCoreFoundationBundle()
{
    return SystemBundle("CoreFoundation.framework");
}

} // namespace Teskar
