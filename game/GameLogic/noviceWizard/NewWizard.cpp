/*
 * Runs the tutorial from a table: the row of the guide handler's current step gives the target
 * that the base class waits for, then the marks and the talk to show. Before that, a new player
 * gets a recorded fight, fed to the card and fight handlers. Each finished step raises the stored
 * one by 1 until no row is found; then novicFinsh() switches the tutorial off.
 */
#include "names/NewWizard.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/GameLogic/NotificationNode/NewFight.h"
#include "game/GameLogic/NotificationNode/OverlayMessages.h"
#include "game/GameLogic/NotificationNode/SlideIn.h"
#include "game/GameLogic/messages/NoviceTalk.h"
#include "game/GameLogic/noviceWizard/GuidingLayer.h"
#include "game/NetManager/NetEvents.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/VarnUI.h"
#include "names/tables/NoviceDataBase.h"
#include "names/tables/RecordFightDataBase.h"

#include <json/reader.h>

#include <algorithm>

namespace UI {

constexpr int priority = -79;
constexpr int demoStep = 1, talkerOnTheRight = 2;

static DB::IGuideHander& guides()
{
    return *DB::handler<DB::IGuideHander>();
}

namespace {

// The tutorial of a new player; the server keeps how far he is. The first step is a fight that was recorded.
class NoviceWizardLayer : public GuidingLayer {
public:
    NoviceWizardLayer()
        : GuidingLayer(priority)
    {
    }
    // A player who has seen nothing yet begins with the fight; the others go on by themselves.
    void ShowNovice(int step) override;

    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

private:
    void onInstall() override { hideStep(); }
    void onButtonClicked(ControlId id, const char*, int) override;

    Target target() const override { return targetOf(row()); }
    void showStep() override;
    void hideStep() override;
    void endStep() override;
    void onIdle(float seconds) override;

    static NoviceDataBase row(); // of the next step
    Target targetOf(NoviceDataBase row) const;
    void playDemoFight();
    void showTalk(NoviceDataBase row);
    void novicFinsh();

