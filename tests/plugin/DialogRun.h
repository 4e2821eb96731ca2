#pragma once

#include "tests/TestRun.h"
#include "tests/controls/TestControls.h"

#include "platform/desktop/NSGeometry.h"
#include "plugin/PDialog.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <string_view>

namespace platform {
class NSTimer;
}

constexpr uint16_t kZKey = 6;

/// Names tests on screens of several sizes.
inline std::string ScreenName(const testing::TestParamInfo<platform::NSSize>& screen)
{
    return std::to_string(int(screen.param.width)) + 'x' + std::to_string(int(screen.param.height));
}

struct DialogScene {
    int photographs = 5;
    int width = 320;
    int height = 200;
    /// Only the first run of a process decides.
    platform::NSSize screen{ 1920, 1080 };
};

/// Plays the user at a window as soon as that shows.
class UserAt {
public:
    using Find = std::function<Teskar::CWindow*()>;
    using Script = std::function<void(Teskar::CWindow& window)>;

    /// `find` answers null until the window is there. What the script leaves open is cancelled.
    UserAt(Find find, Script script);
    ~UserAt();

private:
    void Look();

    Find fFind;
    Script fScript;
    platform::NSTimer* fTimer;
    bool fHasPlayed = false;
};

/// A run of the plug-in with its windows, at which a script plays the user.
class DialogRun : public TestRun {
public:
    using Script = std::function<void(Project::PDialog& dialog)>;

    /// The photographs show a scene with all brightnesses, from dark at the left to bright at the right.
    explicit DialogRun(const DialogScene& scene = {});

    /// Runs the main dialog. What the script leaves open is cancelled. Answers what the host gets.
    int16_t Run(const Script& script);
};

/// Types as if on the keys.
void Type(std::u16string_view text);
/// Types it in place of all that a field holds. Nothing enters it.
void Replace(const Teskar::CPane& field, std::u16string_view text);
