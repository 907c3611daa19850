#include "engine/lists/ScrollView.h"

#include <algorithm>
#include <cmath>

namespace engine {

// A finger that moves less than this taps.
static constexpr float slack = 5;
// How much of the finger's way the content follows beyond its end.
static constexpr float give = 0.5f;
// Weight of the newest frame in the finger's speed.
static constexpr float newest = 0.5f;
// Both a second: how fast sliding slows down, and how hard the end pulls back.
static constexpr float friction = 3;
static constexpr float pull = 12;
// Points a second: slower than this it stands, and faster than this a finger only stops it.
static constexpr float standing = 15;
static constexpr float running = 100;
static constexpr float longestStep = 1.0f / 60;

static constexpr float Point::*const axes[] = { &Point::x, &Point::y };

ScrollView::ScrollView(Size view)
    : content_(make<Node>())
{
    setSize(view);
    setClips(true);
    setContentSize(view);
    Node::add(content_);
    touches().listen(*this, *this, defaultPriority);
    touches().setList(*this, true);
}

void ScrollView::add(RefPtr<Node> child, int z, int tag)
{
    content_->add(std::move(child), z, tag);
}

Point ScrollView::lowestOffset() const
{
    return { std::min(0.0f, size().width - contentSize().width), size().height - contentSize().height };
}

Point ScrollView::highestOffset() const
{
    return { 0, std::max(0.0f, size().height - contentSize().height) };
}

void ScrollView::setOffset(Point offset)
{
    stopScrolling();
    moveContent(offset);
}

void ScrollView::glideTo(Point offset, float seconds)
{
    if (seconds <= 0)
        return setOffset(offset);
    stopScrolling();
    glide_ = Glide{ this->offset(), offset, seconds };
    motion_.everyFrame({ this, &ScrollView::move });
}

void ScrollView::stopScrolling()
{
    glide_.reset();
    way_ = speed_ = {};
    if (!dragging_)
        motion_.stop();
}

void ScrollView::shift(Point way)
{
    if (glide_) {
        glide_->from = glide_->from + way;
        glide_->to = glide_->to + way;
    }
    moveContent(offset() + way);
}

void ScrollView::moveContent(Point offset)
{
    if (offset == this->offset())
        return;
    content_->setPosition(offset);
    onScrolled();
}

void ScrollView::onScrolled()
{
    if (const auto alive = scrollListener_.hold(); scrollListener_)
        scrollListener_->scrolled(*this);
}

bool ScrollView::touchBegan(const Touch& touch)
{
    if (!touchScrolls_ || !visibleOnStage() || !Rect({}, size()).contains(fromStage(touch.now)))
        return false;
    // A second finger is taken, but does nothing.
    if (finger_)
        return true;
    finger_ = touch.start;
    if (std::hypot(speed_.x, speed_.y) > running)
        touches().cancelInside(*this);
    speed_ = {};
    if (const auto alive = touchWatcher_.hold(); touchWatcher_)
        touchWatcher_->touchBegan(touch);
    return true;
}

void ScrollView::touchMoved(const Touch& touch)
{
    if (follow(touch))
        tellWatcher(&TouchListener::touchMoved, touch);
}

void ScrollView::touchEnded(const Touch& touch)
{
    if (follow(touch))
        release(&TouchListener::touchEnded, touch);
}

void ScrollView::touchCancelled(const Touch& touch)
{
    if (finger_ == touch.start)
        release(&TouchListener::touchCancelled, touch);
}

void ScrollView::release(Hear hear, const Touch& touch)
{
    finger_.reset();
    dragging_ = false;
    tellWatcher(hear, touch);
}

void ScrollView::tellWatcher(Hear hear, const Touch& touch)
{
    if (const auto alive = touchWatcher_.hold(); touchWatcher_)
        (touchWatcher_.get()->*hear)(touch);
}

// False for a finger that is not the one that scrolls.
bool ScrollView::follow(const Touch& touch)
{
    if (finger_ != touch.start)
        return false;
    if (dragging_) {
        drag(wayInView(touch.previous, touch.now));
        return true;
    }
    const Point way = wayInView(touch.start, touch.now);
    const float length = std::hypot(way.x, way.y);
    if (length <= slack || !takesFinger(touch))
        return true;
    dragging_ = true;
    stopScrolling();
    motion_.everyFrame({ this, &ScrollView::move });
    drag(way * (1 - slack / length));
    return true;
}

// Of lists inside each other a finger scrolls one: the inner one, if there is more in it than it shows.
bool ScrollView::takesFinger(const Touch& touch)
{
    const bool hasMore = std::any_of(std::begin(axes), std::end(axes),
        [this](Axis axis) { return scrollsAlong(axis) && lowestOffset().*axis < highestOffset().*axis; });
    for (RefPtr<Node> above = parent(); above; above = above->parent()) {
        auto* const list = dynamic_cast<ScrollView*>(above.get());
        if (!list || list->finger_ != touch.start)
            continue;
        if (list->dragging_ || !hasMore)
            return false;
        list->release(&TouchListener::touchCancelled, touch);
    }
    return true;
}

bool ScrollView::scrollsAlong(Axis axis) const
{
    return direction_ == ScrollDirection::Both
        || direction_ == (axis == &Point::x ? ScrollDirection::Horizontal : ScrollDirection::Vertical);
}

Point ScrollView::wayInView(Point from, Point to) const
{
    Point way = fromStage(to) - fromStage(from);
    for (const Axis axis : axes)
        if (!scrollsAlong(axis))
            way.*axis = 0;
    return way;
}

void ScrollView::drag(Point way)
{
    glide_.reset();
    const Point lowest = lowestOffset(), highest = highestOffset();
    Point next = offset();
    for (const Axis axis : axes) {
        if (way.*axis == 0)
            continue;
        float& place = next.*axis;
        const auto end = [&] { return std::clamp(place, lowest.*axis, highest.*axis); };
        // Where the content would be if it followed the finger all the way.
        place = end() + (place - end()) / give + way.*axis;
        place = end() + (bounces_ ? (place - end()) * give : 0);
    }
    way_ = way_ + (next - offset());
    moveContent(next);
}

void ScrollView::move(float seconds)
{
    if (glide_)
        glide(seconds);
    else if (finger_ || !(way_ == Point{}))
        measureSpeed(seconds);
    else
        slide(seconds);
}

void ScrollView::glide(float seconds)
{
    glide_->passed += seconds;
    const Glide now = *glide_;
    const float rest = std::max(0.0f, 1 - now.passed / now.seconds);
    if (rest == 0)
        stopScrolling();
    moveContent(now.to + (now.from - now.to) * (rest * rest));
}

void ScrollView::measureSpeed(float seconds)
{
    if (seconds <= 0)
        return;
    speed_ = speed_ * (1 - newest) + way_ * (newest / seconds);
    way_ = {};
}

void ScrollView::slide(float seconds)
{
    Point next = offset();
    bool slides = true;
    // A long frame must not throw the content far beyond its end.
    for (; slides && seconds > 0; seconds -= longestStep) {
        slides = false;
        for (const Axis axis : axes)
            if (scrollsAlong(axis))
                slides = slideAlong(axis, std::min(seconds, longestStep), next) || slides;
    }
    if (!slides)
        stopScrolling();
    moveContent(next);
}

// False when it has come to a stand.
bool ScrollView::slideAlong(Axis axis, float seconds, Point& offset)
{
    float &place = offset.*axis, &speed = speed_.*axis;
    const float end = std::clamp(place, lowestOffset().*axis, highestOffset().*axis);
    const float beyond = place - end;
    if (beyond == 0) {
        const float left = std::exp(-friction * seconds);
        place += speed * (1 - left) / friction;
        speed *= left;
    } else {
        // A spring that comes back without swinging.
        const float left = std::exp(-pull * seconds), back = (speed + pull * beyond) * seconds;
        place = end + (beyond + back) * left;
        speed = (speed - pull * back) * left;
    }
    if (!bounces_)
        place = std::clamp(place, lowestOffset().*axis, highestOffset().*axis);
    if (std::abs(speed) > standing)
        return true;
    // Text is sharp on whole points only.
    const float rest = std::clamp(std::round(place), lowestOffset().*axis, highestOffset().*axis);
    if (std::abs(rest - place) > 1)
        return true;
    place = rest;
    speed = 0;
    return false;
}

} // namespace engine
