#pragma once
#include "engine/App/Settings.h"
#include "engine/Assets/Asset.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Platform/Store.h"
#include "engine/Time/DateTime.h"

namespace Engine {
struct Sprite;
}

namespace Local {

using namespace Engine;

class PurchaseSheet;

// "local.store"
struct PracticeStoreSettings {
    RECORD(PracticeStoreSettings)
    // What becomes of a purchase that the player has agreed to. The last two never get as far as asking.
    enum class Outcome { Confirm, Fail, Defer, DeferThenFail, RefuseToStart, NeverAnswer };
    Outcome outcome = Outcome::Confirm;
    bool asksPlayer = true;
    float answerSeconds = 0.6f;
    float deferredSeconds = 60; // until a deferred purchase is approved or refused
};
extern SettingsSection<PracticeStoreSettings> practiceStoreSettings;

// What a store knows of a product without being told by the app.
struct StoreListing {
    RECORD(StoreListing)
    std::string id;
    double price = 0; // US dollars
    LocalisedText title, description;
    Ref<Sprite> picture;
};

class StoreListings : public DataAsset {
    DESCRIBED(StoreListings, DataAsset)
public:
    const StoreListing* Find(std::string_view productId) const;

    std::vector<StoreListing> listings;
};

// A purchase that the app has not confirmed yet.
struct OpenTransaction {
    RECORD(OpenTransaction)
    std::string id, productId, note;
    DateTime approvedAt;
    float seconds = 0;      // from the purchase to its approval
    bool isRefused = false; // then instead
};

// Stands in for the device's store, and takes no money. Like a real one it answers late, asks the player on a sheet of
// its own, and keeps its open transactions apart from the game's save, to deliver them until they are confirmed.
class PracticeStore : public Store {
    DESCRIBED(PracticeStore, Store)
public:
    std::string StoreName() const override { return "PracticeStore"; }
    void Initialize(std::vector<ProductDefinition> products, Ref<IStoreListener> listener) override;
    const Product* WithID(std::string_view productId) const override;
    void InitiatePurchase(const std::string& productId, std::string note) override;
    std::optional<std::string> NoteOfOpenPurchase(std::string_view productId) const override;
    bool IsAskingPlayer() const override;
    void ConfirmPendingPurchase(const std::string& transactionID) override;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    Routine Connect(std::vector<ProductDefinition> products);
    Routine Sell(Product product);
    Product Listed(ProductDefinition definition) const;
    static bool IsSettled(const OpenTransaction& transaction);
    bool SaveTransactions() const;

    Ref<StoreListings> _listings;
    Ref<PurchaseSheet> _sheetTemplate, _sheet;

    Ref<IStoreListener> _listener;
    std::vector<Product> _products;
    std::map<std::string, std::string, std::less<>> _requests; // still to be looked at: notes, by product
    std::vector<OpenTransaction> _transactions;
    std::set<std::string> _delivered; // since it was last initialized
};

}
