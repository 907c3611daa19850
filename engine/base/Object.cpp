#include "engine/base/Object.h"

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
    delete this;
}

Life* Object::life() const
{
    if (!life_)
        life_ = new Life;
    return life_;
}

} // namespace engine
