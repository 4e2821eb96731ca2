#pragma once

#include <string_view>

namespace platform {

/// The user's settings of the desktop.
class NSUserDefaults {
public:
    static const NSUserDefaults& standardUserDefaults();

    /// 0 when nothing is set under this key.
    float floatForKey(std::string_view key) const;
};

} // namespace platform
