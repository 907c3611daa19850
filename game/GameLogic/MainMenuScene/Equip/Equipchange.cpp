/*
 * Lets the player fill or change the slot that the handler holds as its target, from one list of
 * recommended pieces and one of worn pieces. The handler keeps both lists, so recommend has to run
 * before the rows are reloaded. A tap on a piece either hands it over as a material and returns at
 * once, or sends a request and locks the buttons until the server answers. That answer plays the
 * sound, leads back to the page before and may open a layer about combinations. The page before
 * decides much of this, from the marks on the rows to what choosing does.
 */
#include "names/Equipchange.h"
#include "game/DBManager/common/CardInfo/CardAttrType.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICombinationNoticeHandler.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/icons/EquipRow.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/EquipDataBase.h"
#include "names/texts/Equip.h"
#include "names/texts/Filter.h"

namespace UI {

constexpr AudioCommonType putOnSound = 55;

namespace {

// Chooses a piece for one slot of a hero: from the bag, or from another hero. The composition page asks here
// for a material.
class EquipHouseChangeLayer : public UILayerBase {
    enum Tab { WornTab, EquipsTab };

    void onInit() override
    {
        UILayerBase::onInit();
        setList(Equipchange::Worn,
            { .count = [this] { return static_cast<int>(equips_->getBagFightEquipCount()); },
                .fill = [this](KsTableViewCell& cell, int row) { FillBagEquip(cell, row); },
                .page = Equipchange::WornPage,
                .empty = { Equipchange::Empty, Equipchange::EmptyHint },
                .tabs = Equipchange::Tabs,
                .tab = WornTab });
        setList(Equipchange::Equips,
            { .count = [this] { return static_cast<int>(equips_->getRecommendEquipCount()); },
                .fill = [this](KsTableViewCell& cell, int row) { FillBagNoneEquip(cell, row); },
                .page = Equipchange::Page,
                .empty = { Equipchange::Empty, Equipchange::EmptyHint },
                .tabs = Equipchange::Tabs,
                .tab = EquipsTab });
    }

    // The openers tell what the hero is good at.
    void onLayerShow(engine::Object* attrType, engine::Object*) override
    {
        // Kept for the filter: recommend and showFilter both read it, so it has to be set before
        // either runs.
        attrType_ = static_cast<unsigned>(engine::intOf(attrType));
        showFilter();
        tablistSelected(Equipchange::Tabs, EquipsTab);
    }

    static int pageBefore() { return UIMapInstance::shareInstance()->getLastUI(); }

    // What the hero wears in the slot now.
    const DB::BagEquip* replaced() const
    {
        const DB::EquipPlace& target = equips_->getTargetEquipPlace();
        return equips_->getFightEquipByPlace(target.place, target.slot);
    }

    // --- Lists --------------------------------------------------------------------------------------------

    bool getCheckIsVisible() const
    {
        const int page = pageBefore();
        return page == PageCardEquipInfo ? replaced() != nullptr
                                         : page == PageEquiphouse || page == PageEquipcompose;
    }
    // The second test matters for the pages that pass without a worn piece: with an empty slot,
    // the first row may be marked as recommended while the compare button stays hidden.
    bool compares() const { return getCheckIsVisible() && replaced(); }

    void FillBagNoneEquip(const KsTableViewCell& cell, int row)
    {
        const DB::BagEquip* equip = equips_->getRecommendEquipByIndex(static_cast<unsigned>(row));
        if (!equip)
            return;
        showEquipRow(cell, *equip,
            { { Equipchange::Frame, Equipchange::Icon, Equipchange::Name }, Equipchange::Level,
                Equipchange::Attribute, {}, Equipchange::Count });
        // Cells are filled for changing rows, so the mark is set or hidden on each fill, not just
        // shown for the first row.
        cell.showCtrlById(Equipchange::Recommended, row == 0 && getCheckIsVisible());
        cell.showCtrlById(Equipchange::Compare, compares());
    }

    void FillBagEquip(const KsTableViewCell& cell, int row)
    {
        const DB::BagEquip* equip = equips_->getBagFightEquipmByIndex(static_cast<unsigned>(row));
        if (!equip)
            return;
        showEquipRow(cell, *equip,
            { { Equipchange::WornFrame, Equipchange::WornIcon, Equipchange::WornName },
                Equipchange::WornLevel, Equipchange::WornAttribute, Equipchange::Wearer });
        cell.showCtrlById(Equipchange::WornCompare, row != 0 && compares());
    }

    void showFilter()
    {
        if (showsAll_)
            setLabelString(Equipchange::FilterName, DB::text(Texts::FilterAll));
        else if (attrType_ >= DB::Attr_Power && attrType_ <= DB::Attr_Intellect)
            setLabelString(
                Equipchange::FilterName, DB::text(Texts::FilterPower + attrType_ - DB::Attr_Power));
    }

