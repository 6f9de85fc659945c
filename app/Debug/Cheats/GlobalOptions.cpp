#include "app/Adverts/AdService.h"
#include "app/Adverts/EventProgressAdsService.h"
#include "app/Boot/RestartHelper.h"
#include "app/Boot/SceneHelper.h"
#include "app/Debug/Cheats/DebugOptionsRegistry.h"
#include "app/Debug/Cheats/EventOptions.h"
#include "app/Debug/Cheats/LeaderboardOptions.h"
#include "app/Navigation/RewardDialogs.h"
#include "app/Notifications/LocalNotificationService.h"
#include "common/Adverts/AdsProviderBase.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/ICloudIOService.h"
#include "common/Loading/SceneMarkers.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/StatDescriptions.h"
#include "common/Values/Kept.h"
#include "engine/App/Settings.h"
#include "engine/Assets/Assets.h"
#include "engine/Container/Container.h"
#include "engine/Localisation/PretendedLocale.h"
#include "engine/Platform/AdMediation.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Canvas.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Consent/LocaleUtility.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

struct CheatSettings {
    RECORD(CheatSettings)
    std::string testAdAppKey = "house-films";
};

DESCRIBE(CheatSettings) {
    Field<&Self::testAdAppKey>();
}

SETTINGS_SECTION(CheatSettings, cheatSettings, "cheats");

namespace {

using Keys = Common::StatDescriptions;

PKXProgressionHandler& Player() {
    return *PKXProgressionHandler::Instance();
}

class GameOptions : public OptionContainer {
public:
    GameOptions() : OptionContainer("Game") {
        Action("Reset User", &DeviceStore::DeleteAll);
        Action("Restart Game", &RestartHelper::DebugRestart);
        Action("Load startup scene", &Cheats::RequestRestart);
        Action("Load art test", [] { SceneHelper::Swap("ArtTest"); });
        Action("Hide In-Game Debug", &HideGameDebug);
        Action("Set Lives to 1", &SetLivesToOne);
        Action("Set Lives to Max", [] { SetLives(Player().GetMaxLives()); });
        Action("Reset Daily Goals", [] {
            if (RestartHelper::InMainMenu()) Container::App().Get<DailyMissionsService>().ResetTasks();
        });
        Action("Complete All Daily Goals",
               [] { Container::App().Get<DailyMissionsService>().DebugCompleteAllTasks(); });
        Action("Open Admin Rewards", [] {
            if (auto* dialogs = RewardDialogs::Instance()) dialogs->InstantiateAdminRewardsDialog();
        });
        Action("Load Cloud Save", [] {
            if (ICloudIOService* cloud = CloudServiceHandler::CloudIO()) (void)cloud->ReloadDataAsync();
            RestartHelper::Restart();
        });
        Value("Total time", [] { return WholeSeconds(Clock::RealSeconds()); });
        Value("Scene time", [] { return WholeSeconds(Clock::GameSeconds()); });
        Value("Main menu time", &RestartHelper::PrintMainMenuTime);
    }

private:
    static std::string WholeSeconds(double seconds) {
        return ToText(TimeSpan::FromSeconds(std::floor(seconds)));
    }

    static void HideGameDebug() {
        for (DestroyOnCheatsDisabled* marker : World::FindAll<DestroyOnCheatsDisabled>()) {
            marker->Owner().SetActive(false);
            if (Canvas* canvas = marker->GetComponent<Canvas>()) canvas->SetEnabled(false);
        }
    }

    static void SetLives(int lives) {
        DeviceStore::SetInt(Keys::NUM_LIVES, lives);
        NewLivesTimerManager::Instance()->UpdateState();
    }

