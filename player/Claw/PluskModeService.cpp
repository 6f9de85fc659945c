#include "player/Claw/PluskModeService.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Cloud/FollowsPlayer.h"
#include "common/Values/Sums.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Save/StatDescriptions.h"

namespace Snorb {

static const FollowsPlayer blueStars{
    MergeRule::Amount, {StatDescriptions::NUM_BLUE_STARS, PluskModeService::PluskModeSpentStarsKey}};

bool PluskModeService::IsPluskModeActive() {
    return PKXProgressionHandler::Exists() && PKXProgressionHandler::Instance()->InRandomMode();
}

bool PluskModeService::HasSavedData() {
    return DeviceStore::Has(PluskModeSpentStarsKey);
}

int PluskModeService::GetNumBlueStars() {
    return DeviceStore::GetCount(StatDescriptions::NUM_BLUE_STARS);
}

void PluskModeService::AddBlueStars(int starsToAdd, std::string_view subsource) {
    if (starsToAdd == 0) return;
    if (HasSavedData()) DeviceStore::SetInt(PluskModeSpentStarsKey, SpentStars());
    const int balance = SaturatedSum(GetNumBlueStars(), starsToAdd);
    if (AnalyticsManager* analytics = AnalyticsManager::Instance())
        analytics->SendEarnVirtualCurrency(BLUE_STARS_CURRENCY_NAME, "gameplay", subsource, starsToAdd,
                                           balance, "", "", "", 0, "", "");
    DeviceStore::SetInt(StatDescriptions::NUM_BLUE_STARS, balance);
}

// Two computers may have paid with the same stars. Nobody owes any for that.
int PluskModeService::SpentStars() {
    return std::min(DeviceStore::GetCount(PluskModeSpentStarsKey), GetNumBlueStars());
}

void PluskModeService::SetSpentStars(int stars) {
    DeviceStore::SetInt(PluskModeSpentStarsKey, stars);
}

void PluskModeService::PullPluskModePrize() {
    // A pull comes before the next level, so stars don't pile up. A damaged count must not keep the player pulling.
    constexpr int MostUnused = 5 * PluskModeRewardStarRequirement;
    if (UnusedStars() > MostUnused)
        DeviceStore::SetInt(StatDescriptions::NUM_BLUE_STARS, SpentStars() + MostUnused);
    SetSpentStars(SpentStars() + PluskModeRewardStarRequirement);
}

}
