#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

// Addresses, and the pairs that stand in their queries and in posted forms.
class Url {
public:
    using Pairs = std::vector<std::pair<std::string, std::string>>;

    // An http or https address with a host, and without blanks or control characters.
    static bool IsHttp(std::string_view url);

    // All but letters, digits and -._~ becomes %XX.
    static std::string Escape(std::string_view text);
    // Takes + for a blank, too.
    static std::string Unescape(std::string_view text);

    // "a=1&b=two%20words"
    static std::string ToQuery(const Pairs& pairs);
    static Pairs ParseQuery(std::string_view query);
};

}
