/*
 * Answers for names and avatars, with the Nakama server as the source and stored values for when
 * it can't help. A new display name counts only once the server has accepted it. A new avatar is
 * kept and announced at once, then sent by SendAvatar until it arrives. For other players, the
 * name and avatar calls build on GetPlayerData and turn a failed fetch into an empty text.
 */
#include "player/Profile/ProfileService.h"

#include "common/Values/Kept.h"
#include "common/Values/Lists.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "server_client/Handler/NakamaHandler.h"

namespace Snorb {

static const Kept<std::string> LastName{"LastOwnName"}, AvatarName{ProfileService::CachedAvatarNameKey};
// Its presence is the flag: the code asks Has and ends it with Delete, and never reads the value.
static const Kept<bool> IsAvatarUnsent{"UnsentAvatar"};

std::string SnorbUser::Name() const {
    if (!_apiUser) return DefaultCuratedPostUsername;
    // A display name of fewer than 3 letters, such as Al, gives way to the username. Either is
    // then shown with a limit of 15.
    const bool isLongEnough = TextUtility::CountLetters(_apiUser->DisplayName) >= MinDisplayNameLength;
    return TextUtility::ShownName(isLongEnough ? _apiUser->DisplayName : _apiUser->Username,
                                  MaxDisplayNameLength);
}

std::string SnorbUser::AvatarSpriteName() const {
    return _apiUser && !_apiUser->AvatarUrl.empty() ? _apiUser->AvatarUrl : DefaultAvatarSpriteName;
}

ProfileService::ProfileService(InventoryService& inventory, ResourceService& resources)
    : _inventoryService(inventory), _resourceService(resources) {
    // Load comes first, because SendAvatar sends the cached name. It takes up a change that an
    // earlier run could not deliver.
    Load();
    SendAvatar();
}

std::string ProfileService::OwnPlayerId() {
    NakamaHandler* server = NakamaHandler::Instance();
    return server != nullptr ? server->GetUserId() : "";
}

std::string ProfileService::OwnDisplayName() {
    NakamaHandler* server = NakamaHandler::Instance();
    return server != nullptr ? server->GetDisplayName() : "";
}

std::string ProfileService::OwnUserName() {
    NakamaHandler* server = NakamaHandler::Instance();
    return server != nullptr ? server->GetUsername() : "";
}

std::string ProfileService::OwnName() {
    std::string name = OwnDisplayName();
    if (name.empty()) name = OwnUserName();
    // Returns before LastName is set, so the last known name is not overwritten with an empty one.
    if (name.empty()) return LastName.Get(); // there is no connection
    name = TextUtility::ShownName(name, SnorbUser::MaxDisplayNameLength);
    LastName.Set(name);
    return name;
}

std::string ProfileService::OwnAvatarName() const {
    NakamaHandler* server = NakamaHandler::Instance();
    const std::string name = server != nullptr ? server->GetAvatarURL() : "";
    // While a change is unsent the server may still have the old avatar, so the cached one wins,
    // as it does when the server has none.
    return name.empty() || IsAvatarUnsent.Has() ? _cachedAvatarName : name;
}

bool ProfileService::ValidDisplayName(std::string_view newDisplayName) {
    // Without a display name yet, any new one passes.
    return OwnDisplayName().empty() || OwnDisplayName() != newDisplayName;
}

bool ProfileService::ValidAvatarName(std::string_view newAvatarName) const {
    return OwnAvatarName().empty() || OwnAvatarName() != newAvatarName;
}

// The name is taken by value, since a coroutine's reference parameter could outlive its text while
// the server is awaited. The result is OTHER without a server and FAIL after an exception; only
// SUCCESS is announced.
Task<ProfileService::StatusCode> ProfileService::SetDisplayName(std::string newName) {
    Log::Info(Format("Trying to change display name '{0}' -> '{1}'", OwnDisplayName(), newName));
    StatusCode status = StatusCode::OTHER;
    try {
        if (NakamaHandler* server = NakamaHandler::Instance())
            status = co_await server->ChangeDisplayName(newName);
    } catch (const std::exception& error) {
        Log::Warning(Format("Nakama display name update error: {0}", error.what()));
        co_return StatusCode::FAIL;
    }
    Log::Info(Format("Set display name result: '{0}'", status));
    if (status == StatusCode::SUCCESS) Announce();
    co_return status;
}

Task<void> ProfileService::SetAvatarName(std::string newAvatarName) {
    Log::Info(Format("Trying to change avatar name '{0}' -> '{1}'", OwnAvatarName(), newAvatarName));
    _cachedAvatarName = std::move(newAvatarName);
    Save();
    // Must be set before Announce, which reads OwnAvatarName: without the flag, that could still
    // give listeners the server's old avatar.
    IsAvatarUnsent.Set(true);
    Announce();
    co_await SendAvatar();
}

Task<void> ProfileService::SendAvatar() {
    // Lets one loop run at a time. A second call returns at once, and the running loop picks up
    // the newer name, so the end of SetAvatarName does not mean that the server has it.
    if (std::exchange(_isSendingAvatar, true)) co_return;
    for (int tries = 1; IsAvatarUnsent.Has(); tries++) {
        // A copy, because SetAvatarName may change the cached name while the server is awaited.
        const std::string name = _cachedAvatarName;
        // Stays OTHER without a server or after an exception, and both then lead to the wait and
        // another try.
        StatusCode status = StatusCode::OTHER;
        try {
            if (NakamaHandler* server = NakamaHandler::Instance())
                status = co_await server->ChangeAvatarURL(name);
        } catch (const std::exception& error) {
            Log::Warning(Format("Nakama avatar URL update error: {0}", error.what()));
        }
        Log::Info(Format("Set Avatar URL result: '{0}'", status));
        if (status != StatusCode::SUCCESS) {
            // The wait grows with the tries, from 10'000 after the first to 300'000 from the
            // thirtieth on. It stands outside the catch block, where co_await is not allowed.
            co_await Delay(std::min(tries, 30) * 10'000); // there is no connection, or no account yet
        } else if (name == _cachedAvatarName) {
            // Reached only if the name sent is still the chosen one. Had it changed meanwhile, the
            // flag would stay and the loop would send the new name without a wait.
            IsAvatarUnsent.Delete();
        }
    }
    _isSendingAvatar = false;
}

std::vector<std::string> ProfileService::AvailableAvatarNames() const {
    std::vector<std::string> names;
    for (const std::string& name : _inventoryService.AllCharactersNames()) {
        // Keeps the first of equal names, so the inventory's order is preserved.
        if (!Contains(names, name)) names.push_back(name);
    }
    return names;
}

Ref<Sprite> ProfileService::GetAvatarByName(std::string_view avatarName) const {
    const CharacterResource* character = _resourceService.GetCharacter(avatarName);
    if (character != nullptr && character->Sprite != nullptr) return character->Sprite;
    Log::Warning(Format("Failed to get avatar sprite for name '{0}'", avatarName));
    return {};
}

Task<std::optional<SnorbUser>> ProfileService::GetPlayerData(std::string playerId) {
    NakamaHandler* server = NakamaHandler::Instance();
    // Three outcomes are kept apart: the game's own account or a missing server gives a user
    // without a record, who reads with the default name and avatar; a failed fetch gives nullopt;
    // otherwise the server's answer is wrapped.
    if (server == nullptr || playerId == SnorbUser::DefaultCuratedPostUsername) co_return SnorbUser();
    try {
        co_return SnorbUser(co_await server->GetUser(playerId));
    } catch (const std::exception& error) {
        Log::Warning(Format("Nakama player data fetch error: {0}", error.what()));
        co_return std::nullopt;
    }
}

Task<std::string> ProfileService::GetName(std::string playerId) {
    const std::optional<SnorbUser> user = co_await GetPlayerData(playerId);
    if (user) co_return user->Name();
    Log::Warning(Format("Nakama name fetch error: {0}", "no player data"));
    co_return "";
}

Task<std::string> ProfileService::GetAvatarName(std::string otherPlayerId) {
    const std::optional<SnorbUser> user = co_await GetPlayerData(otherPlayerId);
    if (user) co_return user->AvatarSpriteName();
    Log::Warning(Format("Failed to get player data for ID '{0}'", otherPlayerId));
    co_return "";
}

Task<Ref<Sprite>> ProfileService::GetAvatarByUserId(std::string playerId) const {
    // The player's own picture is not fetched, so it also shows an avatar that the server has yet
    // to receive.
    if (IsOwn(playerId)) co_return OwnAvatar();
    const std::string name = co_await GetAvatarName(playerId);
    const Ref<Sprite> sprite = name.empty() ? Ref<Sprite>() : GetAvatarByName(name);
    if (sprite == nullptr)
        Log::Warning(
            Format("Failed to get avatar sprite for player ID '{0}' with name '{1}'", playerId, name));
    co_return sprite;
}

void ProfileService::Load() {
    _cachedAvatarName = AvatarName.Get();
}

void ProfileService::Save() const {
    AvatarName.Set(_cachedAvatarName);
}

void ProfileService::Announce() const {
    // Both values are read afresh, so call this only after the change is in place. The display
    // name is the account's and may be empty; it does not fall back as OwnName does.
    OnProfileChanged()({OwnDisplayName(), OwnAvatarName()});
}

}
