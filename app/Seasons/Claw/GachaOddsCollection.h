#pragma once
#include "common/Namespaces.h"
#include "engine/UI/TemplateList.h"

namespace Engine {
class Image;
struct Sprite;
class Text;
}

namespace Snorb {

struct CharacterResource;
class LastChanceClawMachineService;
class PrizeService;
class ResourceService;

// Template: Seasons/Claw/OddsRow.
class GachaOddsListItem : public Component {
    DESCRIBED(GachaOddsListItem, Component)
public:
    static constexpr const char* PercentageSymbol = "%";

    void Initialize(const Sprite* sprite, std::string characterName, float weightPercentage);

private:
    Ref<Image> _characterImage;
    Ref<Text> _characterNameText, _weightPercentageText;
};

// The Snorbels that a claw can drop, with their chances in whole percent. Special prizes count only once they are
// owned, as in the draw. It is made anew whenever it is enabled.
class GachaOddsCollection : public Component {
    DESCRIBED(GachaOddsCollection, Component)
public:
    using Names = std::vector<std::string>;

    void Initialize(const Names& characterNames);
    void ClearCollection() { _gachaOddsListItems.Clear(); }
    // Halves go to the even neighbour.
    static int GetNormalizedWeight(int weight, int totalWeight);

protected:
    void OnEnabled() override { Initialize(CharacterNames()); }
    virtual Names CharacterNames() const { return _characterNames; }
    virtual bool CanDrop(const CharacterResource& character) const;

    ResourceService* _resourceService = nullptr;
    PrizeService* _prizeService = nullptr;

private:
    Names _characterNames;
    Ref<GachaOddsListItem> _gachaOddsListItemTemplate;
    TemplateList<GachaOddsListItem> _gachaOddsListItems;
};

class SeasonGachaOddsCollection : public GachaOddsCollection {
    DESCRIBED(SeasonGachaOddsCollection, GachaOddsCollection)
protected:
    Names CharacterNames() const override;
    bool CanDrop(const CharacterResource& character) const override;
};

class LastChanceGachaOddsCollection : public GachaOddsCollection {
    DESCRIBED(LastChanceGachaOddsCollection, GachaOddsCollection)
protected:
    Names CharacterNames() const override;
    bool CanDrop(const CharacterResource& character) const override;

private:
    LastChanceClawMachineService* _lastChanceClawMachineService = nullptr;
};

}
