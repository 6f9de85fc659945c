#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Image;
struct Sprite;
class Text;
}

namespace Common {
struct EventRewardParameter;
}

namespace Snorb {

class CraftingService;
struct PrizesChangedArgs;

// Shows a first craft's reward in its bubble, in builds that pay one. Each argument may be none.
void ShowCraftReward(const EventRewardParameter* reward, SceneObject* bubble, SceneObject* iconParent);

// Base of what tells of possible crafts outside the crafting screen: of all Snorbels, or of the one that it was
// set up for. It follows the inventory by itself.
class CraftingSign : public Component {
    DESCRIBED(CraftingSign, Component)
public:
    void Setup(std::string characterName = {});

protected:
    void OnCreated() override;
    virtual void Refresh() = 0;
    bool IsAnythingCraftable() const;

    CraftingService* _craftingService = nullptr;
    std::string _characterName;
    Ref<SceneObject> _craftBadge;

private:
    void OnInventoryChanged(const PrizesChangedArgs&) { Refresh(); }
};

// A badge with the number of possible crafts. Template: Crafting/Notification.
class CraftingNotification : public CraftingSign {
    DESCRIBED(CraftingNotification, CraftingSign)
protected:
    void Refresh() override;

private:
    Ref<Text> _craftableAmount;
};

// Opens the crafting screen. Template: Crafting/Button.
class CraftButton : public CraftingSign {
    DESCRIBED(CraftButton, CraftingSign)
public:
    void OpenCraftingPage() { OpenFilteredCraftingPage({}); }
    void OpenFilteredCraftingPage(std::string_view characterName);

protected:
    void Refresh() override;

private:
    Ref<SceneObject> _rewardParent, _craftRewardBubble;
    Ref<Image> _buttonImage;
    Ref<Sprite> _craftableCharactersAvailableSprite, _noCraftableCharactersSprite, _disabledSprite;
    Ref<Text> _label;
    Color _craftableOutline, _noCraftableOutline; // of its letters, as its picture
    Ref<CraftingNotification> _craftingNotification;
};

}
