#include "game/UILayer/LayerBase.h"
#include "game/UIManager/KsTableView.h"

#include <algorithm>
#include <cmath>

namespace UI {

constexpr float scrollSeconds = 0.15f;

static void scrollTo(engine::TableView& list, engine::Point offset, bool animated)
{
    list.stopScrolling();
    if (animated)
        list.glideTo(offset, scrollSeconds);
    else
        list.setOffset(offset);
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
    const float page = std::floor(std::abs(x) / pageWidth) + (forward ? 1 : 0);
    const float target = x > 0 ? 0 : x < lowest ? lowest : -page * pageWidth;
    scrollTo(list, { target, list.offset().y }, true);
}

} // namespace UI
