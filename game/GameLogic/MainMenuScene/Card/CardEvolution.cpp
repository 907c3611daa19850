/*
 * Runs the page on which a chosen card spends a star stone and gold on its next star, or gives its
 * stones back. refresh() rereads the card and redraws every part, while clicks only send requests
 * whose answers come back through onReceiveNotifyMsg(). A new star is first played from
 * playAction() to onEffectEnd(), and isPlaying_ holds off each refresh() in between. That matters
 * because the animation compares card_ with before_, the copy taken by the last refresh().
 */
#include "names/CardEvolution.h"
#include "game/DBManager/dbHandlers/CardEvolutionHandler.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/MainMenuScene/Card/CardValues.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/GrowthPages.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/CardStarParamDataBase.h"
#include "names/texts/Evolve.h"
#include "names/texts/Star.h"
#include "names/texts/Stars.h"
#include "names/texts/Stone.h"
#include "names/texts/Uninstall.h"

namespace UI {

// Also the number of star images in the row, which carry the tags 1 to 7.
constexpr unsigned highestStar = 7;
constexpr float stoneScale = 0.825f, flySeconds = 0.8f, rollSeconds = 1;
constexpr AudioCommonType flySound = 9, starSound = 11;

namespace {

// A card gains a star for a stone of the next level.
class CardEvolutionLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        onRunUpDownOpenAction();
        // The page does not wait for this list: refresh() draws what is known now, and
        // StarStonesArrived draws it again.
        if (!stones_->isStarStoneListReceived())
            stones_->requestStarStoneList();
        refresh();
    }

    // Gives 0 without a card, so prices and the next star can be worked out without a null check.
    unsigned stars() const { return card_ ? card_->getStarLevel() : 0; }
    bool isFull() const { return stars() >= highestStar; }

    void refresh()
    {
        // card_ and before_ must be set first, since the update methods below read the card and
        // not the handler's current choice.
        const auto id = static_cast<unsigned>(cards_->getCurEvolutionCardGuid());
        card_ = dynamic_cast<DB::HeroCardInfo*>(cards_->GetCardInfoByID(id));
        // A copy, because card_ takes on the new star while updateNumbers() still needs the old
        // values to roll from.
        before_ = card_ ? dynamic_cast<DB::HeroCardInfo*>(card_->clone().get()) : nullptr;
        updateEvolutionCard();
        updateStar();
        updateisFullStar();
        updateMaterialStarStone();
        updateButton();
    }

    void updateEvolutionCard()
    {
        KsImageControll* icon = getImageById(CardEvolution::Target);
        showPulsing(getControllById(CardEvolution::ChooseHint), !card_);
        showCtrlById(CardEvolution::NoCard, !card_);
        showCtrlById(CardEvolution::Fights, card_ && cards_->isFightCard(card_->autoId));
        if (!card_)
            return CardIcon::clearCardIcon(icon, 1);
        CardIcon::loadCardIconSGC(*card_, icon, 1);
        showValues(*this, CardEvolution::Value, valuesOf(*card_));
        updateEvolutionCardAddAttr();
    }

    // What the next star would add.
    void updateEvolutionCardAddAttr()
    {
        // At the highest star no next row is expected, and then the gains stay empty. With 100 now
        // and 130 at the next star the card shows a gain of 30; a value that doesn't rise shows
        // none.
        const auto now = CardStarParamDataBase::find(stars()),
                   next = CardStarParamDataBase::find(stars() + 1);
        DB::CardAddAttr gains(card_.get());
        if (now && next && next.attrValue() > now.attrValue())
            gains.addAttrValue(static_cast<float>(next.attrValue() - now.attrValue()));
        showGains(*this, CardEvolution::Gain, valuesOf(gains));
    }

    // The next star invites.
    void updateStar()
    {
        const KsControllBase* row = getControllById(CardEvolution::Stars);
        // With 3 stars, images 1 to 3 are in colour, 4 is in colour and pulses, and 5 to 7 are
        // grey. Without a card all seven are grey.
        for (unsigned star = 1; star <= highestStar; ++star) {
            auto* image = dynamic_cast<KsImageControll*>(row->getChildNodeByTag(static_cast<int>(star)));
            showPulsing(image, card_ && star == stars() + 1);
            // Follows showPulsing() so that each star is seen, whether it pulses or not.
            image->setVisible(true);
            image->setImageGray(star > stars() + 1 || !card_);
        }
    }

    // Null without a card, at full stars, or when the handler has no entry for that level. An
    // entry may still have a count of 0, so a stone that is needed is not yet one that is owned.
    DB::StarStone* neededStone() const
    {
        return card_ && !isFull() ? stones_->getStarStoneByStarLevel(static_cast<unsigned char>(stars() + 1))
                                  : nullptr;
    }

