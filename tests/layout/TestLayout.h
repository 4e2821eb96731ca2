#pragma once

#include "tests/app/TestProcess.h"

#include "foundation/Framework.h"
#include "graphics/CBrush.h"
#include "graphics/CSystemPort.h"
#include "layout/CJorvane.h"
#include "layout/CViewBuilder.h"
#include "views/CPane.h"
#include "views/CViewState.h"
#include "views/windows/CWindow.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>

/// Shared by the tests of this folder: a pane whose creation can be observed.
namespace Teskar::test {

/// Called "Probe" in layouts. It fills itself with a colour.
class Probe : public CPane {
public:
    Probe(CView& parent, CJorvane& layout)
        : CPane(parent, layout)
        , fColor(layout.Get_unum32("color", 0))
    {
        if (const auto look = onBuild)
            look(layout, *this);
    }
    ~Probe() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout)
    {
        if (const auto look = onMeasure)
            look(layout);
        CPane::Measure(context, layout);
    }

    void InitializeView() override
    {
        if (const auto act = onInitialize)
            act(*this);
    }
    void Draw(const CViewState& state) override
    {
        state.GetDrawPort()->FillRegion(state.GetDrawArea(), CBrush(CColor(fColor)));
    }

    static inline std::function<void(CJorvane&)> onMeasure;
    static inline std::function<void(CJorvane&, Probe&)> onBuild;
    static inline std::function<void(Probe&)> onInitialize;

private:
    uint32_t fColor;
};

inline const CPaneBuilder<Probe> gProbeBuilder("Probe");

/// A process with a window that isn't shown.
struct LayoutTest : testing::Test {
    LayoutTest() { TeskarInitialize(); }
    ~LayoutTest() override
    {
        Probe::onMeasure = nullptr;
        Probe::onBuild = nullptr;
        Probe::onInitialize = nullptr;
    }

    /// Calls `look` with the layout of a view with these parameters, while the view is being measured.
    void Look(const std::string& parameters, std::function<void(CJorvane&)> look)
    {
        bool looked = false;
        Probe::onMeasure = [&](CJorvane& layout) {
            looked = true;
            look(layout);
        };
        MeasureKivPane(("Probe(" + parameters + ");").c_str(), window, nullptr);
        EXPECT_TRUE(looked) << parameters;
        Probe::onMeasure = nullptr;
    }

    TestProcess process;
    CWindow window{ &process, kWin_Dialog, kWin_CanMove, CWindowState(), kID_NULL, false };
};

} // namespace Teskar::test
