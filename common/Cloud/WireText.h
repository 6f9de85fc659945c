#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Json.h"

#include <optional>

// What both ends of the game server's protocol agree on.
namespace Common::Wire {

// The codes of refusals, which are those of gRPC.
enum Code {
    InvalidArgument = 3,
    NotFound = 5,
    AlreadyExists = 6,
    PermissionDenied = 7,
    FailedPrecondition = 9,
    Internal = 13,
    Unauthenticated = 16,
};

Json ObjectOf(std::initializer_list<Json::Member> members);
Json ArrayOf(const std::vector<std::string>& texts);

// Messages leave out what is 0, false or empty, and may write a number as a text. A value of another kind than the one
// asked for is a JsonError.
std::string TextOf(const Json& value);
int64_t NumberOf(const Json& value);
bool FlagOf(const Json& value);
const std::vector<Json>& ItemsOf(const Json& value);

// Null where the text is no JSON.
Json ParseOrNull(std::string_view text);
// The same value with the members of every object in one order: shorter names first.
Json Sorted(const Json& value);

// The parts of a token.
std::string ToBase64Url(std::string_view data);
std::optional<std::string> FromBase64Url(std::string text);

}
