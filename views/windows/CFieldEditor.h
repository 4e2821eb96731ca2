#pragma once

#include "platform/controls/NSTextView.h"

namespace Teskar {

class CEditedField;

/// The editor shared by the text fields of a window. The field being edited receives every key before the
/// text does.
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
