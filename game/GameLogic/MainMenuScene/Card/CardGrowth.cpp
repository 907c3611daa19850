/*
 * Works out how far a card can grow at its present number of rebirths, card.changes, and writes
 * its rebirth materials into a label. Nothing is kept between calls.
 */
#include "game/GameLogic/MainMenuScene/Card/CardGrowth.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "names/tables/ReincarnationAttrDataBase.h"
#include "names/tables/ReincarnationDataBase.h"
#include "names/tables/SkillDataBase.h"
#include "names/tables/SkillUpgradeDataBase.h"
#include "names/texts/Rebirth.h"

namespace CardGrowth {

constexpr unsigned levelsOfRebirth = 10, rebirths = 12;

unsigned getSkillLevelCap(const DB::CardInfo& card)
{
    return ReincarnationAttrDataBase::find(card.changes).skillLevelCap();
}

unsigned getSkillPoints(const DB::CardInfo& card)
{
    const SkillDataBase skill = card.getCardSkillData();
    const unsigned cap = getSkillLevelCap(card);
    unsigned points = 0;
    // Starts above the present skill level and needs a card level strictly higher than the row's:
    // a row with card level 20 counts from card level 21. A card without skill data gets 0.
    for (unsigned level = skill.level() + 1; skill && level <= cap; ++level)
        if (const auto row = SkillUpgradeDataBase::find(level); row && row.cardLevel() < card.getLevel())
            ++points;
    return points;
}

unsigned getLevelCap(const DB::CardInfo& card)
{
    // 10 before the first rebirth, 130 after the twelfth.
    return (card.changes + 1u) * levelsOfRebirth;
}

void loadMaterials(unsigned owned, unsigned needed, UI::KsLabelControll* label)
{
    if (!label)
        return;
    label->setString(DB::text(Texts::RebirthMaterials, owned, needed));
    label->setColor(owned < needed ? engine::Color{ 255, 255, 255 } : engine::Color{ 0, 255, 0 });
}

void loadRebirthMaterials(const DB::CardInfo& card, UI::KsLabelControll* label)
{
    const ReincarnationDataBase next = card.getRebornNextData();
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    if (!label || !cards)
        return;
    if (!next || card.changes >= rebirths)
        return label->setString(""), void();
    unsigned owned = 0;
    // Counts kinds, not copies. An ID of 0 is an empty place, and the card's own base ID is left
    // out.
    for (int i = 0; i < ReincarnationDataBase::getBaseIDByIndexCount; ++i)
        if (const unsigned id = next.getBaseIDByIndex(i);
            id != 0 && id != card.getBaseId() && cards->onGetCardInfoZhuanShengByBaseId(id))
            ++owned;
    // 2 for the first rebirth, 4 for the second, 6 for each later one.
    constexpr unsigned needed[] = { 2, 4, 6 };
    loadMaterials(owned, needed[std::min<unsigned>(card.changes, 2)], label);
}

} // namespace CardGrowth
