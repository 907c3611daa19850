#include "names/ArenaShopEquip.h"
#include "game/DBManager/common/TextLists.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/MainMenuScene/Arena/ShopItemLayer.h"
#include "game/GameLogic/icons/EquipIcon.h"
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
    const DB::ArenaShopData* arenaGood(unsigned short index) const override
    {
        return arena_->onGetEquipDataByIndex(index);
    }

    void onInstall() override
    {
        ShopItemLayer::onInstall();
        const DB::BagEquip equip(DB::handler<DB::IBagEquipHandler>()->GetCurSelectedEquipBaseId(), 0);
        EquipIcon::loadEquipIcon(equip, getImageById(ArenaShopEquip::Icon), 1);
        setLabelString(ArenaShopEquip::Name, equip.getName());
        showAttributes(equip);
        const std::string heroes = suitedHeroes(equip.getBaseId());
        showCtrlById(ArenaShopEquip::HeroesGround, !heroes.empty());
        setLabelString(
            ArenaShopEquip::Heroes, heroes.empty() ? "" : DB::text(Texts::ExclusiveHeroes, heroes));
    }

    void showAttributes(const DB::BagEquip& equip)
    {
        std::vector<DB::stAttrDescFormat> lines = equip.getAttrUpInfo();
        std::erase_if(lines, [](const DB::stAttrDescFormat& line) { return line.value == 0; });
        lines.resize(std::size(ArenaShopEquip::Attribute));
        for (std::size_t i = 0; i < lines.size(); ++i) {
            const bool isShown = lines[i].value != 0;
            setLabelString(ArenaShopEquip::Attribute[i], isShown ? DB::text(lines[i].languageId) : "");
            setLabelString(ArenaShopEquip::Value[i], isShown ? std::to_string(lines[i].value) : "");
        }
    }

    // Those who fight for the player stand out.
    static std::string suitedHeroes(unsigned equipId)
    {
        constexpr unsigned equipment = 1;
        std::string names;
        for (const std::string& id :
            DB::piecesOf(speCombinationDataBase::find(equipId, equipment).cards(), ";")) {
            const CardBaseDataBase card = CardBaseDataBase::find(DB::numberOf(id));
            if (!card)
                continue;
            names += names.empty() ? "" : ", ";
            names += fights(card.heroId()) ? "[color:#00FF00]" : "[color:#B8B0A4]";
            names += DB::text(card.nameId()) + "[color]";
        }
        return names;
    }

    static bool fights(unsigned heroId)
    {
        constexpr unsigned char places = 5;
        for (unsigned char place = 1; place <= places; ++place)
            if (const auto* card = DB::handler<DB::ICardInfoHandler>()->GetFightCard(place);
                card && card->getResData().heroId() == heroId)
                return true;
        return false;
    }
};

} // namespace

REGISTER_LAYER("ArenaShopEquip", ArenaShopEquipLayer)

} // namespace UI
