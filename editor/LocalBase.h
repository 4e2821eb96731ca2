#pragma once

#include <cstddef>
#include <functional>
#include <vector>

namespace editor {

/// The large shapes of a picture's brightness: what lies between its edges is smoothed, the edges stay. It
/// is found on a smaller copy, so that it costs little at any size.
class LocalBase {
public:
    struct Filter {
        float radius; ///< in pixels
        float tolerance; ///< in stops; larger steps count as edges
        int passes;
    };
    /// Reads a row's brightness in stops. Called from several threads.
    using ReadStops = std::function<void(int y, float* stops)>;

    LocalBase(int width, int height, const Filter& filter, const ReadStops& readStops);

    /// Turns a row of stops into its base.
    void ReadRow(int y, const float* stops, float* base) const;

private:
    struct Plane {
        int width;
        int height;
        std::vector<float> samples;

        float* Row(int y) { return samples.data() + size_t(y) * size_t(width); }
        const float* Row(int y) const { return samples.data() + size_t(y) * size_t(width); }
    };

    static Plane Shrink(int width, int height, int factor, const ReadStops& readStops);
    static void Blur(Plane& plane, int radius);
    void Smooth(Plane& small, int radius, float tolerance);

    int fWidth;
    int fFactor;
    // Around each place of the copy the base is slope * stops + offset.
    Plane fSlope;
    Plane fOffset;
};

} // namespace editor
