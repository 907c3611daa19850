#pragma once

#include "engine/base/RefPtr.h"

namespace engine {

// Someone to tell, who may go first: then nobody is told. One that is no engine object must outlive this.
template <class T> class Listener {
public:
    Listener() = default;
    Listener(T* listener)
        : listener_(listener)
        , life_(objectOf(listener))
        , isObject_(static_cast<bool>(life_))
    {
    }

    T* get() const { return !isObject_ || life_ ? listener_ : nullptr; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    T* listener_ = nullptr;
    WeakPtr<Object> life_;
    bool isObject_ = false;
};

} // namespace engine
