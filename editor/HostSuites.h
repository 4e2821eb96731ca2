#pragma once

#include "host/HostProtocol.h"

#include <cstdint>
#include <string>

namespace editor {

/// Everything that the editor provides to the plug-in during a run, except the document. The tables contain
/// plain functions, so there can only be one run at a time. The destructor frees whatever the plug-in has
/// left behind.
class HostSuites {
public:
    /// The plug-in stores its files in `temporaryFolder`.
    explicit HostSuites(const std::string& temporaryFolder);
    HostSuites(const HostSuites&) = delete;
    HostSuites& operator=(const HostSuites&) = delete;
    ~HostSuites();

    void FillIn(host::FilterRecord& record) const;
};

/// The number that represents a text in descriptors.
uint32_t TypeOfText(const std::string& text);
/// The text that such a number represents, or the letters of a four-character code.
std::string TextOfType(uint32_t type);

} // namespace editor
