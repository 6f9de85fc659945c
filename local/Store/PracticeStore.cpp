/*
 * Plays a store without real payments: it lists products, answers purchases after a delay and can
 * fail or defer them as its settings say. Initialize connects and fills the product list, and
 * InitiatePurchase starts a routine that may ask the player and then writes down an open
 * transaction. Delivery is separate: OnFrame hands settled transactions to the listener, and a
 * completed or confirmed one is removed from the file. Open transactions thus outlast a restart,
 * while requests not yet answered are held only in memory.
 */
#include "local/Store/PracticeStore.h"

#include "common/Purchases/IAPManager.h"
#include "common/Time/Waits.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Store/Profile.h"
#include "engine/Store/UserFiles.h"
#include "engine/Text/Digest.h"
#include "engine/Text/Numbers.h"
#include "engine/Time/Clock.h"
#include "local/Store/PurchaseSheet.h"

namespace Local {

using Outcome = PracticeStoreSettings::Outcome;

static constexpr const char* TransactionsFile = "practiceStore.json";

const StoreListing* StoreListings::Find(std::string_view productId) const {
    const auto found = std::ranges::find(listings, productId, &StoreListing::id);
    return found != listings.end() ? &*found : nullptr;
}

// Without a file the list stays empty. One that cannot be parsed is set aside, so that the next
// save does not write over it.
void PracticeStore::OnCreated() {
    if (Profile::Folder().empty()) return; // only a part of the game runs
    const std::optional<std::string> text = UserFiles::ReadText(TransactionsFile);
    try {
        if (text) FromJson(_transactions, *text);
    } catch (const JsonError&) {
        UserFiles::SetAside(TransactionsFile);
    }
}

bool PracticeStore::SaveTransactions() const {
    return UserFiles::WriteText(TransactionsFile, ToJson(_transactions));
}

void PracticeStore::Initialize(std::vector<ProductDefinition> products, Ref<IStoreListener> listener) {
    _listener = listener;
    StartRoutine(Connect(std::move(products)));
}

Routine PracticeStore::Connect(std::vector<ProductDefinition> products) {
    co_await RealSeconds(practiceStoreSettings->answerSeconds / 4);
    // The listener may have gone during the wait, so it is tested again before it is called.
    if (_listener == nullptr) co_return;
    if (practiceStoreSettings->outcome == Outcome::RefuseToStart) {
        _listener->OnInitializeFailed(InitializationFailureReason::PurchasingUnavailable,
                                      "The settings say so.");
        co_return;
    }
    _products.clear();
    for (ProductDefinition& definition : products) _products.push_back(Listed(std::move(definition)));
    // Forgets what has been handed over, so that transactions still open are delivered again to
    // the newly connected listener.
    _delivered.clear();
    _listener->OnInitialized();
}

Product PracticeStore::Listed(ProductDefinition definition) const {
    const StoreListing* listing = _listings->Find(definition.id);
    // An unlisted product keeps its place with nothing but its definition, so WithID still finds
    // it.
    if (listing == nullptr) return {std::move(definition)};
    return {.definition = std::move(definition),
            .metadata = {listing->title.Text(), listing->description.Text(),
                         ToText(listing->price, "C", &InvariantNumberSymbols()), "USD", listing->price},
            .availableToPurchase = true};
}

const Product* PracticeStore::WithID(std::string_view productId) const {
    const auto found = std::ranges::find_if(
        _products, [&](const Product& product) { return product.definition.id == productId; });
    return found != _products.end() ? &*found : nullptr;
}

// A product that is not known goes through Sell as well, so its refusal reaches the listener after
// the same delay as other answers. The note is kept under the product's id until then, and a
// second request in the meantime replaces it.
void PracticeStore::InitiatePurchase(const std::string& productId, std::string note) {
    const Product* listed = WithID(productId);
    Product product = listed != nullptr ? *listed : Product{{productId}};
    product.note = _requests[productId] = std::move(note);
    StartRoutine(Sell(std::move(product)));
}

// Looks at written transactions first, then at requests still waiting for their answer. A refused
// transaction no longer counts once it is settled, even while it is in the list, so the product
// can be bought again.
std::optional<std::string> PracticeStore::NoteOfOpenPurchase(std::string_view productId) const {
    for (const OpenTransaction& open : _transactions) {
        if (open.productId == productId && !(open.isRefused && IsSettled(open))) return open.note;
    }
    const auto request = _requests.find(productId);
    return request != _requests.end() ? std::optional(request->second) : std::nullopt;
}

bool PracticeStore::IsAskingPlayer() const {
    return _sheet != nullptr;
}

// The product comes by value and the settings are copied, so both last across the waits and a
// setting changed midway does not affect this purchase. productId refers to that own copy.
Routine PracticeStore::Sell(Product product) {
    const PracticeStoreSettings settings = *practiceStoreSettings;
    const std::string& productId = product.definition.id;
    const auto fail = [&](PurchaseFailureReason reason, std::string_view message) {
        if (_listener != nullptr) _listener->OnPurchaseFailed(product, reason, message);
    };

    co_await RealSeconds(settings.answerSeconds);
    // Has to come before the check for an open purchase below, which would otherwise find this
    // very request and refuse it.
    _requests.erase(productId);
    if (settings.outcome == Outcome::NeverAnswer) co_return;
    if (settings.outcome == Outcome::RefuseToStart)
        co_return fail(PurchaseFailureReason::PurchasingUnavailable, "The settings say so.");
    if (!product.availableToPurchase)
        co_return fail(PurchaseFailureReason::ProductUnavailable, "It is not listed.");
    // Only one sheet is shown at a time. The check for an open purchase follows this wait, because
    // the purchase that held the sheet may have been of the same product.
    if (settings.asksPlayer) co_await Until([this] { return _sheet == nullptr; });
    if (NoteOfOpenPurchase(productId))
        co_return fail(PurchaseFailureReason::ExistingPurchasePending,
                       "The last purchase of it is still open.");

    if (settings.asksPlayer) {
        std::string& description = product.metadata.localizedDescription;
        if (description.empty()) description = Common::IAPManager::OrderedGoods(product.definition);
        _sheet = Instantiate(*_sheetTemplate, &Owner());
        // Lives in the routine's frame, so the sheet can write to it while the routine is
        // suspended.
        bool isAgreed = false;
        co_await _sheet->Ask(product.metadata, _listings->Find(productId)->picture, isAgreed);
        _sheet->Owner().Destroy();
        if (!isAgreed) co_return fail(PurchaseFailureReason::UserCancelled, "The player has cancelled it.");
    }
    if (settings.outcome == Outcome::Fail)
        co_return fail(PurchaseFailureReason::PaymentDeclined, "The settings say so.");

    // A purchase that will be refused later is first announced as deferred, just like one that
    // will be approved. Only isRefused tells them apart when the time is up.
    const bool isRefused = settings.outcome == Outcome::DeferThenFail;
    const bool isDeferred = isRefused || settings.outcome == Outcome::Defer;
    const float seconds = isDeferred ? settings.deferredSeconds : settings.answerSeconds;
    _transactions.push_back(
        {NewGuid(), productId, product.note, Clock::UtcNow().AddSeconds(seconds), seconds, isRefused});
    // The transaction must be on disk before it can be delivered, or a restart could lose it.
    // Nothing is awaited between adding it and taking it back, so the last element is still this
    // one.
    if (!SaveTransactions()) {
        _transactions.pop_back();
        co_return fail(PurchaseFailureReason::Unknown, "It could not be written down.");
    }
    // An ordinary purchase reports nothing here: OnFrame delivers it once its seconds have passed.
    // With 2 answerSeconds that is about 4 seconds after the request, not counting the time at the
    // sheet.
    if (isDeferred && _listener != nullptr) _listener->OnDeferredPurchase(product);
}

// Needs the length of the wait as well as its end, which is why a transaction stores its seconds
// too.
bool PracticeStore::IsSettled(const OpenTransaction& transaction) {
    return !Common::Waits::GoesOnUntil(transaction.approvedAt, TimeSpan::FromSeconds(transaction.seconds));
}

// A transaction waits until it is settled and the app has named its product.
void PracticeStore::OnFrame() {
    if (_transactions.empty() || _listener == nullptr) return;
    // Goes through a copy, because confirming a purchase erases from _transactions, and the
    // listener may do that within its call.
    for (const OpenTransaction& transaction : std::vector(_transactions)) {
        const Product* product = WithID(transaction.productId);
        // The insertion must be the last test. Were it earlier, a transaction not yet settled
        // would be marked on its first frame and then never delivered.
        if (product == nullptr || !IsSettled(transaction) || !_delivered.insert(transaction.id).second)
            continue;
        Product purchase = *product;
        purchase.transactionID = transaction.id;
        purchase.note = transaction.note;
        if (transaction.isRefused)
            _listener->OnPurchaseFailed(purchase, PurchaseFailureReason::PaymentDeclined,
                                        "It was not approved.");
        else if (_listener->ProcessPurchase(purchase) == PurchaseProcessingResult::Complete)
            ConfirmPendingPurchase(transaction.id);
    }
}

// An id that is not in the list changes nothing and causes no write, so confirming twice does no
// harm.
void PracticeStore::ConfirmPendingPurchase(const std::string& transactionID) {
    if (std::erase_if(_transactions, [&](const OpenTransaction& open) { return open.id == transactionID; }) >
        0)
        SaveTransactions();
}

DESCRIBE(PracticeStoreSettings) {
    Field<&Self::outcome>();
    Field<&Self::asksPlayer>();
    Field<&Self::answerSeconds>();
    Field<&Self::deferredSeconds>();
}
SETTINGS_SECTION(PracticeStoreSettings, practiceStoreSettings, "local.store");

DESCRIBE(StoreListing) {
    Field<&Self::id>();
    Field<&Self::price>();
    Field<&Self::title>();
    Field<&Self::description>();
    Field<&Self::picture>();
}

DESCRIBE(StoreListings) {
    Field<&Self::listings>();
}

// These fields make up the saved file. The id is among them, so a transaction delivered again
// after a restart can be recognised as the same one.
DESCRIBE(OpenTransaction) {
    Field<&Self::id>();
    Field<&Self::productId>();
    Field<&Self::note>();
    Field<&Self::approvedAt>();
    Field<&Self::seconds>();
    Field<&Self::isRefused>();
}

// Only the listings and the sheet's template are described. The transactions go through their own
// file, and requests and delivery marks start empty in each run.
DESCRIBE(PracticeStore) {
    Field<&Self::_listings>();
    Field<&Self::_sheetTemplate>();
}

}
