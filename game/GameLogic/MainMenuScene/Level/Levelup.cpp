#include "names/Levelup.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/messages/Questions.h"
#include "game/GameLogic/motion/PanelMoves.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/KsProgressTimer.h"
#include "names/tables/PlayerExpDataBase.h"
#include "names/texts/Level.h"

namespace UI {

constexpr AudioCommonType levelUpSound = 12;
constexpr int backdropOpacity = 220;
constexpr engine::Color raised{ 0, 255, 0 };

namespace {

// A new level and what came with it. It stays while the page behind changes; the guides of the features that
// the level opens begin by themselves once it is closed.
class LevelUpLayer : public ModelLayerBase {
public:
    LevelUpLayer() { setLayerType(LayerType::Gain); }

private:
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        setBackColor({ 0, 0, 0 }, backdropOpacity);
        showPulsing(getControllById(Levelup::Hint), true);
        level_ = static_cast<unsigned>(players_->getLevelUpInfo().oriLevel);
        if (!showNextLevel())
            return destroyMyself();
        runLevelUpAction();
        screens().showNoviceWizardLayer(1, -1);
    }

    // Several levels may come at once, and each has its turn.
    bool showNextLevel()
    {
        const auto before = PlayerExpDataBase::find(level_), now = PlayerExpDataBase::find(level_ + 1);
        if (!before || !now)
            return false;
        ++level_;
        const DB::LevelUpInfo& info = players_->getLevelUpInfo();
        setLabelString(Levelup::Level, DB::text(Texts::LevelReached, now.level()));
        // With which of them the bag grew is not told.
        showGrowth(Levelup::Bag, Levelup::OldBag, Levelup::NewBag,
            isLast() ? info.oriBpCount : info.newBpCount, info.newBpCount);
        showGrowth(Levelup::Friends, Levelup::OldFriends, Levelup::NewFriends, before.friendLimit(),
            now.friendLimit());
        showCtrlById(Levelup::Unlocked, now.unlockTextId() != 0);
        setLabelString(Levelup::Unlock, DB::text(now.unlockTextId()));
        KsControllBase* light = getControllById(Levelup::Light);
        light->stopActions();
        light->setScale(0.5f);
        light->run(engine::backInOut(engine::scaleTo(1.5f, 2)));
        AudioVarnInstance::shareInstance()->playCommonMusic(levelUpSound);
        isReady_ = false;
        delayToCallFun(1, { this, [this] { isReady_ = true; } });
        return true;
    }

    bool isLast() const { return static_cast<int>(level_) >= players_->getLevelUpInfo().newLevel; }

    // What stayed as it was is not worth a row.
    void showGrowth(
        ControlId row, Id<KsLabelControll> oldLabel, Id<KsLabelControll> newLabel, int before, int now)
    {
        showCtrlById(row, before != now);
        setLabelString(oldLabel, before);
        setLabelString(newLabel, now);
        getLabelById(newLabel)->setColor(raised);
    }

    void runLevelUpAction()
    {
        constexpr float fillDelay = 1.3f, fillSeconds = 0.5f;
        for (const ControlId id :
            { ControlId(Levelup::Banner), ControlId(Levelup::Sign), ControlId(Levelup::Level) })
            slideDown(*getControllById(id));
        constexpr int firstPanel = 2, lastPanel = 5;
        slideInPanels(*this, firstPanel, lastPanel);
        auto* bar = dynamic_cast<KsProgressTimer*>(getControllById(Levelup::Bar));
        bar->setPercentage(0);
        bar->runProgressAction(
            engine::sequence({ engine::delay(fillDelay), engine::progressFromTo(fillSeconds, 0, 100) }));
        delayToCallFun(fillDelay + fillSeconds, { this, [this] { showCtrlById(Levelup::Ready, true); } });
    }

    static void slideDown(KsControllBase& control)
    {
        const engine::Point place = control.position();
        control.setPosition({ place.x, place.y + control.size().height });
        control.run(engine::backOut(engine::moveTo(1, place)));
    }

    void onUnInstall() override
    {
        ModelLayerBase::onUnInstall();
        AudioVarnInstance::shareInstance()->stopCommonMusic(levelUpSound);
    }

    // Only what the player has seen is old news: the next fight may have come in between.
    void close() override
    {
        if (!isReady_ || (!isLast() && showNextLevel()))
            return;
        ModelLayerBase::close();
        players_->clearLevelUpInfo();
        DB::PVPResult& result = DB::handler<DB::IArenaHandler>()->getPVPResult();
        if (result.isMilitaryRankUp())
            showLayer("MilitaryRankUp");
        else
            result.init();
        screens().showNoviceWizardLayer(1, -1);
    }

    void onReceiveNotifyBoxMsg(unsigned box, int, engine::Object*, engine::Object*) override
    {
        if (box == LevelGiftQuestion)
            showUI(PageLevelAward);
    }

    DB::IPlayerInfoHandler* const players_ = DB::handler<DB::IPlayerInfoHandler>();
    unsigned level_ = 0; // that it speaks of
    bool isReady_ = false; // before this, the taps of the fight would close it
};

} // namespace

REGISTER_LAYER("Levelup", LevelUpLayer)

} // namespace UI
