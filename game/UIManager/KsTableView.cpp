/*
 * Feeds an engine list with rows that the layer counts, sizes and fills. The list asks through
 * cellCount, cellSize and cell; the latter two add firstRow() to the list's index to get the row,
 * and use the list's own cell record where the layer names nothing else. Cells are kept in cells_
 * by row. Loading waits until list() or reloadData is first called, at the latest when drawing.
 * With paged_ set the list holds one page at a time, and a sideways swipe leads through touchMoved
 * and touchEnded to turnPage, which reloads.
 */
#include "game/UIManager/KsTableView.h"

#include "engine/actions/Action.h"
#include "engine/base/Log.h"
#include "engine/draw/Window.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/KsLabelControll.h"
#include "game/UIManager/UIManager.h"

#include <algorithm>
#include <cmath>

namespace UI {

constexpr float swipeDistance = 20, swipeStep = 10, stepSeconds = 0.1f;

// --- Life -------------------------------------------------------------------------------------------------

bool KsTableView::doInitControll()
{
    const auto& data = record<TableViewData>();
    paged_ = data.paged;
    makeList(data.horizontal, data.bottomUp);
    return true;
}

void KsTableView::makeList(bool horizontal, bool bottomUp)
{
    list_ = engine::make<engine::TableView>(engine::Size{ getControlWidth(), getControlHeight() }, this);
    list_->setDirection(horizontal ? engine::ScrollDirection::Horizontal : engine::ScrollDirection::Vertical);
    list_->setTopDown(!bottomUp);
    list_->setPosition({ touchRect().x, touchRect().y });
    list_->setTouchWatcher(this);
    list_->setScrollListener(this);
    add(list_);
}

void KsTableView::onInit()
{
    registerPriority(getPriorityValue());
}

void KsTableView::generateChildNode(unsigned row)
{
    // The cells of the layout are only copied from; what else lies in the list moves with its rows.
    const engine::Point corner = getCtrlScreenPoint() + engine::Point{ touchRect().x, touchRect().y };
    for (const auto& child : getControlData()->children)
        if (child->type != ControlType::TableViewCell)
            if (auto control = UIManager::generateControl(
                    parentLayer(), ControlRecord(getControlData(), child.get()), corner, row))
                list_->add(std::move(control), child->zOrder, child->tag);
}

void KsTableView::registerPriority(int priority)
{
    engine::touches().setPriority(*list_, priority);
}

engine::TableView& KsTableView::list()
{
    if (!loaded_)
        reloadData();
    return *list_;
}

void KsTableView::drawTree(engine::Painter& painter)
{
    // Called for its effect: the first drawing loads the rows if nothing has done so before.
    list();
    KsControllBase::drawTree(painter);
}

void KsTableView::scrolled(engine::ScrollView&)
{
    if (LayerBase* layer = parentLayer())
        layer->onTableViewScrolled(getControlId());
}

// --- Rows -------------------------------------------------------------------------------------------------

int KsTableView::cellCount(engine::TableView&)
{
    LayerBase* layer = parentLayer();
    const int rows = layer ? layer->GetTableViewCellsNumber(getControlId()) : 0;
    if (!paged_)
        return rows;
    // Rounds up, so one row more than a page holds makes two pages; no rows still make one.
    pages_ = std::max(1, (rows + rowsOfPage - 1) / rowsOfPage);
    // The rows may have become fewer since the last load; a page past the new end gives way to the
    // first.
    if (page_ >= pages_)
        page_ = 0;
    return std::min(rowsOfPage, rows - firstRow());
}

ControlRecord KsTableView::cellRecord(int row) const
{
    LayerBase* layer = parentLayer();
    // An id other than 0 picks the row's kind, and findRecord's answer is then final. With 0, or
    // without a layer, the first cell in the list's own record serves; if there is none, the
    // result is null.
    if (const ControlId id = layer ? layer->getTableViewCellCtrlId(getControlId(), row) : 0)
        return layer->findRecord(id);
    for (const auto& child : getControlData()->children)
        if (child->type == ControlType::TableViewCell)
            return { getControlData(), child.get() };
    return nullptr;
}

engine::Size KsTableView::cellSize(engine::TableView&, int index)
{
    const int row = firstRow() + index;
    // A size from the layer wins unless it is the empty one, so rows may differ in size though
    // they share a record.
    if (LayerBase* layer = parentLayer())
        if (const engine::Size size = layer->getTableViewCellSize(getControlId(), row);
            size != engine::Size{})
            return size;
    const ControlRecord cell = cellRecord(row);
    return ENGINE_CHECK(cell) ? engine::Size{ float(cell->width), float(cell->height) } : engine::Size{};
}

engine::RefPtr<engine::Node> KsTableView::cell(engine::TableView&, int index)
{
    const int row = firstRow() + index;
    LayerBase* layer = parentLayer();
    const ControlRecord record = cellRecord(row);
    if (!layer || !record)
        return nullptr;
    // The key is the row in the whole set, not the index on the page, so a page shown again finds
    // its cells. A row whose control could not be made leaves a null entry, which readers of
    // cells_ must expect.
    engine::RefPtr<KsTableViewCell>& cell = cells_[row];
    // A kept cell serves only while its record is the same; a row that changed its kind gets a new
    // control. Anything but a KsTableViewCell turns into null here.
    if (!cell || cell->getControlData() != record)
        cell = dynamic_cast<KsTableViewCell*>(UIManager::generateControl(layer, record, {}, row).get());
    if (cell)
        layer->FillTableViewCellData(getControlId(), *cell, row);
    return cell;
}

void KsTableView::reloadData()
{
    // Set first: a callback that asks for list() during the load would otherwise start another
    // one.
    loaded_ = true;
    for (const auto& cell : std::exchange(moving_, {}))
        cell->stopActions(); // they would go on to where they lay before
    list_->reload();
    // Comes after the reload, as cellCount may change pages_ and page_.
    updateLabelChangePage();
    if (LayerBase* layer = parentLayer())
        layer->listLoaded(getControlId());
}

KsTableViewCell* KsTableView::cellAtIndex(int row) const
{
    const auto found = cells_.find(row);
    return found == cells_.end() ? nullptr : found->second.get();
}

int KsTableView::rowThatShows(unsigned id) const
{
    // cells_ also keeps cells that are not in the list at present; asking for a parent leaves them
    // out.
    const auto found = std::ranges::find_if(cells_, [id](const auto& each) {
        return each.second && each.second->parent() && each.second->shownId == id;
    });
    return found == cells_.end() ? -1 : found->first;
}

void KsTableView::updateCellAtIndex(int row)
{
    // A reference of its own, as clearing and reloading may let go of the one in cells_.
    const engine::RefPtr<KsTableViewCell> cell = cellAtIndex(row);
    LayerBase* layer = parentLayer();
    if (cell && layer
        && cell->getControlData() != cellRecord(row)) { // it shows something of another kind now
        onClearCell();
        return reloadData();
    }
    if (cell && layer)
        layer->FillTableViewCellData(getControlId(), *cell, row);
    updateLabelChangePage();
}

void KsTableView::refreshVisibleCell()
{
    const int first = firstRow();
    for (int row = first, end = first + cellCount(*list_); row < end; ++row)
        updateCellAtIndex(row);
}

// --- Pages ------------------------------------------------------------------------------------------------

void KsTableView::showPage(int page)
{
    // Counts from 0 and must not be negative; cellCount turns a page past the end into 0.
    page_ = page;
    reloadData();
}

void KsTableView::setChangePage(KsLabelControll* label)
{
    pageLabel_ = label;
    updateLabelChangePage();
}

void KsTableView::updateLabelChangePage()
{
    if (pageLabel_)
        pageLabel_->setString(std::to_string(page_ + 1) + "/" + std::to_string(pages_));
}

bool KsTableView::touchBegan(const engine::Touch& touch)
{
    swiping_ = false;
    touchedCell_ = nullptr;
    for (const auto& [row, cell] : cells_)
        if (cell && cell->visibleOnStage() && cell->isControlInTouch(touch.now))
            touchedCell_ = cell.get();
    if (LayerBase* layer = parentLayer())
        layer->onTableViewTouchBegan(getControlId(), touch);
    return true;
}

void KsTableView::touchMoved(const engine::Touch& touch)
{
    const engine::Point way = touch.now - touch.start;
    // More than 20 points sideways and less than 20 up or down since the start make a swipe. The
    // flag then holds until the touch ends, even if the finger strays.
    if (paged_ && std::abs(way.x) > swipeDistance && std::abs(way.y) < swipeDistance)
        swiping_ = pages_ > 1;
    const float step = touch.now.x - touch.previous.x;
    // Smaller steps do not move the rows, but they count for the turn, which is judged by the
    // whole way from the start.
    if (swiping_ && std::abs(step) >= swipeStep)
        for (int i = 0; i < rowsOfPage; ++i)
            if (engine::Node* cell = list_->shownCell(i))
                cell->setPosition(cell->position() + engine::Point{ step, 0 });
    if (LayerBase* layer = parentLayer())
        layer->onTableViewTouchMoved(getControlId(), touch);
}

void KsTableView::touchEnded(const engine::Touch& touch)
{
    if (std::exchange(swiping_, false))
        turnPage(touch.now.x - touch.start.x);
    if (LayerBase* layer = parentLayer())
        layer->onTableViewTouchEnded(getControlId(), touch);
}

void KsTableView::touchCancelled(const engine::Touch& touch)
{
    // As a swipe that was too short: rows and pages go back.
    engine::Touch lost = touch;
    // One point at most stays below swipeDistance, so turnPage reloads but keeps the page.
    lost.now.x = std::clamp(touch.now.x, touch.start.x - 1, touch.start.x + 1);
    touchEnded(lost);
}

void KsTableView::turnPage(float way)
{
    const bool turns = std::abs(way) > swipeDistance;
    // To the left goes on, to the right goes back, and both wrap: with 3 pages, back from page 0
    // is (0 + 2) % 3 = 2. Adding pages_ - 1 keeps the sum from becoming negative.
    if (turns)
        page_ = (page_ + (way < 0 ? 1 : pages_ - 1)) % pages_;
    // Needed after a short swipe too, as touchMoved has shifted the rows. It must come before
    // slideIn, which takes the rows' present places as their goals.
    reloadData();
    if (turns)
        slideIn(engine::window().designSize().width / 2);
}

void KsTableView::runEnterCellAction()
{
    slideIn(engine::window().designSize().width / 3);
}

// The rows come in from the right, one after the other.
void KsTableView::slideIn(float from)
{
    for (int i = 0, end = cellCount(*list_); i < end; ++i)
        if (engine::Node* cell = list_->shownCell(i)) {
            const engine::Point place = cell->position();
            cell->stopActions();
            cell->setPosition(place + engine::Point{ from, 0 });
            // Row 3 waits 0.3 seconds and lands at 0.4. On landing it leaves moving_, so
            // reloadData need not stop it.
            cell->run(engine::sequence({ engine::delay(i * stepSeconds), engine::moveTo(stepSeconds, place),
                engine::call(this, [this, cell] { std::erase(moving_, cell); }) }));
            moving_.push_back(cell);
        }
}

void KsTableView::runExitCellAction()
{
    const engine::Point out{ engine::window().designSize().width / 2, 0 };
    for (int i = 0, end = cellCount(*list_); i < end; ++i)
        if (engine::Node* cell = list_->shownCell(i)) {
            // No call at the end takes the row out of moving_; the next reloadData stops it and
            // empties the list.
            cell->run(engine::sequence({ engine::delay(i * stepSeconds), engine::moveBy(stepSeconds, out) }));
            moving_.push_back(cell);
        }
}

REGISTER_CONTROL(ControlType::TableView, KsTableView)

// --- Cells ------------------------------------------------------------------------------------------------

bool KsTableViewCell::doInitControll()
{
    // Rows are placed by their lower left corner, and so is what stands in them.
    adjustAnchor({});
    setSize({ getControlWidth(), getControlHeight() });
    return true;
}

// cell() relies on this pairing, since it casts what generateControl makes to KsTableViewCell.
REGISTER_CONTROL(ControlType::TableViewCell, KsTableViewCell)

} // namespace UI
