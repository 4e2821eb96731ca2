#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/desktop/NSScreen.h"
#include "platform/NSObject.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class QWidget;

namespace platform {

class CGColorSpace;
class NSButton;
class NSColor;
class NSGraphicsContext;
class NSTextField;
class NSTextView;
class NSView;
class WindowPeer;

enum NSWindowStyleMask : uint32_t {
    NSBorderlessWindowMask = 0,
    NSTitledWindowMask = 1,
    NSClosableWindowMask = 2,
    NSMiniaturizableWindowMask = 4,
    NSResizableWindowMask = 8,
    NSUtilityWindowMask = 16,
};

enum class NSWindowOrderingMode { Below = -1, Out = 0, Above = 1 };

/// Notified of what happens to a window, and can refuse some of the user's actions.
class NSWindowDelegate {
public:
    virtual bool windowShouldClose() { return true; }
    /// Called instead for a window without a close button. Window managers can still display one, or have a
    /// shortcut for it; the delegate decides what that means.
    virtual void windowWantsCancel() { }
    virtual void windowWillClose() { }
    virtual void windowDidMiniaturize() { }
    virtual void windowDidDeminiaturize() { }

    // Only called for actions of the user
    virtual void windowWillMove() { }
    virtual void windowDidMove() { }
    /// Returns the frame size that the window should have instead.
    virtual NSSize windowWillResize(const NSSize& frameSize) { return frameSize; }
    virtual void windowDidResize() { }

    virtual void windowDidBecomeKey() { }
    virtual void windowDidResignKey() { }
    virtual void windowDidBecomeMain() { }
    virtual void windowDidResignMain() { }

    /// Returns the frame for a zoomed window. `defaultFrame` fills the screen.
    virtual NSRect windowWillUseStandardFrame(const NSRect& defaultFrame) { return defaultFrame; }
    virtual bool windowShouldZoom(const NSRect&) { return true; }

protected:
    virtual ~NSWindowDelegate() = default;
};

/// A desktop window. The origin of its base space is the content's lower left corner.
class NSWindow : public NSObject {
public:
    /// Creates a hidden window. `contentRect` is in screen coordinates.
    explicit NSWindow(const NSRect& contentRect, uint32_t styleMask = NSTitledWindowMask);
    ~NSWindow() override;

    NSView* contentView() const { return fContentView; }
    /// The window retains its content view, which fills it.
    void setContentView(NSView* view);

    int windowNumber() const { return fNumber; }
    uint32_t styleMask() const { return fStyleMask; }
    void setStyleMask(uint32_t mask);
    const std::string& title() const { return fTitle; }
    void setTitle(const std::string& title);
    NSWindowDelegate* delegate() const { return fDelegate; }
    /// Not retained. Set this to null before destroying the delegate.
    void setDelegate(NSWindowDelegate* delegate) { fDelegate = delegate; }

    /// Includes the title bar and the menu bar, but not the window manager's borders.
    NSRect frame() const { return frameRectForContentRect(fContentRect); }
    void setFrame(const NSRect& frame, bool display = true);
    void setFrameOrigin(const NSPoint& origin);
    NSRect frameRectForContentRect(const NSRect& contentRect) const;
    NSRect contentRectForFrameRect(const NSRect& frameRect) const;
    /// The frame, moved if necessary to keep its title bar on the screen.
    NSRect constrainFrameRect(const NSRect& frameRect, const NSScreen& screen) const;
    void center();
    /// The screen that shows most of the window; empty if none shows any of it.
    std::optional<NSScreen> screen() const;

    bool isVisible() const;
    void orderFront();
    void orderOut();
    /// Moves the window directly in front of or behind another one, given by its number; 0 means all others.
    /// A window that hasn't been positioned on a screen yet isn't shown.
    void orderWindow(NSWindowOrderingMode place, int relativeTo);
    void makeKeyAndOrderFront();
    /// Removes the window from the screen without asking, and notifies the delegate.
    void close();
    /// Acts as if the user had clicked the close button, whatever they are doing: open menus close, and a
    /// modal dialog is cancelled. Also works while the window is minimised or the program is in the
    /// background. To end all modal windows, call this for the current one until there is none left.
    void performClose();
    int level() const { return fLevel; }
    /// Windows on a higher level are in front of all those on a lower one.
    void setLevel(int level);

    bool isMiniaturized() const;
    void miniaturize();
    void deminiaturize();
    bool isZoomed() const;
    /// Switches between the standard frame and the previous one.
    void zoom();

    /// A child stays in front of its parent and moves with it. Adding a child shows it. Not retained.
    void addChildWindow(NSWindow* child, NSWindowOrderingMode place);
    void removeChildWindow(NSWindow* child);
    const std::vector<NSWindow*>& childWindows() const { return fChildWindows; }
    NSWindow* parentWindow() const { return fParentWindow; }

