/*
 * Drives the filter through its entry point the way a host does: a run's record is passed in with
 * one selector after another, and the result code, the plugin instance and the calls that reach
 * the host are checked. A test's own code runs inside the plugin, in a callback that gets the
 * current selector and whose return value decides whether the step succeeds. Parts of the host are
 * replaced by small fakes made of lambdas. Those that must capture nothing share their data with
 * the test through static variables. The lender namespace swaps single suites and counts
 * acquisitions and releases in globals that outlive a run, so a test has to clear or balance them.
 */
#include "app/AppHooks.h"
#include "app/CommandIds.h"
#include "editor/HostMemory.h"
#include "foundation/CException.h"
#include "foundation/files/CDirectory.h"
#include "foundation/text/CStringTable.h"
#include "graphics/CImage.h"
#include "host/CTamrishError.h"
#include "host/CTamrishMenuBar.h"
#include "host/Suites.h"
#include "pixels/CVirtualPixmap.h"
#include "pixels/PixmapOps.h"
#include "tests/host/TestPlugin.h"
#include "tests/TestRun.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <cstring>
#include <map>
#include <stdexcept>

using namespace Project;
using Teskar::CTamrishFilter;

/// The number of bytes allocated on the heap, according to the address sanitizer.
extern "C" size_t __sanitizer_get_current_allocated_bytes();

namespace {

// The smallest useful host: one photograph of 4 x 4 pixels with 8 bits, in which every sample is
// 0. It suits tests that look at control flow rather than at pixels.
class SmallRun : public TestRun {
public:
    SmallRun()
        : TestRun(1, 4, 4, 8, [](int, int, int, int) { return uint16_t(0); })
    {
    }
};

/// Lends the editor's suites and those of a test, and counts how often each is held.
namespace lender {

using Name = std::pair<std::string, int32_t>;

// The suites that the run had before Lend replaced them. Requests for names that aren't in gOwn go
// there, so it has to be set before the first acquisition.
const host::BasicSuite* gEditor;
// Maps a name and version to the table that is handed out. A null table is allowed: the
// acquisition then succeeds but yields a null pointer. Tests may change the map while a run is
// going on.
std::map<Name, const void*> gOwn;
// Acquisitions minus releases. Lend doesn't clear it, so counts carry over from run to run, and a
// test that needs a fresh start clears it itself.
std::map<Name, int> gHeld;
std::vector<Name> gReleased;

// A suite consists of plain function pointers, so these lambdas can't capture anything and keep
// their state in the globals above.
const host::BasicSuite kSuites{
    .acquire = [](const char* name, int32_t version, const void** suite) -> host::Status {
        // The test's own tables win over the editor's. If the editor refuses a suite, its status
        // is returned before the count is raised, so a failed request doesn't look like a held
        // suite.
        const auto own = gOwn.find({ name, version });
        if (own != gOwn.end())
            *suite = own->second;
        else if (const host::Status status = gEditor->acquire(name, version, suite))
            return status;
        ++gHeld[{ name, version }];
        return host::kSuccess;
    },
    .release = [](const char* name, int32_t version) -> host::Status {
        // Releases are counted here and not passed on to the editor, even for suites that came
        // from it.
        --gHeld[{ name, version }];
        gReleased.push_back({ name, version });
        return host::kSuccess;
    },
};

/// Makes the run use these suites instead of the editor's.
void Lend(host::FilterRecord& record, std::map<Name, const void*> suites)
{
    // The old pointer must be saved before it is overwritten below. Lend a record just once: a
    // second time, gEditor would point to kSuites itself, and a request for an unlisted suite
    // would call itself without end.
    gEditor = record.basicSuite;
    gOwn = std::move(suites);
    gReleased.clear();
    record.basicSuite = &kSuites;
}

} // namespace lender

// Has namespace scope so that lambdas without captures can use it too.
const lender::Name kBuffers{ host::kBufferSuite, host::kBufferSuiteVersion };

} // namespace

// Makes each step fail in each possible way, and checks the result code, whether the user is told,
// and whether the plugin instance outlives the failure.
TEST(CTamrishFilter, ConvertsErrorsToResults)
{
    // A host status is passed on unchanged, so -108 stays -108. A thrown status of 0 becomes 1,
    // because the host would otherwise take the failure for a success. The last column says
    // whether a message is expected on the error output.
    const struct {
        const char* what;
        int16_t result;
        std::function<bool()> fail;
        bool isTold;
    } failures[] = {
        { "false", 1, [] { return false; }, false },
        { "a status of the host", -108, []() -> bool { throw Teskar::CTamrishError(-108); }, false },
        { "a status that says success", 1, []() -> bool { throw Teskar::CTamrishError(0); }, false },
        { "a silent error", 1, []() -> bool { throw Teskar::CError("", true, false); }, false },
        { "an error", 1, []() -> bool { throw Teskar::CError("no", false, true); }, true },
        { "a standard exception", 1, []() -> bool { throw std::runtime_error("no"); }, true },
        { "anything else", 1, []() -> bool { throw 7; }, true },
    };
    // Counts through the selectors, which relies on them being consecutive numbers from
    // kParameters to kFinish.
    for (int16_t failing = host::kParameters; failing <= host::kFinish; ++failing) {
        for (const auto& failure : failures) {
            SCOPED_TRACE(failure.what + (" in step " + std::to_string(failing)));
            // The callback succeeds in all steps but the failing one, where the failure returns
            // false or throws.
            const TestPlugin::Steps steps(
                [&](PPlugin&, int16_t selector) { return selector != failing || failure.fail(); });
            SmallRun run;
            // Brings the run into the state in which a host would send the failing selector. These
            // steps have to succeed, or the result below would belong to an earlier failure.
            for (int16_t selector = host::kParameters; selector < failing; ++selector)
                EXPECT_EQ(run.Call(selector), 0);
            // Capturing starts after the preparatory steps, so that just the output of the failing
            // step is judged.
            testing::internal::CaptureStderr();
            // The last step's return value is ignored.
            const bool isIgnored = failing == host::kFinish && failure.what == failures[0].what;
            // In the finish step, returning false gives 0, while an exception still gives the
            // result from the table.
            EXPECT_EQ(run.Call(failing), isIgnored ? 0 : failure.result);
            EXPECT_EQ(testing::internal::GetCapturedStderr().find("test-host:") != std::string::npos,
                failure.isTold);
            // A failure in the continue step leaves the instance in place. After a failure in
            // another step, and after the finish step itself, it is gone.
            EXPECT_EQ(CTamrishFilter::Get() != nullptr, failing == host::kContinue);
            // Ends the run that survived a failed continue step. In the other cases there is no
            // instance any more, and the call must not leave a new one behind.
            run.Call(host::kFinish);
            EXPECT_FALSE(CTamrishFilter::Get());
        }
    }
}

