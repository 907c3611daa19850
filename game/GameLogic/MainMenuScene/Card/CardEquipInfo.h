/*
 * Declares the line-up page as a layer driven from outside: the overrides receive taps, swipes,
 * requests for list cells and messages, and pass the work to the helpers. The place on view is
 * kept in m_nCurViewPlace, and list position, signs and equipment follow from it. Heroes and
 * opened systems are asked from the handlers at each redraw instead of being copied into members.
 */
#pragma once

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/IUpgradeGiftHandler.h"
#include "game/UILayer/UILayerBase.h"

#include <deque>

namespace UI {

// The line-up: the heroes that fight, what each of them wears, and the ways to make them stronger. Places
// count from 1 in the handlers and from 0 here.
class FightCardsChangeLayer : public UILayerBase {
    void onInstall() override;
    void onLayerShow(engine::Object* tab, engine::Object*) override;
    void onEnterLayer() override;
    void onTablistSelected(ControlId, int tab, KsCheckButton&) override;
    void onCheckButtonClicked(ControlId id, const char*, bool checked) override;
    void onButtonClicked(ControlId id, const char*, int) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

    // The places
    void loadHeroCardListIcon();
    void showPlace(int index);
    void loadCardDetailInfo(int index);
    void changeHero();
    // Brings list, handler and signs to a new place in one step; an index without a hero is
    // ignored.
    void SetOffsetPostion(int index, bool animated);
    void updateSelectedSign();
    void onSetStateCallBack(bool acceptsTaps);
    void onUpdateButtonState() { onSetStateCallBack(true); }
    void onFuncUpdateFightCards();

    // The cards, one on each page of the list
    std::vector<int> filledPlaces() const;
    int GetTableViewCellsNumber(ControlId) override;
    // row is a page of the list and not a place; filledPlaces translates between the two.
    void FillTableViewCellData(ControlId, KsTableViewCell& cell, int row) override;
    void onTableViewTouchEnded(ControlId, const engine::Touch& touch) override;
    void updateLeftCardInfo(const DB::CardInfo& card, KsTableViewCell& cell);
    static void onUpdateCardSkillInfo(const DB::CardInfo& card, const KsTableViewCell& cell);
    void onShowButtonState();
    void onShowSubScripTimes(const DB::CardInfo& card);
    void onUpdateFightStars();
    void onCheckFormationIsOpen();
    void onSetUsedFormationInfo();
    void openGrowthPage(ControlId id, const DB::CardInfo& card);
    void viewCard(const DB::CardInfo& card, const Base::Argument& tab);

    // The equipment, in FightCardsEquip.cpp
    void updateEquipInfo();
    void showSlot(int slot);
    void onClickEquip(int slot, const DB::CardInfo& card);
    void onEquipOne();
    std::vector<unsigned char> freeSlots();
    void showEquipChange();
    void onCalculatorAttributeChangesByEquipment(const DB::CardInfo& before, const DB::CardInfo& after);
    void onStoreAttributeChangesByEquipment(unsigned type, int change);
    void onShowAttributeChanges();

    unsigned level() const { return DB::player().getLevel(); }
    // The number by which the handlers know the place on view: index 0 gives 1.
    unsigned char place() const { return static_cast<unsigned char>(m_nCurViewPlace + 1); }

    // The handlers are fetched once, when the layer is constructed, and are not owned by it.
    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    DB::IBagEquipHandler* equips_ = DB::handler<DB::IBagEquipHandler>();
    DB::IUpgradeGiftHandler* gifts_ = DB::handler<DB::IUpgradeGiftHandler>();
    // Should name a filled place; when its hero is removed or exchanged away, onReceiveNotifyMsg
    // sets it back to 0.
    int m_nCurViewPlace = 0;
    struct AttributeChange {
        std::string text;
        bool rises;
    };
    std::deque<AttributeChange> changes_; // still to be shown
    engine::Timer showing_{ *this };
};

} // namespace UI
