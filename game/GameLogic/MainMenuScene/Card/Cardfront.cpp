/*
 * Shows one card large and offers to lock it, turn it over, raise its skill or take it to a page
 * that improves it. The card is fetched once from the id that the opener stored in the card
 * handler, so that id must be set before the layer is shown. onLayerShow then tells whether the
 * card is a material held by the merging page, which hides the improvements and turns the lock
 * button into one that takes the card out. Locking and taking out only send requests; the answers
 * reach onReceiveNotifyMsg, which refreshes the layer or closes it.
 */
#include "names/Cardfront.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/MainMenuScene/Card/CardGrowth.h"
#include "game/GameLogic/MainMenuScene/Card/LineUpChange.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/GrowthPages.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Card.h"
#include "names/texts/Lock.h"
#include "names/texts/Merge.h"
#include "names/texts/Star.h"
#include "names/texts/Take.h"
#include "names/texts/Unlock.h"

namespace UI {

constexpr float cardScale = 0.8f;
constexpr engine::Color dim{ 0, 0, 0 };
constexpr int dimness = 180;
constexpr int materialOfMerge = 3; // how the merging page opens a card that it holds

namespace {

// The front of a card: large, with its lock and the ways to improve it.
class CardFaceLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        onOpenModelLayerAction(Cardfront::Window, dim, dimness);
        if (!card_)
            return;
        CardIcon::loadCardFace(*card_,
            { .portrait = Cardfront::Portrait,
                .frame = Cardfront::Frame,
                .attrType = Cardfront::Kind,
                .name = Cardfront::Name,
                .levelMark = Cardfront::LevelMark,
                .level = Cardfront::Level,
                .stars = Cardfront::Stars,
                .skill = Cardfront::Skill,
                .battleSum = Cardfront::Power,
                .merged = Cardfront::Merged },
            *this, cardScale);
        // Only the mark that fits the number of changes is lit: 2 lights the one at index 1, and 0
        // lights none.
        for (int i = 0; i < static_cast<int>(std::size(Cardfront::Rebirth)); ++i)
            showCtrlById(Cardfront::Rebirth[i], card_->changes == i + 1);
        updateSkillHint();
        showLock();
    }

    void onLayerShow(engine::Object* mode, engine::Object*) override
    {
        isMaterial_ = engine::intOf(mode) == materialOfMerge;
        // Also false without a card, so the improvement buttons disappear when there is nothing to
        // improve.
        const bool isFree = card_ && !card_->hidden && !isMaterial_;
        showCtrlById({ Cardfront::Advance, Cardfront::RaiseStars, Cardfront::Merge }, isFree);
        showCtrlById(Cardfront::LockState, !isMaterial_);
        showCtrlById(Cardfront::Preview, isMaterial_);
        if (!isMaterial_)
            return;
        setLabelString(Cardfront::Preview, DB::text(Texts::CardPreview));
        // Replaces the text that showLock gave the button, in step with changeLock, which sends
        // the unload request in this mode.
        setLabelString(Cardfront::LockButton, DB::text(Texts::TakeOut));
    }

    void updateSkillHint()
    {
        // Expects a card, which onInstall has checked before calling. Both the button and its
        // blinking follow the same answer, so they cannot disagree.
        const bool canRise = CardGrowth::getSkillPoints(*card_) > 0;
        showCtrlById(Cardfront::RaiseSkill, canRise);
        showBlinking(getControllById(Cardfront::SkillMark), canRise);
    }

    void showLock()
    {
        setLabelString(
            Cardfront::LockState, DB::text(card_->isLock ? Texts::CardLocked : Texts::CardUnlocked));
        // For a material the button keeps its text for taking out, even when a lock message or a
        // reload brings showLock here again.
        if (!isMaterial_)
            setLabelString(
                Cardfront::LockButton, DB::text(card_->isLock ? Texts::UnlockCard : Texts::LockCard));
        showCtrlById(Cardfront::Lock, card_->isLock);
    }

    void onCardProtected()
    {
        showLock();
        screens().showMovingText(DB::text(card_->isLock ? Texts::CardLockDone : Texts::CardUnlockDone));
        // The stamp comes after showLock has made the mark visible, and only for locking;
        // unlocking just hides the mark.
        if (card_->isLock)
            showStamped(getControllById(Cardfront::Lock));
    }

    void close() override { onCloseModelLayerAction(Cardfront::Window); }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (!card_)
            return;
        const unsigned cardId = card_->autoId;
        switch (id) {
        case Cardfront::LockButton:
            return changeLock(cardId);
        case Cardfront::TurnOver:
            showLayer("Cardback");
            return destroyMyself();
        case Cardfront::RaiseSkill:
            // Opens the same back as turning over, but with an argument.
            showLayer("Cardback", "1");
            return destroyMyself();
        case Cardfront::Advance:
            openGrowth(PageCardAdvance, cardId);
            return destroyMyself();
        case Cardfront::RaiseStars:
            // A player below the level stays on this layer, since neither the page change nor the
            // closing is reached.
            if (!hasLevel(levelForStars, Texts::StarNeedLevel))
                return;
            return openGrowth(PageCardEvolution, cardId);
        case Cardfront::Merge:
            if (!hasLevel(levelForMerging, Texts::MergeNeedLevel))
                return;
            return openGrowth(PageTweleReborn, cardId);
        }
    }

    void changeLock(unsigned cardId)
    {
        // Checked before the lock, because the same button serves both uses. A held material is
        // taken out of the slot in getFrom(), whether it is locked or not.
        if (isMaterial_) {
            cards_->requestTweleRebornMaterialUnload(
                cards_->getTweleMainId(), cardId, static_cast<unsigned char>(cards_->getFrom()));
        } else if (card_->isLock) {
            cards_->requestCardUnLock(cardId);
        } else {
            cards_->requestCardLock(cardId);
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (!card_)
            return false;
        // May close this layer. The two messages it acts on have no case in the switch below, so
        // nothing is drawn afterwards.
        followLineUpChange(*this, msg->id);
        switch (msg->id) {
        case DB::CardSkillUpgraded:
        case DB::CardsUpdated:
            setLabelString(Cardfront::Power, static_cast<long long>(card_->cardBattleSum));
            break;
        case DB::CardLocked:
        case DB::CardUnlocked:
            // The first branch only redraws the lock; the message and the stamp are kept for the
            // other one.
            isForOthers() ? showLock() : onCardProtected();
            break;
        case DB::CardsLoaded: // answers may be lost
            showLock();
            // A material that is no longer hidden after the reload counts as taken out, so the
            // layer closes just as it does on the direct answer.
            if (isMaterial_ && !card_->hidden)
                destroyMyself();
            break;
        case DB::RebirthCardTakenOut:
            if (card_->autoId == cards_->getTweleMaterialId()) // else it was looked at before this one
                destroyMyself();
            break;
        }
        return false;
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    // Uses cards_, so it must stay declared after it: members are initialised in the order of
    // declaration. It may be null for an unknown id, which is why the handlers test it first.
    engine::RefPtr<DB::CardInfo> card_ = cards_->GetCardInfoByID(cards_->GetCurViewLargeCardGuid());
    bool isMaterial_ = false;
};

} // namespace

// The card list opens the layer by this very string, so both have to change together.
REGISTER_LAYER("Cardfront", CardFaceLayer)

} // namespace UI
