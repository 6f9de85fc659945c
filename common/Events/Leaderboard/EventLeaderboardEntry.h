#pragma once
#include "common/Cloud/ILeaderboardService.h"
#include "common/Events/EventTypes.h"
#include "common/Rewards/GachaBoxes.h"

namespace Engine {
class Text;
}

namespace Common {

class EventRewardIconDescription;

// Which art a row has.
enum class LeaderboardRank { NONE = 0, DEFAULT = 1, FIRST = 2, SECOND = 3, THIRD = 4, USER = 5 };

struct LeaderboardRankSpritePair {
    RECORD(LeaderboardRankSpritePair)
    LeaderboardRank Rank = LeaderboardRank::NONE;
    Ref<Engine::Sprite> Sprite;

    // None where the library has none.
    static const Engine::Sprite* Find(const std::vector<LeaderboardRankSpritePair>& library,
                                      LeaderboardRank rank);
};

struct ChestTypeSpritePair {
    RECORD(ChestTypeSpritePair)
    ChestRewardType ChestType = ChestRewardType::None;
    Ref<Engine::Sprite> Sprite;
};

// One row of a leaderboard: rank, name and score as the server sent them.
class LeaderboardEntry : public Component {
    DESCRIBED(LeaderboardEntry, Component)

public:
    void SetEntry(const LeaderboardInfo& info);
    void Hide() { Owner().SetActive(false); }

protected:
    // A picture's place is empty while the picture is on its way, unless that takes long.
    static Routine Arrival(Ref<Image> place, AnyTask picture);

    Ref<Text> _rank, _username, _score;
};

// A row of an event's leaderboard, with a medal for the first three and the prize of its rank.
class EventLeaderboardEntry : public LeaderboardEntry {
    DESCRIBED(EventLeaderboardEntry, LeaderboardEntry)

public:
    // All of it may be left out.
    struct Look {
        bool isUser = false;
        const Sprite* userBackingPanelSprite = nullptr;
        const Sprite* goalIcon = nullptr;
        const Sprite* avatarSprite = nullptr;
        std::optional<EventRewardList> rewards; // a rank without any has no medal
        ChestRewardType chestRewardType = ChestRewardType::None;
        bool hideIdleRewardBacking = false, useIdleDescriptionDialog = false; // for a skin among the rewards
    };

    virtual void SetEntry(const LeaderboardInfo& info, const Look& look);
    bool IsUser() const { return _isUser; }
    // None unless the prize is a chest.
    EventRewardIconDescription* ChestRewardDescriptionPanel() const;

protected:
    Ref<Image> _backingImage, _avatar;

private:
    void SetRankView(const std::string& rankString, const Look& look);
    void SetRewardView(const Look& look);

    std::vector<LeaderboardRankSpritePair> _backingLibrary, _medalLibrary;
    Ref<Image> _medal, _goalIcon;
    Ref<SceneObject> _sparkles;               // of the first place
    Ref<SceneObject> _idlePrizeIconParent;    // for a skin
    Ref<SceneObject> _nonIdlePrizeIconParent; // for a chest or one reward
    Ref<SceneObject> _prizeRays;              // behind a chest
    bool _resizeForUser = true;
    float _userExpandedWidth = 1060;
    Ref<EventRewardIconDescription> _chestRewardDescriptionPanel;
    bool _isUser = false;
};

}
