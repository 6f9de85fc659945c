#pragma once
#include "common/Analytics/LevelsAttemptAnalyticPayload.h"
#include "common/Singletons/InstanceSlot.h"
#include "match3/GameMode/GameModeMatch3.h"

namespace Match3 {

// Writes down each attempt at a level while it goes on, and hands it to analytics when it ends. A record
// lives until the next attempt begins.
class Match3AnalyticsManager : public Component {
    DESCRIBED(Match3AnalyticsManager, Component)
public:
    enum class AttemptOutcomeType { WIN, LOSS, ABORT };

    static Match3AnalyticsManager* Instance() { return _instance.Get(); }

    void CreateNewPayload();
    void AddPowerupUsed(GameModeMatch3::PowerupCode code);
    void AddContinueUsed();
    void AddInitialWinstreakInfo(const std::vector<PieceType>& rewards, bool isFullBoost);
    void SendLevelAttempt(AttemptOutcomeType outcome);
    const LevelsAttemptAnalyticPayload* LevelAttemptPayload() const {
        return _payload ? &*_payload : nullptr;
    }

protected:
    void OnCreated() override { _instance.TakeOrDestroy(*this); }

private:
    void AddBoost(int number);
    std::string Difficulty() const;

    static inline InstanceSlot<Match3AnalyticsManager> _instance;
    std::optional<LevelsAttemptAnalyticPayload> _payload;
};

}
