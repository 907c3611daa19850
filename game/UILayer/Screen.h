#pragma once

// Everything that the .cpp of a screen builds on. A screen is its layout,
// data/screens/MainMenuScene/MailMenu.screen, and game/GameLogic/MainMenuScene/Mail/MailMenu.cpp: nothing else
// names it. This is how the code looks, in namespace UI:
//
//     // The player's letters.
//     class MailLayer : public UILayerBase {
//         void onInit() override
//         {
//             UILayerBase::onInit();
//             setList(MailMenu::Letters,
//                 { .count = [this] { return mails_->count(); },
//                     .fill = [this](KsTableViewCell& cell, int letter) { showLetter(cell, letter); },
//                     .page = MailMenu::Page,
//                     .empty = MailMenu::NoLetters });
//         }
//         void onButtonClicked(ControlId id, const char*, int letter) override
//         {
//             switch (id) {
//             case MailMenu::Delete:
//                 return ask(DB::text(Texts::MailDeleteAsk), [this, letter] { mails_->remove(letter); });
//             case MailMenu::Take:
//                 if (!hasRoomInBags())
//                     return;
//                 return mails_->requestTake(letter);
//             case MailMenu::Back:
//                 return leavePage();
//             }
//         }
//         bool onReceiveNotifyMsg(NotificationMsg* msg) override
//         {
//             if (msg->id == DB::MailsArrived)
//                 reloadLists();
//             return false;
//         }
//
//         DB::IMailHandler* mails_ = DB::handler<DB::IMailHandler>();
//     };
//     REGISTER_LAYER("MailMenu", MailLayer)
//
// `./check show MailMenu` opens it with the practice server's data.
//
// What screens have in common stands ready. Look here before you write it yourself:
//
//     a page, a pop-up, a bar            UILayerBase, ModelLayerBase, ShadowLayerBase
//     how a pop-up opens and closes      words in its layout: see ModelLayerBase.h. The simplest needs no code
//     a list, with columns, tabs or dots setList, reloadLists, slideRowOut: ListContent.h
//     a button that waits                each that asked for more than an answer does so by itself: one tap pays
//                                        once. For several, or a question, lockUntil right after the request
//     what opens with the answer         openWith, the same
//     a line that is back, a new day     askAnew asks again, or calls closeAfterLoss
//     answers that came too late         move nobody; where they praise a hero, ask isForOthers
//     a question                         ask; boxes with more answers: UI::Question in game/base/Screens.h
//     what the player has                DB::player(): game/DBManager/interface/IPlayerInfoHandler.h
//     gold, room, stamina, level         canPay, hasRoomInBags, hasStamina, hasLevel: GameLogic/gates/Gates.h
//     a price in white or red            showPrice: GameLogic/gates/Price.h
//     before something is used up        askToSpend: GameLogic/gates/Precious.h
//     another page, and the way back     showUI, leavePage
//     a page on which a card grows       openGrowth: GameLogic/gates/GrowthPages.h
//     into a fight, a duel               enterFight, challenge: GameLogic/gates/{Ways,Duels}.h
//     a button for a prize               showTakeButton: GameLogic/gates/TakeButton.h
//     time that runs out                 Countdown: GameLogic/motion/Countdown.h
//     a prize, a good, another player    showThing, showPerson, lookAt: GameLogic/icons/{ThingIcon,PersonRow}.h
//     goods of a shop, and buying them   showGood, lookAtShopGood: GameLogic/{icons/GoodRow,gates/ShopPurchase}.h
//     other icons, what moves            GameLogic/icons, GameLogic/motion

#include "engine/actions/Action.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UILayer/ModelLayerBase.h"
#include "game/UILayer/ShadowLayerBase.h"
#include "game/UILayer/UILayerBase.h"
#include "game/UIManager/Controls.h"
#include "game/base/Screens.h"
