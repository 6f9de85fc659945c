#include "app/Boot/RestartHelper.h"
#include "app/Claw/BonusLevelService.h"
#include "app/Collection/Dragging/DraggableItem.h"
#include "app/Debug/Cheats/DebugOptionsRegistry.h"
#include "app/Debug/Service.h"
#include "app/Navigation/SeasonDialogs.h"
#include "app/Shop/Page/SnorbelStores.h"
#include "engine/Container/Container.h"
#include "engine/Platform/DebugPanel.h"
#include "player/Claw/NextPullServices.h"
#include "player/Collection/CharacterResource.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Seasons/SeasonClawMachineService.h"
#include "player/Seasons/SeasonConfigs.h"
#include "player/Seasons/SeasonPassService.h"
#include "server_client/Handler/NakamaHandler.h"

namespace Snorb {

namespace {

InventoryService& Inventory() {
    return Service<InventoryService>();
}

std::function<void()> InMenu(std::function<void()> action) {
    return [action = std::move(action)] {
        if (RestartHelper::InMainMenu()) action();
    };
}

struct ClawMachineOptions : OptionContainer {
    ClawMachineOptions() : OptionContainer("Claw Machine") {
        Number("AreaPrizes", [] { return Inventory().AreaPrizes(); });
        Number("AreaPulls", [] { return Inventory().AreaPulls(); });
        Number("SpentStars", [] { return Inventory().SpentStars(); });
        Number("TotalPrizes", [] { return Inventory().TotalPrizes(); });
        Value("NextPrizeName", [] {
            const auto& next = Service<NextAreaPullService>();
            return next.Name() + (next.OverridenByMagnet() ? " (Magnet)" : "");
        });
        Value("LatestPrizeName", [] { return Inventory().LatestPrizeName(); });
    }
};

class PlayerFeedOptions : public OptionContainer {
public:
    PlayerFeedOptions() : OptionContainer("Player Feed") {
        Action("Center Between Touches", [this] {
            _centerBetweenTouches = !_centerBetweenTouches;
            DraggableItem::SetCenterBetweenTouches(_centerBetweenTouches);
        });
        Value(
            "CenterBetweenTouches", [this] { return _centerBetweenTouches ? "True" : "False"; },
            [this](const std::string& text) { _centerBetweenTouches = text == "True" || text == "true"; });
    }

private:
    bool _centerBetweenTouches = false;
};

class SeasonOptions : public OptionContainer {
public:
    SeasonOptions() : OptionContainer("Season Collection") {
        Action("Pull", InMenu([] { Claw().Pull(); }));
        Action("Claw pick prize", InMenu([] { Claw().PickPrize(); }));
        Action("Claw raised", InMenu([] { Claw().ClawRaised(); }));
        Action("Claim prize", InMenu([] { Claw().ClaimPrize(); }));
        Action("Season Tokens +100",
               InMenu([] { Inventory().AddSeasonCurrency(SeasonCurrencyType::SeasonToken, 100); }));
        Number("Season Tokens",
               [] { return RestartHelper::InMainMenu() ? Inventory().GetSeasonCurrency() : -1; });
        Value("State", [] { return RestartHelper::InMainMenu() ? std::string(NameOf(Claw().State())) : ""; });

        Category("Season Pass");
        Action("Season Pass Currency +10", InMenu([] { Inventory().AddSeasonPassCurrency(10); }));
        Action("Purchase Season Pass VIP", [] { Service<SeasonPassService>().PurchaseSeasonPassVip(); });
        Action("Expire Season Pass VIP", [] { Service<SeasonPassService>().ExpireSeasonPassVip(); });
        Action("Show End Reward Dialog", [] {
            if (auto* dialogs = SeasonDialogs::Instance()) dialogs->InstantiateSeasonPassRewardDialog();
        });
        Action("Show Token Conversion Dialog", [] {
            if (auto* dialogs = SeasonDialogs::Instance())
                dialogs->InstantiateSeasonPassTokenConversionDialog();
        });

        Category("Season Remote Config");
        Action("Fetch config", &FetchSeasonRemoteConfig);
        Flag("Cache exists", &SeasonConfigs::HasRemoteConfigs);
        Flag("Cache stale", &SeasonConfigs::IsRemoteConfigStale);
    }

private:
    static PrizeClawMachine& Claw() { return Service<SeasonClawMachineService>(); }

