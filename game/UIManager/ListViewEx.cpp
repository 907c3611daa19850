/*
 * A list that is its own table source: it passes the questions for rows and cells on to its
 * listener and keeps the cells by row. A tap moves the selection from one cell to another and then
 * tells the listener. Kept cells stay until reloadCells() drops them along with the selection.
 */
#include "game/UIManager/ListViewEx.h"

#include <cmath>

constexpr float tapDistance = 5;
constexpr int touchPriority = -130; // before pages and pop-ups
constexpr engine::Color selectedColor{ 0, 0, 255 };

ListViewCellEx::ListViewCellEx(engine::Color color, int opacity, engine::Size size)
    : ColorLayer(color, opacity, size)
    , color_(color)
    , opacity_(opacity)
{
}

void ListViewCellEx::setSelected(bool selected)
{
    tint().setColor(selected ? selectedColor : color_);
    tint().setOpacity(selected ? 255 : opacity_);
}

ListViewEx::ListViewEx(engine::Size view, ListViewListener& listener)
    : TableView(view, nullptr)
    , listener_(&listener)
{
    // The base is built before the source part of this object, so the source is set here.
    setSource(this);
    engine::touches().setPriority(*this, touchPriority);
}

void ListViewEx::reloadCells()
{
    cells_.clear();
    selected_ = -1;
    reload();
}

int ListViewEx::cellCount(TableView&)
{
    return listener_ ? listener_->numberOfCells(*this) : 0;
}

engine::Size ListViewEx::cellSize(TableView& table, int index)
{
    // Asking for a size already makes the cell, which cell() then hands out again.
    const auto node = cell(table, index);
    return node ? node->size() : engine::Size{};
}

engine::RefPtr<engine::Node> ListViewEx::cell(TableView&, int index)
{
    engine::RefPtr<ListViewCellEx>& cell = cells_[index];
    if (!cell && listener_)
        cell = listener_->cellForRow(*this, index);
    return cell;
}

void ListViewEx::touchEnded(const engine::Touch& touch)
{
    TableView::touchEnded(touch);
    const engine::Point way = touch.now - touch.start;
    // Each axis counts by itself: a way of (4, -5) is still a tap, one of (6, 0) is not.
    if (std::abs(way.x) > tapDistance || std::abs(way.y) > tapDistance)
        return;
    for (const auto& [row, cell] : cells_)
        if (cell && shownCell(row) && engine::Rect({}, cell->size()).contains(cell->fromStage(touch.now)))
            return select(row);
}

void ListViewEx::select(int row)
{
    if (const auto old = cells_.find(selected_); old != cells_.end())
        old->second->setSelected(false);
    selected_ = row;
    cells_[row]->setSelected(true);
    // Comes last, so that the listener finds the new row in selectedRow().
    if (listener_)
        listener_->didClickCellAtRow(*this, row);
}
