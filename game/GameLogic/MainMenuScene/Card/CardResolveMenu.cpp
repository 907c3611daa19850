/*
 * Lets the player pick cards from a list and turn them into elements. The card handler supplies
 * the rows and the pick holds up to thirty of them, filled by single clicks or by one of two
 * quality boxes. Each change of the pick ends in refresh, which redraws the visible rows, the
 * totals and the buttons. Resolving asks first, notes the promised elements, sends the pick and
 * locks the controls until the answer, after which the list is built anew.
 */
#include "names/CardResolveMenu.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/MainMenuScene/Card/CardPick.h"
#include "game/GameLogic/gates/BagCount.h"
#include "game/GameLogic/gates/Precious.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/base/ScreenPlace.h"
#include "names/tables/CardDecomposeDataBase.h"
#include "names/texts/Decompose.h"
#include "names/texts/Elements.h"
#include "names/texts/Pick.h"

namespace UI {

// The limit of the pick, and also the number of rows that the quality boxes look at.
constexpr std::size_t mostCards = 30;
constexpr AudioCommonType resolvedSound = 56;
constexpr engine::Point countPlace{ 140, 196 };

namespace {

// Turns cards into the elements that enchanting takes.
class CardResolveMenuLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        // The handler has to build the list before the table asks for its count and rows.
        cards_->recommendUpgradeMaterial();
        onRunHouseOpenAction(CardResolveMenu::Cards);
        getTableViewById(CardResolveMenu::Cards)->setChangePage(getLabelById(CardResolveMenu::Page));
        refresh();
    }

    int GetTableViewCellsNumber(ControlId) override
    {
        return static_cast<int>(cards_->getCardCanResloveCount());
    }

    static unsigned elementsOf(const DB::CardInfo& card)
    {
        // What a card yields depends on its quality alone.
        return CardDecomposeDataBase::find(card.getQulity()).elements();
    }

    void FillTableViewCellData(ControlId, KsTableViewCell& cell, int row) override
    {
        const DB::CardInfo* card = cards_->getCardCanReslove(static_cast<unsigned>(row));
        if (!card)
            return;
        CardIcon::loadCardRow(*card,
            { CardResolveMenu::Icon, CardResolveMenu::Name, CardResolveMenu::Kind, CardResolveMenu::Stars },
            cell);
        cell.setLabelStringWithFormat(CardResolveMenu::Worth, "+%d", elementsOf(*card));
        const bool isPicked = pick_.contains(*card);
        cell.showCtrlById(CardResolveMenu::Picked, isPicked);
        // In a full pick the picked rows keep their button, or nothing could be taken out again.
        cell.enableCtrlById(CardResolveMenu::Choose, isPicked || !pick_.isFull());
    }

    unsigned elementsOfPick() const
    {
        unsigned elements = 0;
        // Summed afresh at each call, so there is no running total that could drift from the pick.
        for (const auto& card : pick_.cards())
            elements += elementsOf(*card);
        return elements;
    }

    void updateTotalElement()
    {
        setLabelStringWithFormat(CardResolveMenu::Count, "%u/%u", pick_.count(), mostCards);
        setLabelString(CardResolveMenu::Elements, elementsOfPick());
    }

