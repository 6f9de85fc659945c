/*
 * Turns a season reward's description into what a screen can draw: a sprite, a caption and a mark
 * for rewards that last. The views ask for these separately and put them together themselves.
 * Sprites come from the reward, a registry, the loaded assets or the icon templates, depending on
 * the kind of reward.
 */
#include "app/Seasons/Pass/SeasonPassPictures.h"

#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/ResourceService.h"
#include "player/Seasons/SeasonDescriptionService.h"

namespace Snorb {

// The checks run from the most specific source to the most general, and the first match wins. The
// result is null when the character is unknown or no icon template fits.
const Sprite* SeasonPassPictures::PictureOf(int seasonId, const SeasonRewardDescription& reward) const {
    if (reward.RewardSprite != nullptr) return reward.RewardSprite;
    const EventRewardParameter& what = reward.EventRewardParameter;
    // Called by the branches that need an id, so the others don't compute one.
    const auto id = [&] { return EventRewardParameterExtensions::CleanCustomId(what); };
    if (reward.IsBackgroundReward()) return _backgrounds.GetSprite(id());
    if (reward.IsStickerReward()) return _stickers.GetSprite(id());
    if (reward.IsChestReward()) return Assets::Load<Sprite>("Chests/" + id());
    if (reward.IsCharacterReward()) {
        const CharacterResource* character = _resources.GetCharacter(id());
        return character != nullptr ? character->Sprite.Get() : nullptr;
    }
    if (what.CustomReward == "SeasonToken")
        return _descriptions.GetSeasonArtDescription(seasonId, SeasonArtID::TokenIcon)->Sprite;
    if (what.EventReward == EventRewardType::InfiniteLives)
        return Assets::Load<Sprite>("Rewards/InfiniteLives");
    const BaseEventRewardIcon* icon = BaseEventRewardIcon::TemplateOf(what);
    return icon != nullptr ? icon->RewardSprite() : nullptr;
}

bool SeasonPassPictures::IsMarkedEndless(const SeasonRewardDescription& reward) {
    const EventRewardParameter& what = reward.EventRewardParameter;
    return what.RewardTypeIsInfinite() && what.EventReward != EventRewardType::InfiniteLives;
}

std::string SeasonPassPictures::CaptionOf(const SeasonRewardDescription& reward) {
    if (reward.IsChestReward() || reward.IsUnlockReward()) return {};
    if (!reward.EventRewardParameter.RewardTypeIsInfinite()) return reward.Label();
    const int minutes = reward.EventRewardParameter.RewardQuantity;
    // 120 minutes read as 2 hours, while 90 is no whole number of hours and stays 90 minutes.
    return minutes % 60 == 0 ? LocalisedText("Seasons/hours").Text(minutes / 60)
                             : LocalisedText("Seasons/minutes").Text(minutes);
}

void SeasonPassPictures::ShowCharacters(int seasonId, const std::vector<Ref<Image>>& images) const {
    const std::vector<std::string> pool = _resources.GetSeasonPrizePool(seasonId, false, true);
    // Images and characters are paired by index, so a null image uses up its character. With 5
    // images and 3 characters the last two images stay as they are.
    for (size_t i = 0; i < std::min(images.size(), pool.size()); i++) {
        if (images[i] == nullptr) {
            Log::Error("Header character image is null at index: " + ToText(i));
        } else if (const CharacterResource* character = _resources.GetCharacter(pool[i])) {
            images[i]->SetSprite(character->Sprite);
        }
    }
}

}
