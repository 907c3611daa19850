#pragma once

#include "engine/draw/Node.h"
#include "engine/input/Touches.h"

#include <optional>

namespace engine {

class ScrollView;

class ScrollListener {
public:
    virtual ~ScrollListener() = default;
    // On every change, each frame of an animation included.
    virtual void scrolled(ScrollView&) { }
};

enum class ScrollDirection { Horizontal, Vertical, Both };

// A window onto content that is larger than itself. What is added to it lands in the moving content, and is
// found and removed there. Offset 0 shows the left and the bottom end.
class ScrollView : public Node, public TouchListener {
public:
    // A list takes the touches of its whole area, so it wants the priority of the controls around it.
    static constexpr int defaultPriority = 0;

    explicit ScrollView(Size view);

    void add(RefPtr<Node> child, int z = 0, int tag = noTag) override;
    void removeChildren() override { content_->removeChildren(); }
    Node& content() const { return *content_; }

    Size viewSize() const { return size(); }
    void setViewSize(Size view) { setSize(view); }
    Size contentSize() const { return content_->size(); }
    void setContentSize(Size size) { content_->setSize(size); }
    void setDirection(ScrollDirection direction) { direction_ = direction; }
    ScrollDirection direction() const { return direction_; }
    void setBounces(bool bounces) { bounces_ = bounces; }
    // Off stops the finger's scrolling, not the controls inside.
    void setTouchScrolls(bool scrolls) { touchScrolls_ = scrolls; }

    Point offset() const { return content_->position(); }
    // Also outside the natural range.
    void setOffset(Point offset);
    void glideTo(Point offset, float seconds);
    // Ends a glide, and the sliding on after a drag.
    void stopScrolling();
    // The natural range. Content that is smaller than the view stays at the left and the top.
    Point lowestOffset() const;
    Point highestOffset() const;

    // Both are held weakly when they are objects.
    void setScrollListener(ScrollListener* listener) { scrollListener_ = listener; }
    // Sees touches after the view's own handling; an offset set there beats the view's own fling.
    void setTouchWatcher(TouchListener* watcher) { touchWatcher_ = watcher; }

    bool touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    void touchCancelled(const Touch& touch) override;

protected:
    virtual void onScrolled();
    // Moves the content under a finger or a glide without ending them.
    void shift(Point way);

private:
    using Axis = float Point::*;
    using Hear = void (TouchListener::*)(const Touch&);
    struct Glide {
        Point from, to;
        float seconds, passed = 0;
    };

    bool scrollsAlong(Axis axis) const;
    Point wayInView(Point from, Point to) const;
    bool follow(const Touch& touch);
    bool takesFinger(const Touch& touch);
    void release(Hear hear, const Touch& touch);
    void tellWatcher(Hear hear, const Touch& touch);
    void drag(Point way);
    void moveContent(Point offset);

    // Each frame.
    void move(float seconds);
    void glide(float seconds);
    void measureSpeed(float seconds);
    void slide(float seconds);
    bool slideAlong(Axis axis, float seconds, Point& offset);

    RefPtr<Node> content_;
    ListenerPtr<ScrollListener> scrollListener_;
    ListenerPtr<TouchListener> touchWatcher_;
    ScrollDirection direction_ = ScrollDirection::Both;
    bool bounces_ = true, touchScrolls_ = true;

    std::optional<Point> finger_; // where the finger that scrolls came down
    bool dragging_ = false;
    Point way_; // that the content went with the finger since the last frame
    Point speed_; // in points a second
    std::optional<Glide> glide_;
    Timer motion_{ *this };
};

} // namespace engine
