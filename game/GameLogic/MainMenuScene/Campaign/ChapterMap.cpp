/*
 * Builds the scrolling map of a chapter and puts a control on it for each battle that has a table
 * row. create makes the view once, GenerateChapterMap lays the picture, and GenerateBattleCtrls,
 * called after it, places the battles, fills them from the campaign handler's state and scrolls to
 * a fitting spot. Battles are known by their index in battles_, which the page uses to find the
 * row of a tapped one. Marking a battle sets current_, and the scrolling reads it. The chapter and
 * offset are kept in memory_, outside this object, so that a later visit can use them.
 */
#include "game/GameLogic/MainMenuScene/Campaign/ChapterMap.h"

#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/Kestrin/Game/ControllData.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/Controls.h"
#include "game/UIManager/UIManager.h"
#include "names/CopyMain.h"
#include "names/tables/DuplicationChapterDataBase.h"
#include "names/tables/vipSystemDataBase.h"
#include "names/texts/Battle.h"
#include "names/texts/Extra.h"

#include <algorithm>

namespace UI {

constexpr int touchPriority = 200; // after the page's controls
constexpr int markTag = 13, markZ = 1000, firstBattleZ = 100;
constexpr engine::Point markPlace{ -86, 44 }; // over the portrait
constexpr float footerEdge = 6; // round corners and a shadow, through which the map shows
constexpr float currentBattleY = 350; // from the lower side of the view
constexpr engine::Color closedFrame{ 100, 100, 100 };

// Has to run before anything that uses view_, and the page must outlive this object, which keeps a
// plain pointer to it. The view gets the size of the whole viewport here; fitView corrects that
// for each map.
void ChapterMap::create(LayerBase& page)
{
    page_ = &page;
    KsControllBase* viewport = page.getControllById(CopyMain::Viewport);
    view_ = engine::make<engine::ScrollView>(viewport->touchRect().size());
    view_->setDirection(engine::ScrollDirection::Vertical);
    view_->setTouchWatcher(&page);
    engine::touches().setPriority(*view_, touchPriority);
    viewport->add(view_);
}

// --- The map ----------------------------------------------------------------------------------------------

bool ChapterMap::GenerateChapterMap(unsigned chapter)
{
    // The old map goes first, so after a failure there is none, and GenerateBattleCtrls does
    // nothing. chapter_ then still holds the last chapter that had a map.
    ClearMapAndBattleIcon();
    const auto row = campaign_->GetDuplicationChapterDataBase(chapter);
    const auto picture = row ? UIManager::loadSpriteWithSpriteId(row.map().path(), row.map().index) : nullptr;
    if (!picture)
        return false;
    chapter_ = chapter;
    fitView();
    const engine::Size size = picture->GetCurrentAnimationSpriteSize();
    map_ = engine::make<engine::Node>();
    // A picture of 1000 by 2000 is put at 500, 1000, so that its lower left corner falls on the
    // origin of map_, from which the battles are placed.
    picture->setPosition({ size.width / 2, size.height / 2 });
    map_->add(picture);
    view_->add(map_);
    view_->setContentSize(size);
    return true;
}

// It ends where the chests lie, so that no tap on them reaches a battle.
void ChapterMap::fitView()
{
    const KsControllBase* viewport = page_->getControllById(CopyMain::Viewport);
    const KsControllBase* footer = page_->getControllById(CopyMain::Footer);
    engine::Rect place = viewport->touchRect();
    if (footer->visible()) {
        // With place.y 0, a height of 800 and the footer's top at 126 in the viewport's
        // coordinates, covered is 120: the view starts at 120 and is 680 high, so its upper side
        // stays where it was.
        const float covered =
            footer->to(*viewport, { 0, footer->touchRect().top() - footerEdge }).y - place.y;
        place.y += covered;
        place.height -= covered;
    }
    view_->setPosition(place.origin());
    view_->setViewSize(place.size());
}

// The battle controls are children of map_ and leave the screen with it. current_ is an index into
// battles_, so it must be reset together with them.
void ChapterMap::ClearMapAndBattleIcon()
{
    battles_.clear();
    current_ = -1;
    if (map_)
        map_->remove();
    map_ = nullptr;
}

// Saves the offset alone; onSetScrollViewMovePos saves the chapter it belongs to.
void ChapterMap::keepPlace() const
{
    memory_->state.mapOffset = view_->offset();
}

void ChapterMap::scrollTo(engine::Point offset)
{
    view_->setOffset({ 0, std::clamp(offset.y, view_->lowestOffset().y, view_->highestOffset().y) });
}

// Needs the battles filled, since that sets current_. From index 2 on the current battle is
// brought 350 above the lower side: at y 900 the offset is 350 - 900 = -550, held within the
// view's limits by scrollTo. Index 0 or 1 shows the top of the map. The remembered offset counts
// only when no battle is current and the chapter is the same as last time.
void ChapterMap::onSetScrollViewMovePos()
{
    const engine::Point top = view_->lowestOffset();
    const int difficulty = campaign_->onGetOpenScriptDiff();
    const bool isCampaign = difficulty <= DB::lastNormalDifficulty || difficulty == DB::specialDifficulty;
    // Whoever comes back from a fight finds the map as he left it.
    const bool isKnown = std::exchange(memory_->state.chapter, chapter_) == chapter_;
    const engine::Point lastOffset = memory_->state.mapOffset;
    if (isCampaign && current_ > 1)
        scrollTo({ 0, currentBattleY - battles_[static_cast<std::size_t>(current_)].row.y() });
    else if (isCampaign && current_ < 0 && isKnown && lastOffset.y < -1)
        scrollTo(lastOffset);
    else
        scrollTo(top);
}

// --- Its battles ------------------------------------------------------------------------------------------

void ChapterMap::GenerateBattleCtrls()
{
    const DB::DuplicationChapterData* chapter = campaign_->GetChapterData(chapter_);
    if (!chapter || !map_ || !battles_.empty()) // two answers may come at once
        return;
    // A battle without a table row gets no control, so an index is a place among the placed
    // battles and not a battle id.
    for (const auto& [id, data] : chapter->battles)
        if (const auto row = campaign_->GetDuplicationBattleDataBase(chapter_, id))
            placeBattle(row);
    for (int i = 0; i < static_cast<int>(battles_.size()); ++i)
        UpdateBattleDataShow(i);
    // Comes last, because each battle filled above may still change current_.
    onSetScrollViewMovePos();
}

void ChapterMap::placeBattle(DuplicationBattleDataBase row)
{
    const auto index = static_cast<int>(battles_.size());
    const std::shared_ptr<ControllData> record =
        page_->getControllById(CopyMain::Template)->coloneControlData();
    record->visible = true;
    const auto control = UIManager::generateControl(page_, record, {}, static_cast<unsigned>(index));
    control->setPosition({ float(row.x()), row.y() + control->getControlHeight() });
    // Earlier battles lie over later ones: index 0 gets 100, index 3 gets 97.
    map_->add(control, firstBattleZ - index);
    battles_.push_back({ control, row });
}

// The handler must already hold the state of this battle, as its answer is dereferenced at once.
const DB::DuplicationBattleGameData& ChapterMap::stateOf(DuplicationBattleDataBase row) const
{
    return *campaign_->onGetBattleGameData(row.chapterId(), row.battleId());
}

// The cast turns a negative index into a huge number, so one comparison covers both ends.
DuplicationBattleDataBase ChapterMap::battle(int index) const
{
    const auto place = static_cast<std::size_t>(index);
    return place < battles_.size() ? battles_[place].row : DuplicationBattleDataBase();
}

int ChapterMap::stars() const
{
    int sum = 0;
    for (const Battle& battle : battles_)
        sum += stateOf(battle.row).stars;
    return sum;
}

// This may change current_ but does not scroll, so the player keeps his place on the map.
void ChapterMap::refresh(unsigned battleId)
{
    for (std::size_t i = 0; i < battles_.size(); ++i)
        if (battleId == 0 || battles_[i].row.battleId() == battleId)
            UpdateBattleDataShow(static_cast<int>(i));
}

void ChapterMap::UpdateBattleDataShow(int index)
{
    enum { Boss = 2 };
    const Battle& battle = battles_[static_cast<std::size_t>(index)];
    const auto& [control, row] = battle;
    const bool isOpen = stateOf(row).open;
    control->enableCtrlById(CopyMain::Battle, isOpen);
    control->showCtrlById(CopyMain::Closed, !isOpen);
    control->setLabelString(CopyMain::BattleName, DB::text(row.nameId()));
    control->setLabelString(CopyMain::Power, DB::text(Texts::BattleValueHint, row.battleValue()));

    KsImageControll* frame = control->getImageById(CopyMain::Frame);
    IconParts::setPicture(frame,
        isActivity()             ? "DupBattleIconFrameActivity"
            : row.type() == Boss ? "DupBattleIconFrameBoss"
                                 : "DupBattleIconFrameNormal");
    KsImageControll* icon = control->getImageById(CopyMain::Icon);
    icon->changeImageSprite(row.icon());
    if (!isOpen) {
        icon->setImageGray(true);
        frame->setDefaultImgToHint(closedFrame);
    }

    fillPurchases(battle);
    if (isActivity())
        fillAttempts(battle);
    else
        fillStars(battle);
    // With 3, 2 and 0 stars in three open battles, index 2 gets this mark.
    if (!isActivity() && isOpen && stateOf(row).stars == 0)
        mark(index, "DupBattleSelectAnimation");
    // Comes after the mark above, so that on the same battle the link's animation replaces it. The
    // page resets the link only after the battles are built.
    const DB::DupQuickLinkStatus& link = campaign_->getDupQuickLinkStatus();
    if (link.on && link.chapterId == row.chapterId() && link.battleId == row.battleId())
        mark(index, "DupQuickLinkSelectedAnimation");
}

void ChapterMap::fillStars(const Battle& battle) const
{
    const auto& state = stateOf(battle.row);
    battle.control->showCtrlById(CopyMain::StarFrame, state.open);
    for (int star = 0; star < 3; ++star)
        battle.control->showCtrlById(CopyMain::Star[star], state.stars > star);
}

// One of three: the attempts left, what another one costs, or that there are none.
void ChapterMap::fillAttempts(const Battle& battle) const
{
    const auto& state = stateOf(battle.row);
    const auto& control = battle.control;
    // With 2 left the attempts show; with 0 left and a needCoin of 50 the price reads x50; with 0
    // left and no price the last control shows.
    const bool isSold = state.leftNum == 0 && state.needCoin > 0;
    control->showCtrlById(CopyMain::Attempts, state.leftNum > 0);
    control->setLabelString(CopyMain::AttemptCount, state.leftNum);
    control->showCtrlById(CopyMain::Price, isSold);
    control->setLabelStringWithFormat(CopyMain::PriceText, "x%d", state.needCoin);
    control->showCtrlById(CopyMain::NoAttempts, state.leftNum == 0 && !isSold);
}

void ChapterMap::fillPurchases(const Battle& battle) const
{
    battle.control->showCtrlById(CopyMain::Purchases, isActivity());
    const unsigned level = DB::player().getVipLevel();
    // ablepur counts the purchases made: with 3 allowed and 1 made, 2 remain. The floor of 0
    // covers more purchases than the level allows.
    const int allowed = vipSystemDataBase::find(level).extraAttempts();
    battle.control->setLabelString(CopyMain::Purchases,
        DB::text(Texts::ExtraAttempts, level, std::max(0, allowed - stateOf(battle.row).ablepur), allowed));
}

// The last one that is marked is the current one.
void ChapterMap::mark(int index, const char* animation)
{
    current_ = index;
    KsControllBase* button =
        battles_[static_cast<std::size_t>(index)].control->getControllById(CopyMain::Battle);
    const auto sprite = UIManager::loadAnimateWithClientSpriteConfig(animation);
    // Without this, each refresh would add one more mark to the button.
    button->removeChild(markTag);
    if (!sprite)
        return;
    sprite->setPosition(markPlace);
    sprite->start(true);
    button->add(sprite, markZ, markTag);
}

} // namespace UI
