#include "names/ArenaNews.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/GameLogic/messages/ArenaFight.h"
#include "game/GameLogic/motion/NumberShow.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/base/TimeText.h"

namespace UI {

constexpr AudioCommonType revengeSound = 76;
constexpr engine::Color lostHonour{ 255, 255, 255 }, wonHonour{ 0, 255, 0 };

namespace {

// Who attacked the player lately. For a while he may take revenge; the arena behind shows the fight.
class ArenaBattleParadeLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(ArenaNews::Attackers,
            { .count = [this] { return static_cast<int>(arena_->getAttackerCount()); },
                .fill = [this](KsTableViewCell& cell, int row) { showAttacker(cell, *attacker(row)); },
                .empty = ArenaNews::Nobody });
        counting_.start(1, [this](float) { updateRevengeTimes(); });
    }

    const DB::ArenaAttacker* attacker(int row) const
    {
        return arena_->getAttackerByIndex(static_cast<unsigned>(row));
    }

    static void showAttacker(const KsTableViewCell& cell, const DB::ArenaAttacker& attacker)
    {
        showPerson(cell,
            { .card = ArenaNews::AttackerCard,
                .name = ArenaNews::AttackerName,
                .rank = ArenaNews::AttackerRank,
                .man = ArenaNews::AttackerMan,
                .woman = ArenaNews::AttackerWoman,
                .power = ArenaNews::AttackerPower },
            attacker);
        cell.setLabelString(ArenaNews::Time, attacker.getChallengeTime());
        cell.showCtrlById(ArenaNews::Won, !attacker.isWon());
        cell.showCtrlById(ArenaNews::Lost, attacker.isWon());
        updateArenaValueDelta(cell, attacker.getHonourDelta());
        cell.setLabelString(ArenaNews::Cost, attacker.getChallengeCost());
        updateRevengeTime(cell, attacker);
    }

    static void updateArenaValueDelta(const KsTableViewCell& cell, int honour)
    {
        const std::string number = base::numberSpecialShow(honour);
        cell.setLabelString(ArenaNews::Honour, honour < 0 ? number : "X" + number);
        cell.getLabelById(ArenaNews::Honour)->setColor(honour < 0 ? lostHonour : wonHonour);
    }

    static unsigned leftSeconds(const DB::ArenaAttacker& attacker)
    {
        return static_cast<unsigned>(
            DB::handler<DB::ISystemInfoHandler>()->getLeftSeconds(attacker.getRevengeTime()));
    }

    static void updateRevengeTime(const KsTableViewCell& cell, const DB::ArenaAttacker& attacker)
    {
        const unsigned seconds = leftSeconds(attacker);
        cell.setLabelString(ArenaNews::Left, Base::SecondsToMinuteSecond(seconds));
        cell.showCtrlById({ ArenaNews::Left, ArenaNews::LeftIcon }, seconds > 0);
    }

    void updateRevengeTimes()
    {
        const KsTableView* list = getTableViewById(ArenaNews::Attackers);
        for (int row = 0; row < static_cast<int>(arena_->getAttackerCount()); ++row)
            if (const KsTableViewCell* cell = list->cellAtIndex(row))
                updateRevengeTime(*cell, *attacker(row));
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        const DB::ArenaAttacker* attacked = attacker(row);
        if (id != ArenaNews::Revenge || !attacked)
            return;
        arena_->requestFighterInfo(attacked->getUserGuid(), false);
        lockUntil(ArenaNews::Revenge, { DB::FightersArrived });
        arena_->setPvpGuid(attacked->getUserGuid());
        ArenaFight::bRevenge = leftSeconds(*attacked) > 0;
        AudioVarnInstance::shareInstance()->playCommonMusic(revengeSound);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::DefenseHistoryArrived)
            reloadLists();
        return false;
    }

    DB::IArenaHandler* const arena_ = DB::handler<DB::IArenaHandler>();
    engine::Timer counting_;
};

} // namespace

REGISTER_LAYER("ArenaNews", ArenaBattleParadeLayer)

} // namespace UI
