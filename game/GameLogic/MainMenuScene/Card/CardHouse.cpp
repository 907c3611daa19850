/*
 * Lists the player's cards on one tab and card pieces on the other, and leads from a row to the
 * pages that improve, show or combine it. Rows are read from the handlers when they are drawn,
 * through cardAt() and scrapAt(), and messages decide whether a list is reloaded or only redrawn.
 * The chosen hero and quality, the page and the scroll position live in view_, which belongs to
 * the card handler and so outlasts this layer. After the cards or the filter change, find() must
 * run before the card list is read.
 */
#include "names/CardHouse.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICardScrapHandler.h"
#include "game/GameLogic/MainMenuScene/Card/CardGrowth.h"
#include "game/GameLogic/gates/BagCount.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/GrowthPages.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/tables/ReincarnationDataBase.h"
#include "names/tables/SpecialItemDataBase.h"

#include <algorithm>

namespace UI {

constexpr int cardsTab = 0, piecesTab = 1;
constexpr int wholeCollection = 1; // what the card finder searches
constexpr unsigned pieceLimit = 9999;
constexpr float pieceScale = 0.9f;
// The sprite of the numbers of merged cards, and what lies before the first one.
constexpr const char* mergedMarks = "game_data/sprite/Tongyong3.sprite";
// Added to the number of merged cards: 3 of them take picture 39.
constexpr int beforeMergedMarks = 36;

namespace {

// The player's cards, and the pieces that combine into new ones.
class CardHouseLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        // The functions ask the handler anew at each call, so reloadData() is enough to follow a
        // change. A row without a card is left unfilled and has the ID 0.
        setList(CardHouse::Cards,
            { .count = [this] { return cardCount(); },
                .fill =
                    [this](KsTableViewCell& cell, int row) {
                        if (const DB::CardInfo* card = cardAt(row))
                            fillCard(cell, *card);
                    },
                .id = [this](int row) { return cardAt(row) ? cardAt(row)->autoId : 0; },
                .page = CardHouse::CardsPage,
                .empty = CardHouse::NoCards,
                .tabs = CardHouse::Tabs,
                .tab = cardsTab });
        setList(CardHouse::Pieces,
            { .count = [this] { return static_cast<int>(scraps_->getCardScrap().size()); },
                .fill = [this](KsTableViewCell& cell, int row) { fillScrap(cell, row); },
                .page = CardHouse::PiecesPage,
                .tabs = CardHouse::Tabs,
                .tab = piecesTab });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        // True once the page has been left before, as onUnInstall() sets isLeft. The scroll
        // position is put back later, in onHouseOpenActionCallBack().
        comesBack_ = view_.isLeft;
        // Sets the finder up again before the page is shown, because the rows of a filtered list
        // come from it.
        find();
        getTableViewById(CardHouse::Cards)->showPage(view_.page);
    }
    void onHouseOpenActionCallBack() override
    {
        // Clears the flag as it reads it, so the position is restored once for each install.
        if (!std::exchange(comesBack_, false))
            return;
        engine::TableView& list = getTableViewById(CardHouse::Cards)->list();
        list.stopScrolling();
        const float top = list.lowestOffset().y, end = list.highestOffset().y;
        // The position is kept as a distance from the lowest offset, because the list may have
        // changed its length. With a lowest offset of -900 and 300 moved it becomes -600. If the
        // list has shrunk to a lowest offset of -200, the sum of 100 is cut to the highest offset,
        // say 0.
        list.setOffset({ list.offset().x, std::min(top + view_.moved, end) });
    }
    void onUnInstall() override
    {
        KsTableView* cards = getTableViewById(CardHouse::Cards);
        const engine::TableView& list = cards->list();
        // The filter stays as it was; true marks the page as left. Page and offset are read before
        // the base class uninstalls the layer.
        view_ = { view_.heroId, view_.quality, true, cards->page(), list.offset().y - list.lowestOffset().y };
        UILayerBase::onUnInstall();
    }

    void onTablistSelected(ControlId, int tab, KsCheckButton&) override
    {
        showCtrlById(CardHouse::BuyPlaces, tab == cardsTab);
        updateLable();
    }

    bool showsCards() const { return getTabListById(CardHouse::Tabs)->getSelectedIndex() == cardsTab; }

    // How full the bag of the chosen tab is.
    void updateLable()
    {
        if (showsCards())
            showCardBagCount(*this, CardHouse::BagCount, CardHouse::Bag);
        else {
            // Counts the kinds of pieces, not the pieces of each kind.
            const auto pieces = static_cast<unsigned>(scraps_->getCardScrap().size());
            showBagCount(
                *this, CardHouse::BagCount, CardHouse::Bag, pieces, pieceLimit, pieces >= pieceLimit);
        }
        // The badge counts combinable cards, so it is kept up to date whichever tab is open.
        showCount();
    }

