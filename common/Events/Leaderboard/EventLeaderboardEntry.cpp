/*
 * Fills one leaderboard row from the server's entry and from a Look that says which art and prizes
 * go with it. EventLeaderboardEntry's SetEntry writes the texts and pictures, then hands over to
 * SetRankView for medal and backing and to SetRewardView for the prize icons. A row can be filled
 * again for another player, so old icons are destroyed before new ones are made. The DESCRIBE
 * blocks at the end name the fields that are described to the engine.
 */
#include "common/Events/Leaderboard/EventLeaderboardEntry.h"

#include "common/Events/Rewards/EventRewardIcons.h"
#include "common/Events/Screens/Showing.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Numbers.h"

namespace Common {

const Sprite* LeaderboardRankSpritePair::Find(const std::vector<LeaderboardRankSpritePair>& library,
                                              LeaderboardRank rank) {
    // With two pairs for the same rank, the first in the library wins.
    const auto found = std::ranges::find(library, rank, &LeaderboardRankSpritePair::Rank);
    return found != library.end() ? found->Sprite.Get() : nullptr;
}

void LeaderboardEntry::SetEntry(const LeaderboardInfo& info) {
    Write(_rank, info.Rank);
    Write(_username, info.Username);
    Write(_score, info.Score);
    Owner().SetActive(true);
}

Routine LeaderboardEntry::Arrival(Ref<Image> place, AnyTask picture) {
    // The wait ends when the picture's task does, or after 15 frames at the latest, so a slow
    // picture leaves its place hidden only that long.
    constexpr int LongestSteps = 15;
    place->SetEnabled(false);
    for (int step = 0; step < LongestSteps && picture.IsRunning(); step++) co_await NextFrame();
    place->SetEnabled(true);
}

void EventLeaderboardEntry::SetEntry(const LeaderboardInfo& info, const Look& look) {
    Owner().SetActive(true);
    _isUser = look.isUser;
    Write(_username, info.Username);
    Write(_score, info.GetFormattedScore());
    Picture(_goalIcon, look.goalIcon);
    Picture(_avatar, look.avatarSprite);
    SetRankView(info.Rank, look);
    SetRewardView(look);
}

void EventLeaderboardEntry::SetRankView(const std::string& rankString, const Look& look) {
    const std::optional<int> rank = ParseNumber<int>(rankString);
    // A rank that is no number, or is below 1, ends only this method: medal, backing and rank text
    // stay as they were, and SetEntry still goes on to the prize.
    if (!rank) return Log::Error("[EventLeaderboardEntry] Cannot parse " + rankString + " into an integer");
    if (*rank < 1) return Log::Error("[EventLeaderboardEntry] Cannot have rank lower than 1");

    if (look.isUser && _resizeForUser) Owner().GetRect()->SetWidth(_userExpandedWidth);
    Show(_sparkles, *rank == 1);

    using enum LeaderboardRank;
    // Rank 2 with rewards gets SECOND; rank 4, or rank 2 with no reward list at all, gets DEFAULT.
    // A list that is present but empty still counts here.
    const LeaderboardRank art = *rank > 3 || !look.rewards ? DEFAULT
                                : *rank == 1               ? FIRST
                                : *rank == 2               ? SECOND
                                                           : THIRD;
    const Sprite* medal = LeaderboardRankSpritePair::Find(_medalLibrary, art);
    // Medal and number exclude each other: the number shows just where the library has no medal
    // for this art.
    Show(_medal, medal != nullptr);
    Picture(_medal, medal);
    Show(_rank, medal == nullptr);
    Write(_rank, Ordinal(*rank));
    Picture(_backingImage, LeaderboardRankSpritePair::Find(_backingLibrary, art));
    // Comes after the library's backing so as to replace it. A player with the art of the first
    // three places keeps that art.
    if (look.isUser && art == DEFAULT) Picture(_backingImage, look.userBackingPanelSprite);
}

void EventLeaderboardEntry::SetRewardView(const Look& look) {
    if (_idlePrizeIconParent == nullptr || _nonIdlePrizeIconParent == nullptr) return;
    _idlePrizeIconParent->DestroyChildren();
    _nonIdlePrizeIconParent->DestroyChildren();
    Show(_prizeRays, false);
    if (!look.rewards || look.rewards->empty()) return;

    // A copy, because the skin is taken out below and the Look is const.
    EventRewardList rewards = *look.rewards;
    const auto skin =
        std::ranges::find(rewards, EventRewardType::IdleSkin, &EventRewardParameter::EventReward);
    if (skin != rewards.end()) {
        if (BaseEventRewardIcon* icon = BaseEventRewardIcon::Create(*skin, *_idlePrizeIconParent)) {
            if (look.hideIdleRewardBacking) icon->HideIconBacking(true);
            if (look.useIdleDescriptionDialog) icon->SetUpShowDescriptionButton({});
        }
        // Done even if no icon could be made, so that the skin does not turn up again in the
        // chest's panel or as the single reward.
        rewards.erase(skin);
    }
    // A chest lists all remaining rewards in its panel. Without one, just the first of them gets
    // an icon: of a skin, A and B, the row shows the skin and A.
    if (auto* chest = ChestEventRewardIcon::Create(look.chestRewardType, *_nonIdlePrizeIconParent)) {
        Show(_prizeRays, true);
        _chestRewardDescriptionPanel = chest->SetUpDescriptionPanel(
            rewards, nullptr, EventRewardIconDescription::CornerAnchor::BOT_RIGHT);
    } else if (!rewards.empty()) {
        BaseEventRewardIcon::Create(rewards.front(), *_nonIdlePrizeIconParent);
    }
}

EventRewardIconDescription* EventLeaderboardEntry::ChestRewardDescriptionPanel() const {
    return _chestRewardDescriptionPanel;
}

DESCRIBE(LeaderboardRankSpritePair) {
    Field<&Self::Rank>();
    Field<&Self::Sprite>();
}

DESCRIBE(ChestTypeSpritePair) {
    Field<&Self::ChestType>();
    Field<&Self::Sprite>();
}

DESCRIBE(LeaderboardEntry) {
    Field<&Self::_rank>();
    Field<&Self::_username>();
    Field<&Self::_score>();
}

DESCRIBE(EventLeaderboardEntry) {
    Field<&Self::_backingImage>();
    Field<&Self::_backingLibrary>();
    Field<&Self::_medal>();
    Field<&Self::_medalLibrary>();
    Field<&Self::_avatar>();
    Field<&Self::_goalIcon>();
    Field<&Self::_sparkles>();
    Field<&Self::_idlePrizeIconParent>();
    Field<&Self::_nonIdlePrizeIconParent>();
    Field<&Self::_prizeRays>();
    Field<&Self::_resizeForUser>();
    Field<&Self::_userExpandedWidth>();
}

}
