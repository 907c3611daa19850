/*
 * Shares objects by a count that lies in the object itself and watches them through a small Life
 * record beside it. make() hands the first reference to a RefPtr, whose copies raise the count and
 * whose end lowers it. A WeakPtr leaves that count alone: it counts itself in Life::holders and
 * reads Life::over before it gives out its pointer.
 */
#pragma once

#include "engine/base/Object.h"

#include <cstddef>
#include <type_traits>
#include <utility>

namespace engine {

// The object behind a pointer, also when it is a pointer to one of the object's interfaces.
template <class T> Object* objectOf(T* pointer)
{
    // An interface that does not derive from Object needs the run-time cast, which yields null
    // when the thing behind it is no Object.
    if constexpr (std::is_convertible_v<T*, const Object*>)
        return const_cast<Object*>(static_cast<const Object*>(pointer));
    else
        return pointer ? const_cast<Object*>(dynamic_cast<const Object*>(pointer)) : nullptr;
}

// Owns a reference.
template <class T> class RefPtr {
public:
    RefPtr() = default;
    RefPtr(std::nullptr_t) { }
    RefPtr(T* pointer)
        : pointer_(pointer)
    {
        if (pointer_)
            objectOf(pointer_)->retain();
    }
    RefPtr(const RefPtr& other)
        : RefPtr(other.pointer_)
    {
    }
    RefPtr(RefPtr&& other) noexcept
        : pointer_(std::exchange(other.pointer_, nullptr))
    {
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> RefPtr(const RefPtr<U>& other)
        : RefPtr(static_cast<T*>(other.get()))
    {
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> RefPtr(RefPtr<U>&& other)
    noexcept
        : pointer_(other.leave())
    {
    }
    ~RefPtr() { reset(); }

    // The argument is already a reference of its own, so a pointer can be assigned to itself, and
    // the old reference goes only when the argument ends, after the new one is in place.
    RefPtr& operator=(RefPtr other) noexcept
    {
        std::swap(pointer_, other.pointer_);
        return *this;
    }

    // Takes over a reference that the caller holds.
    static RefPtr adopt(T* pointer)
    {
        // No retain here: a new object starts with a count of 1, and counting again would keep it
        // forever.
        RefPtr result;
        result.pointer_ = pointer;
        return result;
    }
    // Gives the reference to the caller.
    T* leave() noexcept { return std::exchange(pointer_, nullptr); }

    void reset()
    {
        // Emptied before the release, since the destructors that this may run can come back to
        // this pointer.
        if (T* old = std::exchange(pointer_, nullptr))
            objectOf(old)->release();
    }

    T* get() const { return pointer_; }
    T* operator->() const { return pointer_; }
    T& operator*() const { return *pointer_; }
    explicit operator bool() const { return pointer_ != nullptr; }
    friend bool operator==(const RefPtr& a, const RefPtr& b) { return a.pointer_ == b.pointer_; }
    friend bool operator==(const RefPtr& a, const T* b) { return a.pointer_ == b; }

private:
    T* pointer_ = nullptr;
};

template <class T, class... Args> RefPtr<T> make(Args&&... args)
{
    return RefPtr<T>::adopt(new T(std::forward<Args>(args)...));
}

// Watches an object without holding it; null once the object is gone.
template <class T> class WeakPtr {
public:
    WeakPtr() = default;
    WeakPtr(std::nullptr_t) { }
    WeakPtr(T* pointer)
    {
        if (Object* object = objectOf(pointer))
            watch(pointer, object->life());
    }
    WeakPtr(const RefPtr<T>& pointer)
        : WeakPtr(pointer.get())
    {
    }
    WeakPtr(const WeakPtr& other) { watch(other.pointer_, other.life_); }
    WeakPtr(WeakPtr&& other) noexcept
        : pointer_(std::exchange(other.pointer_, nullptr))
        , life_(std::exchange(other.life_, nullptr))
    {
    }
    ~WeakPtr() { unwatch(); }

    WeakPtr& operator=(WeakPtr other) noexcept
    {
        std::swap(pointer_, other.pointer_);
        std::swap(life_, other.life_);
        return *this;
    }

    T* get() const { return life_ && !life_->over ? pointer_ : nullptr; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    void watch(T* pointer, Life* life)
    {
        pointer_ = pointer;
        life_ = life;
        // The object itself is the first holder: with two weak pointers the count is 3, and
        // whoever brings it to 0 deletes the record.
        if (life_)
            ++life_->holders;
    }
    void unwatch()
    {
        if (life_ && --life_->holders == 0)
            delete life_;
    }

    T* pointer_ = nullptr;
    Life* life_ = nullptr;
};

} // namespace engine