    // Passes 0 in place of the attribute while all pieces are shown; attrType_ itself is kept, so
    // a second tap on the filter returns to it.
    void recommend() { equips_->recommend(equips_->getTargetEquipPlace(), showsAll_ ? 0 : attrType_); }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        const auto index = static_cast<unsigned>(row);
        switch (id) {
        case Equipchange::Back:
            return showUI(pageBefore());
        case Equipchange::Filter:
            showsAll_ = !showsAll_;
            // The handler's list must be renewed before reloadLists, which takes its count and
            // rows from there.
            recommend();
            showFilter();
            return reloadLists();
        case Equipchange::Choose:
            return choose(equips_->getRecommendEquipByIndex(index));
        case Equipchange::WornChoose:
            return choose(equips_->getBagFightEquipmByIndex(index));
        case Equipchange::Compare:
            return compare(equips_->getRecommendEquipByIndex(index));
        case Equipchange::WornCompare:
            return compare(equips_->getBagFightEquipmByIndex(index));
        }
    }

    // Tells the other layer the piece by text, as the two kinds are found in different ways. A
    // worn piece of base id 1203 at place 2, slot 4 becomes "1203_2_4"; a stack in the bag with id
    // 57 becomes "57". A place of 0 means that nobody wears it.
    void compare(const DB::BagEquip* equip)
    {
        if (equip)
            showLayer("Equipcompare",
                equip->place ? Base::format("%u_%d_%d", equip->getBaseId(), equip->place, equip->slot)
                             : std::to_string(equip->id));
    }

    // Ends in one of three ways: a material is replaced without a request, the page is left
    // because nothing would change, or a request goes out and the buttons are locked. A missing
    // piece does nothing.
    void choose(const DB::BagEquip* equip)
    {
        if (!equip)
            return;
        if (pageBefore() == PageEquipcompose) {
            equips_->replaceMaterial(equip->id);
            return showUI(PageEquipcompose);
        }
        const DB::BagEquip* worn = replaced();
        // Compares kinds, not single pieces: with 1203 in the slot, another 1203 would make no
        // difference, so no request is sent.
        if (worn && worn->getBaseId() == equip->getBaseId())
            return showUI(pageBefore());
        // The last argument tells whether the chosen piece is on a hero now, in which case it has
        // to leave that one.
        if (worn)
            equips_->requestChangeEquip(worn, equip, equip->place != 0);
        else if (hasLevel(equip->getResData().needLevel(), Texts::EquipLevelTooLow))
            equips_->requestTakeOnEquip(equip->getBaseId(), equip->place, equip->slot, equip->place != 0);
        else
            return;
        // Whoever compares could exchange them there, too.
        lockUntil(
            { Equipchange::Choose, Equipchange::WornChoose, Equipchange::Compare, Equipchange::WornCompare },
            { DB::EquipExchanged, DB::EquipTakenOn });
    }

    // --- Answers ------------------------------------------------------------------------------------------

    // The piece may be on already. Another tap would take it off again.
    void askAnew() override
    {
        // Without a lost request the page stays, and the player may choose again.
        if (DB::requests().hasLost())
            showUI(pageBefore());
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::EquipExchanged:
        case DB::EquipTakenOn:
            // Leaves sound, page and combinations alone for such an answer.
            if (isForOthers())
                break; // a piece for another slot, perhaps of another hero
            // Set before showUI, so that it already holds when the page before opens.
            equips_->setOnIsTalkOn(true);
            AudioVarnInstance::shareInstance()->playCommonMusic(putOnSound);
            showUI(pageBefore());
            // Comes after the change of page, so that the layer opens over the page the player
            // returns to. The message carries the base id of the piece.
            showCombinations(static_cast<unsigned>(engine::intOf(msg->obj1.get())));
            break;
        case DB::EquipArrived:
            // New pieces may belong in the recommendation, so it is made again before the rows are
            // read.
            recommend();
            reloadLists();
            break;
        }
        return false;
    }

    // What the hero and his new piece make active together.
    void showCombinations(unsigned baseId)
    {
        auto* notice = DB::handler<DB::ICombinationNoticeHandler>();
        DB::CardInfo* card = cards_->GetFightCard(equips_->getTargetEquipPlace().place);
        if (!notice || !card)
            return;
        notice->setCardInfo(*card);
        // Built from the base id alone, which serves for both arguments, so no stack in the bag
        // has to be looked up.
        notice->setEquipInfo(DB::BagEquip(baseId, baseId));
        if (notice->getEquipActivatedCombinationNum() > 0)
            showLayer("Cardzuhe");
    }

    DB::IBagEquipHandler* equips_ = DB::handler<DB::IBagEquipHandler>();
    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    unsigned attrType_ = 0;
    bool showsAll_ = false;
};

} // namespace

REGISTER_LAYER("Equipchange", EquipHouseChangeLayer)

} // namespace UI
