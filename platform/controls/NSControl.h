#pragma once

#include "platform/desktop/NSView.h"

#include <functional>
#include <string>

namespace platform {

class NSFont;

enum class NSControlSize { Regular = 0, Small = 1 };

/// A view that the user changes and that acts then. Setters never act. Texts are UTF-8, and literal.
class NSControl : public NSView {
public:
    explicit NSControl(const NSRect& frame = {});
    ~NSControl() override;

    bool isFlipped() const override { return true; }

    bool isEnabled() const { return fIsEnabled; }
    virtual void setEnabled(bool enabled);
    /// Null until one is set.
    NSFont* font() const { return fFont; }
    virtual void setFont(NSFont* font);
    virtual void setControlSize(NSControlSize size);
    virtual std::string title() const { return fTitle; }
    virtual void setTitle(const std::string& title);
    virtual int objectValue() const { return 0; }
    virtual void setObjectValue(int) { }

    /// The one that is set, or what the control's size asks for.
    NSFont* FontToDraw() const;

    /// Called after the user has changed the control.
    void setAction(std::function<void()> action) { fAction = std::move(action); }
    void sendAction();

protected:
    /// Takes the mouse's events until the button is released, and tells each place in the control's own
    /// coordinates. Answers false when there is no release, or the control has left its window meanwhile.
    bool TrackMouse(const std::function<void(const NSPoint&)>& follow);

private:
    std::function<void()> fAction;
    std::string fTitle;
    NSFont* fFont = nullptr;
    NSControlSize fControlSize = NSControlSize::Regular;
    bool fIsEnabled = true;
};

} // namespace platform
