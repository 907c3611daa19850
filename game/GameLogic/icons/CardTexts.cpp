/*
 * Writes levels, attribute values, inherited attributes and hero names for labels, and gives the
 * colour that goes with a quality. The loaders that take a card reach their labels by id through
 * the given place and hide them when there is nothing to tell; those that get the label itself
 * leave out a null one. colorOfQuality and heroNames touch no control: they hand back a colour or
 * a string for the caller to use.
 */
#include "game/DBManager/common/CardInfo/HeroCardInfo.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/TextLists.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/motion/NumberShow.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/texts/Card.h"
#include "names/texts/Inherit.h"

namespace CardIcon {

constexpr engine::Color levelColor{ 255, 224, 116 };

void loadLanguageString(unsigned textId, UI::KsLabelControll* label)
{
    if (!label)
        return;
    label->setVisible(textId != 0);
    if (textId != 0)
        label->setTextId(textId);
}

static void showLevel(const char* format, unsigned level, UI::KsLabelControll* label)
{
    if (!label)
        return;
    label->setString(Base::format(format, level));
    label->setColor(levelColor);
    label->setVisible(true);
}

void loadClientLevel(unsigned level, UI::KsLabelControll* label)
{
    showLevel("LV %d", level, label);
}

void loadClientLevelWithMaxLevel(unsigned level, UI::KsLabelControll* label)
{
    showLevel("LV.%d", level, label);
}

void loadAttr(const DB::CardInfo* card, const stAttrInfoCtrl& ids, const UI::ControlAccess& place)
{
    place.showCtrlById({ ids.attack, ids.phyDefense, ids.magicDefense, ids.maxHp, ids.battleSum }, card);
    if (!card)
        return;
    const auto show = [&place](UI::ControlId id, unsigned text, double value) {
        place.setLabelString(id, DB::text(text, value));
    };
    show(ids.attack, Texts::CardAttack, card->getAttack());
    show(ids.phyDefense, Texts::CardPhyDefense, card->getPhyDefense());
    show(ids.magicDefense, Texts::CardMagicDefense, card->getMagicDefense());
    show(ids.maxHp, Texts::CardMaxHp, card->getMaxHp());
    show(ids.battleSum, Texts::CardMaxHp, static_cast<double>(card->cardBattleSum));
}

void loadInheritAttr(const DB::CardInfo* card, const stInheritAttrCtrl& ids, const UI::ControlAccess& place)
{
    // A null card or one of another type gives a null hero, so the count stays 0 and the group is
    // hidden.
    const auto* hero = dynamic_cast<const DB::HeroCardInfo*>(card);
    const unsigned count = hero && hero->isHero() ? hero->getInheritAttrCount() : 0;
    place.showCtrlById(ids.group, count > 0);
    if (count == 1) {
        const auto [type, value] = hero->findFirstValidInheritAttr();
        place.setLabelString(ids.name, DB::HeroCardInfo::getInheritNameByType(type));
        place.setLabelString(ids.value, base::numberSpecialShow(static_cast<long long>(value)));
    } else if (count > 1) {
        place.setLabelString(ids.name, DB::text(Texts::InheritMany));
        place.setLabelString(ids.value, Base::format("X%u", count));
    }
}

engine::Color colorOfQuality(unsigned quality)
{
    constexpr engine::Color colors[] = { { 255, 255, 255 }, { 0, 255, 0 }, { 110, 170, 255 },
        { 255, 120, 250 }, { 255, 160, 60 } };
    // Quality counts from 1: 0 and 1 both give white, 3 gives the third entry, and 9 is held at 5,
    // the last one.
    return colors[std::clamp<std::size_t>(quality, 1, std::size(colors)) - 1];
}

std::string heroNames(const std::string& cards, const std::function<bool(unsigned heroId)>& isBright,
    const char* bright, const char* plain)
{
    std::string names; // no line begins with a comma, which goes with the name before it
    // Each name after the first begins by writing the comma and the end of the colour for the one
    // before it. Ids without a row in the table are skipped.
    for (const std::string& id : DB::piecesOf(cards, ";"))
        if (const auto card = CardBaseDataBase::find(DB::numberOf(id)))
            names += Base::format("%s[color:%s]%s", names.empty() ? "" : ",[color] ",
                isBright(card.heroId()) ? bright : plain, DB::text(card.nameId()));
    // The last name still has its colour open. An empty result stays empty, so that callers can
    // test for it.
    return names.empty() ? names : names + "[color]";
}

} // namespace CardIcon