    // How many cards the pieces would make.
    void showCount()
    {
        int count = 0;
        for (const DB::CardScrap& scrap : scraps_->getCardScrap())
            count += cardsOf(scrap);
        getSubScriptById(CardHouse::PiecesBadge)->setInt(count);
    }

    static int cardsOf(const DB::CardScrap& scrap)
    {
        // 25 pieces at 10 a card make 2 cards, and the 5 left over don't count. The check for 0
        // keeps an item without a piece count from dividing by zero.
        const unsigned needed = SpecialItemDataBase::find(scrap.itemId).piecesPerCard();
        return needed == 0 ? 0 : static_cast<int>(scrap.count / needed);
    }

    // --- Lists --------------------------------------------------------------------------------------------

    bool isFiltered() const { return view_.heroId != 0 || view_.quality != 0; }

    // Cards come and go, and other pages use the finder too.
    void find()
    {
        // Without a filter, cardCount() and cardAt() use the full list and never ask the finder,
        // so it is left as it is.
        if (!isFiltered())
            return;
        cards_->setCardLocatingFrom(wholeCollection);
        cards_->setCardLocatingContion(view_.heroId, view_.quality);
    }

    // Must choose its source by the same test as cardAt(), or the row numbers would belong to
    // another list.
    int cardCount() const
    {
        return static_cast<int>(
            isFiltered() ? cards_->getCardsCountWithLocating() : cards_->getAllCardsCount());
    }

    // Callers check for null, since a row may no longer have a card.
    DB::CardInfo* cardAt(int row) const
    {
        const auto index = static_cast<unsigned>(row);
        return isFiltered() ? cards_->getCardInfoByIndexWithLocating(index)
                            : cards_->getCardInfoByIndex(index);
    }

    void fillCard(const KsTableViewCell& cell, const DB::CardInfo& card)
    {
        // A hidden hero shows the Merged mark: its row stays in the list, but its portrait and its
        // buttons are disabled.
        const bool isHero = card.isHero(), isFree = isHero && !card.hidden;
        CardIcon::loadCardRow(
            card, { CardHouse::Icon, CardHouse::Name, CardHouse::Kind, CardHouse::Stars }, cell);
        cell.setLabelString(CardHouse::Power, static_cast<long long>(card.cardBattleSum));
        cell.setLabelString(CardHouse::Advance, card.advance ? "+" + std::to_string(card.advance) : "");
        CardGrowth::loadRebirthMaterials(card, cell.getLabelById(CardHouse::Materials));
        // Heroes without a next rebirth show neither the label nor its plate.
        cell.showCtrlById(
            { CardHouse::MaterialsPlate, CardHouse::Materials }, isHero && card.getRebornNextData());
        cell.showCtrlById(CardHouse::Fights, cards_->isFightCard(card.autoId));
        cell.showCtrlById(CardHouse::Locked, card.isLock);
        cell.showCtrlById(CardHouse::Merged, isHero && card.hidden);
        cell.enableCtrlById(CardHouse::Portrait, isFree);
        // Other cards than heroes don't show these buttons at all; hidden heroes show them
        // disabled.
        for (const auto button : { CardHouse::Strengthen, CardHouse::Rebirth }) {
            cell.showCtrlById(button, isHero);
            cell.enableCtrlById(button, isFree);
        }
        showMergedCards(cell, card);
    }

    static void showMergedCards(const KsTableViewCell& cell, const DB::CardInfo& card)
    {
        const int merged = static_cast<int>(card.rebirthCards.size());
        KsImageControll* mark = cell.getImageById(CardHouse::MergedCards);
        // Without merged cards the picture isn't even loaded, and if the change of picture reports
        // failure the mark stays hidden too.
        mark->setVisible(merged > 0 && mark->changeImageSprite(mergedMarks, beforeMergedMarks + merged));
    }

    // Goes from the row to an item ID and from there to its entry, so the rows follow the
    // handler's index and not the order of getCardScrap(). The pointer leads into that list: use
    // it at once and don't keep it.
    const DB::CardScrap* scrapAt(int row)
    {
        const unsigned itemId = scraps_->getScrapItemIdByIndex(static_cast<unsigned>(row));
        const auto& all = scraps_->getCardScrap();
        const auto found = std::ranges::find(all, itemId, &DB::CardScrap::itemId);
        return found == all.end() ? nullptr : &*found;
    }

    static unsigned priceOfCard(SpecialItemDataBase item)
    {
        // The table price is for one piece, by the item's level. At 50 a piece and 10 pieces a
        // card, one card costs 500.
        return priceOf(Price::ScrapCombining, item.level()) * item.piecesPerCard();
    }

