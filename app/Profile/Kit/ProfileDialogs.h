#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Tasks/Task.h"

// Bases for a profile that is shown and edited in dialogs of its own, for a game that brings its figures and avatars.

namespace Engine {
class Image;
class ScrollView;
struct Sprite;
class Text;
}

namespace Snorb {

class ProfileAvatar;

enum class ProfileState { NONE = 0, EDIT = 1, VIEW_ONLY = 2, VIEW_WITH_BUY = 3 };

struct ProfileStat {
    RECORD(ProfileStat)
    ProfileStatType StatType = ProfileStatType::NONE;
    std::string Name;
    Ref<Sprite> Icon;
};

// One figure with its picture and its name. Template: Profile/Stat.
class ProfileStatComponent : public Component {
    DESCRIBED(ProfileStatComponent, Component)
public:
    void Init(const Sprite* icon, const std::string& statName, std::string statValue);
    void SetSize(Vector2 size) { Owner().GetRect()->SetSize(size); }

private:
    Ref<Image> _statIcon;
    Ref<Text> _statNameText, _statValueText;
};

// Somebody's figures. Without a name or a date of their own they are the player's.
class ProfileStatDataBase {
public:
    virtual ~ProfileStatDataBase() = default;

    std::string Username, JoinDate;

    virtual void AddProfileStatValue(ProfileStatType statType, int value) = 0;
    virtual void SetProfileStatValue(ProfileStatType statType, int value) = 0;
    virtual int GetProfileStatValue(ProfileStatType statType) const = 0;
    virtual void SetProfileAvatar(std::string avatarData) = 0;
    virtual std::string GetProfileAvatar() const = 0;
    virtual void SetProfileNameSet(bool) {}
    virtual bool GetProfileNameSet() const { return true; }
    virtual std::string GetUsername() const;
    virtual std::string GetJoinDate() const;
    virtual void Save() {}
};

// Shows the player's profile, or the one that it is given. It does not open without a CloudServiceHandler.
class ProfileDialogController : public BasePopupDialogController {
    DESCRIBED(ProfileDialogController, BasePopupDialogController)
public:
    static constexpr const char* match3Key = "Match3";
    static constexpr int PROFILE_STAT_LINE_LIMIT = 3;

    void Init(std::shared_ptr<ProfileStatDataBase> statData) { _statData = std::move(statData); }
    void OpenDialog() override;
    virtual void UpdateProfile();
    virtual void OnEditClick() {}
    // "2026-03-09T10:00:00Z" reads "03/2026".
    static std::string GetFormattedJoinDate(std::string_view formattedDate);

protected:
    virtual void SetUpStats() = 0;
    virtual void SetUpAvatar() = 0;
    bool IsUser() const { return _statData == nullptr; }

    Ref<ProfileAvatar> _avatar;
    Ref<Text> _usernameText, _dateJoinedText, _currLevelValueText;
    Ref<ProfileStatComponent> _profileStatTemplate;
    std::vector<Ref<SceneObject>> _profileStatLines;
    std::vector<ProfileStat> _profileStatParameters;
    std::shared_ptr<ProfileStatDataBase> _statData;
};

// Lets the player choose a name and an avatar, which count once they are saved.
class EditProfileDialogController : public BasePopupDialogController {
    DESCRIBED(EditProfileDialogController, BasePopupDialogController)
public:
    void OpenDialog() override;
    void UpdateUsername();
    void ToggleChangeMade(bool changeMade);
    virtual Task<void> Save();
    virtual void OnEditUsernameClick() = 0;
    // Scrolls it to the middle of the list, as far as the list goes.
    void FocusViewOnAvatar(const ProfileAvatar* profileAvatar);

protected:
    virtual void SetUpAvatar() = 0;
    virtual void SetUpAvatarSelection() = 0;

    Ref<Text> _usernameText;
    Ref<Button> _saveButton;
    Ref<ProfileAvatar> _currentProfileAvatar, _avatarTemplate;
    Ref<SceneObject> _avatarContentParent;
    Ref<ScrollView> _avatarScrollRect;

    bool _changeMade = false, _didSave = false;
    std::vector<Ref<ProfileAvatar>> _profileAvatars;
    Ref<ProfileAvatar> _selectedAvatar;
};

// Asks whether changes are to be saved. Its actions hold for one answer. Template: Profile/Kit/QuitEditing.
class QuitEditingProfileDialogController : public BasePopupDialogController {
    DESCRIBED(QuitEditingProfileDialogController, BasePopupDialogController)
public:
    Action OnSaveAction, OnQuitAction;

    void OnSaveClick() { Answer(OnSaveAction); }
    void OnQuitClick() { Answer(OnQuitAction); }
    void HideDialog() override;

private:
    void Answer(Action action);
};

}
