/*
 * Shows a card with the cards merged into its slots, and leads to the card chooser or to the view
 * of a merged card. refresh() draws it all: it locks and empties every slot, opens as many as the
 * card has rebirths, then fills them. The card handler carries what is shared with the other
 * pages: which card lies in which slot, which slot was tapped, and which one was just filled. When
 * the handler's messages tell of a change, the page is drawn anew from there.
 */
#include "names/TweleReborn.h"
#include "engine/draw/Window.h"
#include "engine/text/Label.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Attr.h"
#include "names/texts/Gain.h"
#include "names/texts/Rebirth.h"
#include "names/texts/Slot.h"

#include <algorithm>

namespace UI {

// Slots are numbered from 1 to this number, with 0 for the large card; the control arrays start at
// 0, hence the many "slot - 1".
constexpr int slots = static_cast<int>(DB::CardSelection::rebirthSlots);
constexpr float cardScale = 0.55f, iconScale = 0.6f;

namespace {

// Strength, agility, wisdom, life, armour and resistance.
using Values = std::array<double, 6>;
// The order of these six is a contract: the Value, Own and Sum controls and the text arrays below
// are matched to them by index alone.
Values valuesOfAll(const DB::CardInfo& card)
{
    return { card.getPower(), card.getAgility(), card.getIntellect(), card.getMaxHp(), card.getPhyDefense(),
        card.getMagicDefense() };
}

// Up to twelve cards join a reborn one, one for each of its rebirths, and lend it their strength.
class TweleRebornLayer : public UILayerBase {
    void onLayerShow(engine::Object*, engine::Object*) override { refresh(); }

    // The slots that the card's rebirths have opened.
    int openSlots() const { return card_ ? std::min<int>(card_->changes, slots) : 0; }

    // The order matters. All slots are closed before the early return, so that without a usable
    // card none keeps an old icon or id. Unlocking shows the empty signs, and only then may
    // fillSlot hide those of the taken slots.
    void refresh()
    {
        showPulsing(getControllById(TweleReborn::NoCardHint), openSlots() == 0);
        showCtrlById(TweleReborn::NoCard, openSlots() == 0);
        showCtrlById(TweleReborn::Card, openSlots() > 0);
        onHideSmallCardInfo();
        // This also covers a null card_, for which openSlots() gives 0; the calls below use card_
        // unchecked.
        if (openSlots() == 0)
            return;
        loadCardInfoBig();
        unLockFromBigCard(openSlots());
        onUpdateCardSmallInfo();
        onUpdateCardStrengthPower();
    }

    void loadCardInfoBig()
    {
        CardIcon::loadCardFace(*card_,
            { .portrait = TweleReborn::Portrait,
                .frame = TweleReborn::Frame,
                .attrType = TweleReborn::Kind,
                .name = TweleReborn::Name,
                .levelMark = TweleReborn::LevelMark,
                .level = TweleReborn::Level,
                .stars = TweleReborn::Stars,
                .battleSum = TweleReborn::Power },
            *this, cardScale);
        setLabelString(TweleReborn::Merged, DB::text(Texts::RebirthCards, card_->rebirthCards.size()));
    }

    // --- The slots ----------------------------------------------------------------------------------------

    KsControllBase* star(int slot, int number) const
    {
        // Odd slots lie on the left, even ones on the right, two to a row. Slots 5 and 6 both give
        // (slot - 1) / 2 = 2, so their stars start at 2 * mostStars in the left and the right
        // array.
        const auto& stars = slot % 2 == 1 ? TweleReborn::LeftStar : TweleReborn::RightStar;
        return getControllById(stars[(slot - 1) / 2 * DB::mostStars + number]);
    }

    void onHideSmallCardInfo()
    {
        for (int slot = 1; slot <= slots; ++slot) {
            CardIcon::clearCardIcon(getImageById(TweleReborn::Icon[slot - 1]), iconScale);
            showCtrlById(TweleReborn::Lock[slot - 1], true);
            showCtrlById(TweleReborn::Empty[slot - 1], false);
            for (int i = 0; i < DB::mostStars; ++i)
                star(slot, i)->setCtrlIsVisible(false);
            // Id 0 means a free slot to openSlot(). Without this reset a card that was taken out
            // would still be found there.
            cards_->setCurIconInfo(slot - 1, 0);
        }
    }