// Tries both play modes with and without a preceding parameters step. A dialog is due in one of
// the four combinations: the host called kParameters first and the mode is kPlayWithDialog.
TEST(CTamrishFilter, ShowsADialogOnlyWhenAsked)
{
    // Holds what the plugin answered in the latest step, so after the prepare step it is that
    // step's answer.
    bool shows = false;
    const TestPlugin::Steps steps([&](PPlugin& plugin, int16_t) {
        shows = plugin.ShowDialog();
        return true;
    });
    for (const int16_t mode : { host::kPlayWithDialog, host::kPlaySilent }) {
        for (const bool asksFirst : { true, false }) {
            SmallRun run;
            run.parameters.playMode = mode;
            if (asksFirst)
                run.Call(host::kParameters);
            EXPECT_EQ(run.Call(host::kPrepare), 0);
            EXPECT_EQ(shows, asksFirst && mode == host::kPlayWithDialog);
            // The host may ask for the about box in the middle of a run, with another type of
            // record and without the run's data pointer. The result starts at -1, so a 0 shows
            // that the entry point has set it.
            host::AboutRecord about{};
            int16_t result = -1;
            CTamrishFilter::Entry(host::kAbout, &about, nullptr, &result);
            EXPECT_EQ(result, 0);
            EXPECT_TRUE(CTamrishFilter::Get()) << "the run continues";
            run.Call(host::kFinish);
        }
    }
}

// Opens the plugin's menus in the start step and ends that step with or without closing them. In
// both cases no menu bar may be left when the step returns.
TEST(CTamrishFilter, RemovesItsMenusHoweverTheRunEnds)
{
    // The number of menu bars that are installed. It isn't reset between the rounds, so a bar that
    // stays behind in one round also fails the next one.
    static int menuBars;
    static bool showsTips;
    Teskar::AppHooks().installMenuBar = [](Teskar::CMainMenuBar&) { ++menuBars; };
    Teskar::AppHooks().removeMenuBar = [](Teskar::CMainMenuBar&) { --menuBars; };
    Teskar::AppHooks().setTipsEnabled = [](bool enabled) { showsTips = enabled; };
    // What the host says about tool tips: 0 is off, 1 is on, and -1 makes it refuse to answer.
    static intptr_t tips;
    const host::PropertyProcs properties{
        .version = 1,
        .count = 2,
        .get = [](uint32_t, uint32_t key, int32_t, intptr_t* value, host::Handle*) -> host::Status {
            *value = tips;
            // For -1 the value has already been written, but the status is an error, so the plugin
            // has to go by the status.
            return key == host::kToolTipsProperty && tips >= 0 ? host::kSuccess : host::kBadParameter;
        },
        .set = nullptr,
    };
    for (const bool isOrderly : { true, false }) {
        for (tips = -1; tips <= 1; ++tips) {
            const TestPlugin::Steps steps([&](PPlugin& plugin, int16_t selector) {
                if (selector != host::kStart)
                    return true;
                // Installs the menu bar, which raises the count from 0 to 1, and applies the
                // host's setting for tool tips.
                plugin.Open();
                EXPECT_EQ(menuBars, 1);
                // Tips are off just for 0. If the host refuses to answer, they are shown.
                EXPECT_EQ(showsTips, tips != 0);
                if (isOrderly)
                    plugin.Close();
                // A disorderly end skips Close and also reports a failure, so the removal has to
                // come from the end of the run.
                return isOrderly;
            });
            SmallRun run;
            run.record.propertyProcs = &properties;
            EXPECT_EQ(run.Call(host::kStart), isOrderly ? 0 : 1);
            // Checked before the finish step, because a failed start step has to clean up without
            // waiting for another call.
            EXPECT_EQ(menuBars, 0);
            run.Call(host::kFinish);
        }
    }
}

