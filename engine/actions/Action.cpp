#include "engine/actions/Action.h"

namespace engine {

namespace {

class Nothing : public Action {
public:
    RefPtr<Action> copy() const override { return make<Nothing>(); }
    void begin(Node&) override { }
    void progress(float) override { }
};

} // namespace

RefPtr<Action> call(Callback<>)
{
    return make<Nothing>();
}
RefPtr<Action> call(Callback<Node*>)
{
    return make<Nothing>();
}
RefPtr<Action> show()
{
    return make<Nothing>();
}
RefPtr<Action> hide()
{
    return make<Nothing>();
}
RefPtr<Action> place(Point)
{
    return make<Nothing>();
}
RefPtr<Action> removeSelf()
{
    return make<Nothing>();
}
RefPtr<Action> delay(float)
{
    return make<Nothing>();
}
RefPtr<Action> moveTo(float, Point)
{
    return make<Nothing>();
}
RefPtr<Action> moveBy(float, Point)
{
    return make<Nothing>();
}
RefPtr<Action> scaleTo(float, float)
{
    return make<Nothing>();
}
RefPtr<Action> scaleTo(float, float, float)
{
    return make<Nothing>();
}
RefPtr<Action> scaleBy(float, float)
{
    return make<Nothing>();
}
RefPtr<Action> rotateTo(float, float)
{
    return make<Nothing>();
}
RefPtr<Action> rotateBy(float, float)
{
    return make<Nothing>();
}
RefPtr<Action> fadeTo(float, int)
{
    return make<Nothing>();
}
RefPtr<Action> fadeIn(float)
{
    return make<Nothing>();
}
RefPtr<Action> fadeOut(float)
{
    return make<Nothing>();
}
RefPtr<Action> blink(float, int)
{
    return make<Nothing>();
}
RefPtr<Action> jumpTo(float, Point, float, int)
{
    return make<Nothing>();
}
RefPtr<Action> jumpBy(float, Point, float, int)
{
    return make<Nothing>();
}
RefPtr<Action> bezierTo(float, Point, Point, Point)
{
    return make<Nothing>();
}
RefPtr<Action> progressTo(float, float)
{
    return make<Nothing>();
}
RefPtr<Action> progressFromTo(float, float, float)
{
    return make<Nothing>();
}
RefPtr<Action> waves(float, int, float)
{
    return make<Nothing>();
}
RefPtr<Action> sequence(std::vector<RefPtr<Action>>)
{
    return make<Nothing>();
}
RefPtr<Action> together(std::vector<RefPtr<Action>>)
{
    return make<Nothing>();
}
RefPtr<Action> repeat(RefPtr<Action>, int)
{
    return make<Nothing>();
}
RefPtr<Action> repeatForever(RefPtr<Action>)
{
    return make<Nothing>();
}
RefPtr<Action> easeIn(RefPtr<Action>, float)
{
    return make<Nothing>();
}
RefPtr<Action> easeOut(RefPtr<Action>, float)
{
    return make<Nothing>();
}
RefPtr<Action> easeInOut(RefPtr<Action>, float)
{
    return make<Nothing>();
}
RefPtr<Action> exponentialIn(RefPtr<Action>)
{
    return make<Nothing>();
}
RefPtr<Action> exponentialOut(RefPtr<Action>)
{
    return make<Nothing>();
}
RefPtr<Action> exponentialInOut(RefPtr<Action>)
{
    return make<Nothing>();
}
RefPtr<Action> elasticIn(RefPtr<Action>, float)
{
    return make<Nothing>();
}
RefPtr<Action> elasticOut(RefPtr<Action>, float)
{
    return make<Nothing>();
}
RefPtr<Action> elasticInOut(RefPtr<Action>, float)
{
    return make<Nothing>();
}
RefPtr<Action> backIn(RefPtr<Action>)
{
    return make<Nothing>();
}
RefPtr<Action> backOut(RefPtr<Action>)
{
    return make<Nothing>();
}
RefPtr<Action> backInOut(RefPtr<Action>)
{
    return make<Nothing>();
}
RefPtr<Action> bounceIn(RefPtr<Action>)
{
    return make<Nothing>();
}
RefPtr<Action> bounceOut(RefPtr<Action>)
{
    return make<Nothing>();
}
RefPtr<Action> bounceInOut(RefPtr<Action>)
{
    return make<Nothing>();
}
RefPtr<Action> popOut(RefPtr<Action>)
{
    return make<Nothing>();
}

} // namespace engine
