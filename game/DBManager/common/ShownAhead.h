#pragma once

namespace DB {

// What the player sees before the server has agreed. A refusal takes it back.
//
//     taken_.show(true); // with the request
//     taken_.confirm();  // the server agreed
//     taken_.takeBack(); // it refused
//     taken_ = true;     // the server's own word
template <class T> class ShownAhead {
public:
    ShownAhead(T known = {})
        : known_(known)
        , shown_(known)
    {
    }
    operator const T&() const { return shown_; }

    void show(T value) { shown_ = value; }
    void confirm() { known_ = shown_; }
    void takeBack() { shown_ = known_; }

private:
    T known_, shown_;
};

} // namespace DB
