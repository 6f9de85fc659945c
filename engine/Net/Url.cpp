/*
 * Checks web addresses and translates between pairs of text and the form they take in a query.
 * ToQuery and ParseQuery escape and unescape names and values one by one, so that a & or = within
 * them isn't taken for a separator.
 */
#include "engine/Net/Url.h"

#include <charconv>

namespace Engine {

bool Url::IsHttp(std::string_view url) {
    if (!url.starts_with("http://") && !url.starts_with("https://")) return false;
    const std::string_view rest = url.substr(url.find("//") + 2);
    if (rest.empty() || rest.find_first_of("/?#:") == 0) return false;
    return std::ranges::none_of(rest, [](unsigned char c) { return c <= ' ' || c == 127; });
}

std::string Url::Escape(std::string_view text) {
    constexpr const char* Digits = "0123456789ABCDEF";
    std::string escaped;
    // Unsigned, since a negative char would be out of range for isalnum and for Digits. A blank,
    // 0x20, becomes %20.
    for (const unsigned char c : text) {
        if ((c < 128 && std::isalnum(c)) || c == '-' || c == '.' || c == '_' || c == '~') {
            escaped += char(c);
        } else {
            escaped += {'%', Digits[c >> 4], Digits[c & 15]};
        }
    }
    return escaped;
}

std::string Url::Unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); i++) {
        const char* digits = text.data() + i + 1;
        unsigned char code = 0;
        // Both digits must be there and be hexadecimal; else the % stands for itself, as in "%4"
        // or "%zz".
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2) {
            plain += char(code);
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

std::string Url::ToQuery(const Pairs& pairs) {
    std::string query;
    for (const auto& [name, value] : pairs)
        query += (query.empty() ? "" : "&") + Escape(name) + "=" + Escape(value);
    return query;
}

Url::Pairs Url::ParseQuery(std::string_view query) {
    Pairs pairs;
    while (!query.empty()) {
        const std::string_view pair = query.substr(0, query.find('&'));
        query.remove_prefix(std::min(pair.size() + 1, query.size()));
        if (pair.empty()) continue;
        // Splits at the first =: "a=b=c" gives a and b=c, and "a" alone gets an empty value.
        const size_t equals = pair.find('=');
        pairs.emplace_back(Unescape(pair.substr(0, equals)),
                           equals == pair.npos ? std::string() : Unescape(pair.substr(equals + 1)));
    }
    return pairs;
}

}
