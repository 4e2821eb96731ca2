/*
 * Finds the folder around a program or module and its resources. File system errors aren't
 * reported as such: they end in an empty path or a null bundle.
 */
#include "platform/files/Bundle.h"

#include <QCoreApplication>

#include <dlfcn.h>
#include <filesystem>

namespace platform {

std::string CFBundle::resourcesPath() const
{
    const std::filesystem::path path = std::filesystem::path(fPath) / "resources";
    std::error_code ignored;
    return std::filesystem::is_directory(path, ignored) ? path.string() : std::string();
}

CFBundle* CFBundleGetMainBundle()
{
    // Created at the first call and kept until the program ends, which is why callers must not
    // release it.
    static CFBundle* const bundle = [] {
        std::error_code ignored;
        return new CFBundle(std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path().string());
    }();
    return bundle;
}

std::string CFBundleGetMainName()
{
    return QCoreApplication::applicationName().toStdString();
}

CFBundle* CFBundleCreateForCode(const void* address)
{
    Dl_info info;
    if (dladdr(address, &info) == 0 || !info.dli_fname)
        return nullptr;
    std::error_code ignored;
    // If the path can't be resolved, it is empty, and `CFBundleCreate` returns null for it.
    return CFBundleCreate(std::filesystem::canonical(info.dli_fname, ignored).parent_path().string());
}

CFBundle* CFBundleCreate(const std::string& path)
{
    std::error_code ignored;
    return std::filesystem::is_directory(path, ignored) ? new CFBundle(path) : nullptr;
}

} // namespace platform
