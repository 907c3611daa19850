#pragma once

namespace UI {

// The bus messages by which screens tell each other something; those of the handlers stand in
// game/DBManager/interface.
enum ScreenMessage : int {
    PaymentDone = 21, // the channel has taken one
    PaymentLeft = 22, // the player came back from the channel without one
    ChestsClosed = 1181,
    FightCardMoved = 1262, // the player gave it another place
    ChestOpens = 1331,
    BattleChosen = 1341, // a campaign fight begins
    SkillEffectShown = 2602, // the values of a card with a new skill level
    InterceptReminded = 3315, // the hold-up was announced
    EscortTalkTouched = 3316, // the player has heard the escorted hero
    NextDuelAsked = 3325, // its fighters come to this battlefield
    EquipDetailClosed = 3413,
    MallRankGiftSent = 3910, // by mail
    ChestAnswered = 3927, // the pop-up shows what lay in it
    ChestsSeen = 3932, // the player closed that pop-up
    VipGiftSeen = 3934, // the player took that of a level
    VipDailyGiftSeen = 3935, // the player took it
    MallTabWanted = 3936, // [tab]
    VersusScreenGone = 4329, // the player sees the fight
    GainClosed = 4330, // the player has seen what he gained
    HeroesRested = 4347, // the next challenge may begin
    NewServerRewardsSeen = 4354,
    Camp1Chosen = 4366, // in the war of the two camps
    Camp2Chosen = 4367,
    LoginAwardClosed = 4389,
    AdvanceCardChanged = 4401, // the advance page works on another card
    MallChestsWanted = 4405, // the open mall shows them
    CardFinderUsed = 4406, // [hero, quality]; 0 for any
    QuickPurchaseClosed = 4410, // the screen that lacked a material goes on
};

} // namespace UI
