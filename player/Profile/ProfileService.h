#pragma once
#include "common/Cloud/CloudServiceHandler.h"
#include "player/Save/ClearAction.h"
#include "server_client/Wire/ServerRecords.h"

namespace Engine {
struct Sprite;
}

namespace Snorb {

class InventoryService;
class ResourceService;

struct ProfileChangedArgs {
    std::string DisplayName, AvatarName;
};

// A player as others see him. One without a record on the server reads as the game's own account.
class SnorbUser {
public:
    static constexpr const char* DefaultCuratedPostUsername = "Snorbels Match"; // also that account's id
    static constexpr const char* DefaultAvatarSpriteName = "Pim";
    static constexpr int MinDisplayNameLength = 3, MaxDisplayNameLength = 15;

    explicit SnorbUser(std::optional<ServerUser> apiUser = {}) : _apiUser(std::move(apiUser)) {}

    bool Valid() const { return _apiUser.has_value(); }
    std::string Name() const;
    std::string AvatarSpriteName() const;

private:
    std::optional<ServerUser> _apiUser;
};

// The one door to names and avatars: the player's own, from his account, and anybody else's, which are asked of the
// server each time. An avatar is the name of a Snorbel. What can't be had is an empty text or no picture; nothing throws.
class ProfileService {
public:
    using StatusCode = CloudServiceHandler::StatusCode;

    static constexpr const char* CachedAvatarNameKey = "CachedAvatarName";

    ProfileService(InventoryService& inventory, ResourceService& resources);

    static Event<const ProfileChangedArgs&>& OnProfileChanged() { return *_onProfileChanged; }

    // ---- The player himself
    static std::string OwnPlayerId();
    static std::string OwnDisplayName();
    static std::string OwnUserName();
    static std::string OwnName();
    std::string OwnAvatarName() const;
    Ref<Sprite> OwnAvatar() const { return GetAvatarByName(OwnAvatarName()); }
    static bool IsOwn(std::string_view playerId) { return !playerId.empty() && playerId == OwnPlayerId(); }

    // These only refuse what would change nothing.
    static bool ValidDisplayName(std::string_view newDisplayName);
    bool ValidAvatarName(std::string_view newAvatarName) const;
    Task<StatusCode> SetDisplayName(std::string newName);
    // It is the player's at once. The server hears of it as soon as it can.
    Task<void> SetAvatarName(std::string newAvatarName);
    std::vector<std::string> AvailableAvatarNames() const;

    // ---- Anybody
    Ref<Sprite> GetAvatarByName(std::string_view avatarName) const;
    Ref<Sprite> GetAvatar(const SnorbUser& user) const { return GetAvatarByName(user.AvatarSpriteName()); }
    static Task<std::optional<SnorbUser>> GetPlayerData(std::string playerId);
    static Task<std::string> GetName(std::string playerId);
    static Task<std::string> GetAvatarName(std::string otherPlayerId);
    Task<Ref<Sprite>> GetAvatarByUserId(std::string playerId) const;

    void Load();
    void Save() const;

private:
    Task<void> SendAvatar();
    void Announce() const;

    static inline AppStatic<Event<const ProfileChangedArgs&>> _onProfileChanged;

    InventoryService& _inventoryService;
    ResourceService& _resourceService;
    std::string _cachedAvatarName;
    bool _isSendingAvatar = false;
    ClearAction _onStoreCleared{[this] { _cachedAvatarName.clear(); }};
};

}
