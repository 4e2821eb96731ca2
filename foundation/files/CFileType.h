#pragma once

#include "foundation/text/CString.h"

#include <cstdint>
#include <vector>

namespace Teskar {

/// A document type, identified by file types, creators and extensions. All of them are four-character codes;
/// extensions are padded with blanks.
class CFileType {
public:
    static constexpr uint32_t kAnyType = '****';

    CFileType() = default;
    /// Codes of 0 are ignored.
    CFileType(const CString& description, uint32_t type, uint32_t creator, uint32_t extension);
    CFileType(uint32_t type, uint32_t creator, uint32_t extension)
        : CFileType({}, type, creator, extension)
    {
    }

    const CString& Description() const { return fDescription; }
    void SetDescription(const CString& description) { fDescription = description; }

    const std::vector<uint32_t>& Types() const { return fTypes; }
    const std::vector<uint32_t>& Extensions() const { return fExtensions; }
    void AddType(uint32_t type) { fTypes.push_back(type); }
    void AddCreator(uint32_t creator) { fCreators.push_back(creator); }
    void AddExtension(uint32_t extension) { fExtensions.push_back(extension); }
    void RemoveTypes() { fTypes.clear(); }
    void RemoveCreators() { fCreators.clear(); }
    void RemoveExtensions() { fExtensions.clear(); }

    // The first code, or the one that means any
    uint32_t GetPrimaryType() const;
    uint32_t GetPrimaryCreator() const;
    uint32_t GetPrimaryExtension() const;

    /// Ignores case.
    bool MatchesExtension(uint32_t extension) const;
    /// A type without creators matches any.
    bool MatchesCreator(uint32_t creator) const;
    bool MatchesType(uint32_t type) const;
    /// Matches by extension, otherwise by type and creator.
    bool Matches(uint32_t type, uint32_t creator, uint32_t extension) const;

    static bool EqualExtensions(uint32_t one, uint32_t other);
    static uint32_t StringToExt(const CString& text, bool toUppercase);
    static CString ExtToString(uint32_t extension);

private:
    CString fDescription;
    std::vector<uint32_t> fTypes;
    std::vector<uint32_t> fCreators;
    std::vector<uint32_t> fExtensions;
};

} // namespace Teskar
