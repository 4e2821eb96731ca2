#pragma once

namespace Teskar {

class CString;

/// An undo history, which a process can provide. Undo and Redo only use it after the program has called
/// `CProcess::GetTaskStack` for the first time.
class CTaskStack {
public:
    virtual ~CTaskStack() = default;

    virtual bool CanUndo() const = 0;
    virtual bool CanRedo() const = 0;
    /// The texts of the menu items. If there is nothing to undo or redo, they return false, which disables
    /// the item; an empty text keeps the item's own.
    virtual bool GetUndoText(CString& text) const = 0;
    virtual bool GetRedoText(CString& text) const = 0;
    /// Whether the toggle would undo.
    virtual bool UndoIsNext() const = 0;
    virtual void Undo() = 0;
    virtual void Redo() = 0;
    virtual void UndoRedo() = 0;
};

} // namespace Teskar
