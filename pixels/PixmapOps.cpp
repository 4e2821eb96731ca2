/*
 * Runs pixel kernels over an area and a plane range of one or two pixmaps. The fill, copy, swap
 * and invert functions use ForDepth to turn the sample depth into a type, while the display
 * functions demand fixed depths and pick a kernel by plane count. All end in ScanOne or ScanTwo,
 * which append the pixmaps to a CPixScanner, run the kernel on the views of a segment and report
 * what was written. Overloads without a rectangle pass on the bounds of their pixmaps.
 */
#include "pixels/PixmapOps.h"

#include "pixels/CPixScanner.h"
#include "pixels/DisplayOps.h"
#include "pixels/PlaneOps.h"

#include <algorithm>
#include <cstring>
#include <vector>

namespace Teskar {

namespace {

constexpr int32_t kDisplayBits = 32;
constexpr int32_t kShownSampleBits = 8;

/// Runs an operation that writes to the pixmap.
template <typename Operation>
void ScanOne(CPixmap& pixmap, const CRectL& area, int32_t firstPlane, int32_t planeCount, Operation operation)
{
    CPixScanner scanner;
    scanner.Append(pixmap, area, firstPlane, planeCount);
    // The kernel gets one segment at a time, so it must not depend on seeing the entire area in a
    // single view.
    scanner.Scan([&](CPixScanner& segment) {
        operation(segment.View(0));
        segment.Changed(0);
        return true;
    });
}

// Tells ScanTwo which pixmaps the kernel writes to: a copy or conversion alters just the first, a
// swap alters both.
enum class EWritten { First, Both };

/// Runs an operation on two pixmaps, if their areas match.
template <typename Operation>
void ScanTwo(CPixmap& a, CPixmap& b, const CRectL& areaA, const CRectL& areaB, int32_t firstA, int32_t countA,
    int32_t firstB, int32_t countB, EWritten written, Operation operation)
{
    CPixScanner scanner;
    // The order of the two calls fixes the view numbers below: `a` is 0 and `b` is 1. If either is
    // refused, the scan doesn't start and both pixmaps keep their samples.
    if (!scanner.Append(a, areaA, firstA, countA) || !scanner.Append(b, areaB, firstB, countB))
        return;
    scanner.Scan([&](CPixScanner& segment) {
        operation(segment.View(0), segment.View(1));
        segment.Changed(0);
        if (written == EWritten::Both)
            segment.Changed(1);
        return true;
    });
}

int32_t CommonPlanes(
    const CPixmap& a, const CPixmap& b, int32_t firstA, int32_t countA, int32_t firstB, int32_t countB)
{
    // Counts are compared after SelectPlanes has resolved them, so a default of -1 doesn't win as
    // the smaller number. With ranges of 4 and 3 planes, the result is 3.
    return std::min(a.SelectPlanes(firstA, countA).count, b.SelectPlanes(firstB, countB).count);
}

using DisplayConversion = void (*)(const CPixels& display, const CPixels& source);

void MakeDisplayPixels(CPixmap& display, CPixmap& source, const CRectL& displayArea, const CRectL& sourceArea,
    int32_t planes, DisplayConversion convert)
{
    // The conversions work on 32-bit display pixels and 8-bit samples, and read `planes` source
    // planes, so anything else is turned away before a view is made.
    if (display.GetPixBits() != kDisplayBits || source.GetPixBits() != kShownSampleBits
        || source.GetPlanes() < planes)
        return;
    // The display is appended first, which makes it the view that is marked as changed. It takes
    // part with its plane 0, whereas the source supplies its first `planes` planes.
    ScanTwo(display, source, displayArea, sourceArea, 0, 1, 0, planes, EWritten::First, convert);
}

} // namespace

void CopyPixels(CPixmap& destination, CPixmap& source, const CRectL& destinationArea,
    const CRectL& sourceArea, int32_t destinationFirst, int32_t destinationCount, int32_t sourceFirst,
    int32_t sourceCount)
{
    // One sample type serves both views below, so the depths must be equal.
    if (destination.GetPixBits() != source.GetPixBits())
        return;
    const int32_t planes
        = CommonPlanes(destination, source, destinationFirst, destinationCount, sourceFirst, sourceCount);
    // Only the type of `sample` matters here; its value isn't used.
    ForDepth(destination.GetPixBits(), [&](auto sample) {
        ScanTwo(destination, source, destinationArea, sourceArea, destinationFirst, planes, sourceFirst,
            planes, EWritten::First, CopyPix<decltype(sample)>);
    });
}

void CopyPixels(CPixmap& destination, CPixmap& source, int32_t destinationFirst, int32_t destinationCount,
    int32_t sourceFirst, int32_t sourceCount)
{
    CopyPixels(destination, source, destination.Bounds(), source.Bounds(), destinationFirst, destinationCount,
        sourceFirst, sourceCount);
}

void SwapPixels(CPixmap& a, CPixmap& b, const CRectL& areaA, const CRectL& areaB, int32_t firstA,
    int32_t countA, int32_t firstB, int32_t countB)
{
    if (a.GetPixBits() != b.GetPixBits())
        return;
    const int32_t planes = CommonPlanes(a, b, firstA, countA, firstB, countB);
    ForDepth(a.GetPixBits(), [&](auto sample) {
        // Both sides get the common plane count, because the kernel takes its planes from the
        // first view and looks up the same positions in the second.
        ScanTwo(
            a, b, areaA, areaB, firstA, planes, firstB, planes, EWritten::Both, SwapPix<decltype(sample)>);
    });
}

void SwapPixels(CPixmap& a, CPixmap& b)
{
    SwapPixels(a, b, a.Bounds(), b.Bounds());
}

void FillPlanes(
    CPixmap& pixmap, const CRectL& area, const void* values, int32_t firstPlane, int32_t planeCount)
{
    ForDepth(pixmap.GetPixBits(), [&](auto sample) {
        // The pointer must refer to samples of the pixmap's own depth. Null survives the cast, and
        // FillPix then writes zeros.
        const auto* samples = static_cast<const decltype(sample)*>(values);
        ScanOne(pixmap, area, firstPlane, planeCount, [=](const CPixels& view) { FillPix(view, samples); });
    });
}

void FillPlanes(CPixmap& pixmap, const void* values, int32_t firstPlane, int32_t planeCount)
{
    FillPlanes(pixmap, pixmap.Bounds(), values, firstPlane, planeCount);
}

void FillBits(CPixmap& pixmap, const CRectL& area, uint32_t bits, int32_t firstPlane, int32_t planeCount)
{
    ForDepth(pixmap.GetPixBits(), [&](auto sample) {
        using Sample = decltype(sample);
        Sample value;
        // Copies the first bytes of the pattern, which are its lowest on a little-endian machine:
        // 0x12345678 becomes 0x5678 for a 16-bit sample.
        std::memcpy(&value, &bits, sizeof value);
        // One entry for each plane of the pixmap is enough for whatever range is selected, since
        // FillPix indexes the values by plane.
        const std::vector<Sample> values(size_t(pixmap.GetPlanes()), value);
        FillPlanes(pixmap, area, values.data(), firstPlane, planeCount);
    });
}

void InvertPixels(CPixmap& pixmap, const CRectL& area, int32_t firstPlane, int32_t planeCount)
{
    ForDepth(pixmap.GetPixBits(), [&](auto sample) {
        // The lambda picks the overload with one view; the bare template name would be ambiguous,
        // as there is also one with a source.
        ScanOne(pixmap, area, firstPlane, planeCount,
            [](const CPixels& view) { InvertPix<decltype(sample)>(view); });
    });
}

void InvertPixels(CPixmap& pixmap)
{
    InvertPixels(pixmap, pixmap.Bounds());
}

void MakeARGBDisplayPixels(
    CPixmap& display, CPixmap& source, const CRectL& displayArea, const CRectL& sourceArea)
{
    static constexpr DisplayConversion kByPlanes[] = { MakeARGBDisplayPix_Gray, MakeARGBDisplayPix_AGray,
        MakeARGBDisplayPix_RGB, MakeARGBDisplayPix_ARGB };
    // Keeps the table index within 0 to 3. Six planes are treated as four, and the first four are
    // converted; zero planes become one, which MakeDisplayPixels then rejects because the source
    // has fewer.
    const int32_t planes = std::clamp(source.GetPlanes(), 1, 4);
    MakeDisplayPixels(display, source, displayArea, sourceArea, planes, kByPlanes[planes - 1]);
}

void MakeARGBDisplayPixels(CPixmap& display, CPixmap& source)
{
    MakeARGBDisplayPixels(display, source, display.Bounds(), source.Bounds());
}

void MakeRGBDisplayPixels(
    CPixmap& display, CPixmap& source, const CRectL& displayArea, const CRectL& sourceArea)
{
    // Two planes count as grey, read from the first; with four, the first three are read.
    const bool isColor = source.GetPlanes() >= 3;
    MakeDisplayPixels(display, source, displayArea, sourceArea, isColor ? 3 : 1,
        isColor ? MakeRGBDisplayPix_RGB : MakeRGBDisplayPix_Gray);
}

void MakeRGBDisplayPixels(CPixmap& display, CPixmap& source)
{
    MakeRGBDisplayPixels(display, source, display.Bounds(), source.Bounds());
}

void SwapRGBDisplayPixels(CPixmap& display, const CRectL& area)
{
    if (display.GetPixBits() == kDisplayBits)
        ScanOne(display, area, 0, 1, SwapRGBDisplayPix);
}

void SwapRGBDisplayPixels(CPixmap& display)
{
    SwapRGBDisplayPixels(display, display.Bounds());
}

} // namespace Teskar
