#pragma once
#include "common/RemoteConfig/RemoteConfigRecord.h"
#include "engine/Time/DateTime.h"

namespace Common {

// Which popups of the main menu come first, by their keys, and when enough have been shown.
struct PopupOrderingData : ABTestCommonInfo {
    RECORD(PopupOrderingData, ABTestCommonInfo)
    std::string DataType = "PopupOrderingData";
    bool UseRemote = true; // else the game's own order stays in force
    std::vector<std::string> PopupKeysInOrder;
    std::vector<std::string> PopupCutoffs;
    int MinPopupsForCutoff = 5;
    std::string DayRolloverTime = "7:00 AM"; // UTC

    static constexpr const char* TIME_FORMAT = "h:mm tt";
    // When the popups' day ends that this time belongs to.
    DateTime GetNextDayRolloverTimeFormatted(DateTime now) const;
};

class PopupOrderingDataRemoteConfig
    : public RemoteConfigRecord<PopupOrderingDataRemoteConfig, PopupOrderingData> {
    DESCRIBED(PopupOrderingDataRemoteConfig,
              RemoteConfigRecord<PopupOrderingDataRemoteConfig, PopupOrderingData>)
public:
    static constexpr const char* KEY = "POPUP_ORDERING_DATA";
    PopupOrderingDataRemoteConfig() : RemoteConfigRecord({.oncePerAssignment = true}) {}

    // An order has come that nobody has taken with GetConfig.
    bool HasUpdateFromRemote() const { return _hasUpdateFromRemote; }
    const PopupOrderingData* GetConfig() {
        _hasUpdateFromRemote = false;
        return Config();
    }

protected:
    void TakeRecord() override {
        RemoteConfigRecord::TakeRecord();
        _hasUpdateFromRemote = Config() != nullptr;
    }

private:
    bool _hasUpdateFromRemote = false;
};

}
