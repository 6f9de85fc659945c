/*
 * Runs the three dialogs of an event's leaderboard: the standings, the results with their claim
 * button, and the announcement. The standings dialog opens with a loading text while Load waits
 * for scores being posted, refreshes the board, builds the rows and scrolls to the player's own.
 * Load ends in OnStandingsShown, where the results dialog either unlocks its claim or puts the
 * results off. All three reach the board through the event's organizer, which can be missing, and
 * the announcement changes its texts and layout with HasBegun.
 */
#include "common/Events/Leaderboard/EventLeaderboardDialogs.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/Leaderboard/EventBoards.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Rewards/EventRewardIcons.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "common/Events/Screens/EventWidgets.h"
#include "common/Events/Screens/Showing.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Popups/PopupManager.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Numbers.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Common {

// ---- the standings

EventLeaderboardMode* EventLeaderboardListDialog::LeaderboardMode() const {
    return Organizer() != nullptr ? Organizer()->LeaderboardMode() : nullptr;
}

// The pointer leads into the board it was found in, so ask again after a refresh rather than keep
// it.
const LeaderboardInfo* EventLeaderboardListDialog::OwnEntry() const {
    return LeaderboardMode() != nullptr ? EventBoards::OwnEntry(LeaderboardMode()->BoardData()) : nullptr;
}

void EventLeaderboardListDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    BaseEventDialog::SetUpDialog(eventID, originIcon);
    ShowSeasonPassName(_seasonPassEventNameText);
    // SetUpEntryList fills this separate row only if the board has an entry for the player.
    _userLeaderboardEntry->Hide();
    _descriptions.Init([this] { OnChestClickAnalytic(); });
    _leaderboardScrollRect->scrolled.Add(*this, [this](Vector2 position) {
        // Scrolling closes the open description only while y is from 0.05 up to, but not
        // including, 0.95. At 0.5 it closes, at 0.97 it stays.
        if (position.y >= 0.05f && position.y < 0.95f) _descriptions.HideActive();
    });
    Write(_statusText, _loadingString);
    StartRoutine(Load());
}

Routine EventLeaderboardListDialog::Load() {
    co_await NextFrame(); // it is open by then, and whoever sends a score for it has begun
    // A board fetched while a score is still on its way could lack that score.
    co_await Until([] { return !ScorePostingLock::IsHeld(); });
    if (EventLeaderboardMode* mode = LeaderboardMode()) co_await mode->UpdateLeaderboardData();
    const bool areKnown = SetUpEntryList();
    const bool isEmpty = _leaderboardScrollRect->Content()->ChildCount() == 0;
    Show(_statusText, isEmpty);
    // The mode is looked up again because the organizer may have changed during the waits. A
    // missing mode counts as joined, so the player reads the offline text and not the one about
    // joining.
    const bool hasJoined = LeaderboardMode() == nullptr || LeaderboardMode()->IsActivated();
    // The text is written even when rows hide it. Known standings without rows give the empty
    // text; unknown ones give the offline or the unjoined text.
    Write(_statusText, areKnown ? _emptyString : hasJoined ? _offlineString : _unjoinedString);
    ScrollToUserEntry();
    // This comes last because the results dialog may close itself here.
    OnStandingsShown(areKnown);
}

bool EventLeaderboardListDialog::SetUpEntryList() {
    const EventLeaderboardMode* mode = LeaderboardMode();
    // A stale board counts as unknown, so its old ranks are not shown as the current ones.
    if (mode == nullptr || !mode->BoardData() || mode->IsBoardStale()) {
        Log::Warning(
            Format("Failed to get leaderboard entries manager={0} boardData={1}", mode != nullptr, false));
        return false;
    }
    Log::Info("Setting up leaderboard entries for collection event '" + _eventID + "'");
    const LeaderboardInfo* own = OwnEntry();
    Log::Info(own != nullptr ? "Found own leaderboard entry for event, user ID '" + own->UserId + "'"
                             : "No own leaderboard entry found for event, hiding UI element");
    // A picture set on the dialog goes before the one that belongs to the event's goal. The
    // organizer is there, since the mode was reached through it.
    const Sprite* goal = _goalSprite != nullptr ? _goalSprite.Get()
                                                : EventGoalIconDictionaryDataAsset::PictureOf(*Organizer());
    const auto fill = [&](EventLeaderboardEntry& row, const LeaderboardInfo& info) {
        // The player's row is told by address and not by ID: own has to lead into the same entries
        // that the loop below runs over, as a copy would never match.
        SetUpRow(row, info, {&info == own, _userPanelBackingSprite, goal, _avatarSprite});
        if (EventRewardIconDescription* panel = row.ChestRewardDescriptionPanel())
            _descriptions.RegisterIconDescription(*panel);
    };
    // Rows of an earlier filling would otherwise stand above the new ones.
    _leaderboardScrollRect->Content()->DestroyChildren();
    for (const LeaderboardInfo& info : mode->BoardData()->Entries) {
        EventLeaderboardEntry* row =
            Instantiate(*_leaderboardEntryTemplate, _leaderboardScrollRect->Content());
        fill(*row, info);
        // Scrolling aims at the player's row within the list, not at the separate one filled
        // below.
        if (&info == own) _userEntryRect = &row->Owner();
    }
    if (own != nullptr) fill(*_userLeaderboardEntry, *own);
    return true;
}

