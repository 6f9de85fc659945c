#pragma once
#include "app/Collection/Index/CollectionView.h"
#include "player/Inventory/CharacterSource.h"

namespace Engine {
class ScrollView;
}

namespace Snorb {

struct CharacterResource;
class CharacterSourceDescriptionService;
class SnorbCollectionCard;
class TabParent;

// The index: one card for every Snorbel there is, by name, a shadow until the player has it. The cards are its
// children; a rebuild replaces only those whose number has changed.
class SnorbdexCollection : public CollectionView {
    DESCRIBED(SnorbdexCollection, CollectionView)
public:
    // Those of a source; of the season claw only that season's, unless the season is -1.
    static std::vector<const CharacterResource*> CharactersOf(const ResourceService& resources,
                                                              CharacterSource source, int seasonId);

    // None, with a line in the log, for a name that has no card here.
    SceneObject* GetCardTransform(std::string_view characterName);
    void ScrollToTargetCard(std::string_view characterName);

protected:
    void Rebuild() override;
    void ShowSource(CharacterSource source, int seasonId);

private:
    struct Entry {
        const CharacterResource* character;
        int owned;
        Ref<SnorbCollectionCard> card;
    };

    SnorbCollectionCard* MakeCard(const CharacterResource& character, int owned);

    Ref<SnorbCollectionCard> _cardTemplate;
    Ref<ScrollView> _scrollRect;
    bool _opensAtLatest = false; // that the player has got, since the top may be all shadows
    CharacterSourceDescriptionService* _sourceDescriptions = nullptr;
    CharacterSource _characterSource = CharacterSource::All;
    int _seasonId = -1;
    std::vector<Entry> _entries;
};

// The same for one source.
class SnorbdexBySourceCollection : public SnorbdexCollection {
    DESCRIBED(SnorbdexBySourceCollection, SnorbdexCollection)
public:
    void Initialize(CharacterSource characterSource, int seasonId) { ShowSource(characterSource, seasonId); }
};

// The collection page of the main menu.
class SnorbdexPage : public Component {
    DESCRIBED(SnorbdexPage, Component)
public:
    SnorbdexCollection& GetSnorbdexCollection() const { return *_snorbdexCollection; }
    void ShowAllTab();
    void ShowCollectionsTab();

private:
    Ref<TabParent> _tabs;
    Ref<SnorbdexCollection> _snorbdexCollection;
};

}
