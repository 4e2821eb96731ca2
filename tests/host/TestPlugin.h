#pragma once

#include "host/PPlugin.h"

#include <functional>

/// The plug-in's process, with steps that run a test's code, and return false or throw if it does.
class TestPlugin : public Project::PPlugin {
public:
    using Work = std::function<bool(Project::PPlugin& plugin, int16_t selector)>;

    /// Runs `work` in every step, for as long as it exists.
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
