/*
 * Puts the picture of a boost or powerup on its reward icon and sends won items flying. The icons
 * look up the reward's kind in their own list of sprites. The flights share one helper, which
 * hands the work to RewardUIManager together with a callback that clears up at the end. The casts
 * hold only if a view is given the reward class that its GetRewardType names.
 */
#include "match3/Items/ItemRewardViews.h"

#include "common/Flourishes/UIFlourish.h"
#include "common/Rewards/Views/RewardUIManager.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Match3 {

// ---- icons

static void ShowIconOf(Image& image, const auto* icon) {
    // A kind that is not in the list passes null, so an icon set up again does not keep the former
    // picture.
    image.SetSprite(icon != nullptr ? icon->Sprite.Get() : nullptr);
}

void BoostRewardIcon::InitInternal(const Common::Reward& reward) {
    QuantityRewardIcon::InitInternal(reward);
    ShowIconOf(*_image,
               FindBy(_boostIcons, &BoostIcon::BoostType, static_cast<const BoostReward&>(reward).BoostType));
}

void InfiniteBoostRewardIcon::InitInternal(const Common::Reward& reward) {
    const BoostType type = static_cast<const InfiniteBoostReward&>(reward).BoostType;
    ShowIconOf(*_image, FindBy(_boostIcons, &BoostIcon::BoostType, type));
}

void PowerupRewardIcon::InitInternal(const Common::Reward& reward) {
    const auto& powerup = static_cast<const PowerupReward&>(reward);
    ShowIconOf(*_image, FindBy(_powerupIcons, &PowerupIcon::PowerupType, powerup.PowerupType));
    // ShowCount switches the text on, so the line that hides it for a single item must come after.
    // It also reads Reward() and not the parameter, which must therefore be set by now.
    ShowCount();
    if (_countText != nullptr) _countText->Owner().SetActive(powerup.Quantity >= 2);
}

void PowerupRewardIcon::ShowCount() {
    if (_countText == nullptr) return;
    _countText->SetText("x" + std::to_string(static_cast<const PowerupReward&>(*Reward()).Quantity));
    _countText->Owner().SetActive(true);
}

// ---- flights

static void Fly(RewardAnimation& animation, const std::string& key, RewardUIManager::RewardType type,
                int amount, int numKey, SceneObject* parent) {
    // May run long after Fly has returned, so it holds a Ref and looks whether the animation is
    // still there. The flourish does not depend on that.
    const auto finish = [animation = Ref(&animation)] {
        if (animation != nullptr) animation->Owner().Destroy();
        if (const MenuFlourishes* flourishes = MenuFlourishes::Instance()) flourishes->ShowFlourish(0);
    };
    RewardUIManager* flights = RewardUIManager::Instance();
    // With nothing to fly the end comes at once; otherwise the animation's object would stay.
    if (flights == nullptr || !flights->HasReward(key, type)) return finish();
    flights->SpawnReward(key, type, amount, {.numKey = numKey, .rewardParent = parent, .onComplete = finish});
}

void InfiniteBoostRewardAnimation::Run(std::shared_ptr<Reward> reward, const std::string& key,
                                       SceneObject* parent) {
    const auto& boost = static_cast<const InfiniteBoostReward&>(*reward);
    Fly(*this, key, RewardUIManager::RewardType::BOOST, boost.TimeSpan.GetWholeMinutes(),
        int(boost.BoostType), parent);
}

void PowerupRewardAnimation::Run(std::shared_ptr<Reward> reward, const std::string& key,
                                 SceneObject* parent) {
    const PowerupType type = static_cast<const PowerupReward&>(*reward).PowerupType;
    // The amount is 1 whatever the quantity: three hammers pass amount 1 and key 1.
    Fly(*this, key, RewardUIManager::RewardType::POWERUP, 1, int(type), parent);
}

DESCRIBE(BoostIcon) {
    Field<&Self::BoostType>();
    Field<&Self::Sprite>();
}

DESCRIBE(PowerupIcon) {
    Field<&Self::PowerupType>();
    Field<&Self::Sprite>();
}

DESCRIBE(BoostRewardIcon) {
    Field<&Self::_boostIcons>();
    Field<&Self::_image>();
}

DESCRIBE(InfiniteBoostRewardIcon) {
    Field<&Self::_boostIcons>();
    Field<&Self::_image>();
}

DESCRIBE(PowerupRewardIcon) {
    Field<&Self::_powerupIcons>();
    Field<&Self::_image>();
    Field<&Self::_countText>();
}

DESCRIBE(BoostRewardAnimation) {}
DESCRIBE(InfiniteBoostRewardAnimation) {}
DESCRIBE(PowerupRewardAnimation) {}

}