void EventLeaderboardListDialog::SetUpRow(EventLeaderboardEntry& row, const LeaderboardInfo& info,
                                          EventLeaderboardEntry::Look look) {
    // A rank outside the prize bands keeps the look it came with, without rewards or a chest. The
    // mode is not checked here, as SetUpEntryList returns early without one.
    if (const LeaderboardPrizeEventStepData* band =
            LeaderboardMode()->GetRankPrizeStep(info.GetRankAsNumber())) {
        look.rewards = band->StepRewards;
        look.chestRewardType = band->ChestType;
    }
    row.SetEntry(info, look);
}

void EventLeaderboardListDialog::ScrollToTopEntry() {
    const SceneObject& content = *_leaderboardScrollRect->Content();
    // Two scroll routines at once would pull the content to different places.
    _scrolling.Stop();
    if (content.ChildCount() > 0) _scrolling = StartRoutine(ScrollToEntry(content.Child(0)));
}

void EventLeaderboardListDialog::ScrollToUserEntry() {
    _scrolling.Stop();
    // Without a row of the player's own, the list stays where it is.
    if (_userEntryRect != nullptr) _scrolling = StartRoutine(ScrollToEntry(_userEntryRect));
}

Routine EventLeaderboardListDialog::ScrollToEntry(Ref<SceneObject> row) {
    // Movement left over from a swipe would work against the tween.
    _leaderboardScrollRect->StopMovement();
    const float to = ScrollHeightThatCentres(*_leaderboardScrollRect, *row);
    UIRect& content = *_leaderboardScrollRect->Content()->GetRect();
    const float from = content.AnchoredPosition().y;
    // The time grows with the distance up to _scrollTime. With a _scrollTime of 0.5 and a
    // _heightForMaxScrollSpeed of 1000, a way of 250 takes 0.125 and one of 1000 or 3000 takes
    // 0.5, so only longer ways go faster.
    co_await Tween(_scrollTime * Clamp01(std::abs(to - from) / _heightForMaxScrollSpeed), Easing::Smooth,
                   [&](float t) {
                       // The player's finger wins: a drag ends the scrolling for good instead of
                       // pausing it.
                       if (_leaderboardScrollRect->IsDragging()) return _scrolling.Stop();
                       content.SetAnchoredPosition({0, Lerp(from, to, t)});
                   });
}

void EventLeaderboardListDialog::OpenInfoDialog() {
    const EventLeaderboardMode* mode = LeaderboardMode();
    EventDialogFactory* factory = EventDialogFactory::Instance();
    if (mode == nullptr || factory == nullptr) return;
    const LeaderboardInfo* own = OwnEntry();
    // This dialog is hidden below, not closed, so that the callback can open it again. The
    // callback holds a Ref and checks it, because the dialog may be gone by the time the
    // instructions close.
    factory->OpenEventLeaderboardInstructionDialog(_eventID, mode->GetInstructionsDialogKey(),
                                                   ToText(mode->GetTotalScore(), "N0"),
                                                   own != nullptr ? own->Rank : "-", [self = Ref(this)] {
                                                       if (self != nullptr) self->OpenDialog();
                                                   });
    HideDialog(true);
}

void EventLeaderboardListDialog::OnChestClickAnalytic() const {
    // A player without an entry is reported with rank 0, where the info dialog shows a dash.
    AnalyticsManager::Instance()->SendMenuButtonClicked(ChestAnalyticsSource(), _eventID,
                                                        OwnEntry() != nullptr ? OwnEntry()->Rank : "0");
}

