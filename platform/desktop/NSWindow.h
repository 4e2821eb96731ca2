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

/// Learns what becomes of a window, and may refuse what the user wants of it.
class NSWindowDelegate {
public:
    virtual bool windowShouldClose() { return true; }
    /// The same for a window without a close button. Window managers show one all the same, and have a key
    /// for it; what the user means by that is up to the delegate.
    virtual void windowWantsCancel() { }
    virtual void windowWillClose() { }
    virtual void windowDidMiniaturize() { }
    virtual void windowDidDeminiaturize() { }

    // Only for what the user does
    virtual void windowWillMove() { }
    virtual void windowDidMove() { }
    /// Answers the frame's size that the window shall have instead.
    virtual NSSize windowWillResize(const NSSize& frameSize) { return frameSize; }
    virtual void windowDidResize() { }

    virtual void windowDidBecomeKey() { }
    virtual void windowDidResignKey() { }
    virtual void windowDidBecomeMain() { }
    virtual void windowDidResignMain() { }

    /// The frame for a zoomed window, when the screen would give it this one.
    virtual NSRect windowWillUseStandardFrame(const NSRect& defaultFrame) { return defaultFrame; }
    virtual bool windowShouldZoom(const NSRect&) { return true; }

protected:
    virtual ~NSWindowDelegate() = default;
};

/// A window of the desktop. Its base space has the origin at the content's lower left corner.
class NSWindow : public NSObject {
public:
    /// Not shown yet. The rectangle is the content's, on the screen.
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
    /// Not retained; must be taken back before it ends.
    void setDelegate(NSWindowDelegate* delegate) { fDelegate = delegate; }

    /// With the title bar and the menu bar, but without what the window manager puts around them.
    NSRect frame() const { return frameRectForContentRect(fContentRect); }
    void setFrame(const NSRect& frame, bool display = true);
    void setFrameOrigin(const NSPoint& origin);
    NSRect frameRectForContentRect(const NSRect& contentRect) const;
    NSRect contentRectForFrameRect(const NSRect& frameRect) const;
    /// The frame moved so far that its title bar is on the screen.
    NSRect constrainFrameRect(const NSRect& frameRect, const NSScreen& screen) const;
    void center();
    /// The one that shows most of the window; none when it is beside all.
    std::optional<NSScreen> screen() const;

    bool isVisible() const;
    void orderFront();
    void orderOut();
    /// Right above or below another window, by its number; with 0 above or below all. A window that has
    /// no place on any screen yet doesn't show.
    void orderWindow(NSWindowOrderingMode place, int relativeTo);
    void makeKeyAndOrderFront();
    /// Takes the window off the screen without asking, and tells the delegate.
    void close();
    /// As if the user had pressed the close button, whatever he is doing: open menus close, and a modal
    /// dialog is cancelled. Works also while the window is minimised or the program is behind others. To end
    /// all that is modal, call it for the modal window until there is none.
    void performClose();
    int level() const { return fLevel; }
    /// Windows of a higher level stand before all of a lower one.
    void setLevel(int level);

    bool isMiniaturized() const;
    void miniaturize();
    void deminiaturize();
    bool isZoomed() const;
    /// Between the standard frame and the one before.
    void zoom();

    /// A child stands above its parent and moves with it. Adding one shows it. Not retained.
    void addChildWindow(NSWindow* child, NSWindowOrderingMode place);
    void removeChildWindow(NSWindow* child);
    const std::vector<NSWindow*>& childWindows() const { return fChildWindows; }
    NSWindow* parentWindow() const { return fParentWindow; }

    bool isKeyWindow() const;
    virtual bool canBecomeKeyWindow() const;
    virtual bool canBecomeMainWindow() const;
    /// Whether the window gets input while another one is modal. Windows opened above the modal one do.
    virtual bool worksWhenModal() const { return fWorksWhenModal; }
    void setWorksWhenModal(bool works) { fWorksWhenModal = works; }
    virtual bool isFloatingPanel() const { return false; }
    void makeKeyWindow();

    /// Who gets the keys. While a text field is edited, that is its editor.
    NSView* firstResponder();
    /// Gives the view the keys, or nobody without one. Answers false when the old one keeps them or the
    /// new one doesn't want them.
    bool makeFirstResponder(NSView* view);
    /// The window's editor for text fields, made on the first call that wants it. Null while it edits
    /// something else than the object.
    NSTextView* fieldEditor(bool create, NSView* object);
    void setAutorecalculatesKeyViewLoop(bool) { }
    /// Gives the button the look of the one that Return presses, and takes it from the former one.
    void setDefaultButtonCell(NSButton* button);

    /// Draws on the content view. Belongs to the window.
    NSGraphicsContext* graphicsContext();

    void setAlphaValue(double alpha);
    bool isOpaque() const { return fIsOpaque; }
    void setOpaque(bool opaque);
    /// Lies behind the content. Lets through what is behind the window when it isn't opaque itself.
    void setBackgroundColor(NSColor* color);
    void setHasShadow(bool hasShadow) { fHasShadow = hasShadow; }
    bool hasShadow() const { return fHasShadow; }

    // The desktop decides these; they are there for callers that set them everywhere.
    void setHidesOnDeactivate(bool) { }
    void setColorSpace(CGColorSpace*) { }
    void setAcceptsMouseMovedEvents(bool) { }
    void setReleasedWhenClosed(bool) { }

    NSPoint convertBaseToScreen(const NSPoint& point) const;
    NSPoint convertScreenToBase(const NSPoint& point) const;

    // For the layer's own use
    /// Whether this is one of the desktop's own dialogs, which run themselves and have no content view.
    bool IsDialog() const { return fIsDialog; }
    /// The desktop's side of the window.
    QWidget* Widget() const { return fWidget; }
    NSTextView* CurrentEditor() const { return fEditor; }
    /// Takes the keys, without asking, from a view that leaves, or that has such a one in it.
    void ForgetResponder(const NSView& view);
    void SelectNextField(bool backwards);
    /// Tells the window manager what the user may do to the window. While it is modal he can always close it,
    /// which means Cancel.
    void SetWidgetFlags();
    /// Once the window manager has framed the window, it gets the frame that was asked for, unless the
    /// window manager has chosen another.
    void FollowTitleHeight();
    /// The content stays where it is when the menu bar comes or goes.
    void FollowMainMenu();

protected:
    /// Over a dialog of the desktop's own, which lives longer than this.
    explicit NSWindow(QWidget* dialog);

private:
    friend class WindowPeer;

    void LayOutContent();
    /// Whoever draws through the window draws on its new content view from now on.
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
    /// On the screen, in whole points.
    NSRect fContentRect;
    /// What the window manager was asked for.
    NSRect fRectWhenShown;
    NSView* fContentView = nullptr;
    NSWindowDelegate* fDelegate = nullptr;
    NSGraphicsContext* fGraphicsContext = nullptr;
    NSButton* fDefaultButton = nullptr;
    /// A field rather than its editor.
    NSView* fFirstResponder = nullptr;
    NSTextView* fStandardEditor = nullptr;
    /// Only while a field is edited.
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

/// A window that helps others, and is never the main one by itself.
class NSPanel : public NSWindow {
public:
    using NSWindow::NSWindow;

    bool canBecomeMainWindow() const override { return false; }
    bool isFloatingPanel() const override { return fIsFloating; }
    void setFloatingPanel(bool floating) { fIsFloating = floating; }

private:
    bool fIsFloating = false;
};

/// The application's visible windows, from front to back.
std::vector<NSWindow*> NSWindowList();

} // namespace platform
