#include "names/Equipcompare.h"
#include "game/DBManager/common/TextLists.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/icons/EquipRow.h"
#include "game/UILayer/Screen.h"
#include "names/tables/EquipDataBase.h"
#include "names/texts/Equip.h"

namespace UI {

constexpr engine::Color worn{ 255, 255, 255 };

namespace {

// What a hero wears beside the piece that could take its place.
class EquipCompareLayer : public ModelLayerBase {
    struct Side {
        Id<KsImageControll> icon;
        Id<KsLabelControll> name, level, rank;
        const Id<KsLabelControll> (&attributes)[4], (&values)[4];
        Id<KsMultiLabel> heroes;
    };

    // The key of a worn piece, or the id of a stack in the bag.
    void onLayerShow(engine::Object* candidate, engine::Object*) override
    {
        other_ = engine::textOf(candidate);
        if (const DB::BagEquip* worn = wornPiece()) {
            wornId_ = worn->getBaseId();
            show(*worn,
                { Equipcompare::NowIcon, Equipcompare::NowName, Equipcompare::NowLevel, Equipcompare::NowRank,
                    Equipcompare::NowAttribute, Equipcompare::NowValue, Equipcompare::NowHeroes });
        }
        if (const DB::BagEquip* other = otherPiece())
            show(*other,
                { Equipcompare::ThenIcon, Equipcompare::ThenName, Equipcompare::ThenLevel,
                    Equipcompare::ThenRank, Equipcompare::ThenAttribute, Equipcompare::ThenValue,
                    Equipcompare::ThenHeroes });
    }

    // Looked up at each use: an answer of the server may replace them.
    const DB::BagEquip* wornPiece() const
    {
        const DB::EquipPlace& target = equips_->getTargetEquipPlace();
        return equips_->getFightEquipByPlace(target.place, target.slot);
    }
    const DB::BagEquip* otherPiece() const
    {
        const DB::BagEquip* worn = equips_->getFightEquipByGuid(other_);
        return worn ? worn : equips_->getEquipByGuid(DB::numberOf(other_));
    }

    void show(const DB::BagEquip& equip, const Side& side)
    {
        EquipIcon::loadEquipIcon(equip, getImageById(side.icon), 1);
        setLabelString(side.name, equip.getName());
        showNeededLevel(*this, side.level, DB::text(Texts::EquipNeedLevel), equip.getResData().needLevel());
        if (&equip == wornPiece())
            getLabelById(side.level)->setColor(worn); // it is worn, whatever it needs
        setLabelString(side.rank, equip.getRank());
        EquipIcon::loadAttributes(*this, equip.getAttrInfo(), side.attributes, side.values);
        EquipIcon::loadExclusiveHeroes(equip, getMultiLabelById(side.heroes));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        const DB::BagEquip* other = otherPiece();
        if (id != Equipcompare::Exchange || !other
            || !hasLevel(other->getResData().needLevel(), Texts::EquipLevelTooLow))
            return;
        equips_->requestChangeEquip(wornPiece(), other, other->place != 0);
    }

    // Whoever has asked, they can't be exchanged any more.
    bool haveChangedPlaces() const
    {
        const DB::BagEquip* worn = wornPiece();
        return !worn || worn->getBaseId() != wornId_ || !otherPiece();
    }

    // The page behind leads on.
    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id != DB::EquipExchanged || (isForOthers() && !haveChangedPlaces()))
            return false;
        screens().showMovingText(DB::text(Texts::EquipSwapped));
        destroyLayer(layerName());
        return false;
    }

    DB::IBagEquipHandler* equips_ = DB::handler<DB::IBagEquipHandler>();
    std::string other_;
    unsigned wornId_ = 0; // of the kind that was worn when they were compared
};

} // namespace

REGISTER_LAYER("Equipcompare", EquipCompareLayer)

} // namespace UI
