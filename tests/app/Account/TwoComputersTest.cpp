#include "engine/Text/Format.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

class TwoComputers : public GameFixture {
protected:
    TwoComputers() {
        game.AddSettings(
            Format(R"({{"local": {{"server": {{"file": "{0}/server.db"}}}}}})", profile.Folder()));
    }
    void GoToOther() { game.GoTo(profile.Folder() + "/other"); }
    void GoToFirst(TimeSpan closedFor = {}) { game.GoTo(profile.Folder(), closedFor); }
};

}

TEST_F(TwoComputers, AnOfferThatComesOnceComesToNone) {
    Play(R"(
        player 60
        menu
        expect ExplorerIcon/Plate 1d 23h
        sign_in
        restart 3d
        menu
        gone ExplorerIcon
        steps 600)");
    GoToOther();
    Play(R"(
        player 3
        menu
        sign_in
        expect Play Level 61
        steps 600
        menu
        gone ExplorerIcon)");
}
