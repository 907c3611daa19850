/*
 * Lets the player honour the current hero for gold and afterwards take his gifts. The hero is
 * taken from the card handler once, at construction, while the daily state stays in the handler
 * and is read afresh on each redraw. Installing the page sends a request, and the notifications
 * that answer requests lead to showState, which sets button, price and gift count. The same button
 * either honours or takes a prize, depending on isOpen().
 */
#include "names/Bigcard.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/motion/Effect.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/base/ScreenPlace.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/texts/Abyss.h"
#include "names/texts/Homage.h"

namespace UI {

constexpr float portraitScale = 0.9f;

namespace {

// A hero is honoured for gold, and gives something back.
class BigCardLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        constexpr unsigned rules[] = { Texts::HomageRule1, Texts::HomageRule2, Texts::HomageRule3,
            Texts::HomageRule4, Texts::HomageRule5, Texts::HomageRule6 };
        for (std::size_t i = 0; i < std::size(rules); ++i)
            setLabelString(Bigcard::Rule[i], DB::text(rules[i]));
        // The rules are filled in before this, so they can be read even when no hero is chosen.
        // What follows needs the card.
        if (!card_)
            return;
        CardIcon::loadLargeCardIcon(*card_, getImageById(Bigcard::Portrait), portraitScale);
        setLabelString(Bigcard::Name, card_->getName());
        AudioVarnInstance::shareInstance()->playHeroMusic(heroId());
        askState();
        showState();
    }

    void askAnew() override { askState(); } // he may be honoured already

    void askState()
    {
        if (!card_)
            return;
        cards_->requestInitBigCard(static_cast<int>(heroId()));
        lockUntil(Bigcard::Honour, { DB::IllustrationsArrived }); // it tells the price
    }

    // Dereferences card_ without a check, so a caller must test it first, as askState and
    // isHonoured do.
    unsigned heroId() const { return card_->getResData().heroId(); }
    bool isOpen() const { return cards_->getIsOpenPrary() != 0; }
    // One hero a day: whoever was honoured has the gifts.
    bool isHonoured() const
    {
        return isOpen() && card_ && cards_->getCurPraryHeroId() == static_cast<int>(heroId());
    }

    // Honour him, take what he gives, or nothing more today.
    void showState()
    {
        // Suppose 2 awards are left. For the hero who was honoured gifts is 2 and the button
        // offers to take them; for another hero gifts is 0, so the button keeps its usual text but
        // is disabled. With none left, both see HomageDone.
        const unsigned left = isOpen() ? cards_->getLeftAwardTimes() : 0, gifts = isHonoured() ? left : 0;
        setLabelString(Bigcard::HonourText,
            DB::text(gifts              ? Texts::AbyssRankTake
                    : isOpen() && !left ? Texts::HomageDone
                                        : Texts::HomageButton));
        // Before the day's choice a card is enough; after it there must still be a gift to take
        // from this very hero.
        enableCtrlById(Bigcard::Honour, card_ && (!isOpen() || gifts > 0));
        getSubScriptById(Bigcard::Left)->setInt(static_cast<int>(gifts));
        showPrice(*this, Bigcard::Price, cards_->getPraryGold());
        showCtrlById({ Bigcard::PriceGround, Bigcard::Gold, Bigcard::Price }, !isOpen());
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case Bigcard::Back:
            return leavePage();
        case Bigcard::Rules:
        case Bigcard::CloseRules:
            showCtrlById(Bigcard::RulesPanel, id == Bigcard::Rules);
            return;
        case Bigcard::Hint:
            return screens().showMovingText(DB::text(Texts::HomageHint));
        case Bigcard::Honour:
            return honour();
        }
    }

    void honour()
    {
        // Gold is checked only for honouring. Once that is done the price no longer matters, and
        // taking a prize must not fail for lack of gold.
        if (!isOpen() && !hasGold(cards_->getPraryGold()))
            return screens().ShowMessageBox({ .content = DB::text(Texts::HomageNoGold), .buttons = BoxYes });
        if (isOpen())
            cards_->requestPrize(static_cast<int>(heroId()));
        else
            cards_->requestBigCardCB(static_cast<int>(heroId()));
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::IllustrationLit:
            playEffect(*this, "CBGoldAnimation", Base::getWinMiddle());
            // A newly honoured hero also changes the button, the price and the gift count, so the
            // redraw below is needed here too.
            [[fallthrough]];
        case DB::IllustrationsArrived:
        case DB::IllustrationPrizeTaken:
            showState();
            break;
        }
        return false;
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    // Must stay declared after cards_, since members are initialised in order of declaration and
    // this one calls through it.
    engine::RefPtr<DB::CardInfo> card_ = cards_->getCurPraryCard();
};

} // namespace

REGISTER_LAYER("Bigcard", BigCardLayer)

} // namespace UI
