/*
 * Covers the scenery and displays of PveFightLayer: finding its controls, laying out the map,
 * marking waves and rounds, flying in the player's cards, announcing a skill and counting loot.
 * The type of the fight, asked from fight_, decides which map is used and whether wave marks and
 * loot are shown. initSmallMapShow has to choose the marks before updateSmallMapShow can colour
 * them. The loot callbacks all end in collect, which keeps the counters of loot_ that
 * initLostAndScoreData resets.
 */
#include "engine/actions/Action.h"
#include "engine/base/Scheduler.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/GameLogic/FightScene/Effects.h"
#include "game/GameLogic/FightScene/Pve/PVE.h"
#include "game/GameLogic/FightScene/Skill/ISkill.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/Controls.h"
#include "game/UIManager/UIManager.h"
#include "game/base/GameFiles.h"
#include "game/base/Random.h"
#include "game/base/Screens.h"
#include "names/PVE.h"
#include "names/tables/AbysmPalaceDataBase.h"
#include "names/tables/ActivityChallengeBase.h"
#include "names/tables/ArenaMapDataBase.h"
#include "names/tables/SkillDataBase.h"
#include "names/tables/SkillEffectDataBase.h"
#include "names/texts/Round.h"

#include <algorithm>

namespace UI {

// --- Controls ---------------------------------------------------------------------------------------------

KsControllBase* PveFightLayer::getAllCardRootNodeCtrl()
{
    return getControllById(PVE::Battlefield);
}
KsControllBase* PveFightLayer::getFightScoreContainer()
{
    return getControllById(PVE::Scores);
}
KsControllBase* PveFightLayer::getFightTitleContainer()
{
    return getControllById(PVE::Titles);
}
KsControllBase* PveFightLayer::getCoinLostCollectCtrl()
{
    return getControllById(PVE::CoinBox);
}
KsControllBase* PveFightLayer::getItemLostCollectCtrl()
{
    return getControllById(PVE::ItemBox);
}
KsControllBase* PveFightLayer::getCardLostCollectCtrl()
{
    return getControllById(PVE::CardBox);
}
KsControllBase* PveFightLayer::getEquipLostCollectCtrl()
{
    return getControllById(PVE::EquipBox);
}
KsControllBase* PveFightLayer::getBattleMapCtrl() const
{
    return getControllById(PVE::Map);
}
KsControllBase* PveFightLayer::getChangeOrderRootCtrl() const
{
    return getControllById(PVE::Order);
}

// The index is used as a subscript as it stands, so it must be a valid place of the side asked
// for.
KsControllBase* PveFightLayer::getCardRootCtrl(unsigned char index, bool mySide) const
{
    return getControllById(mySide ? PVE::MyCard[index] : PVE::EnemyCard[index]);
}

// --- The map ----------------------------------------------------------------------------------------------

template <class Row> static TablePicture anyMap()
{
    const auto rows = Row::all();
    // A random number of 10 with 4 rows takes row 2. The size is tested first, as an empty table
    // would mean a division by zero; it gives an empty picture instead.
    return rows.size() > 0 ? rows[Base::randNum() % rows.size()].map() : TablePicture();
}

// Unlike the other kinds of fight, a campaign battle has no random map: it takes the one of the
// first fight in its list.
static TablePicture campaignMap()
{
    auto* campaign = DB::handler<DB::IDuplicationHandler>();
    if (!ENGINE_CHECK(campaign))
        return {};
    const DB::ChallengeBattleInfo& battle = campaign->GetCurChallengeBattleInfo();
    const auto* fights = campaign->GetBattleFightList(battle.chapterId, battle.battleId, battle.difficulty);
    // A missing list and an empty one both give an empty picture, which generateBattleMap then
    // passes on to changeImageSprite.
    return fights && !fights->empty() ? fights->front().map() : TablePicture();
}

static TablePicture mapOf(int fightType)
{
    switch (fightType) {
    case DB::CampaignFight:
        return campaignMap();
    case DB::HeroChallengeFight:
        return anyMap<ActivityChallengeBase>();
    case DB::AbyssFight:
    case DB::WarFieldFight:
    case DB::WarFieldHeroFight:
        return anyMap<AbysmPalaceDataBase>();
    // Every kind of fight not named above draws from the arena maps.
    default:
        return anyMap<ArenaMapDataBase>();
    }
}

// The armies march over the same picture again and again.
void PveFightLayer::generateBattleMap()
{
    static constexpr int firstTag = 1, pictures = 3;
    static constexpr float overlap = 1;
    resetMapOriginPos();
    KsImageControll* map = getImageById(PVE::Map);
    const TablePicture picture = mapOf(fight_->getFightType());
    // If the picture cannot be set, the copies of an earlier map stay as they are.
    if (!ENGINE_CHECK(map) || !map->changeImageSprite(picture))
        return;
    for (int i = 0; i < pictures; ++i) {
        // Each copy has a fixed tag, so building the map again replaces the old copies and does
        // not pile new ones on top.
        map->removeChild(firstTag + i);
        const auto next = UIManager::loadSpriteWithSpriteId(picture.path(), picture.index);
        // Copies are stacked upwards, each one unit into the one below so that no gap shows. With
        // a height of 1000 they stand at 999, 1998 and 2997, the map itself being the lowest
        // picture.
        next->setPosition({ 0, (map->getContentSize().height - overlap) * static_cast<float>(i + 1) });
        map->add(next, 0, firstTag + i);
    }
}

// --- Waves and rounds -------------------------------------------------------------------------------------

void PveFightLayer::showRoundLabel(bool show)
{
    showCtrlById(PVE::Round, show);
}

void PveFightLayer::updateRoundLable(unsigned char round)
{
    // The label may be hidden from before, so it is shown again with each new round.
    showRoundLabel(true);
    setLabelString(PVE::Round, DB::text(Texts::Round, round));
    screens().showFightTalkLayer(-1, round);
}

void PveFightLayer::initSmallMapShow()
{
    const bool campaign = fight_->getFightType() == DB::CampaignFight, boss = fight_->isBossBattle();
    waveMarks_.clear();
    // Outside the campaign the list stays empty, and updateSmallMapShow then has nothing to mark.
    // In a boss battle the boss mark takes the third place.
    if (campaign)
        waveMarks_ = { PVE::Wave[0], PVE::Wave[1], boss ? PVE::BossWave : PVE::Wave[2] };
    // All four are hidden, also the one not chosen, because updateSmallMapShow only ever shows
    // marks.
    showCtrlById({ PVE::Wave[0], PVE::Wave[1], PVE::Wave[2], PVE::BossWave }, false);
    showCtrlById(PVE::WaveMap, campaign);
    updateSmallMapShow();
}

void PveFightLayer::updateSmallMapShow()
{
    // These values are the tags of the three child pictures in each mark.
    enum { Done = 1, Next, Now };
    unsigned char wave = 0, waves = 0;
    fight_->getBattleWaveInfo(&wave, &waves);
    // Bounded by both numbers: a battle of five waves still fills only three marks, and one of two
    // waves leaves the third hidden.
    for (std::size_t i = 0; i < std::min<std::size_t>(waves, waveMarks_.size()); ++i) {
        KsControllBase* mark = getControllById(waveMarks_[i]);
        if (!mark)
            continue;
        mark->setVisible(true);
        // Waves count from 1 and marks from 0. In wave 2 of 3, mark 0 is Done, mark 1 is Now and
        // mark 2 is Next.
        const int state = i + 1 < wave ? Done : i + 1 == wave ? Now : Next;
        for (const int tag : { Done, Next, Now })
            mark->showChildByTag(tag, tag == state);
    }
}

void PveFightLayer::playAllMyCardFlyInAni()
{
    // One starting point for each place, in the order of the card index.
    static constexpr engine::Point starts[places] = { { -65, 420 }, { -65, 0 }, { 705, 570 }, { 705, 420 },
        { 705, 0 }, { 705, 270 } };
    static constexpr unsigned landing = 72;
    for (unsigned char index = 0; index < places; ++index) {
        CardStruct* card = getCardStruct(true, index);
        if (!card || !card->isCardActive())
            continue;
        // The card is moved to its start at once, so the jump runs from there to its own place.
        card->setCardPosition(starts[index]);
        card->getCardRoot()->run(engine::jumpTo(0.6f, getCardOriginPos(index, true), -50, 1));
    }
    // The sound falls in the middle of the jumps. The reset comes at 0.3 + 0.5 = 0.8, after the
    // jumps of 0.6 have ended, so it does not cut them short.
    run(engine::sequence({ engine::delay(0.3f),
        engine::call([] { AudioVarnInstance::shareInstance()->playCommonMusic(landing); }),
        engine::delay(0.5f), engine::call(this, &PveFightLayer::ResetAllCardToBornPos) }));
}

// The skill begins when its picture has been seen.
bool PveFightLayer::showSpecialSkillCastRemind(Skill::ISkill* skill)
{
    // True means that the picture is on its way and will start the skill itself. On false nothing
    // was shown and the skill was not started, which is left to the caller.
    const unsigned id = skill ? skill->getSkillID() : 0;
    const TablePicture picture = SkillEffectDataBase::find(id).casterStart();
    KsImageControll* image = getImageById(PVE::Remind);
    if (!image || !Base::isValidSpriteFile(picture.file)
        || !image->changeImageSprite(picture.path("texiao/"), picture.index))
        return false;
    // Remembered before the picture is shifted, as the slide has to end where it stood.
    const engine::Point home = image->position();
    setLabelString(PVE::RemindText, DB::text(SkillDataBase::find(id).nameId()));
    showCtrlById(PVE::RemindText, true);
    image->setVisible(true);
    image->setPosition(home + Fight::onField(0.5f, 0));
    // The slide of 0.3 and the pause of 1 delay the skill by 1.3. The callback holds a counted
    // reference, so the skill stays alive until then.
    image->run(engine::sequence({ engine::easeOut(engine::moveTo(0.3f, home), 10), engine::delay(1),
        engine::hide(), engine::call([this, started = engine::RefPtr(skill)] {
            showCtrlById(PVE::RemindText, false);
            started->start();
        }) }));
    return true;
}

// --- Loot -------------------------------------------------------------------------------------------------

struct PveFightLayer::LootBox {
    ControlId box, label;
    // size is the scale at the peak; grow and shrink are the times to reach it and to return to 1.
    float size, grow, shrink; // how it greets what arrives
    unsigned sound;
};

void PveFightLayer::collect(unsigned& counter, unsigned amount, const LootBox& loot)
{
    static constexpr unsigned most = 65535;
    // The counter stops at the limit: 65530 and 10 more give 65535, not 65540.
    counter = std::min(counter + amount, most);
    setLabelString(loot.label, counter);
    // Times are stretched by the speed of the fight so that the greeting looks equally long at any
    // speed: at double speed 0.08 becomes 0.16, which passes in 0.08 again.
    const float pace = engine::scheduler().timeScale();
    for (const auto id : { loot.box, loot.label })
        if (KsControllBase* control = getControllById(id))
            control->run(engine::sequence(
                { engine::scaleTo(loot.grow * pace, loot.size), engine::scaleTo(loot.shrink * pace, 1) }));
    Fight::playOnce(getControllById(loot.box),
        UIManager::loadAnimateWithClientSpriteConfig("CollectBoxShineSprite"), { .z = -2 });
    AudioVarnInstance::shareInstance()->playCommonMusic(loot.sound);
}

void PveFightLayer::onEnemyLostCoin(unsigned short amount)
{
    // Coins get the smallest and shortest greeting, 0.08 in all against 0.14 for the other three.
    collect(loot_.coins, amount, { PVE::CoinBox, PVE::Coins, 1.3f, 0.04f, 0.04f, 29 });
}

void PveFightLayer::onEnemyLostItem(unsigned char count)
{
    collect(loot_.items, count, { PVE::ItemBox, PVE::Items, 1.5f, 0.08f, 0.06f, 34 });
}

void PveFightLayer::onEnemyLostCard(unsigned short count)
{
    collect(loot_.cards, count, { PVE::CardBox, PVE::Cards, 1.8f, 0.08f, 0.06f, 34 });
}

void PveFightLayer::onEnemyLostEquip(unsigned short count)
{
    collect(loot_.equips, count, { PVE::EquipBox, PVE::Equips, 1.8f, 0.08f, 0.06f, 34 });
}

void PveFightLayer::initLostAndScoreData()
{
    loot_ = {};
    // collect writes a label only when something arrives, so the zeros have to be set here.
    for (const auto id : { PVE::Coins, PVE::Items, PVE::Cards, PVE::Equips })
        setLabelString(id, 0);
    const int type = fight_->getFightType();
    // The loot panel is for campaign and escort fights; in others the counters are reset but stay
    // out of sight.
    showCtrlById(PVE::Loot, type == DB::CampaignFight || type == DB::EscortFight);
}

} // namespace UI