    static void FetchSeasonRemoteConfig() {
        Log::Info("Fetching season remote config");
        const auto config = SeasonConfigs::GetRemoteConfigs();
        std::string ids;
        for (const SeasonRemoteConfig& season : config->seasons) ids += season.id + ", ";
        Log::Info(
            Format("Fetched season remote configs amount: '{0}' ids: {1}", int(config->seasons.size()), ids));
    }
};

struct LastChanceOptions : OptionContainer {
    LastChanceOptions() : OptionContainer("Golden Claw") {
        Number("Tickets", [] { return RestartHelper::InMainMenu() ? Inventory().LastChanceCurrency() : -1; });
        Action("Tickets +1", InMenu([] { Inventory().AddLastChanceCurrency(1); }));
    }
};

struct CharacterOptions : OptionContainer {
    CharacterOptions() : OptionContainer("Snorbels") {
        Action("Unlock All Characters", [] {
            const auto& resources = Service<ResourceService>();
            const auto characters = resources.GetCharacters(CharacterSource::All);
            for (const CharacterResource* character : characters) {
                const CharacterSource source = resources.GetCharacterSource(character->Name);
                if (source != CharacterSource::All)
                    Inventory().DebugAddPurchasedSnorb(character->Name, source,
                                                       character == characters.back());
            }
        });
    }
};

struct StoreOptions : OptionContainer {
    StoreOptions() : OptionContainer("Store") {
        Action("Reset Limited Time Snorb Timer", [] {
            if (auto* store = World::Find<ShopSnorbItemView>(true)) store->DEBUG_ResetTimer();
        });
    }
};

struct AccountOptions : OptionContainer {
    AccountOptions() : OptionContainer("Account") {
        const auto quoted = [this](const char* label, std::string (*read)(NakamaHandler&)) {
            Value(label, [read] {
                return "'" + (NakamaHandler::HasSession() ? read(*NakamaHandler::Instance()) : "") + "'";
            });
        };
        quoted("Nakama Username", [](NakamaHandler& server) { return server.GetUsername(); });
        quoted("Nakama Display name", [](NakamaHandler& server) { return server.GetDisplayName(); });
        quoted("Nakama Avatar URL", [](NakamaHandler& server) { return server.GetAvatarURL(); });
    }
};

struct RewardRoadOptions : OptionContainer {
    RewardRoadOptions() : OptionContainer("Reward Road") {
        Action("Add 100 Collection Score", [] { Inventory().AddCollectionScore(100); });
        Number("Keys", [] { return Inventory().KeyCurrency(); });
        Action("Add 1 Key", [] { Inventory().AddKeys(1); });
    }
};

struct BonusLevelOptions : OptionContainer {
    BonusLevelOptions() : OptionContainer("Bonus Level") {
        Action("EnterBonusLevel", InMenu([] {
                   (void)Service<BonusLevelService>().EnterBonusLevel(0);
                   DebugPanel::Instance()->Hide();
               }));
    }
};

struct CraftingOptions : OptionContainer {
    CraftingOptions() : OptionContainer("Crafting") {}
};

}

DebugOptionsRegistry::Containers DebugOptionsRegistry::MainMenuOptions() {
    return {std::make_shared<ClawMachineOptions>(), std::make_shared<PlayerFeedOptions>(),
            std::make_shared<SeasonOptions>(),      std::make_shared<LastChanceOptions>(),
            std::make_shared<CharacterOptions>(),   std::make_shared<StoreOptions>(),
            std::make_shared<AccountOptions>(),     std::make_shared<RewardRoadOptions>(),
            std::make_shared<BonusLevelOptions>(),  std::make_shared<CraftingOptions>()};
}

}
