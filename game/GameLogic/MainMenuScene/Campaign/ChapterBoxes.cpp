/*
 * Drives the two prize boxes of a chapter and the panel that previews their content. The campaign
 * handler decides whether a box is not yet earned, ready or taken, and the matching controls are
 * switched by that. A tap for a preview slides the panel down out of sight, fills it there and
 * slides it up again. After a box is opened, its prize goes to the reward pop-up and both boxes
 * are drawn anew for the stored chapter.
 */
#include "game/GameLogic/MainMenuScene/Campaign/ChapterBoxes.h"

#include "engine/actions/Action.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/Controls.h"
#include "names/CopyMain.h"
#include "names/tables/DuplicationChapterDataBase.h"

namespace UI {

constexpr AudioCommonType openedSound = 20;
struct BoxControls {
    ControlId ready, taken, preview, halo;
};
// The order follows the Box values less one: Small is 1 and uses entry 0, Big is 2 and uses entry
// 1.
constexpr BoxControls controlsOfBoxes[] = {
    { CopyMain::Box1, CopyMain::BoxTaken1, CopyMain::BoxPreview1, CopyMain::Halo1 },
    { CopyMain::Box2, CopyMain::BoxTaken2, CopyMain::BoxPreview2, CopyMain::Halo2 },
};

constexpr float hideSeconds = 0.2f, slideSeconds = 0.3f, fillSeconds = 0.1f;

void ChapterBoxes::show(unsigned chapter)
{
    chapter_ = chapter;
    UpdateBattlePrizeShow(Small);
    UpdateBattlePrizeShow(Big);
}

void ChapterBoxes::UpdateBattlePrizeShow(int box)
{
    // The order matters, since the handler's result is compared with these values 0, 1 and 2.
    enum { NotYet, Ready, Taken };
    const int state = campaign_->CanReceiveChapterPrize(chapter_, static_cast<unsigned char>(box));
    const BoxControls& controls = controlsOfBoxes[box - 1];
    page_.showCtrlById(controls.preview, state == NotYet);
    page_.showCtrlById(controls.taken, state == Taken);
    KsControllBase* chest = page_.getControllById(controls.ready);
    KsControllBase* halo = page_.getControllById(controls.halo);
    chest->setVisible(state == Ready);
    halo->setVisible(state == Ready);
    // The halo's actions stand for both movements. Starting the chest's jump again in the air
    // would make that height its new ground, and it would drift upwards with each refresh.
    if (state != Ready || halo->runningActions() > 0) // they move already, from where they lie
        return;
    chest->run(engine::repeatForever(engine::jumpBy(1, {}, 5, 3)));
    halo->run(engine::repeatForever(engine::rotateBy(0.5f, 180)));
}

void ChapterBoxes::showPrize()
{
    const DB::DuplicationChapterPrize& prize = campaign_->onGetChapterPrizeBox();
    auto* gain = DB::handler<DB::ICommonGainHandler>();
    AudioVarnInstance::shareInstance()->playCommonMusic(openedSound);
    // Gold is set and the rest of the prize is added before judgeCommonGainData is asked, whose
    // answer decides whether the pop-up opens.
    gain->setCommonGainDataGold(prize.coin);
    gain->addCommonGainData(prize.all());
    if (gain->judgeCommonGainData())
        LayerBase::showLayer("Gain");
    show(chapter_);
}

// --- What is in them --------------------------------------------------------------------------------------

engine::Point ChapterBoxes::previewPlace() const
{
    const KsControllBase* panel = page_.getControllById(CopyMain::BoxContent);
    return panel->getCtrlScreenPoint();
}

// Below the page's lower end.
engine::Point ChapterBoxes::hiddenPlace() const
{
    const KsControllBase* panel = page_.getControllById(CopyMain::BoxContent);
    return { previewPlace().x, -panel->getControlHeight() };
}

void ChapterBoxes::hidePreview()
{
    KsControllBase* panel = page_.getControllById(CopyMain::BoxContent);
    // A slide that is still running is stopped first, as its later steps would fill the panel and
    // bring it up again.
    panel->stopActions();
    panel->run(engine::moveTo(hideSeconds, hiddenPlace()));
}

void ChapterBoxes::onMoveDupBoxAwardsImg(int box)
{
    KsControllBase* panel = page_.getControllById(CopyMain::BoxContent);
    // A panel that was never shown is put below the page first, so that it rises from there and
    // does not flash up at its place in the layout.
    if (!panel->visible())
        panel->setPosition(hiddenPlace());
    panel->setVisible(true);
    panel->stopActions();
    // A panel that is up, or still on its way, goes down in 0.3 seconds; one that is already below
    // gets a move of 0 seconds. With the pause of 0.1 and the rise of 0.3, the whole takes 0.7 or
    // 0.4 seconds.
    const bool isUp = panel->position().y > hiddenPlace().y;
    panel->run(engine::sequence({ engine::moveTo(isUp ? slideSeconds : 0, hiddenPlace()),
        engine::call(&page_, [this, box] { fillPreview(box); }), engine::delay(fillSeconds),
        engine::moveTo(slideSeconds, previewPlace()) }));
}

void ChapterBoxes::fillPreview(int box)
{
    const auto row = campaign_->GetDuplicationChapterDataBase(chapter_);
    const bool isBig = box == Big;
    page_.setLabelString(CopyMain::BoxAwards, DB::text(isBig ? row.box2AwardsId() : row.box1AwardsId()));
    // The icon and count belong to the big box alone. They are switched off for the small one,
    // because the same panel may have shown the big box just before.
    page_.showCtrlById(CopyMain::BoxIcon, isBig);
    page_.showCtrlById(CopyMain::BoxCount, isBig);
    if (!isBig)
        return;
    page_.changeImageById(CopyMain::BoxIcon, row.box2Icon());
    page_.setLabelString(CopyMain::BoxCount, DB::text(row.box2CountId()));
}

} // namespace UI
