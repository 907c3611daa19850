#include "engine/lists/TableView.h"

namespace engine {

TableView::TableView(Size view, TableSource* source)
    : ScrollView(view)
    , source_(source)
{
}

void TableView::setSource(TableSource* source)
{
    source_ = source;
}
void TableView::setTopDown(bool topDown)
{
    topDown_ = topDown;
}
void TableView::reload() { }
Node* TableView::shownCell(int) const
{
    return nullptr;
}
Rect TableView::cellPlace(int) const
{
    return {};
}
void TableView::onScrolled() { }

} // namespace engine
