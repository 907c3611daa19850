#include "names/FormulaMaterialExchange.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/icons/EquipRow.h"
#include "game/UILayer/Screen.h"

#include <set>

namespace UI {

constexpr unsigned lowLevel = 3;

namespace {

// Chooses the pieces that the random formula takes.
class RandFormulaMaterialExchangeLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(FormulaMaterialExchange::Equips,
            { .count = [this] { return static_cast<int>(equips_->getRecommendEquipCount()); },
                .fill = [this](KsTableViewCell& cell, int row) { showEquip(cell, row); },
                .page = FormulaMaterialExchange::Page,
                .empty = FormulaMaterialExchange::Nothing });
        const auto& chosen = equips_->getRandomFormulaMaterial();
        picked_.insert(chosen.begin(), chosen.end());
        startAnew();
        setCheckButtonStatus(FormulaMaterialExchange::UpToBlue, isAllPickBlueEquip());
        hideLayer("BottomMenu");
    }

    const DB::BagEquip* equipAt(int row) const
    {
        return equips_->getRecommendEquipByIndex(static_cast<unsigned>(row));
    }

    // After the bag has changed.
    void startAnew()
    {
        std::erase_if(picked_, [this](unsigned id) { return !equips_->getEquipByGuid(id); });
        equips_->recommendRandomFormulaMaterial();
        showPick();
    }

    void showPick()
    {
        reloadLists();
        setLabelStringWithFormat(FormulaMaterialExchange::Count, "%u", picked_.size());
    }

    void showEquip(const KsTableViewCell& cell, int row)
    {
        const DB::BagEquip* equip = equipAt(row);
        if (!equip)
            return;
        showEquipRow(cell, *equip,
            { { FormulaMaterialExchange::Frame, FormulaMaterialExchange::Icon,
                  FormulaMaterialExchange::Name },
                {}, FormulaMaterialExchange::Attribute, {}, FormulaMaterialExchange::Owned });
        // Of this very piece: a spare one is free, whoever wears another of its kind.
        const DB::CardInfo* wearer = cards_->GetFightCard(equip->place);
        cell.showCtrlById(FormulaMaterialExchange::Worn, wearer);
        cell.setLabelString(FormulaMaterialExchange::Wearer, wearer ? wearer->getName() : "");
        cell.showCtrlById(FormulaMaterialExchange::Picked, picked_.contains(equip->id));
    }

    bool isAllPickBlueEquip() const
    {
        const unsigned count = equips_->getRecommendEquipCount();
        for (unsigned row = 0; row < count; ++row)
            if (const DB::BagEquip* equip = equipAt(static_cast<int>(row));
                equip->getLevel() <= lowLevel && !picked_.contains(equip->id))
                return false;
        return count > 0;
    }

    void onCheckButtonClicked(ControlId, const char*, bool checked) override
    {
        for (unsigned row = 0; row < equips_->getRecommendEquipCount(); ++row) {
            const DB::BagEquip& equip = *equipAt(static_cast<int>(row));
            if (equip.getLevel() > lowLevel)
                continue;
            if (checked)
                picked_.insert(equip.id);
            else
                picked_.erase(equip.id);
        }
        showPick();
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case FormulaMaterialExchange::Confirm:
            equips_->setRandomFormulaMaterial({ picked_.begin(), picked_.end() });
            [[fallthrough]];
        case FormulaMaterialExchange::Back:
            return showUI(PageEquipcompose);
        }
        const DB::BagEquip* equip = equipAt(row);
        if (!equip)
            return;
        if (id == FormulaMaterialExchange::Choose)
            return toggle(*equip);
        equips_->viewEquip(*equip);
        showLayer("Equip");
    }

    void toggle(const DB::BagEquip& equip)
    {
        if (picked_.erase(equip.id) == 0)
            picked_.insert(equip.id);
        else if (equip.getLevel() <= lowLevel)
            setCheckButtonStatus(FormulaMaterialExchange::UpToBlue, false);
        showPick();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::EquipArrived)
            startAnew();
        return false;
    }

    DB::IBagEquipHandler* equips_ = DB::handler<DB::IBagEquipHandler>();
    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    std::set<unsigned> picked_;
};

} // namespace

REGISTER_LAYER("FormulaMaterialExchange", RandFormulaMaterialExchangeLayer)

} // namespace UI
