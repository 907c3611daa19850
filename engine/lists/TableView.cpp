/*
 * Shows the rows of a source in a scrolling view and keeps cells only for the rows in view.
 * reload() has measure() add up the row sizes into starts_, from which rowsInView() and
 * cellPlace() work out what is visible and where. Each scroll comes in through onScrolled() and
 * ends in showCells(), which asks for missing cells and drops those out of view.
 */
#include "engine/lists/TableView.h"

#include <algorithm>

namespace engine {

static bool contains(const std::vector<RefPtr<Node>>& nodes, const RefPtr<Node>& node)
{
    return std::find(nodes.begin(), nodes.end(), node) != nodes.end();
}

TableView::TableView(Size view, TableSource* source)
    : ScrollView(view)
    , source_(source)
{
    setDirection(ScrollDirection::Vertical);
}

void TableView::reload()
{
    const bool wasEmpty = count() == 0;
    const int row = rowsInView().first;
    // The row at the edge keeps its place when sizes before it change. Scrolled to 320 with the
    // row starting at 300, it is 20 beyond; if the row then starts at 350, the table goes to 370.
    const float beyondRow = scrolled() - starts_[row];
    // A table pulled beyond its end stays beyond it, so a drag or the spring back goes on
    // undisturbed.
    const bool atRest = scrolled() == std::clamp(scrolled(), 0.0f, furthest());

    ++reloads_;
    cells_.clear();
    measure();
    const float place = wasEmpty ? 0 : starts_[std::min(row, count())] + beyondRow;
    setScrolled(atRest ? std::clamp(place, 0.0f, furthest()) : place);
    // Needed even after setScrolled(), which does not reach onScrolled() when the offset stays the
    // same.
    showCells();
}

void TableView::measure()
{
    // One entry more than there are rows: sizes 40, 60 and 50 give 0, 40, 100, 150, the last being
    // the total length.
    std::vector<float> starts{ 0 };
    const int rows = source_ ? source_->cellCount(*this) : 0;
    for (int row = 0; row < rows; ++row) {
        const Size size = source_->cellSize(*this, row);
        starts.push_back(starts.back() + std::max(0.0f, isHorizontal() ? size.width : size.height));
    }
    starts_ = std::move(starts);
    const float length = std::max(starts_.back(), viewLength());
    setContentSize(isHorizontal() ? Size{ length, viewSize().height } : Size{ viewSize().width, length });
}

float TableView::scrolled() const
{
    if (isHorizontal())
        return -offset().x;
    // With content of 500 in a view of 200, offset -300 is the top and gives 0, and offset 0 gives
    // 300.
    return topDown_ ? contentLength() - viewLength() + offset().y : -offset().y;
}

void TableView::setScrolled(float scrolled)
{
    // Goes through shift(), so a running glide or a finger carries on from the new place.
    const float way = scrolled - this->scrolled();
    if (isHorizontal())
        shift({ -way, 0 });
    else
        shift({ 0, topDown_ ? way : -way });
}

// The second number is one past the last row. With starts 0, 40, 100, 150, scrolled 40 and a view
// of 60, the result is 1 and 2: row 0 ends and row 2 begins exactly at the edges.
std::pair<int, int> TableView::rowsInView() const
{
    const auto above = std::upper_bound(starts_.begin(), starts_.end() - 1, scrolled());
    const auto below = std::lower_bound(starts_.begin(), starts_.end() - 1, scrolled() + viewLength());
    const int first = std::max(0, static_cast<int>(above - starts_.begin()) - 1);
    return { first, std::max(first, static_cast<int>(below - starts_.begin())) };
}

Rect TableView::cellPlace(int index) const
{
    if (index < 0 || index >= count())
        return {};
    const float start = starts_[index], end = starts_[index + 1];
    if (isHorizontal())
        return { start, 0, end - start, contentSize().height };
    // The stage's y goes up, so top down the first row gets the highest place.
    return { 0, topDown_ ? contentLength() - end : start, contentSize().width, end - start };
}

Node* TableView::shownCell(int index) const
{
    const auto found = cells_.find(index);
    return found == cells_.end() ? nullptr : found->second.get();
}

void TableView::onScrolled()
{
    // Before the listener hears of the scroll, so that it finds the cells of the new place.
    showCells();
    ScrollView::onScrolled();
}

// The source and the cells may scroll or reload the table in their turn: what they change holds.
void TableView::showCells()
{
    while (askForCell()) { }
    std::erase_if(cells_, [rows = rowsInView()](const auto& cell) {
        return cell.first < rows.first || cell.first >= rows.second;
    });
    // Keeps the old cells alive until they are detached. A cell that is shown again stays
    // attached.
    const auto before = std::exchange(shown_, {});
    for (const auto& [row, cell] : cells_)
        if (cell)
            shown_.push_back(cell);
    for (const auto& cell : before)
        if (!contains(shown_, cell) && cell->parent() == &content())
            cell->detach();
    const auto now = shown_;
    for (const auto& cell : now)
        if (contains(shown_, cell) && cell->parent() != &content())
            content().add(cell);
}

// One that is in view and was not asked for since the last reload; false when there is none.
bool TableView::askForCell()
{
    const auto [first, end] = rowsInView();
    int row = first;
    while (row < end && cells_.contains(row))
        ++row;
    if (row == end || !source_)
        return false;
    const unsigned reloads = reloads_;
    const RefPtr<Node> cell = source_->cell(*this, row);
    // The source reloaded the table while it made the cell, so the row may mean something else
    // now; the cell is dropped and the search starts over.
    if (reloads != reloads_)
        return true;
    // An empty answer is stored too, or showCells() would ask for this row forever.
    cells_[row] = cell;
    if (cell)
        cell->setPosition({ cellPlace(row).x, cellPlace(row).y });
    return true;
}

} // namespace engine
