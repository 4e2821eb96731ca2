#pragma once

#include "platform/NSObject.h"

#include <string>

namespace platform {

/// A program or module as a folder, with its `resources` folder beside the code.
class CFBundle : public NSObject {
public:
    explicit CFBundle(std::string path)
        : fPath(std::move(path))
    {
    }

    const std::string& bundlePath() const { return fPath; }
    /// Empty when there are none.
    std::string resourcesPath() const;

private:
    std::string fPath;
};

/// The running program. It isn't the caller's to release.
CFBundle* CFBundleGetMainBundle();
/// Its name as its menus show it.
std::string CFBundleGetMainName();

/// The bundle of the code that holds an address; null when there is none. It belongs to the caller.
CFBundle* CFBundleCreateForCode(const void* address);

/// The bundle at a path; null when that isn't a folder. It belongs to the caller.
CFBundle* CFBundleCreate(const std::string& path);

} // namespace platform
