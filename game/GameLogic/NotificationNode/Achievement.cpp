#include "names/Achievement.h"
#include "engine/actions/Action.h"
#include "game/GameLogic/NotificationNode/NotificationBase.h"
#include "game/UILayer/LayerFactory.h"

namespace UI {

constexpr engine::Point start{ -500, -300 }, rest{ 0, -300 };

namespace {

// Comes in from the left, tells of an achievement and goes. It holds nothing back.
class AchivementUpdate : public NotificationBase {
public:
    AchivementUpdate()
        : NotificationBase(Achievement::Content, {}, BoxClose)
    {
    }

private:
    void onInstall() override
    {
        NotificationBase::onInstall();
        engine::touches().setModal(*this, false);
        engine::touches().stopListening(*this);
        setScale(0);
        setPosition(start);
        run(engine::sequence({ engine::popOut(engine::scaleTo(0.8f, 1)), engine::moveTo(0.4f, rest),
            engine::delay(3), engine::call(this, [this] { answer(BoxClose); }) }));
    }
};

} // namespace

REGISTER_LAYER("Achievement", AchivementUpdate)

} // namespace UI
