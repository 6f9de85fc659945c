/*
 * Fills leaderboard rows: a band of ranks with its prizes, and a player with the band that his
 * rank falls in. SetPlayer finds the band with FindRankBand, has EventRewardEntry draw it, and
 * passes on to SetEntry for the player himself. The user's own name and picture are written at
 * once from ProfileService; those of others are written by two routines when they come, and the
 * profile button stays off until the picture has.
 */
#include "app/Events/Leaderboard/EventLeaderboardRows.h"

#include "app/Navigation/FeedDialogs.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Screens/Showing.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Numbers.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Events/EventHelper.h"
#include "player/Profile/ProfileService.h"

namespace Snorb {

// Null either because the configs know no such run or because BandOf gives none; callers treat
// both as no prize.
const EventLeaderboardRewardByRank* FindRankBand(std::string_view collectionEventID, int rank) {
    const SnorbEventRemoteConfig* event = EventConfigs::GetRemoteConfigs().FindRun(collectionEventID);
    return event != nullptr ? event->BandOf(rank) : nullptr;
}

// ---- a band

std::string EventRewardEntry::PlaceText(const EventLeaderboardRewardByRank& band, int rankToBeShown) {
    if (band.minRank == 0 && band.maxRank == 0) return "Everyone else";
    // With WholeBand a band from 1 to 1 reads "1st place", as a range is written only when maxRank
    // is above minRank. A rank of 0 falls through to the band in the same way.
    if (rankToBeShown >= 1) return Ordinal(rankToBeShown) + " place";
    return Ordinal(band.minRank) + (band.maxRank > band.minRank ? " - " + Ordinal(band.maxRank) : "") +
           " place";
}

void EventRewardEntry::Setup(const EventLeaderboardRewardByRank& rewardByRank, int rankToBeShown) {
    const bool hasTrophy = rewardByRank.minRank >= 1 && rewardByRank.minRank <= 3;
    // minRank alone decides: a band from 2 gets place 2, so secondSprite at index 2 and
    // secondTrophySprite at index 1. Place 0 means no trophy and picks defaultSprite.
    const size_t place = hasTrophy ? size_t(rewardByRank.minRank) : 0;
    Picture(backgroundImage, std::array{defaultSprite, firstSprite, secondSprite, thirdSprite}[place]);
    if (hasTrophy)
        Picture(trophyImage, std::array{firstTrophySprite, secondTrophySprite, thirdTrophySprite}[place - 1]);
    Show(trophyImage, hasTrophy);
    Show(_rank, hasTrophy);
    Show(_rankWithoutIcon, !hasTrophy);
    for (Text* label : {_rank.Get(), _rankWithoutIcon.Get()})
        Write(label, PlaceText(rewardByRank, rankToBeShown));

    // Setup may run again on the same row; without this the old prizes would stay beside the new.
    rewardParent->DestroyChildren();
    const float height = rewardParent->GetRect()->Size().y;
    for (const EventRewardParameter& reward : rewardByRank.Rewards()) {
        if (BaseEventRewardIcon::CreateInRow(reward, *rewardParent, {height, height}) == nullptr)
            Log::Error("[EventRewardEntry] Skipping reward: Reward icon parameter not found for reward: " +
                       reward.CustomReward);
    }
}

// ---- a player

void PKXEventLeaderboardEntry::SetPlayer(std::string_view collectionEventID, const LeaderboardInfo& info,
                                         Look look) {
    const EventLeaderboardRewardByRank* band = FindRankBand(collectionEventID, info.GetRankAsNumber());
    if (band != nullptr) {
        eventRewardEntry->Setup(*band, info.GetRankAsNumber());
        look.rewards.emplace(); // for the medal
    } else {
        Log::Warning(Format("No rewards found for {0}, rank='{1}'", collectionEventID, info.Rank));
        // An empty band is drawn all the same, so that a row used before does not keep another
        // player's prizes.
        eventRewardEntry->Setup({}, info.GetRankAsNumber());
    }
    SetEntry(info, look);
}

void PKXEventLeaderboardEntry::SetEntry(const LeaderboardInfo& info, const Look& look) {
    EventLeaderboardEntry::SetEntry(info, look);
    _userId = info.UserId;
    _profileButton->SetEnabled(false);
    // The user's own row returns from here with the profile button still off.
    if (look.isUser) {
        Write(_username, ProfileService::OwnName());
        return Picture(_avatar, _profileService->OwnAvatarName().empty()
                                    ? _profileService->GetAvatar(SnorbUser())
                                    : _profileService->OwnAvatar());
    }
    SetDisplayName(ProfileService::GetName(_userId));
    SetAvatar(_profileService->GetAvatarByUserId(_userId));
}

// The task is taken by value and so lives in the routine while it waits.
Routine PKXEventLeaderboardEntry::ShowAvatar(Task<Ref<Sprite>> avatar) {
    co_await Arrival(_avatar, avatar);
    Picture(_avatar, co_await avatar);
    _profileButton->SetEnabled(true);
}

Routine PKXEventLeaderboardEntry::ShowName(Task<std::string> name) {
    std::string text = co_await name;
    // An empty name leaves the text that the row already has.
    if (!text.empty()) Write(_username, std::move(text));
}

void PKXEventLeaderboardEntry::OpenProfileDialog() {
    FeedDialogs::Instance()->InstantiatePlayerProfileDialog(_userId);
}

DESCRIBE(EventRewardEntry) {
    Field<&Self::firstSprite>();
    Field<&Self::secondSprite>();
    Field<&Self::thirdSprite>();
    Field<&Self::defaultSprite>();
    Field<&Self::firstTrophySprite>();
    Field<&Self::secondTrophySprite>();
    Field<&Self::thirdTrophySprite>();
    Field<&Self::backgroundImage>();
    Field<&Self::trophyImage>();
    Field<&Self::rewardParent>();
    Field<&Self::_rank>();
    Field<&Self::_rankWithoutIcon>();
}

DESCRIBE(PKXEventLeaderboardEntry) {
    Field<&Self::eventRewardEntry>();
    Field<&Self::_profileButton>();
    Operation<&Self::OpenProfileDialog>();
    Inject(&Self::_profileService);
}

}
