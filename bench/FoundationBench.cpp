/*
 * Times the basic services of the framework: converting and walking through strings, hashing,
 * buffers in memory, small allocations and listing a folder. Each function prepares its data
 * before the loop and most then report items or bytes, so that results can be read as a rate. The
 * functions are registered together at the end, under a common prefix.
 */
#include "foundation/CContainer.h"
#include "foundation/CSymbolTable.h"
#include "foundation/files/CDirectory.h"
#include "foundation/files/CFile.h"
#include "foundation/MemoryFunctions.h"

#include <benchmark/benchmark.h>

#include <string>
#include <vector>

using namespace Teskar;

namespace {

void KnownTexts(benchmark::State& state)
{
    std::vector<CString> texts;
    for (int i = 0; i < 5'000; ++i) {
        const std::string number = std::to_string(i);
        texts.emplace_back(("$$$/Lumifuse/Dialogs/Bench/Text" + number + "=Text " + number).c_str());
        // Each text is converted once ahead of the loop, so the loop measures texts that have been
        // seen before. The conversion works on a copy, which keeps the original key in the list
        // for the next round.
        CString(texts.back()).ConvertZString();
    }
    for (auto _ : state) {
        for (const CString& text : texts)
            benchmark::DoNotOptimize(CString(text).ConvertZString());
    }
    state.SetItemsProcessed(state.iterations() * texts.size());
}

void Hash(benchmark::State& state)
{
    const std::string_view name = "/Lumifuse/Dialogs/Merge/ExposureCaption";
    for (auto _ : state)
        benchmark::DoNotOptimize(HashIndex(name.data(), uint32_t(name.size()), 1021));
}

CString Mixed(uint32_t count)
{
    CString text;
    text.AssignUTF8("Größe und Fläche, ");
    // Doubling reaches the length in few steps: the 18 characters become 147456 after 13 rounds
    // and are then cut to 100000. The text must not be empty at the start, or the loop would not
    // end.
    while (text.Count() < count)
        text.Append(text);
    return text.TruncateToLength(count);
}

void StepForward(benchmark::State& state)
{
    const CString text = Mixed(100'000);
    for (auto _ : state) {
        for (CStrPos pos = text.First(); pos.NotEnd();)
            benchmark::DoNotOptimize(pos.CharInc());
    }
    state.SetItemsProcessed(state.iterations() * text.Count());
}

void StepBackward(benchmark::State& state)
{
    const CString text = Mixed(100'000);
    for (auto _ : state) {
        // The end position has no character of its own, so each step moves back first and then
        // reads.
        for (CStrPos pos = text.End(); pos.NotBegin();)
            benchmark::DoNotOptimize(pos.DecChar());
    }
    state.SetItemsProcessed(state.iterations() * text.Count());
}

void ReplaceAll(benchmark::State& state)
{
    // The search text occurs once in every 18 characters, so about 58000 replacements are made,
    // each one character longer than what it replaces.
    const CString text = Mixed(1 << 20);
    const CString find = "und";
    const CString replacement = "oder";
    for (auto _ : state)
        benchmark::DoNotOptimize(text.FindAndReplaceAllString(find, replacement));
    state.SetBytesProcessed(state.iterations() * text.Bytes());
}

void PutBytes(benchmark::State& state)
{
    constexpr int kCount = 1'000'000;
    for (auto _ : state) {
        // A new container in each iteration includes its growth from empty, and its release, in
        // the time.
        CMemoryContainer container(4096);
        for (int i = 0; i < kCount; ++i)
            container.Put_unum8(uint8_t(i));
    }
    state.SetItemsProcessed(state.iterations() * kCount);
}

void GetReversed(benchmark::State& state)
{
    std::vector<uint32_t> values(1'000'000);
    CMemoryContainer container(4096);
    container.PutArray(values.data(), values.size());
    // Switched on after the writing, so the values are stored in native order and each one is
    // reversed when read.
    container.SetSwapping(true);
    for (auto _ : state) {
        container.SetReadPosition(0);
        container.GetArray(values.data(), values.size());
        benchmark::ClobberMemory();
    }
    state.SetBytesProcessed(state.iterations() * container.GetLength());
}

void Allocate(benchmark::State& state)
{
    for (auto _ : state) {
        void* memory = ObjAlloc(64);
        benchmark::DoNotOptimize(memory);
        // The size has to be passed again and must match the allocation.
        ObjFree(memory, 64);
    }
}

void ListFolder(benchmark::State& state)
{
    constexpr size_t kCount = 10'000;
    CDirectory folder(CDirectory(EDirectory::ChewableItems), "bench-entries", EMissing::IsCreated);
    for (size_t i = 0; i < kCount; ++i)
        CFile(folder, CLiteralName(std::to_string(i)), EMissing::IsCreated);
    for (auto _ : state)
        benchmark::DoNotOptimize(folder.GetChildren());
    state.SetItemsProcessed(state.iterations() * kCount);
    // The library may call this function several times to settle the number of iterations, so each
    // call removes its folder.
    folder.Delete();
}

} // namespace

BENCHMARK(KnownTexts)->Name("Foundation/KnownTexts");
BENCHMARK(Hash)->Name("Foundation/Hash");
BENCHMARK(StepForward)->Name("Foundation/StepForward");
BENCHMARK(StepBackward)->Name("Foundation/StepBackward");
BENCHMARK(ReplaceAll)->Name("Foundation/ReplaceAll");
BENCHMARK(PutBytes)->Name("Foundation/PutBytes");
BENCHMARK(GetReversed)->Name("Foundation/GetReversed");
BENCHMARK(Allocate)->Name("Foundation/Allocate");
BENCHMARK(ListFolder)->Name("Foundation/ListFolder");
