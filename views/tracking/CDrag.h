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
    /// Stays among the framework's own windows, and shows an outline.
    kDrag_InWindow = 1,
    kDrag_CanMove = 4,
    kDrag_CanCopy = 8,
    kDrag_CanLink = 16,
};

/// Carries something from a view to wherever the user drops it. The mouse has to go a little way first;
/// then the desktop takes over, and brings back what became of it.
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

    /// What the drag holds. Answers false when there is nothing in it.
    virtual bool SetDraggingFilesForType(const std::vector<CString>& files, EDragContent type);
    virtual void ClearAndPrepareFirstItem();
    /// The outline under the mouse, in global coordinates, where there is no image
    virtual void SetDragRegion(const CRegion& region);
    /// Shown half transparent.
    virtual void SetDragImage(platform::CGImage* image);

    /// The click's point is global. Answers whether the mouse went far enough for the drag to start.
    virtual bool Drag(const CMouseClick& click, const CPointL& leastDistance);
    virtual bool WasDragAccepted() const { return fDropPerformed != kDrop_None; }
    virtual int32_t GetDropPerformed() const { return fDropPerformed; }

    /// The desktop tells where it ended, on the platform's screen, and with which of its operations.
    virtual void DoDragEnded(const CPointL& endedAt, uint32_t operation);

protected:
    bool TrackBegin() override;
    bool TrackChange(bool moved, bool modifiersChanged) override;
    void TrackInitialize() override;
    void TrackEnd(bool cancelled) override;
    void TrackDispose() override;

    virtual void DroppedOnTrash(const CPointL&) { }
    virtual void DoSystemDrag();

    // Only for a drag that stays in the windows
    virtual void HandleDrag();
    /// Dropped where nobody takes it.
    virtual void NullDrop() { }
    /// Shows and hides the outline. The calls nest.
    virtual void ShowDrag();
    virtual void HideDrag();
    virtual void DrawDragGraphic(const CPointL& at);
    /// Drawn once more, the outline is gone.
    virtual void EraseDragGraphic(const CPointL& at) { DrawDragGraphic(at); }
    virtual void MoveDragGraphic(const CPointL& from, const CPointL& to);

private:
    bool StartDrag();

    CFlags<uint32_t> fOptions;
    CRegion fRegion;
    CPointL fLeastDistance;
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
