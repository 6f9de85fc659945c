#pragma once
#include "common/Events/Collection/StepGoalEvent.h"

// The kit's season pass is a live event of a calendar month with a free, a premium and a looping track. It shares
// nothing with the game's own monthly pass.

namespace Engine {
struct Sprite;
}

namespace Common {

enum class SeasonPassThemeOption { BLUE, GREEN, ORANGE, PURPLE, RED };

// Where the pass's screens show one of its idle skins. Directions say which way a picture faces as it is drawn.
struct SeasonPassIdleSkinSkinningData {
    RECORD(SeasonPassIdleSkinSkinningData)
    enum class IdleSkinLocation {
        NONE = -1,
        ICON,
        HEADER,
        STARTING_DIALOG_LEFT,
        STARTING_DIALOG_RIGHT,
        STARTING_DIALOG_CENTER,
        STARTING_DIALOG_BEHIND,
        EVENT_DIALOG_LEFT,
        EVENT_DIALOG_RIGHT,
        PREMIUM_DIALOG_SLOT_1,
        PREMIUM_DIALOG_SLOT_2,
        MOVES_LEFT,
        MOVES_RIGHT,
        SHOP_LEFT,
        SHOP_RIGHT,
    };
    enum class FullIconAssetDirection { RIGHT, LEFT, STATIC };
    enum class CloseupIconAssetDirection { DO_NOT_USE_CLOSEUP = -1, RIGHT, LEFT, STATIC };

    std::string IdleBusinessName, IdleDecorationName, IdleSkinName;
    FullIconAssetDirection FullIconDirection = FullIconAssetDirection::RIGHT;
    CloseupIconAssetDirection CloseupIconDirection = CloseupIconAssetDirection::RIGHT;
    std::vector<IdleSkinLocation> SkinLocations;
};

// The older form: a tile shows the skin among one step's premium rewards.
struct SeasonPassIdleTileSkinningData {
    RECORD(SeasonPassIdleTileSkinningData)
    enum class IdleSkinTileLocation { MOVES_LEFT, MOVES_RIGHT, SHOP_LEFT, SHOP_RIGHT };
    enum class IdleSkinAssetDirection { RIGHT, LEFT, STATIC };

    IdleSkinTileLocation TileLocation = IdleSkinTileLocation::MOVES_LEFT;
    IdleSkinAssetDirection AssetDirection = IdleSkinAssetDirection::RIGHT;
    int IdleSkinVIPStepIndex = 0;
};

// A looping step pays its free rewards only.
struct SeasonPassEventStepData : CollectionEventStepData {
    RECORD(SeasonPassEventStepData, CollectionEventStepData)
    EventRewardList VipStepRewards;
    ChestRewardType VIPChestType = ChestRewardType::None;

    int Goal() const { return std::max(StepGoal, 1); }
    bool HasVipDecoration() const;
    std::string Validate(int childIndex) const override;
};

class SeasonPassEventDataAsset : public BaseEventDataAsset {
    DESCRIBED(SeasonPassEventDataAsset, BaseEventDataAsset)

public:
    using PassSteps = std::vector<SeasonPassEventStepData>;
    using IdleSkinLocation = SeasonPassIdleSkinSkinningData::IdleSkinLocation;

    static constexpr std::string_view DateFormat = "MM/yyyy", TimeFormat = "h:mm tt";

    SeasonPassEventDataAsset() { _iconLocation = IconLocation::RIGHT; }

    Steps BaseEventSteps() const override { return StepsOf(_eventSteps); }
    EventRewardList Prizes() const override;
    std::optional<std::string> GoalInLevels() const override { return _eventGoal; }
    std::shared_ptr<BaseEventOrganizer> NewOrganizer() const override;
    const PassSteps& SeasonPassEventSteps() const { return _eventSteps; }
    const PassSteps& LoopingEventSteps() const { return _loopingSteps; }
    int LoopingStepsLimit() const { return _loopingStepsLimit; }

    const std::string& EventGoal() const { return _eventGoal; }
    const std::string& EventSubType() const { return _eventSubType; }
    EventGameModeTypes GameMode() const { return _gameMode; }
    bool UseGlobalEventMultipliers() const { return _useGlobalEventMultipliers; }
    const std::vector<EventRewardBaseModifierEntry>& BaseRewardModifiers() const {
        return _eventRewardBaseModifierEntries;
    }
    int FlyingItemActiveLimit() const { return _flyingItemActiveLimit; }
    EventRewardPresentationType RewardPresentationType() const { return _rewardPresentationType; }
    const std::string& VipPassProductID() const { return _vipPassProductID; }
    int ExtraMaxLives() const { return _extraMaxLives; }

