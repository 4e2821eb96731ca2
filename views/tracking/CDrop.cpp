/*
 * Describes a drag to the views it passes over: where it is, which modifiers apply, what it
 * carries and what a drop would do. The platform's operation mask becomes modifier keys,
 * `SetDefaultAction` picks an action from them, and `GetDragOperation` turns that action back into
 * a platform operation. A `CDrag` that is being tracked limits the choice. The data is read from
 * the drag pasteboard on each request, not kept here.
 */
#include "views/tracking/CDrop.h"

#include "foundation/ScreenPoints.h"
#include "foundation/text/CString.h"
#include "platform/desktop/NSDragging.h"
#include "platform/desktop/NSWindow.h"
#include "views/CView.h"
#include "views/tracking/CDrag.h"

#include <charconv>
#include <string>
#include <string_view>

namespace Teskar {

namespace {

constexpr std::string_view kFileScheme = "file://";

/// The modifier keys that limit a drag to these operations.
CKeyboardMod KeysFor(uint32_t operations)
{
    // The mask must match exactly. Copy alone gives Option, which `SetDefaultAction` reads as a
    // copy; a mask that offers other combinations gives no keys, so the view's default stands.
    switch (operations) {
    case platform::NSDragOperationCopy:
        return CKeyboardMod::kOption;
    case platform::NSDragOperationLink:
        return CKeyboardMod::kControl;
    case platform::NSDragOperationGeneric:
        return CKeyboardMod::kCommand;
    case platform::NSDragOperationCopy | platform::NSDragOperationGeneric:
        return CKeyboardMod::kCommand | CKeyboardMod::kOption;
    default:
        return {};
    }
}

CPointL WhereOf(const platform::NSDraggingInfo& info)
{
    const platform::NSPoint point = info.draggingLocation();
    const platform::NSWindow* const window = info.draggingDestinationWindow();
    // The location is relative to the destination window; without a window it is taken as a screen
    // position.
    return TranslateScreenCGToCPoint(window ? window->convertBaseToScreen(point) : point);
}

/// The path in a file's URL. If there is a host name before it, that is skipped.
std::string PathOf(std::string_view address)
{
    std::string path;
    for (size_t i = address.find('/', kFileScheme.size()); i < address.size(); ++i) {
        unsigned code = 0;
        const char* const digits = address.data() + i + 1;
        // Both hex digits must be there: "%20" becomes a space, while "%2G" or a "%" near the end
        // is kept as it is.
        if (address[i] == '%' && i + 2 < address.size()
            && std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2)
            i += 2;
        else
            code = uint8_t(address[i]);
        path.push_back(char(code));
    }
    return path;
}

bool Append(std::vector<CString>& texts, std::string_view text)
{
    if (text.empty())
        return false;
    texts.emplace_back().AssignUTF8(text);
    return true;
}

} // namespace

std::string CDrop::AddressOf(const std::string& path)
{
    constexpr char kDigits[] = "0123456789ABCDEF";
    std::string address(kFileScheme);
    for (const char c : path) {
        if (c > ' ' && c < 127 && std::string_view("%?#[]").find(c) == std::string_view::npos) {
            address.push_back(c);
            continue;
        }
        const auto code = uint8_t(c);
        address.append({ '%', kDigits[code >> 4], kDigits[code & 15] });
    }
    return address;
}

// Only the innermost tracker is looked at. If it isn't a `CDrag`, `fDrag` is null and the `Can`
// methods allow everything.
CDrop::CDrop(const platform::NSDraggingInfo& info)
    : fDrag(dynamic_cast<CDrag*>(CTracker::Get()))
    , fState(WhereOf(info), KeysFor(info.draggingSourceOperationMask()), CSystemTime::Now())
{
}

bool CDrop::CanMove() const
{
    return !fDrag || fDrag->CanMove();
}

bool CDrop::CanCopy() const
{
    return !fDrag || fDrag->CanCopy();
}

bool CDrop::CanLink() const
{
    return !fDrag || fDrag->CanLink();
}

void CDrop::SetDefaultAction(int32_t action)
{
    const bool command = fState.Mods().Command();
    const bool option = fState.Mods().Option();
    fAction = action;
    // The order matters, as later lines override earlier ones. With Command and Option held and
    // everything allowed, the action goes from move to copy and ends as link.
    if (CanMove() && (fAction == kDrop_None || command))
        fAction = kDrop_Move;
    if (CanCopy() && (fAction == kDrop_None || option))
        fAction = kDrop_Copy;
    if (CanLink() && (fAction == kDrop_None || (command && option)))
        fAction = kDrop_Link;
}

void CDrop::Pass(CView* from, CView* to)
{
    // The old view is left before the new one is entered, and a newly entered view also gets a
    // move. Either view may be null.
    if (from && from != to)
        from->DragLeave(*this);
    if (to && from != to)
        to->DragEnter(*this);
    if (to)
        to->DragMove(*this);
}

uint32_t CDrop::GetDragOperation() const
{
    switch (fAction) {
    case kDrop_Move:
        return platform::NSDragOperationMove;
    case kDrop_Copy:
        return platform::NSDragOperationCopy;
    case kDrop_Link:
        return platform::NSDragOperationLink;
    case kDrop_Delete:
        return platform::NSDragOperationDelete;
    default:
        return platform::NSDragOperationNone;
    }
}

bool CDrop::ContainsObjectForType(EDragContent type) const
{
    return platform::NSPasteboard::dragPasteboard()->containsType(
        type == EDragContent::URL ? platform::NSURLPboardType : platform::NSFilenamesPboardType);
}

bool CDrop::GetDraggingFilesForType(std::vector<CString>& files, EDragContent type) const
{
    if (!ContainsObjectForType(type))
        return false;
    const platform::NSPasteboard& pasteboard = *platform::NSPasteboard::dragPasteboard();
    if (type == EDragContent::URL) {
        const std::string& address = pasteboard.URL();
        return Append(files, address.starts_with(kFileScheme) ? PathOf(address) : address);
    }
    bool hasAny = false;
    for (const std::string& path : pasteboard.filenames())
        hasAny |= Append(files, path);
    return hasAny;
}

} // namespace Teskar
