#include "names/Equip.h"
#include "game/DBManager/common/CardInfo/CardAttrType.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/GameLogic/gates/EquipStrengthening.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/Arrival.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/texts/Equip.h"
#include "names/texts/Essence.h"

#include <cstdio>
#include <iterator>

namespace UI {

constexpr unsigned essenceItem = 100;
constexpr AudioCommonType strengthenSound = 25;

namespace {

// One piece of equipment, and the way to its next rank. What a hero wears can be taken off or replaced.
class EquipLayer : public ModelLayerBase {
    void onLayerShow(engine::Object*, engine::Object*) override
    {
        showEquip();
    }

    // Looked up at each use: an answer of the server may replace it.
    const DB::BagEquip* equip() const
    {
        if (!isWorn())
            return equips_->getEquipByGuid(equips_->getChosenEquipGuid());
        return equips_->getFightEquipByGuid(Base::format("%u_%d_%d", equips_->getChosenEquipBaseId(),
            equips_->getCardTicoPlace(), equips_->getEquipTicoPlace()));
    }
    bool isWorn() const { return equips_->getOnEquipStrongOption() == 1; }

    // --- What it shows ------------------------------------------------------------------------------------

    void showEquip()
    {
        const DB::BagEquip* shown = equip();
        if (!shown)
            return;
        const EquipDataBase row = shown->getResData();
        EquipIcon::loadEquipIcon(*shown, getImageById(Equip::Icon), 1);
        setLabelString(Equip::Name, shown->getName());
        setLabelString(Equip::Rank, DB::BagEquip::getRankLanguageString(row.rank()));
        setLabelString(Equip::Description,
            DB::text(row.nextId() ? row.descriptionId() : unsigned(Texts::EquipRankFull)));
        EquipIcon::loadExclusiveCardTip(row.id(), getMultiLabelById(Equip::Heroes));
        showAttributes(*shown);
        showCost(row);
        showCtrlById({ Equip::TakeOff, Equip::Replace }, isWorn() && equips_->getIsCanShowBtn());
    }

    void showAttributes(const DB::BagEquip& shown)
    {
        std::vector<DB::stAttrDescFormat> lines = shown.getAttrUpInfo();
        std::erase_if(lines, [](const DB::stAttrDescFormat& line) { return line.value == 0; });
        lines.resize(std::size(Equip::Attribute));
        for (std::size_t i = 0; i < lines.size(); ++i) {
            const auto& [name, value, next] = lines[i];
            const bool rises = next > value;
            setLabelString(Equip::Attribute[i], value ? DB::text(name) : "");
            setLabelString(Equip::Value[i], value ? std::to_string(value) : "");
            setLabelString(Equip::Rise[i], rises ? "+" + std::to_string(next - value) : "");
            showSwelling(getControllById(Equip::Rise[i]), rises);
        }
    }

    void showCost(EquipDataBase row)
    {
        const EquipStrenthenDataBase cost = DB::strengthenCostOf(row);
        const bool canRise = row.nextId() != 0 && cost;
        showCtrlById(
            { Equip::CostPlate, Equip::Essence, Equip::Coin, Equip::Gold, Equip::Strengthen }, canRise);
        if (!canRise)
            return;
        const unsigned essence = equips_->getEssenceVale();
        setLabelString(Equip::Essence,
            DB::text(cost.essence() > essence ? Texts::EssenceShort : Texts::EssenceCost, cost.essence(),
                essence));
        showPrice(*this, Equip::Gold, cost.gold());
        getSubScriptById(Equip::Affordable)->setInt(affordableRanks(row));
    }

    // How often in a row the player can pay.
    int affordableRanks(EquipDataBase row) const
    {
        unsigned gold = 0, essence = 0;
        int ranks = 0;
        for (; row && row.nextId() != 0; row = EquipDataBase::find(row.nextId())) {
            const EquipStrenthenDataBase cost = DB::strengthenCostOf(row);
            gold += cost.gold();
            essence += cost.essence();
            if (!cost || !hasGold(gold) || essence > equips_->getEssenceVale())
                break;
            ++ranks;
        }
        return ranks;
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        const DB::BagEquip* shown = equip();
        if (!shown)
            return;
        switch (id) {
        case Equip::Strengthen:
            return strengthen(*shown);
        case Equip::TakeOff:
            equips_->requestUndoEquip(shown);
            return;
        case Equip::Replace:
            return replace(*shown);
        }
    }

    void close() override
    {
        equips_->setisBagAnimation(0);
        equips_->setOnEquipStrongOption(0);
        notifyMsg(EquipDetailClosed, this);
        onScaleOutAction();
    }

    void strengthen(const DB::BagEquip& shown)
    {
        const EquipStrenthenDataBase cost = DB::strengthenCostOf(shown.getResData());
        if (!canPay(cost.gold()))
            return;
        if (cost.essence() > equips_->getEssenceVale()) {
            equips_->setChosenEquipBaseId(shown.getBaseId());
            return showLayer("BuyItem", essenceItem, isWorn() ? "1" : "0");
        }
        constexpr int paysWithEssence = 0;
        equips_->RequestEquipStrong(shown.getBaseId(), paysWithEssence, isWorn(), equips_->getCardTicoPlace(),
            equips_->getEquipTicoPlace());
        lockUntil(Equip::Strengthen, { DB::EquipStrengthened });
        AudioVarnInstance::shareInstance()->playCommonMusic(strengthenSound);
    }

    void replace(const DB::BagEquip& shown)
    {
        const DB::EquipPlace place{ shown.place, shown.slot };
        switch (equips_->getEquipAttrType()) {
        case DB::Attr_Power:
            equips_->recommendPowerEquipByPlace(place);
            break;
        case DB::Attr_Agility:
            equips_->recommendAgilityEquipByPlace(place);
            break;
        case DB::Attr_Intellect:
            equips_->recommendIntellectEquipByPlace(place);
            break;
        }
        equips_->SetCurSelectedEquipPalce(shown.id);
        equips_->setCardPlace(place.place);
        equips_->setEquipPlace(place.slot);
        showUI(PageEquipchange);
    }

    // --- Answers ------------------------------------------------------------------------------------------

    // The server names the piece anew, by its key.
    void takeStrengthened()
    {
        unsigned baseId = 0, place = 0, slot = 0;
        std::sscanf(equips_->getChosenNewEquipString().c_str(), "%u_%u_%u", &baseId, &place, &slot);
        equips_->setChosenEquipBaseId(baseId);
        equips_->setChosenEquipGuid(baseId);
        equips_->setCardTicoPlace(static_cast<std::uint8_t>(place));
        equips_->setEquipTicoPlace(static_cast<std::uint8_t>(slot));
        equips_->setOnEquipStrongOption(place != 0);
        showEquip();
        showArrival(getImageById(Equip::Icon));
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::EquipStrengthened:
            takeStrengthened();
            break;
        case DB::EquipExchanged:
        case DB::EquipTakenOn:
        case DB::EquipTakenOff:
            close();
            break;
        }
        return false;
    }

    DB::IBagEquipHandler* equips_ = DB::handler<DB::IBagEquipHandler>();
};

} // namespace

REGISTER_LAYER("Equip", EquipLayer)

} // namespace UI
