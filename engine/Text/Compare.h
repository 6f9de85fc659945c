#pragma once
#include <string>
#include <string_view>

namespace Engine {

// Comparison of texts, the same in every locale. Byte by byte is what == and < already do.
bool EqualsIgnoreCase(std::string_view a, std::string_view b);
bool ContainsIgnoreCase(std::string_view text, std::string_view part);
bool StartsWithIgnoreCase(std::string_view text, std::string_view start);

std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

// The one order in which names are listed, as in a dictionary: "apple", "Apple", "Äpfel", "bear". Below 0 if
// a comes first, 0 only for equal texts.
int CompareNames(std::string_view a, std::string_view b);

// For std::sort and std::map.
struct NameOrder {
    bool operator()(std::string_view a, std::string_view b) const { return CompareNames(a, b) < 0; }
};

}
