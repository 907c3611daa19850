#pragma once

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/dbHandlers/CardSkillHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/UILayer/ModelLayerBase.h"

namespace UI {

// The back of a card, with all that is known of it. Its skill is raised here.
class CardBackLayer : public ModelLayerBase {
    void onInstall() override;
    void onLayerShow(engine::Object* tab, engine::Object*) override;
    void close() override;
    void onTablistSelected(ControlId, int, KsCheckButton& tab) override;
    void onButtonClicked(ControlId id, const char*, int) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

    void showCard();
    void loadCardInfo();
    void loadCardLocationInfo();
    void loadCardAttr();
    void loadCardCombination();
    void loadCardWingInfo();
    void loadRebornLabel();
    void loadButton();
    void onClickExchangeHero();

    // The skill, in CardBackSkill.cpp
    int GetTableViewCellsNumber(ControlId) override;
    void FillTableViewCellData(ControlId, KsTableViewCell& cell, int row) override;
    void loadCardSkillInfo();
    void loadNextSkillLevel(SkillDataBase skill);
    bool isCapped() const; // only a rebirth leads its skill on
    void showSkillTableIndex();
    void onClickUpgradeSkill();
    void onCardSkillUpgradeSuccess();

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    DB::CardSkillHandler* skills_ = DB::handler<DB::CardSkillHandler>();
    engine::RefPtr<DB::CardInfo> card_ = cards_->GetCardInfoByID(cards_->GetCurViewLargeCardGuid());
};

} // namespace UI
