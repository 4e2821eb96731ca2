#pragma once

#include "platform/NSObject.h"

#include <string>

namespace platform {

/// The folder of a program or module, which contains its code and its `resources` folder.
class CFBundle : public NSObject {
public:
    explicit CFBundle(std::string path)
        : fPath(std::move(path))
    {
    }

    const std::string& bundlePath() const { return fPath; }
    /// Empty if there are none.
    std::string resourcesPath() const;

private:
    std::string fPath;
};

/// The running program's bundle. Callers must not release it.
CFBundle* CFBundleGetMainBundle();
/// The program's name, as shown in menus: that of its file, unless the program has set another.
std::string CFBundleGetMainName();

/// The bundle whose code contains an address, or null if there is none. The caller must release it.
CFBundle* CFBundleCreateForCode(const void* address);

/// The bundle at a path, or null if that isn't a folder. The caller must release it.
CFBundle* CFBundleCreate(const std::string& path);

} // namespace platform
