/*
 * Moves a card for skills, walking and flying. The root carries its place on the battlefield, the
 * frame its size, turn and shaking, so both can run at the same time and rest can set the frame
 * back without moving the card from its place. Skill actions run on the frame alone. A move runs
 * on both, and the frame's sequence is the one that calls ended.
 */
#include "engine/actions/Action.h"
#include "game/GameLogic/FightScene/Cards/CardStruct.h"
#include "game/Kestrin/Sprite/KSSprite.h"
#include "game/UIManager/UIManager.h"

namespace UI {

constexpr float stepSeconds = 0.4f;

// --- Place ------------------------------------------------------------------------------------------------

void CardStruct::setCardZOrder(int z)
{
    if (root_)
        root_->setZ(z);
}

void CardStruct::setCardPosition(engine::Point position)
{
    if (root_)
        root_->setPosition(position);
}

// Whoever has fallen goes on fading.
void CardStruct::rest()
{
    if (!frame_)
        return;
    if (!isDead()) {
        frame_->stopActions();
        loadCardWing(CardIcon::WingStands);
    }
    // Comes after stopActions, or a running action would overwrite these values again.
    frame_->setPosition({});
    frame_->setScale(normalScale_);
    frame_->setRotation(0);
}

// --- Skills -----------------------------------------------------------------------------------------------

void CardStruct::onStartPlaySkill()
{
    if (isCardActive())
        loadCardWing(CardIcon::WingCasts);
}

void CardStruct::onFinishPlaySkill()
{
    if (root_)
        root_->stopActions();
    rest();
}

engine::RefPtr<engine::Action> CardStruct::analyseCardAction(const std::vector<CardActionInfo>& actions) const
{
    // Mirrors shifts for the enemy: Forward with 30 moves an own card by 30 and an enemy by -30.
    // Turn, Size and Shake are the same for both.
    const float way = card_ && card_->isEnemy() ? -1 : 1;
    const auto actionOf = [&](const CardActionInfo& info) -> engine::RefPtr<engine::Action> {
        switch (info.type) {
        case CardActionInfo::Sideways:
            return engine::moveBy(info.duration, { way * info.value, 0 });
        case CardActionInfo::Forward:
            return engine::moveBy(info.duration, { 0, way * info.value });
        case CardActionInfo::Turn:
            return engine::rotateBy(info.duration, info.value);
        case CardActionInfo::Size:
            // The value is relative to the normal size: 1.5 with a normal scale of 0.8 aims at
            // 1.2.
            return engine::scaleTo(info.duration, normalScale_ * info.value);
        case CardActionInfo::Shake:
            return engine::bounceIn(engine::jumpBy(info.duration, {}, info.value, 20));
        // An unknown type gives null, which the loop below leaves out.
        default:
            return nullptr;
        }
    };
    std::vector<engine::RefPtr<engine::Action>> all;
    // All actions start together, and the order comes from their delays: two of 0.2 seconds with
    // delays 0 and 0.2 follow each other.
    for (const CardActionInfo& info : actions)
        if (const auto action = actionOf(info))
            all.push_back(info.delay > 0 ? engine::sequence({ engine::delay(info.delay), action }) : action);
    return all.empty() ? nullptr : engine::together(std::move(all));
}

void CardStruct::playCardAction(const std::vector<CardActionInfo>& actions)
{
    if (const auto action = analyseCardAction(actions); action && frame_)
        frame_->run(action);
}

// --- Moves ------------------------------------------------------------------------------------------------

void CardStruct::playMoveAction(float distance, engine::Callback<> ended)
{
    // Nothing runs in this case and ended is not called.
    if (!isCardActive() || !getCardInfo())
        return;
    if (hasWing())
        fly(distance, std::move(ended));
    else
        walk(distance, std::move(ended));
}

void CardStruct::moveRoot(float distance, float seconds)
{
    // At distance 0 the card steps on the spot and the root needs no action.
    if (distance != 0)
        root_->run(engine::moveBy(seconds, { 0, distance }));
}

void CardStruct::walk(float distance, engine::Callback<> ended)
{
    // 3 steps of 0.4 make 1.2 seconds, 6 on the spot make 2.4. The root gets the same time, so it
    // arrives with the last step.
    const int steps = distance != 0 ? 3 : 6;
    const auto step = engine::sequence({ engine::scaleTo(stepSeconds / 2, normalScale_ * 1.2f),
        engine::scaleTo(stepSeconds / 2, normalScale_) });
    frame_->run(engine::sequence({ engine::repeat(step, steps), engine::call(std::move(ended)) }));
    moveRoot(distance, static_cast<float>(steps) * stepSeconds);
}

void CardStruct::fly(float distance, engine::Callback<> ended)
{
    // Has to be odd, as the beats after the first are played in pairs. For 3 that is one up, one
    // pair and one more to come down, 1.6 seconds in all.
    const int beats = distance != 0 ? 3 : 7;
    const auto sizeTo = [this](float size) { return engine::scaleTo(stepSeconds, normalScale_ * size); };
    loadCardWing(CardIcon::WingMoves);
    frame_->run(engine::sequence(
        { sizeTo(1.5f), engine::repeat(engine::sequence({ sizeTo(1.3f), sizeTo(1.5f) }), (beats - 1) / 2),
            sizeTo(1), engine::call(std::move(ended)) }));
    // Takes the beats without the landing, 1.2 of the 1.6 seconds, so the card has arrived before
    // it comes down.
    moveRoot(distance, static_cast<float>(beats) * stepSeconds);

    // Made once and kept under its tag, so later flights just fade it in again. If it cannot be
    // loaded, the card flies without it.
    if (!part(FlyShadow))
        if (const auto shadow = UIManager::loadSpriteWithClientSpriteConfig("CardFlyShadow")) {
            shadow->setPosition({ -40, -30 });
            frame_->add(shadow, -100, FlyShadow);
        }
    // Fading in, waiting and fading out take 0.4, 0.8 and 0.4 seconds for 3 beats, as long as the
    // frame's sequence.
    if (engine::Node* shadow = part(FlyShadow))
        shadow->run(engine::sequence({ engine::fadeIn(stepSeconds),
            engine::delay(static_cast<float>(beats - 1) * stepSeconds), engine::fadeOut(stepSeconds) }));
}

} // namespace UI
