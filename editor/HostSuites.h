#pragma once

#include "host/HostProtocol.h"

#include <cstdint>
#include <string>

namespace editor {

/// Everything that the plug-in can ask of the editor during one run, apart from the document. The tables are
/// plain procedures, so one run exists at a time. What the plug-in leaves behind goes away with it.
class HostSuites {
public:
    /// Takes the folder where the plug-in finds room for its files.
    explicit HostSuites(const std::string& temporaryFolder);
    HostSuites(const HostSuites&) = delete;
    HostSuites& operator=(const HostSuites&) = delete;
    ~HostSuites();

    void FillIn(host::FilterRecord& record) const;
};

/// The number that stands for a text in descriptors.
uint32_t TypeOfText(const std::string& text);
/// The text behind such a number, or the letters of a four-character code.
std::string TextOfType(uint32_t type);

} // namespace editor
