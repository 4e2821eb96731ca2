#include "merge/PPreferences.h"

#include "app/CProcess.h"
#include "foundation/CContainer.h"

namespace Project {

using Teskar::CMemoryContainer;
using Teskar::CString;

namespace {

constexpr uint64_t kGranularity = 4096;

constexpr uint32_t kSignature = 'Tskr';
constexpr uint32_t kReversedSignature = 'rksT';
constexpr uint32_t kFamily = 'LBlr';
constexpr uint32_t kVersion = 1;
constexpr uint64_t kHeadBytes = 20;

constexpr uint32_t kFlagsRecord = 'DFlg';
constexpr uint32_t kWindowStateRecord = 'DLoc';
constexpr uint32_t kSettingsRecord = 'BSet';
constexpr uint32_t kSettingsVersion = 4;

struct PrefsStrings {
    CString registryPath = CString("$$$/private/LumifuseUI/Prefs/RegPath=Software^LVarnel^LLumifuseUI^LRX2");
    CString registryName = CString("$$$/LumifuseUI/Prefs/RegName=Preferences");
    CString fileName = CString("$$$/LumifuseUI/Prefs/FileName=Varnel Lumifuse UI RX Prefs");

    PrefsStrings()
    {
        registryPath.ConvertZString();
        registryName.ConvertZString();
        fileName.ConvertZString();
    }
};

/// The header of the file and of each record. The third word is unused.
void PutHead(CMemoryContainer& data, uint32_t first, uint32_t second, uint32_t version, uint64_t length)
{
    data << first << second << int32_t(0) << version << uint32_t(length);
}

template <typename PutPayload>
void PutRecord(CMemoryContainer& data, uint32_t type, uint32_t version, PutPayload putPayload)
{
    CMemoryContainer payload(kGranularity);
    putPayload(payload);
    PutHead(data, kFamily, type, version, payload.GetLength());
    data.PutBuffer(payload);
}

/// Returns false if it isn't a preferences file.
bool GetHeader(CMemoryContainer& data)
{
    if (data.GetLength() <= kHeadBytes)
        return false;
    const uint32_t signature = data.Get_unum32();
    if (signature == kReversedSignature)
        data.ReverseSwapping();
    else if (signature != kSignature)
        return false;
    const uint32_t family = data.Get_unum32();
    data.Skip(sizeof(int32_t));
    const uint32_t version = data.Get_unum32();
    const uint32_t length = data.Get_unum32();
    return family == kFamily && version == kVersion && length > sizeof(uint32_t);
}

} // namespace

void PPreferences::SetDefaults()
{
    fFlags = kDefaultFlags;
    fWindowState.SetDefault(0, {}, Teskar::kUpperMiddle);
}

void PPreferences::Load()
{
    const PrefsStrings strings;
    CMemoryContainer data(kGranularity);
    if (Teskar::CProcess::Get()->LoadPrefsData(
            strings.registryPath, strings.registryName, strings.fileName, data, true))
        GetStream(data);
}

void PPreferences::Save() const
{
    const PrefsStrings strings;
    CMemoryContainer data(kGranularity);
    PutStream(data);
    Teskar::CProcess::Get()->SavePrefsData(
        strings.registryPath, strings.registryName, strings.fileName, data, true);
}

void PPreferences::GetStream(CMemoryContainer& data)
{
    data.SetReadPosition(0);
    if (!GetHeader(data))
        return;
    uint64_t next = kHeadBytes;
    while (const uint32_t family = data.Get_unum32()) {
        const uint32_t type = data.Get_unum32();
        data.Skip(sizeof(int32_t));
        const uint32_t version = data.Get_unum32();
        next += kHeadBytes + data.Get_unum32();
        if (family == kFamily && type == kFlagsRecord && version == 0)
            fFlags = data.Get_CFlags32();
        else if (family == kFamily && type == kWindowStateRecord && version == 0)
            fWindowState.GetStream(data);
        data.SetReadPosition(next);
    }
}

void PPreferences::PutStream(CMemoryContainer& data) const
{
    data.SetLength(0);
    data.SetWritePosition(kHeadBytes);
    PutRecord(data, kFlagsRecord, 0, [&](auto& payload) { payload << fFlags; });
    PutRecord(data, kWindowStateRecord, 0, [&](auto& payload) { fWindowState.PutStream(payload); });
    // There are no values in the settings yet.
    PutRecord(data, kSettingsRecord, kSettingsVersion, [](auto&) {});
    data << uint32_t(0);
    data.SetWritePosition(0);
    PutHead(data, kSignature, kFamily, kVersion, data.GetLength() - kHeadBytes);
}

} // namespace Project
