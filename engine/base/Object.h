#pragma once

namespace engine {

// Tells the weak pointers of an object whether it still lives. The last of them and the object deletes it.
struct Life {
    int holders = 1;
    bool over = false;
};

// Base of everything that is shared by reference. For the main thread alone: what another thread has to say
// travels as plain values and becomes an object there.
class Object {
public:
    Object() = default;
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    void retain() const { ++references_; }
    void release() const;
    int references() const { return references_; }

private:
    template <class T> friend class WeakPtr;
    Life* life() const;

    // A new object belongs to whoever made it; make<T>() hands that first reference to a RefPtr.
    mutable int references_ = 1;
    mutable Life* life_ = nullptr;
};

} // namespace engine
