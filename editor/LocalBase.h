#pragma once

#include <cstddef>
#include <functional>
#include <vector>

namespace editor {

/// The large-scale brightness of a picture: areas are smoothed, but the edges between them are preserved. It
/// is calculated on a smaller copy, which is fast for pictures of any size.
class LocalBase {
public:
    struct Filter {
        float radius; ///< in pixels
        float tolerance; ///< in stops; larger steps count as edges
        int passes;
    };
    /// Reads the brightness of a row, in stops. Called from several threads.
    using ReadStops = std::function<void(int y, float* stops)>;

    LocalBase(int width, int height, const Filter& filter, const ReadStops& readStops);

    /// Calculates the base of a row from its brightness in stops.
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
    // Around each pixel of the copy, the base is slope * stops + offset.
    Plane fSlope;
    Plane fOffset;
};

} // namespace editor