// ---- the results

void EventLeaderboardResultsDialog::OnCreated() {
    EventLeaderboardListDialog::OnCreated();
    // The claim stays locked until OnStandingsShown has standings to show.
    _claimButton->SetInteractable(false);
}

void EventLeaderboardResultsDialog::OnStandingsShown(bool areKnown) {
    // Without standings no rank can be told, so the dialog closes with nothing claimed and leaves
    // the results to the organizer.
    if (!areKnown) {
        if (BaseEventOrganizer* organizer = Organizer()) organizer->PutResultsOff();
        return CloseDialog();
    }
    Log::Info("Leaderboard data fetched");
    _claimButton->SetInteractable(true);
    const LeaderboardInfo* own = OwnEntry();
    Write(_resultText, own != nullptr ? _rankedString : _unrankedString,
          {own != nullptr ? Ordinal(own->GetRankAsNumber()) : ""});
    // A winner keeps the claim on its own button: the close button gets no claim handler.
    if (own != nullptr && WinsPrize(own->GetRankAsNumber())) return;
    // With nothing left to claim, the close button accepts them, too.
    Write(_claimText, _noPrizeString);
    _closeButton->click.Add(this, &EventLeaderboardResultsDialog::ClaimRewards);
}

// Needs a leaderboard mode. OnStandingsShown asks only after the standings were found, which takes
// one.
bool EventLeaderboardResultsDialog::WinsPrize(int rank) const {
    return LeaderboardMode()->GetRankPrizeStep(rank) != nullptr;
}

// No other dialog opens before the prize, unless the server keeps the player waiting.
static Routine AwaitPrize(Ref<BaseEventOrganizer> event) {
    constexpr double LongestWaitSeconds = 2;
    // Lives in the routine's frame, and so lasts exactly as long as the wait below.
    const PopupManager::Presentation presentation;
    // The end is worked out once, when the condition is made: a wait begun at 30 seconds is over
    // at 32 at the latest. It ends sooner if the event goes away or leaves PresentingRewards.
    co_await Until([event, end = Clock::GameSeconds() + LongestWaitSeconds] {
        return event == nullptr || event->CurrentState() != EventState::PresentingRewards ||
               Clock::GameSeconds() >= end;
    });
}

void EventLeaderboardResultsDialog::ClaimRewards() {
    if (BaseEventOrganizer* organizer = Organizer()) {
        organizer->UpdateEventProgress_Manual();
        organizer->UpdateRunningEvent();
        // The main menu runs the wait because this dialog closes right after starting it.
        MainMenuMetaController::Instance()->StartRoutine(AwaitPrize(organizer));
    }
    CloseDialog();
}

// ---- the announcement

bool EventLeaderboardStartingDialog::HasBegun() const {
    // An event of another kind than a collection event never counts as begun, so it gets the
    // teaser.
    const auto* event = As<CollectionEventOrganizer>(Organizer());
    return event != nullptr && event->IsInLeaderboardMode();
}

void EventLeaderboardStartingDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    BaseEventDialog::SetUpDialog(eventID, originIcon);
    const BaseEventOrganizer* event = Organizer();
    // Leaves before any part is filled, since all that follows reads the mode.
    if (event == nullptr || event->LeaderboardMode() == nullptr) return DestroyDialog(false);
    ShowSeasonPassName(_seasonPassEventNameText);
    Write(_unlockBlurbText, HasBegun() ? _startingModeBlurb : _teaserModeBlurb);
    Write(_buttonText,
          HasBegun() ? _startingModeButtonString.Text() : ToUpper(_teaserModeButtonString.Text()));
    Picture(_goalIcon, EventGoalIconDictionaryDataAsset::PictureOf(*event));

    const EventRewardParameter* prize = event->LeaderboardMode()->GetTopPrizeChaseRewardParameter();
    if (_topPrizeController != nullptr) _topPrizeController->Init(prize);
    // Only a top prize that is an idle skin has an info button. Without a prize the button is
    // hidden.
    Show(_infoButtonObject, prize != nullptr && prize->EventReward == EventRewardType::IdleSkin);

    UIRect& section = *_leaderboardSectionRect->GetRect();
    // Half of the size goes to each side: a value of 40 gives a margin of -20, so the left edge
    // moves out by 20 and the right edge by 20. The vertical offsets are passed back unchanged.
    const float margin =
        -(HasBegun() ? _leaderboardSectionStartingSizeDeltaX : _leaderboardSectionTeaserSizeDeltaX) / 2;
    section.SetOffsets({margin, section.OffsetMin().y}, {-margin, section.OffsetMax().y});
    Show(_rankBackingImage, HasBegun());
    SetUpUserInfo(*event->LeaderboardMode(), HasBegun());
}

