/*
 * Replaces the fixed continue price with configured offers: track A stands on the main button and
 * costs coins, track B fills the carousel. ContinueTracks::Find chooses both by the player's
 * level, the state of adverts and his earlier attempts, and cuts promised lives to what he has
 * room for. SetUpOffers shows them and remembers track A, whose button then takes the coins and
 * reports the purchase to the request's callback. Without a track A offer that button acts as in
 * the base dialog.
 */
#include "match3/Continue/ContinueDialog_ConfigurableOffers.h"

#include "common/Adverts/AdsProviderBase.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Rewards/LivesReward.h"
#include "common/Rewards/QuantityReward.h"
#include "common/Rewards/RewardsManager.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Layout/GridLayout.h"
#include "engine/UI/Layout/LayoutElement.h"
#include "match3/Continue/OfferItems.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Items/ItemRewards.h"

namespace Match3 {

using Offer = OutOfMoves_ConfigurableOffer;

static const auto& StepOf(const auto& track, int step) {
    // The last step repeats: in a track of three, steps 0, 1, 2 and 5 give entries 0, 1, 2 and 2.
    // The track must not be empty, or size() - 1 would wrap round; Find checks that first.
    return track[std::min(size_t(step), track.size() - 1)];
}

// One that brings nothing, or would take something from the player, is a mistake of the configuration.
static bool MakesSense(const Offer& offer) {
    return offer.MovesOffered > 0 &&
           std::ranges::none_of(offer.AdditionalRewards, [](const std::shared_ptr<Reward>& reward) {
               const auto amount = reward != nullptr ? reward->GetEventRewardParameter() : std::nullopt;
               // A missing reward or one without a quantity passes, but a single quantity below 1
               // rejects the whole offer.
               return amount && amount->RewardQuantity < 1;
           });
}

// What an offer brings beside its moves. The rest of the rewards belong to the store's packs.
static bool Comes(Reward* reward) {
    const auto* powerup = As<PowerupReward>(reward);
    return As<CoinsReward>(reward) != nullptr || As<LivesReward>(reward) != nullptr ||
           (powerup != nullptr && powerup->PowerupType != PowerupType::NONE);
}

// Lives come up to the maximum, so no more are promised. The store's packs bring all of theirs.
static void PromiseWhatComes(Offer& offer) {
    if (offer.PurchaseType == Offer::CurrencyType::IAP) return;
    ProgressionHandler& player = *ProgressionHandler::Instance();
    // Shared by all lives rewards of the offer. With 3 of 5 lives the room is 2, so rewards of 1
    // and 3 lives become 1 and 1. It is 0 if the player already has more than the maximum.
    int room = std::max(0, player.GetMaxLives() - player.GetNumLives());
    std::erase_if(offer.AdditionalRewards, [](const auto& reward) { return !Comes(reward.get()); });
    for (std::shared_ptr<Reward>& reward : offer.AdditionalRewards) {
        const auto* lives = As<LivesReward>(reward.get());
        if (lives == nullptr) continue;
        // A new reward, since copies of an offer share their rewards with the configuration.
        // Changing it in place would lower the configured amount for later attempts.
        const auto coming = std::make_shared<LivesReward>();
        coming->Quantity = std::min(lives->Quantity, room);
        room -= coming->Quantity;
        // The emptied entry stays in the list as null, and PopulateAdditionalOffers skips it.
        reward = coming->Quantity > 0 ? coming : nullptr;
    }
}

std::optional<ContinueTracks> ContinueTracks::Find(int attemptTrackA, int attemptTrackB) {
    const ContinueOffersRemoteConfig* remote = ContinueOffersRemoteConfig::Instance();
    const ContinueOffersConfig* config = remote != nullptr ? remote->Config() : nullptr;
    if (config == nullptr || !config->Active) return std::nullopt;
    const int level = ProgressionHandler::Instance()->GetLevelsCompleted(GameModeMatch3::GAME_MODE) + 1;
    // Who has bought anything sees no more interstitials.
    const bool isNonPayer = level >= config->NonPayerLevelMin && AdsProviderBase::InterstitialsAreEnabled();
    const auto& top = isNonPayer ? config->TopTrack_NonSpender : config->TopTrack_Spender;
    const auto& bottom = isNonPayer ? config->BottomTrack_NonSpender : config->BottomTrack_Spender;
    if (top.empty()) return std::nullopt;
    ContinueTracks tracks{.showNonPayer = isNonPayer, .top = StepOf(top, attemptTrackA)};
    // A senseless top offer calls off both tracks, while a senseless bottom offer is only dropped
    // from its list.
    if (!MakesSense(tracks.top)) return std::nullopt;
    // A step of the top track is one offer, but a step of the bottom track is a list of them. An
    // empty bottom track leaves just the main button's offer.
    if (!bottom.empty()) tracks.bottom = StepOf(bottom, attemptTrackB);
    std::erase_if(tracks.bottom, [](const Offer& offer) { return !MakesSense(offer); });
    PromiseWhatComes(tracks.top);
    std::ranges::for_each(tracks.bottom, PromiseWhatComes);
    return tracks;
}

void ContinueDialog_ConfigurableOffers::SetUpOffers() {
    // Back from the shop, what he has seen stands.
    const auto tracks =
        trackAOffer ? std::nullopt : ContinueTracks::Find(_request.attemptTrackA, _request.attemptTrackB);
    if (!tracks) return;
    _promo.Show(true);
    auto& carousel = *As<CarouselScrollRect_ContinueOffers>(_promo.carousel.Get());
    carousel.Initialize(tracks->bottom, *this, tracks->showNonPayer);
    // Whether the promo stays is known only after the carousel has taken its offers.
    _promo.Show(carousel.HasOffers());
    PopulateTrackA(tracks->top);
}

void ContinueDialog_ConfigurableOffers::PopulateTrackA(const Offer& offer) {
    trackAOffer = offer;
    SetMovesToAddText(offer.MovesOffered);
    SetContinueCost(PriceOf(offer));
    PopulateAdditionalOffers(offer, *additional_offers_grid, *additional_offers_plus, {210, 130, 130});
}

void ContinueDialog_ConfigurableOffers::PopulateAdditionalOffers(const Offer& offer, GridLayout& grid,
                                                                 SceneObject& plus,
                                                                 const CellSizes& sizes) const {
    SceneObject& parent = grid.Owner();
    parent.DestroyChildren();
    for (const std::shared_ptr<Reward>& reward : offer.AdditionalRewards) {
        const RewardIcon* blueprint =
            reward != nullptr ? rewardIconsDictionary->GetRewardIcon(*reward) : nullptr;
        if (blueprint == nullptr) continue;
        RewardIcon* icon = Instantiate(*blueprint);
        // Each icon goes into a background of its own. The sizing below takes the icon as the
        // first child of its cell, so the background must bring no child itself.
        icon->SetParent(*Instantiate(*additional_offer_background, &parent));
        icon->Init(reward);
        icon->ShowCount();
        icon->ShowIcon(false, RewardIcon::SparkleType::NONE);
    }
    const int count = parent.ChildCount();
    parent.SetActive(count > 0);
    plus.SetActive(count > 0);
    // With more than four the grid keeps the cell size and columns it had.
    if (count == 0 || count > 4) return;
    // The first size is for one reward, the second for two or three, the third for four.
    const float side = sizes[count == 1 ? 0 : count == 4 ? 2 : 1];
    grid.SetCellSize({side, side});
    grid.SetConstraint(GridConstraint::Columns, std::min(count, 2));
    for (SceneObject* cell : parent.Children()) {
        // Icons are drawn for one size.
        SceneObject& icon = *cell->Child(0);
        const float own = additional_offer_background->GetRect()->Size().x;
        // For an icon stretched over its cell this restores the drawn size, and the scale then
        // fits it in. With own 200 and side 130, 130 + 70 gives 200, and a scale of 0.65 brings it
        // back to 130.
        icon.GetRect()->SetSizeDelta({own - side, own - side});
        icon.SetLocalScale(side / own);
    }
    if (count != 3) return;
    // The third leaves its cell to an empty one, and stands in the middle of the lower row.
    SceneObject& third = *parent.Child(2);
    // The grid no longer places or sizes it, so both are set by hand.
    third.AddComponent<LayoutElement>()->SetIgnored(true);
    third.GetRect()->SetSizeDelta({side, side});
    // Half a cell and half the gap below the middle: side 130 and spacing 10 give -70.
    third.GetRect()->SetAnchoredPosition({0, -(side + grid.Spacing().y) / 2});
    // Added after the sizing loop, which would look for an icon in it. As the grid's third cell it
    // keeps the lower row in place.
    SceneObject* filler = SceneObject::Create("Filler");
    filler->SetParent(&parent, Placement::Reset);
    filler->MakeRect();
}

void ContinueDialog_ConfigurableOffers::TrackAContinueOnClick() {
    if (!trackAOffer) return ContinueDialog::OnContinue();
    ProgressionHandler& player = *ProgressionHandler::Instance();
    // Exactly the price is enough. With less, the shop opens and nothing is spent.
    if (player.GetNumCoins() < PriceOf(*trackAOffer)) return OpenShop();
    player.SpendCoins("outOfMovesOffer", PriceOf(*trackAOffer), trackAOffer->OfferId);
    OfferPurchased(*trackAOffer, false);
}

void ContinueDialog_ConfigurableOffers::OfferPurchased(const Offer& offer, bool trackB) {
    // Both the action and the offer are copied, because the callback may destroy this dialog, and
    // the offer may be its own trackAOffer.
    if (const auto action = _request.onPurchaseOffer) action(Offer(offer), trackB);
}

DESCRIBE(ContinueDialog_ConfigurableOffers) {
    Field<&Self::additional_offer_background>();
    Field<&Self::additional_offers_plus>();
    Field<&Self::additional_offers_grid>();
    Field<&Self::rewardIconsDictionary>();
}

}
