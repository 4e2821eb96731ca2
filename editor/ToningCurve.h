#pragma once

#include "host/HostProtocol.h"

#include <vector>

namespace editor {

/// The user's curve for the toned levels, from 0 to 1. It passes through its points without overshooting, and
/// is flat outside them.
class ToningCurve {
public:
    explicit ToningCurve(const host::SplineCurve& curve);

    float operator()(float level) const;

private:
    std::vector<float> fLevels;
};

} // namespace editor
