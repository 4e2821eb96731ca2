#pragma once

#include "editor/Photograph.h"
#include "editor/SourceList.h"
#include "host/HostProtocol.h"

#include <array>
#include <span>
#include <vector>

namespace editor {

/// Presents the photographs to the plug-in as the layers of one document. The photographs, their ports and
/// the sources must outlive it.
class HostDocument {
public:
    using Ports = std::array<host::ChannelPort*, 3>;

    /// Each photograph has one port per plane.
    HostDocument(std::span<const Photograph>, std::span<const Source>, std::span<const Ports>);
    HostDocument(const HostDocument&) = delete;
    HostDocument& operator=(const HostDocument&) = delete;

    void FillIn(host::FilterRecord&);

private:
    int fDepth;
    std::vector<std::array<host::ReadChannelDesc, 3>> fChannels;
    std::vector<host::ReadLayerDesc> fLayers;
    host::DocumentInfo fInfo{};
    host::BigDocument fBigDocument{};
};

} // namespace editor
