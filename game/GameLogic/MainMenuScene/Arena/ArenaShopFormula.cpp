/*
 * Fills a shop pop-up for the formula now selected in the equipment handler: its portrait and
 * text, the attributes of the piece it makes, its materials and the level it needs. These are
 * drawn on install from the data tables and from the player's own bag and level. The price, the
 * buttons and the purchase are the work of the shared shop base, which gets this page's control
 * ids through the constructor and calls back for the arena's record of the formula.
 */
#include "names/ArenaShopFormula.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/MainMenuScene/Arena/ShopItemLayer.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "names/tables/EquipDataBase.h"
#include "names/texts/Any.h"
#include "names/texts/Formula.h"

namespace UI {

constexpr float formulaScale = 0.8f, materialScale = 0.625f, anyMaterialScale = 0.5f;
constexpr engine::Color owned{ 0, 255, 0 }, missing{ 160, 160, 160 };
constexpr engine::Color highEnough{ 255, 255, 255 }, tooLow{ 255, 0, 0 };

namespace {

// A formula that a shop offers: what it takes, and what comes of it.
class ArenaShopFormulaLayer : public ShopItemLayer {
public:
    ArenaShopFormulaLayer()
        : ShopItemLayer({ .buy = ArenaShopFormula::Buy,
            .shortOfHonour = ArenaShopFormula::ShortOfHonour,
            .shortOfLevel = ArenaShopFormula::ShortOfLevel,
            .price = ArenaShopFormula::Price,
            .honour = ArenaShopFormula::Honour,
            .merit = ArenaShopFormula::Merit,
            .gold = ArenaShopFormula::Gold })
    {
    }

private:
    // Lets the shared price and purchase code look among the arena's formulas. A null result is
    // allowed, since the base tests it before use.
    const DB::ArenaShopData* arenaGood(unsigned short index) const override
    {
        return arena_->onGetFormulaDataByIndex(index);
    }

    void onInstall() override
    {
        ShopItemLayer::onInstall();
        const DB::BagEquip formula(equips_->GetCurSelectedEquipBaseId(), 0);
        const EquipDataBase row = formula.getResData();
        EquipIcon::loadEquipPortraitByEquipInfo(formula,
            { .frame = ArenaShopFormula::Frame,
                .icon = ArenaShopFormula::Icon,
                .name = ArenaShopFormula::Name },
            *this, formulaScale);
        setLabelString(ArenaShopFormula::About, DB::text(row.descriptionId()));
        // The attributes are those of the finished piece, so they come from a second item built
        // from madeId and not from the formula itself.
        EquipIcon::loadAttributes(
            *this, DB::BagEquip(row.madeId(), 0).getAttrInfo(), ArenaShopFormula::Attribute);
        // The random formula shows the same general picture and text in each slot, and its slots
        // are not asked for a material class.
        for (unsigned slot = 0; slot < std::size(ArenaShopFormula::Material); ++slot)
            if (formula.getBaseId() == DB::BagEquip::randomFormula)
                showAnyMaterial(slot);
            else
                showMaterial(slot, formula.getComposeMaterial(slot));
        const unsigned level = DB::player().getLevel();
        setLabelString(ArenaShopFormula::NeedLevel, DB::text(Texts::FormulaNeedLevel, row.needLevel()));
        // Reaching the level is enough: with a needed level of 30, a player of level 30 sees white
        // and one of level 29 sees red.
        getLabelById(ArenaShopFormula::NeedLevel)->setColor(level < row.needLevel() ? tooLow : highEnough);
    }

    void showAnyMaterial(unsigned slot)
    {
        setLabelString(ArenaShopFormula::MaterialName[slot], DB::text(Texts::AnyMaterial));
        IconParts::setPicture(
            getImageById(ArenaShopFormula::MaterialIcon[slot]), "RandomMaterialIcon", anyMaterialScale);
        showCtrlById(ArenaShopFormula::AnyMaterial[slot], true);
    }

    void showMaterial(unsigned slot, unsigned equipClass)
    {
        // A slot names a class of equipment, not one piece, so the piece of the lowest rank stands
        // for the class. When no row is found the whole slot is hidden.
        const EquipDataBase material = equips_->getMinRankEquipData(equipClass);
        showCtrlById(ArenaShopFormula::Material[slot], static_cast<bool>(material));
        if (!material)
            return;
        EquipIcon::loadEquipPortraitByEquipData(material,
            { .frame = ArenaShopFormula::MaterialFrame[slot],
                .icon = ArenaShopFormula::MaterialIcon[slot],
                .name = ArenaShopFormula::MaterialName[slot] },
            *this, materialScale);
        constexpr bool onlyUnworn = true;
        // Pieces that are being worn do not count, so the name can stay grey although the player
        // has one on a card.
        const bool isOwned = equips_->getEquipCountByEquipClass(equipClass, onlyUnworn, nullptr) > 0;
        getLabelById(ArenaShopFormula::MaterialName[slot])->setColor(isOwned ? owned : missing);
    }

    DB::IBagEquipHandler* const equips_ = DB::handler<DB::IBagEquipHandler>();
};

} // namespace

REGISTER_LAYER("ArenaShopFormula", ArenaShopFormulaLayer)

} // namespace UI