    void fillScrap(const KsTableViewCell& cell, int row)
    {
        const DB::CardScrap* scrap = scrapAt(row);
        // A row without an entry looks up item 0, which is taken to have no data. Everything after
        // the check relies on scrap not being null.
        const SpecialItemDataBase item = SpecialItemDataBase::find(scrap ? scrap->itemId : 0);
        if (!item)
            return;
        CardIcon::loadSystemSpecialItemIcon(item, cell.getImageById(CardHouse::PieceIcon), pieceScale);
        IconParts::setPicture(
            cell.getImageById(CardHouse::Quality), IconParts::keyOfQuality("CardScrapTag", item.level()));
        CardIcon::loadLanguageString(item.nameId(), cell.getLabelById(CardHouse::PieceName));
        cell.setLabelStringWithFormat(CardHouse::PieceCount, "%u/%u", scrap->count, item.piecesPerCard());
        showPrice(cell, CardHouse::Price, priceOfCard(item));

        // Decides which half of the row is shown: Combine from one full card upwards, otherwise
        // the Short mark and the enabled Where button.
        const int makes = cardsOf(*scrap);
        cell.getSubScriptById(CardHouse::Makes)->setInt(makes);
        cell.showCtrlById(CardHouse::Combine, makes > 0);
        cell.showCtrlById(CardHouse::Short, makes == 0);
        cell.showCtrlById(CardHouse::ShortText, makes == 0);
        cell.enableCtrlById(CardHouse::Where, makes == 0);
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        // Buttons that need no hero are dealt with first. For Combine and Where the row is one of
        // the pieces; after this switch it is one of the cards.
        switch (id) {
        case CardHouse::Back:
            return leavePage();
        case CardHouse::BuyPlaces:
            return showLayer("BuyBox");
        case CardHouse::Resolve:
            return showUI(PageCardResolveMenu);
        case CardHouse::Find:
            // The finder layer reads this source to see which heroes are owned, so it must be set
            // before the layer opens.
            cards_->setCardLocatingFrom(wholeCollection);
            return showLayer("CardLocating");
        case CardHouse::Combine:
            return combine(row);
        case CardHouse::Where:
            if (const DB::CardScrap* scrap = scrapAt(row))
                showLayer("PropLinks", scrap->itemId, "3");
            return;
        }
        const DB::CardInfo* card = cardAt(row);
        // Only heroes have a portrait page, strengthening and rebirth.
        if (!card || !card->isHero())
            return;
        switch (id) {
        case CardHouse::Portrait:
            cards_->SetCurViewLargeCardGuid(card->autoId);
            cards_->SetViewLargeCardLayer(2);
            return showLayer("Cardfront");
        case CardHouse::Strengthen:
            return openGrowth(PageCardStrength, card->autoId);
        case CardHouse::Rebirth:
            return openGrowth(PageCardReincarnation, card->autoId);
        }
    }

    void combine(int row)
    {
        const DB::CardScrap* scrap = scrapAt(row);
        // Each check runs only if the one before it passed, so the request goes out with an entry,
        // enough gold for one card and room in the bag.
        if (!scrap || !canPay(priceOfCard(SpecialItemDataBase::find(scrap->itemId))) || !hasRoomForCards())
            return;
        scraps_->onRequestCardScrapCombing(scrap->itemId);
    }

    void reloadCards()
    {
        // First the finder, then the list, since reloading counts and reads the rows through it.
        find();
        getTableViewById(CardHouse::Cards)->reloadData();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::CardSkillUpgraded:
        case DB::CardsLoaded:
        case DB::CardAdded:
        case DB::CardRemoved:
            reloadCards();
            updateLable();
            break;
        // These are taken to leave the list of cards as it is, so redrawing the visible rows will
        // do, without a new search or count.
        case DB::CardLocked:
        case DB::CardUnlocked:
        case DB::CardsUpdated:
            getTableViewById(CardHouse::Cards)->refreshVisibleCell();
            break;
        case DB::CardBagBought:
            updateLable();
            break;
        case DB::EnchantAttrArrived:
            showUI(PageCardDiscipline);
            break;
        // Shows the card that was made, then goes on to reload the pieces, as some have been
        // spent.
        case DB::ScrapsCombined:
            showLayer("onecard", msg->obj1);
            [[fallthrough]];
        case DB::ScrapsArrived:
            getTableViewById(CardHouse::Pieces)->reloadData();
            updateLable();
            break;
        case CardFinderUsed:
            // The finder sends the hero first and then the quality, with 0 for any. Both being 0
            // brings back the full list.
            view_.heroId = engine::intOf(msg->obj1.get());
            view_.quality = engine::intOf(msg->obj2.get());
            reloadCards();
            // The result is a list of cards, so the cards tab is opened if the pieces were
            // showing.
            if (!showsCards())
                tablistSelected(CardHouse::Tabs, cardsTab);
            break;
        }
        return false;
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    DB::ICardScrapHandler* scraps_ = DB::handler<DB::ICardScrapHandler>();
    // Refers to the handler's own data, so changes here are still there at the next visit. It must
    // stay declared after cards_, because members are initialised in that order.
    DB::CardSelection::BagView& view_ = cards_->bagView();
    bool comesBack_ = false;
};

} // namespace

REGISTER_LAYER("CardHouse", CardHouseLayer)

} // namespace UI
