/*
 * Checks the scaling of pixmaps against a slow reference that takes each output sample straight
 * from the weights of FCalcIntScaleHints and FCalcAveScaleHints. The reference scales rows first,
 * rounds, and then scales the columns of that result, so the tested code has to round in the same
 * two steps to agree. Memory pixmaps are read as samples without gaps, which lets the tests
 * compare plain arrays, while TiledPixmap brings in tile borders, check-outs and exceptions.
 * Random pictures use a fixed seed and come out the same in every run.
 */
#include "pixels/ScalePixels.h"

#include "foundation/CException.h"
#include "pixels/CMemoryPixmap.h"
#include "pixels/CPixmapScaler.h"

#include "TiledPixmap.h"

#include <gmock/gmock.h>

#include <random>

using namespace Teskar;
using testing::ElementsAre;
using testing::FloatEq;

namespace {

template <typename Sample> constexpr EPixSample kFormat = kPixSample_F32;
template <> constexpr EPixSample kFormat<uint8_t> = kPixSample_U8;
template <> constexpr EPixSample kFormat<uint16_t> = kPixSample_U16;

// The tests index this pointer as y * width + x, which needs rows without padding and planes that
// follow one another.
template <typename Sample> Sample* Samples(CMemoryPixmap& pixmap)
{
    return reinterpret_cast<Sample*>(pixmap.Base());
}

template <typename Sample> CMemoryPixmap MakePixmap(int32_t width, int32_t height, int32_t planes = 1)
{
    return { int32_t(8 * sizeof(Sample)), width, height, planes, 1, 0 };
}

template <typename Sample> std::vector<Sample> ScaleRow(const std::vector<Sample>& row, int32_t width)
{
    CMemoryPixmap source = MakePixmap<Sample>(int32_t(row.size()), 1);
    std::copy(row.begin(), row.end(), Samples<Sample>(source));
    CMemoryPixmap destination = MakePixmap<Sample>(width, 1);
    ScalePixels(destination, source, kFormat<Sample>);
    return { Samples<Sample>(destination), Samples<Sample>(destination) + width };
}

/// Scales one axis, sample by sample, directly from the source.
template <typename Sample> std::vector<Sample> PlainScale(const std::vector<Sample>& source, int32_t count)
{
    const int32_t sourceCount = int32_t(source.size());
    CMemVector<FScaleHint> hints;
    double scale = 1;
    if (count == sourceCount)
        return source;
    // Weights for enlarging already add up to 1. Those for reducing add up to the number of source
    // samples covered, and scale undoes that: from 3 to 2, the weights 1 and 0.5 times 2/3 give 1.
    if (count > sourceCount)
        FCalcIntScaleHints(hints, count, sourceCount, 0);
    else
        scale = FCalcAveScaleHints(hints, count, sourceCount, 0);
    std::vector<Sample> result;
    for (const FScaleHint& hint : hints) {
        // The first sample is taken apart from the loop, so a hint with first equal to last uses
        // firstWeight alone. Samples between the two ends count in full.
        double sum = double(hint.firstWeight) * source[hint.first];
        for (int32_t i = hint.first + 1; i <= hint.last; ++i)
            sum += i < hint.last ? source[i] : double(hint.lastWeight) * source[i];
        // Adding a half before the fraction is cut off rounds to the nearest value, as samples
        // aren't negative: 63.75 becomes 64, and 191.25 becomes 191.
        result.push_back(Sample(int32_t(sum * scale + 0.5)));
    }
    return result;
}

template <typename Sample>
std::vector<Sample> PlainScale(CMemoryPixmap& source, int32_t width, int32_t height)
{
    // Rows come first and are already rounded when the columns are read. A single rounding at the
    // end could give other values.
    std::vector<std::vector<Sample>> rows;
    for (int32_t y = 0; y < source.GetHeight(); ++y) {
        const Sample* row = Samples<Sample>(source) + y * source.GetWidth();
        rows.push_back(PlainScale(std::vector<Sample>(row, row + source.GetWidth()), width));
    }
    std::vector<Sample> result(size_t(width) * height);
    for (int32_t x = 0; x < width; ++x) {
        std::vector<Sample> column;
        for (const auto& row : rows)
            column.push_back(row[x]);
        column = PlainScale(column, height);
        for (int32_t y = 0; y < height; ++y)
            result[size_t(y) * width + x] = column[y];
    }
    return result;
}

} // namespace

