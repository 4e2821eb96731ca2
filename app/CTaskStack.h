#pragma once

namespace Teskar {

class CString;

/// An undo history, which a process can provide.
class CTaskStack {
public:
    virtual ~CTaskStack() = default;

    virtual bool CanUndo() const = 0;
    virtual bool CanRedo() const = 0;
    /// The texts of the menu items; returns false if there is none.
    virtual bool GetUndoText(CString& text) const = 0;
    virtual bool GetRedoText(CString& text) const = 0;
    /// Whether the toggle would undo.
    virtual bool UndoIsNext() const = 0;
    virtual void Undo() = 0;
    virtual void Redo() = 0;
    virtual void UndoRedo() = 0;
};

} // namespace Teskar
