/*
 * Spreads the record of a person over the controls of a row: card, stars, names, power, sex, rank
 * and VIP level. Beside that it turns a birthday into the reader's language and asks the handler
 * for a person's details by his id.
 */
#include "game/GameLogic/icons/PersonRow.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/dbHandlers/OtherPlayerInfoHandler.h"
#include "game/GameLogic/icons/ArenaCommon.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "names/texts/Date.h"

#include <cstdio>

namespace UI {

constexpr float cardScale = 0.8f;

void showPerson(const ControlAccess& place, const PersonControls& ids, const DB::OtherPlayerInfoBase& person)
{
    // Any value but 2 counts as a man here. The picture and the man and woman controls follow this
    // flag, while the line further down gets the value itself.
    const bool isWoman = person.getSex() == 2;
    CardIcon::clearCardIcon(place.getImageById(ids.card), cardScale);
    CardIcon::loadCardIconSGC(person.getPlayerCard(), place.getImageById(ids.card), cardScale);
    CardIcon::loadStarLevel(person.getPlayerCard().getStarLevel(), place.getImageById(ids.stars), true);
    place.setLabelString(ids.name, person.getNickName());
    place.setLabelString(ids.guild, person.getGuildName());
    place.setLabelString(ids.power, person.getTotalBattleValue());
    IconParts::setPicture(place.getImageById(ids.sex), isWoman ? "FemaleSprite" : "MaleSprite");
    place.showCtrlById(ids.man, !isWoman);
    place.showCtrlById(ids.woman, isWoman);
    ArenaCommon::loadMilitaryRank(person.getMilitaryRank(), place.getImageById(ids.rank), true);
    // Level 3 asks for "PlayerVip3". If the table has no such row, the control keeps the picture
    // it had.
    IconParts::setPicture(
        place.getImageById(ids.vip), "PlayerVip" + std::to_string(person.getOtherPlayerVipLevel()));
    if (KsUserMNS* line = place.getUserMNSById(ids.line)) {
        line->setMilitaryRank(person.getMilitaryRank());
        line->setNick(person.getNickName());
        line->setSex(person.getSex());
    }
}

std::string birthdayText(const std::string& birthday)
{
    unsigned year = 0, month = 0, day = 0;
    // "1990年5月3日" fills all three numbers. "1990-5-3" stops after the year with a count of 1, and
    // such a text is returned as it came. The last sign is not checked, since the count is already
    // 3 after the day.
    const bool isWhole = std::sscanf(birthday.c_str(), "%4u年%2u月%2u日", &year, &month, &day) == 3;
    return isWhole ? DB::text(Texts::DateOfBirth, year, month, day) : birthday;
}

void lookAt(const DB::OtherPlayerInfoBase& person)
{
    DB::handler<DB::OtherPlayerInfoHandler>()->viewPlayerInfo(person.getUserGuid());
}

} // namespace UI
