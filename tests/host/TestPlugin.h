#pragma once

#include "host/PPlugin.h"

#include <functional>

/// The plug-in's process with work that a test gives its steps. A step answers false, or throws, when its
/// work does.
class TestPlugin : public Project::PPlugin {
public:
    using Work = std::function<bool(Project::PPlugin& plugin, int16_t selector)>;

    /// Holds while it exists.
    class Steps {
    public:
        explicit Steps(Work work);
        Steps(const Steps&) = delete;
        ~Steps();
    };

protected:
    bool DoParameters() override;
    bool DoPrepare() override;
    bool DoStart() override;
    bool DoContinue() override;
    void DoFinish() override;
};
