/*
 * Gives a menu command a picture and, if asked for, a bold title. The picture is drawn when the
 * native item is made, while the bold title is built again each time the title is shown.
 */
#include "controls/menus/CIconCommandItem.h"

#include "platform/drawing/IconServices.h"
#include "platform/drawing/NSAttributedString.h"
#include "platform/drawing/NSFont.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "platform/drawing/NSImage.h"

namespace Teskar {

namespace {

constexpr int kSide = 16;

CRetained<platform::NSImage> MakePicture(const CMaskIcon& icon)
{
    auto picture = CRetained<platform::NSImage>::Adopt(new platform::NSImage(kSide, kSide));
    // Locking the focus makes the picture the current graphics context, which the icon is then
    // drawn into.
    picture->lockFocus();
    platform::PlotIconRefInContext(platform::NSGraphicsContext::currentContext()->graphicsPort(),
        { {}, { kSide, kSide } }, platform::kAlignNone, platform::kTransformNone, icon.IconRef());
    picture->unlockFocus();
    return picture;
}

} // namespace

CIconCommandItem::CIconCommandItem(const CMaskIcon& icon, const CString& title, const CKeyCommand& command,
    CItemID id, CFlags<uint32_t> options)
    : CCommandItem(title, command, id, options)
    , fIcon(icon)
{
}

CRetained<platform::NSMenuItem> CIconCommandItem::MakeNativeItem()
{
    auto item = CCommandItem::MakeNativeItem();
    if (fIcon.IconRef())
        item->setImage(MakePicture(fIcon).Get());
    return item;
}

void CIconCommandItem::ShowTitle(platform::NSMenuItem& item) const
{
    // This has to come first, because the bold title is made from the text that the native item
    // has afterwards.
    CCommandItem::ShowTitle(item);
    if (!fOptions.Has(kMenuItem_BoldTitle))
        return;
    auto& fonts = *platform::NSFontManager::sharedFontManager();
    // A size of 0 stands for the default size of the menu font.
    platform::NSFont* font = platform::NSFont::menuFontOfSize(0);
    font = fonts.convertFontToHaveTrait(
        fonts.convertFontToSize(font, font->pointSize() + 1), platform::NSBoldFontMask);
    const auto title = CRetained<platform::NSAttributedString>::Adopt(
        new platform::NSAttributedString(std::string_view(item.title()), font));
    item.setAttributedTitle(title.Get());
}

} // namespace Teskar
