#pragma once
#include "engine/Core/Event.h"
#include <optional>

namespace Engine {

// The selected locale and the tables of texts in it. A table is a file texts/<locale>/<Table>.json of entries
// and texts; it is read at its first use. Where a locale lacks an entry, its language's own tables are asked,
// then those of the default locale. Widgets show texts through LocalisedText and never ask here.
class Localisation {
public:
    static constexpr const char* DefaultLocale = "en-US";

    // "en-US", "ar-DE". Numbers are written its way from now on; LanguageChanged is raised if it is another
    // than before. False, and nothing happens, if there is no such locale.
    static bool SelectLocale(std::string_view locale);
    static const std::string& Locale();
    // "en"
    static std::string Language();
    static Event<>& LanguageChanged();

    // The locale that the device is set to.
    static std::string DeviceLocale();

    // The text as the table has it. None if no locale in question has the entry; that is logged once.
    static const std::string* Find(const std::string& table, const std::string& entry);
    static bool Has(const std::string& table, const std::string& entry); // logs nothing

    // Where tables are read from: answers the file's text, or nothing where there is none. The packed content
    // unless another is set.
    using Loader =
        std::function<std::optional<std::string>(const std::string& locale, const std::string& table)>;
    static void SetLoader(Loader loader);
};

}
