#pragma once

#include "tests/TestRun.h"
#include "tests/controls/TestControls.h"

#include "platform/desktop/NSGeometry.h"
#include "plugin/PDialog.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <string_view>
#include <vector>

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
    /// Only has an effect in the first run of a process.
    platform::NSSize screen{ 1920, 1080 };
    /// Beside the one on which the dialog opens.
    std::vector<platform::NSSize> otherScreens = {};
};

/// Plays the user of a window as soon as it is visible.
class UserAt {
public:
    using Find = std::function<Teskar::CWindow*()>;
    using Script = std::function<void(Teskar::CWindow& window)>;

    /// `find` returns null until the window exists. If the script leaves the window open, it is cancelled.
    UserAt(Find find, Script script);
    ~UserAt();

private:
    void Look();

    Find fFind;
    Script fScript;
    platform::NSTimer* fTimer;
    bool fHasPlayed = false;
};

/// Runs the plug-in with its windows, while a script plays the user.
class DialogRun : public TestRun {
public:
    using Script = std::function<void(Project::PDialog& dialog)>;

    /// The photographs show a scene with every brightness, from dark on the left to bright on the right.
    explicit DialogRun(const DialogScene& scene = {});

    /// Runs the main dialog, and cancels it if the script leaves it open. Returns the result for the host.
    int16_t Run(const Script& script);
};

/// Types a text on the keyboard.
void Type(std::u16string_view text);
/// Replaces the text of a field by typing, without pressing Return.
void Replace(const Teskar::CPane& field, std::u16string_view text);
/// Clicks a button that must act without showing an alert first.
void ClickWithoutAlert(const Teskar::CPane& button);