    bool isKeyWindow() const;
    virtual bool canBecomeKeyWindow() const;
    virtual bool canBecomeMainWindow() const;
    /// Whether the window receives input while another one is modal. Windows opened on top of the modal one
    /// always do.
    virtual bool worksWhenModal() const { return fWorksWhenModal; }
    void setWorksWhenModal(bool works) { fWorksWhenModal = works; }
    virtual bool isFloatingPanel() const { return false; }
    void makeKeyWindow();

    /// The view with the keyboard focus. While a text field is being edited, this is its editor.
    NSView* firstResponder();
    /// Gives the keyboard focus to a view, or to none if null. Returns false if the old view keeps it or the
    /// new one refuses it.
    bool makeFirstResponder(NSView* view);
    /// The window's editor for text fields. If there is none yet, `create` creates it. Null while something
    /// other than `object` is being edited.
    NSTextView* fieldEditor(bool create, NSView* object);
    void setAutorecalculatesKeyViewLoop(bool) { }
    /// Makes this button look like the default button, instead of the previous one.
    void setDefaultButtonCell(NSButton* button);

    /// Draws on the content view. Owned by the window.
    NSGraphicsContext* graphicsContext();

    void setAlphaValue(double alpha);
    bool isOpaque() const { return fIsOpaque; }
    void setOpaque(bool opaque);
    /// The colour behind the content. If it isn't opaque, what is behind the window is visible.
    void setBackgroundColor(NSColor* color);
    void setHasShadow(bool hasShadow) { fHasShadow = hasShadow; }
    bool hasShadow() const { return fHasShadow; }

    // The desktop determines these. They only exist for callers that set them on all platforms.
    void setHidesOnDeactivate(bool) { }
    void setColorSpace(CGColorSpace*) { }

    NSPoint convertBaseToScreen(const NSPoint& point) const;
    NSPoint convertScreenToBase(const NSPoint& point) const;

    // For use in `platform/` only
    /// Whether this is one of Qt's own dialogs, which handle their own input and have no content view.
    bool IsDialog() const { return fIsDialog; }
    /// The window's Qt widget.
    QWidget* Widget() const { return fWidget; }
    NSTextView* CurrentEditor() const { return fEditor; }
    /// Takes the keyboard focus, without asking, from a view that can no longer have it, or from any view
    /// inside it.
    void ForgetResponder(const NSView& view);
    void SelectNextField(bool backwards);
    /// Tells the window manager what the user can do with the window. While it is modal, it can always be
    /// closed, which means Cancel.
    void SetWidgetFlags();
    /// Once the window manager has added its title bar, corrects the window to the requested frame, unless
    /// the window manager has chosen another.
    void FollowTitleHeight();
    /// Adds or removes space for the menu bar, without moving the content.
    void FollowMainMenu();

protected:
    /// For one of Qt's own dialogs, which must outlive this object.
    explicit NSWindow(QWidget* dialog);

private:
    friend class WindowPeer;

    /// That of the last window if this one has no title bar yet
    double TitleHeight() const;
    void LayOutContent();
    /// Redirects the window's graphics context to its new content view.
    void FollowContentView();
    void PlaceWidget();
    void MoveTo(const NSRect& contentRect);
    double ContentTop() const;
    void Appear();
    bool ResignResponder(NSView& view);
    void BeginEditing(NSTextField& field);
    void EndEditing();
    NSTextView* StandardEditor();

    QWidget* fWidget;
    WindowPeer* fPeer;
    /// In screen coordinates, in whole points.
    NSRect fContentRect;
    /// The rectangle that was requested from the window manager.
    NSRect fRectWhenShown;
    NSView* fContentView = nullptr;
    NSWindowDelegate* fDelegate = nullptr;
    NSGraphicsContext* fGraphicsContext = nullptr;
    NSButton* fDefaultButton = nullptr;
    /// For text fields, the field and not its editor.
    NSView* fFirstResponder = nullptr;
    NSTextView* fStandardEditor = nullptr;
    /// Only set while a field is being edited.
    NSTextView* fEditor = nullptr;
    NSWindow* fParentWindow = nullptr;
    std::vector<NSWindow*> fChildWindows;
    std::string fTitle;
    int fNumber;
    uint32_t fStyleMask;
    int fLevel = 0;
    std::optional<NSRect> fFrameBeforeZoom;
    const bool fIsDialog = false;
    bool fIsOnScreen = false;
    bool fIsOpaque = true;
    bool fHasShadow = true;
    bool fWorksWhenModal = false;
};

/// An auxiliary window, which can't be the main window.
class NSPanel : public NSWindow {
public:
    using NSWindow::NSWindow;

    bool canBecomeMainWindow() const override { return false; }
    bool isFloatingPanel() const override { return fIsFloating; }
    /// A floating panel stays in front of the application's other windows.
    void setFloatingPanel(bool floating);

private:
    bool fIsFloating = false;
};

/// The application's visible windows, from front to back.
std::vector<NSWindow*> NSWindowList();

} // namespace platform
