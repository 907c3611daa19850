#pragma once

#include "engine/draw/Node.h"
#include "engine/input/Touches.h"

namespace engine {

class ScrollView;

class ScrollListener {
public:
    virtual ~ScrollListener() = default;
    // On every change, each frame of an animation included.
    virtual void scrolled(ScrollView&) { }
};

enum class ScrollDirection { Horizontal, Vertical, Both };

// A window onto content that is larger than itself. What is added to it lands in the moving content. Offset 0
// shows the left and the bottom end.
class ScrollView : public Node, public TouchListener {
public:
    static constexpr int defaultPriority = 0;

    explicit ScrollView(Size view);

    void add(RefPtr<Node> child, int z = 0, int tag = noTag) override;
    Node& content() { return *content_; }

    Size viewSize() const { return size(); }
    void setViewSize(Size view) { setSize(view); }
    Size contentSize() const;
    void setContentSize(Size size);
    void setDirection(ScrollDirection direction) { direction_ = direction; }
    ScrollDirection direction() const { return direction_; }
    void setBounces(bool bounces) { bounces_ = bounces; }
    // Off stops the finger's scrolling, not the controls inside.
    void setTouchScrolls(bool scrolls) { touchScrolls_ = scrolls; }
    bool touchScrolls() const { return touchScrolls_; }

    Point offset() const;
    // Also outside the natural range.
    void setOffset(Point offset);
    void glideTo(Point offset, float seconds);
    // Ends a glide, and the sliding on after a drag.
    void stopScrolling();
    Point lowestOffset() const;
    Point highestOffset() const;

    void setScrollListener(ScrollListener* listener);
    // Sees touches after the view's own handling; an offset set there beats the view's own fling. Weak, when
    // the watcher is an object.
    void setTouchWatcher(TouchListener* watcher);

    std::optional<Rect> clip() const override;
    bool touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    void touchCancelled(const Touch& touch) override;

protected:
    virtual void onScrolled();

private:
    RefPtr<Node> content_;
    ScrollDirection direction_ = ScrollDirection::Both;
    bool bounces_ = true, touchScrolls_ = true;
    // The implementer completes this.
};

} // namespace engine
