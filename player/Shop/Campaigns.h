#pragma once
#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "engine/Core/JsonForm.h"
#include "engine/Text/Compare.h"
#include "engine/Time/DateTime.h"

namespace Snorb {

// What promotions and other campaigns share: they come from the remote configuration, and may run between two times.
struct CampaignWindow {
    RECORD(CampaignWindow)
    static constexpr const char* DateTimeFormat = "dd.MM.yyyy HH:mm:ss";

    std::string StartTimeUTC, EndTimeUTC;

    // One whose times can't be read never opens.
    DateTime StartTime() const {
        return DateTime::Parse(StartTimeUTC, DateTimeFormat).value_or(DateTime::MaxValue());
    }
    DateTime EndTime() const {
        return DateTime::Parse(EndTimeUTC, DateTimeFormat).value_or(DateTime::MinValue());
    }
    bool IsOpen() const;
};

// One record for each key that holds the word in any letter case, in the keys' order. One that can't be read is logged
// and left out. Needs engine/Core/Describe.h.
template <class Record>
std::vector<Record> ReadRemoteRecords(std::string_view word) {
    std::vector<Record> records;
    for (const std::string& key : RemoteConfiguration::Keys()) {
        if (!ContainsIgnoreCase(key, word)) continue;
        try {
            Record record;
            const std::string json = RemoteConfigStrings::GetString(key);
            if (!json.empty()) FromJson(record, json);
            records.push_back(std::move(record));
        } catch (const JsonError& error) {
            Log::Error(Format("Failed to get promo remote configs: {0}: {1}", key, error.what()));
        }
    }
    return records;
}

}
