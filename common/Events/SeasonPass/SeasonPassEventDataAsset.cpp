/*
 * Defines a season pass: its calendar month, its prizes and reminder steps, and the checks and the
 * summary of its content. MonthlyStart reads the date texts, and both the start and the end time
 * build on it, with the base class's times when the texts cannot be read. SetUp stores a date and
 * a time to fall back on, which ValidateChildItems restores when an entry is invalid. The sprite
 * dictionary at the end stands apart: it finds pictures by name or event ID through one shared
 * search and gathers its findings in one report.
 */
#include "common/Events/SeasonPass/SeasonPassEventDataAsset.h"

#include "common/Events/SeasonPass/SeasonPassEventOrganizer.h"
#include "common/Popups/PopupDialogDictionaryDataAsset.h"
#include "common/Values/Sums.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"

namespace Common {

// Looks at the paid rewards alone. PurchaseVipReminderMilestones uses it to choose the steps for a
// reminder.
bool SeasonPassEventStepData::HasVipDecoration() const {
    return std::ranges::count(VipStepRewards, EventRewardType::IdleSkin, &EventRewardParameter::EventReward) >
           0;
}

std::string SeasonPassEventStepData::Validate(int childIndex) const {
    // The message begins with a line break, so it stands on a line of its own below what the base
    // class has found.
    return BaseEventStepData::Validate(childIndex) +
           (VipStepRewards.empty() ? Format("\nThe paid reward at index [{0}] has no rewards!", childIndex)
                                   : "");
}

// ---- the definition

std::shared_ptr<BaseEventOrganizer> SeasonPassEventDataAsset::NewOrganizer() const {
    return std::make_shared<SeasonPassEventOrganizer>();
}

EventRewardList SeasonPassEventDataAsset::Prizes() const {
    EventRewardList prizes = BaseEventDataAsset::Prizes();
    const auto add = [&prizes](const EventRewardList& more) {
        prizes.insert(prizes.end(), more.begin(), more.end());
    };
    // The paid rewards of the ordinary steps and the StepRewards of the looping ones join what the
    // base class lists. Nothing is merged, so one kind of prize may occur several times.
    for (const SeasonPassEventStepData& step : _eventSteps) add(step.VipStepRewards);
    for (const SeasonPassEventStepData& step : _loopingSteps) add(step.StepRewards);
    // The pass itself brings these.
    if (_extraMaxLives > 0)
        std::erase_if(prizes, [](const EventRewardParameter& prize) {
            // Applied to the joined list, so such a prize goes whether it came from the base class
            // or from a step.
            return prize.EventReward == EventRewardType::ExtraMaxLives;
        });
    return prizes;
}

std::optional<DateTime> SeasonPassEventDataAsset::MonthlyStart() const {
    std::optional<DateTime> month = DateTime::Parse(_startingDate, DateFormat);
    const std::optional<DateTime> time = DateTime::Parse(_startingTimeUTC, TimeFormat);
    // Both texts must be readable; otherwise the callers take the base class's times.
    if (!month || !time) return std::nullopt;
    // The day is dropped below, so 17 May at 10:00 means 1 May at 10:00. If that pass repeats, on
    // 3 July it starts on 1 July at 10:00, while a first month that still lies ahead is kept.
    if (_repeatMonthlyIndefinitely) month = std::max(*month, EventTime::Now());
    return DateTime(month->Year(), month->Month(), 1) + time->TimeOfDay();
}

DateTime SeasonPassEventDataAsset::GetCurrentStartTime() const {
    return MonthlyStart().value_or(BaseEventDataAsset::GetCurrentStartTime());
}

DateTime SeasonPassEventDataAsset::GetCurrentEndTime() const {
    const std::optional<DateTime> start = MonthlyStart();
    // Ends one second before the next month's start, so that two months in a row do not overlap: 1
    // May at 10:00 runs to 1 June at 09:59:59.
    return start ? start->AddMonths(1) - TimeSpan::FromSeconds(1) : BaseEventDataAsset::GetCurrentEndTime();
}

std::vector<int> SeasonPassEventDataAsset::PurchaseVipReminderMilestones() const {
    std::vector<int> milestones;
    // With decorated steps 3, 7 and 12 and a final step 19 the result is 3, 7, 19: at most three
    // entries in rising order, as SeasonPassEvent::GetReminderIndex needs them. A final step that
    // is also one of the first two decorated ones appears twice.
    for (size_t i = 0; i < _eventSteps.size() && milestones.size() < 2; i++) {
        if (_eventSteps[i].HasVipDecoration()) milestones.push_back(int(i));
    }
    milestones.push_back(GetFinalStepIndex());
    return milestones;
}

SeasonPassEventDataAsset::IdleSkinLocation SeasonPassEventDataAsset::GetMiddleCharacterLocation() const {
    using enum IdleSkinLocation;
    if (!_idleSkins) return NONE;
    // The first match wins, in the order of the skins and then of each skin's places; places other
    // than these two are passed over.
    for (const SeasonPassIdleSkinSkinningData& skin : *_idleSkins) {
        for (const IdleSkinLocation place : skin.SkinLocations) {
            if (place == STARTING_DIALOG_CENTER || place == STARTING_DIALOG_BEHIND) return place;
        }
    }
    return NONE;
}

void SeasonPassEventDataAsset::SetUp() {
    // Fills in just what is empty, so an entry remembered earlier is kept. The text is in the
    // format that ValidateChildItems parses with.
    if (_lastStartingDate.empty()) _lastStartingDate = ToText(EventTime::Now(), DateFormat);
    if (_lastStartingTime.empty()) _lastStartingTime = ToText(EventTime::Now(), TimeFormat);
    BaseEventDataAsset::SetUp();
}

bool SeasonPassEventDataAsset::RemoteConfigIsValid(
    const EventIconDictionaryDataAsset& iconDictionary,
    const PopupDialogDictionaryDataAsset& dialogDictionary) const {
    // The unlock and claim dialogs must exist for the config to be valid. The reminder dialog is
    // not asked for, since a pass without its key has no reminders.
    return BaseEventDataAsset::RemoteConfigIsValid(iconDictionary, dialogDictionary) &&
           dialogDictionary.HasDialog(_premiumPassUnlockDialogKey) &&
           dialogDictionary.HasDialog(_rewardClaimDialogKey);
}

std::string SeasonPassEventDataAsset::ValidateChildItems() {
    std::string text;
    const auto report = [&](std::string_view message) {
        text.append(text.empty() ? "" : "\n").append(message);
    };
    const auto keepValid = [&](std::string& value, std::string& last, std::string_view format,
                               const char* what) {
        // An empty entry is left empty and does not overwrite the last valid one.
        if (value.empty()) return;
        if (!DateTime::Parse(value, format)) {
            // This changes the asset itself, which is why the method cannot be const.
            value = last;
            report(Format("The starting {0} was invalid and has been reset to a previous value.", what));
        }
        last = value;
    };
    keepValid(_startingDate, _lastStartingDate, DateFormat, "date");
    keepValid(_startingTimeUTC, _lastStartingTime, TimeFormat, "time");
    if (!TimeSpan::Parse(_autoExpireTime)) report("The auto-expire time is no time span.");
    if (_eventSteps.empty()) report(NoSteps);
    // The steps are not validated when there are none, as that has been reported already.
    return _eventSteps.empty() ? text : text + ValidateSteps();
}

std::string SeasonPassEventDataAsset::TabulateEventRewards() const {
    if (_eventSteps.empty()) return NoSteps;
    const auto totals = [](const PassSteps& steps, bool isVip) {
        // A list of pairs keeps the kinds in the order in which they first occur.
        std::vector<std::pair<EventRewardType, int>> sums;
        for (const SeasonPassEventStepData& step : steps) {
            for (const EventRewardParameter& reward : isVip ? step.VipStepRewards : step.StepRewards) {
                // Finds the sum of this kind or appends one at 0, then adds to it: quantities 50
                // and 20 of one kind give a single entry of 70.
                const auto sum = std::ranges::find(sums, reward.EventReward,
                                                   [](const auto& entry) { return entry.first; });
                (sum != sums.end() ? *sum : sums.emplace_back(reward.EventReward, 0)).second +=
                    reward.RewardQuantity;
            }
        }
        std::string text;
        for (const auto& [kind, sum] : sums) text += Format("\n{0}: {1}", kind, sum);
        return text;
    };
    const auto track = [&](const PassSteps& steps) {
        return "\nStandard Rewards:" + totals(steps, false) + "\n\nVIP Rewards:" + totals(steps, true);
    };
    int goal = 0;
    // Looping steps do not count toward the goal. The sum saturates, so large goals cannot
    // overflow it.
    for (const SeasonPassEventStepData& step : _eventSteps) goal = SaturatedSum(goal, step.StepGoal);
    return Format("Goal:\n{0} {1}\n\n[REWARDS]{2}\n\n[LOOPING REWARDS]{3}", goal, _eventGoal,
                  track(_eventSteps), track(_loopingSteps));
}

// ---- the pictures

namespace {

Sprite* SpriteOf(const auto& entries, std::string_view name, Sprite* fallback = nullptr) {
    // An entry without a sprite is passed over, so a later one of the same name can still serve.
    // An empty name matches nothing and yields the fallback.
    for (const auto& entry : entries) {
        if (!name.empty() && entry.name == name && entry.sprite != nullptr) return entry.sprite;
    }
    return fallback;
}

std::string Twins(const auto& entries, const char* what, const auto& isSame) {
    std::string text;
    // Compares each pair once, so three equal entries at 0, 1 and 2 give three lines: 0 and 1, 0
    // and 2, 1 and 2.
    for (size_t i = 0; i < entries.size(); i++) {
        for (size_t j = i + 1; j < entries.size(); j++) {
            if (isSame(entries[i], entries[j]))
                text += Format("The {0} at Element {1} and Element {2} are identical, this is not allowed!\n",
                               what, int(i), int(j));
        }
    }
    return text;
}

std::string Gaps(const auto& entries) {
    std::string text;
    for (size_t i = 0; i < entries.size(); i++) {
        // One line covers an entry that lacks its name, its picture or both.
        if (entries[i].name.empty() || entries[i].sprite == nullptr)
            text += Format("An item at Element {0} is null, this is bad.\n", int(i));
    }
    return text;
}

}

Sprite* SeasonPassSkinnableSpritesDictionary::GetTutorialCharacterSprite(std::string_view name) const {
    return SpriteOf(_tutorialCharacterDictionary, name, _defaultTutorialCharacterSprite);
}

bool SeasonPassSkinnableSpritesDictionary::HasTutorialCharacterSprite(std::string_view name) const {
    // No fallback is passed, so the default picture does not count as having one for this name.
    return SpriteOf(_tutorialCharacterDictionary, name) != nullptr;
}

Sprite* SeasonPassSkinnableSpritesDictionary::GetHeaderBackgroundSprite(std::string_view eventId) const {
    return SpriteOf(_seasonPassHeaderBackgroundDictionary, eventId, _defaultSeasonPassHeaderBackgroundSprite);
}

bool SeasonPassSkinnableSpritesDictionary::HasHeaderBackgroundSprite(std::string_view eventId) const {
    return SpriteOf(_seasonPassHeaderBackgroundDictionary, eventId) != nullptr;
}

std::string SeasonPassSkinnableSpritesDictionary::Validate() const {
    const auto sameName = [](const auto& a, const auto& b) { return a.name == b.name; };
    const auto sameSprite = [](const auto& a, const auto& b) { return a.sprite.Get() == b.sprite.Get(); };
    std::string text;
    if (_defaultTutorialCharacterSprite == nullptr)
        text += "The in the Default Tutorial Character Sprite is null, this is bad.\n";
    text += Twins(_tutorialCharacterDictionary, "Tutorial Character Names", sameName) +
            Twins(_tutorialCharacterDictionary, "Tutorial Character Sprites", sameSprite) +
            Gaps(_tutorialCharacterDictionary);
    if (_defaultSeasonPassHeaderBackgroundSprite == nullptr)
        text += "The Default Season Pass Header Background Sprite is null, this is bad.\n";
    // Pictures are not compared here as they are for the characters, so several events may share
    // one header.
    text += Twins(_seasonPassHeaderBackgroundDictionary, "Season Pass Event IDs", sameName) +
            Gaps(_seasonPassHeaderBackgroundDictionary);
    // Each finding ends with a line break, and the very last break is cut off.
    return text.empty() ? "Dictionaries are valid, no duplicate items found."
                        : text.substr(0, text.size() - 1);
}

DESCRIBE(SeasonPassIdleSkinSkinningData) {
    Field<&Self::IdleBusinessName>();
    Field<&Self::IdleDecorationName>();
    Field<&Self::IdleSkinName>();
    Field<&Self::FullIconDirection>();
    Field<&Self::CloseupIconDirection>();
    Field<&Self::SkinLocations>();
}
DESCRIBE(SeasonPassIdleTileSkinningData) {
    Field<&Self::TileLocation>();
    Field<&Self::AssetDirection>();
    Field<&Self::IdleSkinVIPStepIndex>();
}
DESCRIBE(SeasonPassEventStepData) {
    // These are described under the quoted names, which stay the same if the members are renamed.
    Field<&Self::VipStepRewards>("_vipStepRewards");
    Field<&Self::VIPChestType>("_vipChestType");
}
DESCRIBE(SeasonPassEventDataAsset) {
    Field<&Self::_rewardPresentationType>();
    Field<&Self::_chestType>();
    Field<&Self::_useGlobalEventMultipliers>();
    Field<&Self::_gameMode>();
    Field<&Self::_eventGoal>();
    Field<&Self::_eventSubType>();
    Field<&Self::_eventRewardBaseModifierEntries>();
    Field<&Self::_flyingItemActiveLimit>();
    Field<&Self::_startingDate>();
    Field<&Self::_startingTimeUTC>();
    Field<&Self::_repeatMonthlyIndefinitely>();
    Field<&Self::_autoExpireTime>();
    Field<&Self::_vipPassProductID>();
    Field<&Self::_extraMaxLives>();
    Field<&Self::_premiumPassUnlockDialogKey>();
    Field<&Self::_rewardClaimDialogKey>();
    Field<&Self::_seasonCollectionConversionDialogKey>();
    Field<&Self::_purchaseReminderDialogKey>();
    Field<&Self::_seasonPassTheme>();
    Field<&Self::_tutorialCharacterSpriteKey>();
    Field<&Self::_idleSkins>();
    Field<&Self::_idleSkinTiles>();
    Field<&Self::_loopingStepsLimit>();
    Field<&Self::_loopingSteps>();
    Field<&Self::_eventSteps>();
    // The last valid date and time are described with the rest, as ValidateChildItems falls back
    // on them.
    Field<&Self::_lastStartingDate>();
    Field<&Self::_lastStartingTime>();
}
DESCRIBE(SeasonPassSkinnableSpritesDictionary::TutorialCharacterData) {
    Field<&Self::name>("TutorialCharacterName");
    Field<&Self::sprite>("TutorialCharacterSprite");
}
DESCRIBE(SeasonPassSkinnableSpritesDictionary::SeasonPassHeaderBackgroundData) {
    Field<&Self::name>("SeasonPassEventID");
    Field<&Self::sprite>("SeasonPassHeaderBackgroundSprite");
}
DESCRIBE(SeasonPassSkinnableSpritesDictionary) {
    Field<&Self::_defaultTutorialCharacterSprite>();
    Field<&Self::_tutorialCharacterDictionary>();
    Field<&Self::_defaultSeasonPassHeaderBackgroundSprite>();
    Field<&Self::_seasonPassHeaderBackgroundDictionary>();
}

}
