/*
 * Opens the main dialog on screens of two sizes and checks on each tab page that no controls
 * overlap and that texts and buttons are wide enough. The visible pane tree is first flattened
 * into its innermost parts, whose places are then compared in window coordinates. Finally the
 * dialog shrinks, and the preview must absorb the whole difference.
 */
#include "tests/plugin/DialogRun.h"

#include "controls/CStaticText.h"
#include "controls/buttons/CSystemButton.h"
#include "controls/sliders/CEditSlider.h"
#include "controls/tabs/CTabbedFrame.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

using Project::PDialog;
using Teskar::CPane;
using Teskar::CPointL;
using Teskar::CRectL;

namespace {

/// Collects the visible panes without visible children. An edit slider counts as a single pane, because its
/// label is inside it.
void CollectParts(const Teskar::CView& view, std::vector<const CPane*>& parts)
{
    for (const CPane* pane : view.Children()) {
        if (!pane->IsVisible())
            continue;
        // If the list hasn't grown after the descent, the pane has no visible parts and is added
        // itself. An edit slider skips the descent and so always ends up here.
        const size_t count = parts.size();
        if (!dynamic_cast<const Teskar::CEditSlider*>(pane))
            CollectParts(*pane, parts);
        if (parts.size() == count)
            parts.push_back(pane);
    }
}

/// The position in the window, without the space that native controls reserve around them
CRectL PlaceOf(const CPane& pane)
{
    const CRectL view = pane.GetEnclosureView();
    CPointL place = view.TopLeft();
    // The view is in the parent's coordinates. Only its corner is converted; the size is kept. The
    // pane must have a parent, which holds for all collected parts.
    pane.GetParent()->LocalToPort(place);
    return { place.x, place.y, place.x + view.Width(), place.y + view.Height() };
}

std::string NameOf(const CPane& pane)
{
    const CRectL place = PlaceOf(pane);
    return "the pane at " + std::to_string(place.left) + ", " + std::to_string(place.top);
}

/// Allows a vertical overlap of one pixel, because the zoom strip shares a line with the preview above it.
bool Covers(const CPane& pane, const CPane& other)
{
    const CRectL a = PlaceOf(pane), b = PlaceOf(other);
    // Parts that merely touch don't overlap: a right edge at 100 and a left edge at 100 give 0.
    // Vertically, a bottom at 100 and a top at 99 give 1, which is still allowed.
    return std::min(a.right, b.right) - std::max(a.left, b.left) > 0
        && std::min(a.bottom, b.bottom) - std::max(a.top, b.top) > 1;
}

void ExpectEverythingFits(const Teskar::CView& view)
{
    std::vector<const CPane*> parts;
    CollectParts(view, parts);
    // Without this, an empty list would pass all checks below.
    EXPECT_GT(parts.size(), 20u);
    for (auto part = parts.begin(); part != parts.end(); ++part) {
        if (dynamic_cast<const Teskar::CStaticText*>(*part)
            || dynamic_cast<const Teskar::CSystemButton*>(*part)) {
            EXPECT_LE((*part)->GetMinSize().x, (*part)->GetView().Width()) << NameOf(**part);
        }
        // Compares only with earlier parts, so each pair is checked once and no part with itself.
        for (auto other = parts.begin(); other != part; ++other)
            EXPECT_FALSE(Covers(**part, **other)) << NameOf(**part) << " covers " << NameOf(**other);
    }
}

} // namespace

class MainDialogLayout : public testing::TestWithParam<platform::NSSize> { };

TEST_P(MainDialogLayout, FitsAllControlsAndGivesTheRestToThePreview)
{
    DialogRun run({ .screen = GetParam() });
    run.Run([&](PDialog& dialog) {
        auto& pages = *dialog.FindChild<Teskar::CTabbedFrame>(
            Teskar::CObjID("Project/LX/Dialog/Toning/LocalAdapt/Switch"));
        // Pages count from 1. Each must be shown before it is checked, because hidden panes aren't
        // collected.
        for (uint32_t page = 1; page <= pages.GetCaseCount(); ++page) {
            pages.SetCaseIndex(page);
            ExpectEverythingFits(dialog);
        }

        const CPane& preview = *dialog.GetPreviewPane();
        const CPointL former = preview.GetView().Size();
        // Moves only the right and bottom edges, by 40 and 20 pixels inwards.
        dialog.PositionDelta({ 0, 0, -40, -20 });
        EXPECT_EQ(preview.GetView().Size(), former - CPointL(40, 20));
        ExpectEverythingFits(dialog);
    });
}

INSTANTIATE_TEST_SUITE_P(Sizes, MainDialogLayout,
    testing::Values(platform::NSSize{ 1920, 1080 }, platform::NSSize{ 1280, 800 }), ScreenName);
