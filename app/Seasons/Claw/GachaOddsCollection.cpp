/*
 * Lists the characters that a claw can drop, each with its chance in percent, and sizes the dialog
 * around that list. Enabling the list starts the work: CharacterNames supplies the candidates,
 * CanDrop sorts out those that cannot come, and the weights of the rest are turned into shares of
 * their sum. The season's list and the last chance's list differ just in those two overrides. The
 * dialog forces a new list by switching it off and on, then measures the result.
 */
#include "app/Seasons/Claw/GachaOddsCollection.h"

#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Claw/PrizeService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Seasons/LastChanceClawMachineService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

void GachaOddsListItem::Initialize(const Sprite* sprite, std::string characterName, float weightPercentage) {
    // Without a sprite the row keeps the picture it already has.
    if (sprite != nullptr) _characterImage->SetSprite(sprite);
    _characterNameText->SetText(std::move(characterName));
    _weightPercentageText->SetText(ToText(weightPercentage) + PercentageSymbol);
}

int GachaOddsCollection::GetNormalizedWeight(int weight, int totalWeight) {
    // A weight of 1 in 8 is 12.5 and gives 12, while 3 in 8 is 37.5 and gives 38. A total of 0 is
    // replaced by 100, which avoids the division by zero and returns the weight itself.
    return int(std::nearbyint(float(weight) * 100 / float(totalWeight != 0 ? totalWeight : 100)));
}

// The strictest rule: no special prize at all. The subclasses let some kinds in once the player
// owns them.
bool GachaOddsCollection::CanDrop(const CharacterResource& character) const {
    return !character.IsVipPrize() && !character.IsLeaderboardPrize() && !character.IsPreRegPrize();
}

// Works in two passes, because no share can be computed before the weights of all listed
// characters are summed.
void GachaOddsCollection::Initialize(const Names& characterNames) {
    ClearCollection();
    struct Listed {
        const CharacterResource* character;
        int remaining; // of the names, when its turn came
    };
    std::vector<Listed> listed;
    int totalWeight = 0, remaining = int(characterNames.size());
    for (const std::string& name : characterNames) {
        const CharacterResource* character = _resourceService->GetCharacter(name);
        if (character == nullptr) {
            Log::Warning("Character with name '" + name + "' not found in resource service.");
        } else if (!CanDrop(*character)) {
            // Excluded characters add no weight and lower the count for those that come after
            // them.
            remaining--;
        } else {
            listed.push_back({character, remaining});
            totalWeight += character->Weight;
        }
    }
    _gachaOddsListItems.Fill(
        *_gachaOddsListItemTemplate, Owner(), listed, [&](GachaOddsListItem& row, const Listed& entry) {
            // A share that comes out as 0 is replaced by an even one: with 4 names remaining, 1 in
            // 4 gives 25. Shares are rounded one by one and need not add up to 100; three equal
            // weights show 33 each.
            const int percent = GetNormalizedWeight(entry.character->Weight, totalWeight);
            row.Initialize(entry.character->Sprite, entry.character->Name,
                           float(percent != 0 ? percent : GetNormalizedWeight(1, entry.remaining)));
        });
}

GachaOddsCollection::Names SeasonGachaOddsCollection::CharacterNames() const {
    // Without a valid season index there is no pool to ask for, and the empty result leaves the
    // list without rows.
    if (!SeasonProgressService::ValidSeasonIndexCache()) return {};
    return _resourceService->GetSeasonPrizePool(SeasonProgressService::SeasonIndexCache(), true, true);
}

bool SeasonGachaOddsCollection::CanDrop(const CharacterResource& character) const {
    // Each special kind has its own gate: an ordinary character passes the first two, a VIP or
    // leaderboard prize needs its own ownership. Pre-registration prizes stay out in either case.
    return (!character.IsVipPrize() || _prizeService->IsCurrentSeasonVipPrizeOwned()) &&
           (!character.IsLeaderboardPrize() || _prizeService->IsCurrentSeasonLeaderboardPrizeOwned()) &&
           !character.IsPreRegPrize();
}

// Hands over names, not the characters it has at hand, because Initialize takes names and looks
// them up itself.
GachaOddsCollection::Names LastChanceGachaOddsCollection::CharacterNames() const {
    Names names;
    for (const CharacterResource* character : _resourceService->GetCharacters(CharacterSource::LastChance))
        names.push_back(character->Name);
    return names;
}

bool LastChanceGachaOddsCollection::CanDrop(const CharacterResource& character) const {
    // Here the pre-registration prize is the one kind that ownership lets in; VIP and leaderboard
    // prizes are left out regardless.
    return !character.IsVipPrize() && !character.IsLeaderboardPrize() &&
           (!character.IsPreRegPrize() || _lastChanceClawMachineService->IsPreRegCharacterOwned());
}

// Switches its list on anew whenever it opens, and is no taller than that needs. Template: Seasons/Claw/Odds.
class GachaOddsDialog : public BasePopupDialogController {
    DESCRIBED(GachaOddsDialog, BasePopupDialogController)
public:
    void OpenDialog() override {
        // The rows are built in OnEnabled, so a list that is already on must go off first, or
        // prizes won since would not change the chances.
        _list->SetEnabled(false);
        _list->SetEnabled(true);
        BasePopupDialogController::OpenDialog();
        // The new rows have no size until the layout has run, so the height is read after this.
        // With a frame of 200 and a limit of 600, a list of 300 gives 500, and one of 500 stops at
        // 600.
        Canvas::UpdateAll();
        _panel->GetRect()->SetHeight(std::min(_frameHeight + _list->Owner().GetRect()->Size().y, _maxHeight));
    }

private:
    Ref<GachaOddsCollection> _list;
    Ref<SceneObject> _panel;
    float _frameHeight = 0, _maxHeight = 0;
};

DESCRIBE(GachaOddsListItem) {
    Field<&Self::_characterImage>("characterImage");
    Field<&Self::_characterNameText>("characterNameText");
    Field<&Self::_weightPercentageText>("weightPercentageText");
}
DESCRIBE(GachaOddsCollection) {
    Inject(&Self::_resourceService, &Self::_prizeService);
    // Read by the base class's CharacterNames; both subclasses override that and ignore this
    // field.
    Field<&Self::_characterNames>("CharacterNames");
    Field<&Self::_gachaOddsListItemTemplate>();
}
DESCRIBE(SeasonGachaOddsCollection) {}
DESCRIBE(LastChanceGachaOddsCollection) {
    Inject(&Self::_lastChanceClawMachineService);
}
DESCRIBE(GachaOddsDialog) {
    Field<&Self::_list>("list");
    Field<&Self::_panel>("panel");
    Field<&Self::_frameHeight>("frameHeight");
    Field<&Self::_maxHeight>("maxHeight");
}

}