// Repeats a complete run 100 times with a buffer suite that counts its blocks, and checks after
// each run that blocks, suites and heap memory have been given back.
TEST(CTamrishFilter, FreesAllHostBuffers)
{
    static int blocks;
    // The highest number of blocks that existed at once. At the end it shows that the plugin
    // really took memory from this suite, as the other checks would also pass without a single
    // allocation.
    static int mostBlocks;
    const host::BufferSuite buffers{
        .allocate =
            [](uint32_t* size, uint32_t) {
                mostBlocks = std::max(mostBlocks, ++blocks);
                return std::malloc(*size);
            },
        .dispose =
            [](void** block) {
                // The buffer suite has to be held exactly once while a block is freed. This fails
                // if the plugin releases the suite first and frees its blocks afterwards.
                EXPECT_EQ(lender::gHeld[kBuffers], 1)
                    << "it frees memory through a suite that it doesn't hold";
                --blocks;
                std::free(*block);
            },
    };
    const TestPlugin::Steps steps([&](PPlugin& plugin, int16_t selector) {
        if (selector != host::kStart)
            return true;
        plugin.GetChannelPortsSuite();
        Teskar::CVirtualPixmap pixmap(3, 512, 512, 1, Teskar::CVirtualPixmap::kPreset,
            Teskar::CVirtualPixmap::ETileOrder::Interleaved, Teskar::CVirtualPixmap::EAllocation::WhenUsed);
        // The pixmap is set to allocate when used, so writing pixels is what makes it take memory.
        // It is destroyed at the end of this step, while the run is still going on.
        Teskar::FillPixels(pixmap, uint8_t(1));
        return true;
    });
    size_t memory = 0;
    for (int round = 0; round < 100; ++round) {
        {
            // The inner scope destroys the run before anything is measured, so its own memory
            // doesn't count.
            SmallRun run;
            lender::Lend(run.record, { { kBuffers, &buffers } });
            for (const int16_t selector : { host::kPrepare, host::kStart, host::kFinish })
                ASSERT_EQ(run.Call(selector), 0);
        }
        ASSERT_EQ(blocks, 0);
        // Covers the suites of the editor as well as the lent one, since the lender counts both.
        for (const auto& [suite, count] : lender::gHeld)
            ASSERT_EQ(count, 0) << suite.first;
        // The first rounds may fill caches that stay, so the baseline is taken after round 10. The
        // remaining 89 rounds may add less than 10,000 bytes in total, so a leak of 113 bytes per
        // round, 10,057 in all, would be noticed.
        if (round == 10)
            memory = __sanitizer_get_current_allocated_bytes();
    }
    EXPECT_GT(mostBlocks, 0);
    EXPECT_LT(__sanitizer_get_current_allocated_bytes(), memory + 10'000);
}

// Asks for the same suites repeatedly within one step, and then reads from the release list how
// often the plugin had acquired them.
TEST(CTamrishFilter, CachesTheSuitesThatItAcquires)
{
    const lender::Name help{ host::kHelpSuite, 1 };
    const lender::Name laterHelp{ host::kHelpSuite, 2 };
    const lender::Name hooks{ host::kUIHooksSuite, 2 };
    // Only the addresses matter. They stand for three different suites, and the plugin hands them
    // out without looking inside.
    const int tables[3] = {};
    const TestPlugin::Steps steps([&](PPlugin& plugin, int16_t) {
        EXPECT_EQ(plugin.GetHelpSuite1(), &tables[0]);
        EXPECT_EQ(plugin.GetHelpSuite1(), &tables[0]);
        EXPECT_EQ(plugin.GetUIHooksSuite2(), &tables[1]);
        // Version 2 isn't lent yet, so the request goes on to the editor, which refuses it. The
        // refusal must not be cached, because the suite becomes available on the next line.
        EXPECT_FALSE(plugin.GetHelpSuite2());
        lender::gOwn[laterHelp] = &tables[2];
        EXPECT_EQ(plugin.GetHelpSuite2(), &tables[2]) << "a refused suite is requested again";
        // Returning false ends the run in its first step, so the cached suites are released
        // without a finish step.
        return false;
    });
    SmallRun run;
    lender::Lend(run.record, { { help, &tables[0] }, { hooks, &tables[1] } });
    EXPECT_EQ(run.Call(host::kParameters), 1);
    // The plugin may also have released suites of the editor. They are dropped from the list,
    // which leaves the three lent ones.
    std::erase_if(lender::gReleased, [](const lender::Name& suite) { return !lender::gOwn.contains(suite); });
    // Each suite appears once although the first was requested twice. The order differs from that
    // of the requests, which was help, hooks, laterHelp.
    EXPECT_EQ(lender::gReleased, (std::vector{ hooks, help, laterHelp }));
}

// Checks the suites that are acquired while preparing: a repeated prepare step must not acquire
// them twice, and a failed run must not leave work to the next one.
TEST(CTamrishFilter, AcquiresAndReleasesEachSuiteOnce)
{
    const lender::Name toning{ host::kToningSuite, host::kToningSuiteVersion };
    // Both suites have null procedures, yet they are treated differently. The toning suite is kept
    // and its functions are replaced by plain answers, while the buffer suite is given back.
    const host::ToningSuite empty{};
    const host::BufferSuite noBuffers{};
    const TestPlugin::Steps steps([&](PPlugin& plugin, int16_t selector) {
        // True while the lent suite is in use. In the run called next, which has the editor's
        // suites, this block is skipped.
        if (sHDRToningProcs == &empty) {
            host::ToningVars vars{};
            int32_t fixedCount = 0;
            // Without a procedure to call, the plugin has to fill in the defaults itself. The
            // other functions below report that there is nothing to load, save or list.
            plugin.GetDefaultToningVars(vars, 100, 100);
            EXPECT_EQ(vars.method, host::kLocalAdaptation);
            EXPECT_FALSE(plugin.GetPresetToningVars(vars, 0));
            EXPECT_FALSE(plugin.SavePresetToningVars(vars));
            EXPECT_TRUE(plugin.GetPresetList(fixedCount).empty());
        }
        // Lets the start step fail, which the second part of the test needs.
        return selector != host::kStart;
    });
    SmallRun run;
    lender::Lend(run.record, { { toning, &empty }, { kBuffers, &noBuffers } });
    // Lend keeps old counts, so those of earlier tests have to go before the exact numbers below
    // can be compared.
    lender::gHeld.clear();
    // If the second prepare step acquired the suites again, one release in the finish step would
    // leave a count of 1.
    for (const int16_t selector : { host::kPrepare, host::kPrepare, host::kFinish })
        EXPECT_EQ(run.Call(selector), 0);
    EXPECT_EQ(lender::gHeld[toning], 0);
    EXPECT_EQ(lender::gHeld[kBuffers], 0) << "a suite without procedures is rejected";

    // A run that fails leaves its suites to its host. The next run doesn't release them, because its host
    // could be another one.
    EXPECT_EQ(run.Call(host::kPrepare), 0);
    EXPECT_EQ(run.Call(host::kStart), 1);
    EXPECT_EQ(lender::gHeld[toning], 1);
    // This run talks to the editor directly and not to the lender. A change of the count could
    // therefore only come from a release left over from the failed run.
    SmallRun next;
    EXPECT_EQ(next.Call(host::kPrepare), 0);
    EXPECT_EQ(next.Call(host::kFinish), 0);
    EXPECT_EQ(lender::gHeld[toning], 1);
}

// The name of the settings folder comes from the translated texts. A translation that can't be the
// name of a single folder is replaced by the English name.
TEST(CTamrishFilter, CreatesItsFoldersDespiteInvalidTranslations)
{
    // Longer than the 255 bytes that common file systems allow for a name.
    const std::string tooLong(300, 'x');
    // An empty name and ".." would lead to a folder that already exists, and "a/b" to a nested
    // one. The last case shows that a valid name with other letters than ASCII is kept.
    const struct {
        std::string translation;
        const char* name;
    } cases[] = { { "", "Settings" }, { "..", "Settings" }, { "a/b", "Settings" }, { tooLong, "Settings" },
        { "Réglages", "Réglages" } };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.translation);
        const TestPlugin::Steps steps([&](PPlugin& plugin, int16_t) {
            // Each case sets the same key again. This has to happen before the plugin looks up the
            // folder in the same step.
            Teskar::CStringTable::Get()->Add(
                "/private/Settings/Directory/SubDir", Teskar::CString().AssignUTF8(c.translation), true);
            Teskar::CDirectory folder;
            plugin.GetSettingsDirectory(folder);
            EXPECT_EQ(folder.Name().View(), c.name);
            return true;
        });
        SmallRun run;
        EXPECT_EQ(run.Call(host::kParameters), 0);
        EXPECT_EQ(run.Call(host::kFinish), 0);
    }
}

