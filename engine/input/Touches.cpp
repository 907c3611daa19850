#include "engine/input/Touches.h"

namespace engine {

struct Touches::Entry { };
struct Touches::Running { };

void Touches::listen(Node&, TouchListener&, int, bool) { }
void Touches::setPriority(Node&, int) { }
void Touches::stopListening(Node&) { }
bool Touches::listening(const Node&) const
{
    return false;
}
void Touches::setModal(Node&, bool) { }
void Touches::setList(Node&, bool) { }
void Touches::handOver(const TouchListener&, TouchListener&) { }
void Touches::began(int, Point) { }
void Touches::moved(int, Point) { }
void Touches::ended(int, Point) { }
void Touches::cancelled(int) { }
void Touches::entered(Node&) { }
void Touches::left(Node&) { }
void Touches::forget(const Node&) { }

Touches& touches()
{
    static Touches instance;
    return instance;
}

struct Keys::Entry { };

void Keys::listen(Node&, KeyListener&) { }
void Keys::stopListening(const Node&) { }
void Keys::back() { }
void Keys::menu() { }

Keys& keys()
{
    static Keys instance;
    return instance;
}

} // namespace engine
