/*
 * Turns found matches into effects on the pieces. HandleMatches goes through the list in order,
 * and each match either clears its pieces, sets off a swapped powerup or gathers its pieces into a
 * new one. The second half fires powerups: CreatePowerup decides whether one works alone or
 * together with its partner, and the factory makes the effect. Since matches can share tiles and
 * earlier ones change the board, pieces are looked up again at each step and not taken from the
 * match.
 */
#include "match3/Matching/MatchHandler.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Pieces/Piece.h"
#include "match3/Powerups/PowerupsFactory.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void Match3MatchHandler::HandleMatches(const MatchList& matches, const TileSpan& swappedTiles,
                                       bool automatch) {
    // Sees the whole list before the first match changes any piece.
    PreHandleMatches(matches, swappedTiles, automatch);
    for (const MatchPtr& match : matches) HandleMatch(match, swappedTiles, automatch);
}

void Match3MatchHandler::HandleMatch(const MatchPtr& match, const TileSpan& swappedTiles, bool automatch) {
    switch (match->MyMatchType) {
    case MatchType::NONE:
        break;
    case MatchType::NORMAL:
        // A tile may have lost its piece to an earlier match and is then passed over; the sound is
        // played once for the match, not for each piece.
        for (const Ref<Tile>& tile : match->Tiles) {
            if (Piece* piece = tile->GetPiece()) piece->OnMatched(nullptr, match, automatch);
        }
        SoundManager::TryPlay(automatch ? SoundDictionary::AUTO_MATCH : SoundDictionary::NORMAL_MATCH_ID);
        break;
    case MatchType::POWERUP_USED: {
        Piece* powerup = match->Tiles.front()->GetPiece();
        // An earlier match may have used up this piece: when two powerups combine,
        // CreatePowerupCombo sets the partner's type to NONE, and its own match must not set it
        // off again.
        if (powerup == nullptr || !powerup->IsPowerup()) break;
        const Tile* partner = GetSwappedTileInMatch(*match, swappedTiles);
        powerup->OnMatched(partner != nullptr ? partner->GetPiece() : nullptr, match, automatch);
        break;
    }
    default:
        HandleBurst(match, swappedTiles, automatch);
    }
}

void Match3MatchHandler::HandleBurst(const MatchPtr& match, const TileSpan& swappedTiles, bool automatch) {
    // A piece may stand in two matches; the first has taken it.
    std::vector<Tile*> tiles;
    for (Tile* tile : match->Tiles) {
        const Piece* piece = tile->GetPiece();
        if (piece != nullptr && !piece->IsBeingConsumed() && !piece->IsBeingMatched()) tiles.push_back(tile);
    }
    if (tiles.empty()) return;
    Tile* destTile = GetSwappedTileInMatch(*match, swappedTiles);
    // The powerup forms on the tile that the player moved. In a cascade there is none, and the
    // moved tile may also have gone to another match; then the first remaining tile takes its
    // place.
    if (std::find(tiles.begin(), tiles.end(), destTile) == tiles.end()) destTile = tiles.front();
    for (Tile* tile : tiles) tile->GetPiece()->OnFormedPowerup(match, *destTile, automatch, false);
    // A loop of its own, so that every piece has been told about the powerup before the first
    // obstacle is hit. The piece is read again, as it may be gone by now.
    for (Tile* tile : tiles) {
        if (Piece* piece = tile->GetPiece()) piece->CheckObstacleHits(tile, true);
    }
}

// Of a used powerup: the other tile.
Tile* Match3MatchHandler::GetSwappedTileInMatch(const Match& match, const TileSpan& swappedTiles) {
    // One search serves both cases. With A and B swapped, a bomb match that holds A gets A, while
    // a used powerup on A gets B, its partner. Without swapped tiles the result is null.
    const bool wanted = match.MyMatchType != MatchType::POWERUP_USED;
    const auto found = std::find_if(swappedTiles.begin(), swappedTiles.end(),
                                    [&](const Tile* tile) { return match.Contains(tile) == wanted; });
    return found != swappedTiles.end() ? *found : nullptr;
}

// ---- firing

void Match3MatchHandler::CreatePowerup(Tile* powerTile, Piece* matchedPiece) {
    Piece* powerup = powerTile != nullptr ? powerTile->GetPiece() : nullptr;
    if (powerup == nullptr || !powerup->IsPowerup()) return;
    // An ordinary partner is passed on, because a disco takes its colour from it.
    if (matchedPiece == nullptr || !matchedPiece->IsPowerup())
        return CreateBasicPowerup(*powerTile, matchedPiece);
    const ComboType combo = FindComboType({powerup->GetPieceType(), matchedPiece->GetPieceType()});
    if (combo != ComboType::NONE) return CreatePowerupCombo(combo, *powerTile, *matchedPiece);
    // Two powerups that nobody has taught to combine: the moved one works alone, its partner stays what it
    // is.
    Log::Error("There is no combo of " + std::string(NameOf(powerup->GetPieceType())) + " and " +
               std::string(NameOf(matchedPiece->GetPieceType())));
    // Passes no partner, so that a disco does not take the other powerup's type for a colour.
    CreateBasicPowerup(*powerTile, nullptr);
    matchedPiece->AlignWithTile();
    matchedPiece->OnReachedRest();
}

