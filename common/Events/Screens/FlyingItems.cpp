/*
 * Plays the flight of collected things to an event's icon. SetUp picks the place where they
 * appear, Run starts one flight at a time, and DoSpawn creates the items, shows their number, lets
 * a badge multiply it and sends them off. Each item leaves its movement to its motor. A flight is
 * over when the spawn point has no children left. The full-screen system replaces DoSpawn with one
 * large item. SetUp has to come before Run, which does nothing without a spawn point.
 */
#include "common/Events/Screens/FlyingItems.h"

#include "common/Events/Collection/EventProgressAdReward.h"
#include "common/Events/EventManager.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "common/Events/Screens/Showing.h"
#include "common/Flights/FlyToTargetUI.h"
#include "common/Flourishes/UIFlourish.h"
#include "common/Sound/SoundManager.h"
#include "common/Transitions/FadingBackground.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"

namespace Common {

// ---- the number

void CollectionEventFlyingItemText::SetText(std::string text) {
    Write(_text, std::move(text));
}

void CollectionEventFlyingItemText::SetFontColor(Color color) {
    _text->SetColor(color);
}

void CollectionEventFlyingItemText::Animate(AnimationStates state) {
    if (_animator != nullptr) _animator->SetTrigger(NameOf(state));
}

void CollectionEventFlyingItemText::Flourish() {
    if (_flourishController != nullptr) _flourishController->Play(false, false);
}

// ---- one thing

void CollectionEventFlyingItem::OnCreated() {
    // Stays hidden until ShowAdvertBonus has a bonus to show.
    Show(_multiplierText, false);
}

Text* CollectionEventFlyingItem::MultiplierText() const {
    return _multiplierText;
}

void CollectionEventFlyingItem::Init(const Sprite* sprite, SceneObject* dest, Vector3 spawnPosition,
                                     const std::string& spawnSfx, Action onCollect,
                                     std::optional<Vector2> destScale) {
    Picture(_image, sprite);
    SoundManager::TryPlayIfSet(spawnSfx);
    Owner().SetPosition(spawnPosition);
    // Each new item goes before its older siblings. Where siblings are drawn in order, the oldest,
    // which leaves first, is therefore on top.
    Owner().SetAsFirstSibling();
    // Only with a destScale does the motor also control the item's size on the way.
    destScale ? _motor->InitAndControlScale(dest, *destScale) : _motor->Init(dest, false);
    if (onCollect) _motor->SetCompleteCallback(std::move(onCollect));
    // The particles belong to the waiting item and are hidden when the motor prepares to move.
    if (_flourishController != nullptr)
        AddListenerToMotor([this] { _flourishController->HideAllParticles(); });
}

void CollectionEventFlyingItem::Run() {
    _motor->StartAnimation();
}

void CollectionEventFlyingItem::AddListenerToMotor(Action callback) {
    _motor->AddListenerToPrepToMove(std::move(callback));
}

void CollectionEventFlyingItem::AnimatePop() {
    if (_animator != nullptr) _animator->SetTrigger("POP");
    if (_amountText == nullptr) return;
    _amountText->AnimatePop();
    _amountText->Flourish();
}

void CollectionEventFlyingItem::Flourish(bool flourishText) {
    if (_flourishController != nullptr) _flourishController->Play(false, false);
    if (flourishText && _amountText != nullptr) _amountText->Flourish();
}

// ---- beside an icon

void CollectionEventFlyingItemSystem::SetUp(IconLocation iconLocation, SceneObject* collectionPoint) {
    for (const CollectionEventFlyingItemSpawnPointInfo& place : _spawnPoints) {
        // Hides every place, so that an earlier choice does not stay visible; ShowWhile shows the
        // chosen one for the length of a flight. If several places match, the last wins. If none
        // does, the previous choice stays.
        Show(place.ParentObject, false);
        if (place.IconLocation == iconLocation) _spawningLocationInfo = place;
    }
    // Null keeps the collection point that is already set.
    if (collectionPoint != nullptr) _collectPoint = collectionPoint;
}

void CollectionEventFlyingItemSystem::Run(const std::string& eventId, Flight flight) {
    const BaseEventOrganizer* organizer = EventManager::FindOrganizer(eventId);
    const Sprite* picture =
        organizer != nullptr ? EventGoalIconDictionaryDataAsset::PictureOf(*organizer) : nullptr;
    if (picture == nullptr) return Log::Error("No Goal Icon Found for event " + eventId);
    Run(picture, std::move(flight));
}

void CollectionEventFlyingItemSystem::Run(const Sprite* goalIcon, Flight flight) {
    // A flight that is refused here is dropped and not queued, and none of its callbacks run.
    if (IsRunning() || _spawningLocationInfo.SpawnPoint == nullptr) return;
    _flight = StartRoutine(ShowWhile(DoSpawn(goalIcon, std::move(flight))));
}

Routine CollectionEventFlyingItemSystem::ShowWhile(Routine flight) {
    Show(_spawningLocationInfo.ParentObject, true);
    co_await std::move(flight);
    Show(_spawningLocationInfo.ParentObject, false);
}

CollectionEventFlyingItem* CollectionEventFlyingItemSystem::Spawn(const Sprite* picture, const Flight& flight,
                                                                  Vector2 offset,
                                                                  std::optional<Vector2> destScale) {
    SceneObject& spawnPoint = *_spawningLocationInfo.SpawnPoint;
    // Being a child of the spawn point is what makes the item count in UntilAllHaveLanded.
    // Anything else parented there would keep the flight from ending.
    CollectionEventFlyingItem* item = Instantiate(*_flyingItemTemplate, &spawnPoint);
    item->Init(picture, _collectPoint, spawnPoint.ToWorld(offset), flight.spawnSfx, flight.onCollect,
               destScale);
    return item;
}

Routine CollectionEventFlyingItemSystem::FlyBadgeTo(CollectionEventFlyingItemText& label) {
    const FlyToTargetUI* source = _spawningLocationInfo.X2MultiplierMotor;
    // The copy goes under the source's own parent, and the source stays untouched for the next
    // flight.
    const Ref<FlyToTargetUI> badge = Instantiate(*source, source->Owner().Parent());
    badge->Owner().SetActive(true);
    badge->Init(&label.Owner(), false);
    badge->StartAnimation();
    // The Ref reads null once the copy has been destroyed, which is the sign that it has arrived.
    co_await Until([badge] { return badge == nullptr; });
}

Wait CollectionEventFlyingItemSystem::UntilAllHaveLanded() const {
    return Until([this] { return _spawningLocationInfo.SpawnPoint->ChildCount() == 0; });
}

// Fills a queue of waiting items, then launches from its front and refills at its back. With
// numSpawn 3, multiplier 2 and activeLimit 2, two items appear beside "+3", the badge turns it
// into "+6", and each launch brings a new item until six have been spawned. The lambdas hold
// references to locals, which live as long as this routine does.
Routine CollectionEventFlyingItemSystem::DoSpawn(const Sprite* picture, Flight flight) {
    const int total = flight.numSpawn * flight.multiplier;
    // At least one has to wait, or the queue would stay empty and nothing would be launched.
    const size_t limit = size_t(std::max(flight.activeLimit, 1));
    std::deque<Ref<CollectionEventFlyingItem>> waiting;
    int spawned = 0;
    const auto spawn = [&] {
        const Vector2 jitter(Random::Range(_xJitter.x, _xJitter.y), Random::Range(_yJitter.x, _yJitter.y));
        // The first item sits exactly on the spawn point, and later ones are scattered around it.
        waiting.push_back(Spawn(picture, flight, spawned++ > 0 ? jitter : Vector2(), {}));
    };

    CollectionEventFlyingItemText& label = *_spawningLocationInfo.AmountText;
    const auto showNumber = [&](int number, Color color) {
        // Fades in only from hidden, so a second number replaces the first without another fade.
        if (!label.Owner().ActiveSelf()) label.AnimateFadeIn();
        label.Show();
        label.SetText(Format("+{0}", number));
        label.SetFontColor(color);
    };
    // The label may still be active from the last flight, and then showNumber would skip the fade.
    label.Hide();
    // A single item gets no number at first; with a multiplier of 2 and a badge it later shows
    // "+2".
    if (flight.numSpawn > 1) showNumber(flight.numSpawn, Color());
    while (spawned < flight.numSpawn && waiting.size() < limit) {
        spawn();
        co_await Seconds(_delayBetweenSpawningItems);
    }

    if (flight.multiplier > 1 && _spawningLocationInfo.X2MultiplierMotor != nullptr) {
        co_await FlyBadgeTo(label);
        showNumber(total, _multiplierColor);
        label.AnimatePop();
        label.Flourish();
    }
    co_await Seconds(_delayBetweenMovingItems);

    if (flight.onStartFly) flight.onStartFly();
    while (!waiting.empty()) {
        // An item may have been destroyed while it waited.
        if (waiting.front() != nullptr) waiting.front()->Run();
        waiting.pop_front();
        co_await Seconds(_delayBetweenSpawningItems);
        // Counts against total and not numSpawn, so the items that the multiplier adds appear only
        // in this loop.
        if (spawned < total) spawn();
    }
    // The number leaves with the last launch and does not wait for the landing.
    if (label.Owner().ActiveSelf()) label.AnimateExit();
    co_await UntilAllHaveLanded();
}

// ---- over the whole screen

void FullScreenCollectionEventFlyingItemSystem::Setup(SceneObject& targetIcon,
                                                      SceneObject* targetIconOriginalParent,
                                                      SceneObject* collectionPoint) {
    // DoSpawn uses the target icon without a check, so this has to be called before Run.
    _targetIcon = &targetIcon;
    _targetIconOriginalParent = targetIconOriginalParent;
    SetUp(IconLocation::PROGRESSBAR, collectionPoint);
}

Routine FullScreenCollectionEventFlyingItemSystem::DoSpawn(const Sprite* picture, Flight flight) {
    // The icon stays under this parent for the whole flight and goes back at the end of the
    // routine.
    _targetIcon->SetParent(_backgroundTransform);
    _fadingBackground->FadeIn();

    // One item stands for the whole count, so onCollect is called once, however large numSpawn is.
    CollectionEventFlyingItem& item = *Spawn(picture, flight, {}, _onCollectedScale);
    CollectionEventFlyingItemText& label = *item.AmountText();
    label.SetText(ToText(flight.numSpawn));
    item.Flourish(false);
    co_await Seconds(_delayBetweenSpawningItems);

    // If this gives 15 for 10, the label counts from 10 to 15, and a multiplier of 2 then makes it
    // 30.
    const int withBonus = EventProgressAdReward::calculateReward(flight.numSpawn);
    if (EventProgressAdReward::State().bonusType != EventProgressAdReward::BonusType::NONE)
        co_await ShowAdvertBonus(item, flight.numSpawn, withBonus);

    if (flight.multiplier > 1 && _spawningLocationInfo.X2MultiplierMotor == nullptr) {
        Log::Error("X2MultiplierMotor not set. Should this ever happen?");
    } else if (flight.multiplier > 1) {
        co_await FlyBadgeTo(label);
        label.SetText(ToText(withBonus * flight.multiplier));
        label.SetFontColor(_multiplierColor);
        item.AnimatePop();
        SoundManager::TryPlayIfSet(_onMultiplierSfx);
        co_await Seconds(_delayBetweenMovingItems);
    }

    // Runs when the motor prepares to move, so the dim and the number fade as the item leaves and
    // not after it has landed.
    item.AddListenerToMotor([this, &label] {
        _fadingBackground->FadeOut();
        label.AnimateExit();
    });
    item.Run();
    co_await UntilAllHaveLanded();
    // The icon may have been destroyed during the flight.
    if (_targetIcon != nullptr) _targetIcon->SetParent(_targetIconOriginalParent);
}

Routine FullScreenCollectionEventFlyingItemSystem::ShowAdvertBonus(CollectionEventFlyingItem& item, int from,
                                                                   int to) {
    Text* bonus = item.MultiplierText();
    // Without a bonus text only the pop is left out; the number still counts up.
    if (bonus != nullptr) {
        bonus->SetText(EventProgressAdReward::State().rewardString);
        Show(bonus, true);
        // Grows from nothing to double size, then the next step settles it at its normal size.
        co_await Tween(0.5f, Easing::Linear, [&](float t) { bonus->Owner().SetLocalScale(2 * t); });
        co_await Tween(0.25f, Easing::Linear, [&](float t) { bonus->Owner().SetLocalScale(2 - t); });
        co_await Seconds(0.5f);
    }
    co_await Tween(1, Easing::Linear, [&](float t) {
        // Rounding up makes the first step show early: from 10 to 15, the halfway point shows 10 +
        // 3 = 13. The end is exactly 15.
        item.AmountText()->SetText(ToText(from + int(std::ceil(float(to - from) * t))));
    });
    Show(bonus, false);
}

DESCRIBE(CollectionEventFlyingItemText) {
    Field<&Self::_text>();
    Field<&Self::_animator>();
    Field<&Self::_flourishController>();
}

DESCRIBE(CollectionEventFlyingItem) {
    Field<&Self::_motor>();
    Field<&Self::_image>();
    Field<&Self::_amountText>();
    Field<&Self::_flourishController>();
    Field<&Self::_animator>();
    Field<&Self::_multiplierText>();
}

DESCRIBE(CollectionEventFlyingItemSpawnPointInfo) {
    Field<&Self::IconLocation>();
    Field<&Self::ParentObject>();
    Field<&Self::SpawnPoint>();
    Field<&Self::AmountText>();
    Field<&Self::X2MultiplierMotor>();
}

// The chosen place and the running flight are not listed, as SetUp and Run provide them.
DESCRIBE(CollectionEventFlyingItemSystem) {
    Field<&Self::_flyingItemTemplate>();
    Field<&Self::_spawnPoints>();
    Field<&Self::_collectPoint>();
    Field<&Self::_xJitter>();
    Field<&Self::_yJitter>();
    Field<&Self::_delayBetweenSpawningItems>();
    Field<&Self::_delayBetweenMovingItems>();
    Field<&Self::_multiplierColor>();
}

DESCRIBE(FullScreenCollectionEventFlyingItemSystem) {
    Field<&Self::_backgroundTransform>();
    Field<&Self::_fadingBackground>();
    Field<&Self::_onCollectedScale>();
    Field<&Self::_onMultiplierSfx>();
}

}
