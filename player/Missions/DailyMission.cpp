/*
 * Carries one daily mission from its first step to its paid reward. The constructor settles on a
 * character and a badge; steps then come in through IncrementStep and, once the count is reached,
 * Claim pays. Both end in Changed, which writes the state to the device store before it tells the
 * listeners. Load reads that state back under the same keys, so Key, Save and Load have to be
 * changed together.
 */
#include "player/Missions/DailyMission.h"

#include "common/Values/Kept.h"
#include "engine/Core/Random.h"
#include "player/Inventory/ResourceService.h"
#include "player/Rewards/PKXGiveReward.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Signals/Signals.h"

namespace Snorb {

using enum DailyMissionTaskType;

static constexpr const char* DefaultCharacter = "Pim";

// ChooseCharacter reads _taskData and _resources, so _characterName has to stay declared after
// both: members are initialised in the order of declaration.
DailyMission::DailyMission(DailyMissionTaskData taskData, SignalBus& signals,
                           const ResourceService& resources)
    : _taskData(std::move(taskData)), _signals(signals), _resources(resources),
      _characterName(ChooseCharacter()) {
    SetBadge();
}

std::string DailyMission::ChooseCharacter() const {
    if (TaskType() == FindRandomSnorbels || TaskType() == ShareRandomSnorbels) {
        const std::vector<const CharacterResource*> pool =
            _resources.GetCharacters(_taskData.characterSource);
        if (!pool.empty()) return pool[size_t(Random::Shuffles().Range(0, int(pool.size())))]->Name;
        Log::Warning(Format("No characters found for source '{0}'", _taskData.characterSource));
    } else if (!_taskData.snorbName.empty()) {
        if (const CharacterResource* character = _resources.GetCharacter(_taskData.snorbName))
            return character->Name;
        Log::Warning("Character '" + _taskData.snorbName + "' not found for daily goal, defaulting to 'Pim'");
    }
    // Reached with an empty pool, an unknown name or no name at all; only the last is not logged.
    return DefaultCharacter;
}

void DailyMission::SetBadge() {
    switch (TaskType()) {
    case FindRandomSnorbels:
    case ShareRandomSnorbels:
    case FindSpecificSnorbels:
    case ShareSpecificSnorbels:
    case FindAndBuySpecificSnorbels:
        if (const CharacterResource* character = _resources.GetCharacter(_characterName)) {
            _taskData.badge = character->Sprite;
        } else {
            Log::Warning("Character '" + _characterName +
                         "' not found for daily goal, failed to set badge sprite, using default badge");
        }
        break;
    case CraftSpecificSize:
    case ShareSpecificSizeSnorbels:
    case FindSpecificSizeSnorbels:
        _taskData.badge = _resources.GetDailyMissionBadgeSprite(_taskData.snorbSize);
        break;
    case Match3UseSpecificPowerups:
    case Match3UseSpecificBoosts:
        _taskData.badge = _resources.GetDailyMissionBadgeSprite(_taskData.powerupType);
        break;
    case PiecesMatched:
    case PowerUpsCreated:
        _taskData.badge = _resources.GetDailyMissionBadgeSprite(
            _taskData.PieceTypes.empty() ? PieceType::NONE : _taskData.PieceTypes.front());
        break;
    default:
        _taskData.badge = _resources.GetDailyMissionBadgeSprite(TaskType());
    }
}

std::string DailyMission::TaskDescription() const {
    // A leading '@' marks the rest as a key for LocalisedText; any other description is a format
    // text that is given the character's name.
    if (!_taskData.description.starts_with('@')) return Format(_taskData.description, _characterName);
    LocalisedText text(std::string_view(_taskData.description).substr(1));
    text.SetArguments({_characterName});
    text.SetVariable("steps", _taskData.stepCount);
    text.SetVariable("target", _taskData.targetCount);
    return text.Text();
}

bool DailyMission::Unlocked() const {
    // With a levelRequirement of 9, nine completed levels are enough;
    // LevelRequirementDisplayNumber gives 10 for it.
    return PKXProgressionHandler::Instance()->Match3LevelsCompleted() >= _taskData.levelRequirement;
}

// ---- progress

bool DailyMission::IncrementStep(int increment) {
    if (Claimable() || increment <= 0) return false;
    // Adding no more than is missing keeps the count from passing stepCount: at 3 of 5, an
    // increment of 4 adds min(4, 2) and gives 5.
    SetSteps(_currentStepCount + std::min(increment, _taskData.stepCount - _currentStepCount));
    return true;
}

void DailyMission::ResetProgress() {
    if (!Claimable()) SetSteps(0);
}

void DailyMission::SetSteps(int steps) {
    _currentStepCount = steps;
    Changed();
}

bool DailyMission::Claim() {
    if (!Claimable() || _status == DailyMissionStatus::Claimed) {
        Log::Warning(Format("Failed to claim DailyTask due to state: '{0}'", _status));
        return false;
    }
    // Set before paying, so that a second Claim made while the reward is given is refused.
    _status = DailyMissionStatus::Claimed;
    const PKXReward& reward = _taskData.reward;
    PKXGiveReward::Give(reward.RewardType, reward.Amount, "goal", NameOf(TaskType()), true,
                        reward.CustomReward);
    Changed();
    return true;
}

void DailyMission::Changed() {
    // Saving after the signal could write this mission's keys back into a store that a listener
    // has just cleared for the next set.
    Save();
    const auto alive = shared_from_this(); // a listener may bring the next set
    _signals.TryFire(DailyMissionUpdatedSignal{this});
}

// ---- the device store

std::string DailyMission::Key(std::string_view name) const {
    // Kind and size are all that tells two missions apart here, and ResetTasks finds the keys by
    // how they begin.
    return Format("DailyMission-{0}-{1}-{2}", TaskType(), _taskData.snorbSize, name);
}

// What was reached stays so, also where more steps are asked for later.
void DailyMission::Save() const {
    // The status in memory stays Locked when the count is reached; only the stored one becomes
    // Available.
    const bool isReached = Disabled() && Claimable();
    Kept<int>(Key("StepCount")).Set(_currentStepCount);
    Kept<std::string>(Key("Status")).Set(NameOf(isReached ? DailyMissionStatus::Available : _status));
    Kept<std::string>(Key("CharacterNameKey")).Set(_characterName);
}

void DailyMission::Load() {
    _status = ParseEnum<DailyMissionStatus>(Kept<std::string>(Key("Status")).Get())
                  .value_or(DailyMissionStatus::Locked);
    // Available and Claimed stand for a full count, so a mission stored at 5 of 5 loads as 7 of 7
    // when stepCount has grown to 7. A Locked one takes its stored count, cut to the present
    // stepCount.
    _currentStepCount = _taskData.stepCount;
    if (Disabled()) _currentStepCount = std::min(Kept<int>(Key("StepCount")).Get(), _currentStepCount);
    _characterName = Kept<std::string>(Key("CharacterNameKey"), _characterName).Get();
    // The stored character may differ from the one the constructor chose at random, so the badge
    // is looked up again.
    SetBadge();
    Log::Info(Format("Loaded Daily mission: {0} - {1}", TaskType(), _currentStepCount));
}

}
