#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/NSObject.h"

#include <memory>

class QWidget;

namespace platform {

class NSImage;

/// A mouse pointer for the application's windows. Can outlive the application object.
class NSCursor : public NSObject {
public:
    /// A hot spot outside the image is moved to its edge.
    NSCursor(const NSImage& image, const NSPoint& hotSpot);
    ~NSCursor() override;

    void set();
    /// For use in `platform/` only.
    void ShowOver(QWidget& window);
    NSPoint hotSpot() const;

    /// The cursor that was set last; null if none has been set.
    static NSCursor* currentCursor();

    // Shared, never released
    static NSCursor* arrowCursor();
    static NSCursor* IBeamCursor();
    static NSCursor* crosshairCursor();
    static NSCursor* openHandCursor();
    static NSCursor* closedHandCursor();
    static NSCursor* pointingHandCursor();
    static NSCursor* operationNotAllowedCursor();
    static NSCursor* dragCopyCursor();
    static NSCursor* dragLinkCursor();
    static NSCursor* disappearingItemCursor();

private:
    struct Peer;

    explicit NSCursor(int shape);

    std::unique_ptr<Peer> fPeer;
};

} // namespace platform