// Runs the same translations against two kinds of host: one suite that translates directly, and a
// pair of suites that looks up a text object and then copies from it. The host reports lengths
// that are zero, normal or far too large.
TEST(CTamrishFilter, TranslatesTextsThroughTheHost)
{
    // The bytes of the latest request to the first kind of host, including the length byte in
    // front.
    static std::string asked;
    // The length that the fake host claims, whatever the capacity is. It includes a final unit
    // that isn't part of the text, so 4 stands for three characters.
    static int32_t count;
    const host::JorvaneSuite jorvane{
        .unused = {},
        .translate =
            [](const uint8_t* text, char16_t* units, int32_t capacity) {
                asked = reinterpret_cast<const char*>(text);
                // Fills the whole space without a terminating zero. The plugin therefore has to
                // find the end from the count and the capacity.
                std::fill_n(units, capacity, u'x');
                return count;
            },
        .unusedToo = nullptr,
        .pathToAlias = nullptr,
        .aliasToPath = nullptr,
        .getFileName = nullptr,
    };
    // The number of texts that were handed out and not released yet. Its address also serves as
    // the text object, which nothing looks into.
    static int texts;
    const host::ZStringSuite strings{
        .unused = {},
        .release = [](host::ZString*) -> host::Status { return host::Status(--texts); },
        .unusedToo = {},
        .getLength = [](host::ZString*, uint32_t* length) -> host::Status {
            *length = uint32_t(count);
            return host::kSuccess;
        },
        .copy = [](host::ZString*, char16_t* units, uint32_t capacity) -> host::Status {
            std::fill_n(units, capacity, u'x');
            // A count of 7 makes copying fail after the units have been written. The plugin must
            // then ignore them and still release the text.
            return count == 7 ? host::kBadParameter : host::kSuccess;
        },
    };
    const host::ZStringDictionarySuite dictionary{
        .unused = {},
        .lookUp = [](void*, const char* key, host::ZString** text) -> host::Status {
            if (std::strcmp(key, "unknown") == 0)
                return host::kMissingKey;
            // Counted just for a successful look-up, as a missing key yields no text that would
            // have to be released.
            ++texts;
            *text = reinterpret_cast<host::ZString*>(&texts);
            return host::kSuccess;
        },
    };
    const auto jorvaneName = lender::Name(host::kJorvaneSuite, host::kJorvaneTextVersion);
    const auto stringName = lender::Name(host::kZStringSuite, host::kZStringSuiteVersion);
    const auto dictionaryName
        = lender::Name(host::kZStringDictionarySuite, host::kZStringDictionarySuiteVersion);
    const struct {
        const char* what;
        std::map<lender::Name, const void*> suites;
    } hosts[] = {
        { "one suite", { { jorvaneName, &jorvane } } },
        { "two suites", { { stringName, &strings }, { dictionaryName, &dictionary } } },
    };
    for (const auto& c : hosts) {
        const bool hasDictionary = c.suites.size() > 1;
        const TestPlugin::Steps steps([&](PPlugin& plugin, int16_t selector) {
            if (selector != host::kStart)
                return true;
            // The final unit is dropped, so 1 gives an empty text and 4 gives 3 characters. A
            // claim of 0 must not become -1, and 1,000,000 is cut to 4095, whatever the host says.
            const struct {
                int32_t count;
                uint32_t length;
            } lengths[] = { { 0, 0 }, { 1, 0 }, { 4, 3 }, { 1'000'000, 4095 } };
            for (const auto& length : lengths) {
                count = length.count;
                // With 300 characters, the key is longer than a single length byte can express,
                // and the call still has to succeed.
                Teskar::CString text(std::string(300, 'k').c_str());
                EXPECT_TRUE(plugin.TranslateZString(text));
                EXPECT_EQ(text.Bytes(), length.length) << count;
            }
            Teskar::CString text("unknown");
            // The direct suite translates whatever it gets, with the count of 1,000,000 left from
            // the loop. The dictionary doesn't know this key.
            EXPECT_EQ(plugin.TranslateZString(text), !hasDictionary);
            count = 7;
            text = "known";
            EXPECT_EQ(plugin.TranslateZString(text), !hasDictionary);
            // The direct suite gives 7 - 1 = 6 units. With the dictionary the copy fails, and the
            // text has to keep its former value.
            EXPECT_EQ(text, hasDictionary ? "known" : "xxxxxx");
            return true;
        });
        SCOPED_TRACE(c.what);
        SmallRun run;
        lender::Lend(run.record, c.suites);
        for (const int16_t selector : { host::kPrepare, host::kStart, host::kFinish })
            EXPECT_EQ(run.Call(selector), 0);
    }
    // Set by the first kind of host alone. Its last request was "known", preceded by its length of
    // 5.
    EXPECT_EQ(asked, "\5known");
    EXPECT_EQ(texts, 0) << "all of the host's texts are released";
}

