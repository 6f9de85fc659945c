/*
 * Keeps the blue stars as two stored counts, earned and spent, whose difference is what the player
 * can still use. A pull raises the spent count and leaves the earned one alone, except when it
 * cuts an excess.
 */
#include "player/Claw/PluskModeService.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Save/StatDescriptions.h"

namespace Snorb {

static const Kept<int> BlueStars{StatDescriptions::NUM_BLUE_STARS, MergeRule::Amount};
static const Kept<int> SpentBlueStars{PluskModeService::PluskModeSpentStarsKey, MergeRule::Amount};

bool PluskModeService::IsPluskModeActive() {
    // Exists guards Instance, so the answer is false while there is no handler.
    return PKXProgressionHandler::Exists() && PKXProgressionHandler::Instance()->InRandomMode();
}

bool PluskModeService::HasSavedData() {
    return SpentBlueStars.Has();
}

int PluskModeService::GetNumBlueStars() {
    return BlueStars.Get();
}

void PluskModeService::AddBlueStars(int starsToAdd, std::string_view subsource) {
    if (starsToAdd == 0) return;
    const int balance = SaturatedSum(GetNumBlueStars(), starsToAdd);
    AnalyticsManager::Instance()->SendEarnVirtualCurrency(BLUE_STARS_CURRENCY_NAME, "gameplay", subsource,
                                                          starsToAdd, balance, "", "", "", 0, "", "");
    BlueStars.Set(balance);
}

int PluskModeService::SpentStars() {
    return SpentBlueStars.Get();
}

void PluskModeService::SetSpentStars(int stars) {
    SpentBlueStars.Set(stars);
}

void PluskModeService::PullPluskModePrize() {
    // A pull comes before the next level, so stars don't pile up: a count beyond this is damaged.
    constexpr int MostUnused = 5 * PluskModeRewardStarRequirement;
    // With 100 earned and 30 spent, 70 are unused; the earned count drops to 80, and after the
    // payment below 40 are left.
    if (UnusedStars() > MostUnused) BlueStars.Set(SpentStars() + MostUnused);
    // Nothing here checks the balance, so callers ask PullAvailable first: with 4 unused stars the
    // difference would fall to -6.
    SetSpentStars(SpentStars() + PluskModeRewardStarRequirement);
}

}
