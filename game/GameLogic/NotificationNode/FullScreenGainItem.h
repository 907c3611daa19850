#pragma once

#include "game/DBManager/common/CardInfo/CardInfo.h"
#include "game/GameLogic/NotificationNode/TouchGuard.h"

namespace UI {

// What the player has just got, or how a card has grown, over the whole screen until he touches it.
class CommonObtainLayer : public TouchGuard {
public:
    CommonObtainLayer();

    void ShowGainEquip(unsigned equipId);
    void ShowGainStarStone(unsigned short itemId, unsigned short starLevel);
    void ShowGainCard(unsigned cardId);
    void ShowUpgradeCard(const DB::CardInfo& before, const DB::CardInfo& after);

    bool touchBegan(const engine::Touch&) override;

private:
    void onInstall() override;
    void onUnInit() override;

    void ShowGaiZhangAnim(); // a stamp falls on the picture
    void ShowTagCallback();
    // After some seconds.
    void reveal(ControlId id, float after);
    void revealHint(ControlId id, float after);
    void showCardFace(const DB::CardInfo& card);
    void showGrowth(const DB::CardInfo& before, const DB::CardInfo& after);
};

} // namespace UI
