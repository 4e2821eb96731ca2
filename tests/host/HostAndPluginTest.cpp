/*
 * Tests the plugin's helper functions together with the editor's real host side, so both halves
 * have to agree on handles, pixels, descriptors and files. Most tests pass their code to
 * RunPlugin, which executes it in the start step of a complete run over two photographs. The
 * photographs are computed by a formula, and the same formula gives the expected samples. The last
 * two tests call the steps themselves, in unusual orders and with parts of the record removed.
 */
#include "editor/HostMemory.h"
#include "foundation/CException.h"
#include "host/HostFiles.h"
#include "host/PPlugin.h"
#include "host/QVActionDescriptor.h"
#include "platform/desktop/TestSeam.h"
#include "tests/host/TestPlugin.h"
#include "tests/TestRun.h"

#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <functional>

using namespace Project;

namespace {

// Gives neighbors, planes and photographs different values, so that a mix-up is noticed. For
// example, photograph 1, plane 2 at (96, 60) is 71 + 74 + 288 + 300 = 733, and 733 % 256 = 221.
// The values fit in 8 bits and stay below 256 in 16-bit runs too.
uint16_t Sample(int photograph, int plane, int x, int y)
{
    return uint16_t((photograph * 71 + plane * 37 + x * 3 + y * 5) % 256);
}

/// Runs the test's code in the start step of a complete run.
void RunPlugin(int depth, std::function<void(PPlugin&)> work)
{
    // The odd size of 97 x 61 pixels exposes mistakes with row lengths and edges. The last pixel
    // is at (96, 60), a position that several tests use.
    TestRun run(2, 97, 61, depth, Sample);
    const TestPlugin::Steps steps([&](PPlugin& plugin, int16_t selector) {
        if (selector == host::kStart)
            work(plugin);
        return true;
    });
    EXPECT_EQ(run.Call(host::kPrepare), 0);
    // An exception from the test's code ends up as a result other than 0 here, so it can't pass
    // silently.
    EXPECT_EQ(run.Call(host::kStart), 0);
    EXPECT_EQ(run.Call(host::kFinish), 0);
}

} // namespace

