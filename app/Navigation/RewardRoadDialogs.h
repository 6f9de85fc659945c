/*
 * Declares the openers of two dialogs, neither of which takes arguments.
 */
#pragma once
#include "app/Navigation/MenuDialogs.h"

namespace Snorb {

class RewardRoadDialogs : public DialogsOf<RewardRoadDialogs> {
public:
    void InstantiateRewardRoadDialog();
    void InstantiateSquadPointLeaderboardDialog();
};

}
