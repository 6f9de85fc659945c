#pragma once
#include "common/Events/Leaderboard/EventLeaderboardEntry.h"
#include "engine/Tasks/Task.h"
#include "player/Events/EventConfigs.h"

namespace Engine {
class Button;
}

namespace Snorb {

class ProfileService;

// What that rank of the event's leaderboard wins; none for one that wins nothing. Good until the next call.
const EventLeaderboardRewardByRank* FindRankBand(std::string_view collectionEventID, int rank);

// A band of ranks and its prizes. The first three places have a trophy.
class EventRewardEntry : public Component {
    DESCRIBED(EventRewardEntry, Component)

public:
    static constexpr int WholeBand = -1;

    void Setup(const EventLeaderboardRewardByRank& rewardByRank, int rankToBeShown);
    // "7th place", "4th - 10th place", "Everyone else"
    static std::string PlaceText(const EventLeaderboardRewardByRank& band, int rankToBeShown);

private:
    Ref<Sprite> firstSprite, secondSprite, thirdSprite, defaultSprite, firstTrophySprite, secondTrophySprite,
        thirdTrophySprite;
    Ref<Image> backgroundImage, trophyImage;
    Ref<SceneObject> rewardParent; // a row
    Ref<Text> _rank, _rankWithoutIcon;
};

// A player on an event's leaderboard. His name and picture come when the server has told them; a tap opens his profile.
class PKXEventLeaderboardEntry : public EventLeaderboardEntry {
    DESCRIBED(PKXEventLeaderboardEntry, EventLeaderboardEntry)

public:
    void SetEntry(const LeaderboardInfo& info, const Look& look) override;
    // The same, with the prizes that a collection event has for his rank.
    void SetPlayer(std::string_view collectionEventID, const LeaderboardInfo& info, Look look);
    void SetAvatar(Task<Ref<Sprite>> avatar) { StartRoutine(ShowAvatar(std::move(avatar))); }
    void SetDisplayName(Task<std::string> name) { StartRoutine(ShowName(std::move(name))); }
    void OpenProfileDialog();

private:
    Routine ShowAvatar(Task<Ref<Sprite>> avatar);
    Routine ShowName(Task<std::string> name);

    Ref<EventRewardEntry> eventRewardEntry;
    Ref<Button> _profileButton;
    ProfileService* _profileService = nullptr;
    std::string _userId;
};

}
