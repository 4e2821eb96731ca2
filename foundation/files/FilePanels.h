#pragma once

#include "foundation/files/CDirectory.h"
#include "foundation/files/CFileType.h"

#include <functional>
#include <vector>

namespace platform {
struct NSFilePanel;
struct NSSavePanel;
} // namespace platform

namespace Teskar {

class CFile;

/// What the panels for opening and saving have in common. Texts may be keys of localised texts.
class CNavigator {
public:
    /// Whether a file panel is open, be it somebody else's.
    static bool IsOpen();

    void AddType(const CFileType& type) { fTypes.push_back(type); }
    void ClearTypes() { fTypes.clear(); }
    void SetTitle(const CString& title) { fTitle = title; }
    void SetActionLabel(const CString& label) { fActionLabel = label; }
    void SetMessageString(const CString& message) { fMessage = message; }
    void SetDefaultDirectory(const CDirectory& directory) { fDirectory = directory; }

protected:
    CNavigator() = default;
    ~CNavigator() = default;

    void FillIn(platform::NSFilePanel& panel) const;

    std::vector<CFileType> fTypes;

private:
    CString fTitle;
    CString fActionLabel;
    CString fMessage;
    CDirectory fDirectory;
};

class COpenFile : public CNavigator {
public:
    /// Programs can be chosen too.
    void SetSupportPackages(bool support) { fSupportsPackages = support; }

    /// False when the user cancels; the file stays as it was then.
    bool SelectFile(CFile& file) const;

private:
    bool fSupportsPackages = false;
};

class CSaveFile : public CNavigator {
public:
    /// Proposes the name with the type's extension, and takes back the place that the user chose. The user
    /// has agreed to replace a file that exists.
    /// `customize` may change the panel before it opens; then the types that were added don't limit it.
    using Customize = std::function<void(platform::NSSavePanel& panel)>;
    bool SaveFile(const CFileType& type, CDirectory& directory, CString& name, bool& exists,
        const Customize& customize = {});
    /// For `customize`: proposes another name.
    void SetFilename(const CString& name);

private:
    platform::NSSavePanel* fPanel = nullptr;
};

/// Stands for a file panel that somebody else shows, as long as it lives.
class CExternalNavigator {
public:
    CExternalNavigator();
    CExternalNavigator(const CExternalNavigator&) = delete;
    ~CExternalNavigator();
};

} // namespace Teskar