// Lets the second of several reads fail. The plugin still reads the remaining channels and then
// throws the host's status, which ends up as the result of the step.
TEST(CTamrishFilter, ReturnsTheStatusOfAFailedRead)
{
    static int reads;
    host::ChannelPortsSuite ports{};
    ports.readPixels
        = [](host::ChannelPort*, int32_t, host::VRect*, const host::PixelMemory* memory) -> host::Status {
        *static_cast<uint8_t*>(memory->data) = 5;
        // Counts the calls from 1, so the second channel fails with -36 and the others succeed.
        // The sample has been written by then in either case.
        return host::Status(++reads == 2 ? -36 : host::kSuccess);
    };
    const TestPlugin::Steps steps([](PPlugin& plugin, int16_t selector) {
        if (selector != host::kStart)
            return true;
        // With a single pixel, each plane is one byte long, so Base()[2] is the sample of the
        // third channel.
        const auto pixmap = plugin.CreateCompatiblePixmap(1, 1, 0);
        EXPECT_THROW(plugin.GetLayerPixmapSection(*pixmap, 0), Teskar::CTamrishError);
        EXPECT_EQ(pixmap->Base()[2], 5) << "the other channels are still read";
        // Starts counting again so that the second read fails once more. This time nothing catches
        // the exception, which leaves the step, so the line after the call isn't reached.
        reads = 0;
        plugin.GetLayerPixmapSection(*pixmap, 0);
        return true;
    });
    SmallRun run;
    lender::Lend(run.record, { { { host::kChannelPortsSuite, host::kChannelPortsSuiteVersion }, &ports } });
    EXPECT_EQ(run.Call(host::kPrepare), 0);
    EXPECT_EQ(run.Call(host::kStart), -36);
}

// Covers two hosts that can't read: one lends a suite with null procedures, the other reports
// success but yields a null pointer. The plugin has to throw instead of calling through either.
TEST(CTamrishFilter, FailsIfTheHostCannotReadPixels)
{
    const host::ChannelPortsSuite barren{};
    // Put into the record's channelPortProcs, so that a zeroed table is all that can be found
    // there as well.
    const host::CountedTable table{};
    for (const host::ChannelPortsSuite* const ports : { &barren, static_cast<decltype(&barren)>(nullptr) }) {
        const TestPlugin::Steps steps([=](PPlugin& plugin, int16_t selector) {
            if (selector != host::kStart)
                return true;
            // The suite is replaced in the start step, so the prepare step still worked with the
            // editor's suites.
            lender::gOwn = { { { host::kChannelPortsSuite, host::kChannelPortsSuiteVersion }, ports } };
            const auto pixmap = plugin.CreateCompatiblePixmap(4, 4, 0);
            EXPECT_THROW(plugin.GetLayerPixmapSection(*pixmap, 0), Teskar::CTamrishError);
            EXPECT_THROW(plugin.GetScaledLayerPixmap(*pixmap, 0), Teskar::CTamrishError);
            // This function reports the same trouble as CAbort, unlike the two above. All three
            // exceptions are caught here, so the run itself succeeds.
            EXPECT_THROW(plugin.GetLayerPixmap(*pixmap, 0, PPlugin::kBlank, Teskar::kEdgeFill_None, nullptr),
                Teskar::CAbort);
            return true;
        });
        SmallRun run;
        run.record.channelPortProcs = &table;
        lender::Lend(run.record, {});
        for (const int16_t selector : { host::kPrepare, host::kStart, host::kFinish })
            EXPECT_EQ(run.Call(selector), 0);
    }
}

// Uses a loader that writes impossible values, and checks that they don't reach the caller,
// whether the loader fails or succeeds.
TEST(CTamrishFilter, ValidatesPresets)
{
    static host::Status status;
    host::ToningSuite toning{};
    // Writes its values regardless of the status that it returns, so a canceled load leaves
    // rubbish too.
    toning.loadPreset = [](host::ToningVars* vars, int32_t) {
        vars->curve.count = 99;
        vars->method = -4;
        return status;
    };
    const TestPlugin::Steps steps([&](PPlugin& plugin, int16_t selector) {
        if (selector != host::kStart)
            return true;
        // Replaces the global pointer directly. It has to be put back before the step ends,
        // because the table is a local variable of this test and later steps go on using the
        // pointer.
        const host::ToningSuite* const former = std::exchange(sHDRToningProcs, &toning);
        host::ToningVars vars{};
        status = host::kUserCanceled;
        EXPECT_FALSE(plugin.GetPresetToningVars(vars, 0));
        // The loader wrote 99, but a canceled load must leave the caller's values as they were.
        EXPECT_EQ(vars.curve.count, 0);
        status = host::kSuccess;
        EXPECT_TRUE(plugin.GetPresetToningVars(vars, 0));
        // After a successful load, the 99 points are limited to the maximum and the unknown method
        // -4 becomes kLocalAdaptation.
        EXPECT_EQ(vars.curve.count, host::SplineCurve::kMaximumPoints);
        EXPECT_EQ(vars.method, host::kLocalAdaptation);
        sHDRToningProcs = former;
        return true;
    });
    SmallRun run;
    for (const int16_t selector : { host::kPrepare, host::kStart, host::kFinish })
        EXPECT_EQ(run.Call(selector), 0);
}

