/*
 * Counts keepsakes in kept values named after them, and lets the views draw what those values say.
 * Install has to run before the collections and boxes are used, as it brings in both their
 * configuration and their managers. From then on a grant raises the count, the collection icon
 * asks for it on its frames, and the dialogs take picture and name from the item or reward they
 * are given. Coin prices go straight to the progression handler.
 */
#include "app/Debug/KitExample/Keepsakes.h"

#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/Spare/Collection/AllCollectionsManager.h"
#include "common/Spare/Gacha/GachaManager.h"
#include "common/Values/Kept.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"

namespace Snorb {

// The cast is unchecked, so a caller must be sure that it holds a KeepsakeReward.
static std::string PictureOf(const Reward& reward) {
    return static_cast<const KeepsakeReward&>(reward).Picture();
}

// The count belongs to the name, not to the object: two rewards named "Pim" report the same
// number.
int KeepsakeReward::Owned() const {
    return Kept<int>("Keepsake-" + Name).Get();
}

// Adds one per grant and sets no upper limit. With Upgrades at 1, the first grant makes the
// keepsake both collected and fully upgraded.
void KeepsakeReward::GrantTo(ProgressionHandler&, const Grant&) const {
    Kept<int>("Keepsake-" + Name).Add(1);
}

// ---- the price

RewardSourcePtr CoinPrice::Clone() const {
    const auto clone = std::make_shared<CoinPrice>();
    // A field added to CoinPrice has to be copied here too, or clones lose it.
    clone->Amount = Amount;
    return clone;
}

// The exact sum is enough: 100 coins afford a price of 100.
bool CoinPrice::CanAfford() const {
    return ProgressionHandler::Instance()->GetNumCoins() >= Amount;
}

void CoinPrice::Spend() const {
    ProgressionHandler::Instance()->SpendCoins("keepsake", Amount, "collection");
}

const Sprite* CoinPrice::GetIcon() const {
    return Assets::Load<Sprite>("UI/Coin");
}

std::string CoinPrice::GetCantAffordText() const {
    return LocalisedText("CollectionKit", "too_dear").Text();
}

// ---- the manager

void KeepsakeManager::Install() {
    // The configuration goes in before the three Initialize calls, and the managers are
    // instantiated before they are asked for through Instance.
    RemoteConfiguration::Apply(Json::Parse(*Assets::Text("KitExample/Remote.json")));
    for (const SceneObject* manager : Assets::RequireTemplate("KitExample/Managers").Children())
        Instantiate(*manager);
    AllCollectionsManager::Instance()->Initialize();
    AllGachaBoxes::Instance()->Initialize();
    AllChests::Instance()->Initialize();
}

std::vector<Collection*> KeepsakeManager::GetAllCollections() const {
    return AllCollectionsManager::Instance()->GetCollections();
}

SingleCollection* KeepsakeManager::CreateDebugCollection(const std::string& collectionName,
                                                         RewardSourcePtr source) {
    const auto config = std::make_shared<SingleCollectionConfig>();
    config->CollectionID = config->DisplayName = collectionName;
    config->DefaultRewardSource = std::move(source);
    AllCollectionsManager& all = *AllCollectionsManager::Instance();
    // The inner call makes a fresh nested collection as the parent, so a debug collection does not
    // join an existing one.
    return all.CreateCollection(*all.CreateCollection(std::make_shared<NestedCollectionConfig>()), config);
}

// ---- the views

void KeepsakeIcon::Init(const CollectionItem& item, std::string_view source) {
    CollectionItemIcon::Init(item, source);
    _picture->SetSprite(PictureOf(*item.Reward()));
}

void KeepsakeIcon::OnFrame() {
    // Asked again on the frame, so the picture gains its colour without a new Init once the count
    // leaves 0.
    _picture->SetGrey(Item().Reward()->IsCollected() ? 0 : 1);
}

void KeepsakeRewardIcon::InitInternal(const Common::Reward& reward) {
    _picture->SetSprite(PictureOf(reward));
}

bool KeepsakeInfoDialog::IsForItem(const CollectionItem& item) const {
    // This test is what makes the cast in PictureOf valid for the items that Show gets.
    return item.Reward()->GetType().IsA(KeepsakeReward::StaticType);
}

void KeepsakeInfoDialog::Show(const CollectionItem& item, std::string_view) {
    _title->SetText(item.GetDisplayName());
    _picture->SetSprite(PictureOf(*item.Reward()));
    _whereToFind->Show(item);
    _source->Show(item.LegacyRewardSource());
    // The item is captured by copy, because the click comes after Show has returned and its
    // reference may be gone by then.
    _source->SetPurchaseClickedCallback([this, item] {
        CollectionManager::Instance()->ShowWhereToGetDialog(item);
        CloseDialog();
    });
}

void KeepsakeShelfDialog::Initialize(Collection& collection) {
    _title->SetText(collection.GetDisplayName());
    // Shows the first single collection found in the given one, so there has to be one.
    _display->Show(*collection.GetComponentInChildren<SingleCollection>(), CollectionRewardSource::SOURCE);
}

void KeepsakeReveal::Show(std::shared_ptr<Reward> reward, std::function<void()> onComplete) {
    _picture->SetSprite(PictureOf(*reward));
    _name->SetText(reward->GetName());
    // The reveal is over at the player's click, not when Show returns.
    _button->click.Add(std::move(onComplete));
}

DESCRIBE(KeepsakeReward) {
    Field<&Self::Name>();
    Field<&Self::Upgrades>();
}
DESCRIBE(CoinPrice) {}
DESCRIBE(KeepsakeManager) {}
DESCRIBE(KeepsakeIcon) {
    Field<&Self::_picture>();
}
DESCRIBE(KeepsakeRewardIcon) {
    Field<&Self::_picture>();
}
DESCRIBE(KeepsakeInfoDialog) {
    Field<&Self::_title>();
    Field<&Self::_picture>();
    Field<&Self::_whereToFind>();
    Field<&Self::_source>();
}
DESCRIBE(KeepsakeShelfDialog) {
    Field<&Self::_title>();
    Field<&Self::_display>();
}

DESCRIBE(KeepsakeReveal) {
    Field<&Self::_picture>();
    Field<&Self::_name>();
    Field<&Self::_button>();
}

}
