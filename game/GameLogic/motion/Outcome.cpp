/*
 * Shows how a fight ended and arranges the page around it. showOutcome reads the result from the
 * fight handler and shows one of the two titles with its animation and sound. closeFrame and
 * standAlone can then tidy the page; closeFrame has to run after the visibility of the parts is
 * settled, since it measures only what is visible.
 */
#include "game/GameLogic/motion/Outcome.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/GameLogic/motion/ClientSprite.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/KsScale9SpriteControl.h"

#include <vector>

namespace UI {

// Over the title, for as long as it is shown.
static Kestrin::KSSpriteAnimate* play(KsControllBase& title, const char* effect, engine::Point place)
{
    // All effects share one tag, so a new one on the same title replaces the last.
    static constexpr int front = 1, tag = 101;
    return playClientSprite(title, effect, place, front, tag);
}

static void celebrate(KsControllBase& title)
{
    static constexpr engine::Point below{ 0, -50 };
    // When the opening effect has played, a looping one takes its place, with a glow behind the
    // title.
    const auto stay = [&title](engine::Node*, const std::string&, int) {
        play(title, "WinSwfEffectComplete", below);
        KsControllBase::addBgEff(&title, 0, "GuanghuanSprite2", below);
    };
    if (auto* effect = play(title, "WinSwfEffect", below)) {
        effect->setCallbackHandler({ &title, stay });
        // playClientSprite has started it as a loop; playing it once instead lets it come to the
        // end that calls stay.
        effect->start(false);
    }
}

void showOutcome(const ControlAccess& place, ControlId won, ControlId lost)
{
    static constexpr AudioCommonType fanfare = 4, retreat = 47;
    const bool isWon = DB::handler<DB::IFightHandler>()->getBattleResult();
    place.showCtrlById(won, isWon);
    place.showCtrlById(lost, !isWon);
    if (isWon)
        celebrate(*place.getControllById(won));
    else
        play(*place.getControllById(lost), "LoseSwfEffect", {});
    AudioVarnInstance::shareInstance()->playCommonMusic(isWon ? fanfare : retreat);
}

// The order of the parts is their order from top to bottom. Parts of 100 and 60 make a frame of 40
// + 160 = 200. If its middle is at 300, they start at 400 and 300, and 40 stay free at the bottom.
void closeFrame(
    const ControlAccess& place, Id<KsScale9SpriteControl> frame, std::initializer_list<ControlId> parts)
{
    static constexpr float lowerEdge = 40;
    std::vector<KsControllBase*> shown;
    float height = lowerEdge;
    for (const ControlId id : parts)
        if (KsControllBase* part = place.getControllById(id); part && part->visible()) {
            shown.push_back(part);
            height += part->getControlHeight();
        }
    KsScale9SpriteControl& panel = *place.getScale9ById(frame);
    panel.setPanelSize({ panel.getControlWidth(), height });
    float top = panel.position().y + height / 2;
    for (KsControllBase* part : shown) {
        part->setPosition({ part->position().x, top });
        top -= part->getControlHeight();
    }
}

// Only the x is taken over; the button keeps its height on the page.
void standAlone(const ControlAccess& place, ControlId button, ControlId middle)
{
    KsControllBase* control = place.getControllById(button);
    control->setPosition({ place.getControllById(middle)->position().x, control->position().y });
}

} // namespace UI
