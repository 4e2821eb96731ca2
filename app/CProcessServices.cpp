#include "app/CProcess.h"

#include "app/CTaskStack.h"
#include "foundation/text/Language.h"
#include "pixels/CPixBufPool.h"

#include <algorithm>
#include <iterator>

namespace Teskar {

namespace {

constexpr int32_t kPoolRowAlign = 4;
constexpr uint32_t kPoolGranularity = 4096;

constexpr const char* kWindowClasses[]
    = { "ModalClass", "FloatingClass", "PopupClass", "LayeredClass", "MDIFrameClass", "MDIChildClass" };

} // namespace

void CProcess::GetProcessName(CString& name)
{
    name.Clear();
}

CString CProcess::MakeWindowClassName(const char* prefix, EWindowClass windowClass)
{
    const uint32_t index = uint32_t(windowClass) - uint32_t(EWindowClass::Modal);
    return CString(prefix, index < std::size(kWindowClasses) ? kWindowClasses[index] : "WindowClass");
}

CString CProcess::StandardClassName(EWindowClass windowClass)
{
    return MakeWindowClassName("Teskar_", windowClass);
}

uint32_t CProcess::StandardSignature(EWindowSignature signature)
{
    return PickWindowSignature({ 'Tmvw', 'Tctl', 'Tpop', 'Tcbx', 'Twin' }, signature);
}

uint32_t CProcess::PickWindowSignature(const uint32_t (&signatures)[5], EWindowSignature signature)
{
    const uint32_t index = uint32_t(signature) - uint32_t(EWindowSignature::View);
    return signatures[std::min<size_t>(index, std::size(signatures) - 1)];
}

bool CProcess::IsSelfLocalized()
{
    if (!fIsSelfLocalized)
        fIsSelfLocalized = SelfLocalize();
    return *fIsSelfLocalized;
}

CString CProcess::GetLanguageCode() const
{
    return GetDefaultLanguageCode();
}

CMainMenuBar* CProcess::GetMainMenuBar()
{
    if (!fMainMenuBar)
        fMainMenuBar = MakeMainMenuBar();
    return fMainMenuBar.get();
}

void CProcess::UpdateMainMenuBar(EMenuUpdate update)
{
    if (fMainMenuBar)
        fMainMenuBar->Update(update);
}

CTaskStack* CProcess::GetTaskStack()
{
    if (!fTaskStack)
        fTaskStack = MakeTaskStack();
    return fTaskStack.get();
}

CPixBufPool* CProcess::GetPixBufPool()
{
    if (!fPixBufPool)
        fPixBufPool = MakePixBufPool();
    return fPixBufPool.get();
}

std::unique_ptr<CMainMenuBar> CProcess::MakeMainMenuBar()
{
    return nullptr;
}

std::unique_ptr<CTaskStack> CProcess::MakeTaskStack()
{
    return nullptr;
}

std::unique_ptr<CPixBufPool> CProcess::MakePixBufPool()
{
    return std::make_unique<CPixBufPool>(kPoolRowAlign, kPoolGranularity);
}

} // namespace Teskar
