#pragma once

#include "host/HostProtocol.h"

#include <vector>

namespace editor {

/// The user's curve for the toned levels, from 0 to 1. `host::SplineCurve` describes its shape.
class ToningCurve {
public:
    explicit ToningCurve(const host::SplineCurve& curve);

    float operator()(float level) const;

private:
    struct Knot {
        float x, y;
        bool isSmooth;
        /// The second derivative, which is 0 at corners and at the ends.
        float bend = 0;
    };

    void FindBends();

    std::vector<Knot> fKnots;
};

} // namespace editor
