#include "engine/base/Object.h"

#include <limits>

namespace engine {

Object::~Object()
{
    if (!life_)
        return;
    life_->over = true;
    if (--life_->holders == 0)
        delete life_;
}

void Object::release() const
{
    if (--references_ > 0)
        return;
    // Nobody may reach the object any more while its destructors run.
    if (life_)
        life_->over = true;
    // They may still hold it for a moment, which must not delete it again.
    references_ = std::numeric_limits<int>::max() / 2;
    delete this;
}

Life* Object::life() const
{
    if (!life_)
        life_ = new Life;
    return life_;
}

} // namespace engine
