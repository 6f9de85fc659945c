/*
 * Adds coins through the progression handler and logs the totals around the change.
 */
#include "player/Rewards/CoinsUtility.h"

#include "common/Progression/ProgressionHandler.h"

namespace Snorb {

void CoinsUtility::Add(int amount, std::string_view source) {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    // Taken before the coins are added, as the log shows both totals.
    const int before = player.GetNumCoins();
    player.AddCoins(amount, {}, "DailyCoinsService", 0, {}, {});
    Log::Info(Format("{0} reward '{1}' total coins increased: {2} -> {3}", source, amount, before,
                     player.GetNumCoins()));
}

}
