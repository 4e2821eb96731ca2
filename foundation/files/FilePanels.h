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

/// The common part of the open and save panels. Texts can be keys of localised texts.
class CNavigator {
public:
    /// Whether any file panel is open, even one that doesn't belong to the framework.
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

    /// Returns false and leaves the file unchanged if the user cancels.
    bool SelectFile(CFile& file) const;

private:
    bool fSupportsPackages = false;
};

class CSaveFile : public CNavigator {
public:
    /// Suggests the name, with the type's extension, and returns the location that the user has chosen. If
    /// the file exists, the user has agreed to replace it. `customize` can change the panel before it opens;
    /// in that case, the added types don't restrict it.
    using Customize = std::function<void(platform::NSSavePanel& panel)>;
    bool SaveFile(const CFileType& type, CDirectory& directory, CString& name, bool& exists,
        const Customize& customize = {});
    /// For `customize`: suggests another name.
    void SetFilename(const CString& name);

private:
    platform::NSSavePanel* fPanel = nullptr;
};

/// Represents a file panel shown by the host, during its lifetime.
class CExternalNavigator {
public:
    CExternalNavigator();
    CExternalNavigator(const CExternalNavigator&) = delete;
    ~CExternalNavigator();
};

} // namespace Teskar
