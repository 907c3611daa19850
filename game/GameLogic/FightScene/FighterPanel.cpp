/*
 * Fills a set of controls with one player's card, rank, name, power and sex picture. ownFighter
 * and otherFighter gather the same Fighter values from different player records, so showFighter
 * can draw either side without knowing which it is.
 */
#include "game/GameLogic/FightScene/FighterPanel.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/icons/ArenaCommon.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/UIManager/Controls.h"
#include "names/tables/CardBaseDataBase.h"

namespace UI {

void showFighter(
    const Fighter& fighter, const FighterControls& ids, const ControlAccess& place, float cardScale)
{
    static constexpr unsigned female = 2;
    // Without a card or its res data the image control is left as it is, not emptied.
    if (fighter.card && fighter.card->getResData())
        CardIcon::loadCardIconSGC(*fighter.card, place.getImageById(ids.card), cardScale);
    ArenaCommon::loadMilitaryRank(
        static_cast<unsigned char>(fighter.rank), place.getImageById(ids.rank), true);
    place.setLabelString(ids.name, fighter.name);
    place.setLabelString(ids.power, static_cast<long long>(fighter.power));
    // Every sex value other than 2 gets the male picture.
    if (ids.sex != 0)
        IconParts::setPicture(
            place.getImageById(ids.sex), std::string(fighter.sex == female ? "FemaleSprite" : "MaleSprite"));
}

Fighter ownFighter()
{
    static constexpr unsigned char leader = 1;
    const DB::PlayerInfo& player = DB::player();
    // The values follow the field order of Fighter. Rank and sex are both unsigned, so swapping
    // them would go unnoticed by the compiler.
    return { DB::handler<DB::ICardInfoHandler>()->GetFightCard(leader), player.getMilitaryRank(),
        player.getSex(), player.getNickName(), player.getTotalBattleValue() };
}

Fighter otherFighter(const DB::OtherPlayerInfoBase& player)
{
    // Fighter keeps a bare pointer to this card and does not own it, so use the result only while
    // the card exists.
    return { &player.getPlayerCard(), player.getMilitaryRank(), player.getSex(), player.getNickName(),
        player.getTotalBattleValue() };
}

} // namespace UI
