#pragma once
#include "common/Events/Leaderboard/EventLeaderboardEntry.h"

namespace Snorb {

class ProfileAvatar;

// A row for a board of all players, whose numbers may be too long to show. Template: Examples/GlobalRow.
class GlobalLeaderboardEntry : public LeaderboardEntry {
    DESCRIBED(GlobalLeaderboardEntry, LeaderboardEntry)
public:
    static constexpr int MAX_VALUE_TO_SHOW = 99999;

    void SetEntry(const LeaderboardInfo& info, std::string avatarType, const Sprite* avatarSprite,
                  bool isUser, const Sprite* userBackingPanelSprite);
    int RankNum() const { return _rankNum; } // 0 where the rank is no number
    bool IsUser() const { return _leaderboardRank == LeaderboardRank::USER; }

private:
    using Library = std::vector<LeaderboardRankSpritePair>;

    void ShowArt(Image* image, const Library& library) const;

    Ref<ProfileAvatar> _avatar;
    Ref<Image> _backingImage, _rankNumberImage, _scoreBackingImage;
    Library _backingLibrary, _rankNumberLibrary, _scoreBackingLibrary;

    LeaderboardRank _leaderboardRank = LeaderboardRank::NONE;
    int _rankNum = 0;
};

}
