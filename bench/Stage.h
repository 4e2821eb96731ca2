/*
 * Sets up a pool, a process and a window, then builds and opens that window.
 */
#pragma once

#include "app/CProcess.h"
#include "platform/NSObject.h"
#include "views/windows/CWindow.h"

/// An open window for benchmarks that need one
struct Stage {
    explicit Stage(const Teskar::CPointL& size)
        : window(&process, Teskar::kWin_Document, Teskar::kWin_CanMove,
            Teskar::CWindowState(Teskar::kWinState_Normal, { 50, 50, 50 + size.x, 50 + size.y }), "stage",
            false)
    {
        window.BuildWindow();
        window.Open();
    }

    // The order matters: the window takes a pointer to the process, so it must be destroyed first.
    platform::NSAutoreleasePool pool;
    Teskar::CProcess process{ false };
    Teskar::CWindow window;
};
