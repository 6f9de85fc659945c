#pragma once
#include "common/Events/EventTypes.h"
#include "engine/Scene/Component.h"

#include <optional>

namespace Engine {
class Animator;
class Image;
class Text;
struct Sprite;
}

namespace Common {

class FadingBackground;
class FlyToTargetUI;
class UIFlourish;

// The number beside things that fly to an event's icon.
class CollectionEventFlyingItemText : public Component {
    DESCRIBED(CollectionEventFlyingItemText, Component)

public:
    enum class AnimationStates { NONE, FADE_IN, POP, EXIT, DONE }; // the names are its animator's triggers

    void Show() { Owner().SetActive(true); }
    void Hide() { Owner().SetActive(false); }
    void SetText(std::string text);
    void SetFontColor(Color color);
    void AnimateFadeIn() { Animate(AnimationStates::FADE_IN); }
    void AnimatePop() { Animate(AnimationStates::POP); }
    void AnimateExit() { Animate(AnimationStates::EXIT); }
    void Flourish();

private:
    void Animate(AnimationStates state);

    Ref<Text> _text;
    Ref<Animator> _animator;
    Ref<UIFlourish> _flourishController;
};

// One collected thing on its way to an event's icon. It is destroyed when it lands.
class CollectionEventFlyingItem : public Component {
    DESCRIBED(CollectionEventFlyingItem, Component)

public:
    using Action = std::function<void()>;

    void Init(const Sprite* sprite, SceneObject* dest, Vector3 spawnPosition, const std::string& spawnSfx,
              Action onCollect, std::optional<Vector2> destScale);
    void Run();
    void AddListenerToMotor(Action callback); // it is about to leave
    void AnimatePop();
    void Flourish(bool flourishText);
    // Either may be missing.
    CollectionEventFlyingItemText* AmountText() const { return _amountText; }
    Text* MultiplierText() const;

protected:
    void OnCreated() override;

private:
    Ref<FlyToTargetUI> _motor;
    Ref<Image> _image;
    Ref<CollectionEventFlyingItemText> _amountText;
    Ref<UIFlourish> _flourishController;
    Ref<Animator> _animator;
    Ref<Text> _multiplierText;
};

// Where things appear for an icon in one place.
struct CollectionEventFlyingItemSpawnPointInfo {
    RECORD(CollectionEventFlyingItemSpawnPointInfo)
    Common::IconLocation IconLocation = Common::IconLocation::PROGRESSBAR;
    Ref<SceneObject> ParentObject, SpawnPoint;
    Ref<CollectionEventFlyingItemText> AmountText;
    Ref<FlyToTargetUI> X2MultiplierMotor; // a hidden badge; a copy of it flies
};

// Shows what a level has brought an event: the things appear beside its icon with their number, a badge may double
// them, and they fly in one after the other.
class CollectionEventFlyingItemSystem : public Component {
    DESCRIBED(CollectionEventFlyingItemSystem, Component)

public:
    struct Flight {
        int activeLimit = 1; // how many wait at once
        int numSpawn = 1;    // before they are multiplied
        int multiplier = 1;
        std::string spawnSfx;
        std::function<void()> onCollect; // for each that lands
        std::function<void()> onStartFly;
    };

    void SetUp(IconLocation iconLocation, SceneObject* collectionPoint);
    bool IsRunning() const { return _flight.IsRunning(); }
    // Ignored while it runs. An event whose goal has no picture is logged, and nothing flies.
    void Run(const std::string& eventId, Flight flight);
    void Run(const Sprite* goalIcon, Flight flight);

protected:
    virtual Routine DoSpawn(const Sprite* picture, Flight flight);
    CollectionEventFlyingItem* Spawn(const Sprite* picture, const Flight& flight, Vector2 offset,
                                     std::optional<Vector2> destScale);
    // Ends when the badge has reached the label.
    Routine FlyBadgeTo(CollectionEventFlyingItemText& label);
    Wait UntilAllHaveLanded() const;

    CollectionEventFlyingItemSpawnPointInfo _spawningLocationInfo;
    float _delayBetweenSpawningItems = 0.1f, _delayBetweenMovingItems = 0.1f;
    Color _multiplierColor;

private:
    Routine ShowWhile(Routine flight);

    Ref<CollectionEventFlyingItem> _flyingItemTemplate;
    std::vector<CollectionEventFlyingItemSpawnPointInfo> _spawnPoints;
    Ref<SceneObject> _collectPoint;
    Vector2 _xJitter, _yJitter; // from, to
    RoutineHandle _flight;
};

// The same over the whole screen, for the bar at the top: the bar is lifted above a dim, and one large thing shows
// the count, an advert's bonus and the doubling before it flies home.
class FullScreenCollectionEventFlyingItemSystem : public CollectionEventFlyingItemSystem {
    DESCRIBED(FullScreenCollectionEventFlyingItemSystem, CollectionEventFlyingItemSystem)

public:
    void Setup(SceneObject& targetIcon, SceneObject* targetIconOriginalParent, SceneObject* collectionPoint);

protected:
    Routine DoSpawn(const Sprite* picture, Flight flight) override;

private:
    Routine ShowAdvertBonus(CollectionEventFlyingItem& item, int from, int to);

    Ref<SceneObject> _backgroundTransform;
    Ref<FadingBackground> _fadingBackground;
    Vector2 _onCollectedScale{0.2f, 0.2f};
    std::string _onMultiplierSfx;
    Ref<SceneObject> _targetIcon, _targetIconOriginalParent;
};

}
