#pragma once
#include "common/Events/Leaderboard/EventLeaderboardEntry.h"
#include "common/Events/Rewards/EventRewardIconDescription.h"
#include "common/Events/Screens/BaseEventDialog.h"
#include "engine/Localisation/LocalisedText.h"

namespace Engine {
class ScrollView;
}

namespace Common {

class EventLeaderboardMode;
class TopPrizeUIController;

// The standings on an event's leaderboard, with the player's own row pinned below. It opens at once and fills when
// the server has answered.
class EventLeaderboardListDialog : public BaseEventDialog {
    DESCRIBED(EventLeaderboardListDialog, BaseEventDialog)

public:
    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override;
    void ScrollToTopEntry();
    void ScrollToUserEntry();
    virtual void OpenInfoDialog();

protected:
    EventLeaderboardMode* LeaderboardMode() const;
    const LeaderboardInfo* OwnEntry() const;
    // By default the prizes are those of the leaderboard's definition.
    virtual void SetUpRow(EventLeaderboardEntry& row, const LeaderboardInfo& info,
                          EventLeaderboardEntry::Look look);
    // False: the server has not answered.
    virtual void OnStandingsShown(bool areKnown) {}
    virtual std::string_view ChestAnalyticsSource() const { return "eventLeaderboardGacha"; }

private:
    Routine Load();
    bool SetUpEntryList();
    Routine ScrollToEntry(Ref<SceneObject> row);
    void OnChestClickAnalytic() const;

    Ref<EventLeaderboardEntry> _leaderboardEntryTemplate, _userLeaderboardEntry;
    Ref<ScrollView> _leaderboardScrollRect;
    Ref<Sprite> _userPanelBackingSprite, _goalSprite, _avatarSprite;
    Ref<Text> _statusText, _seasonPassEventNameText;
    LocalisedText _loadingString, _offlineString, _emptyString;
    LocalisedText _unjoinedString; // the offline one for who has no place yet, and may get none
    float _scrollTime = 0.8f, _heightForMaxScrollSpeed = 2000;

    Ref<SceneObject> _userEntryRect;
    EventRewardIconDescriptionManager _descriptions;
    RoutineHandle _scrolling;
};

// The final standings, and the button that claims the prize. Without an answer from the server it goes, and comes
// again the next time the menu opens.
class EventLeaderboardResultsDialog : public EventLeaderboardListDialog {
    DESCRIBED(EventLeaderboardResultsDialog, EventLeaderboardListDialog)

public:
    virtual void ClaimRewards();

protected:
    void OnCreated() override;
    void OnStandingsShown(bool areKnown) override;
    virtual bool WinsPrize(int rank) const;
    std::string_view ChestAnalyticsSource() const override { return "eventLeaderboardResultsGacha"; }

private:
    Ref<Button> _claimButton;
    Ref<Text> _resultText, _claimText;
    LocalisedText _rankedString, _unrankedString; // the first has a place for "3rd"
    LocalisedText _noPrizeString;                 // on the button of who has nothing to claim
};

// Announces the leaderboard: as a teaser before the last step, and again when the player is on it.
class EventLeaderboardStartingDialog : public BaseEventDialog {
    DESCRIBED(EventLeaderboardStartingDialog, BaseEventDialog)

public:
    void SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) override;
    void OnOperatingButtonPress();
    virtual void ShowPrizeInfoDialog();

protected:
    virtual void SetUpUserInfo(const EventLeaderboardMode& leaderboardManager, bool isInLeaderboardMode);

    Ref<Image> _avatar;
    Ref<TopPrizeUIController> _topPrizeController;

private:
    bool HasBegun() const;

    Ref<Text> _unlockBlurbText, _buttonText, _seasonPassEventNameText;
    LocalisedText _teaserModeBlurb, _startingModeBlurb, _teaserModeButtonString, _startingModeButtonString;
    Ref<Image> _goalIcon;
    Ref<SceneObject> _infoButtonObject; // for a prize that is a skin

    // The player's own row, which is narrower while he has no rank.
    Ref<SceneObject> _leaderboardSectionRect, _rankBackingImage;
    Ref<Text> _scoreText, _rankText;
    LocalisedText _rankModeString; // with a place for the rank
    float _leaderboardSectionTeaserSizeDeltaX = -360, _leaderboardSectionStartingSizeDeltaX = -110;
};

}
