/*
 * Follows colour profiles through the program: how they are compared, how they get from the
 * photographs into the merged file, and how they change the pixels on the screen. The profiles are
 * built byte by byte in memory, and the photographs are written to a temporary folder with them.
 * Merge() then runs the whole program on these files, and the results are read back for
 * comparison.
 */
#include "editor/ColorProfile.h"
#include "editor/Editor.h"
#include "editor/Exposure.h"
#include "editor/OutputFile.h"
#include "editor/PhotographReader.h"
#include "editor/PixelDisplay.h"
#include "editor/PngWriter.h"
#include "platform/drawing/CGContext.h"
#include "tests/editor/TestFiles.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>

using namespace editor;
using namespace testing;

namespace {

// Big-endian, as ICC profiles need it: 1 becomes three zero bytes and a byte of 1. The list of
// characters keeps the zero bytes, which a C string would end at.
std::string Number(uint32_t number)
{
    return { char(number >> 24), char(number >> 16), char(number >> 8), char(number) };
}

/// An ICC profile with the colours of many phones, which are more vivid than sRGB. With a gamma of 1, levels
/// are proportional to the light.
std::string WideProfile(double gamma, const std::string& colors = "RGB ", const std::string& maker = "none")
{
    // Numbers are signed with 16 bits after the binary point: 1 becomes 65536, and -0.0011 becomes
    // -72, stored as 0xFFFFFFB8. The detour through int32_t keeps the sign bits of negative
    // values.
    const auto xyz = [](double x, double y, double z) {
        std::string tag = "XYZ " + Number(0);
        for (const double part : { x, y, z })
            tag += Number(uint32_t(int32_t(std::lround(part * 65536))));
        return tag;
    };
    // A curve with a single entry is a gamma, with 8 bits after the binary point. 2.2 becomes 563.
    // The shift puts it into the first two of four bytes, and the other two fill the tag up to 16
    // bytes.
    const std::string curve
        = "curv" + Number(0) + Number(1) + Number(uint32_t(std::lround(gamma * 256)) << 16);
    const std::pair<std::string, std::string> tags[] = {
        { "wtpt", xyz(0.9642, 1, 0.8249) },
        { "rXYZ", xyz(0.5151, 0.2412, -0.0011) },
        { "gXYZ", xyz(0.2920, 0.6922, 0.0419) },
        { "bXYZ", xyz(0.1571, 0.0666, 0.7841) },
        { "rTRC", curve },
        { "gTRC", curve },
        { "bTRC", curve },
    };
    std::string table = Number(uint32_t(std::size(tags)));
    std::string content;
    for (const auto& [name, tag] : tags) {
        // Offsets count from the start of the profile: 128 bytes of header, 4 for the number of
        // tags and 12 for each table entry. With 7 tags the first content is at 216 and the second
        // at 236. The content must be appended after this, since its size so far is the offset of
        // the tag.
        table += name + Number(uint32_t(128 + 4 + 12 * std::size(tags) + content.size()))
            + Number(uint32_t(tag.size()));
        content += tag;
    }
    // The size of the profile comes before this header but is known only at the end, so positions
    // here are 4 less than in the finished profile.
    std::string header
        = "none" + Number(0x02400000) + "mntr" + colors + "XYZ " + std::string(12, '\0') + "acsp";
    header.resize(64 - 4);
    // substr(8) drops the type and the reserved bytes of the tag and leaves the three numbers. The
    // maker follows them at byte 80.
    header += std::string(4, '\0') + xyz(0.9642, 1, 0.8249).substr(8) + maker;
    header.resize(128 - 4);
    return Number(uint32_t(128 + table.size() + content.size())) + header + table + content;
}

/// Light that increases from left to right, photographed with a camera whose levels are its square root.
void WriteExposure(const std::string& path, int exposure, const ColorProfile& profile)
{
    constexpr int kWidth = 320, kHeight = 200;
    std::vector<uint8_t> levels;
    for (int i = 0; i < kWidth * kHeight; ++i) {
        // Goes from 1/256 at the left to almost 1 at the right. In the middle it is 1/16, which
        // gives the level 63 at exposure 1 and 127 at exposure 4. Light above 1 is clipped, as in
        // an overexposed photograph.
        const double light = std::exp2(8.0 * (i % kWidth) / kWidth - 8) * exposure;
        levels.push_back(uint8_t(255 * std::sqrt(std::min(1.0, light))));
    }
    // One plane serves as red, green and blue, so the picture is grey. The profile is only
    // attached and doesn't change the levels.
    const void* const planes[] = { levels.data(), levels.data(), levels.data() };
    OutputFile file(path);
    WritePng(planes, kWidth, kHeight, 8, file, profile);
    file.Finish();
}

int Merge(const std::vector<std::string>& photographs, const std::string& output)
{
    std::vector<std::string> arguments = { "--silent", "--output", output };
    // The exposures are 1, 4, 16 and so on, and must match those the photographs were written
    // with.
    for (size_t i = 0; i < photographs.size(); ++i)
        arguments.insert(arguments.end(), { photographs[i], "--exposure", std::to_string(1 << 2 * i) });
    // The pointers lead into the strings, so `arguments` must not change from here on.
    std::vector<char*> pointers;
    for (auto& argument : arguments)
        pointers.push_back(argument.data());
    return editor::Run(pointers);
}

std::vector<uint16_t> FirstRow(const std::string& path)
{
    const auto reader = OpenPhotograph(path);
    // Three samples of 16 bits for each pixel, which fits the results because a PNG file gets a
    // depth of 16 by default.
    std::vector<uint16_t> row(size_t(reader->Width()) * 3);
    reader->ReadRow(reinterpret_cast<std::byte*>(row.data()));
    return row;
}

} // namespace

