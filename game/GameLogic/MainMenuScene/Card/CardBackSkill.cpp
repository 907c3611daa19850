/*
 * Fills the skill part of the card's page and carries out a skill upgrade. loadCardSkillInfo shows
 * the present level and passes it to loadNextSkillLevel, which settles points, price and button;
 * the table lists the levels of the skill's group. onClickUpgradeSkill checks and sends the
 * request, and onCardSkillUpgradeSuccess refreshes power and table at once, the rest after the
 * effect. Apart from the row count and the scrolling, the methods expect card_ to be set.
 */
#include "game/GameLogic/MainMenuScene/Card/CardGrowth.h"
#include "game/GameLogic/MainMenuScene/Card/Cardback.h"
#include "game/GameLogic/MainMenuScene/Card/SkillEffect.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/Effect.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/base/ScreenPlace.h"
#include "names/Cardback.h"
#include "names/tables/CardLevelDataBase.h"
#include "names/tables/SkillDataBase.h"
#include "names/tables/SkillUpgradeDataBase.h"
#include "names/texts/Rebirth.h"
#include "names/texts/Skill.h"

namespace UI {

constexpr float iconScale = 0.625f;
constexpr int lastShownRow = 18;
constexpr engine::Color reached{ 74, 44, 24 }, missing{ 150, 138, 124 };
constexpr AudioCommonType successSound = 23;

void CardBackLayer::loadCardSkillInfo()
{
    // A card without skill data leaves the controls as they were.
    const SkillDataBase skill = card_->getCardSkillData();
    if (!skill)
        return;
    CardIcon::loadSkill(skill.id(), getImageById(Cardback::SkillIcon), iconScale);
    CardIcon::loadLanguageString(skill.nameId(), getLabelById(Cardback::SkillName));
    setLabelString(
        Cardback::SkillKind, DB::text(skill.kind() == 0 ? Texts::SkillActive : Texts::SkillPassive));
    setLabelStringWithFormat(Cardback::SkillLevel, "LV.%d", skill.level());
    loadNextSkillLevel(skill);
}

bool CardBackLayer::isCapped() const
{
    return card_->getCardSkillData().level() >= CardGrowth::getSkillLevelCap(*card_);
}

void CardBackLayer::loadNextSkillLevel(SkillDataBase skill)
{
    // A full skill counts as having no points, so the badges, the price and the button all follow
    // from the one number below.
    const bool isFull = skills_->hasMaxSkillLevel(card_->autoId);
    const int points = isFull ? 0 : static_cast<int>(CardGrowth::getSkillPoints(*card_));
    for (const auto badge : { Cardback::Points, Cardback::TabPoints })
        getSubScriptById(badge)->setInt(points);
    showCtrlById({ Cardback::Raise, Cardback::PointsLeft }, !isFull);
    showCtrlById({ Cardback::PriceFrame, Cardback::Gold, Cardback::Price }, points > 0);
    // Explains the disabled button when points are lacking; a full skill has no button to explain.
    showCtrlById(Cardback::WhyNot, !isFull && points == 0);
    enableCtrlById(Cardback::Raise, points > 0);
    if (isFull) {
        setLabelString(Cardback::NextLevel, DB::text(Texts::SkillFull));
        return;
    }
    // The full skill has returned above, so there is a next level to look up.
    const unsigned next = SkillUpgradeDataBase::find(skill.level() + 1u).shownLevel();
    // The cap is named before the other reasons, since it is what holds the skill back whatever
    // the card's level.
    setLabelString(Cardback::NextLevel,
        isCapped() ? DB::text(Texts::RebirthSkillCap, CardGrowth::getSkillLevelCap(*card_))
                   : DB::text(points > 0 ? Texts::SkillCanRise : Texts::SkillLocked, next));
    // Both are made signed so that the difference can go below zero and be cut off: 12 and 9 leave
    // 3, while 5 and 9 leave 0. Unsigned numbers would wrap to a huge value.
    const int earned = static_cast<int>(CardLevelDataBase::find(card_->getLevel()).skillPoints());
    const int spent = SkillUpgradeDataBase::find(skill.level()).cardLevel();
    setLabelString(Cardback::PointsLeft, DB::text(Texts::SkillLevelsLeft, std::max(0, earned - spent)));
    // The price depends on the present level, not the next. onClickUpgradeSkill must use the same
    // one.
    if (points > 0)
        showPrice(*this, Cardback::Price, priceOf(Price::SkillUpgrade, skill.level()));
}

// --- Levels -----------------------------------------------------------------------------------------------

int CardBackLayer::GetTableViewCellsNumber(ControlId)
{
    return card_ ? skills_->getMaxSkillLevel(card_->getCardSkillData().group()) : 0;
}

void CardBackLayer::FillTableViewCellData(ControlId, KsTableViewCell& cell, int row)
{
    const SkillDataBase skill = card_->getCardSkillData();
    // Rows count from 0 and levels from 1, so row 0 shows level 1.
    const SkillDataBase level = skills_->getSkillData(skill.group(), static_cast<unsigned char>(row + 1));
    if (!level)
        return;
    cell.setLabelString(Cardback::RowLevel, level.level());
    // The chance is stored in hundredths of a percent: 2500 is shown as 25.
    cell.setLabelString(Cardback::RowChance, DB::text(Texts::SkillChance, level.chance() / 100));
    cell.setLabelString(Cardback::RowEffect, effectOf(level));
    for (const auto id : { Cardback::RowChance, Cardback::RowEffect })
        cell.getLabelById(id)->setColor(skill.level() < level.level() ? missing : reached);
}

// The next level, below those that the card has.
void CardBackLayer::showSkillTableIndex()
{
    if (!card_)
        return;
    getTableViewById(Cardback::Levels)->reloadData();
    const int rows = GetTableViewCellsNumber(Cardback::Levels);
    // The present level is also the row of the next one: at level 3, row 3 shows level 4. The
    // other two bounds keep the row within the table, so level 10 of 10 stays on row 9.
    showTableViewCellAtIndex(Cardback::Levels,
        std::min<int>({ card_->getCardSkillData().level(), lastShownRow, rows - 1 }), false);
}

// --- Upgrade ----------------------------------------------------------------------------------------------

void CardBackLayer::onClickUpgradeSkill()
{
    // A hidden card is turned away before the price is looked at, so the player learns the real
    // reason.
    if (card_->hidden)
        return screens().showMovingText(DB::text(Texts::SkillCardMerged));
    if (!canPay(priceOf(Price::SkillUpgrade, card_->getCardSkillData().level())))
        return;
    skills_->requestResetSkillPoint(card_->autoId);
}

void CardBackLayer::onCardSkillUpgradeSuccess()
{
    // Disabled until the effect is over; loadCardSkillInfo then decides afresh whether another
    // upgrade is possible.
    enableCtrlById(Cardback::Raise, false);
    setLabelString(Cardback::Power, static_cast<long long>(card_->cardBattleSum));
    // The table is reloaded before the effect, so the new level's colour and the next row are in
    // place while it plays.
    showSkillTableIndex();
    AudioVarnInstance::shareInstance()->playCommonMusic(successSound);
    notifyMsg(SkillEffectShown);
    playEffect(*this, "CardSkillUpdateSuccess", Base::getWinMiddle() + engine::Point{ 10, 100 },
        { this, [this] {
             loadCardSkillInfo();
             getTableViewById(Cardback::Levels)->refreshVisibleCell(); // the card may follow after the answer
         } });
}

} // namespace UI
