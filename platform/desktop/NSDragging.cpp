#include "platform/desktop/NSDragging.h"

#include <algorithm>

namespace platform {

NSPasteboard* NSPasteboard::dragPasteboard()
{
    static auto* const pasteboard = new NSPasteboard;
    return pasteboard;
}

void NSPasteboard::declareTypes(std::vector<std::string> types)
{
    fTypes = std::move(types);
    fFilenames.clear();
    fURL.clear();
}

bool NSPasteboard::containsType(const std::string& type) const
{
    return std::find(fTypes.begin(), fTypes.end(), type) != fTypes.end();
}

bool NSPasteboard::setFilenames(std::vector<std::string> paths)
{
    if (!containsType(NSFilenamesPboardType))
        return false;
    fFilenames = std::move(paths);
    return true;
}

bool NSPasteboard::setURL(std::string url)
{
    if (!containsType(NSURLPboardType))
        return false;
    fURL = std::move(url);
    return true;
}

} // namespace platform
