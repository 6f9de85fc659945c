#pragma once
#include "common/RemoteConfig/RemoteConfigRecord.h"

namespace Common {

// Products that are shown in one place, the first that can be had.
struct OfferGroup {
    RECORD(OfferGroup)
    std::vector<std::string> product_ids;
};

struct PromoCarouselConfig : ABTestCommonInfo {
    RECORD(PromoCarouselConfig, ABTestCommonInfo)
    bool use_remote = false;
    int lives_threshold = 0;
    int nonpayer_level_min = 300;
    std::vector<OfferGroup> offer_groups;
    std::vector<std::string> offer_priority_order;
};

struct PromoShopConfig : ABTestCommonInfo {
    RECORD(PromoShopConfig, ABTestCommonInfo)
    bool use_remote = false;
    std::string coin_pack_id, bundle_id_0, bundle_id_1;
};

// A screen's own configuration holds unless the remote record is there and asks to be used.
template <class Config>
const Config& RemoteOr(const auto* record, const Config& own) {
    const Config* remote = record != nullptr ? record->Config() : nullptr;
    return remote != nullptr && remote->use_remote ? *remote : own;
}

// The offers beside the question whether to go on with a lost level.
class ContinuePromoCarouselRemoteConfig
    : public RemoteConfigRecord<ContinuePromoCarouselRemoteConfig, PromoCarouselConfig> {
    DESCRIBED(ContinuePromoCarouselRemoteConfig,
              RemoteConfigRecord<ContinuePromoCarouselRemoteConfig, PromoCarouselConfig>)
public:
    static constexpr const char* KEY = "ContinuePromoCarouselConfig";
    ContinuePromoCarouselRemoteConfig() : RemoteConfigRecord(Rules()) {}
    static const PromoCarouselConfig& InUse(const PromoCarouselConfig& own) {
        return RemoteOr(Instance(), own);
    }

    void SendPromoShown() const { SendAB_AnalyticExecution(Config()); }
};

// The offers for those who have no lives left.
class OutOfLivesPromoCarouselRemoteConfig
    : public RemoteConfigRecord<OutOfLivesPromoCarouselRemoteConfig, PromoCarouselConfig> {
    DESCRIBED(OutOfLivesPromoCarouselRemoteConfig,
              RemoteConfigRecord<OutOfLivesPromoCarouselRemoteConfig, PromoCarouselConfig>)
public:
    static constexpr const char* KEY = "OutOfLivesPromoCarouselConfig";
    OutOfLivesPromoCarouselRemoteConfig() : RemoteConfigRecord({.reportsTest = false}) {}
    static const PromoCarouselConfig& InUse(const PromoCarouselConfig& own) {
        return RemoteOr(Instance(), own);
    }
};

// The offers of the promo shop.
class PromoShopRemoteConfig : public RemoteConfigRecord<PromoShopRemoteConfig, PromoShopConfig> {
    DESCRIBED(PromoShopRemoteConfig, RemoteConfigRecord<PromoShopRemoteConfig, PromoShopConfig>)
public:
    static constexpr const char* KEY = "PromoShopConfig";
    PromoShopRemoteConfig() : RemoteConfigRecord({.reportsTest = false}) {}
};

}
