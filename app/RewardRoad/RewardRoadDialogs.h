/*
 * Declares the calls with which other widgets open the reward road dialogs.
 */
#pragma once
#include "app/Menu/MenuDialogs.h"

namespace Snorb {

class RewardRoadDialogs : public DialogsOf<RewardRoadDialogs> {
public:
    void InstantiateRewardRoadDialog();
    void InstantiateSquadPointLeaderboardDialog();
};

}
