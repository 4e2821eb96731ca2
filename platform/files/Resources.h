#pragma once

#include "platform/Memory.h"

#include <cstdint>
#include <string>

namespace platform {

/// Typed resources, read from folders that contain `<TYPE>/<name>`. A name that consists of digits is the
/// resource's id; resources with other names get ids from 128 in sorted order. A folder's contents are listed
/// once, when it is opened, and requested names are only looked up in that list.

/// Opens a folder, which becomes the current resource file. Returns -1 if it isn't a folder.
int16_t OpenResFile(const std::string& folder);
void CloseResFile(int16_t file);

/// The file where searches start. They continue in the files opened before it, except for functions with a
/// "1" in their names.
int16_t CurResFile();
void UseResFile(int16_t file);
/// The file that a resource came from.
int16_t HomeResFile(Handle resource);

// Resources stay in memory until they are released; missing ones are null. Indexes start at 1.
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
/// 0 if there is none.
uint32_t GetIndType(int16_t index);
uint32_t Get1IndType(int16_t index);

OSErr ResError();

} // namespace platform
