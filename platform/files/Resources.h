#pragma once

#include "platform/Memory.h"

#include <cstdint>
#include <string>

namespace platform {

/// Typed resources out of opened folders that hold `<TYPE>/<name>`. A name of digits only is the
/// resource's id; any other file has that name, and ids from 128 up in sorted order. What a folder holds
/// is listed once, when it is opened, and names that are asked for are only looked up in that list.

/// Opens a folder, which becomes the current resource file; -1 when it isn't one.
int16_t OpenResFile(const std::string& folder);
void CloseResFile(int16_t file);

/// The file in which look-ups begin. They go on to the files opened before it, except with "1".
int16_t CurResFile();
void UseResFile(int16_t file);
/// The file that a resource came from.
int16_t HomeResFile(Handle resource);

// A resource stays in memory until it is released. Missing ones are null. Indexes count from 1.
Handle GetResource(uint32_t type, int16_t id);
Handle Get1Resource(uint32_t type, int16_t id);
Handle GetNamedResource(uint32_t type, const std::string& name);
Handle Get1NamedResource(uint32_t type, const std::string& name);
Handle GetIndResource(uint32_t type, int16_t index);
Handle Get1IndResource(uint32_t type, int16_t index);
void ReleaseResource(Handle resource);

int16_t CountResources(uint32_t type);
int16_t Count1Resources(uint32_t type);
int16_t CountTypes();
int16_t Count1Types();
/// 0 when there is none.
uint32_t GetIndType(int16_t index);
uint32_t Get1IndType(int16_t index);

OSErr ResError();

} // namespace platform
