/*
 * Remembers on the device which values were written to a storage object, as digests under a key
 * made from its VersionKey. Has can then tell whether a given value is one of them, until Forget
 * removes the list.
 */
#include "server_client/Handler/UnansweredWrites.h"

#include "common/Cloud/WireText.h"
#include "common/Values/TextUtility.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Digest.h"

namespace QuorNakama {

using namespace Common;

static std::string KeyOf(const StorageObjectInfo& object) {
    return object.VersionKey + "_UNANSWERED";
}

static std::vector<std::string> Digests(const StorageObjectInfo& object) {
    return TextUtility::Split(DeviceStore::GetText(KeyOf(object)), ',');
}

// The server reorders and respaces what it stores.
static std::string DigestOf(std::string_view value) {
    try {
        return Md5(Wire::Sorted(Json::Parse(value)).ToText());
    } catch (const JsonError&) {
        // Text that is not JSON is digested as it stands, so it must match exactly.
        return Md5(value);
    }
}

void UnansweredWrites::Add(const StorageObjectInfo& written) {
    constexpr size_t Remembered = 16;
    std::vector<std::string> digests = Digests(written);
    // With 16 digests stored the oldest goes before the new one is added, so the list stays at 16.
    if (digests.size() >= Remembered) digests.erase(digests.begin());
    digests.push_back(DigestOf(written.Data));
    DeviceStore::SetText(KeyOf(written), TextUtility::Join(digests, ","));
}

void UnansweredWrites::Forget(const StorageObjectInfo& object) {
    DeviceStore::Delete(KeyOf(object));
}

bool UnansweredWrites::Has(const StorageObjectInfo& object, std::string_view value) {
    return DeviceStore::Has(KeyOf(object)) && std::ranges::count(Digests(object), DigestOf(value)) > 0;
}

}
