#pragma once
#include "local/Server/Realm.h"

// The built-in server's leaderboards.
namespace Local::Boards {

// Those of all players. The best score counts unless a write says otherwise.
Json Write(Call& call);
Json List(Call& call);
Json ListAroundOwner(Call& call);

// Those of events, where each player competes in a cohort of made-up ones.
Json Roll(Call& call);
Json GetCohort(Call& call);
Json AddScore(Call& call);
Json Claim(Call& call);

}