    void unLockFromBigCard(int level)
    {
        // The level comes from openSlots(), which caps it at the number of slots, so the index
        // stays within the arrays.
        for (int index = 0; index < level; ++index) {
            showCtrlById(TweleReborn::Lock[index], false);
            showCtrlById(TweleReborn::Empty[index], true);
            onUpdateCardIconColor(getImageById(TweleReborn::Icon[index]));
        }
    }

    // The better the slots, the better the cards that they take.
    void onUpdateCardIconColor(KsImageControll* icon)
    {
        constexpr unsigned rebirthsPerColour = 3;
        // Whole division gives a step every three rebirths: 1 or 2 rebirths make colour 1, 3 make
        // colour 2, and 12 make colour 5.
        CardIcon::loadFrameColor(card_->changes / rebirthsPerColour + 1, icon, false);
    }

    DB::CardList merged() const
    {
        DB::CardList all;
        // Ids that the handler doesn't know are left out, so callers needn't check for null. The
        // list may thus be shorter than rebirthCards.
        for (const int id : card_->rebirthCards)
            if (DB::CardInfo* card = cards_->GetCardInfoByID(static_cast<unsigned>(id)))
                all.push_back(card);
        return all;
    }

    void onUpdateCardSmallInfo()
    {
        // A card goes where its rebirthIndex says, not by its place in the list. The range check
        // guards the arrays that fillSlot reads with index - 1.
        for (const auto& card : merged())
            if (card->rebirthIndex >= 1 && card->rebirthIndex <= slots)
                fillSlot(card->rebirthIndex, *card);
    }

    void fillSlot(int slot, const DB::CardInfo& card)
    {
        const int index = slot - 1;
        cards_->setCurIconInfo(index, static_cast<int>(card.autoId));
        CardIcon::loadCardIconSGC(card, getImageById(TweleReborn::Icon[index]), iconScale);
        showCtrlById(TweleReborn::Empty[index], false);
        for (int i = 0; i < std::min<int>(card.getStarLevel(), DB::mostStars); ++i)
            star(slot, i)->setCtrlIsVisible(true);
        // Only the slot that has just been filled goes on to blink and to show its gain; the
        // others are done here.
        if (slot != cards_->getUnlockCardNum())
            return;
        constexpr float blinkSeconds = 1;
        constexpr int blinks = 4;
        KsControllBase* border = getControllById(TweleReborn::Blink[index]);
        border->setCtrlIsVisible(true);
        border->runCtrlAction(engine::sequence({ engine::blink(blinkSeconds, blinks), engine::hide() }));
        // Resetting the number makes this happen once: slots start at 1, so none matches 0 at the
        // next refresh.
        cards_->setUnlockCardNum(0);
        moveFromCardInfo(card, true);
    }

    // --- The values ---------------------------------------------------------------------------------------

    void onUpdateCardStrengthPower()
    {
        constexpr unsigned names[] = { Texts::AttrPower, Texts::AttrAgility, Texts::AttrIntellect,
            Texts::AttrHp, Texts::AttrPhyDefense, Texts::AttrMagicDefense };
        const Values own = valuesOfAll(*card_);
        Values sum{};
        // Each merged card is added onto the sum in place. It starts from zeros, so without merged
        // cards "(+0)" is shown.
        for (const auto& card : merged())
            std::ranges::transform(sum, valuesOfAll(*card), sum.begin(), std::plus());
        for (std::size_t i = 0; i < own.size(); ++i) {
            setLabelString(TweleReborn::Value[i], DB::text(names[i]));
            setLabelStringWithFormat(TweleReborn::Own[i], "%.f", own[i]);
            setLabelStringWithFormat(TweleReborn::Sum[i], "(+%.f)", sum[i]);
        }
    }

