#include "app/CKeyboard.h"
#include "app/CProcess.h"
#include "app/CValueMessage.h"
#include "app/KeyTables.h"

#include <benchmark/benchmark.h>

#include <deque>

using namespace Teskar;

namespace {

struct Nothing : CProcessEvent {
    using CProcessEvent::CProcessEvent;
    void Execute() override { }
};

struct Link : CMessenger {
    explicit Link(CMessenger* supervisor) { SetSupervisor(supervisor); }
};

void IdleTurn(benchmark::State& state)
{
    CProcess process(false);
    for (auto _ : state)
        process.LoopWillWait();
}

void Queue(benchmark::State& state)
{
    constexpr int kCount = 10'000;
    CProcess process(false);
    for (auto _ : state) {
        for (int i = 0; i < kCount; ++i)
            process.PostProcessEvent(std::make_unique<Nothing>(int8_t(i * 7)));
        for (int i = 0; i < kCount; ++i)
            process.DispatchProcessEvent();
    }
    state.SetItemsProcessed(state.iterations() * kCount);
}

void Climb(benchmark::State& state)
{
    std::deque<Link> links;
    for (int i = 0; i < 13; ++i)
        links.emplace_back(links.empty() ? nullptr : &links.back());
    const CValueMessage message(&links.back(), kID_NULL, kValue_Changed);
    for (auto _ : state)
        benchmark::DoNotOptimize(links.back().Send(message));
}

void KeyNames(benchmark::State& state)
{
    std::vector<CString> names;
    for (const auto& bucket : CKeyStrTable::Get()->Buckets()) {
        for (const auto& entry : bucket)
            names.push_back(CString().AssignUTF8(entry.name));
    }
    for (auto _ : state) {
        for (const CString& name : names)
            benchmark::DoNotOptimize(CKeyboard::StringToKey(name));
    }
    state.SetItemsProcessed(state.iterations() * names.size());
}

} // namespace

BENCHMARK(IdleTurn)->Name("App/IdleTurn");
BENCHMARK(Queue)->Name("App/Queue");
BENCHMARK(Climb)->Name("App/Climb");
BENCHMARK(KeyNames)->Name("App/KeyNames");