void EventLeaderboardStartingDialog::SetUpUserInfo(const EventLeaderboardMode& leaderboardManager,
                                                   bool isInLeaderboardMode) {
    const LeaderboardInfo* own = EventBoards::OwnEntry(leaderboardManager.BoardData());
    Write(_scoreText, ToText(leaderboardManager.GetTotalScore(), "N0"));
    // In the teaser the rank is a dash even if the board already has an entry for the player.
    Write(_rankText, _rankModeString, {isInLeaderboardMode && own != nullptr ? own->Rank : "-"});
}

void EventLeaderboardStartingDialog::ShowPrizeInfoDialog() {
    const BaseEventOrganizer* event = Organizer();
    if (event == nullptr) return;
    const EventLeaderboardMode& mode = *event->LeaderboardMode();
    EventDialogFactory::Instance()->OpenEventLeaderboardInstructionDialog(
        _eventID, mode.GetInstructionsDialogKey(), ToText(mode.GetTotalScore(), "N0"), "-",
        [self = Ref(this)] {
            if (self != nullptr) self->OpenDialog();
        });
    HideDialog(true);
}

void EventLeaderboardStartingDialog::OnOperatingButtonPress() {
    // Both texts are copied before CloseDialog, so nothing is read from the dialog or its
    // organizer afterwards. In the teaser the key is empty, and the button only closes the dialog.
    const std::string eventID = _eventID,
                      next = HasBegun() ? Organizer()->LeaderboardMode()->GetEventDialogKey() : "";
    CloseDialog();
    if (!next.empty()) EventDialogFactory::Instance()->CreateEventDialog(next, eventID, nullptr, false);
}

DESCRIBE(EventLeaderboardListDialog) {
    Field<&Self::_leaderboardEntryTemplate>();
    Field<&Self::_userLeaderboardEntry>();
    Field<&Self::_leaderboardScrollRect>();
    Field<&Self::_userPanelBackingSprite>();
    Field<&Self::_goalSprite>();
    Field<&Self::_avatarSprite>();
    Field<&Self::_statusText>();
    Field<&Self::_seasonPassEventNameText>();
    Field<&Self::_loadingString>();
    Field<&Self::_offlineString>();
    Field<&Self::_emptyString>();
    Field<&Self::_unjoinedString>();
    Field<&Self::_scrollTime>();
    Field<&Self::_heightForMaxScrollSpeed>();
    Operation<&Self::ScrollToTopEntry>();
    Operation<&Self::ScrollToUserEntry>();
    Operation<&Self::OpenInfoDialog>();
}

DESCRIBE(EventLeaderboardResultsDialog) {
    Field<&Self::_claimButton>();
    Field<&Self::_resultText>();
    Field<&Self::_claimText>();
    Field<&Self::_rankedString>();
    Field<&Self::_unrankedString>();
    Field<&Self::_noPrizeString>();
    Operation<&Self::ClaimRewards>();
}

DESCRIBE(EventLeaderboardStartingDialog) {
    Field<&Self::_unlockBlurbText>();
    Field<&Self::_buttonText>();
    Field<&Self::_seasonPassEventNameText>();
    Field<&Self::_teaserModeBlurb>();
    Field<&Self::_startingModeBlurb>();
    Field<&Self::_teaserModeButtonString>();
    Field<&Self::_startingModeButtonString>();
    Field<&Self::_goalIcon>();
    Field<&Self::_topPrizeController>();
    Field<&Self::_infoButtonObject>();
    Field<&Self::_leaderboardSectionRect>();
    Field<&Self::_rankBackingImage>();
    Field<&Self::_avatar>();
    Field<&Self::_scoreText>();
    Field<&Self::_rankText>();
    Field<&Self::_rankModeString>();
    Field<&Self::_leaderboardSectionTeaserSizeDeltaX>();
    Field<&Self::_leaderboardSectionStartingSizeDeltaX>();
    Operation<&Self::ShowPrizeInfoDialog>();
    Operation<&Self::OnOperatingButtonPress>();
}

}
