#include "game/GameLogic/MainMenuScene/Card/CardPick.h"

#include "engine/actions/Action.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/Kestrin/Game/ControllData.h"

#include <algorithm>

namespace UI {

constexpr unsigned preciousQuality = 4;
constexpr float iconScale = 0.8f, lowest = 140, highest = 750;
constexpr int front = 1000;

bool CardPick::contains(const DB::CardInfo& card) const
{
    return std::ranges::any_of(cards_, [&card](const auto& each) { return each->autoId == card.autoId; });
}

bool CardPick::toggle(DB::CardInfo& card)
{
    if (contains(card)) {
        remove(card.autoId);
        return true;
    }
    if (isFull())
        return false;
    cards_.emplace_back(&card);
    return true;
}

void CardPick::remove(unsigned cardId)
{
    std::erase_if(cards_, [cardId](const auto& each) { return each->autoId == cardId; });
}

bool CardPick::isPrecious() const
{
    return std::ranges::any_of(cards_, [](const auto& card) { return isPrecious(*card); });
}

bool CardPick::isPrecious(const DB::CardInfo& card)
{
    return card.isHero() && card.getQulity() >= preciousQuality;
}

void flyToPick(LayerBase& layer, const KsControllBase* icon, const DB::CardInfo& card, engine::Point target)
{
    const engine::Point start = icon ? layer.fromStage(icon->toStage({})) : engine::Point();
    if (!icon || !icon->isOnStage() || start.y <= lowest || start.y >= highest)
        return;
    const auto record = icon->coloneControlData();
    record->id = 0;
    const engine::RefPtr<KsImageControll> copy =
        dynamic_cast<KsImageControll*>(UIManager::generateControl(&layer, record, {}).get());
    CardIcon::loadCardIcon(card, copy.get(), iconScale);
    copy->setPosition(start);
    copy->run(engine::sequence({ engine::moveBy(0.1f, { 0, -15 }),
        engine::together({ engine::moveBy(0.15f, { 0, 35 }), engine::scaleBy(0.15f, 1.2f) }),
        engine::delay(0.2f),
        engine::together({ engine::moveTo(0.35f, target), engine::scaleTo(0.35f, 0.1f) }),
        engine::removeSelf() }));
    layer.addChildToLayer(copy, front);
}

} // namespace UI
