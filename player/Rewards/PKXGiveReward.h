#pragma once
#include "player/Rewards/PKXReward.h"

namespace Snorb {

// Through this the game pays a reward, whoever gives it, and reports it. What each kind pays stands in the kit's
// GiveReward; a kind that it can't pay is logged.
class PKXGiveReward {
public:
    using Text = std::string_view;

    // The quantity is in minutes for the kinds that last a time.
    static void Give(RewardType reward, int quantity, Text source, Text subsource,
                     bool sendCurrencyAnalytics = true, Text customReward = {});
    // The last flag is for a Snorbel: whether the inventory tells that the purchases have changed.
    static void Give(const EventRewardParameter& reward, Text source, Text subsource,
                     bool sendCurrencyAnalytics = true, bool invokeOnChangeAction = true);
    // Asked of what the remote configuration promises, before it is shown.
    static bool CanGive(const EventRewardParameter& reward);
    static bool CanGive(const PKXReward& reward);
    static bool CanGiveAll(const std::vector<EventRewardParameter>& rewards);
    // Only the currency event, for who has more to say in it.
    static void Report(const EventRewardParameter& reward, Text source, Text subsource, int itemCount = 0,
                       Text details = {});

    // The live events' name for the same thing; none where they have none.
    static std::optional<EventRewardType> ToEventRewardType(RewardType reward);

private:
    static bool Grant(const EventRewardParameter& reward, Text source, Text subsource,
                      bool invokeOnChangeAction);
};

}