TEST(ScaleKernels, HintsWeightTheSourceSamples)
{
    CMemVector<FScaleHint> hints;
    const auto hint = [](int32_t first, int32_t last, float firstWeight, float lastWeight) {
        return testing::AllOf(testing::Field(&FScaleHint::first, first),
            testing::Field(&FScaleHint::last, last),
            testing::Field(&FScaleHint::firstWeight, FloatEq(firstWeight)),
            testing::Field(&FScaleHint::lastWeight, FloatEq(lastWeight)));
    };
    // Enlarging puts the outer samples on the outer source samples: 5 positions over 3 samples are
    // (3 - 1) / (5 - 1) = 0.5 apart, and the last argument shifts them all by 10.
    FCalcIntScaleHints(hints, 5, 3, 10);
    EXPECT_THAT(hints,
        ElementsAre(hint(10, 10, 1, 0), hint(10, 11, 0.5, 0.5), hint(11, 11, 1, 0), hint(11, 12, 0.5, 0.5),
            hint(12, 12, 1, 0)));
    EXPECT_FLOAT_EQ(FCalcAveScaleHints(hints, 2, 3, 0), 2 / 3.0f);
    EXPECT_THAT(hints, ElementsAre(hint(0, 1, 1, 0.5), hint(1, 2, 0.5, 1)));
    // Each result covers 5 / 4 = 1.25 source samples. The second one spans 1.25 to 2.5, which is
    // 0.75 of sample 1 and 0.5 of sample 2. The old hints in the list are replaced.
    FCalcAveScaleHints(hints, 4, 5, 0);
    EXPECT_THAT(hints,
        ElementsAre(hint(0, 1, 1, 0.25), hint(1, 2, 0.75, 0.5), hint(2, 3, 0.5, 0.75), hint(3, 4, 0.25, 1)));
}

TEST(ScalePixels, RoundsOnlyIntegerSamples)
{
    EXPECT_THAT(ScaleRow<uint8_t>({ 0, 255 }, 5), ElementsAre(0, 64, 128, 191, 255));
    EXPECT_THAT(ScaleRow<uint8_t>({ 0, 255, 255 }, 2), ElementsAre(85, 255));
    EXPECT_THAT(ScaleRow<uint16_t>({ 0, 65535 }, 5), ElementsAre(0, 16384, 32768, 49151, 65535));
    EXPECT_THAT(ScaleRow<float>({ 0, 1 }, 5), ElementsAre(0, 0.25f, 0.5f, 0.75f, 1));
    EXPECT_THAT(ScaleRow<float>({ 1, 2, 3, 4 }, 2), ElementsAre(1.5f, 3.5f));

    // One sample of 1 at the top right: the middle of the first row becomes 0.5, rounded to 1, and
    // halfway down that gives 0.5 and again 1. Rounding once would turn 0.25 into 0.
    CMemoryPixmap source = MakePixmap<uint8_t>(2, 2);
    std::fill_n(source.Base(), 4, 0);
    source.Base()[1] = 1;
    CMemoryPixmap destination = MakePixmap<uint8_t>(3, 3);
    ScalePixels(destination, source, kPixSample_U8);
    EXPECT_EQ(destination.Base()[4], 1) << "each axis is rounded separately";
}

// Float is left out because PlainScale rounds its results to whole numbers.
template <typename Sample> class ScaleSamples : public testing::Test {
};
using WholeSamples = testing::Types<uint8_t, uint16_t>;
TYPED_TEST_SUITE(ScaleSamples, WholeSamples);

