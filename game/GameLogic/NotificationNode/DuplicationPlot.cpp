/*
 * Plays a story over a dimmed screen: tell picks the battle and shows step 1, and each tap moves
 * on by one step until the story ends. A step is one table row with the scene, two figures, the
 * text and perhaps music. tell has to come before the first tap, for battle_ and steps_ are 0
 * until then. The end is announced with StoryEnded, but when the player leaves the game the layer
 * just hides.
 */
#include "game/GameLogic/NotificationNode/DuplicationPlot.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/GameLogic/NotificationNode/LeavesGame.h"
#include "game/GameLogic/NotificationNode/OverlayMessages.h"
#include "game/GameLogic/NotificationNode/SlideIn.h"
#include "game/SceneManager/Letterbox.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/KsImageControll.h"
#include "game/base/AudioManager.h"
#include "game/base/GameFiles.h"
#include "names/DuplicationPlot.h"
#include "names/tables/DuplicationPlotDataBase.h"

namespace UI {

constexpr int priority = -79, backdropOpacity = 160;
// How a figure stands; any other value leaves it as it is.
enum FigureMode { Speaks, Listens, Away };

DuplicationPlotLayer::DuplicationPlotLayer()
    : TouchGuard(priority)
{
}

void DuplicationPlotLayer::onInstall()
{
    TouchGuard::onInstall();
    addLetterbox(*this);
    setBackColor({ 0, 0, 0 }, backdropOpacity);
}

void DuplicationPlotLayer::tell(unsigned battle)
{
    battle_ = battle;
    step_ = 1;
    steps_ = DuplicationPlotDataBase::find(battle, step_).steps();
    displayPlot(step_);
}

void DuplicationPlotLayer::displayPlot(unsigned step)
{
    const auto row = DuplicationPlotDataBase::find(battle_, step);
    // No row for this battle and step means there is nothing to tell, so the story ends at once,
    // even at step 1.
    if (!row)
        return end();
    // The scene has no mode of its own in the row; Speaks keeps it visible and in full colour.
    showFigure(DuplicationPlot::Scene, row.scene(), engine::Point(row.sceneX(), row.sceneY()), Speaks);
    showFigure(DuplicationPlot::Left, row.left(), engine::Point(row.leftX(), row.leftY()), row.leftMode());
    showFigure(
        DuplicationPlot::Right, row.right(), engine::Point(row.rightX(), row.rightY()), row.rightMode());
    slideIn(getLabelById(DuplicationPlot::Story), DB::text(row.textId()),
        engine::Rect(row.textX(), row.textY(), row.textWidth(), row.textHeight()));
    // An empty name starts nothing new.
    if (*row.music())
        AudioManager::sharedAudioManager()->playBackMusic(
            Base::format("game_data/sound/%s.mp3", row.music()).c_str(), false);
}

void DuplicationPlotLayer::showFigure(
    Id<KsImageControll> id, const TablePicture& picture, engine::Point at, int mode)
{
    KsImageControll* figure = getImageById(id);
    if (!figure)
        return;
    // A file name that isn't valid never reaches changeImageSprite. A change that fails hides the
    // figure as well, so the picture of an earlier step doesn't stay.
    const bool hasPicture = Base::isValidSpriteFile(picture.file) && figure->changeImageSprite(picture);
    if (!hasPicture)
        figure->setVisible(false);
    else if (mode == Speaks || mode == Listens || mode == Away) {
        // Both are set each time, so Speaks brings back a figure that was grey or away in the step
        // before.
        figure->setImageGray(mode == Listens);
        figure->setVisible(mode != Away);
    }
    slideIn(figure, at);
}

bool DuplicationPlotLayer::touchBegan(const engine::Touch&)
{
    if (++step_ < steps_)
        displayPlot(step_);
    else
        end();
    return true;
}

void DuplicationPlotLayer::end()
{
    notifyMsg(StoryEnded, this);
    hideLayer();
}

bool DuplicationPlotLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    if (leavesGame(*msg))
        hideLayer();
    return false;
}

REGISTER_LAYER("DuplicationPlot", DuplicationPlotLayer)

} // namespace UI
