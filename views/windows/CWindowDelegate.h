/*
 * Receives the callbacks of one native window for a CWindow until `Detach`, after which closing
 * and zooming are allowed and proposed sizes and default frames are returned unchanged.
 */
#pragma once

#include "platform/desktop/NSWindow.h"

namespace Teskar {

class CWindow;

/// Notifies a window of what happens to its native window. After `Detach` it doesn't notify anyone.
class CWindowDelegate : public platform::NSWindowDelegate {
public:
    explicit CWindowDelegate(CWindow& window)
        : fWindow(&window)
    {
    }
    ~CWindowDelegate() override = default;

    CWindow* Window() const { return fWindow; }
    void Detach() { fWindow = nullptr; }

    bool windowShouldClose() override;
    void windowWantsCancel() override;
    void windowWillClose() override;
    void windowDidMiniaturize() override;
    void windowDidDeminiaturize() override;
    void windowWillMove() override;
    void windowDidMove() override;
    platform::NSSize windowWillResize(const platform::NSSize& frameSize) override;
    void windowDidResize() override;
    void windowDidBecomeKey() override;
    void windowDidResignKey() override;
    void windowDidResignMain() override;
    platform::NSRect windowWillUseStandardFrame(const platform::NSRect& defaultFrame) override;
    bool windowShouldZoom(const platform::NSRect& newFrame) override;

private:
    // Defined in the source file, so it can be used only there.
    template <typename Function> void Notify(Function&& function);

    // Not owned. It is null after `Detach`, which may happen in the middle of a callback.
    CWindow* fWindow;
};

} // namespace Teskar
