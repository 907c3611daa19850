/*
 * Lets the player pick up to six cards that another card grows by. The rows come from the
 * handler's recommended list, while pick_ is built from its upgrade material list. Choosing a row
 * or ticking the one-key box changes pick_, then the visible rows and the totals below are
 * redrawn. Confirming writes the pick and the tick to the handler before it opens the
 * strengthening page. Card notifications rebuild as much of this as they affect.
 */
#include "names/CardStrengthenMenu.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/MainMenuScene/Card/CardPick.h"
#include "game/GameLogic/gates/BagCount.h"
#include "game/GameLogic/gates/Precious.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/GameLogic/motion/NumberShow.h"
#include "game/UILayer/Screen.h"
#include "game/base/ScreenPlace.h"
#include "names/texts/Exp.h"
#include "names/texts/Level.h"
#include "names/texts/Material.h"

namespace UI {

// Serves both as the capacity of pick_ and as the second number of the count label, so two picked
// cards read 2/6.
constexpr std::size_t mostMaterials = 6;
// Where a chosen card flies to. fly() converts it with Base::toWin, so it is kept unconverted
// here.
constexpr engine::Point countPlace{ 140, 196 };
constexpr engine::Color full{ 208, 32, 16 }, notFull{ 74, 44, 24 };

namespace {

// Chooses the cards that another one grows by.
class CardUpgradeHouseLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        // An empty list has no rows to animate; updateBottomInfo() shows the note and the mall
        // button for it instead.
        if (cards_->getRecommendUpgradeMaterialCount() > 0)
            onRunHouseOpenAction(CardStrengthenMenu::Cards);
        getTableViewById(CardStrengthenMenu::Cards)->setChangePage(getLabelById(CardStrengthenMenu::Page));
        // Brings back the tick that confirm() stored. The picked cards come separately, through
        // the initialiser of pick_.
        setCheckButtonStatus(CardStrengthenMenu::OneKey, cards_->getCardUpgradeOneKeySelectState());
        onBuyCardBagFull();
        updateBottomInfo();
    }

    void onBuyCardBagFull()
    {
        showCardBagCount(*this, CardStrengthenMenu::BagCount, CardStrengthenMenu::Bag);
    }

    int GetTableViewCellsNumber(ControlId) override
    {
        return static_cast<int>(cards_->getRecommendUpgradeMaterialCount());
    }

    void FillTableViewCellData(ControlId, KsTableViewCell& cell, int row) override
    {
        DB::CardInfo* card = cards_->getRecommendUpgradeMaterial(static_cast<unsigned>(row));
        if (!card)
            return;
        CardIcon::loadCardRow(*card,
            { CardStrengthenMenu::Icon, CardStrengthenMenu::Name, CardStrengthenMenu::Kind,
                CardStrengthenMenu::Stars },
            cell);
        cell.setLabelString(
            CardStrengthenMenu::Worth, "+" + base::numberSpecialShow(cards_->getExpCardProvided(*card)));
        // A picked row stays enabled even when the pick is full, or its card could not be taken
        // back. With six picked, the button works on those six and is disabled on the other rows.
        const bool isPicked = pick_.contains(*card);
        cell.showCtrlById(CardStrengthenMenu::Picked, isPicked);
        cell.enableCtrlById(CardStrengthenMenu::Choose, isPicked || !pick_.isFull());
    }

    // What the pick would give.
    void updateBottomInfo()
    {
        const bool isEmpty = cards_->getRecommendUpgradeMaterialCount() == 0;
        showCtrlById({ CardStrengthenMenu::Nothing, CardStrengthenMenu::Mall }, isEmpty);
        long long sum = 0;
        for (const auto& card : pick_.cards())
            sum += cards_->getExpCardProvided(*card);
        setLabelStringWithFormat(CardStrengthenMenu::Count, "%u/%u", pick_.count(), mostMaterials);
        getLabelById(CardStrengthenMenu::Count)->setColor(pick_.isFull() ? full : notFull);
        setLabelString(CardStrengthenMenu::Exp, "+" + base::numberSpecialShow(sum));
        // The cast gives null when there is no current card or it is not a HeroCardInfo; the level
        // text is then emptied.
        const auto* target = dynamic_cast<const DB::HeroCardInfo*>(
            cards_->GetCardInfoByID(static_cast<unsigned>(cards_->getCurStrengthCardInfo())));
        setLabelString(CardStrengthenMenu::LevelChange, target ? levelChange(target->cardExp, sum) : "");
    }

