#pragma once

#include <string_view>

namespace platform {

/// The user's desktop settings.
class NSUserDefaults {
public:
    static const NSUserDefaults& standardUserDefaults();

    /// 0 if the key isn't set.
    float floatForKey(std::string_view key) const;
};

} // namespace platform
