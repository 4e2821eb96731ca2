/*
 * Checks that a document made of two photographs appears to the plug-in as a linked list of
 * layers, each with a linked list of three channels, in the order of the sources.
 */
#include "editor/HostDocument.h"

#include <gtest/gtest.h>

using namespace editor;

TEST(HostDocument, ShowsPhotographsAsLayersInTheirOrder)
{
    std::vector<Photograph> photographs(2);
    for (Photograph& photograph : photographs) {
        // Too large for a signed 16-bit number, so the size has to arrive through the wider
        // fields.
        photograph.width = 70000;
        photograph.height = 3;
        photograph.depth = 16;
    }
    const Source sources[] = { { "a.jpg", {}, {}, u"a.jpg" }, { "b.jpg", {}, {}, u"b.jpg" } };
    char places[6];
    // The ports are mere addresses within places. They are compared but not dereferenced.
    const auto port = [&](int i) { return reinterpret_cast<host::ChannelPort*>(&places[i]); };
    const HostDocument::Ports ports[] = { { port(0), port(1), port(2) }, { port(3), port(4), port(5) } };
    HostDocument document(photographs, sources, ports);
    host::FilterRecord record{};
    document.FillIn(record);

    EXPECT_EQ(record.imageMode, host::kRGB16Mode);
    EXPECT_EQ(record.bigDocument->imageSize.h, 70000);
    int seen = 0;
    for (const auto* layer = record.documentInfo->layers; layer; layer = layer->next) {
        // Three channels belong to each layer, so channels 3 to 5 are in layer 1.
        EXPECT_EQ(layer->unicodeName, sources[seen / 3].name);
        for (const auto* channel = layer->composite; channel; channel = channel->next) {
            EXPECT_EQ(channel->port, port(seen++));
            EXPECT_EQ(channel->bounds.right, 70000);
        }
    }
    EXPECT_EQ(seen, 6);
}
