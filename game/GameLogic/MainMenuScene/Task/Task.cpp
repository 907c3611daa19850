/*
 * Plays the tasks of the day round by round and shows their slots and rewards. The first press on
 * DoTask calls the enemy, the next requests the fight, and TaskStepPlayed starts a chain of
 * animations: the enemy blinks away, a box flies to the chest if something was found, and
 * onTaskFinished draws the card of a finished task and reloads the page. isPlaying_ holds off
 * other reloads meanwhile, because the chain relies on slot_, round_ and the enemy shown.
 */
#include "names/Task.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ITaskHandler.h"
#include "game/DBManager/interface/TaskMessages.h"
#include "game/GameLogic/MainMenuScene/Task/LuckyDraw.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Ways.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/motion/ClientSprite.h"
#include "game/GameLogic/motion/Effect.h"
#include "game/UILayer/Screen.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/TaskDataBase.h"
#include "names/texts/Task.h"

namespace Ids = Task;

namespace UI {

constexpr float portraitScale = 0.635f;
constexpr unsigned roundsOfTask = 3, firstGoal = 7, secondGoal = 14;
constexpr engine::Color reached{ 255, 0, 0 }, notYet{ 0, 0, 255 };
constexpr int boxTag = 2;
enum TaskType { Ordinary = 1, Extra = 2 };

namespace {

// The tasks of the day. Each is fought in rounds, which may leave something behind, and ends with a card.
class TaskLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        reloadUI();
    }

    // What the rounds brought is shown at the end.
    void onUnInstall() override
    {
        // The page may close while the enemy still blinks, before onEnemyBeaten has handed over
        // the finds. They are added here, ahead of the question whether there is any gain to show.
        keepFinds();
        if (gains_->judgeCommonGainData())
            showLayer("Gain");
        UILayerBase::onUnInstall();
    }

    void reloadUI()
    {
        // Comes first, because the steps below use round_: loadTask for the picture of the field,
        // switchResConsumeButton for the enemy.
        loadTodoTaskData();
        loadAllTaskAward();
        loadTask();
        loadPlayerInfo();
        switchResConsumeButton();
    }

    void loadTodoTaskData()
    {
        slot_ = static_cast<unsigned>(tasks_->getToDoTaskIndex());
        round_ = tasks_->getTaskData(0, 0);
    }

    void loadTask()
    {
        setLabelString(Ids::Title,
            DB::text(Texts::TaskCount, tasks_->getFinishedTaskCount(), tasks_->getDailyTaskMaxCount()));
        setLabelString(Ids::Boxes, boxes_);
        if (round_)
            changeImageById(Ids::Field, round_.picture());
    }

    void showGoal(Id<KsLabelControll> label, unsigned count, unsigned goal)
    {
        // The number is capped but the colour goes by the real count: 9 days show as "7/7" in the
        // reached colour for the first goal, and as "9/14" in the other for the second.
        setLabelStringWithFormat(label, "%d/%d", std::min(count, goal), goal);
        getLabelById(label)->setColor(count >= goal ? reached : notYet);
    }

    void loadPlayerInfo()
    {
        const DB::PlayerInfo& player = DB::player();
        setLabelString(Ids::Level, player.getLevel());
        setLabelString(Ids::Gold, player.getGold());
        const DB::PlayerExp& exp = player.getExp();
        setLabelStringWithFormat(Ids::Exp, "%d/%d", exp.getLevelExp(), exp.getMaxLevelExp());
        // Without a maximum there is no progress to show, so "0/0" stays hidden.
        showCtrlById(Ids::Exp, exp.getMaxLevelExp() > 0);
    }

    // --- The ten slots ------------------------------------------------------------------------------------
    void loadAllTaskAward()
    {
        const unsigned today = tasks_->getFinishedTaskDayCount();
        showGoal(Ids::Seven, today, firstGoal);
        showGoal(Ids::Fourteen, today, secondGoal);
        for (unsigned slot = 1; slot <= std::size(Ids::Slot); ++slot)
            showSlot(slot);
    }