// maxSpace works in both directions: the host puts in what it grants, and after the prepare step
// it holds what the plugin keeps for itself.
TEST(CTamrishFilter, DividesTheMemoryThatTheHostGrants)
{
    constexpr uint32_t kMiB = 1024 * 1024;
    const struct {
        // Of 10 MiB the plugin keeps 2, a fifth, but of 1000 KiB it keeps half. The share thus
        // depends on the size of the grant, and a grant of 0 stays 0.
        uint32_t granted, kept;
    } cases[] = { { 10 * kMiB, 2 * kMiB }, { 1000 * 1024, 500 * 1024 }, { 0, 0 } };
    for (const auto& c : cases) {
        SmallRun run;
        run.record.maxSpace = c.granted;
        EXPECT_EQ(run.Call(host::kPrepare), 0);
        // The rest is for memory blocks that the host allocates.
        EXPECT_EQ(run.record.maxSpace, c.kept);
        EXPECT_EQ(run.record.bufferSpace, 0u);
        run.Call(host::kFinish);
    }
}

// Takes tables away from the record and calls the functions that would use them. Those that must
// deliver memory throw, and the others give a harmless default.
TEST(CTamrishFilter, WorksWithoutOptionalHostFunctions)
{
    const TestPlugin::Steps steps([](PPlugin& plugin, int16_t selector) {
        if (selector != host::kStart)
            return true;
        EXPECT_THROW(plugin.NewHandle(4), Teskar::CTamrishError);
        EXPECT_THROW(plugin.AllocateBuffer(4), Teskar::CTamrishError);
        // The address of this null pointer serves as a handle without content. Since the host has
        // no handle functions, the calls below have to answer by themselves.
        char* bytes = nullptr;
        EXPECT_FALSE(plugin.LockHandle(&bytes, false));
        EXPECT_EQ(plugin.GetHandleSize(&bytes), 0u);
        plugin.DisposeRegularHandle(&bytes);
        EXPECT_EQ(plugin.BufferSpace(), 0u);
        EXPECT_EQ(plugin.GetTamrishHostTileSize(), 16384);
        // The version that is assumed if the host doesn't tell its own. 1792 is 7 * 256, with the
        // main version in the upper byte.
        EXPECT_EQ(plugin.HostVersion(), 1792u);
        // Starts with a text, so that the check below shows that the title is cleared and not just
        // left alone.
        Teskar::CString title("former");
        plugin.GetDocumentTitle(title);
        EXPECT_TRUE(title.IsEmpty());

        EXPECT_EQ(plugin.LayerCount(), 0);
        EXPECT_TRUE(plugin.GetLayerName(0).IsEmpty());
        EXPECT_FALSE(plugin.HasSelection());
        // The widest rectangle that 16-bit coordinates allow. Its width of 65535 doesn't fit in a
        // signed 16-bit number, so the calculations have to be wider.
        plugin.GetPluginInfo()->filterRect = { INT16_MIN, INT16_MIN, INT16_MAX, INT16_MAX };
        const auto pixmap = plugin.CreateCompatiblePixmap(2, 2, 0);
        // Marks the four samples of the first plane. The two reads below find no layer and must
        // leave them untouched.
        std::memset(pixmap->Base(), 9, 4);
        plugin.GetLayerPixmapSection(*pixmap, 0);
        plugin.GetScaledLayerPixmap(*pixmap, 999);
        EXPECT_EQ(*pixmap->Base(), 9) << "there is nothing to read";
        Teskar::CImage screen(Teskar::EImageFormat::Color, 32, 9, 9);
        plugin.DisplayModePixmap(*pixmap, pixmap->Bounds(), screen, 0, 0, false, host::kRGBMode);
        return true;
    });
    SmallRun run;
    run.record.handleProcs = nullptr;
    run.record.bufferProcs = nullptr;
    run.record.documentInfo = nullptr;
    run.record.bigDocument = nullptr;
    for (const int16_t selector : { host::kParameters, host::kPrepare, host::kStart, host::kFinish })
        EXPECT_EQ(run.Call(selector), 0);

    // The run is over by now. The entry point has to check the record before it uses it, and the
    // result starts at 0 so that the error must have been written.
    for (const int16_t selector : { host::kParameters, host::kPrepare, host::kStart }) {
        int16_t result = 0;
        CTamrishFilter::Entry(selector, nullptr, nullptr, &result);
        EXPECT_EQ(result, host::kBadParameter) << "without a record in step " << selector;
    }
}

