/*
 * Two display panels, each filled in one go by its Setup; they hold references to widgets and a
 * service, but keep neither the character nor the description they were given.
 */
#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Image;
class Text;
}

namespace Snorb {

struct CharacterResource;
struct CharacterSourceDescription;
class LimitedTimeStoreService;
class TimerText;

// Who a Snorbel is: name, number and bio.
class InfoPanel : public Component {
    DESCRIBED(InfoPanel, Component)
public:
    void Setup(const CharacterResource& character);

private:
    Ref<Text> _nameText, _collectorNumberText, _bioText;
};

// Where a Snorbel is found. Template: Collection/Source.
class SourcePanel : public Component {
    DESCRIBED(SourcePanel, Component)
public:
    // isVip and isLeaderboard replace the banner with their own pictures. isCurrentOffer brings up
    // the timer, but only for a description whose source is LtsPool.
    void Setup(const CharacterSourceDescription& description, bool isVip, bool isLeaderboard,
               bool isCurrentOffer);

private:
    Ref<Image> _panelImage, _characterPoolBanner, _characterPoolLogo, _cornerGradient;
    Ref<Text> _panelText, _characterPoolName;
    Ref<SceneObject> _timerObject, _leaderboardImage, _vipImage;
    Ref<TimerText> _sourceTimer;
    // Injected; Setup uses it only for a timed offer.
    LimitedTimeStoreService* _limitedTimeStore = nullptr;
};

}
