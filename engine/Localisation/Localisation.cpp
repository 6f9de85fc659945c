/*
 * Answers a text by table and entry in the selected locale, reading a table when it is first
 * needed and keeping it. Everything works on one shared state: the locale, the loader, the tables
 * read so far, the entries reported as missing and the event. A lookup goes from Find or Has
 * through FindInAny, which walks the fallback locales, to FindIn, which calls the loader if the
 * table is not held yet. SelectLocale sets the locale and the number symbols before it raises the
 * event, so listeners already see the new ones.
 */
#include "engine/Localisation/Localisation.h"

#include "engine/Content/Pack.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Json.h"
#include "engine/Core/Log.h"
#include "engine/Localisation/PretendedLocale.h"
#include "engine/Text/Format.h"
#include "engine/Text/Numbers.h"
#include <unicode/dcfmtsym.h>
#include <unicode/decimfmt.h>
#include <unicode/locid.h>
#include <unicode/uloc.h>

namespace Engine {

namespace {

using Table = std::unordered_map<std::string, std::string>;

std::optional<std::string> ReadPacked(const std::string& locale, const std::string& table) {
    const std::string name = Format("texts/{0}/{1}.json", locale, table);
    if (!Pack::Game().Exists(name)) return {};
    return Pack::Game().Read(name);
}

struct State {
    std::string locale = Localisation::DefaultLocale;
    Localisation::Loader loader = ReadPacked;
    // By locale and table.
    std::map<std::pair<std::string, std::string>, Table> tables;
    // Holds "Shop/free_offer" and the like once Find has reported them, so that a text asked for
    // again does not fill the log.
    std::set<std::string> missing;
    Event<> changed;
};

AppStatic<State> state;

// Content is checked when it is packed, so what is wrong here came later: it is told, and the rest of the
// table serves.
Table ReadTable(const std::string& locale, const std::string& name) {
    const auto text = state->loader(locale, name);
    Table table;
    // Without a file the table is empty. FindIn keeps it like any other, so the loader is not
    // asked for it again.
    if (!text) return table;
    try {
        const Json json = Json::Parse(*text);
        for (const auto& [entry, value] : json.Members()) table[entry] = value.AsText();
    } catch (const JsonError& error) {
        Log::Error(Format("Texts {0}/{1}, line {2}: {3}", locale, name, error.line, error.what()));
    }
    return table;
}

// The pointer leads into the kept table. Tables read later do not move it, since both maps leave
// their elements in place, but it is valid only until SetLoader clears them.
const std::string* FindIn(const std::string& locale, const std::string& table, const std::string& entry) {
    auto found = state->tables.find({locale, table});
    if (found == state->tables.end())
        found = state->tables.emplace(std::pair(locale, table), ReadTable(locale, table)).first;
    const auto text = found->second.find(entry);
    return text == found->second.end() ? nullptr : &text->second;
}

std::string Narrow(const icu::UnicodeString& text) {
    std::string narrow;
    return text.toUTF8String(narrow);
}

NumberSymbols SymbolsOf(const std::string& locale) {
    // The game's fonts and counters know the digits 0 to 9 only.
    const icu::Locale wanted = icu::Locale::createFromName((locale + "@numbers=latn").c_str());
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<icu::NumberFormat> plain(icu::NumberFormat::createInstance(wanted, status));
    const std::unique_ptr<icu::NumberFormat> money(icu::NumberFormat::createCurrencyInstance(wanted, status));
    // The factories promise no more than a NumberFormat, while symbols, group sizes and affixes
    // belong to DecimalFormat. If either cast or the creation fails, the default symbols are
    // returned.
    const auto* const numbers = dynamic_cast<const icu::DecimalFormat*>(plain.get());
    const auto* const prices = dynamic_cast<const icu::DecimalFormat*>(money.get());
    NumberSymbols symbols;
    if (U_FAILURE(status) || !numbers || !prices) return symbols;
    const icu::DecimalFormatSymbols& signs = *numbers->getDecimalFormatSymbols();
    symbols.group = Narrow(signs.getConstSymbol(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol));
    symbols.decimal = Narrow(signs.getConstSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol));
    symbols.minus = Narrow(signs.getConstSymbol(icu::DecimalFormatSymbols::kMinusSignSymbol));
    symbols.firstGroup = numbers->getGroupingSize();
    // Without a secondary size all groups are alike: a first size of 3 gives 1,234,567. With sizes
    // 3 and 2 it is 12,34,567.
    symbols.otherGroups =
        numbers->getSecondaryGroupingSize() > 0 ? numbers->getSecondaryGroupingSize() : symbols.firstGroup;
    icu::UnicodeString affix;
    // ICU writes into affix and returns it. Narrow copies the result at once, so the same string
    // can serve the suffix.
    symbols.moneyPrefix = Narrow(prices->getPositivePrefix(affix));
    symbols.moneySuffix = Narrow(prices->getPositiveSuffix(affix));
    symbols.moneyDecimals = prices->getMaximumFractionDigits();
    return symbols;
}

}