// Creates handles on one side and resizes or reads them on the other, in both directions.
TEST(HostAndPlugin, ResizeEachOthersHandles)
{
    RunPlugin(8, [](PPlugin& plugin) {
        const host::Handle own = plugin.NewHandle(4);
        std::memcpy(plugin.LockHandle(own, false), "abcd", 4);
        plugin.UnlockHandle(own);
        // Growing may move the memory, so the bytes are read through the handle again below and
        // not through the pointer from locking.
        ASSERT_EQ(editor::kHandleProcs.setSize(own, 100'000), 0);
        EXPECT_EQ(plugin.GetHandleSize(own), 100'000u);
        // The old bytes survive, and the first added one is zero.
        EXPECT_EQ(std::string(*own, 5), std::string("abcd\0", 5));

        const host::Handle theirs = editor::NewHandle(std::string("efgh"));
        plugin.SetHandleSize(theirs, 2);
        EXPECT_EQ(editor::HandleBytes(theirs).size(), 2u);
        plugin.DisposeHandle(theirs);
        plugin.DisposeHandle(own);
        // Once the plugin has disposed of the handle, the editor finds no bytes for it any more.
        EXPECT_TRUE(editor::HandleBytes(own).empty());

        host::Buffer* const buffer = plugin.AllocateBuffer(1000);
        std::memset(plugin.LockBuffer(buffer, true), 1, 1000);
        plugin.UnlockBuffer(buffer);
        plugin.FreeBuffer(buffer);
    });
}

TEST(HostAndPlugin, CanDoWithoutAColorProfile)
{
    RunPlugin(8, [](PPlugin& plugin) {
        // Claims that there is a profile although the record has no data for it. The plugin must
        // check the data and not just this flag.
        plugin.GetPluginInfo()->hasICCProfile = 1;
        EXPECT_FALSE(plugin.GetICCProfileData());
    });
}

// Reads parts of layers at their original size, across the edge of the picture, and scaled down to
// a single pixel.
TEST(HostAndPlugin, ReadAndScaleSectionsOfLayers)
{
    for (const int depth : { 8, 16 }) {
        RunPlugin(depth, [=](PPlugin& plugin) {
            // Takes coordinates relative to the pixmap. Strides are in bytes, so the row is found
            // first and then read with the pixmap's own depth.
            const auto sample = [&](const Teskar::CMemoryPixmap& pixmap, int plane, int x, int y) {
                const uint8_t* const row
                    = pixmap.Base() + plane * pixmap.GetPlaneBytes() + y * pixmap.GetRowBytes();
                return pixmap.GetPixBits() == 16 ? reinterpret_cast<const uint16_t*>(row)[x] : row[x];
            };
            const auto strip = plugin.CreateCompatiblePixmap(33, 7, 0);
            // The origin decides which part of the layer is read, so it has to be set before. The
            // pixmap's last pixel (32, 6) then shows (13 + 32, 50 + 6) = (45, 56).
            strip->SetOriginXY(13, 50);
            plugin.GetLayerPixmapSection(*strip, 1);
            // Pixels outside the picture are black.
            const auto beyond = plugin.CreateCompatiblePixmap(10, 10, 0);
            beyond->SetOriginXY(92, 55);
            plugin.GetLayerPixmapSection(*beyond, 0);
            for (int plane = 0; plane < 3; ++plane) {
                EXPECT_EQ(sample(*strip, plane, 0, 0), Sample(1, plane, 13, 50));
                EXPECT_EQ(sample(*strip, plane, 32, 6), Sample(1, plane, 45, 56));
                // With the origin (92, 55), the pixel (4, 5) is the last one of the picture, and
                // its right neighbor is already outside.
                EXPECT_EQ(sample(*beyond, plane, 4, 5), Sample(0, plane, 96, 60));
                EXPECT_EQ(sample(*beyond, plane, 5, 5), 0);
            }

            // Asks for 8 bits even if the document has 16, whereas the 0 above keeps the
            // document's depth.
            const auto small = plugin.CreateCompatiblePixmap(1, 1, 8);
            plugin.GetScaledLayerPixmap(*small, 1);
            double sum = 0;
            for (int y = 0; y < 61; ++y) {
                for (int x = 0; x < 97; ++x)
                    sum += Sample(1, 2, x, y);
            }
            // The single pixel is the average of all 5917 samples. In 16-bit documents white is
            // 32768, so the average is scaled by 255 / 32768. The tolerance allows for rounding to
            // a whole number.
            EXPECT_NEAR(sample(*small, 2, 0, 0), sum / (97 * 61) * (depth == 16 ? 255.0 / 32768 : 1), 0.51);
        });
    }
}

// Reads areas that reach beyond the picture, with different ways to fill the rest, and then single
// channels and the selection.
TEST(HostAndPlugin, FillPixelsOutsideALayer)
{
    for (const int depth : { 8, 16 }) {
        RunPlugin(depth, [=](PPlugin& plugin) {
            // Extends beyond the bottom right corner of the picture, and has a plane for the transparency
            Teskar::CMemoryPixmap pixmap({ 90, 55, 100, 65 }, depth, 4, 1, 0);
            // Takes coordinates of the picture and subtracts the pixmap's origin (90, 55).
            const auto sample = [&](int plane, int x, int y) {
                const uint8_t* const row
                    = pixmap.Base() + plane * pixmap.GetPlaneBytes() + (y - 55) * pixmap.GetRowBytes();
                return depth == 16 ? reinterpret_cast<const uint16_t*>(row)[x - 90] : row[x - 90];
            };
            // One value per plane. They are passed as an untyped pointer, so their width has to
            // match the depth of the pixmap.
            const uint8_t fill8[] = { 1, 2, 3, 4 };
            const uint16_t fill16[] = { 1, 2, 3, 4 };
            const void* const fill
                = depth == 16 ? static_cast<const void*>(fill16) : static_cast<const void*>(fill8);
            plugin.GetLayerPixmap(pixmap, 1, PPlugin::kBlank, Teskar::kEdgeFill_None, fill);
            EXPECT_EQ(sample(2, 96, 60), Sample(1, 2, 96, 60));
            // The first column outside the picture gets the fill value of its plane, which is 3
            // for the third plane.
            EXPECT_EQ(sample(2, 97, 60), 3);
            EXPECT_EQ(sample(3, 96, 60), depth == 16 ? 32768 : 255) << "opaque";
            // Repeating continues the nearest edge pixel instead of using the fill values, so (99,
            // 64) shows the corner (96, 60).
            plugin.GetLayerPixmap(pixmap, 1, PPlugin::kBlank, Teskar::kEdgeFill_Repeat, fill);
            EXPECT_EQ(sample(1, 99, 64), Sample(1, 1, 96, 60));
            // There are two layers, so layer 7 doesn't exist, and the whole area becomes blank
            // even where the picture would be.
            plugin.GetLayerPixmap(pixmap, 7, PPlugin::kBlank, Teskar::kEdgeFill_Repeat, nullptr);
            EXPECT_EQ(sample(1, 96, 60), 0);

            host::DocumentInfo& document = *plugin.GetDocumentInfo();
            // Borrows the first layer's channels as the selection. The pointer is reset at the
            // end, so that the document doesn't keep channels that belong to a layer.
            document.selection = plugin.GetLayer(0)->composite;
            Teskar::CMemoryPixmap plane({ 95, 59, 99, 61 }, depth, 1, 1, 0);
            plugin.GetChannelPixmap(plane, 0, 1, 9);
            const auto first
                = [&] { return depth == 16 ? *reinterpret_cast<uint16_t*>(plane.Base()) : *plane.Base(); };
            EXPECT_EQ(first(), Sample(0, 1, 95, 59));
            // The area starts at 95 and the picture ends before 97, so the fourth pixel is outside
            // and gets the value 9. The offset is in bytes: 3 for 8 bits and 6 for 16 bits, where
            // the lower byte comes first.
            EXPECT_EQ(plane.Base()[3 * depth / 8], 9);
            if (depth == 8) {
                plugin.GetChannelPixmap(plane, PPlugin::kSelection, 0, 0);
                EXPECT_EQ(first(), Sample(0, 0, 95, 59));
            } else {
                // This host's channels have 16 bits, but selections are requested with 8.
                EXPECT_THROW(plugin.GetChannelPixmap(plane, PPlugin::kSelection, 0, 0), Teskar::CAbort);
                Teskar::CMemoryPixmap small(8, 4, 1, 0);
                int32_t mode;
                // With white at 32768, this is 16448 * 255 / 32768 = 127.998, which is rounded to
                // 128.
                reinterpret_cast<uint16_t*>(plane.Base())[0] = 16448;
                PPlugin::DownSamplePixels16To8(small, plane, mode, host::kRGB16Mode);
                // The mode is returned along with the pixels, since 8-bit samples need the
                // matching 8-bit mode.
                EXPECT_EQ(mode, host::kRGBMode);
                EXPECT_EQ(*small.Base(), 128);
            }
            document.selection = nullptr;
        });
    }
}

// Converts layers to the 8-bit pixels that are shown on the screen, including transparency and
// greyscale.
TEST(HostAndPlugin, ConvertLayersForTheDisplay)
{
    for (const int depth : { 8, 16 }) {
        RunPlugin(depth, [=](PPlugin& plugin) {
            const auto shown = [=](int plane, int x, int y) {
                const uint16_t sample = Sample(1, plane, x, y);
                return depth == 16 ? host::To8Bits(sample) : sample;
            };
            // Extends beyond the right edge. Pixels outside are black, and nothing is transparent.
            Teskar::CMemoryPixmap colors({ 90, 20, 100, 24 }, 8, 4, 1, 0);
            plugin.GetLayerDisplayPixmap(colors, 1, PPlugin::kBlank, false);
            for (int plane = 0; plane < 3; ++plane) {
                // The pixel at (96, 23) has the index 6 + 3 * 10, because the pixmap starts at
                // (90, 20) and is 10 pixels wide. The next one is outside the picture.
                EXPECT_EQ(colors.Plane<uint8_t>(plane)[6 + 3 * 10], shown(plane, 96, 23));
                EXPECT_EQ(colors.Plane<uint8_t>(plane)[7 + 3 * 10], 0);
            }
            EXPECT_EQ(colors.Plane<uint8_t>(3)[6], 255);

            // A transparent pixel on black
            Teskar::CMemoryPixmap native({ 0, 0, 2, 1 }, 8, 4, 1, 0);
            // Sets both pixels in all four planes to 200, including the transparency. The next
            // line makes the second pixel fully transparent.
            std::memset(native.Base(), 200, 8);
            native.Plane<uint8_t>(3)[1] = 0;
            Teskar::CMemoryPixmap blended({ 5, 5, 7, 6 }, 8, 4, 1, 0);
            if (depth == 8) {
                plugin.NativeToDisplayPixmap(native, blended, native.Bounds(), blended.Bounds(), true);
                // Blending with black scales the sample by its opacity: 200 * 200 / 255 = 156.9,
                // which is rounded to 157.
                EXPECT_EQ(blended.Plane<uint8_t>(0)[0], 157);
                EXPECT_EQ(blended.Plane<uint8_t>(2)[1], 0);
                // The same as greyscale
                Teskar::CMemoryPixmap gray({ 0, 0, 2, 1 }, 8, 2, 1, 0);
                plugin.NativeToDisplayPixmap(native, gray, native.Bounds(), gray.Bounds(), false);
                // Without blending the values stay as they are. Equal colors of 200 give a grey of
                // 200, and the second plane keeps the transparency.
                EXPECT_EQ(gray.Plane<uint8_t>(0)[0], 200);
                EXPECT_EQ(gray.Plane<uint8_t>(1)[0], 200);
                constexpr int16_t kBitmapMode = 0;
                // In this mode the layer is taken as greyscale, so its first plane is shown
                // directly. The expected sample at (1, 0) is 71 + 3 = 74.
                plugin.GetPluginInfo()->imageMode = kBitmapMode;
                plugin.GetLayerDisplayPixmap(gray, 1, PPlugin::kBlank, false);
                EXPECT_EQ(gray.Plane<uint8_t>(0)[1], shown(0, 1, 0));
            }
        });
    }
}

// Writes one value of each kind, turns the descriptor into bytes and reads everything back from
// them.
TEST(HostAndPlugin, KeepValuesInDescriptors)
{
    RunPlugin(8, [](PPlugin&) {
        QVActionDescriptor inner;
        inner.PutString('name', "Größe");
        QVActionList list;
        list.PutFloat(0.1);
        list.PutObject('clss', inner);
        QVActionDescriptor written;
        written.PutInteger('intg', -7);
        written.PutBoolean('bool', 1);
        written.PutUnitFloat('unit', 'pixl', 1e300);
        written.PutEnumerated('enum', 'type', 'valu');
        written.PutList('list', list);
        // The length is passed along, because the data contains a zero byte.
        written.PutData('data', 3, "a\0b");
        // Replaces the -7 from above. The key is therefore counted once, which makes seven entries
        // in all.
        written.PutInteger('intg', 8);
        written.PutUnicodePathForAlias('file', u"/tmp/Gr\u00F6\u00DFe");

        const host::Handle handle = written.AsHandle();
        // Empties the source, so that the values below can only come from the handle.
        written.Clear();
        const QVActionDescriptor read(handle);
        EXPECT_EQ(read.GetCount(), 7u);
        EXPECT_EQ(read.GetUnicodePathFromAlias('file'), u"/tmp/Gr\u00F6\u00DFe");
        EXPECT_EQ(read.GetInteger('intg'), 8);
        EXPECT_EQ(read.GetBoolean('bool'), 1);
        uint32_t type;
        EXPECT_EQ(read.GetUnitFloat('unit', &type), 1e300);
        EXPECT_EQ(type, uint32_t('pixl'));
        EXPECT_EQ(read.GetEnumerated('enum', &type), uint32_t('valu'));
        EXPECT_EQ(read.GetDataLength('data'), 3);
        host::List* const stored = read.GetList('list');
        // The list is read with the host's own functions, by index and in the order in which the
        // items were added.
        EXPECT_EQ(AskHost<double>(sActionList->getFloat, stored, 0u), 0.1);
        host::Descriptor* const object
            = AskHost<host::Descriptor*>(sActionList->getObject, stored, 1u, &type);
        EXPECT_EQ(QVActionDescriptor(object).GetText('name'), "Größe");

        EXPECT_FALSE(read.HasKey('none'));
        // A missing key throws, and so does asking for a value as another type, since an integer
        // isn't converted. Bytes that don't form a descriptor are rejected while constructing it.
        EXPECT_THROW(read.GetInteger('none'), Teskar::CSystemError);
        EXPECT_THROW(read.GetFloat('intg'), Teskar::CSystemError);
        EXPECT_THROW(QVActionDescriptor(editor::NewHandle(std::string(40, '\xff'))), Teskar::CSystemError);
    });
}

TEST(HostAndPlugin, FindFiles)
{
    namespace fs = std::filesystem;
    // The folder's name contains a row of X and a letter beyond ASCII on purpose. Both have to
    // survive when a temporary name is made inside it.
    const fs::path folder = fs::path(testing::TempDir()) / u"h\u00F6st-XXXXXX-files";
    fs::create_directory(folder);
    std::ofstream(folder / "a.TKG") << "a";
    std::ofstream(folder / "b.txt") << "b";
    RunPlugin(8, [&](PPlugin&) {
        EXPECT_GT(GetTempFileSpaceAvailable(), 0);
        const std::string path = GetTempFilePath("abcXXXXXX.gone");
        // The file name has 9 characters, 3 for "abc" and 6 for the replaced X. What follows them
        // in the pattern is dropped.
        EXPECT_EQ(path.size(), path.rfind('/') + 1 + 9);
        std::string inFolder = (folder / "XXXXXX").string();
        EXPECT_TRUE(mktemp(inFolder));
        // Just the last row of X may be replaced. If the one in the folder's name changed too, the
        // path would lead to a folder that doesn't exist.
        EXPECT_TRUE(inFolder.starts_with(folder.string())) << inFolder;

        const std::u16string name = folder.u16string();
        EXPECT_TRUE(IsDirectory(name));
        EXPECT_FALSE(FileExists(AddPath(name, u"none")));
        EXPECT_EQ(GetFileList(name).size(), 2u);
        EXPECT_EQ(GetTKGFilenames(name), std::vector{ AddPath(name, u"a.TKG") });

        host::FileSpecification file{};
        // A file that doesn't exist gives no specification.
        EXPECT_FALSE(StringToSpec(file, (folder / "none").string()));
        EXPECT_TRUE(StringToSpec(file, (folder / "b.txt").string()));
        // The flag decides whether the extension is part of the name.
        EXPECT_EQ(YHPlatformSpecToFileName(file, true), "b.txt");
        EXPECT_EQ(YHPlatformSpecToFileName(file, false), "b");

        QVPiece piece;
        piece.SetName(AddPath(name, u"a.TKG"));
        EXPECT_EQ(piece.GetLayerName(), u"a.TKG");
    });
    fs::remove_all(folder);
}

// Saves, lists, loads and deletes presets in a folder of its own. The dialogs that would ask the
// user get their answers from a queue, so each answer has to be queued before the call that needs
// it.
TEST(HostAndPlugin, KeepTheUsersPresets)
{
    namespace fs = std::filesystem;
    const std::string data = testing::TempDir() + "presets-data";
    // Has to be set before the run, so that the presets of the person who runs the tests are
    // neither read nor changed.
    setenv("XDG_DATA_HOME", data.c_str(), true);
    RunPlugin(8, [&](PPlugin& plugin) {
        host::ToningVars vars;
        plugin.GetDefaultToningVars(vars, 1280, 853);
        // This is 3% of the shorter side: 853 * 0.03 = 25.59.
        EXPECT_FLOAT_EQ(vars.radius, 25.59f);
        for (const char* name : { "warm", "cold" }) {
            vars.saturation = name[0] == 'w' ? 30 : -30;
            platform::test::QueueAnswer({ 0, { data + '/' + name } });
            EXPECT_TRUE(plugin.SavePresetToningVars(vars));
        }
        // The index refers to the sorted list. "cold" was saved last but comes first, so its index
        // is 0 and "warm" has 1.
        EXPECT_EQ(vars.presetIndex, 0);
        int32_t fixedCount;
        EXPECT_EQ(plugin.GetPresetList(fixedCount), std::vector<Teskar::CString>({ "cold", "warm" }));
        EXPECT_TRUE(plugin.GetPresetToningVars(vars, 1));
        // The variables still held -30 from saving "cold", so 30 shows that "warm" was really
        // loaded.
        EXPECT_EQ(vars.saturation, 30);
        EXPECT_FALSE(plugin.GetPresetToningVars(vars, 2));
        // With the index -1 the user chooses a file. This answer contains no path, so nothing is
        // loaded and the variables keep their values.
        platform::test::QueueAnswer({});
        EXPECT_FALSE(plugin.GetPresetToningVars(vars, -1));
        EXPECT_EQ(vars.saturation, 30);
        // The answer 1 declines and 0 confirms. Declining comes first, so the preset still has to
        // be there for the second attempt.
        for (const bool isSure : { false, true }) {
            platform::test::QueueAnswer({ isSure ? 0 : 1, {} });
            EXPECT_EQ(plugin.DeletePreset(0), isSure);
        }
        EXPECT_EQ(plugin.GetPresetList(fixedCount).size(), 1u);
    });
    fs::remove_all(data);
}

// Sends sequences of selectors that a host might send, including incomplete ones, and compares the
// result of each call.
TEST(HostAndPlugin, ReturnTheRightResultsInAnyCallOrder)
{
    // A selector that the filter has no step for. It is ignored with the result 0.
    constexpr int16_t kUnknown = 6;
    struct {
        const char* what;
        std::vector<std::pair<int16_t, int16_t>> calls;
    } cases[] = {
        { "a whole run, twice",
            { { host::kParameters, 0 }, { host::kPrepare, 0 }, { host::kStart, 0 }, { host::kFinish, 0 },
                { host::kPrepare, 0 }, { host::kStart, 0 }, { host::kFinish, 0 } } },
        { "nothing to go on with", { { host::kContinue, 0 }, { host::kFinish, 0 }, { kUnknown, 0 } } },
        { "a start without preparing", { { host::kStart, 0 }, { host::kFinish, 0 } } },
        { "a second preparation", { { host::kPrepare, 0 }, { host::kPrepare, 0 }, { host::kFinish, 0 } } },
    };
    // The filter's instance is shared by all runs, so a case that left something behind could
    // spoil the next one.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        TestRun run(1, 1, 1, 8, Sample);
        for (const auto& [selector, result] : c.calls)
            EXPECT_EQ(run.Call(selector), result) << "selector " << selector;
    }
}

// Removes one thing that the filter needs before the first call. The prepare step has to fail with
// the right result, and the next run must not be affected.
TEST(HostAndPlugin, FailCleanlyIfSomethingIsMissing)
{
    const auto refuse = [](const char*, int32_t, const void**) -> host::Status { return host::kNoSuchSuite; };
    // Has no release function either. That is enough, because a plugin that got no suite has none
    // to release.
    const host::BasicSuite barren{ refuse, nullptr };
    struct {
        const char* what;
        // If a pointer is missing from the record, the host gets kBadParameter. If the record is
        // complete but the suites or values behind it are not, the result is kFailed.
        int16_t result;
        std::function<void(TestRun&)> take;
    } cases[] = {
        { "suites", host::kFailed, [&](TestRun& run) { run.record.basicSuite = &barren; } },
        { "the way to suites", host::kBadParameter, [](TestRun& run) { run.record.basicSuite = nullptr; } },
        { "the task", host::kBadParameter, [](TestRun& run) { run.record.descriptorParameters = nullptr; } },
        { "the task's values", host::kFailed, [](TestRun& run) { run.parameters.descriptor = nullptr; } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        TestRun run(1, 1, 1, 8, Sample);
        c.take(run);
        testing::internal::CaptureStderr();
        EXPECT_EQ(run.Call(host::kPrepare), c.result);
        // A specific status tells the host what is wrong. Otherwise the user gets a message.
        EXPECT_EQ(testing::internal::GetCapturedStderr().empty(), c.result != host::kFailed);
        // The run has ended, and a new one starts from scratch.
        TestRun next(1, 1, 1, 8, Sample);
        EXPECT_EQ(next.Call(host::kPrepare), 0);
        EXPECT_EQ(next.Call(host::kFinish), 0);
    }
}
