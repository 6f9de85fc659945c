/*
 * Lets reward icons fly from a source to a target, one after another. The public calls pick an
 * entry from the configured list, decide how many icons fly and what each carries, and start a
 * stream. The stream waits, makes each icon, places it and sends it off; what the icon carries
 * lands with it, followed by the sound and the caller's callback. Several streams can run at once,
 * so each works on its own copy of the entry.
 */
#include "app/Rewards/Flights/FlyingRewardIconManager.h"

#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Rewards/EventRewardIconDictionaryDataAsset.h"
#include "common/Flights/FlyToTargetUI.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Rewards/PKXGiveReward.h"

namespace Snorb {

const FlyingRewardIconManager::FlyingIconListItem*
FlyingRewardIconManager::Find(RewardType rewardType, std::optional<std::string_view> customType) const {
    for (const FlyingIconListItem& entry : _rewards) {
        // The first match wins, so the order of the list counts. Without a customType, any entry
        // of the kind will do.
        if (entry.rewardType == rewardType && (!customType || entry.customType == *customType)) return &entry;
    }
    return nullptr;
}

void FlyingRewardIconManager::StartFlyingIconsEffect(RewardType rewardType, int amount, SceneObject* target,
                                                     std::optional<Vector3> startPosition) {
    const FlyingIconListItem* found = Find(rewardType);
    if (found == nullptr) return;
    // A copy, so that a target given for this flight does not stay in the configured list.
    FlyingIconListItem entry = *found;
    if (target != nullptr) entry.flyToTarget = target;
    const auto goods = EventRewardParameter::Of(
        PKXGiveReward::ToEventRewardType(rewardType).value_or(EventRewardType::None), amount);
    // The number of icons is capped: an amount of 250 with a limit of 10 asks for 10 shares, an
    // amount of 3 asks for 3.
    StartRoutine(Stream(entry, Cargo::Shares(goods, std::min(amount, _maxFlyingItems)), startPosition, {}));
}

void FlyingRewardIconManager::StartFlyingIconsEffect(RewardType rewardType, int amount, Action onLanding) {
    // Here one icon flies per unit, without the cap, and onLanding runs at each landing: an amount
    // of 5 calls it five times. If no entry fits, nothing flies and it is not called.
    if (const FlyingIconListItem* entry = Find(rewardType))
        StartRoutine(Stream(*entry, std::vector<Cargo>(size_t(amount)), {}, std::move(onLanding)));
}

void FlyingRewardIconManager::StartFlyingIconsEffect(RewardType rewardType, std::string_view customType,
                                                     int amount, Action onLanding) {
    if (const FlyingIconListItem* entry = Find(rewardType, customType))
        StartRoutine(Stream(*entry, std::vector<Cargo>(size_t(amount)), {}, std::move(onLanding)));
}

void FlyingRewardIconManager::StartFlyingIconsEffect(const EventRewardParameter& reward, Action onLanding) {
    // When nothing can fly, onLanding still runs once, so that a caller who waits for it can go
    // on.
    const auto giveUp = [&](const std::string& why) {
        Log::Warning("FlyingRewardIconManager: " + why);
        if (onLanding) onLanding();
    };
    const auto own = std::ranges::find_if(_rewards, [&](const FlyingIconListItem& entry) {
        // Custom entries all share one kind, so they must match by customType as well.
        return PKXGiveReward::ToEventRewardType(entry.rewardType) == reward.EventReward &&
               (entry.rewardType != RewardType::Custom || entry.customType == reward.CustomReward);
    });
    // A kind without an entry of its own borrows the one listed under None, for its path, speed
    // and sounds.
    const FlyingIconListItem* found = own != _rewards.end() ? &*own : Find(RewardType::None);
    const EventRewardIconParameter* icon = _rewardIconRegistryService->GetRewardIcon(reward);
    if (found == nullptr || icon == nullptr)
        return giveUp(Format("{0} with custom type {1} not found in rewards list.", reward.EventReward,
                             reward.CustomReward));

    FlyingIconListItem entry = *found;
    // The registry's template takes the place of the entry's own, in this copy only. It can fly
    // only if it carries a FlyToTargetUI.
    entry.rewardIconTemplate = icon->RewardIconTemplate->GetComponent<FlyToTargetUI>();
    if (entry.rewardIconTemplate == nullptr)
        return giveUp(Format("{0} doesn't contain a FlyToTargetUI component. Skipping fly to effect for {1}",
                             icon->RewardIconTemplate->Name(), reward.EventReward));
    entry.texture = nullptr; // it has its own picture
    // The reward goes along as the last value, so that MakeIcon can fill each icon with it.
    StartRoutine(Stream(entry, Cargo::Shares(reward, std::min(reward.RewardQuantity, _maxFlyingItems)), {},
                        std::move(onLanding), reward));
}

// The values are taken by copy, because the routine runs on after its caller has returned.
Routine FlyingRewardIconManager::Stream(FlyingIconListItem entry, std::vector<Cargo> icons,
                                        std::optional<Vector3> start, Action onLanding,
                                        std::optional<EventRewardParameter> shown) {
    // The source is read even when a start is given, and its rotation is used below, so an entry
    // needs its flyFromSource.
    const Vector3 from = start.value_or(entry.flyFromSource->Position()); // the next stream may move it
    co_await Seconds(_delayBeforeSpawns);
    SoundManager::TryPlayIfSet(entry.appearSoundId);
    for (const Cargo& cargo : icons) {
        FlyToTargetUI& icon = MakeIcon(entry, shown);
        Vector3 position = from;
        // Each offset is added to the same starting point, so the icons do not drift. A
        // _maxOffset.x of 20 puts them up to 20 to either side.
        if (_randomizeSpawns)
            position += Vector3(Random::Range(-_maxOffset.x, _maxOffset.x),
                                Random::Range(-_maxOffset.y, _maxOffset.y), 0);
        icon.Owner().SetPosition(position);
        icon.Owner().SetRotation(entry.flyFromSource->Rotation());
        // This runs when the icon lands, perhaps after the stream has ended, so it holds copies.
        // The cargo lands first, so that onLanding and the coin text come after it.
        icon.SetCompleteCallback([cargo, type = entry.rewardType, sound = entry.collectSoundId, onLanding] {
            cargo.Land();
            SoundManager::TryPlayIfSet(sound);
            if (onLanding) onLanding();
            // Looked up at the landing, since the menu may have gone during the flight.
            MainMenuMetaController* menu = MainMenuMetaController::Instance();
            if (type == RewardType::Coins && menu != nullptr) menu->AddToCoinText(0, true);
        });
        // The callback is in place before the flight begins, so no landing can be missed.
        icon.Init(entry.flyToTarget, false, entry.flightSpeed);
        icon.StartAnimation();
        co_await Seconds(entry.delayBetweenSpawns);
    }
}

FlyToTargetUI& FlyingRewardIconManager::MakeIcon(const FlyingIconListItem& entry,
                                                 const std::optional<EventRewardParameter>& shown) {
    FlyToTargetUI& icon = *Instantiate(entry.rewardIconTemplate != nullptr ? *entry.rewardIconTemplate
                                                                           : *_genericFlyingIconTemplate,
                                       _flyingEffectContainer.Get());
    SceneObject& object = icon.Owner();
    // A template used with a reward must therefore carry a BaseEventRewardIcon too.
    if (shown) object.GetComponent<BaseEventRewardIcon>()->SetIcon(*shown, true);
    // Comes after SetIcon, so a texture would replace the reward's picture; the call for a whole
    // reward clears it for that reason.
    if (entry.texture != nullptr) object.GetComponentInChildren<Image>(true)->SetSprite(entry.texture.Get());
    // The size is reached by scaling: a width of 50 on a rect 100 wide gives 0.5. An icon without
    // a rect keeps its scale.
    if (const UIRect* rect = object.GetRect(); entry.overrideSize && rect != nullptr)
        object.SetLocalScale({entry.size.x / rect->Size().x, entry.size.y / rect->Size().y, 1});
    if (entry.hideTextElements) {
        for (Text* text : object.GetComponentsInChildren<Text>(true)) text->SetEnabled(false);
    }
    return icon;
}

DESCRIBE(FlyingRewardIconManager::FlyingIconListItem) {
    Field<&Self::rewardType>();
    Field<&Self::customType>();
    Field<&Self::rewardIconTemplate>();
    Field<&Self::texture>();
    Field<&Self::hideTextElements>();
    Field<&Self::overrideSize>();
    Field<&Self::size>();
    Field<&Self::flyToTarget>();
    Field<&Self::flyFromSource>();
    Field<&Self::delayBetweenSpawns>();
    Field<&Self::flightSpeed>();
    Field<&Self::appearSoundId>();
    Field<&Self::collectSoundId>();
}
DESCRIBE(FlyingRewardIconManager) {
    Field<&Self::_flyingEffectContainer>("flyingEffectContainer");
    Field<&Self::_genericFlyingIconTemplate>("genericFlyingIconTemplate");
    Field<&Self::_delayBeforeSpawns>("delayBeforeSpawns");
    Field<&Self::_maxFlyingItems>("maxFlyingItems");
    Field<&Self::_randomizeSpawns>("randomizeSpawns");
    Field<&Self::_maxOffset>("maxOffset");
    Field<&Self::_rewards>("rewards");
    Inject(&Self::_rewardIconRegistryService);
}

}
