#pragma once
#include "app/Seasons/Widgets/SeasonView.h"
#include "engine/UI/TemplateList.h"

// The collection tabs of the two claw pages. Each is brought up to date when it is shown.

namespace Engine {
class Text;
}

namespace Snorb {

class BackgroundDataService;
struct CharacterResource;
enum class InfoDialogState;
class InventoryService;
class LastChanceClawMachineService;
class PrizeService;
class ResourceService;
class SeasonCollectionCard;
class SeasonPassProgressService;
class SnorbCollectionCard;
class StickerDataService;

// How many of a season's Snorbels, stickers and backgrounds the player has, each counted once.
class SeasonCollectionCounter {
public:
    SeasonCollectionCounter(InventoryService& inventory, SeasonPassProgressService& pass)
        : _inventory(inventory), _pass(pass) {}
    int CountOf(const Season& season) const;

private:
    InventoryService& _inventory;
    SeasonPassProgressService& _pass;
};

// A Snorbel that a claw has to give, with its name. Template: Seasons/Claw/PrizeCard.
class ClawPrizeCard : public Component {
    DESCRIBED(ClawPrizeCard, Component)
public:
    void Show(const CharacterResource& character, bool isWon, InfoDialogState state);

private:
    Ref<SnorbCollectionCard> _card;
    Ref<Text> _nameText;
    ResourceService* _resourceService = nullptr;
};

class SeasonSnorbCollection : public SeasonView {
    DESCRIBED(SeasonSnorbCollection, SeasonView)
public:
    void Initialize(const std::vector<std::string>& characterNames,
                    const std::vector<std::string>& seasonPoolCharacterNames);

protected:
    void OnStarted() override;
    void OnEnabled() override { Refresh(); }
    void ShowSeason(const Season& season) override;

private:
    Ref<ClawPrizeCard> _snorbCollectionCardTemplate;
    PrizeService* _prizeService = nullptr;
    ResourceService* _resourceService = nullptr;
    TemplateList<ClawPrizeCard> _cards;
};

// Stickers first. Most seasons have neither, and then no heading for them.
class SeasonStickerAndBackgroundCollection : public SeasonView {
    DESCRIBED(SeasonStickerAndBackgroundCollection, SeasonView)
public:
    void Initialize() { Refresh(); }

protected:
    void OnStarted() override;
    void OnEnabled() override { Refresh(); }
    void ShowSeason(const Season& season) override;

private:
    Ref<SeasonCollectionCard> _cardTemplate;
    Ref<SceneObject> _heading;
    StickerDataService* _stickerDataService = nullptr;
    BackgroundDataService* _backgroundDataService = nullptr;
};

// The welcome gift's Snorbel stands in it only once the player owns it.
class LastChanceCollection : public Component {
    DESCRIBED(LastChanceCollection, Component)
protected:
    void OnEnabled() override;

private:
    Ref<ClawPrizeCard> _cardTemplate;
    LastChanceClawMachineService* _lastChanceClawMachineService = nullptr;
    ResourceService* _resourceService = nullptr;
    TemplateList<ClawPrizeCard> _cards;
};

}
