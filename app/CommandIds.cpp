#include "app/CommandIds.h"

namespace Teskar {

const CMenuID kMenu_Apple("teskar/menu/apple");
const CMenuID kMenu_File("teskar/menu/file");
const CMenuID kMenu_Edit("teskar/menu/edit");
const CMenuID kMenu_View("teskar/menu/view");
const CMenuID kMenu_Window("teskar/menu/window");
const CMenuID kMenu_Help("teskar/menu/help");

const CItemID kItem_AppleItems("teskar/item/appleItems");
const CItemID kCmnd_About("teskar/command/about");
const CItemID kCmnd_Help("teskar/command/help");
const CItemID kCmnd_New("teskar/command/new");
const CItemID kCmnd_Open("teskar/command/open");
const CItemID kCmnd_Close("teskar/command/close");
const CItemID kCmnd_Save("teskar/command/save");
const CItemID kCmnd_SaveAs("teskar/command/saveAs");
const CItemID kCmnd_SaveCopyAs("teskar/command/saveCopyAs");
const CItemID kCmnd_Revert("teskar/command/revert");
const CItemID kCmnd_Print("teskar/command/print");
const CItemID kCmnd_PageSetup("teskar/command/pageSetup");
const CItemID kCmnd_Quit("teskar/command/quit");
const CItemID kCmnd_Undo("teskar/command/undo");
const CItemID kCmnd_Redo("teskar/command/redo");
const CItemID kCmnd_UndoRedo("teskar/command/undoRedo");
const CItemID kCmnd_StepBackward("teskar/command/stepBackward");
const CItemID kCmnd_StepForward("teskar/command/stepForward");
const CItemID kCmnd_Cut("teskar/command/cut");
const CItemID kCmnd_Copy("teskar/command/copy");
const CItemID kCmnd_Paste("teskar/command/paste");
const CItemID kCmnd_Clear("teskar/command/clear");
const CItemID kCmnd_SelectAll("teskar/command/selectAll");
const CItemID kCmnd_SelectNone("teskar/command/selectNone");
const CItemID kCmnd_Preferences("teskar/command/preferences");

} // namespace Teskar
