/*
 * Shows a dark screen with the event's text and a blinking hint, and waits for a touch. Entering
 * fills both labels and starts their fades. While a random event is open, it also plays the card's
 * flight and then clears the handler's first-time mark. The first touch, wherever it lands, tells
 * the handler that the screen is going and destroys it.
 */
#include "names/Black.h"
#include "game/DBManager/interface/IAIHandler.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Tap.h"

namespace UI {

constexpr int touchPriority = -198;
constexpr engine::Point besideText{ 0, 170 };

namespace {

// Reveals a random event: a card flies up from the dark and turns over to the event's text.
class BlackScreen : public ModelLayerBase {
    void onInstall() override
    {
        setBackColor({ 0, 0, 0 }, 235);
        engine::touches().setPriority(*this, touchPriority);
        setLabelString(Black::Event, DB::text(events_->getAIData().nameIndex));
        setLabelString(Black::Hint, DB::text(Texts::TapToGoOn));
        if (events_->getRandomEventIsOpen()) {
            onClickedRandomFirst();
            events_->setRandomEventIsFirst(false);
        }
        onShowRandomIntro();
    }

    void onClickedRandomFirst()
    {
        // The flight ends at the event label's place plus the offset. Moving and the three full
        // turns (1080 degrees) take 0.6 s, growing 0.4 s, and the hop follows once all of them are
        // done.
        KsControllBase* card = getControllById(Black::Card);
        const engine::Point place = getControllById(Black::Event)->position() + besideText;
        card->setVisible(true);
        card->run(engine::sequence({ engine::together({ engine::moveTo(0.6f, place),
                                         engine::rotateTo(0.6f, 1080), engine::scaleTo(0.4f, 2) }),
            engine::bounceInOut(engine::jumpBy(0.4f, { 0, 10 }, 5, 2)) }));
    }

    void onShowRandomIntro()
    {
        getControllById(Black::Event)->run(engine::fadeIn(1));
        getControllById(Black::Hint)
            ->run(engine::repeatForever(engine::sequence({ engine::fadeTo(1, 255), engine::fadeTo(1, 0) })));
    }

    bool onTouchBegin(engine::Point) override
    {
        events_->onHideBlackScreen();
        destroyMyself();
        return true;
    }

    DB::IAIHandler* const events_ = DB::handler<DB::IAIHandler>();
};

} // namespace

REGISTER_LAYER("Black", BlackScreen)

} // namespace UI
