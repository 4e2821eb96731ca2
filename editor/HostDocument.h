#pragma once

#include "editor/Photograph.h"
#include "editor/SourceList.h"
#include "host/HostProtocol.h"

#include <array>
#include <span>
#include <vector>

namespace editor {

/// The photographs laid out as the layers of one document, in the records in which the plug-in finds
/// them. It refers to the photographs and to the sources' names.
class HostDocument {
public:
    using Ports = std::array<host::ChannelPort*, 3>;

    /// Takes the ports of each photograph's planes.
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
