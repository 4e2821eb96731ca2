/*
 * Compares UTF-16 texts with ICU collators. Both entry points keep their own static set of
 * collators and share Compare, which picks one by the case and diacritic bits of the options.
 * Width isn't left to a collator: with that bit set, both texts are first rewritten in their usual
 * width. Once built, the collators are only read, which lets threads share them.
 */
#include "platform/text/Collation.h"

#include "platform/text/CFLocale.h"

#include <unicode/coll.h>
#include <unicode/normalizer2.h>

#include <memory>
#include <string>

namespace platform {

namespace {

/// The collators for a language, one for each combination of case and diacritic sensitivity.
class Collators {
public:
    // Primary strength ignores case and diacritics alike, so keeping case while ignoring
    // diacritics needs the separate case level: in fAnyDiacritic, "e" equals "é" but not "E".
    // Secondary strength in fAnyCase does the opposite.
    explicit Collators(const icu::Locale& locale)
        : fExact(Make(locale, UCOL_IDENTICAL, UCOL_OFF))
        , fAnyCase(Make(locale, UCOL_SECONDARY, UCOL_OFF))
        , fAnyDiacritic(Make(locale, UCOL_PRIMARY, UCOL_ON))
        , fAnyLetterForm(Make(locale, UCOL_PRIMARY, UCOL_OFF))
    {
    }

    const icu::Collator* For(uint32_t options) const
    {
        const bool anyDiacritic = options & kUCCollateDiacritInsensitive;
        if (options & kUCCollateCaseInsensitive)
            return anyDiacritic ? fAnyLetterForm.get() : fAnyCase.get();
        return anyDiacritic ? fAnyDiacritic.get() : fExact.get();
    }

private:
    using Owner = std::unique_ptr<const icu::Collator>;

    static Owner Make(const icu::Locale& locale, UColAttributeValue strength, UColAttributeValue caseLevel)
    {
        UErrorCode status = U_ZERO_ERROR;
        std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(locale, status));
        if (U_FAILURE(status))
            return nullptr;
        collator->setAttribute(UCOL_STRENGTH, strength, status);
        collator->setAttribute(UCOL_CASE_LEVEL, caseLevel, status);
        // Spaces and punctuation get primary weights, so they count even at the weakest strength.
        collator->setAttribute(UCOL_ALTERNATE_HANDLING, UCOL_NON_IGNORABLE, status);
        collator->setAttribute(UCOL_NORMALIZATION_MODE, UCOL_ON, status);
        return collator;
    }

    Owner fExact, fAnyCase, fAnyDiacritic, fAnyLetterForm;
};

// From U+FF00, only wide and narrow forms have a decomposition, and it is always a single unit.
std::u16string InUsualWidth(std::u16string_view text)
{
    UErrorCode status = U_ZERO_ERROR;
    const icu::Normalizer2* forms = icu::Normalizer2::getNFKCInstance(status);
    std::u16string result(text);
    icu::UnicodeString usual;
    for (char16_t& unit : result) {
        // U+3000, the wide space, lies below the range and is named separately. A unit without a
        // decomposition stays as it is; U+FF21 becomes "A".
        if ((unit >= 0xFF00 || unit == 0x3000) && forms->getRawDecomposition(unit, usual))
            unit = usual[0];
    }
    return result;
}

int Compare(
    const Collators& collators, uint32_t options, std::u16string_view first, std::u16string_view second)
{
    const icu::Collator* collator = collators.For(options);
    if (!collator)
        return -1;
    if (options & kUCCollateWidthInsensitive) {
        // Without clearing the bit, the call below would repeat forever. The converted texts are
        // temporaries that live until it returns.
        options &= ~kUCCollateWidthInsensitive;
        return Compare(collators, options, InUsualWidth(first), InUsualWidth(second));
    }
    UErrorCode status = U_ZERO_ERROR;
    return collator->compare(
        first.data(), int32_t(first.size()), second.data(), int32_t(second.size()), status);
}

} // namespace

int UCCompareTextDefault(uint32_t options, std::u16string_view first, std::u16string_view second)
{
    // Built on the first call, so the language read then stays in use until the program ends.
    static const Collators collators(icu::Locale(CFLocaleCopyCurrent().identifier.c_str()));
    return Compare(collators, options, first, second);
}

int UCCompareTextNoLocale(uint32_t options, std::u16string_view first, std::u16string_view second)
{
    static const Collators collators(icu::Locale::getRoot());
    return Compare(collators, options, first, second);
}

} // namespace platform
