/*
 * Keeps the push button highlighted in its window for as long as the native mouseDown() runs.
 */
#include "controls/buttons/CNativePushButton.h"

#include "app/DisposeLater.h"
#include "controls/buttons/CPushButton.h"
#include "views/windows/CWindow.h"

namespace Teskar {

CNativePushButton::CNativePushButton(CPushButton& button)
    : fButton(&button)
{
}

void CNativePushButton::mouseDown(platform::NSEvent* event)
{
    const CEventScope scope;
    HighlightInWindow(fButton);
    NSButton::mouseDown(event);
    HighlightInWindow(nullptr);
}

void CNativePushButton::HighlightInWindow(const CPushButton* button)
{
    // The click may have closed the window.
    Guarded([=, this] {
        // Forget() may have cleared fButton during the click, so it's read again here and not
        // taken from the argument.
        if (CWindow* window = fButton ? fButton->GetWindow() : nullptr)
            window->HighlightDefaultButton(button);
    });
}

} // namespace Teskar
