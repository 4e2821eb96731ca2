#include "platform/controls/NSTextField.h"
#include "platform/controls/NSTextView.h"
#include "platform/controls/TextPeer.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"

#include <QLineEdit>
#include <QWidget>

#include <algorithm>

// The first responder, which gets a window's key events: a view, or the editor of a text field.
namespace platform {

namespace {

bool IsWithin(const NSView* view, const NSView& ancestor)
{
    return view && (view == &ancestor || IsWithin(view->superview(), ancestor));
}

/// Collects the fields that can have the keyboard focus, in the order of the views.
void CollectFields(const NSView& view, std::vector<NSTextField*>& fields)
{
    for (NSView* each : view.subviews()) {
        if (each->isHidden())
            continue;
        auto* field = dynamic_cast<NSTextField*>(each);
        if (field && field->acceptsFirstResponder())
            fields.push_back(field);
        CollectFields(*each, fields);
    }
}

} // namespace

NSTextView* NSWindow::StandardEditor()
{
    if (!fStandardEditor)
        fStandardEditor = new NSTextView;
    return fStandardEditor;
}

NSView* NSWindow::firstResponder()
{
    if (!fIsDialog)
        return fEditor ? fEditor : fFirstResponder;
    // Qt's dialogs manage the keyboard focus themselves.
    auto* const line = qobject_cast<QLineEdit*>(fWidget->focusWidget());
    if (!line)
        return nullptr;
    NSTextView& editor = *StandardEditor();
    if (!editor.fText || editor.fText->Widget() != line)
        editor.Begin(nullptr, TextPeer::Over(*line));
    return &editor;
}

bool NSWindow::makeFirstResponder(NSView* view)
{
    NSView* const old = fFirstResponder;
    // A field that refuses to end editing also requests this.
    if (view == old || (fEditor && view == fEditor))
        return true;
    const Kept keptWindow(this);
    const Kept keptView(view);
    if (old && !ResignResponder(*old))
        return false;
    // The old view may have removed the new one.
    if (view && view->window() != this)
        return false;

    fFirstResponder = view;
    if (!view) {
        if (QWidget* focused = fWidget->focusWidget())
            focused->clearFocus();
        return true;
    }
    // Sets the focus before asking the view, since the view may call this function again.
    view->Widget()->setFocus();
    bool isWilling = false;
    Guarded([&] { isWilling = view->becomeFirstResponder(); });
    if (fFirstResponder == view) {
        auto* const field = dynamic_cast<NSTextField*>(view);
        if (!isWilling)
            ForgetResponder(*view);
        else if (field)
            BeginEditing(*field);
    }
    return isWilling;
}

/// Returns false if the view keeps the keyboard focus, or something else has received it meanwhile.
bool NSWindow::ResignResponder(NSView& view)
{
    bool isWilling = false;
    const Kept kept(&view);
    Guarded([&] {
        auto* const field = fEditor ? dynamic_cast<NSTextField*>(&view) : nullptr;
        isWilling = (!field || field->textShouldEndEditing()) && view.resignFirstResponder();
    });
    if (fFirstResponder != &view)
        isWilling = false;
    if (isWilling)
        EndEditing();
    return isWilling;
}

void NSWindow::BeginEditing(NSTextField& field)
{
    NSTextView* editor = nullptr;
    Guarded([&] { editor = field._fieldEditor(); });
    if (fFirstResponder != &field)
        return;
    EndEditing();
    fEditor = editor ? editor : StandardEditor();
    fEditor->retain();
    fEditor->Begin(&field, field.fText);
    field.fText->Widget()->setFocus();
    // If editing starts with a click, the click sets the caret afterwards. Long texts keep theirs.
    if (fEditor->isFieldEditor())
        fEditor->selectAll();
}

void NSWindow::EndEditing()
{
    if (NSTextView* const editor = std::exchange(fEditor, nullptr)) {
        editor->End();
        editor->release();
    }
}

void NSWindow::ForgetResponder(const NSView& view)
{
    if (!IsWithin(fFirstResponder, view))
        return;
    fFirstResponder = nullptr;
    EndEditing();
    if (QWidget* focused = fWidget->focusWidget())
        focused->clearFocus();
}

NSTextView* NSWindow::fieldEditor(bool create, NSView* object)
{
    if (fEditor)
        return fEditor->editedField() == object ? fEditor : nullptr;
    return create ? StandardEditor() : fStandardEditor;
}

void NSWindow::SelectNextField(bool backwards)
{
    std::vector<NSTextField*> fields;
    CollectFields(*fContentView, fields);
    if (fields.empty())
        return;
    if (backwards)
        std::reverse(fields.begin(), fields.end());
    const auto current = std::find(fields.begin(), fields.end(), fFirstResponder);
    const bool isLast = current == fields.end() || current + 1 == fields.end();
    makeFirstResponder(isLast ? fields.front() : *(current + 1));
}

} // namespace platform
