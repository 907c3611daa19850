/*
 * Judges whether a card or a piece of equipment is worth a question before it is used up, and puts
 * that question. Both askToSpend overloads run through one template, which finds isPrecious and
 * nameOf by the type of the thing.
 */
#include "game/GameLogic/gates/Precious.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/Equip/BagEquip.h"
#include "game/DBManager/dbHandlers/CardEnchantHandler.h"
#include "names/texts/Spend.h"

namespace UI {

constexpr unsigned preciousQuality = 4;

static bool isEnchanted(const DB::CardInfo& card)
{
    // A card may have no record, or one with four zeros; neither counts as enchanted.
    const DB::CardEnchantAttr* attr =
        DB::handler<DB::CardEnchantHandler>()->getEnchantAttrByGuid(card.autoId);
    return attr && (attr->attack || attr->phyDefense || attr->magicDefense || attr->hp);
}

bool isPrecious(const DB::CardInfo& card)
{
    // Only heroes can be precious. The enchantment stands last, so the handler is asked only when
    // the card's own values have not decided.
    return card.isHero()
        && (card.getQulity() >= preciousQuality || card.getLevel() > 1 || card.getStarLevel() > 0
            || card.changes > 0 || isEnchanted(card));
}

bool isPrecious(const DB::BagEquip& piece)
{
    return piece.getLevel() >= preciousQuality || piece.getRank() > 0;
}

static std::string nameOf(const DB::CardInfo& card)
{
    return card.getName() + " Lv." + std::to_string(card.getLevel());
}

static std::string nameOf(const DB::BagEquip& piece)
{
    return piece.getRank() > 0 ? piece.getName() + " +" + std::to_string(piece.getRank()) : piece.getName();
}

template <class Things> static void askFor(LayerBase& layer, const Things& things, engine::Callback<> agreed)
{
    constexpr int mostNames = 4;
    std::string names;
    int count = 0;
    // Counting goes on after the fourth name: of six precious cards four are named, and the count
    // of 6 adds the dots.
    for (const auto& thing : things)
        if (isPrecious(*thing) && ++count <= mostNames)
            names += (count > 1 ? ", " : "") + nameOf(*thing);
    // Here the callback runs before askFor returns, otherwise not until the player agrees.
    if (count == 0)
        return agreed();
    layer.ask(DB::text(Texts::SpendAsk, count > mostNames ? names + "…" : names), std::move(agreed),
        BoxYes | BoxClose);
}

void askToSpend(LayerBase& layer, const DB::CardList& cards, engine::Callback<> agreed)
{
    askFor(layer, cards, std::move(agreed));
}

void askToSpend(LayerBase& layer, const std::vector<const DB::BagEquip*>& pieces, engine::Callback<> agreed)
{
    askFor(layer, pieces, std::move(agreed));
}

} // namespace UI
