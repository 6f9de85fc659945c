/*
 * Fills one leaderboard row with rank, score, art and avatar. SetEntry lets the base class fill
 * the row first, then replaces the texts and picks sprites from three libraries through ShowArt.
 * ShowArt reads _leaderboardRank, which holds the place for the number and score art and then
 * becomes USER for the backing, so the order of these steps matters.
 */
#include "app/Leaderboards/GlobalLeaderboardEntry.h"

#include "app/Profile/ProfileAvatar.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Snorb {

void GlobalLeaderboardEntry::SetEntry(const LeaderboardInfo& info, std::string avatarType,
                                      const Sprite* avatarSprite, bool isUser,
                                      const Sprite* userBackingPanelSprite) {
    using enum LeaderboardRank;
    // The limit itself still fits: 99999 keeps its given text, 100000 becomes "99999+".
    const auto capped = [](int number, const std::string& text) {
        return number > MAX_VALUE_TO_SHOW ? Format("{0}+", MAX_VALUE_TO_SHOW) : text;
    };
    LeaderboardEntry::SetEntry(info);
    _rankNum = info.GetRankAsNumber();
    _rank->SetText(_rankNum < 1 ? "?" : capped(_rankNum, info.Rank));
    _score->SetText(_rankNum == 0 ? "????" : capped(info.GetScoreAsNumber(), info.Score));

    _leaderboardRank = _rankNum == 1 ? FIRST : _rankNum == 2 ? SECOND : _rankNum == 3 ? THIRD : DEFAULT;
    // Picture and number exclude each other. A rank without a sprite in the library falls back to
    // the text, and both are set each time so that a refilled row is right again.
    if (_rankNumberImage != nullptr) {
        const bool hasPicture =
            LeaderboardRankSpritePair::Find(_rankNumberLibrary, _leaderboardRank) != nullptr;
        _rankNumberImage->Owner().SetActive(hasPicture);
        _rank->Owner().SetActive(!hasPicture);
    }
    ShowArt(_rankNumberImage, _rankNumberLibrary);
    ShowArt(_scoreBackingImage, _scoreBackingLibrary);

    // This has to follow the rank art: a user in second place keeps the picture for SECOND and
    // gets the backing for USER. IsUser reads the same field afterwards.
    if (isUser) _leaderboardRank = USER;
    ShowArt(_backingImage, _backingLibrary);
    if (isUser && userBackingPanelSprite != nullptr) _backingImage->SetSprite(userBackingPanelSprite);
    _avatar->Init(std::move(avatarType), avatarSprite, false, {}, true);
}

void GlobalLeaderboardEntry::ShowArt(Image* image, const Library& library) const {
    // A rank that the library lacks leaves the image with the sprite it had.
    const Sprite* sprite = LeaderboardRankSpritePair::Find(library, _leaderboardRank);
    if (image != nullptr && sprite != nullptr) image->SetSprite(sprite);
}

DESCRIBE(GlobalLeaderboardEntry) {
    Field<&Self::_avatar>();
    Field<&Self::_backingImage>();
    Field<&Self::_backingLibrary>();
    Field<&Self::_rankNumberImage>();
    Field<&Self::_rankNumberLibrary>();
    Field<&Self::_scoreBackingImage>();
    Field<&Self::_scoreBackingLibrary>();
}

}
