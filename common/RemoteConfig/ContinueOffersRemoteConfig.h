#pragma once
#include "common/RemoteConfig/RemoteConfigRecord.h"
#include "common/Rewards/Reward.h"

namespace Common {

// One way to go on in a level that ran out of moves.
struct OutOfMoves_ConfigurableOffer {
    RECORD(OutOfMoves_ConfigurableOffer)
    enum class CurrencyType { IAP = 0, COINS = 1, CASH = 2, TOKENS = 3, ADS = 4, BOOSTS = 5 };

    CurrencyType PurchaseType = CurrencyType::IAP;
    float PurchaseCost = 0;
    int MovesOffered = 2;
    std::vector<std::shared_ptr<Reward>> AdditionalRewards;
    std::string DiscountText_Corner, DiscountText_Button; // no ribbon where empty
    int CarouselPriority = 0;
    std::string OfferId;
};

struct ContinueOffersConfig : ABTestCommonInfo {
    RECORD(ContinueOffersConfig, ABTestCommonInfo)
    using Offers = std::vector<OutOfMoves_ConfigurableOffer>;

    int NonPayerLevelMin = 0;
    bool Active = false;
    // One entry for each time that the player goes on in the same level.
    Offers TopTrack_NonSpender, TopTrack_Spender;
    std::vector<Offers> BottomTrack_NonSpender, BottomTrack_Spender;
};

// What the player is offered instead of a lost level.
class ContinueOffersRemoteConfig
    : public RemoteConfigRecord<ContinueOffersRemoteConfig, ContinueOffersConfig> {
    DESCRIBED(ContinueOffersRemoteConfig,
              RemoteConfigRecord<ContinueOffersRemoteConfig, ContinueOffersConfig>)
public:
    static constexpr const char* KEY = "ContinueOffersConfig";
    ContinueOffersRemoteConfig() : RemoteConfigRecord({.oncePerAssignment = true}) {}
};

}