TEST(ColorProfile, ComparesColorsAndIgnoresUnusableProfiles)
{
    const std::string wide = WideProfile(2.2);
    EXPECT_EQ(ColorProfile(wide).Bytes(), wide);
    EXPECT_EQ(ColorProfile(wide), ColorProfile(WideProfile(2.2, "RGB ", "else"))) << "the maker is ignored";
    EXPECT_NE(ColorProfile(wide), ColorProfile(WideProfile(1)));
    EXPECT_NE(ColorProfile(wide), ColorProfile());
    // Two profiles are for other kinds of colour, and the third is cut off before the content of
    // its first tag. They all count as no profile.
    for (const std::string& useless :
        { WideProfile(2.2, "CMYK"), WideProfile(2.2, "GRAY"), wide.substr(0, 200) })
        EXPECT_EQ(ColorProfile(useless), ColorProfile());
}

TEST(ColorProfile, IsCopiedFromThePhotographsToTheResult)
{
    const TestFolder folder;
    const ColorProfile linear(WideProfile(1));
    const std::string plain[] = { folder.Path("1.png"), folder.Path("2.png") };
    const std::string wide[] = { folder.Path("3.png"), folder.Path("4.png") };
    for (int i = 0; i < 2; ++i) {
        WriteExposure(plain[i], 1 << 2 * i, {});
        WriteExposure(wide[i], 1 << 2 * i, linear);
    }
    ASSERT_EQ(Merge({ plain[0], plain[1] }, folder.Path("plain.png")), 0);
    ASSERT_EQ(Merge({ wide[0], wide[1] }, folder.Path("wide.png")), 0);
    EXPECT_EQ(ReadPhotographData(folder.Path("plain.png")).profile.Bytes(), "");
    EXPECT_EQ(ReadPhotographData(folder.Path("wide.png")).profile.Bytes(), linear.Bytes());

    // The same light, encoded as different levels
    const std::vector<uint16_t> inSrgb = FirstRow(folder.Path("plain.png"));
    const std::vector<uint16_t> inLinear = FirstRow(folder.Path("wide.png"));
    for (size_t i = 0; i < inSrgb.size(); ++i) {
        const double level = inSrgb[i] / 65535.0;
        // Undoes the curve of sRGB: a level of 0.5 is a light of about 0.214. The other result has
        // a gamma of 1, so its level is already the light.
        const double light = level <= 0.04045 ? level / 12.92 : std::pow((level + 0.055) / 1.055, 2.4);
        ASSERT_NEAR(inLinear[i] / 65535.0, light, 0.0001) << i;
    }

    internal::CaptureStderr();
    // The profiles differ, so the merge fails. The message starts with the photograph that doesn't
    // match and also names the one it was compared with.
    EXPECT_EQ(Merge({ plain[0], wide[1] }, folder.Path("both.png")), 1);
    EXPECT_THAT(
        internal::GetCapturedStderr(), AllOf(StartsWith("lumifuse: " + wide[1]), HasSubstr(plain[0])));

    internal::CaptureStderr();
    EXPECT_EQ(Merge({ wide[0], folder.Path("none.png") }, folder.Path("both.png")), 1);
    EXPECT_THAT(internal::GetCapturedStderr(), HasSubstr("No such file"))
        << "a missing file has no profile to compare";
}

TEST(PixelDisplay, ConvertsColorsToThoseOfTheScreen)
{
    // Red, green and blue planes for two pixels. The first is orange, and the second is grey,
    // which must stay the same with any of the profiles used here.
    uint8_t samples[3][2] = { { 200, 90 }, { 100, 90 }, { 50, 90 } };
    const host::PixelMap map{ .version = 1,
        .bounds = { 0, 0, 1, 2 },
        .mode = host::kRGBMode,
        .rowBytes = 2,
        .columnBytes = 1,
        .planeBytes = 2,
        .base = samples,
        .masks = nullptr };
    const auto show = [&](const ColorProfile& profile) {
        std::vector<uint8_t> pixels(8);
        platform::CGColorSpace* const space = platform::CGColorSpaceCreateDeviceRGB();
        platform::CGContext* const context = platform::CGBitmapContextCreate(
            pixels.data(), 2, 1, 8, 8, space, platform::kCGImageAlphaPremultipliedFirst);
        CGContextConcatCTM(context, { 1, 0, 0, -1, 0, 1 }); // y grows downwards
        // Has to come before DisplayPixels(), which takes no profile as an argument.
        SetDisplayedProfile(profile);
        EXPECT_EQ(DisplayPixels(&map, &map.bounds, 0, 0, context), host::kSuccess);
        platform::CGContextRelease(context);
        space->release();
        // Removes the alpha byte at the front of both pixels. The second goes first, because
        // erasing byte 0 would move it.
        pixels.erase(pixels.begin() + 4);
        pixels.erase(pixels.begin());
        return pixels;
    };
    EXPECT_THAT(show({}), ElementsAre(200, 100, 50, 90, 90, 90));
    // The levels always use sRGB's curve, whatever the profile's curve is.
    for (const double gamma : { 1.0, 2.2 })
        EXPECT_THAT(show(ColorProfile(WideProfile(gamma))),
            ElementsAre(AllOf(Gt(208), Lt(220)), AllOf(Gt(90), Lt(98)), Lt(40), 90, 90, 90));
}
