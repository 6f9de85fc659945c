#include "app/Debug/Players/Ledger.h"

#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Values/TextUtility.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

using LedgerTest = GameFixture;

// Whoever loosens a rule, so that an honest payment passes, must still see these.
TEST_F(LedgerTest, NoticesWhatDoesNotAddUp) {
    Play("player 60\nmenu");
    Ledger::Books books;
    Ledger& ledger = Ledger::Open(books);
    auto& inventory = Service<InventoryService>();
    auto& player = *PKXProgressionHandler::Instance();
    const auto show = [](int coins) {
        EventDialogFactory::Instance()->CreateEventRewardDialog(
            {}, {EventRewardParameter::Of(EventRewardType::Coins, coins)}, {}, false, "");
    };
    const struct {
        std::function<void()> act;
        const char* fault;
    } cases[] = {
        {[&] { inventory.AddKeys(977); }, ""},
        {[&] { inventory.SpendKeys(977); }, "977 keys were spent, and no price said so"},
        {[&] { player.AddGreenCash(977, "test", "", false); }, ""},
        {[&] { player.AddGreenCash(-977, "test", "", false); }, "977 cash were spent, and no price said so"},
        {[&] { show(977); }, "shows 977 coins, which were not paid"},
        {[&] {
             player.AddCoins(977, "test", "", 0, "", "");
             show(977);
         },
         ""},
    };
    for (const auto& [act, fault] : cases) {
        act();
        game.Steps(60);
        if (game.Sees("RewardDialog")) Play("tap RewardDialog/Claim\ngone RewardDialog\nsteps 60");
        const std::string faults = TextUtility::Join(ledger.TakeFaults(), "\n");
        EXPECT_TRUE(*fault == 0 ? faults.empty() : faults.find(fault) != faults.npos) << fault << "\n"
                                                                                      << faults;
    }
}
