/*
 * Fills a window with the details of one card: values, skills, story, combinations and wings,
 * partly spread over tabs. showCard() runs the loaders on install and again on notifications, so
 * they must bear repeating; they read card_ without testing it and rely on their callers for that.
 * The line-up button either opens the list of heroes or sends a request through the handler and
 * locks the buttons until the answer arrives.
 */
#include "game/GameLogic/MainMenuScene/Card/Cardback.h"

#include "game/DBManager/common/CardInfo/CardAttrType.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/GameLogic/MainMenuScene/Card/CardGrowth.h"
#include "game/GameLogic/MainMenuScene/Card/LineUpChange.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/UILayer/Screen.h"
#include "names/Cardback.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/ReincarnationDataBase.h"
#include "names/texts/Change.h"
#include "names/texts/Inherit.h"
#include "names/texts/Quality.h"
#include "names/texts/Rebirth.h"
#include "names/texts/Skill.h"
#include "names/texts/Wing.h"

namespace UI {

constexpr engine::Color dim{ 44, 21, 15 };
constexpr int dimness = 255;
// The same two colours are written as tags in the texts below, #1F8A3A for active and #78685C for
// inactive; change them together.
constexpr engine::Color active{ 31, 138, 58 }, inactive{ 120, 104, 92 };

void CardBackLayer::onInstall()
{
    ModelLayerBase::onInstall();
    onOpenModelLayerAction(Cardback::Window, dim, dimness);
    showCard();
}

void CardBackLayer::showCard()
{
    if (!card_)
        return;
    loadCardInfo();
    loadCardLocationInfo();
    loadCardSkillInfo();
    loadButton();
    loadCardAttr();
    loadCardCombination();
    // The wings need at least one change, for the tab as well as for the loader, which uses
    // changes - 1 as an index.
    showCtrlById(Cardback::WingTab, card_->changes != 0);
    if (card_->changes != 0)
        loadCardWingInfo();
}

void CardBackLayer::onLayerShow(engine::Object* tab, engine::Object*)
{
    const int index = engine::intOf(tab);
    // The opener passes the index of the tab to start on; one without a tab falls back to the
    // first.
    tablistSelected(Cardback::Tabs, getTabListById(Cardback::Tabs)->getTabByIndex(index) ? index : 0);
}

void CardBackLayer::onTablistSelected(ControlId, int, KsCheckButton& tab)
{
    constexpr struct {
        ControlId tab, panel;
    } panels[] = {
        { Cardback::ValuesTab, Cardback::Values },
        { Cardback::SkillTab, Cardback::Skill },
        { Cardback::StoryTab, Cardback::Story },
        { Cardback::WingTab, Cardback::Wings },
    };
    // Goes through the whole table, so that the panel of the former tab is hidden in the same
    // pass.
    for (const auto& each : panels)
        showCtrlById(each.panel, tab.getControlId() == each.tab);
    if (tab.getControlId() == Cardback::SkillTab)
        showSkillTableIndex();
}

void CardBackLayer::loadCardInfo()
{
    CardIcon::loadCardIcon(*card_, getImageById(Cardback::Portrait), 1);
    CardIcon::loadLanguageString(card_->getNameId(), getLabelById(Cardback::Name));
    CardIcon::loadLargeAttrType(card_->getAttrType(), getImageById(Cardback::Kind));
    CardIcon::loadStarLevel(card_->getStarLevel(), getImageById(Cardback::Stars), true);
    setLabelString(Cardback::Description, card_->getDescription());
}

// Where a hero fights best. A wise one has two such values.
void CardBackLayer::loadCardLocationInfo()
{
    const auto* hero = dynamic_cast<const DB::HeroCardInfo*>(card_.get());
    // Both tests count: the cast rules out other card classes, and isHero() rules out a
    // HeroCardInfo that is no hero. The location controls are then left untouched.
    if (!hero || !hero->isHero())
        return;
    CardIcon::loadBigAttrType(hero->getAttrType(), getImageById(Cardback::Location), 1);
    setLabelString(Cardback::LocationKind, DB::getCardTypeNameByAttr(hero->getAttrType()));
    std::vector<DB::CardAttrAddition> additions;
    hero->getLocationAttrAdditions(additions);
    // An intellect hero needs exactly two additions, others at least one. With a single addition
    // an intellect hero gets no location text.
    const bool isKnown =
        hero->getAttrType() == DB::Attr_Intellect ? additions.size() == 2 : !additions.empty();
    if (isKnown)
        CardIcon::loadLanguageString(
            hero->getResData().locationTextId(), getLabelById(Cardback::LocationText));
}

void CardBackLayer::loadCardAttr()
{
    // The types of what can be inherited; 0 cannot.
    enum { None, Attack, PhyDefense, MagicDefense, MaxHp, HardHit, Tenacity, Jink, HitValue };
    const auto* hero = dynamic_cast<const DB::HeroCardInfo*>(card_.get());
    // Splits a total into the card's own part and the inherited one: 1200 with 200 inherited shows
    // 1000 and +200. Without a hero card, or with type None, nothing is looked up, the full total
    // is shown and the second label is emptied.
    const auto show = [&](ControlId value, ControlId part, double sum, unsigned type) {
        const auto inherited = static_cast<long long>(hero && type ? hero->getIneritValue(type) : 0);
        setLabelString(value, static_cast<long long>(sum) - inherited);
        setLabelString(part, inherited ? "+" + std::to_string(inherited) : "");
    };
    // Lets the whole-number getters share the double parameter of show().
    const auto number = [](unsigned long long value) { return static_cast<double>(value); };
    show(Cardback::Value[0], Cardback::Inherited[0], card_->getPower(), None);
    show(Cardback::Value[1], Cardback::Inherited[1], card_->getAgility(), None);
    show(Cardback::Value[2], Cardback::Inherited[2], card_->getIntellect(), None);
    show(Cardback::Value2[0], Cardback::Inherited2[0], card_->getAttack(), Attack);
    show(Cardback::Value2[1], Cardback::Inherited2[1], card_->getPhyDefense(), PhyDefense);
    show(Cardback::Value2[2], Cardback::Inherited2[2], card_->getMagicDefense(), MagicDefense);
    show(Cardback::Value3[0], Cardback::Inherited3[0], card_->getMaxHp(), MaxHp);
    show(Cardback::Value3[1], Cardback::Inherited3[1], number(card_->getHardHit()), HardHit);
    show(Cardback::Value3[2], Cardback::Inherited3[2], number(card_->getHardDmgValue()), None);
    show(Cardback::Value4[0], Cardback::Inherited4[0], number(card_->getHitValue()), HitValue);
    show(Cardback::Value4[1], Cardback::Inherited4[1], number(card_->getTenacity()), Tenacity);
    show(Cardback::Value4[2], Cardback::Inherited4[2], number(card_->getJink()), Jink);
    constexpr engine::Color main{ 200, 60, 20 };
    // Highlights the card's main attribute. The subtraction relies on Value holding power, agility
    // and intellect in the order of the Attr_ constants, and the range test keeps other types from
    // indexing outside it.
    if (const unsigned type = card_->getAttrType(); type >= DB::Attr_Power && type <= DB::Attr_Intellect)
        getLabelById(Cardback::Value[type - DB::Attr_Power])->setColor(main);

    setLabelString(Cardback::Power, static_cast<long long>(card_->cardBattleSum));
    setLabelString(Cardback::Range, card_->getRange());
    // The cast comes after the addition, so fractions of the rates count: four rates of 1.5 would
    // show 6, not 4.
    setLabelString(Cardback::Growth,
        static_cast<long long>(
            card_->getPowerRate() + card_->getAgilityRate() + card_->getIQRate() + card_->getHpRate()));
    // 0 stands for no main inheritance, which also covers cards that are not heroes, and selects
    // the text for none.
    const unsigned mainType = hero && hero->isHero() ? hero->getMainInheritType() : 0;
    setLabelString(Cardback::MainInherited,
        mainType ? DB::HeroCardInfo::getInheritNameByType(mainType) : DB::text(Texts::InheritNone));
    const unsigned soul = hero && hero->isHero() ? hero->getSoul() : 0;
    showCtrlById(Cardback::SoulMark, soul != 0);
    setLabelString(Cardback::Soul, soul ? std::to_string(soul) : "");
}

// The values for all qualities; only that of the card's own is not grey.
static std::string valuesOf(const DB::CardCombination& combination, unsigned quality, bool isActive)
{
    // Grey tags are needed in an active line alone; an inactive one is grey as a whole through
    // setColor() in loadCardCombination().
    const auto gray = [isActive](const std::string& text) {
        return isActive ? "[color:#78685C]" + text + "[color]" : text;
    };
    std::string result;
    // Counts from 1 to match the quality. With quality 2 and three values in an active line, the
    // first, the third and both slashes are grey and the second keeps the colour of the line.
    unsigned each = 0;
    for (const std::string& value : combination.getCombinationAddValue()) {
        if (++each > 1)
            result += gray("/");
        result += each == quality ? value : gray(value);
    }
    return result;
}

void CardBackLayer::loadCardCombination()
{
    std::vector<DB::CardCombination> combinations;
    card_->getCombinations(combinations);
    showCtrlById(Cardback::CombinationsMark, !combinations.empty());
    // Runs over the lines of the window, not the combinations: spare lines are hidden, and
    // combinations beyond the last line are not shown.
    for (std::size_t i = 0; i < std::size(Cardback::Combination); ++i) {
        KsMultiLabel* line = getMultiLabelById(Cardback::Combination[i]);
        line->setVisible(i < combinations.size());
        if (i >= combinations.size())
            continue;
        const bool isActive = combinations[i].isActivated(card_->autoId);
        line->setColor(isActive ? active : inactive);
        line->setString(
            combinations[i].getDesc() + ' ' + valuesOf(combinations[i], card_->getQulity(), isActive));
    }
}

void CardBackLayer::loadCardWingInfo()
{
    constexpr int styles = 2, texts = 3;
    // Rows follow the wing style and columns the number of changes, both counted from 1: style 2
    // with 3 changes reads WingTwo3.
    constexpr unsigned wingTexts[styles][texts] = { { Texts::WingOne1, Texts::WingOne2, Texts::WingOne3 },
        { Texts::WingTwo1, Texts::WingTwo2, Texts::WingTwo3 } };
    CardIcon::loadIcon(*card_, getImageById(Cardback::Wing), true, 1);
    CardIcon::loadCardWing(card_.get(), getControllById(Cardback::Wing), CardIcon::WingMoves, 1.3f);
    const int style = card_->getResData().wingStyle();
    // An unknown style or a higher number of changes leaves the text as it is. That changes is not
    // 0 is ensured by showCard().
    if (style >= 1 && style <= styles && card_->changes <= texts)
        setLabelString(Cardback::WingText, DB::text(wingTexts[style - 1][card_->changes - 1]));
    loadRebornLabel();
}

// What the rebirths 3, 6 and 9 take, which change the wings. Cards that the player owns are green.
void CardBackLayer::loadRebornLabel()
{
    constexpr int step = 3;
    for (int i = 0; i < static_cast<int>(std::size(Cardback::Material)); ++i) {
        const int stage = (i + 1) * step;
        const auto row = ReincarnationDataBase::find(card_->getBaseId(), static_cast<unsigned>(stage));
        std::string names;
        for (int slot = 0; slot < ReincarnationDataBase::getBaseIDByIndexCount; ++slot) {
            // A slot that leads to no card is skipped, so it leaves no stray comma in the list.
            const auto material = CardBaseDataBase::find(row.getBaseIDByIndex(slot));
            if (!material)
                continue;
            // Relies on the quality texts following one another from QualityWhite, which is
            // quality 1; quality 3 takes the text two further on.
            const std::string name =
                DB::text(Texts::QualityWhite + material.quality() - 1) + DB::text(material.nameId());
            names += names.empty() ? "" : ", ";
            // Looked up by base id, so it is the kind of card that counts, not one particular
            // copy.
            names +=
                cards_->onGetCardInfoByBaseId(material.id()) ? "[color:#1F8A3A]" + name + "[color]" : name;
        }
        // A card without an entry for this stage gets an empty line.
        setLabelString(Cardback::Material[i], row ? DB::text(Texts::RebirthNeeds, stage, names) : "");
    }
}

// --- Line-up ----------------------------------------------------------------------------------------------

void CardBackLayer::loadButton()
{
    const UIMapInstance& pages = *UIMapInstance::shareInstance();
    // With the line-up page at position 0 the button is shown regardless and offers to change the
    // hero. Elsewhere it needs both a card that may take the selected place and the line-up page
    // as the last one.
    const bool isLineUp = pages.getUIByPos(0) == PageCardEquipInfo;
    showCtrlById(Cardback::LineUp,
        isLineUp || (cards_->mayTakeSelectedPlace(*card_) && pages.getLastUI() == PageCardEquipInfo));
    if (isLineUp) // he is in it already
        getButtonById(Cardback::LineUp)->setBtnTextId(Texts::ChangeHero);
}

void CardBackLayer::onClickExchangeHero()
{
    const unsigned char place = cards_->GetCurSelectedFightCardPalce();
    // These two marks outlive this window when it goes on to the list of heroes; close() resets
    // them to 0.
    cards_->setisAnimation(card_->autoId);
    cards_->setisAnimationButtonid(place);
    if (UIMapInstance::shareInstance()->getUIByPos(0) == PageCardEquipInfo) {
        // The recommendation is renewed before the page that lets the player choose is opened.
        cards_->recommendFightCard();
        showUI(PageCardchangeMenu);
        return destroyMyself();
    }
    // An occupied place needs an exchange with the card standing there, an empty one a plain
    // equip. Since either request may have been sent, the lock below names the messages of both.
    if (const DB::CardInfo* former = cards_->GetFightCard(place))
        cards_->requestExchangeFightCard(former->autoId, card_->autoId);
    else
        cards_->requestEquipCard(card_->autoId, place);
    // In the list below he would exchange somebody who has left his place by then.
    lockUntil({ Cardback::LineUp, Cardback::Close }, { DB::FightCardsExchanged, DB::FightCardEquipped });
}

void CardBackLayer::close()
{
    // Leaving without a change must clear what onClickExchangeHero() may have set.
    cards_->setisAnimation(0);
    cards_->setisAnimationButtonid(0);
    onCloseModelLayerAction(Cardback::Window);
}

void CardBackLayer::onButtonClicked(ControlId id, const char*, int)
{
    // Guards the cases below, which work on card_.
    if (!card_)
        return;
    switch (id) {
    case Cardback::LineUp:
        return onClickExchangeHero();
    case Cardback::Raise:
        return onClickUpgradeSkill();
    case Cardback::WhyNot:
        // The cap is tested first, so a capped card names its limit even if points are lacking
        // too.
        return screens().showMovingText(isCapped()
                ? DB::text(Texts::RebirthSkillCap, CardGrowth::getSkillLevelCap(*card_))
                : DB::text(Texts::SkillNoPoints));
    }
}

bool CardBackLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    switch (msg->id) {
    case DB::CardSkillUpgraded:
        // For the player's own card the success handling replaces the full refresh; a card shown
        // for others falls through to it.
        if (!isForOthers()) {
            onCardSkillUpgradeSuccess();
            break;
        }
        [[fallthrough]];
    case DB::CardsLoaded: // the line is back, and he may have learnt something
        // Needs no test of card_, as showCard() makes its own. The case below calls the loaders
        // directly and so has to test it first.
        showCard();
        getTableViewById(Cardback::Levels)->refreshVisibleCell();
        break;
    case DB::CardsUpdated:
        if (!card_)
            break;
        loadCardAttr();
        loadCardSkillInfo();
        getTableViewById(Cardback::Levels)->refreshVisibleCell();
        break;
    }
    // The breaks above leave just the switch, so messages handled there are passed on here as
    // well.
    followLineUpChange(*this, msg->id);
    return false;
}

REGISTER_LAYER("Cardback", CardBackLayer)

} // namespace UI
