#pragma once
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "player/Rewards/PKXReward.h"

namespace Engine {
class Text;
}

namespace Snorb {

class BackgroundRegistryService;
class ResourceService;
class StickerRegistryService;
enum class CharacterSource;
struct CharacterSourceDescription;

// The game's reward icon. It takes rewards of both vocabularies, and flies a custom one to its own counter.
// RewardIconRegistryService knows which template belongs to which reward.
class PKXRewardIcon : public BaseEventRewardIcon {
    DESCRIBED(PKXRewardIcon, BaseEventRewardIcon)
public:
    void SetIcon(const EventRewardParameter& reward, bool showText) override;
    void SetIcon(const Snorb::PKXReward& reward, bool showText);
    const Snorb::PKXReward& PKXReward() const { return _reward; }
    void SetIconSprite(const Sprite* sprite);
    void SetAsNew();

    void BeginFlyToEndPoint(SceneObject* dest, Action completeAction,
                            std::optional<float> newSpeed = {}) override;
    void PlayEndSfx() const;

    // "1h 30m ", each part with its blank.
    static std::string GetFormattedTime(int minutes);

protected:
    void ShowAmount(int amount, bool showText);

    Ref<Text> _amountText;

private:
    std::string _amountPrefixText = "x";
    Ref<SceneObject> _newIndicator;
    bool _isInfinite = false;
    std::string _rewardCollectSfxId;

    Snorb::PKXReward _reward;
};

// Borrows the picture of the live events' icon for its reward.
class DynamicPKXRewardIcon : public PKXRewardIcon {
    DESCRIBED(DynamicPKXRewardIcon, PKXRewardIcon)
public:
    using PKXRewardIcon::SetIcon;
    void SetIcon(const EventRewardParameter& reward, bool showText) override;
};

class BackgroundRewardIcon : public PKXRewardIcon {
    DESCRIBED(BackgroundRewardIcon, PKXRewardIcon)
public:
    using PKXRewardIcon::SetIcon;
    void SetIcon(const EventRewardParameter& reward, bool showText) override;

private:
    BackgroundRegistryService* _backgroundRegistryService = nullptr;
};

class StickerRewardIcon : public PKXRewardIcon {
    DESCRIBED(StickerRewardIcon, PKXRewardIcon)
public:
    using PKXRewardIcon::SetIcon;
    void SetIcon(const EventRewardParameter& reward, bool showText) override;

private:
    StickerRegistryService* _stickerRegistryService = nullptr;
};

// A Snorbel on a little card, which can take the colours of where it comes from.
class SnorbelsRewardItemUI : public PKXRewardIcon {
    DESCRIBED(SnorbelsRewardItemUI, PKXRewardIcon)
public:
    using PKXRewardIcon::SetIcon;
    void SetIcon(const EventRewardParameter& reward, bool showText) override;
    void SetupSnorbel(const Sprite* sprite, bool newCharacter, CharacterSource characterSource,
                      const CharacterSourceDescription* sourceDescription);

private:
    Ref<SceneObject> _newLabel;
    Ref<Image> _topBackground, _bottomBackground, _topPattern, _separatorImage;
    ResourceService* _resourceService = nullptr;
};

}
