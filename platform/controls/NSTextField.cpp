#include "platform/controls/NSTextField.h"

namespace platform {

NSTextField::NSTextField(const NSRect& frame)
    : NSControl(frame)
{
}

NSTextField::~NSTextField() = default;

std::string NSTextField::stringValue() const
{
    return {};
}

void NSTextField::setStringValue(const std::string&) { }

void NSTextField::setAttributedStringValue(NSAttributedString*) { }

void NSTextField::setEditable(bool editable)
{
    fIsEditable = editable;
}

void NSTextField::setSelectable(bool selectable)
{
    fIsSelectable = selectable;
}

void NSTextField::setFont(NSFont* font)
{
    NSControl::setFont(font);
}

void NSTextField::setEnabled(bool enabled)
{
    NSControl::setEnabled(enabled);
}

void NSTextField::setTextColor(NSColor*) { }

void NSTextField::setBackgroundColor(NSColor*) { }

void NSTextField::setDrawsBackground(bool) { }

void NSTextField::setBezeled(bool) { }

void NSTextField::setBordered(bool) { }

void NSTextField::setAlignment(NSTextAlignment alignment)
{
    fAlignment = alignment;
}

void NSTextField::setScrollable(bool) { }

NSTextView* NSTextField::currentEditor() const
{
    return nullptr;
}

void NSTextField::drawRect(const NSRect&) { }

NSSecureTextField::NSSecureTextField(const NSRect& frame)
    : NSTextField(frame)
{
}

} // namespace platform
