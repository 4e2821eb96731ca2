/*
 * Measures counting the characters of UTF-8 text and converting between UTF-8 and UTF-16, on
 * English, German and Japanese text. The range argument picks the sentence, and each benchmark
 * fills its buffers before the timed loop. Throughput is given in bytes of UTF-8 in each case, so
 * the figures can be compared.
 */
#include "foundation/text/UTF8.h"

#include <benchmark/benchmark.h>

#include <string>
#include <vector>

using namespace Teskar;

namespace {

// One sentence, repeated to fill a mebibyte.
std::vector<uint8_t> Text(const benchmark::State& state)
{
    static const std::string kSentences[] = {
        "The merge weighs every pixel of every source. ",
        "Die Überblendung gewichtet größere Flächen stärker. ",
        "露出の異なる写真を一枚に合成します。",
    };
    const std::string& sentence = kSentences[state.range(0)];
    std::vector<uint8_t> text;
    // Stops before a sentence would be cut, so the text ends on a whole character and has at most
    // 1,048,576 bytes.
    while (text.size() + sentence.size() <= 1 << 20)
        text.insert(text.end(), sentence.begin(), sentence.end());
    return text;
}

void CountChars(benchmark::State& state)
{
    std::vector<uint8_t> text = Text(state);
    for (auto _ : state)
        benchmark::DoNotOptimize(CountUTF8Chars(text.data(), uint32_t(text.size()), true, '?'));
    state.SetBytesProcessed(state.iterations() * text.size());
}

void ToUTF16(benchmark::State& state)
{
    std::vector<uint8_t> text = Text(state);
    const uint32_t chars = CountUTF8Chars(text.data(), uint32_t(text.size()), true, '?');
    // One unit per byte is enough: even a sequence of four bytes becomes just two units.
    std::vector<char16_t> units(text.size());
    for (auto _ : state)
        benchmark::DoNotOptimize(UTF8_UTF16(text.data(), units.data(), chars));
    state.SetBytesProcessed(state.iterations() * text.size());
}

void FromUTF16(benchmark::State& state)
{
    std::vector<uint8_t> text = Text(state);
    const uint32_t chars = CountUTF8Chars(text.data(), uint32_t(text.size()), true, '?');
    std::vector<char16_t> units(text.size());
    const uint32_t length = UTF8_UTF16(text.data(), units.data(), chars);
    for (auto _ : state) {
        // A fresh copy, so each pass starts from the full length whatever the call does with its
        // argument.
        uint32_t count = length;
        benchmark::DoNotOptimize(UTF16_UTF8(units.data(), text.data(), count));
    }
    state.SetBytesProcessed(state.iterations() * text.size());
}

} // namespace

BENCHMARK(CountChars)->Name("UTF8/CountChars")->DenseRange(0, 2);
BENCHMARK(ToUTF16)->Name("UTF8/ToUTF16")->DenseRange(0, 2);
BENCHMARK(FromUTF16)->Name("UTF8/FromUTF16")->DenseRange(0, 2);
