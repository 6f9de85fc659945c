/*
 * Keeps the names of paid gifts in one stored list, and tells listeners of a payment before its
 * name goes in.
 */
#include "common/Cloud/Receipt.h"

#include "common/Values/Kept.h"

namespace Common {

static const Kept<std::vector<std::string>> PaidGifts{"PAID_GIFTS", MergeRule::Joined}; // the latest last
static constexpr size_t MostKept = 100; // a keen player's of ten days

Receipt::Receipt(const std::string& gift) {
    OnPaid()(gift);
    Renew(gift);
}

void Receipt::Renew(const std::string& gift) {
    std::vector<std::string> gifts = PaidGifts.Get();
    // Erased first, so that a renewed name moves to the end and stands there once.
    std::erase(gifts, gift);
    gifts.push_back(gift);
    // With 101 names the first, renewed longest ago, goes.
    if (gifts.size() > MostKept) gifts.erase(gifts.begin(), gifts.end() - MostKept);
    PaidGifts.Set(gifts);
}

bool Receipt::IsKnown(const std::string& gift) {
    return std::ranges::count(PaidGifts.Get(), gift) > 0;
}

}