    void showSlot(unsigned slot)
    {
        const DB::Task* task = tasks_->getTaskInfo(slot);
        KsImageControll* ground = getImageById(Ids::Ground[slot - 1]);
        KsImageControll* cover = getImageById(Ids::Cover[slot - 1]);
        // Both pictures start hidden, so the returns below leave nothing behind from an earlier
        // state of the slot.
        ground->setVisible(false);
        cover->setVisible(false);
        // While the border still runs, the slot of the new card stays blank, or the card would be
        // known before the draw ends.
        if (!task || slot == drawn_)
            return;
        if (task->status == DB::Task::finished) {
            CardIcon::loadIcon(CardBaseDataBase::find(task->id), ground, true, portraitScale);
            return ground->setVisible(true);
        }
        // An ordinary task that is not finished shows neither picture.
        if (task->type == Ordinary)
            return;
        // The card above is asked for at portraitScale, while the star picture needs its full size
        // in the same control.
        ground->setScale(1);
        ground->setVisible(
            task->star > 0 && IconParts::setPicture(ground, "AwardBackStar" + std::to_string(task->star)));
        // An extra task with stars shows them uncovered. Without stars it gets "TaskQuery", and a
        // task of any other type that comes this far gets "TaskLock", even over its stars.
        if (task->type == Extra && task->star > 0)
            return;
        cover->setVisible(IconParts::setPicture(cover, task->type == Extra ? "TaskQuery" : "TaskLock"));
    }

    // The border runs over the slots until it finds the card that the task brought.
    void drawCard(unsigned slot)
    {
        // Slots count from 1, so 0 can stand for no draw. It has to be set before the reload in
        // onTaskFinished, which would otherwise show the card at once.
        drawn_ = slot;
        draw_ = std::make_unique<LuckyDraw>(*getControllById(Ids::Border),
            engine::Callback<KsControllBase*>(this, &TaskLayer::onLuckyDrawOver));
        for (const auto id : Ids::Slot)
            draw_->addAward(getControllById(id));
        draw_->start({});
        // The goal is known from the outset, but start() would clear it, so it is named
        // afterwards. The border still gains full speed first, as the default config waits for
        // that. Slot 4 is the award at index 3.
        draw_->endDraw(getControllById(Ids::Slot[slot - 1]));
    }

    void onLuckyDrawOver(KsControllBase* award)
    {
        // drawn_ is back at 0 before showSlot runs, so the slot is no longer held back and its
        // card appears.
        showSlot(std::exchange(drawn_, 0));
        award->run(engine::sequence({ engine::scaleTo(0.15f, 1.25f), engine::scaleTo(0.15f, 1) }));
    }

    // --- The task in progress -----------------------------------------------------------------------------
    void switchResConsumeButton()
    {
        const DB::Task* task = tasks_->getToDoTaskInfo();
        // Cleared before the enemy may be called again below, which sets isReady_ anew. This also
        // ends the hold on reloads after a round.
        isReady_ = isPlaying_ = false;
        hideEnemies();
        showCtrlById(Ids::NoTask, !task);
        showCtrlById(Ids::DoTask, task);
        enableCtrlById(Ids::DoTask, task);
        setLabelString(Ids::DoTaskText, DB::text(Texts::TaskOpen));
        setLabelStringWithFormat(Ids::Round, "%d/%d", task ? task->rounds.size() : 0, roundsOfTask);
        // A task with rounds behind it is already under way, so its next enemy appears without a
        // press.
        if (task && !task->rounds.empty())
            onClickResConsume();
    }

    void hideEnemies()
    {
        for (const auto id : Ids::Enemy) {
            // An enemy may still be blinking from its defeat; the rest of that sequence must not
            // run on once it is hidden.
            getControllById(id)->stopActions();
            showCtrlById(id, false);
        }
    }

    // The enemy of the round appears.
    void onClickResConsume()
    {
        if (!round_)
            return;
        isReady_ = true;
        setLabelString(Ids::DoTaskText, DB::text(Texts::TaskFight));
        changeImageById(enemy(), round_.enemy());
        showCtrlById(enemy(), true);
    }

    Id<KsImageControll> enemy() const
    {
        // A place beyond the list takes the last enemy control: with three controls, place 5 gives
        // index 2.
        return Ids::Enemy[std::min<std::size_t>(round_.enemyPlace(), std::size(Ids::Enemy) - 1)];
    }

    void onClickDoTask()
    {
        // The button is disabled from onRoundPlayed until the next reload, so no further fight is
        // requested while the enemy falls.
        if (!getControllById(Ids::DoTask)->getCtrlIsEnable() || !hasRoomInBags())
            return;
        tasks_->requestDoTask();
    }

