/*
 * Plays the talk of the first fights, one table row for each step. ShowFightTalkStep seeks the row
 * for a scene and moment, show fills the layer with its figures, text and sound, and a tap moves
 * on to the next row while that still belongs to the same moment. Otherwise the layer hides and
 * notifies that the talk has closed. step_ carries the progress from one moment to the next, and
 * isFlag tells others whether asking is still worthwhile.
 */
#include "game/GameLogic/NotificationNode/NewFight.h"

#include "engine/sound/Sound.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/GameLogic/NotificationNode/LeavesGame.h"
#include "game/GameLogic/NotificationNode/OverlayMessages.h"
#include "game/GameLogic/NotificationNode/SlideIn.h"
#include "game/GameLogic/messages/NoviceTalk.h"
#include "game/SceneManager/Letterbox.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/KsImageControll.h"
#include "game/base/AudioManager.h"
#include "game/base/Screens.h"
#include "names/NewFight.h"
#include "names/tables/FightTalkDataBase.h"

namespace UI {

constexpr int priority = -79, backdropOpacity = 150;
constexpr int anyMoment = -1; // also marks the talk that ends with the next step of the tutorial
constexpr int firstFight = 1; // needs no backdrop
constexpr unsigned stepWithSkip = 4;
constexpr int tutorialStep = 1275, anyPlace = -1;

FightTalkLayer::FightTalkLayer()
    : TouchGuard(priority)
{
}

FightTalkLayer::~FightTalkLayer()
{
    // A voice must not go on speaking after its layer is gone.
    engine::sound::stopEffect(sound_);
}

void FightTalkLayer::onInstall()
{
    addLetterbox(*this);
    setVisible(false);
}

static bool isSaidAt(FightTalkDataBase row, int scene, int moment)
{
    return row.scene() == scene && row.moment() == moment;
}

static bool isNow(FightTalkDataBase row, int scene, int moment)
{
    return row.moment() == anyMoment || isSaidAt(row, scene, moment);
}

void FightTalkLayer::ShowFightTalkStep(int scene, int moment)
{
    // Just the current step may be a row for any moment. Later rows have to match scene and moment
    // exactly, or the search would run ahead to the tutorial's last talk. If step_ is 4 and row 6
    // matches, rows 4 and 5 are dropped for good.
    const auto steps = static_cast<unsigned>(FightTalkDataBase::all().size());
    // What was skipped is not said later.
    for (unsigned step = step_; step < steps; ++step)
        if (const auto row = FightTalkDataBase::find(step);
            step == step_ ? isNow(row, scene, moment) : isSaidAt(row, scene, moment)) {
            step_ = step;
            scene_ = scene;
            return show(row);
        }
    if (step_ >= steps)
        isFlag = false;
}

void FightTalkLayer::show(FightTalkDataBase row)
{
    // Kept for touchBegan, which needs it to tell whether the next row still belongs here and how
    // the talk ends.
    moment_ = row.moment();
    setVisible(true);
    if (row.step() == stepWithSkip)
        notifyMsg(TutorialMayBeSkipped, this);
    if (row.scene() == firstFight)
        notifyMsg(TalkOpened, this);
    setBackColor({ 0, 0, 0 }, row.scene() == firstFight ? 0 : backdropOpacity);
    showFigure(NewFight::Left, row.left(), engine::Point(row.leftX(), row.leftY()));
    showFigure(NewFight::Right, row.right(), engine::Point(row.rightX(), row.rightY()));
    slideIn(getLabelById(NewFight::Text),
        row.textId() ? DB::text(row.textId(), DB::handler<DB::ILoginHandler>()->getRoleName()) : "",
        engine::Rect(row.textX(), row.textY(), row.textWidth(), row.textHeight()));
    showCtrlById(NewFight::Hint, true);
    engine::sound::stopEffect(sound_);
    // A row without a sound resets the handle to 0, so that no old one is stopped later.
    sound_ = *row.sound() ? AudioManager::sharedAudioManager()->playEffect(row.sound(), false) : 0;
}

// A figure at 0 is not there.
void FightTalkLayer::showFigure(Id<KsImageControll> id, const TablePicture& picture, engine::Point at)
{
    KsImageControll* figure = getImageById(id);
    if (!figure)
        return;
    // The figure also stays hidden if its picture cannot be set.
    figure->setVisible(at.x != 0 && figure->changeImageSprite(picture));
    slideIn(figure, at);
}

bool FightTalkLayer::touchBegan(const engine::Touch&)
{
    if (!isFlag || !visible())
        return false;
    // The step advances even when the talk closes here, so the next request begins behind what was
    // just said.
    const auto next = FightTalkDataBase::find(++step_);
    if (next && step_ < static_cast<unsigned>(FightTalkDataBase::all().size())
        && isNow(next, scene_, moment_)) {
        show(next);
        return true;
    }
    setVisible(false);
    notifyMsg(TalkClosed, this);
    notifyMsg(TalkStopped, this);
    if (moment_ != anyMoment)
        return false; // the fight goes on
    endTutorialTalk();
    return true;
}

void FightTalkLayer::endTutorialTalk()
{
    // From now on NotificationNode::showFightTalkLayer ignores the requests of the fights.
    isFlag = false;
    noviceTalkFinished = true;
    screens().showNoviceWizardLayer(tutorialStep, anyPlace);
    hideLayer();
}

bool FightTalkLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    if (leavesGame(*msg))
        hideLayer();
    return false;
}

REGISTER_LAYER("NewFight", FightTalkLayer)

} // namespace UI
