/*
 * Drives a layer's tables from the ListContent records that setList keeps in lists_, keyed by
 * table id. The row count and the filling of cells are answered by looking the record up with
 * contentOf and calling its callbacks, and the same record names the tab, the notes for an empty
 * list and the page dots. Rows may change places while a tap or an answer is under way, so things
 * are found again by id. A leaving row delays the reload until its slide has ended.
 */
#include "engine/actions/Action.h"
#include "engine/base/Log.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/KsTabList.h"
#include "game/UIManager/KsTableView.h"
#include "names/tables/ClientSpriteDataBase.h"

#include <algorithm>
#include <cmath>
#include <memory>

namespace UI {

// A leaving row moves for leaveSeconds, and slideRowOut waits just as long before it stops the
// cell and reloads.
constexpr float scrollSeconds = 0.15f, leaveSeconds = 0.2f;
constexpr engine::Point outOfView{ -640, 0 };
constexpr float swipeDistance = 60;

// --- What they show ---------------------------------------------------------------------------------------

void LayerBase::setList(Id<KsTableView> table, ListContent content)
{
    KsTableView* control = getTableViewById(table);
    if (!ENGINE_CHECK(control))
        return;
    if (content.page != 0)
        control->setChangePage(getLabelById(content.page));
    // The list of an unselected tab starts hidden, with its page label, until showListsOfTab turns
    // to it.
    if (!isOnTab(content)) {
        control->setVisible(false);
        showCtrlById(content.page, false);
    }
    // A second call for the same table replaces its whole record.
    lists_.insert_or_assign(table, std::move(content));
}

const ListContent* LayerBase::contentOf(ControlId table) const
{
    const auto found = lists_.find(table);
    return found == lists_.end() ? nullptr : &found->second;
}

int LayerBase::GetTableViewCellsNumber(ControlId table)
{
    const ListContent* content = contentOf(table);
    if (!content)
        return 0;
    // Rounds up, so that a last row which is only partly filled still counts: 7 things in 3
    // columns give (7 + 2) / 3 = 3 rows. A list without columns has one thing in each row, and the
    // 1 keeps the division valid.
    const int columns = std::max(1, static_cast<int>(content->columns.size()));
    return (content->count() + columns - 1) / columns;
}

void LayerBase::FillTableViewCellData(ControlId table, KsTableViewCell& cell, int row)
{
    const ListContent* content = contentOf(table);
    if (!content)
        return;
    const int count = content->count();
    if (content->columns.empty()) {
        if (row >= count) // one may have gone while its row still slides out
            return;
        cell.shownId = content->id ? content->id(row) : 0;
        return content->fill(cell, row);
    }
    // With 3 columns, row 2 starts at thing 6. If there are 7 things, the first place is filled
    // and those for 7 and 8 are hidden, which also undoes what a reused cell showed before.
    int index = row * static_cast<int>(content->columns.size());
    for (const ControlId column : content->columns) {
        KsControllBase* place = cell.getControllById(column);
        if (!ENGINE_CHECK(place))
            return;
        place->setVisible(index < count);
        place->setCtrlTableIndex(static_cast<unsigned>(index));
        if (index < count)
            content->fill(cell, index);
        ++index;
    }
}

void LayerBase::reloadLists()
{
    for (const auto& [table, content] : lists_)
        getTableViewById({ table })->reloadData();
}

// A list without tabs, or whose tab control is not found, counts as being on the selected tab.
bool LayerBase::isOnTab(const ListContent& content) const
{
    const KsTabList* tabs = content.tabs ? getTabListById(content.tabs) : nullptr;
    return !tabs || tabs->getSelectedIndex() == content.tab;
}

void LayerBase::listLoaded(ControlId table)
{
    const ListContent* content = contentOf(table);
    if (!content || !isOnTab(*content))
        return;
    // Lists of other tabs have returned above, so that an empty one cannot show its note over the
    // list in view.
    for (const ControlId id : content->empty)
        showCtrlById(id, content->count() == 0);
    showDots(table, *content);
}

void LayerBase::showListsOfTab(ControlId tabs)
{
    // Stays unset when no list belongs to these tabs, and then openList is not called. Once one
    // does, it holds a default id until a list of the selected tab is met; if several are, the
    // last one in lists_ is opened.
    std::optional<Id<KsTableView>> opening; // no list may stand on this tab
    for (const auto& [table, content] : lists_) {
        if (content.tabs != tabs)
            continue;
        if (!opening)
            opening.emplace();
        showCtrlById(table, false);
        showCtrlById(content.page, isOnTab(content));
        // Hidden for each list of these tabs, the opening one included: listLoaded decides about
        // them from the count.
        for (const ControlId id : content.empty)
            showCtrlById(id, false);
        if (isOnTab(content))
            opening = { table };
    }
    if (opening)
        openList(*opening);
}

void LayerBase::openList(Id<KsTableView> table)
{
    if (showCtrlById(table, true))
        getTableViewById(table)->reloadData();
}

void LayerBase::slideOut(Id<KsTableView> table, unsigned id, engine::Callback<> gone)
{
    slideRowOut(table, getTableViewById(table)->rowThatShows(id), std::move(gone));
}

void LayerBase::slideRowOut(Id<KsTableView> table, int row, engine::Callback<> gone)
{
    KsTableView* list = getTableViewById(table);
    if (!ENGINE_CHECK(list))
        return;
    const engine::RefPtr<KsTableViewCell> cell = list->cellAtIndex(row);
    if (cell)
        cell->run(engine::moveBy(leaveSeconds, outOfView));
    else if (movingList_.lock())
        return gone(); // the list is loaded when the others have left
    // Each slide puts a token of its own into movingList_, which does not keep it alive; the
    // action below does. The newest token thus tells which slide is the last. If a second row
    // leaves 0.1 s after the first, the first ends at 0.2 s without a reload, and the second
    // reloads at 0.3 s.
    const auto moving = std::make_shared<const KsTableView*>(list);
    movingList_ = moving;
    run(engine::sequence({ engine::delay(cell ? leaveSeconds : 0),
        engine::call(this, [this, list, cell, gone = std::move(gone), moving] {
            if (cell)
                cell->stopActions();
            // Runs before the reload, so that the reload sees the list as the callback leaves it.
            // The callback may start another slide, which is why the token is compared only
            // afterwards.
            gone();
            if (movingList_.lock() != moving)
                return; // another one still leaves
            movingList_.reset();
            list->reloadData();
        }) }));
}

bool LayerBase::isInMovingList(const KsControllBase& control) const
{
    // The token holds the table's address, and any node below that table counts as inside it.
    // Without a running slide the loop does not start.
    const auto list = movingList_.lock();
    for (const engine::Node* node = &control; list && node; node = node->parent())
        if (node == *list)
            return true;
    return false;
}

// The list whose rows may change places, when the control stands in one.
const ListContent* LayerBase::listAround(const KsControllBase& control) const
{
    for (const engine::Node* node = &control; node; node = node->parent())
        if (const auto* list = dynamic_cast<const KsTableView*>(node)) {
            // The nearest table decides: one without an id callback ends the search, even if
            // another table lies around it.
            const ListContent* content = contentOf(list->getControlId());
            return content && content->id ? content : nullptr;
        }
    return nullptr;
}

// What tells the buttons of a list's rows apart.
unsigned LayerBase::thingOf(const KsControllBase& control) const
{
    const unsigned row = control.getCtrlTableIndex();
    const ListContent* list = listAround(control);
    // Falls back to the bare index where the list gives no ids or the row is past its end. Locks
    // use this value too, so in a list with ids a lock follows its thing when rows move.
    return list && static_cast<int>(row) < list->count() ? list->id(static_cast<int>(row)) : row;
}

// Where a thing of the list around the button stands now, at best still in its row; -1 when it is gone.
int LayerBase::rowThatShows(unsigned id, const KsControllBase& button) const
{
    const int row = static_cast<int>(button.getCtrlTableIndex());
    const ListContent* list = listAround(button);
    if (!list)
        return row;
    const auto shows = [&](int other) { return other < list->count() && list->id(other) == id; };
    // The button's own row is tried first and the others from the top after it. If the thing was
    // in row 3 and row 1 has gone, row 3 no longer matches and the search finds it in row 2.
    int now = shows(row) ? row : 0;
    while (now < list->count() && !shows(now))
        ++now;
    return now < list->count() ? now : -1;
}

// --- Pages ------------------------------------------------------------------------------------------------

void LayerBase::onTableViewScrolled(ControlId table)
{
    if (const ListContent* content = contentOf(table))
        showDots(table, *content);
}

void LayerBase::showDots(ControlId table, const ListContent& content)
{
    if (content.dots.empty())
        return;
    const engine::TableView& list = getTableViewById({ table })->list();
    const float width = list.viewSize().width;
    // The offset runs negative as the list moves on. At a width of 300, an offset of -290 gives
    // page 1, and a content width of 700 gives 3 pages; dots past the third are hidden.
    const long shown = std::lround(-list.offset().x / width);
    const auto pages = static_cast<std::size_t>(std::ceil(list.contentSize().width / width));
    for (std::size_t page = 0; page < content.dots.size(); ++page) {
        const char* dot = static_cast<long>(page) == shown ? "SlideInstructionDot2" : "SlideInstructionDot1";
        changeImageById({ content.dots[page] }, ClientSpriteDataBase::find(dot).picture());
        showCtrlById(content.dots[page], page < pages);
    }
}

// A short way is no swipe: the page comes back.
void LayerBase::onTableViewTouchEnded(ControlId table, const engine::Touch& touch)
{
    const ListContent* content = contentOf(table);
    const float way = touch.now.x - touch.start.x;
    if (!content || !content->turnsPages || way == 0)
        return;
    const bool isSwipe = std::abs(way) > swipeDistance;
    // Leftward is forward, and a short way asks for the opposite direction, which leads back to
    // the page it came from. At width 300 and offset -300, 40 to the left gives -340 and backward,
    // thus -300; 40 to the right gives -260 and forward, again -300.
    onSetPageGroup(isSwipe == (way < 0), { table }, getTableViewById({ table })->list().viewSize().width);
}

// --- Scrolling --------------------------------------------------------------------------------------------

static void scrollTo(engine::TableView& list, engine::Point offset, bool animated)
{
    list.stopScrolling();
    list.glideTo(offset, animated ? scrollSeconds : 0);
}

void LayerBase::showTableViewCellAtIndex(Id<KsTableView> table, int row, bool animated)
{
    KsTableView* control = getTableViewById(table);
    if (!control || row < 0 || row >= GetTableViewCellsNumber(table))
        return;
    engine::TableView& list = control->list();
    const engine::Rect cell = list.cellPlace(row);
    const engine::Size view = list.viewSize();
    engine::Point offset = list.offset();
    // As little as brings the whole row into view.
    offset.x = std::clamp(offset.x, -cell.x, std::max(-cell.x, view.width - cell.right()));
    offset.y = std::clamp(offset.y, -cell.y, std::max(-cell.y, view.height - cell.top()));
    scrollTo(list, offset, animated);
}

void LayerBase::onSetPageGroup(bool forward, Id<KsTableView> table, float pageWidth)
{
    KsTableView* control = getTableViewById(table);
    if (!control || pageWidth <= 0)
        return;
    engine::TableView& list = control->list();
    const float lowest = std::min(0.f, list.viewSize().width - list.contentSize().width);
    const float x = list.offset().x;
    // Counts the whole pages passed. With pages of 300, an offset of -400 goes forward to -600 and
    // backward to -300.
    const float page = std::floor(std::abs(x) / pageWidth) + (forward ? 1 : 0);
    // A list pulled beyond either end returns to that end, whichever direction was asked for.
    const float target = x > 0 ? 0 : x < lowest ? lowest : -page * pageWidth;
    scrollTo(list, { target, list.offset().y }, true);
}

} // namespace UI
