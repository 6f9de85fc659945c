/*
 * Keeps the wishlist and the favorites in step in three places: the observable list that screens
 * follow, the stored copy on the device, and the shared cloud record. A change goes through Keep,
 * which updates the store and the list, and then the record is built from the store and sent. A
 * cloud load takes the same way through Keep but sends nothing back. The two services at the end
 * add only their own conditions for taking a name.
 */
#include "player/Collection/CharacterLists.h"

#include "engine/Text/Compare.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Collection/CharacterResource.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Save/SaveProgressionCommand.h"

namespace Snorb {

namespace {

const Kept<std::vector<std::string>> Wishlist{"WishlistedCharactersKey"}, Favorites{"FavoritedCharactersKey"};

// Reads the stored copies, not the observable lists, so a change must have passed through Keep
// before this is called. Both members are filled even when one list changed, since the record
// replaces both.
std::shared_ptr<ListProgression> BothLists() {
    const auto record = std::make_shared<ListProgression>();
    record->WishlistedCharacters = Wishlist.Get();
    record->FavoritedCharacters = Favorites.Get();
    return record;
}

}

CharacterListService::CharacterListService(Names& names, const Stored& stored, Member member,
                                           std::shared_ptr<SaveProgressionCommand> saveProgression)
    : _names(names), _stored(stored), _member(member), _saveProgression(std::move(saveProgression)) {
    // The list object is static and outlives the service, so it is filled from the store before
    // any load event can arrive.
    _names.Set(stored.Get());
    PKXProgressionHandler::OnProgressionLoad().Add(this, &CharacterListService::OnCloudLoad);
    PKXProgressionHandler::OnRecordsWanted().Add(this, &CharacterListService::PutRecord);
}

// The handlers are registered with this object's address, so they have to be taken off before it
// goes away.
void CharacterListService::Dispose() {
    PKXProgressionHandler::OnProgressionLoad().Remove(this, &CharacterListService::OnCloudLoad);
    PKXProgressionHandler::OnRecordsWanted().Remove(this, &CharacterListService::PutRecord);
}

// The pointer leads into the observable list and holds only until that list changes.
const std::string* CharacterListService::Find(std::string_view characterName) const {
    for (const std::string& name : _names) {
        if (EqualsIgnoreCase(name, characterName)) return &name;
    }
    return nullptr;
}

// Appends without looking for the name; the callers below ask Find first, which keeps a name from
// standing there twice.
void CharacterListService::Add(const std::string& characterName) {
    std::vector<std::string> names = _names.Items();
    names.push_back(characterName);
    Keep(std::move(names));
    _saveProgression->Execute(BothLists());
}

void CharacterListService::Remove(std::string_view characterName) {
    const std::string* listed = Find(characterName);
    if (listed == nullptr) return;
    std::vector<std::string> names = _names.Items();
    // The spelling found in the list is erased, not the one asked for: a request for "bob" removes
    // "Bob". The erasing is done on a copy, so the name that `listed` points to stays intact
    // meanwhile.
    std::erase(names, *listed);
    Keep(std::move(names));
    _saveProgression->Execute(BothLists());
}

void CharacterListService::Keep(std::vector<std::string> names) {
    // The store comes first: the next line moves the names away, and whoever reacts to the list's
    // change finds the store already up to date.
    _stored.Set(names);
    _names.Set(std::move(names));
}

void CharacterListService::OnCloudLoad(const ProgressionLoadArgs& args) {
    // The loaded list replaces the local one and is not merged with it. Each service takes only
    // its own member of the record; a load without this record leaves the list alone.
    if (const auto record = args.As<ListProgression>()) Keep((*record).*_member);
}

void CharacterListService::PutRecord(SaveContainer& container) {
    container.Put(BothLists());
}

WishlistService::WishlistService(std::shared_ptr<SaveProgressionCommand> saveProgression)
    : CharacterListService(WishlistedCharacters(), Wishlist, &ListProgression::WishlistedCharacters,
                           std::move(saveProgression)) {}

bool WishlistService::WishlistCharacter(const CharacterResource& character) {
    // With 3 slots and 3 names the count has reached the limit and a fourth is refused. If the
    // number of slots falls below the count, names already there stay, but no new one is taken.
    if (IsCharacterWishlisted(character.Name) ||
        GetWishlistCount() >= PKXProgressionHandler::Instance()->GetNumWishlistSlots())
        return false;
    Add(character.Name);
    AnalyticsEventService::SendFeedActionEvent("feedWishlistCharacter", "", character.Name,
                                               AnalyticsEventService::FeedPostEventData().LastViewedPostId);
    return true;
}

void WishlistService::RemoveCharacterFromWishlist(const CharacterResource& character) {
    Remove(character.Name);
}

FavoriteService::FavoriteService(std::shared_ptr<SaveProgressionCommand> saveProgression)
    : CharacterListService(FavoritedCharacters(), Favorites, &ListProgression::FavoritedCharacters,
                           std::move(saveProgression)) {}

bool FavoriteService::FavoriteCharacter(const CharacterResource& character) {
    if (IsCharacterFavorited(character.Name)) return false;
    Add(character.Name);
    return true;
}

void FavoriteService::RemoveCharacterFromFavorites(const CharacterResource& character) {
    Remove(character.Name);
}

}
