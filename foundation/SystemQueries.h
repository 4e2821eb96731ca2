#pragma once

#include "foundation/text/CString.h"

#include <cstdint>

namespace platform {
class CFBundle;
}

namespace Teskar {

bool GetGestaltValue(uint32_t selector, int32_t& value);
int32_t GestaltValue(uint32_t selector);
bool GestaltFlag(uint32_t selector, uint32_t bit);

/// The system's version, such as 0x1045 for 10.4.5.
int32_t GSystemVersion();
bool IsMacX4OrLater();
bool IsMacX3OrLater();
bool IsMacX2OrLater();
bool IsMacX1OrLater();
bool IsMacX0OrLater();
bool IsMacOSX();
bool IsMac92OrLater();
bool IsMac91OrLater();
bool IsMac90OrLater();
bool IsMac85OrLater();
bool IsMac80OrLater();
bool IsMacClassic();

bool GAquaAppearance();
bool GAquaGraphite();
bool GAppearanceExists();
bool GAppearanceCompatMode();
int32_t GAppearanceVersion();
bool UIMacAqua();
bool UIMacClassic();
bool UIWinClassic();
bool UIWinXP();

bool HostIsCarbon();

/// Finds and loads one of the system's bundles. Returns a status; unless it is 0, the bundle is null.
int32_t LoadFrameworkBundle(const CString& name, platform::CFBundle*& bundle);
platform::CFBundle* LoadPrivateFrameworkBundle(const CString& name);
/// Loaded on first use; throws if that fails.
platform::CFBundle* GetApplicationServicesBundle();
platform::CFBundle* GetCoreFoundationBundle();

} // namespace Teskar
