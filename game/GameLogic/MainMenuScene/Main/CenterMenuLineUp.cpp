/*
 * Shows the fighting cards on the menu and handles presses on their places. updateShowContent
 * redraws each place: its card, or a flash if it is open and empty, and for the later places a
 * lock, an opening level and a hint. A press on an empty place notes that place in cards_, and a
 * later redraw that finds a card there lets it drop in. Indexes count from 0 here, while the card
 * handler counts places from 1.
 */
#include "engine/actions/Action.h"
#include "game/GameLogic/MainMenuScene/Main/CenterMenu.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/base/Screens.h"
#include "names/CenterMenu.h"
#include "names/texts/Opens.h"

namespace UI {

constexpr float portraitScale = 0.625f;
constexpr int placeCount = static_cast<int>(std::size(CenterMenu::Portrait));
// What opens each place; the first three are open from the start, so only the others have a lock and a hint.
constexpr unsigned char systems[placeCount] = { 0, 0, 0, 1, 2 };
constexpr int firstClosed = 3;

// An open place without a card flashes once.
static void flash(KsImageControll& portrait)
{
    const auto light = UIManager::loadAnimateWithClientSpriteConfig("CardLocationOpen");
    if (!light)
        return;
    // The sprite removes itself when the animation calls back, so flashes from repeated redraws
    // don't pile up on the portrait.
    light->setCallbackHandler([](engine::Node* sprite, const std::string&, int) { sprite->remove(); });
    light->start(false);
    portrait.addToChild(light, 1, engine::Node::noTag);
}

void CenterMenuLayer::updateShowContent()
{
    for (int index = 0; index < placeCount; ++index)
        showFightPlace(index);
}

void CenterMenuLayer::showFightPlace(int index)
{
    KsImageControll* portrait = getImageById(CenterMenu::Portrait[index]);
    if (!ENGINE_CHECK(portrait))
        return;
    unsigned char level = 0;
    const bool isOpen = gifts_->isSystemOpened(systems[index], &level);
    const auto place = static_cast<unsigned char>(index + 1);
    const DB::HeroCardInfo* card = cards_->GetFightCard(place);

    // Cleared first in every case, so a place whose card was taken away doesn't keep the old icon.
    CardIcon::clearCardIcon(portrait, portraitScale);
    if (card) {
        CardIcon::loadCardIconSGC(*card, portrait, portraitScale);
        if (cards_->getisAnimationMainButtonid() == place)
            dropIn(*portrait);
    } else if (isOpen)
        flash(*portrait);
    if (index < firstClosed)
        return;
    // Lock, level and hint arrays hold only the closable places: index 3 uses their entry 0, index
    // 4 their entry 1.
    const int closing = index - firstClosed;
    showCtrlById(CenterMenu::Lock[closing], !isOpen);
    setLabelString(CenterMenu::OpenLevel[closing], isOpen ? "" : DB::text(Texts::OpensAtLevel, level));

    // An open place without a card invites to use one that waits in the bag.
    const unsigned owned = cards_->getAllCardsCount();
    // With 4 cards owned and 3 fighting, an open empty place at index 3 invites; with 3 owned and
    // 3 fighting no card is spare, so it doesn't.
    const bool invites =
        isOpen && !card && owned > cards_->GetAllFightCard().size() && owned >= static_cast<unsigned>(index);
    showPulsing(getControllById(CenterMenu::Hint[closing]), invites);
}

// The card that was just put there.
void CenterMenuLayer::dropIn(KsImageControll& portrait)
{
    constexpr engine::Point height{ 0, 50 };
    constexpr int flashes = 60;
    // Shifted by the height first and then moved back by the same amount, so the portrait ends
    // where it began.
    portrait.setCtrlPosition(portrait.getCtrlPosition() - height);
    portrait.runCtrlAction(
        engine::sequence({ engine::elasticInOut(engine::moveBy(0.5f, height), 0.5f), engine::blink(1, 4) }));
    portrait.setImageLight(true, 0, flashes);
    // Both notes are cleared, or the next redraw would drop the same card again.
    cards_->setisAnimation(0);
    cards_->setisAnimationMainButtonid(0);
}

void CenterMenuLayer::onHeroBtnClicked(int index, bool opensLineUp)
{
    const auto place = static_cast<unsigned char>(index + 1);
    cards_->SetCurSelectedFightCardPlace(place);
    const bool hasCard = cards_->GetFightCard(place);
    if (!hasCard)
        cards_->setisAnimationMainButtonid(place);
    unsigned char level = 0;
    // Indexes beyond the portraits have no entry in systems and are treated like the places open
    // from the start.
    if (!gifts_->isSystemOpened(index < placeCount ? systems[index] : 0, &level))
        return screens().showMovingText(DB::text(Texts::OpensAtLevel, level));
    if (!hasCard) {
        cards_->recommendFightCard();
        showUI(PageCardchangeMenu);
    } else if (opensLineUp)
        showUI(PageCardEquipInfo);
}

} // namespace UI
