/*
 * Provides the shared pointer shapes and the animated wait cursor. On first use, an accessor
 * constructs its CSystemCursor, which reads a 'CURS' record and turns it into a platform cursor.
 * Set() then shows either that image or, for a few ids, one of the platform's own cursors.
 * CWaitCursor has no image, but steps through eight of the shared cursors.
 */
#include "app/CCursor.h"

#include "foundation/CBlock.h"
#include "foundation/CException.h"
#include "foundation/files/CResourcePort.h"
#include "foundation/Framework.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSCursor.h"
#include "platform/drawing/NSImage.h"

#include <cstring>
#include <iterator>

namespace Teskar {

namespace {

constexpr uint32_t kCursorType = 'CURS';
constexpr int kCursorSide = 16;

// Two bitmaps of 16 rows with 16 bits each, which is 32 bytes apiece, then the hot spot with its
// vertical coordinate first: 32 + 32 + 2 + 2 = 68 bytes.
struct CursorRecord {
    uint8_t image[32];
    uint8_t mask[32];
    int16_t hotSpotY;
    int16_t hotSpotX;
};
// The record is filled by memcpy, so padding would shift its fields.
static_assert(sizeof(CursorRecord) == 68);

CursorRecord LoadRecord(int32_t id)
{
    CMemoryBlock block;
    // The id is narrowed to 16 bits; those used below, up to 25072, fit.
    CResourcePort(GetResourceRefNum(), true).GetByID(block, kCursorType, int16_t(id), true);
    CursorRecord record;
    // A resource that is too short is treated as missing. Bytes after the first 68 are ignored.
    if (block.Size() < sizeof record)
        throw CSystemError(platform::resNotFound);
    std::memcpy(&record, block.Pointer(), sizeof record);
    return record;
}

platform::NSCursor* MakeCursor(const CursorRecord& record)
{
    auto* bitmap = new platform::NSBitmapImageRep(kCursorSide, kCursorSide);
    // Bits of image and mask are combined eight pixels at a time. Mask alone gives opaque white,
    // both give opaque black, neither is transparent, and image alone gives opaque white. For
    // example, image 0xC0 and mask 0xA0 yield white 0x60 and alpha 0xE0: one black pixel, two
    // white ones and five transparent ones.
    for (size_t i = 0; i < sizeof record.image; ++i) {
        bitmap->white[i] = record.image[i] ^ record.mask[i];
        bitmap->alpha[i] = record.image[i] | record.mask[i];
    }
    auto* image = new platform::NSImage(kCursorSide, kCursorSide);
    image->addRepresentation(*bitmap);
    // Gives up the reference from new; the image retains its representation. The same goes for the
    // image once the cursor has it.
    bitmap->release();
    auto* cursor = new platform::NSCursor(*image, { double(record.hotSpotX), double(record.hotSpotY) });
    image->release();
    return cursor;
}

struct PlatformCursor {
    int32_t id;
    platform::NSCursor* (*cursor)();
};

// Holds functions rather than cursors, so that the table can be constexpr and the platform is
// asked only when a cursor is set. Ids 25002 and 25003 share one I-beam.
constexpr PlatformCursor kPlatformCursors[] = {
    { 25000, platform::NSCursor::arrowCursor },
    { 25002, platform::NSCursor::IBeamCursor },
    { 25003, platform::NSCursor::IBeamCursor },
    { 25004, platform::NSCursor::crosshairCursor },
    { 25005, platform::NSCursor::openHandCursor },
    { 25006, platform::NSCursor::closedHandCursor },
    { 25007, platform::NSCursor::pointingHandCursor },
};

// The frames in the order of the animation. The length of this array also determines when
// CWaitCursor starts again.
constexpr CCursor* (*kWatches[])() = { Watches1Cursor, Watches2Cursor, Watches3Cursor, Watches4Cursor,
    Watches5Cursor, Watches6Cursor, Watches7Cursor, Watches8Cursor };

} // namespace

// The resource is loaded even for ids that Set() replaces with a platform cursor, so these also
// throw if it is missing.
CSystemCursor::CSystemCursor(int32_t id)
    : fCursor(MakeCursor(LoadRecord(id)))
    , fID(id)
{
}

CSystemCursor::~CSystemCursor()
{
    // Balances the reference returned by MakeCursor. Copying is deleted, so it is released once.
    fCursor->release();
}

void CSystemCursor::Set()
{
    for (const PlatformCursor& known : kPlatformCursors) {
        if (known.id == fID) {
            known.cursor()->set();
            return;
        }
    }
    fCursor->set();
}

void CWaitCursor::Set()
{
    // fFrame starts at 7, so the first call gives (7 + 1) % 8 = 0 and shows the first watch.
    fFrame = (fFrame + 1) % std::size(kWatches);
    kWatches[fFrame]()->Set();
}

void CWaitCursor::Reset()
{
    // The first watch is shown at once, so the next Set() goes on to frame 1.
    fFrame = 0;
    kWatches[fFrame]()->Set();
}

// A shared cursor for each number, created on first use.
#define SHARED_CURSOR(name, id)                                                                              \
    CCursor* name()                                                                                          \
    {                                                                                                        \
        static CSystemCursor cursor(id);                                                                     \
        return &cursor;                                                                                      \
    }

// Callers get a pointer to a static object and must not delete it. If loading throws, the static
// stays unconstructed and the next call tries again.
SHARED_CURSOR(ArrowCursor, 25000)
SHARED_CURSOR(CopyArrowCursor, 25001)
SHARED_CURSOR(IBeamCursor, 25002)
SHARED_CURSOR(BaseBeamCursor, 25003)
SHARED_CURSOR(CrossCursor, 25004)
SHARED_CURSOR(HandCursor, 25005)
SHARED_CURSOR(ClosedHandCursor, 25006)
SHARED_CURSOR(PointHandCursor, 25007)
SHARED_CURSOR(PlusMagCursor, 25008)
SHARED_CURSOR(MinusMagCursor, 25009)
SHARED_CURSOR(BlankMagCursor, 25010)
SHARED_CURSOR(DropperCursor, 25011)
SHARED_CURSOR(WaitCursor, 25012)
SHARED_CURSOR(StartupCursor, 25013)
SHARED_CURSOR(NoCursor, 25014)
SHARED_CURSOR(UpCursor, 25015)
SHARED_CURSOR(SizeCursor, 25016)
SHARED_CURSOR(TtoBCursor, 25017)
SHARED_CURSOR(LtoRCursor, 25018)
SHARED_CURSOR(TLtoBRCursor, 25019)
SHARED_CURSOR(BLtoTRCursor, 25020)
SHARED_CURSOR(BarLtoRCursor, 25021)
SHARED_CURSOR(BarTtoBCursor, 25022)
SHARED_CURSOR(OpenLtoRCursor, 25023)
SHARED_CURSOR(OpenTtoBCursor, 25024)
SHARED_CURSOR(ArrowPlainCursor, 25025)
SHARED_CURSOR(ArrowPlusCursor, 25026)
SHARED_CURSOR(ArrowMinusCursor, 25027)
SHARED_CURSOR(ArrowTimesCursor, 25028)
SHARED_CURSOR(ArrowPointCursor, 25029)
SHARED_CURSOR(ArrowMoveCursor, 25030)
SHARED_CURSOR(ArrowPivotCursor, 25031)
SHARED_CURSOR(CrossPlainCursor, 25032)
SHARED_CURSOR(CrossPlusCursor, 25033)
SHARED_CURSOR(CrossMinusCursor, 25034)
SHARED_CURSOR(TextIBeamCursor, 25035)
SHARED_CURSOR(TextBBeamCursor, 25036)
SHARED_CURSOR(TextVBeamCursor, 25037)
SHARED_CURSOR(Watches1Cursor, 25038)
SHARED_CURSOR(Watches2Cursor, 25039)
SHARED_CURSOR(Watches3Cursor, 25040)
SHARED_CURSOR(Watches4Cursor, 25041)
SHARED_CURSOR(Watches5Cursor, 25042)
SHARED_CURSOR(Watches6Cursor, 25043)
SHARED_CURSOR(Watches7Cursor, 25044)
SHARED_CURSOR(Watches8Cursor, 25045)
SHARED_CURSOR(ContextualCursor, 25046)
SHARED_CURSOR(DropperBlackCursor, 25047)
SHARED_CURSOR(DropperGrayCursor, 25048)
SHARED_CURSOR(DropperWhiteCursor, 25049)
SHARED_CURSOR(DropperPlusCursor, 25050)
SHARED_CURSOR(DropperMinusCursor, 25051)
SHARED_CURSOR(CropCursor, 25052)
SHARED_CURSOR(ScissorsCursor, 25053)
SHARED_CURSOR(SamplerCursor, 25054)
SHARED_CURSOR(SamplerMoveCursor, 25055)
SHARED_CURSOR(RotateTCursor, 25056)
SHARED_CURSOR(RotateLCursor, 25057)
SHARED_CURSOR(RotateBCursor, 25058)
SHARED_CURSOR(RotateRCursor, 25059)
SHARED_CURSOR(RotateTLCursor, 25060)
SHARED_CURSOR(RotateTRCursor, 25061)
SHARED_CURSOR(RotateBLCursor, 25062)
SHARED_CURSOR(RotateBRCursor, 25063)
SHARED_CURSOR(StraightenCursor, 25064)
SHARED_CURSOR(MoveCursor, 25065)
SHARED_CURSOR(ScrubCursor, 25066)
SHARED_CURSOR(PaintBucketCursor, 25067)
SHARED_CURSOR(BWCrossCursor, 25068)
SHARED_CURSOR(RedEyeCrossCursor, 25069)
SHARED_CURSOR(BWMoveCursor, 25070)
SHARED_CURSOR(TATCursor, 25071)
SHARED_CURSOR(InvisibleCursor, 25072)

#undef SHARED_CURSOR

CCursor* AnimatedWaitCursor()
{
    // All callers share this object and thus advance the same animation.
    static CWaitCursor cursor;
    return &cursor;
}

void Beep()
{
    platform::NSBeep();
}

void BadDesktopClickSound()
{
    platform::NSBeep();
}

} // namespace Teskar