    bool offersSkip_ = true; // once
    int furthest_ = 0; // of the steps that were done since the player came
    std::vector<unsigned> demoCards_;
};

NoviceDataBase NoviceWizardLayer::row()
{
    return NoviceDataBase::find(static_cast<unsigned>(guides().onGetCurrentStep()));
}

GuidingLayer::Target NoviceWizardLayer::targetOf(NoviceDataBase row) const
{
    if (!row || !guides().getNewFlag() || !noviceTalkFinished)
        return {};
    // Steps already done only show the way. With furthest_ at 7 and the player set back to 5, the
    // steps 5 to 7 let other touches pass, and 8 holds them back again.
    return { row.layer(), row.control(), row.step() > furthest_, static_cast<float>(row.pause()) };
}

void NoviceWizardLayer::ShowNovice(int)
{
    // The stored step decides, not the argument. It is raised to 2 before the fight starts, so a
    // second call returns here and the fight is not played twice.
    if (guides().onGetCurrentStep() > demoStep)
        return;
    guides().setCurrentStep(demoStep + 1);
    playDemoFight();
}

// What a new player sees first: the records take the way of the server's answers.
void NoviceWizardLayer::playDemoFight()
{
    Json::Value heroes, fighters, fight;
    Json::Value* const records[] = { &heroes, &fighters, &fight };
    // The ids 1 to 3 fill records[0] to records[2]. All are parsed before a handler is called, so
    // a bad record leaves no fight half set up.
    for (unsigned id = 1; id <= std::size(records); ++id)
        if (!ENGINE_CHECK(Json::Reader().parse(RecordFightDataBase::find(id).json(), *records[id - 1])))
            return;
    noviceTalkFinished = false;
    DB::handler<DB::ICardInfoHandler>()->onSvrSynAllCardsTmp(0, &heroes, &demoCards_);
    auto* handler = DB::handler<DB::IFightHandler>();
    handler->setFightType(DB::ArenaFight);
    handler->onSvrGetFighters(0, &fighters);
    handler->onSvrFightStart(0, &fight);
    FightTalkLayer::isFlag = true;
    notifyMsg(DemoFightReady, this);
}

void NoviceWizardLayer::showStep()
{
    const NoviceDataBase step = row();
    guides().requestNoviceWizardStep(step.step());
    // The cards of the recorded fight go when the next step is shown; the exchange empties the
    // list, so later steps remove nothing.
    for (const unsigned card : std::exchange(demoCards_, {}))
        DB::handler<DB::ICardInfoHandler>()->removeCardByGuid(card);

    if (step.showsTalk())
        showTalk(step);
    if (step.showsHand())
        pointAtHole(*getAnimationById(NewWizard::Hand));
    if (step.showsRing())
        markHole(*getAnimationById(NewWizard::Ring), OnHole);
    if (step.showsArrow())
        markHole(*getAnimationById(NewWizard::Arrow), AboveHole);
}

void NoviceWizardLayer::hideStep()
{
    showCtrlById({ NewWizard::Talk, NewWizard::Arrow, NewWizard::Hand, NewWizard::Ring }, false);
}

void NoviceWizardLayer::endStep()
{
    // Taken before the step is raised, and with max, because onIdle() may have set the player back
    // behind what he has done.
    furthest_ = std::max(furthest_, guides().onGetCurrentStep());
    guides().setCurrentStep(guides().onGetCurrentStep() + 1);
    if (row())
        return;
    guides().requestNoviceWizardStep(guides().onGetCurrentStep()); // else he would begin with the last one
    novicFinsh();
}

// Whoever has left the way finds back to it: at the furthest step of the same lesson that can be shown.
void NoviceWizardLayer::onIdle(float seconds)
{
    static constexpr float patience = 3;
    // A null layer means that there is nothing to wait for, as when the tutorial is off, so the
    // step is left alone.
    if (seconds < patience || !target().layer)
        return;
    const unsigned lesson = row().resumeStep();
    // Counts down from the last row, so the first hit is the furthest. In a lesson of the steps 10
    // to 14, of which 11 and 13 can be shown, 13 becomes the current step, and look() picks it up
    // in a later frame.
    for (unsigned step = static_cast<unsigned>(NoviceDataBase::all().size()); step >= lesson; --step)
        if (const auto other = NoviceDataBase::find(step);
            other.resumeStep() == lesson && canShow(targetOf(other)))
            return guides().setCurrentStep(other.step());
}

void NoviceWizardLayer::showTalk(NoviceDataBase row)
{
    const bool right = row.talkStyle() == talkerOnTheRight;
    const std::string player = DB::handler<DB::ILoginHandler>()->getRoleName();
    // Both sides get the texts, but only the talker's side is shown; a text id of 0 hides its
    // label there too.
    const auto write = [&](ControlId id, unsigned text, bool show) {
        setLabelString(id, text ? DB::text(text, player) : "");
        showCtrlById(id, show && text);
    };
    write(NewWizard::LeftText, row.textId(), !right);
    write(NewWizard::LeftTitle, row.secondTextId(), !right);
    write(NewWizard::RightText, row.textId(), right);
    write(NewWizard::RightTitle, row.secondTextId(), right);
    showCtrlById(NewWizard::LeftPicture, !right);
    showCtrlById(NewWizard::RightPicture, right);
    changeImageById(right ? NewWizard::RightPicture : NewWizard::LeftPicture, row.talker());
    showCtrlById(NewWizard::Talk, true);
    KsControllBase* talk = getControllById(NewWizard::Talk);
    const engine::Size size = talk->touchRect().size();
    slideIn(talk, besideHole({ engine::Point(row.talkX(), row.talkY()), size }).origin());
}

void NoviceWizardLayer::novicFinsh()
{
    // Clearing the flag empties the target, so look() hides a step still on the screen when it
    // next runs. The fields below are reset for whoever plays next.
    guides().setNewFlag(false);
    showCtrlById(NewWizard::Skip, false);
    offersSkip_ = true;
    furthest_ = 0;
}

void NoviceWizardLayer::onButtonClicked(ControlId id, const char*, int)
{
    if (id != NewWizard::Skip)
        return;
    showCtrlById(NewWizard::Skip, false);
    showUI(PageRoleChoose);
    AudioVarnInstance::shareInstance()->pauseBackGroundMusic();
}

bool NoviceWizardLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    switch (msg->id) {
    case TutorialMayBeSkipped:
        // Shown for the first such message only; a second one hides the button, until novicFinsh()
        // allows the offer again.
        showCtrlById(NewWizard::Skip, std::exchange(offersSkip_, false));
        break;
    case TutorialMayNotBeSkipped:
        showCtrlById(NewWizard::Skip, false);
        break;
    case DB::ChannelLoggedOut:
    case NET::GameLeft:
        novicFinsh();
        break;
    }
    return false;
}

} // namespace

REGISTER_LAYER("NewWizard", NoviceWizardLayer)

} // namespace UI
