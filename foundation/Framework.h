#pragma once

#include <cstdint>

namespace Teskar {

/// Initialises the framework for a new plug-in object: finds the module's resources and makes the calling
/// thread the main one. Can be called repeatedly.
void TeskarInitialize();

/// Disposes of every service, newest first.
void TeskarDispose();

/// The module's resource file.
int16_t GetResourceRefNum();
void ClearResourceRefNum();

bool IsMainThread();

uint32_t TeskarVersion();
uint32_t TeskarVersionNumber();
uint32_t TeskarVersionMajor();
uint32_t TeskarVersionMinor();
uint32_t TeskarVersionBuild();
const char* TeskarVersionStr();

} // namespace Teskar
