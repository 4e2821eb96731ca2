#pragma once

#include "host/HostProtocol.h"

#include <vector>

namespace editor {

/// The user's curve over the finished levels, from 0 to 1. It runs through its points without swinging
/// beyond them, and is flat outside.
class ToningCurve {
public:
    explicit ToningCurve(const host::SplineCurve& curve);

    float operator()(float level) const;

private:
    std::vector<float> fLevels;
};

} // namespace editor