    // What the card gained or lost rises line by line.
    void moveFromCardInfo(const DB::CardInfo& card, bool isGain)
    {
        constexpr unsigned texts[] = { Texts::GainPower, Texts::GainAgility, Texts::GainIntellect,
            Texts::GainMaxHp, Texts::GainPhyDefense, Texts::GainMagicDefense };
        constexpr float step = 0.3f;
        const Values values = valuesOfAll(card);
        // The lines start 0.3 seconds apart, the sixth after 1.5. Each text is made now and
        // captured by value, because the card is only a reference and may be gone when its line is
        // due.
        for (std::size_t i = 0; i < values.size(); ++i)
            delayToCallFun(step * static_cast<float>(i),
                { this, [this, isGain, text = DB::text(texts[i], isGain ? "+" : "-", values[i])] {
                     labelMoveAction(text, isGain);
                 } });
    }

    void labelMoveAction(const std::string& text, bool isGain)
    {
        constexpr engine::Color gain{ 0, 255, 0 }, loss{ 255, 0, 0 };
        constexpr float from = 100, to = 20, riseSeconds = 0.5f, staySeconds = 0.2f;
        constexpr int front = 500;
        const engine::Size window = engine::window().designSize();
        // The argument is the distance below the middle of the window: a line starts 100 below it
        // and ends 20 below, a rise of 80.
        const auto place = [&](float below) {
            return fromStage({ window.width / 2, window.height / 2 - below });
        };
        engine::TextStyle style;
        style.size = 28;
        const auto line = engine::make<engine::Label>(text, style);
        line->tint().setColor(isGain ? gain : loss);
        line->setPosition(place(from));
        // The label takes itself away after 0.5 + 0.2 seconds, so the layer keeps no list of its
        // lines.
        line->run(engine::sequence(
            { engine::moveTo(riseSeconds, place(to)), engine::delay(staySeconds), engine::removeSelf() }));
        addChildToLayer(line, front);
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case TweleReborn::Back:
            return leavePage();
        case TweleReborn::Hint:
        case TweleReborn::Change:
            // From 0 stands for the large card, while openSlot passes 1 or more for a slot.
            cards_->setFrom(0);
            cards_->rebornReplaceBig();
            return showUI(PageCardchangeMenu);
        }
        // indexOf counts from 0 and is negative for other controls, while openSlot counts from 1.
        // Without a card a tap on a slot does nothing.
        if (const int slot = indexOf(TweleReborn::Slot, id); slot >= 0 && card_)
            openSlot(slot + 1);
    }

    void openSlot(int slot)
    {
        // Slot n opens with the n-th rebirth: a card with 3 rebirths opens slots 1 to 3, and a tap
        // on slot 4 tells that it needs 4.
        if (slot > openSlots())
            return screens().showMovingText(DB::text(Texts::SlotNeedsRebirth, slot));
        cards_->setFrom(slot);
        // A number other than 0 is the autoId that fillSlot stored, so the slot is taken and its
        // card is shown instead of the chooser.
        if (const int held = cards_->getCurIconInfo()[static_cast<std::size_t>(slot - 1)]) {
            cards_->SetCurViewLargeCardGuid(static_cast<unsigned>(held));
            return showLayer("Cardfront", "3"); // where it can be taken out
        }
        cards_->rebornReplaceMaterial(static_cast<unsigned>(slot));
        showUI(PageCardchangeMenu);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::RebirthCardPutIn: // also when he came back from the card chooser before the answer
        case DB::CardsLoaded:
        case DB::CardChanged:
        case DB::CardsUpdated: // what he has put on elsewhere counts now
            refresh();
            return false;
        case DB::RebirthCardTakenOut:
            break;
        default:
            return false;
        }
        // The lines of the loss need the values of the card taken out, so it is looked up by its
        // id. If it isn't found, or the answer is for others, only the refresh follows.
        if (const DB::CardInfo* card = cards_->GetCardInfoByID(cards_->getTweleMaterialId());
            card && !isForOthers()) {
            cards_->setCurUnLoadCardId(static_cast<int>(card->autoId), false);
            moveFromCardInfo(*card, false);
        }
        refresh();
        return true;
    }

    // Must stay above card_: members are initialised in the order of their declaration, and card_
    // is fetched through this pointer.
    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    engine::RefPtr<DB::CardInfo> card_ = cards_->GetCardInfoByID(cards_->getTweleMainId());
};

} // namespace

REGISTER_LAYER("TweleReborn", TweleRebornLayer)

} // namespace UI
