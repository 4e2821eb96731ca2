#pragma once

#include <cstdint>

namespace platform {
class NSCursor;
}

namespace Teskar {

/// A shape of the mouse pointer.
class CCursor {
public:
    virtual ~CCursor() = default;

    virtual void Set() = 0;
    /// Returns to the initial shape.
    virtual void Reset() { }
};

/// A cursor from the module's resources. For a few of them, the platform's own cursors are used.
class CSystemCursor : public CCursor {
public:
    /// Throws if the resource is missing.
    explicit CSystemCursor(int32_t id);
    CSystemCursor(const CSystemCursor&) = delete;
    CSystemCursor& operator=(const CSystemCursor&) = delete;
    ~CSystemCursor() override;

    void Set() override;

private:
    platform::NSCursor* fCursor = nullptr;
    int32_t fID;
};

/// A watch that advances one step each time it is set.
class CWaitCursor : public CCursor {
public:
    void Set() override;
    void Reset() override;

private:
    uint32_t fFrame = 7;
};

// The shared cursors, created on first use.
CCursor* ArrowCursor();
CCursor* CopyArrowCursor();
CCursor* IBeamCursor();
CCursor* BaseBeamCursor();
CCursor* CrossCursor();
CCursor* HandCursor();
CCursor* ClosedHandCursor();
CCursor* PointHandCursor();
CCursor* PlusMagCursor();
CCursor* MinusMagCursor();
CCursor* BlankMagCursor();
CCursor* DropperCursor();
CCursor* WaitCursor();
CCursor* StartupCursor();
CCursor* NoCursor();
CCursor* UpCursor();
CCursor* SizeCursor();
CCursor* TtoBCursor();
CCursor* LtoRCursor();
CCursor* TLtoBRCursor();
CCursor* BLtoTRCursor();
CCursor* BarLtoRCursor();
CCursor* BarTtoBCursor();
CCursor* OpenLtoRCursor();
CCursor* OpenTtoBCursor();
CCursor* ArrowPlainCursor();
CCursor* ArrowPlusCursor();
CCursor* ArrowMinusCursor();
CCursor* ArrowTimesCursor();
CCursor* ArrowPointCursor();
CCursor* ArrowMoveCursor();
CCursor* ArrowPivotCursor();
CCursor* CrossPlainCursor();
CCursor* CrossPlusCursor();
CCursor* CrossMinusCursor();
CCursor* TextIBeamCursor();
CCursor* TextBBeamCursor();
CCursor* TextVBeamCursor();
CCursor* Watches1Cursor();
CCursor* Watches2Cursor();
CCursor* Watches3Cursor();
CCursor* Watches4Cursor();
CCursor* Watches5Cursor();
CCursor* Watches6Cursor();
CCursor* Watches7Cursor();
CCursor* Watches8Cursor();
CCursor* ContextualCursor();
CCursor* DropperBlackCursor();
CCursor* DropperGrayCursor();
CCursor* DropperWhiteCursor();
CCursor* DropperPlusCursor();
CCursor* DropperMinusCursor();
CCursor* CropCursor();
CCursor* ScissorsCursor();
CCursor* SamplerCursor();
CCursor* SamplerMoveCursor();
CCursor* RotateTCursor();
CCursor* RotateLCursor();
CCursor* RotateBCursor();
CCursor* RotateRCursor();
CCursor* RotateTLCursor();
CCursor* RotateTRCursor();
CCursor* RotateBLCursor();
CCursor* RotateBRCursor();
CCursor* StraightenCursor();
CCursor* MoveCursor();
CCursor* ScrubCursor();
CCursor* PaintBucketCursor();
CCursor* BWCrossCursor();
CCursor* RedEyeCrossCursor();
CCursor* BWMoveCursor();
CCursor* TATCursor();
CCursor* InvisibleCursor();
CCursor* AnimatedWaitCursor();

void Beep();
void BadDesktopClickSound();

} // namespace Teskar
