/*
 * Sets up a complete call of the filter on generated photographs. The constructor fills in the
 * samples, connects channels and ports to them, and puts the source list, suites and document into
 * the record; Call then passes that record to the filter's entry point. PutTask and Result write
 * and read the same descriptor, so tasks go in before a call and results are read after it.
 */
#include "tests/TestRun.h"

#include "editor/HostMemory.h"
#include "host/CTamrishFilter.h"

#include <filesystem>

TestRun::TestRun(int count, int width, int height, int depth, const Samples& samples)
    : fSuites(std::filesystem::temp_directory_path())
{
    setenv("QT_QPA_PLATFORM", "offscreen", true);
    for (int i = 0; i < count; ++i) {
        const std::string name = std::to_string(i) + ".png";
        // The first value halves with each further source: 1, 0.5, 0.25.
        fSources.push_back({ name, "Camera", { 1.0 / (1 << i), 0, 100 }, { name.begin(), name.end() } });
        editor::Photograph& photograph
            = fPhotographs.emplace_back(editor::MakePhotograph(width, height, depth));
        for (int plane = 0; plane < 3; ++plane) {
            for (int y = 0; y < height; ++y) {
                for (int x = 0; x < width; ++x) {
                    const uint16_t sample = samples(i, plane, x, y);
                    std::byte* const row = photograph.Row(plane, y);
                    if (depth == 16)
                        reinterpret_cast<uint16_t*>(row)[x] = sample;
                    else
                        row[x] = std::byte(sample);
                }
            }
        }
    }
    fChannels.resize(size_t(count));
    fPorts.resize(size_t(count));
    // Pointers to the photographs and channels are taken only now that their containers have their
    // full size; growing a vector afterwards could leave them dangling.
    for (size_t i = 0; i < fChannels.size(); ++i) {
        for (size_t plane = 0; plane < 3; ++plane) {
            fChannels[i][plane] = { &fPhotographs[i], int(plane) };
            fPorts[i][plane] = &fChannels[i][plane];
        }
    }
    fDocument = std::make_unique<editor::HostDocument>(fPhotographs, fSources, fPorts);
    parameters.playMode = host::kPlaySilent;
    PutTask('LxPs', { editor::SourceList(fSources, width, height, depth) });
    fSuites.FillIn(record);
    fDocument->FillIn(record);
    record.descriptorParameters = &parameters;
    record.maxSpace = 1u << 30;
}

void TestRun::PutTask(uint32_t key, editor::Value value)
{
    // Starting from the current contents keeps the keys that were put in earlier.
    host::Descriptor task = Result();
    task.Put(key, std::move(value));
    parameters.descriptor = editor::NewHandle(editor::Flatten(task));
}

host::Descriptor TestRun::Result() const
{
    const std::span<const char> bytes = editor::HandleBytes(parameters.descriptor);
    host::Descriptor result;
    editor::Unflatten({ bytes.data(), bytes.size() }, result);
    return result;
}

int16_t TestRun::Call(int16_t selector)
{
    // A result of -1 means that the entry point hasn't set one, unless it returns that value
    // itself.
    int16_t result = -1;
    Teskar::CTamrishFilter::Entry(selector, &record, nullptr, &result);
    return result;
}
