#pragma once
#include "local/Server/Realm.h"

// The built-in server's smaller calls of the game.
namespace Local::PlayerCalls {

Json HealthCheck(Call& call);
Json CountUnderAge(Call& call);
Json AddMassRewards(Call& call);
Json ClaimRewards(Call& call);
Json UpdateSquadPoints(Call& call);

// The profile that all can read, and only the server writes.
void PutProfile(Database& db, const std::string& userId, int64_t squadPoints);

}
