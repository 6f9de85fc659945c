#include "common/RemoteConfig/RemoteConfigRecord.h"

#include "common/Json/SerializeJSON.h"
#include "common/Json/SubclassConverter.h"
#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/Rewards/Reward.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

namespace Common {

void RemoteConfigComponent::MarkAllForRefresh() {
    for (RemoteConfigComponent* record : World::FindAll<RemoteConfigComponent>())
        record->_refreshConfigData = true;
}

void RemoteConfigComponent::UpdateTest() {
    if (!_refreshConfigData) return;
    _refreshConfigData = false;
    Refresh();
}

void RemoteConfigComponent::Refresh() {
    const std::string& hash = RemoteConfigStrings::AssignmentHash();
    if (_rules.oncePerAssignment) {
        if (hash == _lastConfigHash) return;
        _lastConfigHash = hash;
    } else {
        ClearRecord();
    }
    const std::string json = RemoteConfigStrings::GetString(_rules.key);
    if (json.empty()) return;
    if (!ParseRecord(json)) {
        if (!_rules.keepsWhenUnreadable) ClearRecord();
        return;
    }
    if (_rules.reportsTest) SendAB_Analytic(TestInfo());
}

bool RemoteConfigComponent::Read(const Type& type, void* record, const std::string& json) {
    static SubclassConverter rewards(&Reward::StaticType);
    return SerializeJSON::TryRead(type, record, json, {&rewards});
}

DESCRIBE(RemoteConfigComponent) {
    Field<&Self::_refreshConfigData>();
}

}
