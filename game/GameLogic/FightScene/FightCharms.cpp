/*
 * Puts charms on the battlefield as endless animations, takes them off again, and shows scores and
 * kill titles. A charm's sprite is found only by a tag computed from its id and cell, so sprites
 * have to be removed while the handler still lists their charm. Scores and titles are built as
 * rows of text and handed, with a container, to the remind handler.
 */
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICharmHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IRemindHandler.h"
#include "game/GameLogic/FightScene/Effects.h"
#include "game/GameLogic/FightScene/FightBaseLayer.h"
#include "game/GameLogic/FightScene/Skill/ISkill.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/FightTitleDataBase.h"
#include "names/texts/Score.h"

namespace UI {

constexpr engine::Color gold{ 255, 216, 0 }, green{ 0, 216, 0 };

// --- Charms -----------------------------------------------------------------------------------------------

// Below the tags of the loot, above that of a time stop.
static int tagOfCharm(const DB::CharmData& charm)
{
    static constexpr int firstTag = 10000;
    // Each id has room for 256 cells, so tags stay distinct while cell is below 256. Id 3 with
    // cell 5 gives 10000 + 768 + 5 = 10773, and id 4 begins at 11024.
    return firstTag + charm.id * 256 + charm.cell;
}

void FightBaseLayer::loadAllCharm(int opacity)
{
    // Loading again, say to go from opacity 100 to 255, would otherwise lay a second sprite with
    // the same tag over the first.
    clearAllCharm();
    for (const DB::CharmData& charm : charms_->getCharmList()) {
        const auto sprite = Fight::effectOf(charm.row.fly(), "");
        if (sprite)
            sprite->tint().setOpacity(opacity);
        Fight::playForever(getAllCardRootNodeCtrl(), sprite,
            { .position = charm.position, .z = 29, .tag = tagOfCharm(charm), .scale = 2 });
    }
}

void FightBaseLayer::clearAllCharm()
{
    if (engine::Node* battlefield = getAllCardRootNodeCtrl())
        for (const DB::CharmData& charm : charms_->getCharmList())
            battlefield->removeChild(tagOfCharm(charm));
}

bool FightBaseLayer::deleteCharm(unsigned char charmId, unsigned char cell)
{
    static constexpr int goesOffOnce = 1;
    const DB::CharmData* charm = charms_->getCharm(charmId, cell);
    // Charms of another kind stay on the field, and false tells the caller that nothing was
    // removed.
    if (!charm || charm->kind != goesOffOnce)
        return false;
    // The sprite goes first, because the tag is read from the handler's own entry, which must not
    // be used after the handler has deleted it.
    getAllCardRootNodeCtrl()->removeChild(tagOfCharm(*charm));
    return charms_->deleteCharm(charmId, cell);
}

// --- Scores and titles ------------------------------------------------------------------------------------

static void remind(engine::Node* container, const engine::RefPtr<engine::Node>& node)
{
    auto* reminders = DB::handler<DB::IRemindHandler>();
    if (ENGINE_CHECK(container && reminders))
        reminders->addRemindNode(container, node.get());
}

void FightBaseLayer::showCardFightScore(unsigned char kind, unsigned short value)
{
    const unsigned text = kind == 0 ? Texts::ScoreKill
        : kind == 1                 ? Texts::ScoreInstantKill
                                    : Texts::ScorePoints;
    remind(getFightScoreContainer(),
        Fight::inARow({ Fight::outlinedText(DB::text(text, value), 2, 30, gold),
            Fight::number("+" + std::to_string(value), "popyellownum.fnt") }));
}

void FightBaseLayer::onCardFightTitleChange(CardStruct& card)
{
    // The battle title is kept for campaign fights, the wave title is open to all. Both use the
    // same table with their own kill number, so one call can show two titles, and a number without
    // a row shows none.
    if (fight_->getFightType() == DB::CampaignFight && card.getBattleKillNumber() != 0)
        if (const auto row = FightTitleDataBase::find(card.getBattleKillNumber()))
            showTitle(card, row.fightTitleId(), row.fightSound());
    if (card.getWaveKillNumber() != 0)
        if (const auto row = FightTitleDataBase::find(card.getWaveKillNumber()))
            showTitle(card, row.waveTitleId(), row.waveSound());
}

void FightBaseLayer::showTitle(const CardStruct& card, unsigned textId, unsigned sound)
{
    // Text and sound are independent: a zero leaves out just the one it stands for.
    if (textId != 0)
        remind(getFightTitleContainer(), generateFightTitileNode(card.getCardName(), DB::text(textId)));
    if (sound != 0)
        AudioVarnInstance::shareInstance()->playCommonMusic(sound);
}

engine::RefPtr<engine::Node> FightBaseLayer::generateFightTitileNode(
    const std::string& name, const std::string& title) const
{
    const unsigned char font = Fight::headlineFont();
    return Fight::inARow(
        { Fight::outlinedText(name, font, 30, green), Fight::outlinedText(title, font, 30, gold) });
}

// Where the screen has no picture for it, the skill begins at once.
bool FightBaseLayer::showSpecialSkillCastRemind(Skill::ISkill* skill)
{
    if (skill)
        skill->start();
    return skill;
}

} // namespace UI
