/*
 * Converts text between UTF-16 and numbered 8-bit encodings with ICU. Both directions turn the
 * number into a converter name, open a converter for that one call, fill a buffer of worst-case
 * size and cut it to the length ICU returns. The functions at the end only choose or reduce
 * encoding numbers.
 */
#include "platform/text/TextEncoding.h"

#include <unicode/ucnv.h>

namespace platform {

namespace {

// ICU uses 32-bit lengths, and the result can need eight times as much space.
constexpr size_t kMaximumTextLength = INT32_MAX / 8 - 10;

// The number is matched whole, so one with higher bits set, such as 0x10001, gets null.
// OpenConverter then returns a null converter, and the conversions return an empty text.
const char* ConverterName(TextEncoding encoding)
{
    switch (encoding) {
    case 0:
        return "macintosh";
    case 1:
        return "Shift_JIS";
    case 2:
    case kCFStringEncodingUTF8:
        return "UTF-8";
    case 3:
        return "EUC-KR";
    // In these two, letters have the same codes as in the Mac encodings.
    case 4:
        return "ISO-8859-6";
    case 5:
        return "ISO-8859-8";
    case 6:
        return "x-mac-greek";
    case 7:
        return "x-mac-cyrillic";
    case 25:
        return "EUC-CN";
    case 29:
        return "x-mac-centraleurroman";
    case 35:
        return "x-mac-turkish";
    default:
        return nullptr;
    }
}

icu::LocalUConverterPointer OpenConverter(TextEncoding encoding)
{
    const char* name = ConverterName(encoding);
    if (!name)
        return icu::LocalUConverterPointer();
    UErrorCode status = U_ZERO_ERROR;
    icu::LocalUConverterPointer converter(ucnv_open(name, &status));
    // Fallbacks are one-way mappings to similar characters; without them, more characters would
    // end up as the substitute.
    if (converter.isValid())
        ucnv_setFallback(converter.getAlias(), true);
    return converter;
}

} // namespace

std::string ConvertFromUnicodeToText(std::u16string_view text, TextEncoding encoding)
{
    const icu::LocalUConverterPointer converter = OpenConverter(encoding);
    if (converter.isNull() || text.size() > kMaximumTextLength)
        return {};
    UErrorCode status = U_ZERO_ERROR;
    ucnv_setSubstString(converter.getAlias(), u"?", 1, &status);
    const int32_t units = int32_t(text.size());
    // The macro gives (units + 10) times the character size, which is why the length limit
    // subtracts 10: at 8 bytes per character, the size still fits in 32 bits.
    std::string result(UCNV_GET_MAX_BYTES_FOR_STRING(units, ucnv_getMaxCharSize(converter.getAlias())), '\0');
    result.resize(ucnv_fromUChars(
        converter.getAlias(), result.data(), int32_t(result.size()), text.data(), units, &status));
    return result;
}

std::u16string ConvertFromTextToUnicode(std::string_view text, TextEncoding encoding)
{
    const icu::LocalUConverterPointer converter = OpenConverter(encoding);
    if (converter.isNull() || text.size() > kMaximumTextLength)
        return {};
    UErrorCode status = U_ZERO_ERROR;
    const int32_t bytes = int32_t(text.size());
    std::u16string result(2 * text.size(), u'\0');
    result.resize(ucnv_toUChars(
        converter.getAlias(), result.data(), int32_t(result.size()), text.data(), bytes, &status));
    return result;
}

TextEncoding CFStringGetSystemEncoding()
{
    return kCFStringEncodingUTF8;
}

TextEncoding GetApplicationTextEncoding()
{
    return 0;
}

TextEncoding GetTextEncodingBase(TextEncoding encoding)
{
    return encoding & 0xFFFF;
}

TextEncoding UpgradeScriptInfoToTextEncoding(int16_t script)
{
    // Other scripts keep their number, so 1 stays 1. A different negative one, such as -2, becomes
    // a large number without a converter.
    return script == kSystemScript ? CFStringGetSystemEncoding() : TextEncoding(script);
}

} // namespace platform
