/*
 * Sends the requests about card skills and looks up skill rows by group and level. The rows are
 * copied from the table into skills_ at the first lookup, and reset empties them, so the next
 * lookup fills them again. The highest level is found by probing that map, and a card counts as
 * fully raised when its own level equals it.
 */
#include "game/DBManager/dbHandlers/CardSkillHandler.h"

#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "names/tables/SkillDataBase.h"

namespace DB {

static constexpr unsigned keyOf(unsigned short skill, unsigned char level)
{
    // The level fills the low byte, so no two pairs share a key: skill 3 at level 2 gives 770.
    return skill * 256u + level;
}

void CardSkillHandler::registerProtocalPair()
{
    on("card.upgradeSkill", &CardSkillHandler::onSvrUpgradeSkill);
}

void CardSkillHandler::reset()
{
    skillPoints = 0;
    skills_.clear();
}

void CardSkillHandler::requestUpgradeSkill(unsigned cardId, unsigned materialId)
{
    request("card.upgradeSkill", { { "autoId", cardId }, { "materialAutoId", materialId } });
}

void CardSkillHandler::requestResetSkillPoint(unsigned cardId)
{
    request("card.upgradeSkill", { { "autoId", cardId } });
}

void CardSkillHandler::requestResetSkill(unsigned cardId)
{
    request("card.resetSkill", { { "autoId", cardId } });
}

bool CardSkillHandler::onSvrUpgradeSkill(unsigned code, Json::Value* answer)
{
    // Without an answer no message goes out; with one, listeners hear of a refusal as well as of a
    // success.
    if (!answer)
        return false;
    notify(code == 0 ? CardSkillUpgraded : CardSkillRefused);
    return code == 0;
}

void CardSkillHandler::initCacheSkillTable()
{
    for (const SkillDataBase row : SkillDataBase::all())
        skills_[keyOf(row.group(), static_cast<unsigned char>(row.level()))] = row;
}

SkillDataBase CardSkillHandler::getSkillData(unsigned short skill, unsigned char level)
{
    if (skills_.empty())
        initCacheSkillTable();
    const auto found = skills_.find(keyOf(skill, level));
    // An unknown pair yields an empty row, which tests as false; getMaxSkillLevel relies on this
    // to stop.
    return found != skills_.end() ? found->second : SkillDataBase();
}

unsigned char CardSkillHandler::getMaxSkillLevel(unsigned short skill)
{
    unsigned char level = 0;
    // Counts up to the first level without a row, so rows 1, 2 and 3 give 3 and no row for level 1
    // gives 0. The bound of 255 keeps level + 1 from wrapping to 0 in the cast.
    while (level < 255 && getSkillData(skill, static_cast<unsigned char>(level + 1)))
        ++level;
    return level;
}

bool CardSkillHandler::hasMaxSkillLevel(unsigned cardId)
{
    auto* cards = peer<ICardInfoHandler>();
    const CardInfo* card = cards ? cards->GetCardInfoByID(cardId) : nullptr;
    const SkillDataBase skill = card ? card->getCardSkillData() : SkillDataBase();
    // False as well for an unknown card or one without a skill row.
    return skill && skill.level() == getMaxSkillLevel(skill.group());
}

REGISTER_HANDLER(7, CardSkillHandler)

} // namespace DB
