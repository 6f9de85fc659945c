/*
 * Answers what is wrong with one member of a remote record as a text that begins with the member's
 * name, or with an empty text where nothing is. Members left empty pass. The checks of the records
 * hand these texts on, and a text that isn't empty gets the record refused.
 */
#include "common/RemoteConfig/Mistakes.h"

#include "common/Purchases/IAPManager.h"
#include "engine/Localisation/Localisation.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Text/Format.h"
#include "engine/Time/DateTime.h"

namespace Common {

std::string Mistakes::InTimes(const Member& start, const Member& end, std::string_view format) {
    for (const Member& member : {start, end}) {
        if (!member.text.empty() && !DateTime::Parse(member.text, format))
            return Format("{0}: expected a time of the form {1}, found \"{2}\"", member.name, format,
                          member.text);
    }
    // The loop has returned for any given time that doesn't parse, so both results can be
    // dereferenced here. Equal times are a mistake too: 7:00 AM to 7:00 AM is reported under the
    // end's name.
    const bool isInOrder = start.text.empty() || end.text.empty() ||
                           *DateTime::Parse(start.text, format) < *DateTime::Parse(end.text, format);
    return isInOrder
               ? ""
               : Format("{0}: expected a time after {1}, found \"{2}\"", end.name, start.name, end.text);
}

std::string Mistakes::InText(std::string_view name, const LocalisedText& text) {
    return text.IsEmpty() || Localisation::Has(text.Table(), text.Entry())
               ? ""
               : Format("{0}: the game has no text \"{1}\"", name, text.Path());
}

std::string Mistakes::InProduct(const Member& product) {
    return product.text.empty() || IAPManager::InCatalog(product.text) != nullptr
               ? ""
               : Format("{0}: there is no product \"{1}\"", product.name, product.text);
}

}
