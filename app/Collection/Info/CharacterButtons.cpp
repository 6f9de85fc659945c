/*
 * Handles the clicks and the look of the buttons that act on a single character: one spends a
 * magnet on it, the others put it on a list of the player. Setup gives a button its character, and
 * until then the pointer is null and clicks do nothing. The display follows the player's data
 * rather than the click: a click changes the data, and the change event redraws the button. The
 * two list buttons share this wiring through their base class and supply only the lookup and the
 * click action.
 */
#include "app/Collection/Info/CharacterButtons.h"

#include "app/Navigation/CollectionDialogs.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Claw/ProgressService.h"
#include "player/Collection/CharacterLists.h"
#include "player/Collection/CharacterResource.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/LastChanceClawMachineService.h"
#include "player/Seasons/SeasonClawMachineService.h"

namespace Snorb {

// ---- the magnet

void MagnetizeSnorbButton::OnCreated() {
    GetComponent<Button>()->click.Add(this, &Self::OnClicked);
    PKXProgressionHandler::OnMagnetAmountChanged().Add(*this,
                                                       [this](const MagnetsChangedArgs&) { ShowMagnets(); });
    // The event tells only of changes, so the first count has to be shown by hand.
    ShowMagnets();
}

void MagnetizeSnorbButton::Setup(const CharacterResource& character, CharacterSource source,
                                 std::function<void()> callback) {
    // Keeps the address, not a copy: the character must stay alive until the next Setup or the end
    // of the button.
    _character = &character;
    _source = source;
    _callback = std::move(callback);
    ShowMagnets();
}

// The season and last chance sources each ask their own machine; any other source falls through to
// the area claw. There an area with stars still to collect is enough, even when no pull is ready
// now.
bool MagnetizeSnorbButton::HasPull() const {
    if (_source == CharacterSource::SeasonClaw) return _seasonClaw->PullAvailable();
    if (_source == CharacterSource::LastChance) return _lastChanceClaw->PullAvailable();
    return _areaClaw->AnyPullAvailable() || !_progress->AllAreasAllStarsCollected();
}

void MagnetizeSnorbButton::ShowMagnets() {
    const PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    _magnetsCountText->SetText(Format("{0} / {1}", player.GetNumMagnets(), player.MaxMagnets()));
    GetComponent<Button>()->SetInteractable(player.GetNumMagnets() > 0);
}

void MagnetizeSnorbButton::OnClicked() {
    PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    if (_character == nullptr) return;
    const std::string post = AnalyticsEventService::FeedPostEventData().LastViewedPostId;
    AnalyticsEventService::UpdateFeedPostData(post, _character->Name, "");
    // The count before the call is how success is told: going from 3 to 2 means that the magnet
    // was spent, while a count still at 3 means that nothing began and the callback is not run.
    const int magnets = player.GetNumMagnets();
    player.MagnetizeSnorb(_character->Name, _source);
    // A copy is called, so that the function stays alive even if it leads to another Setup, which
    // overwrites _callback.
    if (const auto callback = _callback; callback && player.GetNumMagnets() < magnets) callback();
}

// ---- the lists

void CharacterListButton::OnCreated() {
    GetComponent<Button>()->click.Add(*this, [this] {
        if (_character != nullptr) OnClicked(*_character);
    });
    // Each list button listens to both lists, whichever is its own. IsListed then asks the right
    // one, so a change of the other list merely sets the same state again.
    for (auto* list : {&FavoriteService::FavoritedCharacters(), &WishlistService::WishlistedCharacters()}) {
        list->changed.Add(*this, [this] {
            if (_character != nullptr) SetButtonState(IsListed(*_character));
        });
    }
}

void CharacterListButton::Setup(const CharacterResource& character) {
    _character = &character;
    SetButtonState(IsListed(character));
}

void CharacterListButton::SetButtonState(bool isOn) {
    _onObject->SetActive(isOn);
    _offObject->SetActive(!isOn);
}

bool FavoriteSnorbButton::IsListed(const CharacterResource& character) const {
    return _favorites->IsCharacterFavorited(character.Name);
}

void FavoriteSnorbButton::OnClicked(const CharacterResource& character) {
    // Works as a toggle through the return value: when adding reports false, the character is
    // removed instead.
    if (!_favorites->FavoriteCharacter(character)) _favorites->RemoveCharacterFromFavorites(character);
}

bool WishlistSnorbButton::IsListed(const CharacterResource& character) const {
    return _wishlist->IsCharacterWishlisted(character.Name);
}

void WishlistSnorbButton::OnClicked(const CharacterResource& character) {
    // Opened first, so that it sees the name arrive.
    if (auto* dialogs = CollectionDialogs::Instance()) dialogs->InstantiateWishlistDialog();
    _wishlist->WishlistCharacter(character);
}

DESCRIBE(MagnetizeSnorbButton) {
    Inject(&Self::_areaClaw, &Self::_progress, &Self::_seasonClaw, &Self::_lastChanceClaw);
    Field<&Self::_magnetsCountText>("magnetsCountText");
}
DESCRIBE(CharacterListButton) {
    Field<&Self::_onObject>("onObject");
    Field<&Self::_offObject>("offObject");
}
DESCRIBE(FavoriteSnorbButton) {
    Inject(&Self::_favorites);
}
DESCRIBE(WishlistSnorbButton) {
    Inject(&Self::_wishlist);
}

}
