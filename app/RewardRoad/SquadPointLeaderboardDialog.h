#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Events/Leaderboard/EventLeaderboardEntry.h"
#include "common/Events/Rewards/EventRewardIconDescription.h"
#include "engine/Animation/Easing.h"
#include "engine/Tasks/Task.h"
#include "player/Leaderboards/LeaderboardConfigs.h"

namespace Engine {
class Button;
class ScrollView;
}

namespace Snorb {

class LeaderboardService;
class ProfileAvatar;
class ProfileService;

// One player on the board of squad points. Template: RewardRoad/LeaderboardRow.
class SquadPointLeaderboardEntry : public LeaderboardEntry {
    DESCRIBED(SquadPointLeaderboardEntry, LeaderboardEntry)
public:
    static constexpr const char* RankFormat = "{0}{1}"; // the number and its ending

    void SetEntry(const LeaderboardInfo& info, const Sprite* goalIcon, const std::string& avatarType,
                  const Sprite* avatarSprite, bool isUser, const Sprite* userBackingSprite);
    void SetRankView(const std::string& rankText, bool isUser, const Sprite* userBackingSprite);
    // When it has come, the row leads to the player's profile.
    void SetAvatar(Task<Ref<Sprite>> avatar) { StartRoutine(ShowAvatar(std::move(avatar))); }
    void OpenProfileDialog();

private:
    Routine ShowAvatar(Task<Ref<Sprite>> avatar);

    Ref<Image> _backingImage, _goalIcon;
    std::vector<LeaderboardRankSpritePair> _backingLibrary;
    Ref<ProfileAvatar> _avatar;
    Ref<Button> _profileButton;
    std::vector<Ref<SceneObject>> _topIcons; // of the first ranks
    bool _resizeForUser = true;
    float _defaultWidth = 1030, _userExpandedWidth = 1060;
    std::string _userId;
};

// The hundred players with the most squad points, and the player's own row once more below them. When the server can't
// be reached, it empties itself and says so. Template: RewardRoad/Leaderboard.
class SquadPointLeaderboardDialog : public BasePopupDialogController {
    DESCRIBED(SquadPointLeaderboardDialog, BasePopupDialogController)
public:
    static constexpr int FetchLimit = 100;

    // The rows come later.
    void OpenDialog() override;
    void SetUpDialog();
    bool SetUpEntryList(const std::vector<LeaderboardInfo>& entries);
    SceneObject& SelectGroup(const LeaderboardInfo& info) const;
    void ScrollToTopEntry() { ScrollTo(_topEntryRect); }
    void ScrollToUserEntry() { ScrollTo(_userEntryRect); }
    void OnScrollViewValueChanged(Vector2 position);

protected:
    void OnCreated() override;

private:
    static Task<void> Fetch(Ref<SquadPointLeaderboardDialog> self, std::string leaderboardId);
    void AddRow(LeaderboardInfo info);
    void ScrollTo(const SceneObject* row);

    Ref<SquadPointLeaderboardEntry> _entryTemplate, _ownEntry;
    Ref<ScrollView> _scrollView;
    Ref<SceneObject> _firstGroup, _secondGroup, _thirdGroup, _top5Group, _othersGroup, _spinner, _emptyNotice;
    Ref<SceneObject> _unranked; // in place of the own row, for a player who is not among them
    Ref<Sprite> _userPanelBackingSprite, _scoreIcon, _defaultAvatar;
    Easing _scrollCurve = Easing::Linear;
    float _scrollTime = 0.8f, _heightForMaxScrollSpeed = 2000;
    LeaderboardType _leaderboardType = LeaderboardType::SquadPoints;
    ProfileService* _profileService = nullptr;
    LeaderboardService* _leaderboardService = nullptr;

    Ref<SceneObject> _topEntryRect, _userEntryRect;
    EventRewardIconDescriptionManager _descriptions;
};

}
