/*
 * Turns a skill row into a sentence: the effect type picks the text, and numbers and words from
 * the row fill its places. The arguments must keep the order and the kinds that each text expects,
 * so a text and its case change together. An effect type outside 1 to 12 gives an empty string.
 */
#include "game/GameLogic/MainMenuScene/Card/SkillEffect.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "names/tables/SkillDataBase.h"
#include "names/texts/Skill.h"

namespace UI {

std::string effectOf(SkillDataBase row)
{
    const int targets = row.param();
    const unsigned amount = row.amount();
    // The rate is a fraction, so 0.25 becomes 25.
    const double percent = row.rate() * 100.0;
    // The chance counts hundredths of a percent, and the division drops the rest: 2550 becomes 25.
    const int chance = row.chance() / 100;
    const auto text = [](unsigned id) { return DB::text(id); };
    switch (row.effectType()) {
    case 1:
        return DB::text(Texts::SkillEffect1, targets, amount, percent);
    case 2:
        return DB::text(Texts::SkillEffect2, targets,
            text(row.subKind() == 5 ? Texts::SkillAllies : Texts::SkillSelf), amount, percent);
    case 3:
        return DB::text(Texts::SkillEffect3, text(Texts::SkillDefense), percent);
    case 4:
        return DB::text(Texts::SkillEffect4, targets, amount, percent);
    case 5:
        // Sub-kind 3 has a text of its own with one more place, for secondParam, so it leaves
        // before the common text is built.
        if (row.subKind() == 3)
            return DB::text(Texts::SkillEffect5Lasting, targets, text(Texts::SkillAllies), amount, percent,
                row.secondParam());
        return DB::text(Texts::SkillEffect5, targets,
            text(row.subKind() == 5 ? Texts::SkillSelf : Texts::SkillAllies), amount, percent);
    case 6:
        return DB::text(Texts::SkillEffect6, text(Texts::SkillDefense), percent);
    case 7:
        return DB::text(Texts::SkillEffect7, targets, amount, percent);
    case 8:
        return DB::text(Texts::SkillEffect8, chance, row.secondAmount(), amount, percent);
    case 9:
        return DB::text(Texts::SkillEffect9, chance, percent);
    case 10:
        return DB::text(Texts::SkillEffect10, chance, amount, text(Texts::SkillShield), percent);
    case 11:
        return DB::text(Texts::SkillEffect11, chance, targets, amount, row.rate());
    case 12:
        return DB::text(Texts::SkillEffect12, targets, amount, percent, row.secondParam());
    }
    return {};
}

} // namespace UI
