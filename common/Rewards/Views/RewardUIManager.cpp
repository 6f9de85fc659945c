/*
 * Spawns earned rewards that fly to their counters, from templates chosen by a key, in which case
 * doesn't matter, and by reward type. SpawnReward makes single items from the entry that FindInfo
 * returns. SpawnCoinReward makes a CoinRewardUIManager for a whole burst and keeps it in
 * _runningCoinManagers until its completion takes it out again. That list decides whether a key
 * may start another burst. The gacha box lookups stand apart and read only their library.
 */
#include "common/Rewards/Views/RewardUIManager.h"

#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Flights/FlyToTargetUI.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Rewards/Cargo.h"
#include "common/Rewards/Views/CoinRewardUIManager.h"
#include "common/Rewards/Views/RewardItemUI.h"
#include "common/Rewards/Views/RewardUIEarnedText.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"

namespace Common {

const RewardUIManager::FlyToUIRewardTypeInfo* RewardUIManager::FindInfo(std::string_view key,
                                                                        RewardType rewardType) const {
    const FlyToUIRewardTypeInfo* last = nullptr; // a later entry of the same key replaces an earlier one
    for (const RewardTypeInfoWithKey& keyed : _keyedRewardInfos) {
        if (!EqualsIgnoreCase(keyed.Key, key)) continue;
        const auto found =
            std::find_if(keyed.RewardTypeInfos.begin(), keyed.RewardTypeInfos.end(),
                         [rewardType](const auto& info) { return info.RewardType == rewardType; });
        // The search goes on after a match, and an entry without this type doesn't undo an earlier
        // find. If the first entry of a key has STAR and BOOST and the second only STAR, STAR
        // comes from the second and BOOST from the first.
        if (found != keyed.RewardTypeInfos.end()) last = &*found;
    }
    return last;
}

bool RewardUIManager::HasReward(std::string_view key, RewardType rewardType) const {
    const FlyToUIRewardTypeInfo* info = FindInfo(key, rewardType);
    // An entry without a template counts as missing, so SpawnReward can instantiate without a
    // further check.
    return info != nullptr && info->Template != nullptr;
}

// Null doesn't always mean failure: CURRENCY_2 and LIVES take off as well but hand out no item.
// Callers that need to know about the arrival should rely on flight.onComplete.
RewardItemUI* RewardUIManager::SpawnReward(std::string_view key, RewardType rewardType, int amount,
                                           Flight flight) {
    if (rewardType == RewardType::COIN) {
        Log::Warning("Called SpawnReward for rewardType Coin. Please call SpawnCoinReward instead");
        return nullptr;
    }
    if (!HasReward(key, rewardType)) {
        Log::Error(Format("No info for reward of {0} found", rewardType));
        return nullptr;
    }
    // HasReward has just made sure that this entry and its template exist.
    const FlyToUIRewardTypeInfo* info = FindInfo(key, rewardType);
    // May still be null if neither is set, which is why the parent is checked again below.
    SceneObject* parent =
        flight.rewardParent != nullptr ? flight.rewardParent : _activeFlyingRewardsParent.Get();
    SceneObject* made = Instantiate(*info->Template, {.parent = parent});
    const auto place = [&](Vector3 point) {
        // The depth comes from the parent, so the item stays in its plane; without a parent the
        // point's own depth is used.
        made->SetPosition({point.x, point.y, parent != nullptr ? parent->Position().z : point.z});
    };
    RewardItemUI* item = made->GetComponent<RewardItemUI>();
    switch (rewardType) {
    case RewardType::STAR:
        // A star takes neither flight.position nor flight.numKey; it starts where it was
        // instantiated.
        item->SetCompleteAction(std::move(flight.onComplete));
        item->Init(info->Destination, amount, 1);
        return item;
    case RewardType::BOOST:
    case RewardType::POWERUP:
        if (flight.position) place(*flight.position);
        // Set before Init, because Init starts the flight that ends in this action.
        item->SetCompleteAction(std::move(flight.onComplete));
        item->Init(info->Destination, amount, flight.numKey);
        return item;
    case RewardType::CURRENCY_2:
        // This kind is placed in any case: at the given position, else at its parent, else at the
        // origin.
        place(flight.position.value_or(parent != nullptr ? parent->Position() : Vector3()));
        // The cargo travels inside the action and lands before the caller is told, so onComplete
        // already finds the amount delivered.
        item->SetCompleteAction(
            [cargo = Cargo(EventRewardType::GreenCash, amount), onComplete = std::move(flight.onComplete)] {
                cargo.Land();
                if (onComplete) onComplete();
            });
        // Must come before Init, which plays the appear sound.
        item->SetIgnoreSounds(flight.ignoreSounds);
        item->Init(info->Destination, amount, 1);
        // The text starts at once, at the place where the item takes off.
        ShowEarnedText(parent, made->Position(), amount, true);
        return nullptr;
    case RewardType::LIVES:
        if (flight.position) place(*flight.position);
        // Lives fly as an event icon and not as a RewardItemUI, so item isn't used here and may be
        // null.
        if (BaseEventRewardIcon* icon = made->GetComponent<BaseEventRewardIcon>()) {
            icon->SetIconScale(192, 192);
            icon->SetIcon({.EventReward = EventRewardType::InfiniteLives, .RewardQuantity = amount}, true);
            icon->ShowIcon(true);
            icon->BeginFlyToEndPoint(info->Destination, std::move(flight.onComplete), 10);
        }
        return nullptr;
    default:
        return nullptr;
    }
}

// Returns null if no template is set; the text is optional, and callers must cope without it.
RewardUIEarnedText* RewardUIManager::ShowEarnedText(SceneObject* parent, Vector3 position, int amount,
                                                    bool animate) const {
    if (_earnedTextTemplate == nullptr) return nullptr;
    RewardUIEarnedText* text = Instantiate(*_earnedTextTemplate, parent);
    text->Init(position, "+" + ToText(amount, "N0"), animate);
    return text;
}

// Starts a burst and returns its manager, or null if the key is taken or its data is incomplete.
// Everything is checked before the first object is made, so a refusal leaves nothing behind in the
// scene.
CoinRewardUIManager* RewardUIManager::SpawnCoinReward(std::string_view key, int amount, CoinFlight flight) {
    // The key is only a view; the completion action needs a copy that lasts as long as the burst.
    const std::string name(key);
    if (!CanAddCoinManager(name)) {
        Log::Warning("Can only have one coin manager with key " + name);
        return nullptr;
    }
    const auto entry =
        std::find_if(_keyedCoinManagers.begin(), _keyedCoinManagers.end(),
                     [key](const auto& candidate) { return EqualsIgnoreCase(candidate.Key, key); });
    const bool isKnown = entry != _keyedCoinManagers.end();
    const bool hasManager = isKnown && entry->ManagerTemplate != nullptr;
    // Both problems are logged before giving up, so one attempt shows everything that an entry
    // lacks.
    if (!hasManager) Log::Error("No coin manager found for key " + name);
    const FlyToTargetUI* coin = isKnown && entry->CoinRewardUIInfo.Template
                                    ? entry->CoinRewardUIInfo.Template->GetComponent<FlyToTargetUI>()
                                    : nullptr;
    if (coin == nullptr) Log::Error("No info for reward of coin with key " + name + " found");
    if (!hasManager || coin == nullptr) return nullptr;

    SceneObject* parent = flight.rewardParent != nullptr ? flight.rewardParent : _defaultCoinParent.Get();
    RewardUIEarnedText* text = nullptr;
    if (flight.showText) {
        const Vector3 origin = parent != nullptr ? parent->Position() : Vector3();
        // The text takes x and y from the position and its depth from the parent, much as the
        // coins do.
        const Vector3 point =
            flight.position ? Vector3(flight.position->x, flight.position->y, origin.z) : origin;
        // Made without animating, because the manager starts it in Begin together with its coins.
        text = ShowEarnedText(parent, point, amount, false);
    }
    CoinRewardUIManager* manager = Instantiate(*entry->ManagerTemplate, parent);
    // A destination given by the caller goes before the one in the entry.
    manager->Init(flight.destination != nullptr ? flight.destination
                                                : entry->CoinRewardUIInfo.Destination.Get(),
                  *coin, amount, flight.position, text);
    manager->SetOnCoinCollectAction(std::move(flight.onCoinCollect));
    // The plain manager pointer is only compared in RemoveCoinManager, never followed, so it does
    // no harm if the manager is already being destroyed. This object, which may go before the
    // burst ends, is held by a Ref instead.
    manager->SetOnCompleteAction(
        [self = Ref(this), name, manager, onComplete = std::move(flight.onComplete)] {
            // Taken out before onComplete runs, so that the caller can start the next burst with
            // the same key from there.
            if (self != nullptr) self->RemoveCoinManager(name, manager);
            if (onComplete) onComplete();
        });
    // Entered before Begin, so that the completion finds it in the list whenever it comes.
    _runningCoinManagers[name].push_back(manager);
    manager->Begin();
    // The text was made before the manager; moved to the end, it is drawn over the burst.
    if (text != nullptr) text->Owner().SetAsLastSibling();
    return manager;
}

void RewardUIManager::ShowCoins(int amount) {
    const auto count = [](int arrived) {
        // The menu is looked up at each arrival, since it can come or go while coins are in the
        // air. Shares that land without a menu change no text.
        if (MainMenuMetaController* menu = MainMenuMetaController::Instance())
            menu->AddToCoinText(arrived, false);
    };
    SpawnCoinReward({}, amount, {.onCoinCollect = count, .showText = true});
}

bool RewardUIManager::CanAddCoinManager(const std::string& key) const {
    const auto running = _runningCoinManagers.find(key);
    if (running == _runningCoinManagers.end()) return true;
    // Those that went with their canvas block nobody.
    const auto first = std::find_if(running->second.begin(), running->second.end(),
                                    [](const auto& manager) { return manager != nullptr; });
    // Asking the first one alive is enough, as the managers of one key are made from the same
    // template. A key whose managers are all gone is free again.
    return first == running->second.end() || !(*first)->OnlyOneWithThisKey();
}

void RewardUIManager::RemoveCoinManager(const std::string& key, const CoinRewardUIManager* manager) {
    const auto running = _runningCoinManagers.find(key);
    if (running == _runningCoinManagers.end()) return;
    // Managers that were destroyed are cleared out on this occasion, too.
    std::erase_if(running->second,
                  [manager](const auto& candidate) { return candidate == nullptr || candidate == manager; });
    // Empty lists are dropped, so the map holds no keys without a burst.
    if (running->second.empty()) _runningCoinManagers.erase(running);
}

bool RewardUIManager::HasActiveRewards() const {
    const bool hasCoins =
        std::any_of(_runningCoinManagers.begin(), _runningCoinManagers.end(), [](const auto& running) {
            // A list can still hold managers that were destroyed, so its size alone says nothing.
            return std::any_of(running.second.begin(), running.second.end(),
                               [](const auto& manager) { return manager != nullptr; });
        });
    return hasCoins && _activeFlyingRewardsParent != nullptr && _activeFlyingRewardsParent->ChildCount() > 0;
}

static const GachaBoxComponentSet* FindSet(const GachaBoxComponentLibraryDataAsset* library,
                                           std::string_view setKey) {
    if (library == nullptr) return nullptr;
    for (const GachaBoxComponentSet& set : library->GachaBoxComponentSets) {
        // The first set with the key wins here, while FindInfo takes the last entry.
        if (EqualsIgnoreCase(set.SetKey, setKey)) return &set;
    }
    return nullptr;
}

const std::vector<GachaBoxComponents>* RewardUIManager::GetGachaBoxComponents(std::string_view setKey) const {
    const GachaBoxComponentSet* set = FindSet(_gachaBoxComponentLibrary, setKey);
    // Points into the library itself and not to a copy, so it must not be kept longer than the
    // library. Null means that there is no library or no such set.
    return set != nullptr ? &set->GachaBoxData : nullptr;
}

const Sprite* RewardUIManager::GetGachaBoxVisual(std::string_view setKey, ChestRewardType chestType,
                                                 GachaBoxVisualPieceType visualType) const {
    const GachaBoxComponentSet* set = FindSet(_gachaBoxComponentLibrary, setKey);
    // A missing set, box or piece each leads to null, so callers have a single case to handle.
    const GachaBoxComponents* box = set != nullptr ? set->GetGachaComponents(chestType) : nullptr;
    return box != nullptr ? box->GetPieceVisual(visualType) : nullptr;
}

DESCRIBE(RewardUIManager::RewardTypeSpritePair) {
    Field<&Self::RewardType>();
    Field<&Self::Sprite>();
}
DESCRIBE(RewardUIManager::FlyToUIRewardTypeInfo) {
    Field<&Self::RewardType>();
    Field<&Self::Template>();
    Field<&Self::Destination>();
}
DESCRIBE(RewardUIManager::RewardTypeInfoWithKey) {
    Field<&Self::Key>();
    Field<&Self::RewardTypeInfos>();
}
DESCRIBE(RewardUIManager::CoinRewardManagerWithKey) {
    Field<&Self::Key>();
    Field<&Self::ManagerTemplate>();
    Field<&Self::CoinRewardUIInfo>();
}
DESCRIBE(RewardUIManager) {
    Field<&Self::_gachaBoxComponentLibrary>();
    Field<&Self::_keyedRewardInfos>();
    Field<&Self::_keyedCoinManagers>();
    Field<&Self::_earnedTextTemplate>();
    Field<&Self::_activeFlyingRewardsParent>();
    Field<&Self::_defaultCoinParent>();
    Operation<&Self::ShowCoins>();
}

}
