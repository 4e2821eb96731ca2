#pragma once

#include "foundation/CObjID.h"

namespace Teskar {

// The standard menus and commands. Each kind is numbered consecutively in this order.

extern const CMenuID kMenu_Apple;
extern const CMenuID kMenu_File;
extern const CMenuID kMenu_Edit;
extern const CMenuID kMenu_View;
extern const CMenuID kMenu_Window;
extern const CMenuID kMenu_Help;

extern const CItemID kItem_AppleItems;
extern const CItemID kCmnd_About;
extern const CItemID kCmnd_Help;
extern const CItemID kCmnd_New;
extern const CItemID kCmnd_Open;
extern const CItemID kCmnd_Close;
extern const CItemID kCmnd_Save;
extern const CItemID kCmnd_SaveAs;
extern const CItemID kCmnd_SaveCopyAs;
extern const CItemID kCmnd_Revert;
extern const CItemID kCmnd_Print;
extern const CItemID kCmnd_PageSetup;
extern const CItemID kCmnd_Quit;
extern const CItemID kCmnd_Undo;
extern const CItemID kCmnd_Redo;
extern const CItemID kCmnd_UndoRedo;
extern const CItemID kCmnd_StepBackward;
extern const CItemID kCmnd_StepForward;
extern const CItemID kCmnd_Cut;
extern const CItemID kCmnd_Copy;
extern const CItemID kCmnd_Paste;
extern const CItemID kCmnd_Clear;
extern const CItemID kCmnd_SelectAll;
extern const CItemID kCmnd_SelectNone;
extern const CItemID kCmnd_Preferences;

} // namespace Teskar