bool Localisation::SelectLocale(std::string_view given) {
    const std::string locale(given);
    const icu::Locale wanted = icu::Locale::createFromName(locale.c_str());
    // ICU takes any name; a language that it can call by name exists.
    icu::UnicodeString name;
    // Where ICU has no English name for a language, it gives back the code itself, so a name equal
    // to the code means an unknown language.
    if (wanted.isBogus() || *wanted.getLanguage() == 0 ||
        wanted.getDisplayLanguage(icu::Locale::getEnglish(), name) ==
            icu::UnicodeString(wanted.getLanguage())) {
        Log::Warning(Format("There is no locale \"{0}\".", locale));
        return false;
    }
    if (locale == state->locale) return true;
    state->locale = locale;
    SetSelectedNumberSymbols(SymbolsOf(locale));
    state->changed();
    return true;
}

const std::string& Localisation::Locale() {
    return state->locale;
}

std::string Localisation::Language() {
    return icu::Locale::createFromName(state->locale.c_str()).getLanguage();
}

Event<>& Localisation::LanguageChanged() {
    return state->changed;
}

std::string Localisation::DeviceLocale() {
    if (!pretendedLocale->empty()) return *pretendedLocale;
    const icu::Locale& device = icu::Locale::getDefault();
    const std::string language = device.getLanguage();
    const std::string region = device.getCountry();
    // ICU turns the plain "C" locale of a system into one with the variant POSIX, which tells
    // nothing of the user's language.
    if (language.empty() || std::strcmp(device.getVariant(), "POSIX") == 0) return DefaultLocale;
    return region.empty() ? language : language + "-" + region;
}

static const std::string* FindInAny(const std::string& table, const std::string& entry) {
    const std::string& locale = state->locale;
    // With "de-AT" selected, the order is de-AT, de, en-US. A locale without a hyphen comes twice,
    // and the second look finds its table already kept.
    for (const std::string& source :
         {locale, locale.substr(0, locale.find('-')), std::string(Localisation::DefaultLocale)}) {
        if (const std::string* const text = FindIn(source, table, entry)) return text;
    }
    return nullptr;
}

bool Localisation::Has(const std::string& table, const std::string& entry) {
    return FindInAny(table, entry) != nullptr;
}

const std::string* Localisation::Find(const std::string& table, const std::string& entry) {
    if (const std::string* const text = FindInAny(table, entry)) return text;
    if (state->missing.insert(table + "/" + entry).second)
        Log::Error(Format("There is no text {0}/{1}.", table, entry));
    return nullptr;
}

void Localisation::SetLoader(Loader loader) {
    state->loader = std::move(loader);
    // What was read or found missing came from the former loader. No event is raised here, so
    // whoever shows a text has to ask again.
    state->tables.clear();
    state->missing.clear();
}

}