// Answers property requests from a map of bytes, and checks how the plugin decodes numbers,
// versions and titles, and which title it prefers.
TEST(CTamrishFilter, ReadsTheHostsProperties)
{
    static std::map<uint32_t, std::string> handles;
    // The volumes are 32-bit numbers with the highest byte first: 00 00 00 05 is 5, and FF FF 80
    // 80 is -32640. The title has 16-bit units with the lowest byte first and ends with a zero
    // unit. Both contain zero bytes, so their lengths are given.
    handles = { { host::kScratchVolumesProperty, std::string("\0\0\0\5\xFF\xFF\x80\x80", 8) },
        { host::kUnicodeTitleProperty, std::string("s\0k\0y\0\0\0", 8) } };
    const host::PropertyProcs properties{
        .version = 1,
        .count = 2,
        .get = [](uint32_t, uint32_t key, int32_t, intptr_t* value, host::Handle* handle) -> host::Status {
            if (key == host::kVersionProperty)
                *value = 11 << 16 | 1 << 8 | 5;
            else if (handles.contains(key))
                *handle = editor::NewHandle(handles[key]);
            else
                return host::kBadParameter;
            return host::kSuccess;
        },
        .set = nullptr,
    };
    const TestPlugin::Steps steps([](PPlugin& plugin, int16_t selector) {
        if (selector != host::kStart)
            return true;
        std::vector<int32_t> volumes;
        EXPECT_TRUE(plugin.GetScratchVolumeList(volumes));
        EXPECT_EQ(volumes, (std::vector<int32_t>{ 5, -32640 }));
        // The host packs 11.1.5 as 11 << 16 | 1 << 8 | 5. The plugin returns it in 16 bits, as 11
        // * 256 + 1 * 16 + 5 = 2837.
        EXPECT_EQ(plugin.HostVersion(), 2837u);
        plugin.SuspendWaitCursor();

        const auto title = [&] {
            Teskar::CString text;
            plugin.GetDocumentTitle(text);
            return text;
        };
        const host::PropertyProcs* const readOnly = plugin.GetPluginInfo()->propertyProcs;
        EXPECT_EQ(title(), "") << "a host that can't set properties isn't asked";
        // A copy that differs just in having a set function, which is enough for the plugin to ask
        // for the title.
        host::PropertyProcs settable = *readOnly;
        settable.set = [](uint32_t, uint32_t, int32_t, intptr_t, host::Handle) -> host::Status { return 0; };
        plugin.GetPluginInfo()->propertyProcs = &settable;
        EXPECT_EQ(title(), "sky");
        // The property still exists but is empty, which gives an empty title and not an error.
        handles[host::kUnicodeTitleProperty].clear();
        EXPECT_EQ(title(), "");
        // Without the Unicode title, the plugin falls back to the older property, whose bytes have
        // no terminating zero.
        handles.erase(host::kUnicodeTitleProperty);
        handles[host::kTitleProperty] = "sea";
        EXPECT_EQ(title(), "sea");
        // The copy is a local variable, so the record must not point to it after this step.
        plugin.GetPluginInfo()->propertyProcs = readOnly;
        return true;
    });
    SmallRun run;
    run.record.propertyProcs = &properties;
    for (const int16_t selector : { host::kPrepare, host::kStart, host::kFinish })
        EXPECT_EQ(run.Call(selector), 0);
}

// Plays the host's side of writing: the plugin sets a rectangle and advances to get a buffer,
// fills it, and advances again with an empty rectangle to hand it over.
TEST(CTamrishFilter, WritesPixelsToTheHost)
{
    static host::FilterRecord* record;
    static std::vector<uint8_t> written;
    // The status for each successive call. A call beyond the end of the list throws in at(), so
    // unexpected calls don't go unnoticed.
    static std::vector<host::Status> answers;
    static int calls;
    SmallRun run;
    // The function gets no arguments, so it finds the record through this pointer.
    record = &run.record;
    run.record.advanceState = []() -> host::Status {
        const int width = record->outRect.right - record->outRect.left;
        const int height = record->outRect.bottom - record->outRect.top;
        // An empty rectangle asks for no new buffer. The old one is kept, and the test can compare
        // what was written.
        if (width > 0) {
            written.assign(size_t(width) * size_t(height) * size_t(record->outHiPlane + 1), 0);
            record->outData = written.data();
            // Samples have 8 bits, so a row takes as many bytes as it has pixels, and the planes
            // follow one another without gaps.
            record->outRowBytes = width;
            record->outPlaneBytes = width * height;
        }
        return answers.at(size_t(calls++));
    };
    const TestPlugin::Steps steps([](PPlugin& plugin, int16_t selector) {
        if (selector != host::kStart)
            return true;
        Teskar::CMemoryPixmap pixmap({ 1, 1, 4, 4 }, 8, 3, 1, 0);
        for (int i = 0; i < 27; ++i)
            pixmap.Base()[i] = uint8_t(i);
        answers = { host::kSuccess, host::kSuccess };
        calls = 0;
        // The rectangle reaches beyond the 3 x 3 pixmap and is cut to its lower right 2 x 2
        // pixels. In the first plane these are 4, 5, 7 and 8. The second plane starts 9 bytes
        // later, which gives 13, 14, 16 and 17, and the third isn't requested.
        plugin.SetOutData(pixmap, { 2, 2, 9, 9 }, 2);
        EXPECT_EQ(written, (std::vector<uint8_t>{ 4, 5, 7, 8, 13, 14, 16, 17 }));
        EXPECT_EQ(calls, 2);
        EXPECT_TRUE(plugin.OutRect().IsEmpty());
        // The first call fails, so there is no buffer to write to. The status -128 becomes CAbort.
        answers = { -128 };
        calls = 0;
        EXPECT_THROW(plugin.SetOutData(pixmap, 1), Teskar::CAbort);
        // Here the buffer was filled, but handing it over failed. That has to be reported as well,
        // since the pixels may not have arrived.
        answers = { host::kSuccess, -36 };
        calls = 0;
        EXPECT_THROW(plugin.SetOutData(pixmap, 1), Teskar::CSystemError);
        return true;
    });
    for (const int16_t selector : { host::kPrepare, host::kStart, host::kFinish })
        EXPECT_EQ(run.Call(selector), 0);
}