TYPED_TEST(ScaleSamples, DoNotDependOnHowTheWorkIsDivided)
{
    constexpr int32_t kWidth = 150;
    constexpr int32_t kHeight = 141;
    CMemoryPixmap source = MakePixmap<TypeParam>(kWidth, kHeight);
    std::mt19937 random(1);
    std::generate_n(Samples<TypeParam>(source), kWidth * kHeight, [&] { return TypeParam(random()); });

    const struct {
        int32_t width;
        int32_t height;
    } sizes[] = { { 150, 141 }, { 301, 270 }, { 150, 300 }, { 130, 141 }, { 60, 50 }, { 30, 200 }, { 200, 7 },
        { 1, 1 } };
    for (const auto& size : sizes) {
        SCOPED_TRACE(testing::Message() << size.width << " x " << size.height);
        const std::vector<TypeParam> expected = PlainScale<TypeParam>(source, size.width, size.height);
        for (const auto cells : { CPixmapScaler::ECells::WholeRows, CPixmapScaler::ECells::Square }) {
            CMemoryPixmap destination = MakePixmap<TypeParam>(size.width, size.height);
            CPixmapScaler scaler(
                destination, source, destination.Bounds(), source.Bounds(), kFormat<TypeParam>, cells);
            EXPECT_EQ(scaler.FinishAll(), scaler.AllTotal());
            const TypeParam* samples = Samples<TypeParam>(destination);
            EXPECT_EQ(std::vector<TypeParam>(samples, samples + expected.size()), expected);
        }
    }
}

TEST(ScalePixels, WorksAcrossTiles)
{
    constexpr int32_t kWidth = 60;
    constexpr int32_t kHeight = 40;
    CMemoryPixmap source = MakePixmap<uint8_t>(kWidth, kHeight);
    TiledPixmap tiledSource(kWidth, kHeight, 1, 16);
    std::mt19937 random(1);
    // Both sources get the same sample, so the reference can read the untiled one. The last column
    // and row of tiles are only partly used: 60 = 3 * 16 + 12, and 40 = 2 * 16 + 8.
    for (int32_t i = 0; i < kWidth * kHeight; ++i)
        source.Base()[i] = tiledSource.At(0, i % kWidth, i / kWidth) = uint8_t(random());

    for (const CPointL size : { CPointL(90, 70), CPointL(25, 19) }) {
        const std::vector<uint8_t> expected = PlainScale<uint8_t>(source, size.x, size.y);
        TiledPixmap destination(size.x, size.y, 1, 16);
        ScalePixels(destination, tiledSource, kPixSample_U8);
        for (int32_t i = 0; i < size.x * size.y; ++i)
            ASSERT_EQ(destination.At(0, i % size.x, i / size.x), expected[i]);
        EXPECT_EQ(destination.checkedOut + tiledSource.checkedOut, 0);
        EXPECT_GT(destination.changes, 0);
    }
}

TEST(ScalePixels, ReportsErrorsWhileWriting)
{
    struct Failing : TiledPixmap {
        using TiledPixmap::TiledPixmap;
        uint8_t* CheckOutTile(int32_t column, int32_t row, int32_t plane, bool touch) override
        {
            // The counter allows as many check-outs as left says, and the next one throws before
            // TiledPixmap counts it. After that it's negative, so later check-outs succeed.
            if (left-- == 0)
                throw CSystemError(-36);
            return TiledPixmap::CheckOutTile(column, row, plane, touch);
        }
        int left = 0;
    };
    CMemoryPixmap source = MakePixmap<uint8_t>(20, 20);
    Failing destination(32, 32, 1, 16);
    // Each of the four tiles is checked out twice: to read it, and to write it back.
    for (int done = 0; done < 8; ++done) {
        destination.left = done;
        EXPECT_THROW(ScalePixels(destination, source, kPixSample_U8), CSystemError) << done;
        EXPECT_EQ(destination.checkedOut, 0);
    }
    // By now left is negative and nothing throws, so this shows that the destination still works
    // after the failures.
    ScalePixels(destination, source, kPixSample_U8);
}

