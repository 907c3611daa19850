/*
 * Shows one piece of equipment from the shop with its attributes and the heroes it is meant for.
 * The base class receives the ids of the price and purchase controls and asks this class for the
 * good through arenaGood; the rest is filled here. The piece shown comes from the equipment
 * handler's current selection, so that must be set before the page opens.
 */
#include "names/ArenaShopEquip.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/MainMenuScene/Arena/ShopItemLayer.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "names/tables/speCombinationDataBase.h"
#include "names/texts/Exclusive.h"

namespace UI {

namespace {

// A piece of equipment that a shop offers.
class ArenaShopEquipLayer : public ShopItemLayer {
public:
    ArenaShopEquipLayer()
        : ShopItemLayer({ .buy = ArenaShopEquip::Buy,
            .shortOfHonour = ArenaShopEquip::ShortOfHonour,
            .shortOfLevel = ArenaShopEquip::ShortOfLevel,
            .price = ArenaShopEquip::Price,
            .honour = ArenaShopEquip::Honour,
            .merit = ArenaShopEquip::Merit,
            .gold = ArenaShopEquip::Gold })
    {
    }

private:
    // Binds the shared page to the equipment list, in which the index counts.
    const DB::ArenaShopData* arenaGood(unsigned short index) const override
    {
        return arena_->onGetEquipDataByIndex(index);
    }

    void onInstall() override
    {
        // The base part is installed first, then the details are added.
        ShopItemLayer::onInstall();
        // A temporary piece built from the base id, used for display and gone when the method
        // ends.
        const DB::BagEquip equip(DB::handler<DB::IBagEquipHandler>()->GetCurSelectedEquipBaseId(), 0);
        EquipIcon::loadEquipIcon(equip, getImageById(ArenaShopEquip::Icon), 1);
        setLabelString(ArenaShopEquip::Name, equip.getName());
        EquipIcon::loadAttributes(
            *this, equip.getAttrInfo(), ArenaShopEquip::Attribute, ArenaShopEquip::Value);
        // Those who fight for the player stand out.
        constexpr unsigned equipment = 1;
        const auto fights = [](unsigned heroId) {
            return DB::handler<DB::ICardInfoHandler>()->hasFightCardByHeroType(heroId);
        };
        const std::string heroes = CardIcon::heroNames(
            speCombinationDataBase::find(equip.getBaseId(), equipment).cards(), fights, "#00FF00", "#B8B0A4");
        // Without heroes both the ground and the text disappear, so no empty frame is left.
        showCtrlById(ArenaShopEquip::HeroesGround, !heroes.empty());
        setLabelString(
            ArenaShopEquip::Heroes, heroes.empty() ? "" : DB::text(Texts::ExclusiveHeroes, heroes));
    }
};

} // namespace

REGISTER_LAYER("ArenaShopEquip", ArenaShopEquipLayer)

} // namespace UI
