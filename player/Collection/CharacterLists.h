#pragma once
#include "common/Values/Kept.h"
#include "engine/Container/Container.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/ObservableList.h"
#include "player/Save/ClearAction.h"
#include "player/Save/SaveRecords.h"

namespace Snorb {

struct CharacterResource;
class SaveProgressionCommand;

// A list of Snorbels that the player keeps, by name in any letter case. The two lists share one record in the cloud,
// which is always sent whole. Screens follow a list by its `changed`; it stays the same object for the whole run.
class CharacterListService : public Disposable {
public:
    using Names = ObservableList<std::string>;

    void Dispose() override;

protected:
    using Member = std::vector<std::string> ListProgression::*;
    using Stored = Kept<std::vector<std::string>>;
    CharacterListService(Names& names, const Stored& stored, Member member,
                         std::shared_ptr<SaveProgressionCommand> saveProgression);

    const std::string* Find(std::string_view characterName) const;
    void Add(const std::string& characterName);
    void Remove(std::string_view characterName);

private:
    void Keep(std::vector<std::string> names);
    void OnCloudLoad(const ProgressionLoadArgs& args);
    void PutRecord(SaveContainer& container);

    Names& _names;
    const Stored& _stored;
    Member _member;
    std::shared_ptr<SaveProgressionCommand> _saveProgression;
    ClearAction _onStoreCleared{[this] { _names.Clear(); }};
};

// The Snorbels that the player wants, as many as there are slots.
class WishlistService : public CharacterListService {
public:
    explicit WishlistService(std::shared_ptr<SaveProgressionCommand> saveProgression);

    static Names& WishlistedCharacters() { return *_wishlistedCharacters; }
    int GetWishlistCount() const { return WishlistedCharacters().Count(); }
    bool IsCharacterWishlisted(std::string_view characterName) const {
        return Find(characterName) != nullptr;
    }
    // False when it is there already, or the list is full.
    bool WishlistCharacter(const CharacterResource& character);
    void RemoveCharacterFromWishlist(std::string_view characterName) { Remove(characterName); }
    void RemoveCharacterFromWishlist(const CharacterResource& character);

private:
    static inline AppStatic<Names> _wishlistedCharacters;
};

// The Snorbels that the player likes best.
class FavoriteService : public CharacterListService {
public:
    explicit FavoriteService(std::shared_ptr<SaveProgressionCommand> saveProgression);

    static Names& FavoritedCharacters() { return *_favoritedCharacters; }
    bool IsCharacterFavorited(std::string_view characterName) const { return Find(characterName) != nullptr; }
    // False when it is one already.
    bool FavoriteCharacter(const CharacterResource& character);
    void RemoveCharacterFromFavorites(std::string_view characterName) { Remove(characterName); }
    void RemoveCharacterFromFavorites(const CharacterResource& character);

private:
    static inline AppStatic<Names> _favoritedCharacters;
};

}