    unsigned ownedStones() const
    {
        const DB::StarStone* stone = neededStone();
        return stone ? stone->count : 0;
    }

    void updateisFullStar()
    {
        showCtrlById(CardEvolution::StonePlace, card_ && !isFull());
        showCtrlById(CardEvolution::Full, card_ && isFull());
        setLabelString(CardEvolution::FullText, DB::text(Texts::StarsFull));
    }

    void updateMaterialStarStone()
    {
        const DB::StarStone* stone = neededStone();
        const bool isOwned = ownedStones() > 0;
        // Depends on the stone being known, not owned, so the way to make one stays open to a
        // player who has none.
        enableCtrlById(CardEvolution::Make, stone);
        KsImageControll* icon = getImageById(CardEvolution::Stone);
        CardIcon::loadStarStoneIcon(icon, stone, stoneScale);
        icon->setOpacity(isOwned ? 255 : 130);
        showPulsingSlowly(getControllById(CardEvolution::Missing), stone && !isOwned);
        setLabelString(CardEvolution::Cost, stone ? Base::format("-%s X1", stone->getName()) : "");
        setLabelStringWithFormat(CardEvolution::Owned, "X%d", ownedStones());
    }

    void updateButton()
    {
        // The price goes by the stars the card has now, before the rise.
        const unsigned price = priceOf(Price::Evolution, stars());
        const bool canRise = card_ && !isFull() && ownedStones() > 0 && hasGold(price) && !isPlaying_;
        showPrice(*this, CardEvolution::Price, price);
        showCtrlById(CardEvolution::PricePlate, card_ && !isFull());
        enableCtrlById(CardEvolution::Evolve, canRise);
        // Shown whenever Evolve is off for some reason other than the animation, so that
        // tellWhyNot() can explain it.
        showCtrlById(CardEvolution::WhyNot, !canRise && !isPlaying_);
        showCtrlById(CardEvolution::Remove, stars() > 0);
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case CardEvolution::Back:
            return leavePage();
        case CardEvolution::Choose:
            cards_->recommendEvolutionCards();
            return showUI(PageCardchangeMenu);
        case CardEvolution::Make:
            // The target level must be set before the stone page opens: a card with 3 stars asks
            // for a stone of level 4. Stones opens the same page without setting a target.
            stones_->setTargetStarLevel(static_cast<unsigned char>(stars() + 1));
            [[fallthrough]];
        case CardEvolution::Stones:
            return openGrowth(PageCardStarStone);
        case CardEvolution::Evolve:
            if (!canPay(priceOf(Price::Evolution, stars())))
                return;
            cards_->requestCardEvolution();
            return waitForStars();
        case CardEvolution::WhyNot:
            return tellWhyNot();
        case CardEvolution::Remove:
            return askRemoval();
        }
    }

    // What either of them costs depends on the stars.
    void waitForStars()
    {
        // Either answer frees both buttons. The lock on Evolve also tells the CardsUpdated case
        // that a new star may be on its way.
        lockUntil(
            { CardEvolution::Evolve, CardEvolution::Remove }, { DB::CardEvolved, DB::StarStoneTakenOut });
    }

    void tellWhyNot()
    {
        // No text of its own is shown when the gold falls short. What remains below is no card,
        // full stars, or a missing stone.
        if (card_ && !isFull() && !canPay(priceOf(Price::Evolution, stars())))
            return;
        screens().showMovingText(DB::text(!card_ ? Texts::EvolveNoCard
                : isFull()                       ? Texts::StarsFull
                                                 : Texts::EvolveNotReady));
    }

    // The card gives back a stone of each level.
    void askRemoval()
    {
        std::string text =
            DB::text(Texts::UninstallStonesAsk, priceOf(Price::StarStoneRemoval, stars())) + "\n";
        // Two stones to a line: with 3 stars, levels 1 and 2 share the first line and level 3
        // stands on the second.
        for (unsigned star = 1; star <= stars(); ++star)
            text += DB::text(Texts::StoneBack, star, DB::text(Texts::StarStoneShortName))
                + (star % 2 ? "   " : "\n");
        ask(text, { this, &CardEvolutionLayer::removeStones });
    }

    void removeStones()
    {
        // The card may have gone while the question was open, as CardRemoved refreshes card_.
        if (!card_)
            return;
        if (!hasGold(priceOf(Price::StarStoneRemoval, stars())))
            return screens().ShowMessageBox(
                { .content = DB::text(Texts::UninstallNoGold), .buttons = BoxYes });
        stones_->onRequestUninstallStarStone(card_->autoId);
        waitForStars();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::CardEvolved:
            // With isForOthers() true the star is not played and the page just redraws, unless an
            // animation is already running.
            if (!isForOthers())
                playAction();
            else if (!isPlaying_)
                refresh();
            break;
        // Redraws at once for the lost stars, and again when the requested list arrives with the
        // new counts.
        case DB::StarStoneTakenOut:
            stones_->requestStarStoneList(); // the stones are back there
            [[fallthrough]];
        case DB::StarStonesArrived:
        case DB::CardRemoved:
        case DB::CardsLoaded:
            if (!isPlaying_)
                refresh();
            break;
        case DB::CardsUpdated: // by what he has put on or taken off elsewhere
            // A refresh while the answer is awaited could copy the card with its new star into
            // before_, and the numbers would then roll from the new values to the same values.
            if (!isPlaying_ && !isLocked(CardEvolution::Evolve)) // else it may be the new star
                refresh();
            break;
        case DB::PlayerChanged: // there may be gold now
            // Gold changes nothing but the button, and isPlaying_ keeps Evolve off here, so this
            // may run during the animation.
            updateButton();
            break;
        }
        return false;
    }

    // --- The new star is played ---------------------------------------------------------------------------

    void playAction()
    {
        // Set before anything moves, so that messages arriving from now on leave card_ and before_
        // alone.
        isPlaying_ = true;
        enableCtrlById(CardEvolution::Evolve, false);
        AudioVarnInstance::shareInstance()->playCommonMusic(flySound);
        KsImageControll* stone = getImageById(CardEvolution::Stone);
        const engine::Point home = stone->position();
        // The stone moves in the coordinates of its parent, so the target goes through stage
        // coordinates into those.
        const engine::Point target =
            stone->parent()->fromStage(getControllById(CardEvolution::Target)->toStage({}));
        // Bends the flight: halfway across and 120 beyond the larger y. From (100, 50) to (300,
        // 250) the curve is pulled towards (200, 370).
        const engine::Point above{ (home.x + target.x) / 2, std::max(home.y, target.y) + 120 };
        // After the flight the hidden stone goes back to its place and to scale 1, ready for the
        // next star, and only then does onActionOver() run.
        stone->run(engine::sequence({ engine::together({ engine::bezierTo(flySeconds, above, above, target),
                                          engine::scaleTo(flySeconds, 0.6f) }),
            engine::hide(), engine::place(home), engine::scaleTo(0, 1),
            engine::call(this, &CardEvolutionLayer::onActionOver) }));
    }

    // Shine, jolt, star and numbers all start here together, but only the end of the numbers leads
    // on to onEffectEnd().
    void onActionOver()
    {
        KsAnimationControll* shine = getAnimationById(CardEvolution::Shine);
        shine->setCtrlIsVisible(true);
        shine->startAnimation({}, false, true);
        showJolt(getControllById(CardEvolution::Target));
        playStarAnim();
        updateNumbers();
    }

    // The star falls into its place.
    void playStarAnim()
    {
        AudioVarnInstance::shareInstance()->playCommonMusic(starSound);
        const KsControllBase* row = getControllById(CardEvolution::Stars);
        // card_ already has the new star, so stars() is the tag of the image that has just been
        // won.
        if (auto* star = dynamic_cast<KsImageControll*>(row->getChildNodeByTag(static_cast<int>(stars())))) {
            // Ends the pulse that invited this star before it shrinks from four times its size.
            showPulsing(star, false);
            star->setVisible(true);
            star->setScale(4);
            star->run(engine::scaleTo(0.2f, 1));
        }
    }

    void updateNumbers()
    {
        rollValues(
            numbers_, *this, CardEvolution::Value, CardEvolution::Gain, valuesOf(*before_), valuesOf(*card_));
        numbers_.startUpdate(rollSeconds, { this, &CardEvolutionLayer::onEffectEnd });
    }

    void onEffectEnd()
    {
        // refresh() replaces before_ with a copy of the new state, so the old one is held here for
        // the layer that compares the two.
        const engine::RefPtr<DB::HeroCardInfo> before = before_;
        // Cleared before refresh(), or updateButton() would keep Evolve disabled.
        isPlaying_ = false;
        refresh();
        if (card_)
            screens().showCStrengCardLayer(before.get(), card_.get());
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    DB::CardEvolutionHandler* stones_ = DB::handler<DB::CardEvolutionHandler>();
    engine::RefPtr<DB::HeroCardInfo> card_, before_;
    NumberUpdateManager numbers_;
    // True from playAction() until the numbers have stopped rolling.
    bool isPlaying_ = false;
};

} // namespace

REGISTER_LAYER("CardEvolution", CardEvolutionLayer)

} // namespace UI
