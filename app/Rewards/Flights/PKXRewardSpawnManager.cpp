/*
 * Sends reward icons to their places in the main menu along two paths. Queued amounts gather in a
 * static dictionary that outlives any one manager; Release turns them into inactive icons and lets
 * these go one by one. QueueRewards itself starts nothing: the icons wait until Release runs, from
 * the start routine or from ProcessRewards. Single rewards enter through Fly or a short
 * SpawnReward form and end in the long SpawnReward, which finds the destination, makes the icon
 * and starts its flight. Coins leave that path early and become a stream of the
 * FlyingRewardIconManager.
 */
#include "app/Rewards/Flights/PKXRewardSpawnManager.h"

#include "app/Rewards/Flights/FlyingRewardIconManager.h"
#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Flights/FlyToTargetUI.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Purchases/IAPDialogsController.h"
#include "common/Rewards/Cargo.h"
#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"
#include "player/Rewards/PKXGiveReward.h"

namespace Snorb {

void PKXRewardSpawnManager::OnCreated() {
    // From here on Instance() finds this manager; the role taken next is left again in
    // OnDestroyed.
    _instance.Replace(*this);
    TakeRole();
}

// ---- the queue

void PKXRewardSpawnManager::QueueRewards(RewardType rewardType, int amount, float delayBetweenRewards,
                                         float defaultDelay, Action onComplete) {
    // A kind that isn't listed returns here, before the delays below are touched.
    const auto entry = std::ranges::find(_rewards, rewardType, &PKXRewardFlyingListItem::RewardType);
    if (entry == _rewards.end()) return Log::Warning("Reward not found in the PKXRewardSpawnManager");
    // The delays belong to the manager and not to the icons, so the latest call sets the pace for
    // everything still in the queue.
    _delayBetweenRewards = delayBetweenRewards;
    _defaultDelay = defaultDelay;
    const EventRewardType kind = PKXGiveReward::ToEventRewardType(rewardType).value_or(EventRewardType::None);
    // One icon for each unit: an amount of 3 makes three icons with a cargo of 1 each, and
    // onComplete runs three times. Zero or less makes none.
    for (int i = 0; i < amount; i++) {
        FlyToTargetUI* item = Instantiate(*entry->FlyingUiTargetTemplate, _defaultFlyingTargetParent.Get());
        item->Init(entry->FlyToTarget, false);
        item->SetCompleteCallback([cargo = Cargo(kind, 1), onComplete] {
            cargo.Land();
            if (onComplete) onComplete();
        });
        // Release switches the icon on when its turn comes; until then it must not be seen.
        item->Owner().SetActive(false);
        _flyToTargetUis.push_back(item);
    }
}

Routine PKXRewardSpawnManager::ReleaseWhenAtRest() {
    co_await NextFrame();
    // The menu may not exist yet, so a missing instance counts as not at rest and the wait goes
    // on.
    co_await Until([] {
        const MainMenuMetaController* menu = MainMenuMetaController::Instance();
        return menu != nullptr && !menu->IsUpdatingMainMenuMeta();
    });
    co_await Release();
}

Routine PKXRewardSpawnManager::Release() {
    // The exchange empties the shared dictionary as it is read, so that a later Release can't fly
    // the same amounts again. Each call here also sets both delays to 0; with an empty dictionary
    // the earlier ones stay.
    for (const auto& [rewardType, amount] : std::exchange(*_flyingUiDictionary, {}))
        QueueRewards(rewardType, amount, 0);
    co_await Seconds(_defaultDelay);
    // The queue is looked at again after each wait, so icons added meanwhile still leave in this
    // run.
    while (!_flyToTargetUis.empty()) {
        const Ref<FlyToTargetUI> item = _flyToTargetUis.front();
        // Taken out before the wait: a second Release running at the same time then gets the next
        // icon and not this one.
        _flyToTargetUis.pop_front();
        co_await Seconds(_delayBetweenRewards);
        item->Owner().SetActive(true);
        item->StartAnimation();
    }
}

// ---- one icon

const std::vector<PKXRewardSpawnManager::FlyingRewardTarget>*
PKXRewardSpawnManager::GetRewardTargetByKey(std::string_view key) const {
    // The key must match exactly. The result points into the member vector, so it holds only as
    // long as that isn't changed, and callers must check for null.
    const auto found = std::ranges::find(_rewardTargetByKeys, key, &RewardTargetByKey::Key);
    if (found != _rewardTargetByKeys.end()) return &found->flyToTargets;
    Log::Warning(Format("No flying reward targets found for key: {0}", key));
    return nullptr;
}

SceneObject* PKXRewardSpawnManager::TargetOf(const EventRewardParameter& reward, std::string_view key) const {
    const bool isCustom = reward.EventReward == EventRewardType::Custom;
    const std::vector<FlyingRewardTarget>* targets = GetRewardTargetByKey(key);
    if (targets == nullptr) {
        Log::Error("No fly to target for flying icon.");
        return nullptr;
    }
    // The first match wins, so the order of the list counts. With Coins before None, coins go to
    // their own target and other kinds to the None one; the other way round, None would catch the
    // coins too. Custom rewards are compared by name alone.
    for (const FlyingRewardTarget& target : *targets) {
        if (isCustom ? target.CustomReward == reward.CustomReward
                     : target.EventRewardType == reward.EventReward ||
                           target.EventRewardType == EventRewardType::None)
            return target.FlyToTarget;
    }
    Log::Error(Format("No reward target for {0} found in PKXRewardSpawnManager",
                      isCustom ? "Custom reward " + reward.CustomReward : ToText(reward.EventReward)));
    return nullptr;
}

void PKXRewardSpawnManager::SpawnReward(const EventRewardParameter& reward, std::optional<Vector3> pos,
                                        SceneObject* target, SceneObject* rewardParent, std::string_view key,
                                        bool useInstantiatedTarget, Action onComplete) {
    // A target given by the caller wins, and the key is then not looked up. Without any
    // destination nothing is made, not even the coin stream.
    SceneObject* destination = target != nullptr ? target : TargetOf(reward, key);
    if (destination == nullptr) return;
    if (reward.EventReward == EventRewardType::Coins)
        return _flyingRewardIconManager->StartFlyingIconsEffect(RewardType::Coins, reward.RewardQuantity,
                                                                target, pos);

    SceneObject& parent = rewardParent != nullptr ? *rewardParent : *_defaultFlyingTargetParent;
    BaseEventRewardIcon* icon = _rewardIconRegistryService->Create(reward, parent, false, false);
    if (icon == nullptr)
        return Log::Error(Format("Reward icon with type {0} is missing", reward.EventReward));
    // Without a position the flight starts at the default parent, even if the icon hangs under
    // another one.
    icon->Owner().SetPosition(pos.value_or(_defaultFlyingTargetParent->Position()));
    icon->ShowIcon(true);
    SoundManager::TryPlay("event_item_pop");

    Ref<SceneObject> standIn;
    if (useInstantiatedTarget) {
        standIn = SceneObject::Create(destination->Name(), &parent);
        standIn->SetPosition(destination->Position());
        destination = standIn;
    }
    icon->BeginFlyToEndPoint(destination, [standIn, onComplete = std::move(onComplete)] {
        if (onComplete) onComplete();
        if (standIn != nullptr) standIn->Destroy();
    });
}

void PKXRewardSpawnManager::Fly(const EventRewardParameter& reward, std::optional<Vector3> from,
                                SceneObject* target) {
    const auto isHidden = [] { return IAPDialogsController::Instance()->IsShowingIAPDialog(); };
    if (!isHidden()) return SpawnReward(reward, from, target);
    // Counted before the wait, so that the routines can share out their delays once the dialogs
    // close. With three waiting, the first to resume brings the count to 2 and waits 0.6 s, the
    // next 0.3 s, the last not at all.
    _waiting++;
    // The routine outlives this call, so it keeps its own copies of the reward and the position.
    StartRoutine([=, this, target = Ref(target), cargo = Cargo(reward)]() -> Routine {
        co_await Until([isHidden] { return !isHidden(); });
        // One after the other, and those that a pack names first, its coins, last: their stream is the longest.
        co_await Seconds(0.3f * float(--_waiting));
        SpawnReward(reward, from, target);
        // Landed as soon as the flight has been started, unlike the queued icons, whose cargo
        // lands on arrival.
        cargo.Land();
    });
}

void PKXRewardSpawnManager::SpawnReward(EventRewardType rewardType, int amount, std::string customKey,
                                        bool useInstantiatedTarget, Action onComplete,
                                        std::optional<Vector3> pos) {
    EventRewardParameter reward = EventRewardParameter::Of(rewardType, amount);
    // TargetOf reads this name only for the Custom kind; for others the kind itself decides.
    reward.CustomReward = std::move(customKey);
    SpawnReward(reward, pos, nullptr, nullptr, DefaultKey, useInstantiatedTarget, std::move(onComplete));
}

void PKXRewardSpawnManager::SpawnReward(const PKXReward& reward, bool useInstantiatedTarget,
                                        Action onComplete, std::optional<Vector3> pos) {
    const std::optional<EventRewardType> kind = PKXGiveReward::ToEventRewardType(reward.RewardType);
    // A kind without a counterpart among the event rewards ends here, and onComplete isn't run.
    if (!kind) return Log::Error("No fly to target for flying icon.");
    SpawnReward(*kind, reward.Amount, reward.CustomReward, useInstantiatedTarget, std::move(onComplete), pos);
}

SceneObject* FlyToDestinationHelper::Find(std::string_view customReward) {
    const PKXRewardSpawnManager* flights = PKXRewardSpawnManager::Instance();
    const auto* targets =
        flights != nullptr ? flights->GetRewardTargetByKey(PKXRewardSpawnManager::DefaultKey) : nullptr;
    // Entries for ordinary kinds have an empty CustomReward by default, so an empty name would
    // match one of them.
    if (targets == nullptr || customReward.empty()) return nullptr;
    for (const PKXRewardSpawnManager::FlyingRewardTarget& target : *targets) {
        // Case is ignored here, while TargetOf wants the exact name.
        if (EqualsIgnoreCase(target.CustomReward, customReward)) return target.FlyToTarget;
    }
    return nullptr;
}

DESCRIBE(PKXRewardSpawnManager::PKXRewardFlyingListItem) {
    Field<&Self::RewardType>();
    Field<&Self::FlyingUiTargetTemplate>();
    Field<&Self::FlyToTarget>();
}
DESCRIBE(PKXRewardSpawnManager::FlyingRewardTarget) {
    Field<&Self::EventRewardType>();
    Field<&Self::CustomReward>();
    Field<&Self::FlyToTarget>();
}
DESCRIBE(PKXRewardSpawnManager::RewardTargetByKey) {
    Field<&Self::Key>();
    Field<&Self::flyToTargets>();
}
// The queue, its delays and the waiting count are left out, being run-time state.
DESCRIBE(PKXRewardSpawnManager) {
    Field<&Self::_defaultFlyingTargetParent>("defaultFlyingTargetParent");
    Field<&Self::_rewards>("rewards");
    Field<&Self::_flyingRewardIconManager>();
    Field<&Self::_rewardTargetByKeys>();
    Inject(&Self::_rewardIconRegistryService);
}

}