// Inspects the menu bar at the moment it is installed, for the usual host and for one with another
// signature.
TEST(CTamrishFilter, CopiesTheMenusOfItsHost)
{
    static std::vector<std::string> titles;
    static std::string about;
    Teskar::AppHooks().installMenuBar = [](Teskar::CMainMenuBar& bar) {
        auto& menus = dynamic_cast<Teskar::CMenuBar&>(bar);
        titles.clear();
        // Starts at 1, so the first menu isn't part of the comparison.
        for (uint32_t i = 1; i < menus.MenuCount(); ++i)
            titles.emplace_back(menus.GetMenu(i)->GetText().View());
        about = menus.LocateItem(Teskar::kCmnd_About)->GetText().View();
        // The two hosts differ in a pair of features: a bar that ends with Help has no Preferences
        // command, and the other way round.
        EXPECT_EQ(!menus.LocateItem(Teskar::kCmnd_Preferences), titles.back() == "Help");
        EXPECT_EQ(menus.LocateItem(Teskar::kCmnd_Redo)->GetCommand(), Teskar::CKeyCommand("shift+cmd+z"));
    };
    Teskar::AppHooks().removeMenuBar = [](Teskar::CMainMenuBar&) {};
    const TestPlugin::Steps steps([&](PPlugin& plugin, int16_t selector) {
        if (selector == host::kStart) {
            plugin.Open();
            plugin.Close();
        }
        return true;
    });
    const std::vector<std::string> all{ "File", "Edit", "Image", "Layer", "Type", "Select", "Filter", "3D",
        "View", "Window", "Help" };
    for (const bool isPondrel : { false, true }) {
        SmallRun run;
        if (isPondrel)
            run.record.hostSignature = 'Wz4k';
        for (const int16_t selector : { host::kPrepare, host::kStart, host::kFinish })
            EXPECT_EQ(run.Call(selector), 0);
        // The flag counts as 0 or 1, so the second host is expected to have the first ten titles,
        // without Help.
        EXPECT_EQ(titles, std::vector(all.begin(), all.end() - isPondrel));
        EXPECT_EQ(about, "About Lumifuse...");
    }
}

// Records what the plugin asks the host to draw, and checks the clipping, the position on the
// screen, the fallback to an older map version and the cached background.
TEST(CTamrishFilter, LetsTheHostDrawPixmaps)
{
    // One accepted drawing call. The samples at the corner of the area are read during the call,
    // as the pixels may be gone later. The mask sample is -1 if there is no mask.
    struct Drawn {
        host::PixelMap map;
        host::VRect area;
        int32_t x, y;
        int firstSample, maskSample;
    };
    static std::vector<Drawn> drawn;
    const TestPlugin::Steps steps([](PPlugin& plugin, int16_t selector) {
        if (selector != host::kStart)
            return true;
        Teskar::CImage screen(Teskar::EImageFormat::Color, 32, 9, 9);
        Teskar::CMemoryPixmap pixmap({ 10, 20, 14, 23 }, 8, 4, 1, 0);
        for (int i = 0; i < 4 * 3 * 4; ++i)
            pixmap.Base()[i] = uint8_t(i);
        // Only draws the part of the area that exists, at the right place.
        plugin.DisplayModePixmap(pixmap, { 8, 21, 12, 99 }, screen, 100, 200, true, host::kRGBMode);
        EXPECT_EQ(drawn.size(), 1u);
        const Drawn first = drawn[0];
        // The requested area is cut to the pixmap, which spans 10 to 14 across and 20 to 23 down.
        EXPECT_EQ(Teskar::CRectL(first.area.left, first.area.top, first.area.right, first.area.bottom),
            Teskar::CRectL(10, 21, 12, 23));
        // The area's left edge moved from 8 to 10, so the target moves from 100 to 102. The top
        // edge wasn't cut and stays at 200.
        EXPECT_EQ(Teskar::CPointL(first.x, first.y), Teskar::CPointL(102, 200));
        // The corner lies one row below the top, and a row has 4 samples. The mask is the fourth
        // plane, after three planes of 4 * 3 = 12 samples each, so its sample is 3 * 12 + 4 = 40.
        EXPECT_EQ(first.firstSample, 4);
        EXPECT_EQ(first.maskSample, 3 * 12 + 4);
        // This area doesn't touch the pixmap, so the host isn't called.
        plugin.DisplayModePixmap(pixmap, { 0, 0, 9, 9 }, screen, 0, 0, false, host::kRGBMode);
        EXPECT_EQ(drawn.size(), 1u);

        // If the host doesn't support a newer version of the map, it always gets version 1 from then on.
        host::PixelMap later = first.map;
        later.version = 2;
        later.masks = nullptr;
        for (int i = 0; i < 2; ++i)
            plugin.DisplayPixels(later, first.area, screen, 0, 0);
        // The refused attempt with version 2 isn't recorded, so each of the two calls adds one
        // entry to the first.
        EXPECT_EQ(drawn.size(), 3u);
        EXPECT_EQ(drawn[2].map.version, 1);

        // The host's background for transparent pixels, which is only drawn once
        Teskar::CVirtualPixmap& checkers = plugin.GetGrayCheckers(100);
        EXPECT_EQ(checkers.GetWidth(), 100);
        EXPECT_EQ(drawn.size(), 4u);
        // The mask is 0 everywhere that is looked at, so the host's own background shows through.
        EXPECT_EQ(drawn[3].maskSample, 0);
        // The size counts for the first call. Later calls return the same pixmap, whatever they
        // ask for.
        EXPECT_EQ(&plugin.GetGrayCheckers(7), &checkers);
        return true;
    });
    // The vertical position comes before the horizontal one in this function.
    SmallRun run;
    run.record.displayPixels = [](const host::PixelMap* map, const host::VRect* area, int32_t y, int32_t x,
                                   void* context) {
        if (map->version > 1)
            return host::Status(host::kBadParameter);
        EXPECT_TRUE(context);
        // The distance of the area's corner from the corner of the map in bytes. It is the same
        // for colors and mask, because both use the map's strides.
        const int64_t offset = int64_t(area->top - map->bounds.top) * map->rowBytes
            + (area->left - map->bounds.left) * map->columnBytes;
        const auto sample = [=](const void* plane) { return static_cast<const uint8_t*>(plane)[offset]; };
        drawn.push_back({ *map, *area, x, y, sample(map->base), map->masks ? sample(map->masks->data) : -1 });
        return host::Status(host::kSuccess);
    };
    for (const int16_t selector : { host::kPrepare, host::kStart, host::kFinish })
        EXPECT_EQ(run.Call(selector), 0);
}
