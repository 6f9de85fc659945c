#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Digests, signatures and ids as the game's peers want them written. Texts are taken as their bytes.

// 32 upper-case hexadecimal digits. For comparing contents only, never for anything secret.
std::string Md5(std::string_view data);
std::string HmacSha1Base64(std::string_view key, std::string_view data);
// 64 lower-case hexadecimal digits.
std::string HmacSha256(std::string_view key, std::string_view data);

std::string ToBase64(std::string_view data);
// Nothing if the text is not Base64 from end to end.
std::optional<std::string> FromBase64(std::string_view text);

// A fresh id that nobody can guess, whatever the game's random numbers are seeded with:
// "3f2504e0-4f89-41d3-9a0c-0305e82c3301".
std::string NewGuid();
bool IsGuid(std::string_view text);

}
