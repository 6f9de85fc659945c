// The small widgets around the reward road. Only content names these.
#include "app/Navigation/RewardRoadDialogs.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/UI/Text.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Leaderboards/LeaderboardService.h"

namespace Snorb {

// Writes the squad points into the text of its own object, whenever that is switched on.
class CollectionScoreText : public Component {
    DESCRIBED(CollectionScoreText, Component)
protected:
    void OnEnabled() override {
        // Without the injected service the text keeps what it showed before, and the log says why.
        if (_collectionScoreService == nullptr)
            return Log::Error("No CollectionScoreService injected into CollectionScoreText");
        // The score is read once per enabling, so a gain while the object stays on appears only
        // after it has been switched off and on again.
        GetComponent<Text>()->SetText(ToText(_collectionScoreService->CollectionScore(), "N0"));
    }

private:
    CollectionScoreService* _collectionScoreService = nullptr;
};

class RewardRoadButton : public Component {
    DESCRIBED(RewardRoadButton, Component)
public:
    void OnClick() { RewardRoadDialogs::Instance()->InstantiateRewardRoadDialog(); }
};

class TopPlayersButton : public Component {
    DESCRIBED(TopPlayersButton, Component)
public:
    void OnClick() {
        Log::Info("Top Players button clicked");
        RewardRoadDialogs::Instance()->InstantiateSquadPointLeaderboardDialog();
    }
};

// Shows its button once a leaderboard of its type is known to run.
class TopPlayersButtonContainer : public Component {
    DESCRIBED(TopPlayersButtonContainer, Component)
protected:
    // The button starts hidden. The subscription comes before the first check: the direct call
    // covers a config that has been read already, the event one that arrives later.
    void OnStarted() override {
        _button->SetActive(false);
        LeaderboardService::OnLeaderboardRemoteConfigRead().Add(*this,
                                                                [this](const auto&) { ShowIfRunning(); });
        ShowIfRunning();
    }

private:
    // Either early return leaves the button as it is, so this may be called any number of times.
    // It only ever switches the button on.
    void ShowIfRunning() {
        if (_leaderboardService->State() != LeaderboardServiceState::LeaderboardFound) return;
        const auto board = _leaderboardService->TryGetActiveLeaderboard(_leaderboardType);
        if (!board) return;
        Log::Info("Enabling top players button for leaderboard '" + board->id + "'");
        _button->SetActive(true);
    }

    Ref<SceneObject> _button;
    LeaderboardType _leaderboardType = LeaderboardType::SquadPoints;
    LeaderboardService* _leaderboardService = nullptr;
};

DESCRIBE(CollectionScoreText) {
    Inject(&Self::_collectionScoreService);
}
// Nothing in the class calls OnClick itself; it is reached through its registration as an
// operation.
DESCRIBE(RewardRoadButton) {
    Operation<&Self::OnClick>();
}
DESCRIBE(TopPlayersButton) {
    Operation<&Self::OnClick>();
}
DESCRIBE(TopPlayersButtonContainer) {
    Inject(&Self::_leaderboardService);
    Field<&Self::_button>();
    Field<&Self::_leaderboardType>();
}

}
