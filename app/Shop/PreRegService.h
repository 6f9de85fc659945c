#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "player/Shop/Campaigns.h"

namespace Snorb {

class CharacterSourceDescriptionService;
class LastChanceClawMachineService;
class PlayerSurveyService;
class ResourceService;

// A gift to welcome the player.
struct PreRegConfig : CampaignWindow {
    RECORD(PreRegConfig, CampaignWindow)
    std::string Id = "Morning";
    bool Enabled = false;
    int LevelUnlock = 0;
    std::vector<EventRewardParameter> Rewards;

    bool CanBeShown() const;
};

// Finds that gift, and pays it once to each player.
class PreRegService {
public:
    using Action = std::function<void()>;
    static constexpr const char* PreRegSaveKey = "PreReg_Claimed";

    PreRegService(ResourceService& resources, CharacterSourceDescriptionService& sourceDescriptions,
                  PlayerSurveyService& survey, LastChanceClawMachineService& lastChance)
        : _resources(resources), _sourceDescriptions(sourceDescriptions), _survey(survey),
          _lastChance(lastChance) {}

    // That of the last remote key that fits, read anew. None once it was claimed, or its Snorbel is owned.
    std::optional<PreRegConfig> GetPreRegConfig();
    // Pays the gift that was last found, as it was shown: the configuration may have changed since. The action runs when
    // the first Snorbel among the rewards was shown, or at once where there is none. Nothing at all happens where there is
    // nothing to claim.
    void ClaimPreRegReward(Action onDoneAction);

private:
    void ShowSnorbel(const EventRewardParameter& reward, Action onDoneAction);

    ResourceService& _resources;
    CharacterSourceDescriptionService& _sourceDescriptions;
    PlayerSurveyService& _survey;
    LastChanceClawMachineService& _lastChance;
    std::optional<PreRegConfig> _current;
};

}
