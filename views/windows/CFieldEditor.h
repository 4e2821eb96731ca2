#pragma once

#include "platform/controls/NSTextView.h"

namespace Teskar {

class CEditedField;

/// The editor that the text fields of a window share. The field that it edits gets every key before the text
/// does.
class CFieldEditor : public platform::NSTextView {
public:
    CFieldEditor();

    /// Null detaches the editor from its field.
    void SetEdit(CEditedField* edit) { fEdit = edit; }
    CEditedField* Edit() const { return fEdit; }

    void keyDown(platform::NSEvent* event) override;
    bool performKeyEquivalent(platform::NSEvent* event) override;
    void insertNewline() override;

private:
    CEditedField* fEdit = nullptr;
};

} // namespace Teskar
