#pragma once

namespace UI {

// The bus messages by which screens tell each other something; those of the handlers are DB::Notification.
enum ScreenMessage : int {
    BattleChosen = 1341, // a campaign fight begins
    VipDailyGiftSeen = 3935, // the player took it
    GainClosed = 4330, // the player has seen what he gained
    NewServerRewardsSeen = 4354,
    LoginAwardClosed = 4389,
    MallChestsWanted = 4405, // the open mall shows them
    QuickPurchaseClosed = 4410, // the screen that lacked a material goes on
};

} // namespace UI