    void onRoundPlayed()
    {
        isPlaying_ = true;
        enableCtrlById(Ids::DoTask, false);
        // slot_ still names the task that was just fought, even if the handler has moved on to the
        // next one, as it is read anew in reloadUI.
        const DB::Task* task = tasks_->getTaskInfo(slot_);
        finds_ = task && !task->rounds.empty() ? task->rounds.back().items : std::vector<DB::Thing>();
        KsImageControll* loser = getImageById(enemy());
        playEffect(*this, "Battle_TaskSprite", fromStage(loser->toStage({})));
        loser->run(engine::sequence(
            { engine::blink(1, 4), engine::hide(), engine::call(this, &TaskLayer::onEnemyBeaten) }));
    }

    void keepFinds()
    {
        // finds_ is emptied as it is read, so the call from onEnemyBeaten and the one from
        // onUnInstall can't add the same thing twice.
        for (const DB::Thing& thing : std::exchange(finds_, {}))
            if (thing.kind == DB::ThingKind::Card)
                gains_->addCommonGainDataCardByGuid(thing.guid, 1);
            else
                gains_->addCommonGainDataEquipByGuid(thing.guid, 1);
    }

    void onEnemyBeaten()
    {
        // Without finds there is no box to fly, and the round ends right here.
        if (finds_.empty())
            return onTaskFinished();
        ++boxes_;
        keepFinds();
        flyBox();
    }

    // It falls from the enemy, jumps up and flies to the others.
    void flyBox()
    {
        const auto placeOf = [this](ControlId id) { return fromStage(getControllById(id)->toStage({})); };
        engine::Node* box = playClientSprite(*this, "Box_TaskSprite", placeOf(enemy()), 2, boxTag);
        // Without a sprite no sequence would call onTaskFinished, and the page would stay in
        // isPlaying_ with its button disabled.
        if (!box)
            return onTaskFinished();
        box->run(engine::sequence({ engine::moveBy(0.3f, { 0, -85 }), engine::moveBy(0.4f, { 0, 10 }),
            engine::moveBy(0.4f, { 0, -10 }), engine::delay(0.2f),
            engine::together({ engine::moveTo(0.5f, placeOf(Ids::Chest)), engine::scaleTo(0.5f, 0.1f) }),
            engine::call(this, &TaskLayer::onTaskFinished), engine::removeSelf() }));
    }

    void onTaskFinished()
    {
        const DB::Task* task = tasks_->getTaskInfo(slot_);
        // drawCard comes before the reload so that the slot is held back in time. An unfinished
        // task goes straight to the reload, which calls its next enemy.
        if (task && task->status == DB::Task::finished)
            drawCard(slot_);
        reloadUI();
        showNewLevel();
    }

    // --- Touches and messages -----------------------------------------------------------------------------
    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == Ids::Back)
            return leavePage();
        if (id == Ids::DoTask)
            isReady_ ? onClickDoTask() : onClickResConsume();
    }

    // A touch anywhere fights, too.
    void onLayerTouched() override
    {
        if (isReady_)
            buttonClicked(*getControllById(Ids::DoTask)); // which waits for each round
    }

    void askAnew() override { tasks_->requestTaskInfo(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::TaskStepPlayed)
            onRoundPlayed();
        if (msg->id == DB::TaskSlotsArrived && !isPlaying_) {
            // reloadUI clears isReady_, so the slot is noted beforehand. An enemy called in slot 3
            // comes back if slot 3 is still the one to do; if the task has moved to slot 4, it
            // waits for a new press.
            const unsigned calledIn = isReady_ ? slot_ : 0;
            reloadUI();
            if (calledIn != 0 && calledIn == slot_) // the enemy of the first round stays, too
                onClickResConsume();
        }
        return false;
    }

    DB::ITaskHandler* const tasks_ = DB::handler<DB::ITaskHandler>();
    DB::ICommonGainHandler* const gains_ = DB::handler<DB::ICommonGainHandler>();
    TaskDataBase round_; // that comes next, or is being fought
    unsigned slot_ = 0; // of its task
    unsigned drawn_ = 0; // the slot whose card the border still looks for
    unsigned boxes_ = 0; // found since the page opened
    std::vector<DB::Thing> finds_; // of the last round, until its enemy has fallen
    bool isReady_ = false; // the enemy stands there
    bool isPlaying_ = false; // a round, whose end shows what else has changed
    std::unique_ptr<LuckyDraw> draw_;
};

} // namespace

REGISTER_LAYER("Task", TaskLayer)

} // namespace UI
