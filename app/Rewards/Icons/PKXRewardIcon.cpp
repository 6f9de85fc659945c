/*
 * Fills reward icons with amount and picture and sends them to their destination. The base SetIcon
 * keeps the reward and writes the amount; the derived icons call it first and then choose a
 * picture through SetIconSprite. SetIcon has to come before BeginFlyToEndPoint, which reads the
 * kept reward to decide where a custom one goes.
 */
#include "app/Rewards/Icons/PKXRewardIcon.h"

#include "app/Navigation/MenuDialogs.h"
#include "app/Rewards/Flights/PKXRewardSpawnManager.h"
#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/ResourceService.h"

namespace Snorb {

namespace {

void PlayLanding(const std::string& sound) {
    // An icon without a sound of its own uses the common one of the base class.
    sound.empty() ? BaseEventRewardIcon::PlaySfx() : SoundManager::TryPlay(sound);
}

}

void PKXRewardIcon::SetIcon(const EventRewardParameter& reward, bool showText) {
    _rewardParameters = reward;
    ShowAmount(reward.RewardQuantity, showText);
}

void PKXRewardIcon::SetIcon(const Snorb::PKXReward& reward, bool showText) {
    // A custom reward is turned into its event form and goes through the virtual SetIcon, so that
    // a derived icon can pick its picture. Other kinds only get their amount and keep the picture
    // they have.
    _reward = reward;
    // What it is decides the picture of some.
    if (reward.RewardType == RewardType::Custom)
        return SetIcon(EventRewardParameter::OfCustom(reward.CustomReward, reward.Amount), showText);
    ShowAmount(reward.Amount, showText);
}

void PKXRewardIcon::ShowAmount(int amount, bool showText) {
    // The text is optional; an icon without one skips the amount altogether.
    if (_amountText == nullptr) return;
    _amountText->Owner().SetActive(showText);
    // For an infinite reward the amount is a number of minutes: 90 becomes "1h 30m ". Otherwise it
    // is a count behind the prefix.
    if (showText)
        _amountText->SetText(_isInfinite ? GetFormattedTime(amount)
                                         : _amountPrefixText + ToText(amount, "N0"));
}

std::string PKXRewardIcon::GetFormattedTime(int minutes) {
    // Parts that are zero are left out: 120 gives "2h ", 45 gives "45m ", and 0 an empty string.
    // Hours aren't gathered into days, so 1500 gives "25h ".
    return (minutes >= 60 ? Format("{0}h ", minutes / 60) : "") +
           (minutes % 60 > 0 ? Format("{0}m ", minutes % 60) : "");
}

void PKXRewardIcon::SetIconSprite(const Sprite* sprite) {
    _rewardImage->SetSprite(sprite);
    // Without a sprite the image is switched off, so that no empty box is drawn; the next real
    // sprite switches it on again.
    _rewardImage->SetEnabled(sprite != nullptr);
}

void PKXRewardIcon::SetAsNew() {
    if (_newIndicator != nullptr) _newIndicator->SetActive(true);
}

void PKXRewardIcon::BeginFlyToEndPoint(SceneObject* dest, Action completeAction,
                                       std::optional<float> newSpeed) {
    const MenuDialogs* menu = MenuDialogs::Instance();
    // Only with no screen open, or no menu dialogs at all, does a custom reward prefer its own
    // counter. If it has none, or a screen is open, the caller's destination stands.
    if (_rewardParameters.EventReward == EventRewardType::Custom &&
        (menu == nullptr || !menu->IsAnyScreenOpen())) {
        if (SceneObject* own = FlyToDestinationHelper::GetFlyToDestForCustomReward(_rewardParameters))
            dest = own;
    }
    // The sound's name is copied into the callback, which therefore doesn't need the icon when it
    // runs.
    Fly(dest, std::move(completeAction), newSpeed, [sound = _rewardCollectSfxId] { PlayLanding(sound); });
}

void PKXRewardIcon::PlayEndSfx() const {
    PlayLanding(_rewardCollectSfxId);
}

// ---- icons whose picture depends on the reward

void DynamicPKXRewardIcon::SetIcon(const EventRewardParameter& reward, bool showText) {
    PKXRewardIcon::SetIcon(reward, showText);
    // Without a template for this reward the icon keeps the picture it has.
    if (const BaseEventRewardIcon* original = TemplateOf(reward)) SetIconSprite(original->RewardSprite());
}

void BackgroundRewardIcon::SetIcon(const EventRewardParameter& reward, bool showText) {
    PKXRewardIcon::SetIcon(reward, showText);
    // The registry is asked by the cleaned id, not by the raw custom name. If it gives no sprite,
    // the image is hidden.
    SetIconSprite(
        _backgroundRegistryService->GetSprite(EventRewardParameterExtensions::CleanCustomId(reward)));
}

void StickerRewardIcon::SetIcon(const EventRewardParameter& reward, bool showText) {
    PKXRewardIcon::SetIcon(reward, showText);
    SetIconSprite(_stickerRegistryService->GetSprite(EventRewardParameterExtensions::CleanCustomId(reward)));
}

void SnorbelsRewardItemUI::SetIcon(const EventRewardParameter& reward, bool showText) {
    PKXRewardIcon::SetIcon(reward, showText);
    const std::string name = EventRewardParameterExtensions::CleanCustomId(reward);
    const CharacterResource* character =
        _resourceService != nullptr ? _resourceService->GetCharacter(name) : nullptr;
    // Set even when no character was found, so that the picture of an earlier reward doesn't stay.
    SetIconSprite(character != nullptr ? character->Sprite.Get() : nullptr);
    if (character != nullptr) return;
    // The two messages tell an unknown name from a missing service.
    Log::Error(_resourceService != nullptr
                   ? "[SnorbelsRewardIcon] Character with ID '" + name + "' not found."
                   : "[SnorbelsRewardIcon] Character icon with ID '" + name +
                         "' not set because ResourceService is null!");
}

// Sets up the card without a reward: neither the amount nor the kept reward changes.
void SnorbelsRewardItemUI::SetupSnorbel(const Sprite* sprite, bool newCharacter,
                                        CharacterSource characterSource,
                                        const CharacterSourceDescription* sourceDescription) {
    SetIconSprite(sprite);
    // The label and the card's images aren't checked like the amount text, so the template must
    // supply them.
    _newLabel->SetActive(newCharacter);
    // Without one particular source the card keeps the colours it has.
    if (characterSource == CharacterSource::All || sourceDescription == nullptr) return;
    const CharacterSourceDescription& look = *sourceDescription;
    _topBackground->SetGradient(GradientKind::Vertical, look.gradientTintTop, look.gradientTintBottom);
    _bottomBackground->SetColor(look.darkTint);
    _topPattern->SetColor(look.gradientTintPattern);
    _separatorImage->SetColor(look.characterSeparatorColor);
    // The pattern is replaced only if the source asks for it and brings a sprite; otherwise the
    // present one is just tinted.
    if (look.overridePattern && look.patternSprite != nullptr)
        _topPattern->SetSprite(look.patternSprite.Get());
}

DESCRIBE(PKXRewardIcon) {
    Field<&Self::_amountText>();
    Field<&Self::_amountPrefixText>();
    Field<&Self::_newIndicator>();
    Field<&Self::_isInfinite>();
    Field<&Self::_rewardCollectSfxId>();
}
// Nothing of its own to describe: its picture is looked up at each SetIcon.
DESCRIBE(DynamicPKXRewardIcon) {}
DESCRIBE(BackgroundRewardIcon) {
    Inject(&Self::_backgroundRegistryService);
}
DESCRIBE(StickerRewardIcon) {
    Inject(&Self::_stickerRegistryService);
}
DESCRIBE(SnorbelsRewardItemUI) {
    Field<&Self::_newLabel>("newLabel");
    Field<&Self::_topBackground>("topBackground");
    Field<&Self::_bottomBackground>("bottomBackground");
    Field<&Self::_topPattern>("topPattern");
    Field<&Self::_separatorImage>("separatorImage");
    Inject(&Self::_resourceService);
}

}
