#pragma once

#include "engine/base/RefPtr.h"

#include <functional>
#include <memory>

namespace engine {

// A function with a weak target: when the target is gone, it is not called. Without a target it always is,
// and so it is for a target that is no object and cannot be watched. The target and the function live until
// the call returns, whatever the call removes.
template <class... Args> class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) { }

    template <class Function>
    requires std::is_invocable_v<Function&, Args...> Callback(Function function)
        : function_(std::make_shared<std::function<void(Args...)>>(std::move(function)))
    {
    }

    template <class T, class Function>
    requires std::is_invocable_v<Function&, Args...> Callback(T* target, Function function)
        : Callback(std::move(function))
    {
        aim(target);
    }

    template <class T, class Base, class Result>
    Callback(T* target, Result (Base::*member)(Args...))
        : Callback([target, member](Args... args) { (target->*member)(std::forward<Args>(args)...); })
    {
        aim(target);
    }

    // A member that does not care for the arguments.
    template <class T, class Base, class Result>
    requires(sizeof...(Args) > 0) Callback(T* target, Result (Base::*member)())
        : Callback([target, member](Args...) { (target->*member)(); })
    {
        aim(target);
    }

    void operator()(Args... args) const
    {
        if (!*this)
            return;
        const RefPtr<Object> target = target_.get();
        const auto function = function_;
        (*function)(std::forward<Args>(args)...);
    }

    explicit operator bool() const { return function_ && (!aimed_ || target_); }

private:
    template <class T> void aim(T* target)
    {
        Object* const object = objectOf(target);
        target_ = object; // stays null for one that is just ending
        aimed_ = object || !target;
    }

    std::shared_ptr<std::function<void(Args...)>> function_;
    WeakPtr<Object> target_;
    bool aimed_ = false;
};

} // namespace engine
