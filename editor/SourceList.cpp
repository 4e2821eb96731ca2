/*
 * Gives each photograph a short, unique name and describes them all as text for the plug-in.
 * NameSources has to run before SourceList, which joins that name, rather than the original file
 * name, to the photograph's folder. Each field of a line is a key, a colon and a value, and ends
 * with a tab.
 */
#include "editor/SourceList.h"

#include "editor/NumberText.h"

#include <QString>

#include <filesystem>
#include <set>
#include <string_view>

namespace editor {

namespace {

constexpr int kNameUnits = 63;

/// Shortens long names in the middle, since the names in a series of photographs differ at the end.
QString Shortened(const QString& name)
{
    if (name.size() <= kNameUnits)
        return name;
    // 31 units from either end and the ellipsis make 63. A cut through a surrogate pair drops the
    // half that would remain, so the name may be one or two units shorter.
    constexpr int kKept = kNameUnits / 2;
    const bool splitsFirst = name[kKept - 1].isHighSurrogate();
    const bool splitsLast = name[name.size() - kKept].isLowSurrogate();
    return name.left(kKept - splitsFirst) + QChar(0x2026) + name.right(kKept - splitsLast);
}

// Works on bytes: a space becomes %20 and a UTF-8 "é" becomes %C3%A9. Tabs, colons and line breaks
// are escaped as well, so they can't split a field, and so is the percent sign itself.
std::string Escaped(const std::string& text)
{
    static constexpr char kDigits[] = "0123456789ABCDEF";
    static constexpr std::string_view kPlain
        = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz/._-";
    std::string escaped;
    for (const unsigned char c : text) {
        if (kPlain.find(char(c)) != kPlain.npos)
            escaped += char(c);
        else
            escaped += { '%', kDigits[c >> 4], kDigits[c & 15] };
    }
    return escaped;
}

} // namespace

void NameSources(std::span<Source> sources)
{
    std::set<QString> taken;
    for (Source& source : sources) {
        const std::string fileName = std::filesystem::path(source.path).filename();
        const QString plain = QString::fromStdString(fileName).normalized(QString::NormalizationForm_C);
        QString name = Shortened(plain);
        // A second "a.jpg" becomes "2 a.jpg". The number goes in front of the full name, which is
        // then shortened again, so the number survives and the limit still holds.
        for (int number = 2; !taken.insert(name).second; ++number)
            name = Shortened(QString::number(number) + ' ' + plain);
        source.name = name.toStdU16String();
    }
}

std::string SourceList(std::span<const Source> sources, int width, int height, int depth)
{
    std::string list;
    const auto add
        = [&list](const char* key, const std::string& value) { list += key + (':' + value) + '\t'; };
    for (size_t i = 0; i < sources.size(); ++i) {
        const Source& source = sources[i];
        const auto folder = std::filesystem::absolute(source.path).parent_path();
        add("fWidth", std::to_string(width));
        add("fHeight", std::to_string(height));
        add("fAspectRatio", "1");
        add("fDepth", std::to_string(depth));
        add("fConnectedTo", "-1");
        add("fLayerID", std::to_string(i + 1));
        add("fExposure", NumberText(source.exposure.time));
        add("fAperture", NumberText(source.exposure.aperture));
        add("fISOValue", NumberText(source.exposure.iso));
        add("fFullName", Escaped(folder / QString::fromStdU16String(source.name).toStdString()));
        add("fCameraID", source.camera);
        list += '\n';
    }
    return list;
}

} // namespace editor
