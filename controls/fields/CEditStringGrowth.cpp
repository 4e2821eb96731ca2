#include "controls/fields/CEditString.h"

#include "controls/scrolling/CScrollBar.h"
#include "graphics/CSystemPort.h"
#include "platform/controls/NSTextField.h"
#include "platform/controls/NSTextView.h"

#include <algorithm>

namespace Teskar {

namespace {

/// The space that the native field needs above and below several lines of text
constexpr int32_t kTextSpace = 5;

/// Which part of a side stays in place, as given by the row or column of an `EPos`
enum class EAnchor { Start, Middle, End };

EAnchor ColumnOf(EPos anchor)
{
    return anchor > EPos::BottomRight ? EAnchor::Start : EAnchor(int32_t(anchor) % 3);
}

EAnchor RowOf(EPos anchor)
{
    return anchor > EPos::BottomRight ? EAnchor::Start : EAnchor(int32_t(anchor) / 3);
}

/// Changes the length of a side, moves it into the available space, and shortens it if it doesn't fit.
void Resize(
    int32_t& start, int32_t& end, int32_t length, EAnchor anchor, int32_t limitStart, int32_t limitEnd)
{
    if (anchor == EAnchor::Middle)
        start += (end - start) / 2 - length / 2;
    else if (anchor == EAnchor::End)
        start = end - length;
    start = std::max(std::min(start, limitEnd - length), limitStart);
    end = std::min(start + length, limitEnd);
}

} // namespace

void CEditString::SetAutoGrow(bool grows)
{
    fOptions.Set(kEdit_AutoGrow, grows);
    SyncAutoGrow();
}

void CEditString::SetAutoGrowOptions(const CTextGrowth& growth)
{
    fGrowth = growth;
    SyncAutoGrow();
}

void CEditString::SyncAutoGrow()
{
    if (DoesAutoGrow() && GetParent() && GetDrawPort()) {
        const CRectL& limits = GetParent()->GetView();
        CRectL frame = GetEnclosureView();
        Resize(frame.left, frame.right, GrownWidth(), ColumnOf(fGrowth.anchor), limits.left, limits.right);
        // The number of lines depends on the width.
        SetEnclosureView(frame);
        // It isn't known before the text is edited.
        if (ShouldInsertNewLine() && Editor()) {
            Resize(frame.top, frame.bottom, GrownHeight(), RowOf(fGrowth.anchor), limits.top, limits.bottom);
            SetEnclosureView(frame);
        }
    }
    // Not when editing begins: whoever comes back to a text continues where they have scrolled to.
    if (HasOption(kEdit_CanScroll) && fIsEditing && Editor())
        NativeField()->scrollRectToVisible(Editor()->lineFragmentRect(Editor()->selectedRange().location));
}

int32_t CEditString::GrownWidth() const
{
    const int32_t minimum = std::max(3, fGrowth.minimumWidth);
    const int32_t maximum = std::max(minimum, fGrowth.maximumWidth);
    CString text = GetString();
    int32_t width = minimum;
    // Every character is at least one pixel wide, so long texts needn't be measured.
    if (int64_t(text.Count()) > maximum)
        width = maximum;
    else if (text.NotEmpty()) {
        // A line that fills the field would wrap. Before a line break, only non-breaking spaces have a width.
        text.Append(U' ').FindAndReplaceAll("\n", CString(L"\u00A0\n"));
        width = std::clamp(GetDrawPort()->StringWidth(text, fTextFont), minimum, maximum);
    }
    const bool hasScroller = ShouldInsertNewLine() && HasOption(kEdit_CanScroll);
    return width + fWhiteSpace.left + fWhiteSpace.right
        + (hasScroller ? CScrollBar::DefaultThickness() - 1 : 0);
}

int32_t CEditString::GrownHeight() const
{
    const int32_t minimum = std::max(1, fGrowth.minimumLines);
    const int32_t maximum = std::max(minimum, fGrowth.maximumLines);
    const int32_t lines = std::clamp(Editor()->numberOfLines(), minimum, maximum);
    // With less space around the text, its first line would scroll out of view.
    const int32_t minimumSpace = GetBounds().Height() - GetControlFrame().Height() + kTextSpace;
    return lines * int32_t(Editor()->defaultLineHeightForFont(fTextFont.GetOSFont()))
        + std::max(minimumSpace, fWhiteSpace.top + fWhiteSpace.bottom);
}

} // namespace Teskar
