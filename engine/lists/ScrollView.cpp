#include "engine/lists/ScrollView.h"

namespace engine {

ScrollView::ScrollView(Size view)
    : content_(make<Node>())
{
    setSize(view);
    Node::add(content_);
}

void ScrollView::add(RefPtr<Node> child, int z, int tag)
{
    content_->add(std::move(child), z, tag);
}
Size ScrollView::contentSize() const
{
    return content_->size();
}
void ScrollView::setContentSize(Size size)
{
    content_->setSize(size);
}
Point ScrollView::offset() const
{
    return content_->position();
}
void ScrollView::setOffset(Point offset)
{
    content_->setPosition(offset);
}
void ScrollView::glideTo(Point offset, float)
{
    setOffset(offset);
}
void ScrollView::stopScrolling() { }
Point ScrollView::lowestOffset() const
{
    return {};
}
Point ScrollView::highestOffset() const
{
    return {};
}
void ScrollView::setScrollListener(ScrollListener*) { }
void ScrollView::setTouchWatcher(TouchListener*) { }
std::optional<Rect> ScrollView::clip() const
{
    return Rect({}, size());
}
bool ScrollView::touchBegan(const Touch&)
{
    return false;
}
void ScrollView::touchMoved(const Touch&) { }
void ScrollView::touchEnded(const Touch&) { }
void ScrollView::touchCancelled(const Touch&) { }
void ScrollView::onScrolled() { }

} // namespace engine