ComboType Match3MatchHandler::FindComboType(const PowerupPair& usedPair) const {
    // The first entry that fits wins, so a second entry for the same pair has no effect.
    for (const ComboPattern& pattern : _comboPatterns) {
        if (pattern._powerupPair.SortAndComparePairs(usedPair)) return pattern._comboType;
    }
    return ComboType::NONE;
}

void Match3MatchHandler::CreateBasicPowerup(Tile& powerTile, Piece* matchedPiece) {
    PowerupsFactory& factory = *PowerupsFactory::Instance();
    const Vector2Int pos = powerTile.BoardPos();
    // The tile must still hold its powerup; CreatePowerup has checked that.
    switch (powerTile.GetPiece()->GetPieceType()) {
    case PieceType::ROCKET_VERTICAL:
        factory.CreateVerticalRocket(pos, nullptr, false);
        break;
    case PieceType::ROCKET_HORIZONTAL:
        factory.CreateHorizontalRocket(pos, nullptr, false);
        break;
    case PieceType::BOMB:
        factory.CreateBomb(pos, false, false);
        break;
    case PieceType::HELICOPTER:
        factory.CreateHelicopter(pos, PieceType::NONE, true, 0);
        break;
    case PieceType::DISCO:
    case PieceType::SUPER_DISCO:
        // Without a partner the colour is NONE, and the choice is left to the factory.
        factory.CreateDisco(pos, matchedPiece != nullptr ? matchedPiece->GetPieceType() : PieceType::NONE,
                            PieceType::NONE, {});
        break;
    default:
        break;
    }
}

void Match3MatchHandler::CreatePowerupCombo(ComboType comboType, Tile& powerTile, Piece& matchedPiece) {
    PowerupsFactory& factory = *PowerupsFactory::Instance();
    const Vector2Int pos = powerTile.BoardPos();
    // Both types are read before anything is fired, since the partner's is set to NONE further
    // down.
    const PieceType own = powerTile.GetPiece()->GetPieceType(), other = matchedPiece.GetPieceType();
    switch (comboType) {
    case ComboType::DOUBLE_ROCKET:
        // Any two rockets give one of each direction, whichever way the two were facing.
        factory.CreateVerticalRocket(pos, nullptr, false);
        factory.CreateHorizontalRocket(pos, nullptr, false);
        break;
    case ComboType::DOUBLE_BOMB:
        factory.CreateBomb(pos, true, false);
        break;
    case ComboType::DOUBLE_HELICOPTER:
        factory.CreateHelicopter(pos, PieceType::NONE, true, 1);
        factory.CreateHelicopter(pos, PieceType::NONE, false, 2);
        factory.CreateHelicopter(pos, PieceType::NONE, false, 3);
        break;
    case ComboType::ROCKET_BOMB:
        factory.CreateRocketBomb(powerTile, matchedPiece);
        break;
    case ComboType::HELICOPTER_FERRY:
        // Passes the type that is not the helicopter, whichever of the two was moved: own
        // HELICOPTER with other BOMB gives BOMB, and so does the reverse.
        factory.CreateHelicopter(pos, other == PieceType::HELICOPTER ? own : other, true, 0);
        break;
    case ComboType::DISCO_COMBO:
        // Here too the partner of the disco is wanted, in either order. It goes into the third
        // argument, while a single disco passes its colour in the second.
        factory.CreateDisco(pos, PieceType::NONE, IsDiscoType(other) ? own : other, {});
        break;
    case ComboType::DOUBLE_DISCO:
        factory.CreateDiscoBomb(pos);
        break;
    case ComboType::NONE:
        break;
    }
    // Taken before the piece is aligned with its tile, so that the collection manager hears where
    // the combo was formed.
    const Vector3 position = matchedPiece.Owner().Position();
    matchedPiece.SetPieceType(PieceType::NONE); // used up
    matchedPiece.AlignWithTile();
    matchedPiece.DeactivatePowerupGlow();
    if (comboType == ComboType::DISCO_COMBO) matchedPiece.OnBroken(false, PieceType::NONE, nullptr, nullptr);
    PieceCollectionManager::Instance()->NotifyComboFormed(position);
}

DESCRIBE(MatchHandler) {}
DESCRIBE(PowerupPair) {
    Field<&Self::_firstPowerup>();
    Field<&Self::_secondPowerup>();
}
DESCRIBE(ComboPattern) {
    Field<&Self::_comboType>();
    Field<&Self::_powerupPair>();
}
// A pair of powerups without an entry here does not combine and ends in the error branch of
// CreatePowerup.
DESCRIBE(Match3MatchHandler) {
    Field<&Self::_comboPatterns>();
}

}
