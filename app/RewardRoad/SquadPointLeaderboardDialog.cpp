/*
 * Fetches the active leaderboard and lays its entries out as rows, with the first five ranks in
 * groups apart from the rest. SetUpDialog picks the board and starts Fetch, which waits for the
 * list and then has SetUpEntryList replace all rows. This happens on opening and again after a
 * submitted score, so requests can overlap; a Question tells each whether its answer is still
 * wanted. The player's own entry is drawn twice, in the list and in a separate row.
 */
#include "app/RewardRoad/SquadPointLeaderboardDialog.h"

#include "app/Navigation/FeedDialogs.h"
#include "app/Profile/ProfileAvatar.h"
#include "common/Widgets/ScrollTargets.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/Text/Numbers.h"
#include "engine/UI/Image.h"
#include "engine/UI/Question.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "player/Leaderboards/LeaderboardService.h"
#include "player/Profile/ProfileService.h"

namespace Snorb {

// A tens digit of 1 or a last digit above 3 gives "th". So 112 becomes 112th, because 112 % 100 /
// 10 is 1, while 22 becomes 22nd and 20 takes index 0. Ranks below 1 are turned away by
// SetRankView before they get here.
static const char* OrdinalEnding(int rank) {
    constexpr const char* Endings[] = {"th", "st", "nd", "rd"};
    return Endings[rank % 10 > 3 || rank % 100 / 10 == 1 ? 0 : rank % 10];
}

// ---- a row

void SquadPointLeaderboardEntry::SetEntry(const LeaderboardInfo& info, const Sprite* goalIcon,
                                          const std::string& avatarType, const Sprite* avatarSprite,
                                          bool isUser, const Sprite* userBackingSprite) {
    // Icon 0 belongs to rank 1. A rank that is not a number equals none of them, so all the icons
    // go off.
    for (size_t i = 0; i < _topIcons.size(); i++)
        _topIcons[i]->SetActive(ParseNumber<int>(info.Rank) == int(i) + 1);
    _username->SetText(info.Username);
    const std::optional<int> score = ParseNumber<int>(info.Score);
    // A score that cannot be read as an integer is shown just as it was delivered.
    _score->SetText(score ? ToText(*score, "N0") : info.Score);
    _userId = info.UserId;
    SetRankView(info.Rank, isUser, userBackingSprite);
    if (goalIcon != nullptr) _goalIcon->SetSprite(goalIcon);
    _avatar->Init(avatarType, avatarSprite, false, {}, true);
}

void SquadPointLeaderboardEntry::SetRankView(const std::string& rankText, bool isUser,
                                             const Sprite* userBackingSprite) {
    // Both errors return before width, text and backing are touched, so the row keeps what its
    // template or an earlier call gave it.
    const std::optional<int> rank = ParseNumber<int>(rankText);
    if (!rank) return Log::Error("[EventLeaderboardEntry] Cannot parse " + rankText + " into an integer");
    if (*rank < 1) return Log::Error("[EventLeaderboardEntry] Cannot have rank lower than 1");
    Owner().GetRect()->SetWidth(isUser && _resizeForUser ? _userExpandedWidth : _defaultWidth);
    _rank->SetText(Format(RankFormat, rankText, OrdinalEnding(*rank)));
    _backingImage->SetSprite(
        isUser ? userBackingSprite
               : LeaderboardRankSpritePair::Find(_backingLibrary, LeaderboardRank::DEFAULT));
}

// The profile button becomes usable only after the picture has been set. Each run adds a click
// handler, so this is meant to run once per row.
Routine SquadPointLeaderboardEntry::ShowAvatar(Task<Ref<Sprite>> avatar) {
    co_await Arrival(_avatar->AvatarImage(), avatar);
    _avatar->UpdateSprite(co_await avatar);
    _profileButton->click.Add(this, &SquadPointLeaderboardEntry::OpenProfileDialog);
    _profileButton->SetInteractable(true);
}

void SquadPointLeaderboardEntry::OpenProfileDialog() {
    FeedDialogs::Instance()->InstantiatePlayerProfileDialog(_userId);
}

// ---- the dialog

void SquadPointLeaderboardDialog::OnCreated() {
    BasePopupDialogController::OnCreated();
    _scrollView->scrolled.Add(this, &SquadPointLeaderboardDialog::OnScrollViewValueChanged);
    // New points reach the board a little later than the player may.
    LeaderboardService::OnScoreSubmitted().Add(*this, [this] {
        // A closed dialog needs no new list, because OpenDialog fetches one itself.
        if (IsDialogShowing()) SetUpDialog();
    });
}

// Not while the list springs back at one of its ends.
void SquadPointLeaderboardDialog::OnScrollViewValueChanged(Vector2 position) {
    if (position.y >= 0.05f && position.y < 0.95f) _descriptions.HideActive();
}

void SquadPointLeaderboardDialog::OpenDialog() {
    BasePopupDialogController::OpenDialog();
    SetUpDialog();
}

void SquadPointLeaderboardDialog::SetUpDialog() {
    _unranked->SetActive(false);
    // Only a list without rows gets the notice or the spinner. With rows on screen, a new fetch
    // leaves them visible until its answer replaces them.
    const bool isEmpty = _topEntryRect == nullptr;
    // Set before the checks below, so that an early return leaves an empty list with its notice.
    // Once a fetch starts, the spinner takes its place.
    _emptyNotice->SetActive(isEmpty);
    if (_leaderboardService->State() != LeaderboardServiceState::LeaderboardFound)
        return Log::Warning(
            Format("Failed to fetch squad reward leaderboard, leaderboard service state='{0}'",
                   _leaderboardService->State()));
    const auto board = _leaderboardService->TryGetActiveLeaderboard(_leaderboardType);
    if (!board)
        return Log::Warning(Format("Failed to get active leaderboard of type '{0}'", _leaderboardType));
    Log::Info(Format("Trying to fetch leaderboard data for '{0}' Nakama leaderboard ID '{1}'",
                     _leaderboardType, board->nakamaLeaderboardId));
    _emptyNotice->SetActive(false);
    _spinner->SetActive(isEmpty);
    // The task is not awaited; the dialog stays usable while the list is on its way.
    Fetch(this, board->nakamaLeaderboardId);
}

// Dialog and id are taken by value because the coroutine outlives the call that started it, along
// with the board the id came from.
Task<void> SquadPointLeaderboardDialog::Fetch(Ref<SquadPointLeaderboardDialog> self,
                                              std::string leaderboardId) {
    const Question asked(*self);
    const auto entries = co_await LeaderboardService::GetList(leaderboardId, FetchLimit, false);
    // This has to come directly after the wait, before the dialog is touched again: by now the
    // answer may no longer be wanted.
    if (asked.IsOver()) co_return;
    Log::Info(Format("Trying to display '{0}' leaderboard entries", entries ? ToText(entries->size()) : ""));
    self->_spinner->SetActive(false);
    // A fetch without a result is treated like an empty list, so both end with the notice.
    self->_emptyNotice->SetActive(!self->SetUpEntryList(entries.value_or(std::vector<LeaderboardInfo>())));
}

bool SquadPointLeaderboardDialog::SetUpEntryList(const std::vector<LeaderboardInfo>& entries) {
    for (SceneObject* group : {_firstGroup, _secondGroup, _thirdGroup, _top5Group, _othersGroup})
        group->DestroyChildren();
    // The player counts as unranked until AddRow comes across the own entry and reverses both
    // settings.
    _ownEntry->Hide();
    _unranked->SetActive(true);
    if (entries.empty()) {
        Log::Warning("No leaderboard entries found");
        return false;
    }
    for (const LeaderboardInfo& info : entries) AddRow(info);
    if (_userEntryRect == nullptr) Log::Info("No own leaderboard entry found for event, hiding UI element");
    return true;
}

// The entry is taken by value because the player's own gets another name below.
void SquadPointLeaderboardDialog::AddRow(LeaderboardInfo info) {
    SquadPointLeaderboardEntry& row = *Instantiate(*_entryTemplate, &SelectGroup(info));
    // Entries are added in the order delivered, so the first row of an empty list becomes the
    // target for scrolling to the top.
    if (_topEntryRect == nullptr) _topEntryRect = &row.Owner();
    if (!ProfileService::IsOwn(info.UserId)) {
        // Other players start with the default avatar; their own picture is requested afterwards
        // and arrives later.
        row.SetEntry(info, _scoreIcon, "", _defaultAvatar, false, _userPanelBackingSprite);
        return row.SetAvatar(_profileService->GetAvatarByUserId(info.UserId));
    }
    Log::Info("Found own leaderboard entry for event, user ID '" + info.UserId + "'");
    // Name and picture come from the local profile instead of the fetched entry.
    info.Username = ProfileService::OwnName();
    const Ref<Sprite> avatar = _profileService->OwnAvatar();
    // The row in the list and the separate own row are filled with the same data, so a change to
    // one has to reach the other.
    for (SquadPointLeaderboardEntry* own : {&row, _ownEntry.Get()})
        own->SetEntry(info, _scoreIcon, "", avatar != nullptr ? avatar : _defaultAvatar, true,
                      _userPanelBackingSprite);
    _ownEntry->Owner().SetActive(true);
    _unranked->SetActive(false);
    _userEntryRect = &row.Owner();
}

SceneObject& SquadPointLeaderboardDialog::SelectGroup(const LeaderboardInfo& info) const {
    const std::array<SceneObject*, 5> top{_firstGroup, _secondGroup, _thirdGroup, _top5Group, _top5Group};
    // An unreadable rank becomes 0 and lands among the others, as does rank 6. Ranks 4 and 5 use
    // indexes 3 and 4, which hold the same group.
    const int rank = ParseNumber<int>(info.Rank).value_or(0);
    return rank >= 1 && rank <= int(top.size()) ? *top[size_t(rank - 1)] : *_othersGroup;
}

void SquadPointLeaderboardDialog::ScrollTo(const SceneObject* row) {
    // There may be no such row, for instance when the player is not on the board.
    if (row == nullptr) return;
    const float to = ScrollTargets::PlaceFor(*_scrollView, *row);
    UIRect& content = *_scrollView->Content()->GetRect();
    const float from = content.AnchoredPosition().y;
    // The time grows with the distance up to a limit: half of _heightForMaxScrollSpeed takes half
    // of _scrollTime, and anything beyond the full height takes all of it.
    const float seconds = _scrollTime * Clamp01(std::abs(to - from) / _heightForMaxScrollSpeed);
    // Ends a scroll that is still running; otherwise two tweens would set the position in turn.
    StopAllRoutines();
    StartRoutine(Tween(seconds, _scrollCurve, [&content, from, to](float t) {
        // Clamping keeps a curve that leaves the range 0 to 1 from carrying the list past its
        // start or target.
        content.SetAnchoredPosition({0, Lerp(from, to, Clamp01(t))});
    }));
}

DESCRIBE(SquadPointLeaderboardEntry) {
    Field<&Self::_backingImage>();
    Field<&Self::_backingLibrary>();
    Field<&Self::_goalIcon>();
    Field<&Self::_avatar>();
    Field<&Self::_profileButton>();
    Field<&Self::_topIcons>();
    Field<&Self::_resizeForUser>();
    Field<&Self::_defaultWidth>();
    Field<&Self::_userExpandedWidth>();
}
DESCRIBE(SquadPointLeaderboardDialog) {
    Inject(&Self::_profileService, &Self::_leaderboardService);
    Field<&Self::_entryTemplate>();
    Field<&Self::_ownEntry>();
    Field<&Self::_scrollView>();
    Field<&Self::_firstGroup>();
    Field<&Self::_secondGroup>();
    Field<&Self::_thirdGroup>();
    Field<&Self::_top5Group>();
    Field<&Self::_othersGroup>();
    Field<&Self::_unranked>();
    Field<&Self::_spinner>();
    Field<&Self::_emptyNotice>();
    Field<&Self::_userPanelBackingSprite>();
    Field<&Self::_scoreIcon>();
    Field<&Self::_defaultAvatar>();
    Field<&Self::_scrollCurve>();
    Field<&Self::_scrollTime>();
    Field<&Self::_heightForMaxScrollSpeed>();
    Field<&Self::_leaderboardType>();
    Operation<&Self::ScrollToTopEntry>();
    Operation<&Self::ScrollToUserEntry>();
}

}