    void refresh()
    {
        // Every visible row is redrawn, not just the clicked one: when the pick becomes full or
        // gets room again, the buttons of the others change too.
        getTableViewById(CardResolveMenu::Cards)->refreshVisibleCell();
        updateTotalElement();
        showCardBagCount(*this, CardResolveMenu::BagCount, CardResolveMenu::Bag);
        const bool isEmpty = cards_->getCardCanResloveCount() == 0;
        showCtrlById(CardResolveMenu::Nothing, isEmpty);
        enableCtrlById(CardResolveMenu::Resolve, !isEmpty);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case CardResolveMenu::Back:
            return leavePage();
        case CardResolveMenu::BuyPlaces:
            return showLayer("BuyBox");
        case CardResolveMenu::Resolve:
            return resolve();
        }
        // The ids handled above need no row; those below belong to one, so its card is fetched
        // here.
        DB::CardInfo* card = cards_->getCardCanReslove(static_cast<unsigned>(row));
        if (!card)
            return;
        if (id == CardResolveMenu::Choose)
            return onClickCard(*card, row);
        cards_->SetCurViewLargeCardGuid(card->autoId);
        cards_->SetViewLargeCardLayer(2);
        showLayer("Cardfront");
    }

    void onClickCard(DB::CardInfo& card, int row)
    {
        // Has to be read before the toggle, which changes the answer.
        const bool isNew = !pick_.contains(card);
        // Just a warning: the precious card is picked all the same.
        if (isNew && isPrecious(card))
            screens().showMovingText(DB::text(Texts::DecomposeGoodCard));
        // Fails only for a new card in a full pick.
        if (!pick_.toggle(card))
            return screens().showMovingText(DB::text(Texts::PickFull));
        if (isNew)
            fly(card, row);
        // A pick changed by hand no longer matches either quality box, so both are cleared.
        for (const auto box : { CardResolveMenu::UpToGreen, CardResolveMenu::UpToBlue })
            setCheckButtonStatus(box, false);
        refresh();
    }

    void fly(const DB::CardInfo& card, int row)
    {
        // There is no cell for a row out of view, and then nothing flies.
        if (const KsTableViewCell* cell = getTableViewById(CardResolveMenu::Cards)->cellAtIndex(row))
            flyToPick(*this, cell->getControllById(CardResolveMenu::Icon), card, Base::toWin(countPlace));
    }

    // Among the first cards of the list, all up to a quality.
    void onCheckButtonClicked(ControlId id, const char*, bool checked) override
    {
        const bool isGreen = id == CardResolveMenu::UpToGreen;
        const unsigned quality = isGreen ? 2 : 3;
        // The two boxes exclude each other, and the pick starts from nothing. Unchecking a box
        // therefore just empties it.
        setCheckButtonStatus(isGreen ? CardResolveMenu::UpToBlue : CardResolveMenu::UpToGreen, false);
        pick_.clear();
        // At most thirty rows are looked at, so the pick cannot overflow. Of 50 cards the first 30
        // are tested, and if 12 of them are low enough, 12 are picked.
        const int count =
            std::min(GetTableViewCellsNumber(CardResolveMenu::Cards), static_cast<int>(mostCards));
        for (int row = 0; checked && row < count; ++row)
            if (DB::CardInfo* card = cards_->getCardCanReslove(static_cast<unsigned>(row));
                card->getQulity() <= quality) {
                pick_.toggle(*card);
                fly(*card, row);
            }
        refresh();
    }

    void resolve()
    {
        if (pick_.count() == 0)
            return screens().showMovingText(DB::text(Texts::DecomposeNoCard));
        askToSpend(*this, pick_.cards(), { this, &CardResolveMenuLayer::sendRequest });
    }

    void sendRequest()
    {
        // Worked out from the pick as it is sent, because the answer is told with this number.
        promised_ = elementsOfPick();
        cards_->RequestCardResolve(pick_.cards());
        // Nothing can be picked by button or box, or sent twice, before the answer arrives. The
        // lock on Resolve also tells the CardRemoved case that an answer is due.
        lockUntil({ CardResolveMenu::Resolve, CardResolveMenu::Choose, CardResolveMenu::UpToGreen,
                      CardResolveMenu::UpToBlue },
            { DB::CardsDecomposed });
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::CardsDecomposed:
            AudioVarnInstance::shareInstance()->playCommonMusic(resolvedSound);
            // The exchange returns the number and sets it to 0, so it is told once for each
            // request.
            if (promised_ > 0) // else the player had left, and came back before the answer
                screens().showMovingText(DB::text(Texts::ElementsGained, std::exchange(promised_, 0)));
            for (const auto box : { CardResolveMenu::UpToGreen, CardResolveMenu::UpToBlue })
                setCheckButtonStatus(box, false);
            startAnew();
            break;
        case DB::CardLocked:
            // A locked card must leave the pick before the list is built anew; the message carries
            // its id.
            pick_.remove(static_cast<unsigned>(engine::intOf(msg->obj1.get())));
            [[fallthrough]];
        case DB::CardUnlocked:
        case DB::CardsLoaded:
            startAnew();
            break;
        case DB::CardRemoved:
            // Cards removed by the resolving itself would rebuild the list for nothing, as
            // CardsDecomposed does it at the end.
            if (!isLocked(CardResolveMenu::Resolve)) // else the answer tells what they gave
                startAnew();
            break;
        case DB::CardBagBought:
            // More room in the bag changes the count but not the cards, so the list is kept.
            refresh();
            break;
        }
        return false;
    }

    void startAnew()
    {
        // The order matters: the handler renews its list, the table reads it, then the totals and
        // buttons follow.
        cards_->recommendUpgradeMaterial();
        getTableViewById(CardResolveMenu::Cards)->reloadData();
        refresh();
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    CardPick pick_{ mostCards };
    // Zero means that this page has no request waiting for its answer.
    unsigned promised_ = 0; // elements, for what was sent
};

} // namespace

REGISTER_LAYER("CardResolveMenu", CardResolveMenuLayer)

} // namespace UI
