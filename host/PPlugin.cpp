/*
 * Reads the source list from the host's action descriptor into fPieces, which the accessors then
 * index, and divides the memory on offer. DoPrepare rebuilds the list on each call, so pointers
 * from GetPiece don't outlive it. Suites are acquired in DoPrepare and again in DoStart, and
 * released in DoFinish.
 */
#include "host/PPlugin.h"

#include "foundation/Numbers.h"
#include "host/CTamrishError.h"
#include "host/QVActionDescriptor.h"
#include "host/Suites.h"

namespace Project {

using Teskar::CString;

namespace {

constexpr double kBufferShare = 0.8;

} // namespace

PPlugin::PPlugin()
    : CTamrishFilter(0, 0)
{
}

PPlugin::~PPlugin()
{
    ForgetSuites();
}

QVPiece* PPlugin::GetPiece(uint32_t index) const
{
    return index < fPieces.size() ? &fPieces[index] : nullptr;
}

Teskar::CPointL PPlugin::GetPieceSize(uint32_t index) const
{
    const QVPiece* piece = GetPiece(index);
    return piece ? Teskar::CPointL(piece->fWidth, piece->fHeight) : Teskar::CPointL();
}

bool PPlugin::DoParameters()
{
    SetBigDocuments(true);
    return true;
}

bool PPlugin::DoPrepare()
{
    AcquireSuites(GetYHBasic());
    SetBigDocuments(true);
    const host::DescriptorParameters* parameters = GetDescriptorParameters();
    Teskar::ThrowIfMissing(parameters);
    const std::string sources = QVActionDescriptor(parameters->descriptor).GetText(host::kSourcesKey);
    fPieces.clear();
    // A trailing newline adds no piece: "a\nb\n" starts pieces at 0 and 2, then stops at 4.
    // ReadFromString gets the rest of the list, not only its own line.
    for (size_t start = 0; start < sources.size() && sources[start] != 0;) {
        fPieces.emplace_back().ReadFromString(sources.c_str() + start);
        const size_t end = sources.find('\n', start);
        start = end == std::string::npos ? sources.size() : end + 1;
    }
    return true;
}

bool PPlugin::DoStart()
{
    AcquireSuites(GetYHBasic());
    return true;
}

void PPlugin::DoFinish()
{
    ReleaseSuites();
}

bool PPlugin::ConfigureMemory(uint32_t total, uint32_t& buffer, uint32_t& plugin)
{
    // A total of 1000 gives 800 and 200. Subtracting keeps the sum exactly equal to the total.
    buffer = uint32_t(Teskar::RoundF(total * kBufferShare));
    plugin = total - buffer;
    return true;
}

void PPlugin::GetProcessName(CString& name)
{
    name = "$$$/Project/Lumifuse/Process/Name=Lumifuse";
}

} // namespace Project
