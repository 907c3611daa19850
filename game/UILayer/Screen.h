#pragma once

// Everything that the .cpp of a screen builds on. A screen is this file and its layout,
// data/screens/.../Mail.screen:
//
//     // The player's letters.
//     class MailLayer : public UILayerBase {
//         int GetTableViewCellsNumber(ControlId) override { return mails_->count(); }
//         void FillTableViewCellData(ControlId, KsTableViewCell& cell, int row) override
//         {
//             cell.setLabelString(Mail::Title, mails_->at(row).title);
//         }
//         void onButtonClicked(ControlId id, const char*, int row) override
//         {
//             switch (id) {
//             case Mail::Delete:
//                 return mails_->requestDelete(row);
//             case Mail::Back:
//                 return showUI(PageCenterMenu);
//             }
//         }
//         bool onReceiveNotifyMsg(NotificationMsg* msg) override
//         {
//             if (msg->id == DB::MailsChanged)
//                 getTableViewById(Mail::List)->reloadData();
//             return false;
//         }
//
//         DB::IMailHandler* mails_ = DB::handler<DB::IMailHandler>();
//     };
//     REGISTER_LAYER("MailMenu", MailLayer)
//
// `./check show MailMenu` opens it with the practice server's data.

#include "engine/actions/Action.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UILayer/ModelLayerBase.h"
#include "game/UILayer/ShadowLayerBase.h"
#include "game/UILayer/UILayerBase.h"
#include "game/UIManager/Controls.h"
#include "game/base/Screens.h"
