#include "game/GameLogic/noviceWizard/NewWizard.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/GameLogic/NotificationNode/NewFight.h"
#include "game/GameLogic/NotificationNode/OverlayMessages.h"
#include "game/GameLogic/NotificationNode/SlideIn.h"
#include "game/GameLogic/noviceWizard/NoviceTalk.h"
#include "game/NetManager/NetEvents.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/KsAnimationControll.h"
#include "game/UIManager/KsImageControll.h"
#include "names/NewWizard.h"
#include "names/VarnUI.h"

#include <json/reader.h>

#include <algorithm>

namespace UI {

constexpr int priority = -79;
constexpr int closes = -1; // in the place of a step
constexpr int demoStep = 1, firstStepOfOwn = 2;
constexpr int talkerOnTheRight = 2;

static DB::IGuideHander& guides()
{
    return *DB::handler<DB::IGuideHander>();
}

NoviceWizardLayer::NoviceWizardLayer()
    : GuidingLayer(priority)
{
}

void NoviceWizardLayer::onInstall()
{
    GuidingLayer::onInstall();
    hideControls();
}

void NoviceWizardLayer::hideControls()
{
    showCtrlById({ NewWizard::Talk, NewWizard::Arrow, NewWizard::Hand, NewWizard::Chest }, false);
}

void NoviceWizardLayer::ShowNovice(int step, int)
{
    if (step == closes)
        return hideStep(true);
    const int next = std::max(guides().onGetCurrentStep(), demoStep);
    const auto row = NoviceDataBase::find(static_cast<unsigned>(next));
    if (!row || (next != demoStep && !noviceTalkFinished))
        return;
    if (next == demoStep)
        playDemoFight();
    else
        showStep(row);
    guides().setCurrentStep(next + 1);
}

// What a new player sees first: the records take the way of the server's answers.
void NoviceWizardLayer::playDemoFight()
{
    Json::Value heroes, fighters, fight;
    Json::Value* const records[] = { &heroes, &fighters, &fight };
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

void NoviceWizardLayer::showStep(NoviceDataBase row)
{
    guides().requestNoviceWizardStep(row.step());
    if (row.step() == firstStepOfOwn)
        for (const unsigned card : std::exchange(demoCards_, {}))
            DB::handler<DB::ICardInfoHandler>()->removeCardByGuid(card);

    hideControls();
    showCtrlById(NewWizard::Skip, false);
    guards_ = true;
    openHole(engine::Rect(row.holeX(), row.holeY(), row.holeWidth(), row.holeHeight()));
    if (row.showsTalk())
        showTalk(row);
    if (row.showsHand())
        pointAtHole(getControllById(NewWizard::Hand));
}

void NoviceWizardLayer::showTalk(NoviceDataBase row)
{
    const bool right = row.talkStyle() == talkerOnTheRight;
    const std::string player = DB::handler<DB::ILoginHandler>()->getRoleName();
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

void NoviceWizardLayer::hideStep(bool report)
{
    guards_ = false;
    hideControls();
    closeHole();
    if (report && guides().onGetCurrentStep() > firstStepOfOwn)
        guides().requestNoviceWizardStep(guides().onGetCurrentStep());
}

bool NoviceWizardLayer::touchBegan(const engine::Touch& touch)
{
    if (!guards_)
        return false;
    if (!isHole(touch))
        return true;
    const bool justTalks = isHoleWhole();
    if (guides().onGetCurrentStep() > NoviceDataBase::all().size()) {
        hideStep(true);
        novicFinsh();
    } else if (justTalks)
        ShowNovice(demoStep, closes);
    return justTalks;
}

void NoviceWizardLayer::novicFinsh()
{
    guides().setNewFlag(false);
    hideLayer();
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

REGISTER_LAYER("NewWizard", NoviceWizardLayer)

} // namespace UI
