#pragma once
#include "common/Cloud/IAuthenticationService.h"
#include "local/Server/Realm.h"

// The built-in server's users: how they sign in, their tokens, names and friends.
namespace Local::Accounts {

// What a sign-in stand-in hands out for this identity. The built-in server accepts no other provider's token, and no
// other server accepts this. One of Google can be spent once.
std::string PracticeToken(AuthTypes provider, std::string_view identity);

// Fills in who calls; false for a token that is forged or too old, or whose user is deleted or banned.
bool Identify(Call& call, const std::string& token);
// In a time that does not tell where they differ.
bool IsSameSecret(std::string_view a, std::string_view b);

Json Authenticate(Call& call);
Json Refresh(Call& call);
Json Link(Call& call);
Json Unlink(Call& call);
Json Get(Call& call);
Json Update(Call& call);
Json Delete(Call& call);
Json Users(Call& call);
Json Friends(Call& call);

}