    static void SetLivesToOne() {
        Kept<DateTime>(Keys::LIVES_REGEN_START_TIME).Set(Clock::UtcNow());
        if (!Player().HasInfiniteTimeExpired(Keys::INFINITE_LIVES_END_TIME))
            Kept<DateTime>(Keys::INFINITE_LIVES_END_TIME).Set(DateTime::MinValue());
        SetLives(1);
    }
};

struct MagnetOptions : OptionContainer {
    MagnetOptions() : OptionContainer("Magnet") {
        Action("Add a Magnet", [] { Player().AddMagnets(1); });
    }
};

struct SnorbBuckOptions : OptionContainer {
    SnorbBuckOptions() : OptionContainer("Verozavoze") {
        Number("Verozavoze (cash)", [] { return Player().GetNumGreenCash(); });
        Number("Coins (normal)", [] { return Player().GetNumCoins(); });
        Number("Coins (green)", [] { return Player().GetCurrency2(); });
        Action("Add 500 Verozavoze", [] { Player().AddGreenCash(500, "", "", false); });
        Action("Spend 100 Verozavoze", [] { Player().SpendGreenCash(100, "", "", "", false); });
    }
};

class AdsOptions : public OptionContainer {
public:
    AdsOptions() : OptionContainer("Ads") {
        Value("AdsEnabled",
              [] { return AdsProviderBase::AdsAreEnabled() ? "Ads Enabled: True" : "Ads Enabled: False"; });
        Value("TestAds", [this] { return _useTestAppKeys ? "Test Ads" : "Production Ads"; });
        Action("Initialize Ads", [this] { InitializeAds(); });
        Action("Initialize Test Suite", [this] {
            Say("Initializing test suite...");
            AdService::ActivateTestSuite();
            if (InitializeAds()) LaunchTestSuite();
        });
        Action("Launch Test Suite", &LaunchTestSuite);
        Action("Toggle Test Ads", [this] {
            _useTestAppKeys = !_useTestAppKeys;
            Say(_useTestAppKeys ? "Toggle test ads: True" : "Toggle test ads: False");
        });
        Action("Load Rewarded Ad", [] {
            Say("Loading rewarded ad...");
            AdService::LoadRewardedAd();
        });
        Action("Show Rewarded Ad", [] {
            Say("Showing rewarded ad...");
            if (!AdService::HasLoadedRewardedAd()) return Complain("Rewarded ad not available!");
            AnalyticsEventService::InitializeVideoAdEvent("rewardedAd", "debug", "debug");
            AdService::ShowRewardedAd();
        });
        Action("Load Interstitial Ad", [] {
            Say("Loading interstitial ad...");
            AdService::LoadInterstitialAd();
        });
        Action("Show Interstitial Ad", [] {
            Say("Showing interstitial ad...");
            if (!AdService::HasLoadedInterstitialAd()) return Complain("Interstitial ad not ready!");
            AnalyticsEventService::InitializeVideoAdEvent("interstitialAd", "debug", "debug");
            AdService::ShowInterstitialAd();
        });
        Action("Fulfill Event Progress Ads", [] {
            Say("Fulfilling event progress ads requirements...");
            Container::App().Get<EventProgressAdsService>().DebugFulfillEventProgressAds();
        });
    }

private:
    static void Say(const std::string& text) { Log::Info("[Ads] AdsOptions: " + text); }
    static void Complain(const std::string& text) { Log::Error("[Ads] AdsOptions: " + text); }

    static void LaunchTestSuite() {
        Say("Launching test suite...");
        AdService::LaunchTestSuite();
    }

    bool InitializeAds() const {
        Say("Initializing ads...");
        const auto* settings = Assets::Load<AdMediationSettings>("Adverts/MediationSettings");
        if (!_useTestAppKeys && settings == nullptr) {
            Complain("Failed to initialize ads. Mediation settings are null!");
            return false;
        }
        const std::string key = _useTestAppKeys ? cheatSettings->testAdAppKey : settings->appKey;
        if (key.empty()) {
            Complain("Failed to initialize ads. App key is missing!");
            return false;
        }
        AdService::ValidateIntegration();
        AdService::Initialize(key, false);
        return true;
    }

    bool _useTestAppKeys = true;
};

struct LocalNotificationOptions : OptionContainer {
    LocalNotificationOptions() : OptionContainer("Notifications") {
        Action("Schedule Test Notification", [] {
            Log::Info("[Notifications] Scheduling test notification...");
            LocalNotificationService::ScheduleNotification("Test Title", "Test Message", 10);
        });
    }
};

class LocaleOptions : public OptionContainer {
public:
    LocaleOptions() : OptionContainer("Locale") {
        Value("CountryCode", &LocaleUtility::GetCountryCode);
        Number("AgeGateForCurrentLocale", &LocaleUtility::GetAgeGateForCurrentLocale);
        Value(
            "Test Locale Id", [this] { return _localeIdentifier; },
            [this](const std::string& identifier) { _localeIdentifier = identifier; });
        Action("ChangeLocaleUS", [this] { *pretendedLocale = _localeIdentifier = "en-US"; });
        Action("ChangeLocaleAR", [this] { *pretendedLocale = _localeIdentifier = "ar-DE"; });
    }

private:
    std::string _localeIdentifier;
};

}

DebugOptionsRegistry::Containers DebugOptionsRegistry::GlobalOptions() {
    return {std::make_shared<GameOptions>(),
            std::make_shared<MagnetOptions>(),
            std::make_shared<SnorbBuckOptions>(),
            std::make_shared<LeaderboardOptions>(),
            std::make_shared<EventOptions>(),
            std::make_shared<AdsOptions>(),
            std::make_shared<LocalNotificationOptions>(),
            std::make_shared<LocaleOptions>()};
}

}