    // The last two may be empty: then there is no such dialog.
    const std::string& PremiumPassUnlockDialogKey() const { return _premiumPassUnlockDialogKey; }
    const std::string& RewardClaimDialogKey() const { return _rewardClaimDialogKey; }
    const std::string& SeasonCollectionConversionDialogKey() const {
        return _seasonCollectionConversionDialogKey;
    }
    const std::string& PurchaseReminderDialogKey() const { return _purchaseReminderDialogKey; }

    SeasonPassThemeOption SeasonPassTheme() const { return _seasonPassTheme; }
    const std::string& TutorialCharacterSpriteKey() const { return _tutorialCharacterSpriteKey; }
    const std::optional<std::vector<SeasonPassIdleSkinSkinningData>>& IdleSkins() const { return _idleSkins; }
    const std::vector<SeasonPassIdleTileSkinningData>& IdleSkinTiles() const { return _idleSkinTiles; }
    IdleSkinLocation GetMiddleCharacterLocation() const;

    bool Repeats() const override { return _repeatMonthlyIndefinitely || BaseEventDataAsset::Repeats(); }
    // A run is one calendar month. Without a starting date and time the schedule is that of any event.
    DateTime GetCurrentStartTime() const override;
    DateTime GetCurrentEndTime() const override;
    // How long rewards wait to be claimed after the end.
    TimeSpan GetAutoExpireTime() const { return TimeSpan::Parse(_autoExpireTime).value_or(TimeSpan::Zero()); }
    // The first two steps with a premium skin, and the last step.
    std::vector<int> PurchaseVipReminderMilestones() const;

    void SetUp() override;
    bool RemoteConfigIsValid(const EventIconDictionaryDataAsset& iconDictionary,
                             const PopupDialogDictionaryDataAsset& dialogDictionary) const override;
    std::string TabulateEventRewards() const override;

protected:
    std::string ValidateChildItems() override;

private:
    std::optional<DateTime> MonthlyStart() const;

    EventRewardPresentationType _rewardPresentationType = EventRewardPresentationType::IMMEDIATE;
    ChestRewardType _chestType = ChestRewardType::None;
    bool _useGlobalEventMultipliers = true;
    EventGameModeTypes _gameMode = EventGameModeTypes::Meta;
    std::string _eventGoal, _eventSubType;
    std::vector<EventRewardBaseModifierEntry> _eventRewardBaseModifierEntries =
        EventRewardBaseModifierEntry::Defaults();
    int _flyingItemActiveLimit = 6;
    std::string _startingDate, _startingTimeUTC;
    bool _repeatMonthlyIndefinitely = false;
    std::string _autoExpireTime = "5.00:00:00", _vipPassProductID = "seasonpass";
    int _extraMaxLives = 3;
    std::string _premiumPassUnlockDialogKey, _rewardClaimDialogKey, _seasonCollectionConversionDialogKey,
        _purchaseReminderDialogKey;
    SeasonPassThemeOption _seasonPassTheme = SeasonPassThemeOption::BLUE;
    std::string _tutorialCharacterSpriteKey;
    std::optional<std::vector<SeasonPassIdleSkinSkinningData>> _idleSkins;
    std::vector<SeasonPassIdleTileSkinningData> _idleSkinTiles;
    int _loopingStepsLimit = -1;
    PassSteps _loopingSteps, _eventSteps;
    std::string _lastStartingDate, _lastStartingTime;
};

// The pictures that differ from pass to pass. What has none of its own gets the default.
class SeasonPassSkinnableSpritesDictionary : public DataAsset {
    DESCRIBED(SeasonPassSkinnableSpritesDictionary, DataAsset)

public:
    struct TutorialCharacterData {
        RECORD(TutorialCharacterData)
        std::string name;
        Ref<Sprite> sprite;
    };
    struct SeasonPassHeaderBackgroundData {
        RECORD(SeasonPassHeaderBackgroundData)
        std::string name; // the event's id
        Ref<Sprite> sprite;
    };

    Sprite* GetTutorialCharacterSprite(std::string_view name) const;
    bool HasTutorialCharacterSprite(std::string_view name) const;
    Sprite* GetHeaderBackgroundSprite(std::string_view eventId) const;
    bool HasHeaderBackgroundSprite(std::string_view eventId) const;
    std::string Validate() const;

private:
    Ref<Sprite> _defaultTutorialCharacterSprite, _defaultSeasonPassHeaderBackgroundSprite;
    std::vector<TutorialCharacterData> _tutorialCharacterDictionary;
    std::vector<SeasonPassHeaderBackgroundData> _seasonPassHeaderBackgroundDictionary;
};

}
