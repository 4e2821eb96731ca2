/*
 * Edits CString texts in place: it trims them, replaces parts, handles accelerators and "^"
 * placeholders, and takes paths apart or joins them. Many methods return the text itself, so calls
 * can be chained. Positions have two measures: Index() and Count() go with characters, while
 * Offset() goes with the bytes of View(). The path methods depend on GetProperPathSplitter(),
 * which looks at the current text, so shortening a path can change its splitter.
 */
#include "foundation/text/CString.h"

#include "foundation/text/NumberText.h"

namespace Teskar {

namespace {

constexpr char32_t kAmpersand = U'&';
constexpr char32_t kEllipsis = 0x2026;

/// Removes leading and trailing characters of a kind.
template <typename IsOfKind> void Trim(CString& text, bool leading, bool trailing, IsOfKind isOfKind)
{
    CStrPos from = text.First();
    CStrPos to = text.End();
    while (leading && from.NotEnd() && isOfKind(from.Character()))
        from.Increment();
    // `to` is tested through the character before it and stops at `from`, so a text made up only
    // of such characters becomes empty and the positions never cross.
    while (trailing && to.Index() > from.Index() && isOfKind(CStrPos(to, -1).Character()))
        to.Decrement();
    if (from.NotBegin() || to.NotEnd())
        text = CString(text, from, to);
}

bool IsSeparator(char32_t character)
{
    return character == U'/' || character == U':';
}

CString HatParam(uint32_t number)
{
    return CString("^").Append(UInt32ToString(number));
}

} // namespace

CString& CString::TrimBlanks(bool leading, bool trailing)
{
    Trim(*this, leading, trailing, [](char32_t c) { return c == U' '; });
    return *this;
}

CString& CString::TrimWhitespace(bool leading, bool trailing)
{
    // Control characters such as tabs, line breaks and nulls count too, but a no-break space
    // (U+00A0) doesn't.
    Trim(*this, leading, trailing, [](char32_t c) { return c <= U' '; });
    return *this;
}

CString& CString::TrimEllipsis()
{
    const uint32_t count = Count();
    if (count >= 1 && GetChar(count - 1) == kEllipsis)
        return TruncateToLength(count - 1);
    // Dots take one byte each, so the three bytes matched here are also three characters. Only one
    // ellipsis is removed per call.
    if (View().ends_with("..."))
        return TruncateToLength(count - 3);
    return *this;
}

CString& CString::RemoveTrailingNulls()
{
    Trim(*this, false, true, [](char32_t c) { return c == 0; });
    return *this;
}

bool CString::IsAllWhiteSpace() const
{
    // Only spaces count, so a tab gives false. An empty text gives true.
    return View().find_first_not_of(' ') == std::string_view::npos;
}

CString& CString::ZeroTerminate()
{
    if (!View().ends_with('\0'))
        Append(char32_t(0));
    return *this;
}

CString& CString::UnZeroTerminate()
{
    if (View().ends_with('\0'))
        TruncateToLength(Count() - 1);
    return *this;
}

CString& CString::AddLineFeeds()
{
    // Expects lone carriage returns: an existing "\r\n" would become "\r\n\n".
    FindAndReplaceAll("\r", "\r\n");
    return *this;
}

CString& CString::ReplaceCharacters(const char32_t* from, const char32_t* to, uint32_t count)
{
    std::u32string result;
    result.reserve(Count());
    bool changed = false;
    for (CStrPos pos = First(); pos.NotEnd();) {
        char32_t character = pos.CharInc();
        // The first match in `from` decides and its replacement isn't looked up again, so one call
        // can swap two characters. A zero in `to` keeps the character.
        for (uint32_t i = 0; i < count; ++i) {
            if (from[i] == character) {
                changed = true;
                character = to[i] != 0 ? to[i] : character;
                break;
            }
        }
        result.push_back(character);
    }
    if (changed)
        AssignUTF32(result.data(), uint32_t(result.size()));
    return *this;
}

CString& CString::RemoveBadFileNameCharacters()
{
    // The path methods below split at a colon if there is no slash.
    const char32_t colon = U':';
    const char32_t hyphen = U'-';
    return ReplaceCharacters(&colon, &hyphen, 1);
}

char32_t CString::ExtractAccelerator() const
{
    // A doubled ampersand stands for a literal one: `pos` is then on the second, and the increment
    // steps over it. "R&&D &File" gives 'F'. An ampersand at the very end has no character to
    // offer, and 0 means that none was found.
    for (CStrPos pos = First(); pos.SearchForward(kAmpersand) && pos.NotLast(); pos.Increment()) {
        const char32_t next = pos.IncChar();
        if (next != kAmpersand)
            return next;
    }
    return 0;
}

CString& CString::RemoveAccelerator()
{
    CStrPos pos = First();
    while (pos.SearchForward(kAmpersand) && pos.NotLast()) {
        // After the removal, `pos` is on the character that followed. If that is an ampersand, the
        // pair has become one literal ampersand and the search goes on, so "R&&D &File" becomes
        // "R&D File".
        Remove(pos, 1);
        if (pos.Character() == kAmpersand) {
            pos.Increment();
            continue;
        }
        // Languages without Latin letters append the accelerator, as in "Open (&O)".
        if (pos.NotFirst() && pos.NotLast()) {
            // Both neighbours exist because of the test above. "Open (&O)" is "Open (O)" by now,
            // and removing three characters from the parenthesis leaves "Open " with its space.
            const CStrPos before(pos, -1);
            if (before.Character() == U'(' && CStrPos(pos, 1).Character() == U')')
                Remove(before, 3);
        }
        break;
    }
    return *this;
}

CString& CString::HideAccelerator()
{
    // Doubled ampersands are what ExtractAccelerator() skips and RemoveAccelerator() turns back
    // into single ones.
    FindAndReplaceAll("&", "&&");
    return *this;
}

CString& CString::ReplaceHatParam(uint32_t number, const CString& text)
{
    const CString placeholder = HatParam(number);
    // Only the first occurrence is filled in, so a number used twice needs two calls.
    CStrPos pos = First();
    // The text can come from an external source, so it must not refer to the texts of others.
    if (pos.SearchForward(placeholder))
        Replace(pos, placeholder.Count(), CString(text).ConvertForeignZString());
    return *this;
}

bool CString::WillReplace(uint32_t number) const
{
    return First().SearchForward(HatParam(number));
}

bool CString::FindAndReplaceNext(CStrPos& from, const CString& find, const CString& replacement)
{
    if (!from.SearchForward(find))
        return false;
    Replace(from, find.Count(), replacement);
    // Continuing behind the replacement keeps a later call from finding `find` inside it, as when
    // "a" becomes "aa".
    from.MoveTo(from.Index() + replacement.Count());
    return true;
}

uint32_t CString::FindAndReplaceAll(const CString& find, const CString& replacement)
{
    // The loop advances by the length of `find`, so an empty one would make no progress.
    if (find.IsEmpty())
        return 0;
    std::string result;
    uint32_t count = 0;
    CStrPos pos = First();
    uint32_t copied = 0;
    while (pos.SearchForward(find)) {
        // The text itself stays unchanged until the end, which keeps `pos` and `copied` valid. For
        // "a&b&" with "&" doubled, the pieces are "a", "&&", "b", "&&" and an empty rest.
        result.append(View(), copied, pos.Offset() - copied);
        result.append(replacement.View());
        pos.MoveTo(pos.Index() + find.Count());
        copied = pos.Offset();
        ++count;
    }
    if (count > 0)
        AssignUTF8(result.append(View(), copied));
    return count;
}

CString CString::FindAndReplaceAllString(const CString& find, const CString& replacement) const
{
    CString result(*this);
    result.FindAndReplaceAll(find, replacement);
    return result;
}

bool CString::CanSplitPath() const
{
    // A lone separator such as "/" is thus left whole by the methods that shorten a path.
    return Count() >= 2;
}

char32_t CString::GetProperPathSplitter() const
{
    // One slash anywhere is enough, so "a:b/c" is split only at the slash.
    return View().find('/') != std::string_view::npos ? U'/' : U':';
}

CString& CString::RemoveTrailingSeparator()
{
    if (CanSplitPath() && IsSeparator(Last().Character()))
        TruncateToLength(Count() - 1);
    return *this;
}

CString& CString::EnsureTrailingSeparator()
{
    if (NotEmpty() && !IsSeparator(Last().Character()))
        Append(GetProperPathSplitter());
    return *this;
}

void CString::PathGetLastSegment(CString& out) const
{
    CString path(*this);
    path.RemoveTrailingSeparator();
    CStrPos pos = path.End();
    // "/a/b/" gives "b". For "/" the splitter is also the last character, so the whole path is
    // returned, as it is when there is no splitter.
    if (pos.SearchBackward(GetProperPathSplitter()) && pos.NotLast())
        out = path.GetStringAfter(CStrPos(pos, 1));
    else
        out = path;
}

void CString::GetExtension(CString& out) const
{
    CString name;
    FileNameExtension(name, out, true);
}

void CString::FileNameExtension(CString& name, CString& extension, bool fromPath) const
{
    CString whole(*this);
    if (fromPath)
        PathGetLastSegment(whole);
    CStrPos dot = whole.End();
    // The last dot counts: "a.tar.gz" gives "a.tar" and "gz", and ".profile" gives an empty name.
    // Taking the last segment first keeps dots in folder names out of this.
    if (dot.SearchBackward(U'.')) {
        name = whole.GetStringBefore(dot);
        extension = whole.GetStringAfter(CStrPos(dot, 1));
    } else {
        name = whole;
        extension.Clear();
    }
}

CString& CString::RemoveFileOrPathSegment()
{
    if (!CanSplitPath())
        return *this;
    RemoveTrailingSeparator();
    CStrPos pos = End();
    if (!pos.SearchBackward(GetProperPathSplitter()))
        return *this;
    if (pos.IsBegin())
        return *this = "/";
    // Remembered, since the shortened path may not contain another separator.
    const char32_t separator = pos.Character();
    TruncateToLength(pos.Index());
    // "/a/b" is cut to "/a" and becomes "/a/", while "a//b" is cut to "a/", which already ends
    // properly.
    if (!IsSeparator(Last().Character()))
        Append(separator);
    return *this;
}

void CString::GetSegments(std::vector<CString>& out, char32_t separator) const
{
    CStrPos start = First();
    // Empty segments are kept, except after a trailing separator: "/a/b/" gives "", "a" and "b".
    // They are added to what `out` already holds.
    for (CStrPos pos = start; pos.SearchForward(separator); start = pos) {
        out.push_back(GetString(start, pos));
        pos.Increment();
    }
    if (start.NotEnd())
        out.push_back(GetStringAfter(start));
}

CString& CString::SetFromSegments(const std::vector<CString>& segments, char32_t separator)
{
    CString path;
    for (size_t i = 0; i < segments.size(); ++i) {
        if (i > 0)
            path.Append(separator);
        path.Append(segments[i]);
    }
    return *this = path;
}

void CString::SegmentsToPath(const CString& server, const CString& share, const CString& drive,
    const std::vector<CString>& folders, const CString& name, CString& out)
{
    std::vector<CString> parts;
    // Empty parts produce the leading backslashes: "", "", "srv", "pub" and "f" join to
    // "\\srv\pub\f". Without a server there is one backslash. An empty `name` makes the path end
    // in a backslash, as in "C:\" for a drive alone.
    if (share.NotEmpty()) {
        parts.emplace_back();
        if (server.NotEmpty()) {
            parts.emplace_back();
            parts.push_back(server);
        }
        parts.push_back(share);
    } else if (drive.NotEmpty()) {
        parts.push_back(CString(drive.GetChar(0)).Append(U':'));
    }
    parts.insert(parts.end(), folders.begin(), folders.end());
    parts.push_back(name);
    out.SetFromSegments(parts, U'\\');
}

} // namespace Teskar
