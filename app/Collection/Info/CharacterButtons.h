#pragma once
#include "engine/Scene/Component.h"
#include "player/Inventory/CharacterSource.h"

// What a player can do with one Snorbel, wherever it is shown.

namespace Engine {
class Text;
}

namespace Snorb {

struct CharacterResource;
class ClawMachineService;
class FavoriteService;
class LastChanceClawMachineService;
class ProgressService;
class SeasonClawMachineService;
class WishlistService;

// Spends a magnet on it. Template: Collection/MagnetButton.
class MagnetizeSnorbButton : public Component {
    DESCRIBED(MagnetizeSnorbButton, Component)
public:
    // The callback is run when the hunt has begun.
    void Setup(const CharacterResource& character, CharacterSource source, std::function<void()> callback);
    // Else its claw machine takes tokens, tickets or blue stars that the player has yet to earn, and the hunt may run out
    // before.
    bool HasPull() const;

protected:
    void OnCreated() override;

private:
    void ShowMagnets();
    void OnClicked();

    Ref<Text> _magnetsCountText;
    const CharacterResource* _character = nullptr;
    CharacterSource _source = CharacterSource::All;
    std::function<void()> _callback;
    ClawMachineService* _areaClaw = nullptr;
    ProgressService* _progress = nullptr;
    SeasonClawMachineService* _seasonClaw = nullptr;
    LastChanceClawMachineService* _lastChanceClaw = nullptr;
};

// Shows whether it is on one of the player's lists.
class CharacterListButton : public Component {
    DESCRIBED(CharacterListButton, Component)
public:
    void Setup(const CharacterResource& character);
    void SetButtonState(bool isOn);

protected:
    void OnCreated() override;
    virtual bool IsListed(const CharacterResource& character) const = 0;
    virtual void OnClicked(const CharacterResource& character) = 0;

private:
    Ref<SceneObject> _onObject, _offObject;
    const CharacterResource* _character = nullptr;
};

// Template: Collection/FavoriteButton.
class FavoriteSnorbButton : public CharacterListButton {
    DESCRIBED(FavoriteSnorbButton, CharacterListButton)
protected:
    bool IsListed(const CharacterResource& character) const override;
    void OnClicked(const CharacterResource& character) override;

private:
    FavoriteService* _favorites = nullptr;
};

// Adds it where there is room, and opens the wishlist either way. Template: Collection/WishlistButton.
class WishlistSnorbButton : public CharacterListButton {
    DESCRIBED(WishlistSnorbButton, CharacterListButton)
protected:
    bool IsListed(const CharacterResource& character) const override;
    void OnClicked(const CharacterResource& character) override;

private:
    WishlistService* _wishlist = nullptr;
};

}
