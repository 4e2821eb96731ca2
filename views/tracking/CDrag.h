#pragma once

#include "graphics/CRetained.h"
#include "views/tracking/CDrop.h"
#include "views/tracking/CTracker.h"

#include <memory>
#include <vector>

namespace platform {
class CGImage;
class NSImage;
} // namespace platform

namespace Teskar {

class CDesktopPort;

enum EDragOptions : uint32_t {
    /// Stays within the framework's own windows, and shows an outline.
    kDrag_InWindow = 1,
    kDrag_CanMove = 4,
    kDrag_CanCopy = 8,
    kDrag_CanLink = 16,
};

/// Drags something from a view to wherever the user drops it. Once the mouse has moved a little, the desktop
/// takes over, and reports the result.
class CDrag : public CTracker {
public:
    CDrag(CView* view, CFlags<uint32_t> options);
    ~CDrag() override;

    bool CanMove() const { return fOptions.Has(kDrag_CanMove); }
    bool CanCopy() const { return fOptions.Has(kDrag_CanCopy); }
    bool CanLink() const { return fOptions.Has(kDrag_CanLink); }
    virtual void SetCanMove(bool can) { fOptions.Set(kDrag_CanMove, can); }
    virtual void SetCanCopy(bool can) { fOptions.Set(kDrag_CanCopy, can); }
    virtual void SetCanLink(bool can) { fOptions.Set(kDrag_CanLink, can); }

    /// Sets what is dragged. Returns false if there is nothing to drag.
    virtual bool SetDraggingFilesForType(const std::vector<CString>& files, EDragContent type);
    virtual void ClearAndPrepareFirstItem();
    /// The outline that is shown under the mouse if there is no image, in global coordinates
    virtual void SetDragRegion(const CRegion& region);
    /// The image is shown half transparent.
    virtual void SetDragImage(platform::CGImage* image);

    /// The click is in global coordinates. Returns whether the mouse moved far enough to start the drag.
    virtual bool Drag(const CMouseClick& click, const CPointL& minimumDistance);
    virtual bool WasDragAccepted() const { return fDropPerformed != kDrop_None; }
    virtual int32_t GetDropPerformed() const { return fDropPerformed; }

    /// Called when the desktop has ended the drag. The position and the operation are the platform's.
    virtual void DoDragEnded(const CPointL& endedAt, uint32_t operation);

protected:
    bool TrackBegin() override;
    bool TrackChange(bool moved, bool modifiersChanged) override;
    void TrackInitialize() override;
    void TrackEnd(bool cancelled) override;
    void TrackDispose() override;

    virtual void DroppedOnTrash(const CPointL&) { }
    virtual void DoSystemDrag();

    // Only for drags that stay within the framework's windows
    virtual void HandleDrag();
    /// Called if nobody accepts the drop.
    virtual void NullDrop() { }
    /// Show and hide the outline. The calls can be nested.
    virtual void ShowDrag();
    virtual void HideDrag();
    virtual void DrawDragGraphic(const CPointL& at);
    /// Drawing the outline a second time erases it.
    virtual void EraseDragGraphic(const CPointL& at) { DrawDragGraphic(at); }
    virtual void MoveDragGraphic(const CPointL& from, const CPointL& to);

private:
    bool StartDrag();

    CFlags<uint32_t> fOptions;
    CRegion fRegion;
    CPointL fMinimumDistance;
    CRetained<platform::NSImage> fImage;
    std::unique_ptr<CDesktopPort> fDesktopPort;
    CView* fDropTarget = nullptr;
    int32_t fShowCount = 0;
    /// Where the outline is drawn.
    CPointL fShownAt;
    int32_t fDropPerformed = kDrop_None;
    bool fHasStarted = false;
};

} // namespace Teskar
