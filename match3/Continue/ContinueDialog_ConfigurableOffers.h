#pragma once
#include "match3/Continue/ContinueDialog.h"

namespace Common {
class RewardIcons;
}
namespace Engine {
class GridLayout;
}

namespace Match3 {

// What the remote configuration offers this player at one step of an attempt. A track that is too short repeats
// its last entry.
struct ContinueTracks {
    bool showNonPayer = false;
    OutOfMoves_ConfigurableOffer top;
    std::vector<OutOfMoves_ConfigurableOffer> bottom;

    // None unless the offers are active and have one for the top that makes sense.
    static std::optional<ContinueTracks> Find(int attemptTrackA, int attemptTrackB);
};

// The continue dialog while the remote offers are active: one for coins on top, and a carousel of others below.
class ContinueDialog_ConfigurableOffers : public ContinueDialog {
    DESCRIBED(ContinueDialog_ConfigurableOffers, ContinueDialog)
public:
    void OnContinue() override { TrackAContinueOnClick(); }
    virtual void TrackAContinueOnClick();
    void OfferPurchased(const Offer& offer, bool trackB);
    void SetOffersPurchaseCallbacks() {
    } // once the pages are built; each of them hands its offer over by itself

    // The side of a cell for one reward, for two or three, and for four.
    using CellSizes = std::array<float, 3>;
    // The offer's extra rewards, in place of what the grid held. Without any, it and the plus are hidden.
    void PopulateAdditionalOffers(const Offer& offer, GridLayout& grid, SceneObject& plus,
                                  const CellSizes& sizes) const;

protected:
    void SetUpOffers() override;
    virtual void PopulateTrackA(const Offer& offer);

private:
    Ref<SceneObject> additional_offer_background, additional_offers_plus;
    Ref<GridLayout> additional_offers_grid;
    Ref<RewardIcons> rewardIconsDictionary;
    std::optional<Offer> trackAOffer;
};

}
