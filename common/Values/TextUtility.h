#pragma once
#include "common/Namespaces.h"

#include <string>
#include <vector>

namespace Common {

class TextUtility {
public:
    // Wherever it stands, not only at the ends.
    static std::string TrimAllWhitespace(std::string_view input);
    // Whether a stored text holds anything: neither empty nor an empty object. It is not parsed.
    static bool ValidJson(std::string_view json);
    // "Player #65432", from the id's last digits.
    static std::string IdToFallbackPlayerName(std::string_view uuid);

    // A letter may take several bytes.
    static int CountLetters(std::string_view text);
    // A name of the server's, on one line and no longer than this.
    static std::string ShownName(std::string_view name, int mostLetters);
    // Empty pieces are kept; an empty text has no pieces.
    static std::vector<std::string> Split(std::string_view text, char separator);
    static std::string Join(const std::vector<std::string>& pieces, std::string_view separator);
    // As content writes a text: itself, or "@Table/key".
    static std::string Localise(const std::string& text);
};

}