    // Tries the experience on a copy, so the card itself stays as it is. addExp() returns how much
    // was taken up, and the rest is waste: of 500 with 300 used, 200 are reported as wasted.
    static std::string levelChange(const DB::CardExp& now, long long sum)
    {
        DB::CardExp next = now;
        const auto used = static_cast<long long>(next.addExp(static_cast<unsigned>(sum)));
        const int from = now.getDisplayLevel(), to = next.getDisplayLevel();
        // Nothing is wasted here. Equal display levels give no text; otherwise the wording depends
        // on whether the level reached is the highest. That test uses getLevel(), while the text
        // shows display levels.
        if (used == sum)
            return from == to ? ""
                              : DB::text(next.getLevel() < DB::highestCardLevel ? Texts::LevelChange
                                                                                : Texts::LevelChangeFull,
                                  from, to);
        const std::string wasted = base::numberSpecialShow(sum - used);
        // Tests the level before the gain: a card already at the top has no level change to tell,
        // so its text names the waste alone.
        return now.getLevel() >= DB::highestCardLevel ? DB::text(Texts::ExpWaste, wasted)
                                                      : DB::text(Texts::LevelChangeWaste, from, to, wasted);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case CardStrengthenMenu::Back:
            return showUI(PageCardStrength);
        case CardStrengthenMenu::Mall:
            return showUI(PageMall, MallChests);
        case CardStrengthenMenu::BuyPlaces:
            return showLayer("BuyBox");
        case CardStrengthenMenu::Confirm:
            return confirm();
        }
        // The buttons handled above belong to the page and return there. What gets here belongs to
        // a row: Choose toggles its card, other controls open the large view if it is a hero.
        DB::CardInfo* card = cards_->getRecommendUpgradeMaterial(static_cast<unsigned>(row));
        if (!card)
            return;
        if (id == CardStrengthenMenu::Choose)
            return choose(*card, row);
        if (!card->isHero())
            return;
        // showLayer() takes just a name, so the card to view is handed over through the handler
        // beforehand.
        cards_->SetCurViewLargeCardGuid(card->autoId);
        cards_->SetViewLargeCardLayer(2);
        showLayer("Cardfront");
    }

    void choose(DB::CardInfo& card, int row)
    {
        // Has to be read before toggle(), which changes the answer.
        const bool isNew = !pick_.contains(card);
        // A refused toggle ends here, without message, flight or redraw.
        if (!pick_.toggle(card))
            return;
        // Warns when a precious card is added, not when it is taken back.
        if (isNew && isPrecious(card))
            screens().showMovingText(DB::text(Texts::MaterialGoodCard));
        if (isNew)
            fly(card, row);
        refresh();
    }

    void fly(const DB::CardInfo& card, int row)
    {
        // A row that has no cell at the moment is still picked, just without the flight.
        if (const KsTableViewCell* cell = getTableViewById(CardStrengthenMenu::Cards)->cellAtIndex(row))
            flyToPick(*this, cell->getControllById(CardStrengthenMenu::Icon), card, Base::toWin(countPlace));
    }

    void refresh()
    {
        // A pick changes marks and buttons but not the number of rows, so no reload is needed.
        // Other visible rows need redrawing too, since a pick that becomes full or stops being
        // full switches their buttons.
        getTableViewById(CardStrengthenMenu::Cards)->refreshVisibleCell();
        updateBottomInfo();
    }

    void onCheckButtonClicked(ControlId, const char*, bool checked) override
    {
        SelectFrontSixMaterial(checked);
    }

    // The first ones of the list, heroes as well.
    void SelectFrontSixMaterial(bool checked)
    {
        // Ticking replaces what was picked by hand, and unticking leaves the pick empty, as the
        // loop then does not run.
        pick_.clear();
        // Stops at the end of the list or at a full pick: four rows give four cards, nine rows
        // give six.
        for (int row = 0;
             checked && row < GetTableViewCellsNumber(CardStrengthenMenu::Cards) && !pick_.isFull(); ++row) {
            DB::CardInfo* card = cards_->getRecommendUpgradeMaterial(static_cast<unsigned>(row));
            pick_.toggle(*card);
            fly(*card, row);
        }
        // Checked once after the loop, so several precious cards cause one message.
        if (std::ranges::any_of(pick_.cards(), [](const auto& card) { return isPrecious(*card); }))
            screens().showMovingText(DB::text(Texts::MaterialGoodCard));
        refresh();
    }

    void confirm()
    {
        // Back opens the same page without this write.
        cards_->getUpgradeMaterialList() = pick_.cards();
        cards_->setCardUpgradeOneKeySelectState(
            getCheckButtonById(CardStrengthenMenu::OneKey)->getCheckState());
        showUI(PageCardStrength); // which asks about the precious ones before it takes them
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // The cases run from the widest effect to the narrowest and fall through. A lock drops the
        // card from the pick, then joins the unlock in renewing the recommendation, which must
        // come before the table reloads from it. A bought bag touches just the bag count.
        switch (msg->id) {
        case DB::CardLocked:
            pick_.remove(static_cast<unsigned>(engine::intOf(msg->obj1.get())));
            [[fallthrough]];
        case DB::CardUnlocked:
            cards_->recommendUpgradeMaterial();
            [[fallthrough]];
        case DB::CardsLoaded:
        case DB::CardRemoved:
            getTableViewById(CardStrengthenMenu::Cards)->reloadData();
            updateBottomInfo();
            [[fallthrough]];
        case DB::CardBagBought:
            onBuyCardBagFull();
            break;
        }
        return false;
    }

    // Must stay declared before pick_, whose initialiser uses it; members are initialised in order
    // of declaration.
    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    CardPick pick_{ mostMaterials, cards_->getUpgradeMaterialList() };
};

} // namespace

REGISTER_LAYER("CardStrengthenMenu", CardUpgradeHouseLayer)

} // namespace UI
