/*
 * Merges the tiles of matches without doubling any; new ones go to the back, so the front stays.
 */
#include "match3/Matching/Match.h"

#include "match3/Board/Tile.h"

namespace Match3 {

void Match::Combine(const Match& other) {
    for (const Ref<Tile>& tile : other.Tiles) {
        if (!Contains(tile)) Tiles.push_back(tile);
    }
}

bool Match::Contains(const Tile* tile) const {
    return std::find(Tiles.begin(), Tiles.end(), tile) != Tiles.end();
}

}
