#pragma once
#include "engine/Localisation/LocalisedText.h"
#include "player/Inventory/BaseSheetDataContainer.h"

namespace Engine {
struct Sprite;
}

namespace Snorb {

// One Snorbel in the table of one source.
struct CharacterData {
    RECORD(CharacterData)

    std::string season; // the pool name of its season
    std::string name;   // its identity everywhere
    std::string collectorNumber;
    int weight = 1;
    std::string source;
    int levelUnlock = 0;
    std::string snorbbuckCost, tokenCost, iapCost;
    int keyCost = 0;
    std::string description;
    bool enabled = true;
    // What a row leaves out of these is found by its name: the text Snorbels/NAME and the picture Snorbels/NAME.
    LocalisedText bio;
    std::string spritePath;
    Ref<Sprite> characterSprite, characterSpriteMedium, characterSpriteLarge, characterSpriteExtraLarge;

    bool InAreaPool() const { return IsFrom("Area Claw Machine") && levelUnlock >= 1; }
    bool InSeasonPool() const;
    bool InSeasonPoolWithId(std::string_view seasonId) const;
    bool InLtsPool() const { return IsFrom("Limited Time Store"); }
    bool InGoldenPool() const { return IsFrom("Golden Claw Machine"); }
    bool IsPreRegCharater() const { return IsFrom("Pre-registration"); }
    bool InStorePool() const { return IsFrom("Permanent Store"); }

private:
    bool IsFrom(std::string_view pool) const;
};

// The Snorbels of one source: content/tables/GameData/...CharacterData.json.
class CharacterDataContainer : public BaseSheetDataContainer {
    DESCRIBED(CharacterDataContainer, BaseSheetDataContainer)
public:
    std::vector<CharacterData> characterDataList;

protected:
    void OnLoaded() override;
};

}