TEST(CPixmapScaler, DividesTheWorkAccordingToTheScale)
{
    const struct {
        CPointL source;
        CPointL destination;
        uint32_t stages;
    } cases[] = {
        { { 1000, 800 }, { 250, 200 }, 64 },
        { { 100, 100 }, { 300, 300 }, 9 },
        { { 200, 50 }, { 100, 100 }, 2 },
        { { 300, 1 }, { 1, 1 }, 128 },
        { { 200, 1 }, { 100, 1 }, 2 },
        { { 201, 1 }, { 100, 1 }, 4 },
    };
    // The constructor alone settles the number of stages. In the last two cases, one more source
    // column takes the ratio past 2 and doubles the stages from 2 to 4.
    for (const auto& c : cases) {
        CMemoryPixmap source = MakePixmap<uint8_t>(c.source.x, c.source.y);
        CMemoryPixmap destination = MakePixmap<uint8_t>(c.destination.x, c.destination.y);
        const CPixmapScaler scaler(destination, source, destination.Bounds(), source.Bounds(), kPixSample_U8,
            CPixmapScaler::ECells::Square);
        EXPECT_EQ(scaler.AllTotal(), c.stages) << c.source.x << " to " << c.destination.x;
    }
}

TEST(ScalePixels, ScalesPartsAndChosenPlanes)
{
    CMemoryPixmap source = MakePixmap<uint8_t>(4, 2, 2);
    std::fill_n(source.Base(), 8, 10);
    std::fill_n(source.Base() + 8, 8, 20);
    // This sample lies left of the source area, which starts at column 1, and would raise the
    // averages above 20 if it were read.
    source.Base()[8] = 99;
    CMemoryPixmap destination = MakePixmap<uint8_t>(3, 1, 3);
    std::fill_n(destination.Base(), 9, 1);
    // Two planes are to be written, but the source only has one left.
    ScalePixels(destination, source, { 1, 0, 3, 1 }, { 1, 0, 4, 2 }, kPixSample_U8, 1, 2, 1, -1);
    // With 3 samples per plane, indexes 4 and 5 are columns 1 and 2 of the second plane. The third
    // plane keeps its ones.
    EXPECT_THAT(std::vector<uint8_t>(destination.Base(), destination.Base() + 9),
        ElementsAre(1, 1, 1, 1, 20, 20, 1, 1, 1));
}

TEST(ScalePixels, WritesNothingIfAnAreaDoesNotFit)
{
    CMemoryPixmap source = MakePixmap<uint8_t>(4, 4);
    CMemoryPixmap destination = MakePixmap<uint8_t>(2, 2);
    CMemoryPixmap deep = MakePixmap<uint16_t>(2, 1);
    // Four bytes are the whole of both kinds of pixmap passed in: 2 x 2 samples of 8 bits, or 2 x
    // 1 of 16.
    const auto expectUnchanged = [](const char* what, CMemoryPixmap& pixmap, auto scale) {
        std::fill_n(pixmap.Base(), 4, 7);
        scale();
        EXPECT_THAT(std::vector<uint8_t>(pixmap.Base(), pixmap.Base() + 4), testing::Each(7)) << what;
    };
    expectUnchanged("destination area", destination, [&] {
        ScalePixels(destination, source, { 0, 0, 3, 2 }, source.Bounds(), kPixSample_U8);
    });
    expectUnchanged("source area", destination, [&] {
        ScalePixels(destination, source, destination.Bounds(), { -1, 0, 4, 4 }, kPixSample_U8);
    });
    expectUnchanged("empty area", destination, [&] {
        ScalePixels(destination, source, destination.Bounds(), { 2, 2, 2, 4 }, kPixSample_U8);
    });
    expectUnchanged("format", destination, [&] { ScalePixels(destination, source, kPixSample_U16); });
    expectUnchanged("depth", deep, [&] { ScalePixels(deep, source, kPixSample_U8); });
}
