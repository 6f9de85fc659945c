#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Image;
class Text;
struct Sprite;
}

namespace Snorb {

class EventProgressAdsService;

// After a won level: offers an advert that boosts what the level has brought the current event.
class EventProgressAd : public Component {
    DESCRIBED(EventProgressAd, Component)

public:
    void PlayAd();
    // The boosted amount, in place of the offer.
    void ShowBonus();
    void SetEventVisuals(std::string_view eventGoalId);

protected:
    void OnStarted() override;

private:
    // The level's progress; none when no advert is offered for it.
    std::optional<int> ProgressOnOffer();
    void ShowOffer(std::optional<int> progress);

    Event<> _onAdShown; // it was watched to its end
    Ref<Text> _progressAmount, _eventProgressText;
    Ref<SceneObject> _eventProgressContainer, _noAdsContainer;
    Ref<SceneObject> _watchButton, _boostedMark; // the one gives way to the other
    std::vector<Ref<Image>> _rewardImages;
    Ref<Image> _eventProgressPanelBackground, _scoreBackingImage;
    // For yellow things and all others, for green ones, and for helicopters.
    std::vector<Ref<Sprite>> _eventProgressPanelBackgrounds;
    std::vector<Color> _eventProgressTextColors, _scoreBackingColors;

    EventProgressAdsService* _eventProgressAdsService = nullptr;
};

}
