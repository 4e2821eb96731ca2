/*
 * Counts a picture's pixels by their LightCurve step, then finds a percentile by adding up the
 * counts from the dark end. Each range of rows is counted in a table of its own, and a lock is
 * needed only to add it to the total.
 */
#include "editor/LightHistogram.h"

#include "editor/LightCurve.h"
#include "editor/ToningMethods.h"
#include "platform/Parallel.h"

#include <cmath>
#include <mutex>

namespace editor {

LightHistogram::LightHistogram(const Radiance& picture)
    : fCounts(LightCurve::kSteps)
{
    std::mutex adding;
    platform::InParallel(picture.height, [&](int first, int last) {
        std::vector<uint32_t> counts(fCounts.size());
        for (int64_t i = int64_t(first) * picture.width; i < int64_t(last) * picture.width; ++i)
            ++counts[size_t(LightCurve::Step(picture.At(i).Light()))];
        const std::scoped_lock lock(adding);
        for (size_t step = 0; step < counts.size(); ++step)
            fCounts[step] += counts[step];
    });
    fCounts[0] = 0; // black pixels
    for (const uint32_t count : fCounts)
        fLit += count;
}

float LightHistogram::Below(double share) const
{
    if (fLit == 0)
        return 0;
    double sum = 0;
    int step = 0;
    // If the sum reaches the share in step 16256, which starts at 1.0, the result is the step's
    // upper end, log2(1.0078125) or about 0.011. The limit keeps step + 1 below kSteps, where
    // Start would be infinite.
    while (step < LightCurve::kSteps - 2 && (sum += fCounts[size_t(step)]) < share * double(fLit))
        ++step;
    return std::log2(LightCurve::Start(step + 1));
}

} // namespace editor
