#pragma once

#include "TestControls.h"
#include "views/panes/CSizeBox.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <typeinfo>

/// Tests that every control has to pass.
namespace Teskar::test {

/// All panes without children
inline std::vector<CPane*> Leaves(const CView& view)
{
    std::vector<CPane*> leaves;
    for (CPane* child : view.Children()) {
        const std::vector<CPane*> below = Leaves(*child);
        if (below.empty())
            leaves.push_back(child);
        leaves.insert(leaves.end(), below.begin(), below.end());
    }
    return leaves;
}

/// Expects each visible pane to paint something that differs from the window's background, which is visible
/// in its top left corner. Size boxes don't paint anything.
inline void ExpectAllToShow(const CWindow& window)
{
    const std::vector<uint32_t> pixels = Pixels(window);
    const int32_t width = window.GetView().Width();
    for (const CPane* pane : Leaves(window)) {
        CRectL area = pane->GetView();
        pane->LocalToPort(area);
        bool shows = !pane->IsVisible() || dynamic_cast<const CSizeBox*>(pane);
        for (int32_t y = area.top; y < area.bottom && !shows; ++y) {
            const auto row = pixels.begin() + size_t(y) * width;
            shows = std::any_of(
                row + area.left, row + area.right, [&](uint32_t pixel) { return pixel != pixels.front(); });
        }
        EXPECT_TRUE(shows) << typeid(*pane).name();
    }
}

/// Clicks each control of a scene, with a message handler that closes the window or throws. Returns the
/// number of messages.
template <typename Scene> size_t ClickAllAndClose()
{
    ControlsProcess process;
    size_t heard = 0;
    for (size_t i = 0, count = 1; i < count; ++i) {
        for (const bool throws : { false, true }) {
            Scene scene(process);
            RecordingWindow& window = scene.window;
            const std::vector<CPane*> leaves = Leaves(window);
            count = leaves.size();
            SCOPED_TRACE(typeid(*leaves[i]).name());
            window.react = [&] {
                if (throws)
                    throw CError("", "refused", false, true);
                window.Close();
            };
            platform::test::QueueAnswer({ .choice = 1, .paths = {} });
            Click(*leaves[i], 0.2);
            if (window.IsOpen()) {
                platform::test::Type(u"5");
                for (const uint16_t key : { kCode_Up, kCode_Return, kCode_Tab })
                    platform::test::PressKey(key);
                Serve();
            }
            while (platform::test::TakeAnswer()) { }
            heard += window.Take().size();
            window.react = nullptr;
        }
    }
    return heard;
}

} // namespace Teskar::test
