#pragma once

#include "foundation/files/CVolEntry.h"

#include <vector>

namespace Teskar {

class CFile;
class CVolume;

/// The system's standard folders.
enum class EDirectory {
    Root = 0,
    System = 1,
    TemporaryItems = 2,
    UserTemporaryItems = 3,
    /// Its contents may be deleted on restart. Only accessible to the user.
    ChewableItems = 4,
    Desktop = 5,
    Documents = 6,
    Preferences = 7,
    ControlPanels = 8,
    Extensions = 9,
    Fonts = 10,
    AppleMenuItems = 11,
    StartupItems = 12,
    ShutdownItems = 13,
    PrintMonitorDocuments = 14,
    Trash = 15,
    SystemPreferences = 16,
    SystemControlPanels = 17,
    SystemDesktop = 18,
    SystemTrash = 19,
    UserApplicationSupport = 20,
    LocalApplicationSupport = 21,
    Caches = 22,
    Applications = 23,
};

enum class EMissing { Fails, IsCreated };

/// A folder.
class CDirectory : public CVolEntry {
public:
    CDirectory() = default;
    explicit CDirectory(const platform::FSRef& ref)
        : CVolEntry(ref)
    {
    }
    explicit CDirectory(const CString& path);
    explicit CDirectory(const CVolume& volume);
    /// The folder that contains a file.
    explicit CDirectory(const CFile& file);
    /// The folder `levels` above an entry, but no higher than the volume's root.
    CDirectory(const CVolEntry& entry, uint32_t levels);
    CDirectory(const CDirectory& parent, const CEntryName& name, EMissing missing);
    explicit CDirectory(EDirectory kind);
    CDirectory(const CVolume& volume, EDirectory kind);

    bool IsValid() const override;
    bool IsFile() const override { return false; }
    bool IsDirectory() const override { return true; }
    bool IsRoot() const;

    /// In file system order. Empty if this isn't a folder.
    std::vector<CVolEntry> GetChildren() const;

    void Delete() override;
};

bool EntryExists(const CDirectory& directory, const CEntryName& name);

} // namespace Teskar
