#pragma once

#include "platform/desktop/NSView.h"

#include <functional>
#include <string>

namespace platform {

class NSFont;

enum class NSControlSize { Regular = 0, Small = 1 };

/// A view that runs an action when the user changes it. Setters never run it. Texts are UTF-8 and displayed
/// literally.
class NSControl : public NSView {
public:
    explicit NSControl(const NSRect& frame = {});
    ~NSControl() override;

    bool isFlipped() const override { return true; }

    bool isEnabled() const { return fIsEnabled; }
    virtual void setEnabled(bool enabled);
    /// Null if none has been set.
    NSFont* font() const { return fFont; }
    virtual void setFont(NSFont* font);
    virtual void setControlSize(NSControlSize size);
    virtual std::string title() const { return fTitle; }
    virtual void setTitle(const std::string& title);
    virtual int objectValue() const { return 0; }
    virtual void setObjectValue(int) { }

    /// The font that has been set, or the default one for the control's size.
    NSFont* FontToDraw() const;

    /// Called after the user has changed the control.
    void setAction(std::function<void()> action) { fAction = std::move(action); }
    void sendAction();

protected:
    /// Handles mouse events until the button is released, and reports each position in the control's
    /// coordinates. Returns false if there is no release, or if the control has been removed from its window.
    bool TrackMouse(const std::function<void(const NSPoint&)>& follow);

private:
    std::function<void()> fAction;
    std::string fTitle;
    NSFont* fFont = nullptr;
    NSControlSize fControlSize = NSControlSize::Regular;
    bool fIsEnabled = true;
};

} // namespace platform
