/*
 * Fills a list with the rewards of one track, one item for each reward. The list fetches the
 * rewards when a season is shown and has SeasonPassPictures work out picture, caption and mark.
 * The item merely displays what it is handed and knows nothing of seasons or rewards.
 */
#include "app/Seasons/Pass/SeasonPassRewardItem.h"

#include "app/Seasons/Pass/SeasonPassPictures.h"
#include "app/Seasons/Widgets/SeasonView.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "engine/UI/TemplateList.h"
#include "engine/UI/Text.h"
#include "player/Inventory/ResourceService.h"

namespace Snorb {

// Sets all three parts on each call, so an item that is filled a second time keeps nothing of its
// former reward.
void SeasonPassRewardItem::Initialize(const Sprite* icon, std::string label, bool isEndless) {
    _rewardIcon->SetSprite(icon);
    _amountText->SetText(std::move(label));
    _endlessIcon->SetActive(isEndless);
}

// All rewards of one track of the current season.
class SeasonPassRewardList : public SeasonView {
    DESCRIBED(SeasonPassRewardList, SeasonView)
protected:
    void ShowSeason(const Season& season) override {
        // The season's index goes into the picture too, because a season token looks different
        // from season to season.
        _items.Fill(*_itemTemplate, *_itemParent,
                    _resourceService->GetSeasonPassRewards(season.Index(), _rewardType),
                    [&](SeasonPassRewardItem& item, const SeasonRewardDescription& reward) {
                        item.Initialize(_pictures->PictureOf(season.Index(), reward),
                                        SeasonPassPictures::CaptionOf(reward),
                                        SeasonPassPictures::IsMarkedEndless(reward));
                    });
    }

private:
    Ref<SceneObject> _itemParent;
    Ref<SeasonPassRewardItem> _itemTemplate;
    // The premium track, unless the described field says otherwise.
    SeasonPassRewardType _rewardType = SeasonPassRewardType::Vip;
    ResourceService* _resourceService = nullptr;
    SeasonPassPictures* _pictures = nullptr;
    TemplateList<SeasonPassRewardItem> _items;
};

DESCRIBE(SeasonPassRewardItem) {
    Field<&Self::_rewardIcon>("rewardIcon");
    Field<&Self::_amountText>("amountText");
    Field<&Self::_endlessIcon>("endlessIcon");
}
DESCRIBE(SeasonPassRewardList) {
    Inject(&Self::_resourceService, &Self::_pictures);
    Field<&Self::_itemParent>("itemParent");
    Field<&Self::_itemTemplate>("itemTemplate");
    Field<&Self::_rewardType>("rewardType");
}

}
