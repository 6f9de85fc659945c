/*
 * Keeps an index of Snorbels in step with the inventory, with a locked card for each one not
 * owned. ShowSource empties the list and marks it stale; the next Rebuild fills _entries from
 * CharactersOf and makes all cards, while later ones compare the owned numbers and replace single
 * cards. Looking up a card or scrolling to it first brings the list up to date, so callers need
 * not wait for a frame.
 */
#include "app/Collection/Index/SnorbdexCollection.h"

#include "app/Collection/Cards/SnorbCollectionCard.h"
#include "app/Collection/Info/SnorbelViewButton.h"
#include "app/Widgets/TabParent.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"

namespace Snorb {

std::vector<const CharacterResource*> SnorbdexCollection::CharactersOf(const ResourceService& resources,
                                                                       CharacterSource source, int seasonId) {
    std::vector<const CharacterResource*> characters = resources.GetCharacters(source);
    // The season counts for the season claw alone; with any other source, or a negative season,
    // nothing is filtered out.
    if (source == CharacterSource::SeasonClaw && seasonId >= 0)
        std::erase_if(characters,
                      [&](const auto* one) { return resources.GetCharacterSeasonId(one->Name) != seasonId; });
    std::ranges::sort(characters, {}, &CharacterResource::Name);
    return characters;
}

// Empty entries are what tells Rebuild to start afresh, so they must go together with the cards.
// The position (0, 1) is the top of the list.
void SnorbdexCollection::ShowSource(CharacterSource source, int seasonId) {
    _characterSource = source;
    _seasonId = seasonId;
    Owner().DestroyChildren();
    _entries.clear();
    _scrollRect->SetNormalizedPosition({0, 1});
    Invalidate();
}

void SnorbdexCollection::Rebuild() {
    const bool isNew = _entries.empty();
    if (isNew) {
        for (const CharacterResource* character : CharactersOf(*_resources, _characterSource, _seasonId))
            _entries.push_back({character, 0, nullptr});
    }
    const InventoryService::Counts counts = _inventory->GetFullCharacterDictionary();
    for (int index = 0; index < int(_entries.size()); index++) {
        Entry& entry = _entries[size_t(index)];
        const auto found = counts.find(entry.character->Name);
        const int owned = found != counts.end() ? found->second : 0;
        // A new entry has no card yet, so it gets one even when its number is 0, the value it
        // starts with.
        if (entry.card != nullptr && entry.owned == owned) continue;
        if (entry.card != nullptr) entry.card->Owner().Destroy();
        entry.owned = owned;
        entry.card = MakeCard(*entry.character, owned);
        // A new card is put back at its entry's index, which keeps the children in the order of
        // the names.
        entry.card->Owner().SetSiblingIndex(index);
    }
    // Scrolls on the first build alone, so that a later change does not pull the list away from
    // the player. The check of the counts also keeps an empty inventory from std::ranges::max,
    // which needs at least one element. If the latest copy has no card in this list, the list
    // stays where it is.
    if (!isNew || !_opensAtLatest || counts.empty()) return;
    ScrollToTargetCard(
        std::ranges::max(_inventory->AllCharacters(), {}, &InventoryCharacter::EpochTimestamp).CharacterName);
}

SnorbCollectionCard* SnorbdexCollection::MakeCard(const CharacterResource& character, int owned) {
    SnorbCollectionCard* card = Instantiate(*_cardTemplate, &Owner());
    card->Owner().SetName(character.Name);
    card->Owner().FindChild("Name")->GetComponent<Text>()->SetText(character.Name);
    const CharacterCollectionItem item = _resources->ConvertToCharacterCollectionItem(character);
    // A locked card gets no description and the source All, so it does not tell where the Snorbel
    // comes from.
    if (owned < 1) {
        card->Initialize(character.Name, character.Sprite, false, {}, CharacterSource::All, nullptr,
                         PlacementType::None, 0);
        card->SetSearchable(true);
        card->GetComponent<SnorbelViewButton>()->SetupLocked(item);
        return card;
    }
    const auto* description = _sourceDescriptions->DescriptionOf(character.Name, *_resources);
    card->Initialize(character.Name, character.Sprite, false, {}, item.Source, description,
                     PlacementType::None, owned);
    card->SetAmount(owned);
    card->GetComponent<SnorbelViewButton>()->SetupOwned(item);
    return card;
}

// Do not keep the result: a rebuild destroys the card when its number changes. Called from within
// Rebuild it does not start another, as the stale mark is already cleared.
SceneObject* SnorbdexCollection::GetCardTransform(std::string_view characterName) {
    BringUpToDate();
    for (const Entry& entry : _entries) {
        if (EqualsIgnoreCase(entry.character->Name, characterName)) return &entry.card->Owner();
    }
    Log::Info(
        Format("Character card not found: {0} - On a list with count: {1}", characterName, _entries.size()));
    return nullptr;
}

// Into the middle, as far as the list's ends allow.
void SnorbdexCollection::ScrollToTargetCard(std::string_view characterName) {
    const SceneObject* card = GetCardTransform(characterName);
    if (card == nullptr) return;
    // The cards may have been made a moment ago; the layout has to be settled before places and
    // sizes are read.
    Canvas::UpdateAll();
    const SceneObject& content = *_scrollRect->Content();
    const float view = _scrollRect->Viewport()->GetRect()->Size().y;
    const float fromTop = content.GetRect()->LocalRect().Max().y - content.ToLocal(card->Position()).y;
    // At least 1, so that a list shorter than its view does not divide by zero. With a content of
    // 2000, a view of 500 and a card 1000 from the top, the range is 1500 and the result 1 - 750 /
    // 1500 = 0.5. A card 100 from the top gives a negative share, which is clamped to 0: the
    // list's top.
    const float range = std::max(content.GetRect()->Size().y - view, 1.f);
    _scrollRect->StopMovement();
    _scrollRect->SetNormalizedPosition({0, 1 - Clamp01((fromTop - view / 2) / range)});
}

void SnorbdexPage::ShowAllTab() {
    _tabs->ChangeTab(0, false);
}

void SnorbdexPage::ShowCollectionsTab() {
    _tabs->ChangeTab(1, false);
}

DESCRIBE(SnorbdexCollection) {
    Inject(&Self::_sourceDescriptions);
    Field<&Self::_cardTemplate>("cardTemplate");
    Field<&Self::_scrollRect>();
    Field<&Self::_opensAtLatest>();
}

DESCRIBE(SnorbdexBySourceCollection) {}

DESCRIBE(SnorbdexPage) {
    Field<&Self::_tabs>();
    Field<&Self::_snorbdexCollection>();
}

}
