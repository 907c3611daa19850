/*
 * Lists the cards that can replace the material in one slot of the rebirth page. The slot was set
 * in the card handler before this page opened, so the rows come from there and the page keeps no
 * choice of its own. Choosing a row hands the card back to the handler and returns to the rebirth
 * page; other buttons of a row show the card large.
 */
#include "names/CardReincarnationMenu.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// Chooses another card for a slot of the rebirth. The first row is the one that lies there.
class CardReincarnationHouseLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(CardReincarnationMenu::Cards,
            { .count = [this] { return static_cast<int>(cards_->getRecommendRebornReplaceMaterialCount()); },
                .fill = [this](KsTableViewCell& cell, int row) { showCard(cell, row); },
                .page = CardReincarnationMenu::Page });
    }

    DB::CardInfo* cardAt(int row) const
    {
        // A click outside the rows can bring a negative row. It has to be caught before the cast,
        // which would turn -1 into 255.
        return row < 0 ? nullptr : cards_->getRecommendRebornReplaceMaterial(static_cast<unsigned char>(row));
    }

    void showCard(KsTableViewCell& cell, int row)
    {
        const DB::CardInfo* card = cardAt(row);
        // The handler may have no card for a row; the cell is then left as it is.
        if (!card)
            return;
        CardIcon::loadCardRow(*card,
            { CardReincarnationMenu::Icon, CardReincarnationMenu::Name, CardReincarnationMenu::Kind,
                CardReincarnationMenu::Stars },
            cell);
        cell.showCtrlById(CardReincarnationMenu::Current, row == 0);
        CardIcon::loadClientLevelWithMaxLevel(
            card->getLevel(), cell.getLabelById(CardReincarnationMenu::Level));
        CardIcon::loadReincarnationLevel(card->changes, cell.getImageById(CardReincarnationMenu::Rebirth));
        CardIcon::loadInheritAttr(card,
            { CardReincarnationMenu::Inherited, CardReincarnationMenu::InheritedName,
                CardReincarnationMenu::InheritedValue },
            cell);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        if (id == CardReincarnationMenu::Back)
            return showUI(PageCardReincarnation);
        DB::CardInfo* card = cardAt(row);
        if (id == CardReincarnationMenu::Choose) {
            // The page closes even if the row has no card; the slot then keeps its material.
            if (card)
                cards_->replaceRebornMaterial(*card);
            return showUI(PageCardReincarnation);
        }
        if (!card)
            return;
        // The large view is told which card to show before it opens.
        cards_->SetCurViewLargeCardGuid(card->autoId);
        cards_->SetViewLargeCardLayer(2);
        showLayer("Cardfront");
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // These messages can change which cards may be used, so the rows are read again.
        switch (msg->id) {
        case DB::CardsLoaded:
        case DB::CardRemoved:
        case DB::CardLocked:
        case DB::CardUnlocked:
            reloadLists();
        }
        return false;
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
};

} // namespace

REGISTER_LAYER("CardReincarnationMenu", CardReincarnationHouseLayer)

} // namespace UI
