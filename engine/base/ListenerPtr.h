#pragma once

#include "engine/base/RefPtr.h"

namespace engine {

// Points to a listener without owning it; null once the listener is gone, if it is an object.
template <class T> class ListenerPtr {
public:
    ListenerPtr(T* listener = nullptr)
        : listener_(listener)
        , object_(objectOf(listener))
        , watched_(objectOf(listener) != nullptr)
    {
    }

    T* get() const { return watched_ && !object_ ? nullptr : listener_; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }
    // Keeps the listener alive during a call that may remove it.
    RefPtr<Object> hold() const { return object_.get(); }

private:
    T* listener_;
    WeakPtr<Object> object_;
    bool watched_;
};

} // namespace engine
