/*
 * Keeps the card's buffs in a fixed number of places, where 0 means free, and shows them with
 * icons and effects. The tags of icon and effect are computed from the place, so a buff stays in
 * its place until it is removed. A record's lists come in through updateBuffs, which passes over
 * entries meant for other cards. The place is written before anything is shown, so the list is
 * right even while there is no frame.
 */
#include "engine/base/Log.h"
#include "game/DBManager/common/Battle/BattleDataBase.h"
#include "game/GameLogic/FightScene/Cards/CardStruct.h"
#include "game/GameLogic/FightScene/Effects.h"
#include "game/GameLogic/FightScene/Skill/SkillLeadDataManager.h"
#include "names/tables/BuffDataBase.h"

#include <algorithm>

namespace UI {

// States of a buff that do more than show it.
constexpr int changesCard = 13; // the card looks like something else
constexpr int breaksSinging = 10, hidesCard = 13; // as debuffs

BuffDataBase CardStruct::rowOfBuff(unsigned buffId) const
{
    const auto row = BuffDataBase::find(buffId);
    if (!row)
        engine::log(engine::LogLevel::Error, " buff table don't have the table item! ID = %d ",
            static_cast<int>(buffId));
    return row;
}

bool CardStruct::haveBuff(unsigned buffId) const
{
    // As 0 marks a free place, asking for 0 tells whether one is left.
    return std::ranges::find(buffs_, buffId) != buffs_.end();
}

void CardStruct::addBuff(unsigned buffId)
{
    const auto free = std::ranges::find(buffs_, 0u);
    // A buff is held once at most, and when all places are taken a new one is dropped.
    if (buffId == 0 || haveBuff(buffId) || free == buffs_.end())
        return;
    *free = buffId;
    const auto row = rowOfBuff(buffId);
    // The place stays taken without a table row: the buff counts as held but is not shown.
    if (!row)
        return;
    showBuff(static_cast<int>(free - buffs_.begin()), row);
    if (row.debuffState() == breaksSinging || row.debuffState() == hidesCard)
        Skill::SkillLeadDataManager::getInstance()->removeSkillCasterLeadData(this);
}

void CardStruct::showBuff(int place, BuffDataBase row)
{
    if (!frame_)
        return;
    // Icon tags count down and effect tags count up: place 2 has FirstBuffIcon - 2 and
    // FirstBuffEffect + 2.
    auto* icon = part<KsImageControll>(FirstBuffIcon - place);
    if (icon && icon->changeImageSprite(row.icon().path("Icons/"), row.icon().index))
        icon->setVisible(true);
    if (row.debuffState() == hidesCard)
        showCardPicture(false);
    loadCardWing(CardIcon::WingStands);
    // The effect that stays follows the one with which it comes.
    const auto begins = Fight::effectOf(row.start());
    // Without a beginning there is no end to wait for, so the lasting effect starts at once.
    if (!begins)
        return playBuffLoopEffect(place, row);
    Fight::playOnce(frame_.get(), begins, { .tag = FirstBuffEffect + place, .scale = unscaled() },
        { this, [this, place, row] { playBuffLoopEffect(place, row); } });
}

void CardStruct::playBuffLoopEffect(int place, BuffDataBase row)
{
    if (!frame_)
        return;
    // The beginning had the same tag and must be gone before the lasting effect takes it over.
    frame_->removeChild(FirstBuffEffect + place);
    if (row.state() == changesCard)
        return startCardAvaterChange(row.loop());
    Fight::playForever(
        frame_.get(), Fight::effectOf(row.loop()), { .tag = FirstBuffEffect + place, .scale = unscaled() });
}

void CardStruct::startCardAvaterChange(const TablePicture& picture)
{
    const auto portrait = Fight::effectOf(picture);
    if (!portrait)
        return;
    if (engine::Node* ground = frame_->getDefaultSprite())
        ground->setVisible(false);
    frame_->removeChild(Portrait);
    // Under the Portrait tag, showCardPicture can hide and show the changed look like the usual
    // one.
    Fight::playForever(frame_.get(), portrait, { .z = 0, .tag = Portrait, .scale = unscaled() });
}

void CardStruct::showCardPicture(bool show)
{
    if (engine::Node* ground = frame_->getDefaultSprite())
        ground->setVisible(show);
    showPart(Portrait, show);
}

void CardStruct::removeBuff(unsigned buffId)
{
    const auto held = std::ranges::find(buffs_, buffId);
    if (buffId == 0 || held == buffs_.end())
        return;
    *held = 0;
    if (!frame_)
        return;
    const int place = static_cast<int>(held - buffs_.begin());
    showPart(FirstBuffIcon - place, false);
    frame_->removeChild(FirstBuffEffect + place);
    const auto row = rowOfBuff(buffId);
    if (row.debuffState() == hidesCard)
        showCardPicture(true);
    // The usual portrait was thrown away for the changed look, so the card is loaded anew and the
    // buffs still held are shown again. The closing effect is left out.
    if (row.state() == changesCard) {
        loadCardInfo();
        return refreshCardBuffShow();
    }
    Fight::playOnce(
        frame_.get(), Fight::effectOf(row.end()), { .tag = FirstBuffEffect + place, .scale = unscaled() });
}

void CardStruct::removeAllBuff()
{
    // Walks a copy, as removeBuff clears places in buffs_ meanwhile. Free places come as 0 and are
    // ignored there.
    if (isCardActive())
        for (const unsigned buff : std::array(buffs_))
            removeBuff(buff);
}

void CardStruct::refreshCardBuffShow()
{
    for (int place = 0; place < buffPlaces; ++place)
        if (buffs_[place] != 0)
            if (const auto row = rowOfBuff(buffs_[place]))
                showBuff(place, row);
}

bool CardStruct::isMeant(const DB::BuffData& buff) const
{
    return delegate_ && delegate_->getCardByIndex(buff.cardIndex, buff.myCard) == this;
}

void CardStruct::updateBuffs(const std::vector<DB::BuffData>& add, const std::vector<DB::BuffData>& del)
{
    // Additions go first, so a buff that stands in both lists ends up removed.
    for (const DB::BuffData& buff : add)
        if (isMeant(buff))
            addBuff(buff.buffId);
    for (const DB::BuffData& buff : del)
        if (isMeant(buff))
            removeBuff(buff.buffId);
}

void CardStruct::updateBuffForBattle(const DB::BattleDataBase& record)
{
    updateBuffs(record.buffAdd, record.buffDel);
}

void CardStruct::updateBuffForBattleEx(const DB::BattleDataBase& record)
{
    updateBuffs(record.buffAdd2, record.buffDel2);
}

} // namespace UI
