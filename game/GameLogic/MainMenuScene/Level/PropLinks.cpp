/*
 * Tells where one card, piece of equipment or item can be had, looked up by the kind and id passed
 * when the layer is shown. The first link row decides the view: a list of battles, a single shop
 * entry or a notice that there is nothing. Battle links also need the campaign handler's data, so
 * their list stays empty until QuickLinksArrived sets isValidated_ and reloads it. For cards the
 * layer also counts the player's copies of each form and can open the advance page with a card of
 * the form below.
 */
#include "names/PropLinks.h"
#include "game/DBManager/common/CardInfo/CardInfo.h"
#include "game/DBManager/interface/CampaignMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/GameLogic/gates/Destinations.h"
#include "game/GameLogic/gates/GrowthPages.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/DuplicationBattleDataBase.h"
#include "names/tables/PlayConfigDataBase.h"
#include "names/tables/QuickLinkDataBase.h"
#include "names/texts/Form.h"
#include "names/texts/From.h"
#include "names/texts/Link.h"
#include "names/texts/Where.h"

#include <algorithm>

namespace UI {

constexpr float iconScale = 0.8f, pictureScale = 0.625f, plateScale = 0.5f, wideScale = 0.8f;
constexpr unsigned wideFrame = 6;
// A hero's base id is built from these: firstForm, plus nextForm for each step up, plus his own
// number below 1000. So 1002034 is hero 34 two steps above his first form, and 1001034 is the form
// before it.
constexpr unsigned firstForm = 1000000, nextForm = 1000, lowestQuality = 1;
constexpr unsigned cardsForNextForm = 6;
constexpr engine::Color enough{ 0, 255, 0 }, tooFew{ 255, 255, 255 }, open{ 25, 157, 4 }, closed{ 255, 0, 0 };

namespace {

// Where a card, a piece of equipment or an item can be had, and the way there.
class QuickLinkLayer : public ModelLayerBase {
    // The values are part of the lookup key in linkAt and come in as a layer argument, so they
    // cannot be renumbered here alone.
    enum ItemKind { Card = 1, Equip, SpecialItem };
    enum LinkKind { ToBattle = 1, ToArenaShop, ToMall };

    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(PropLinks::Links,
            { .count = [this] { return linkCount(); },
                .fill = [this](KsTableViewCell& cell, int row) { showLink(cell, linkAt(row)); } });
    }

    void onLayerShow(engine::Object* id, engine::Object* kind) override
    {
        id_ = engine::intOf(id);
        kind_ = engine::intOf(kind);
        // The handler may still hold the links of the thing shown before. Clearing the flag keeps
        // them out of the list until a new notification comes.
        isValidated_ = false;
        showForms();
        // Shops need no request, since their link is used without any open or closed state.
        if (linkAt(0).linkKind() == ToBattle)
            campaign_->requestQuickLinks(static_cast<unsigned>(id_));
        updateDisplayData();
    }

    // List rows count from 0 but the table's links from 1, so row 0 asks for link 1. Past the last
    // link the result is an empty row, which tests false.
    QuickLinkDataBase linkAt(int row) const { return QuickLinkDataBase::find(kind_, id_, row + 1); }

    // The server tells which ways are open; before that there is nothing to show.
    int linkCount() const
    {
        // Two limits apply: the number of entries received and the first gap in the table. With 5
        // links in the table and 3 entries received the list has 3 rows; with 2 links and 3
        // entries it has 2.
        const int known = isValidated_ ? static_cast<int>(campaign_->getQuickLinkInfo().size()) : 0;
        int count = 0;
        while (count < known && linkAt(count))
            ++count;
        return count;
    }

    bool isOpen(const QuickLinkDataBase& link) const
    {
        // Entries are matched by the link's index and not by their position. A link without an
        // entry counts as closed.
        return std::ranges::any_of(campaign_->getQuickLinkInfo(),
            [&](const DB::QuickLinkDupInfo& info) { return info.mount == link.index() && info.status != 0; });
    }

    void updateDisplayData()
    {
        const QuickLinkDataBase link = linkAt(0);
        const bool isBattle = link && link.linkKind() == ToBattle;
        // The three conditions exclude each other, so exactly one of these controls is visible.
        showCtrlById(PropLinks::Links, isBattle);
        showCtrlById(PropLinks::Shop, link && !isBattle);
        showCtrlById(PropLinks::Nowhere, !link);
        // Any kind other than Card and Equip is shown as a special item.
        const DB::ThingKind kind = kind_ == Card ? DB::ThingKind::Card
            : kind_ == Equip                     ? DB::ThingKind::Equip
                                                 : DB::ThingKind::SpecialItem;
        showThing(*this, { .icon = PropLinks::Icon, .name = PropLinks::Name },
            { .kind = kind, .id = static_cast<unsigned>(id_) }, iconScale);
        setLabelString(PropLinks::ShopHint,
            DB::text(link.linkKind() == ToArenaShop ? Texts::FromArenaShop : Texts::FromMall));
        reloadLists();
    }

    // How many cards of each form the player can use: six of one make the next.
    void showForms()
    {
        const unsigned id = static_cast<unsigned>(id_);
        // Other kinds get an empty row instead of a lookup, so an equipment id that equals a card
        // id cannot bring up the forms.
        const auto card = kind_ == Card ? CardBaseDataBase::find(id) : CardBaseDataBase();
        const bool hasForms = card && card.quality() != DB::highestQuality;
        // The lowest quality has no form below it to rise from, so there is nothing to advance.
        // The highest still can be reached that way, though its forms are not listed.
        showCtrlById(PropLinks::Advance, card && card.quality() != lowestQuality);
        showCtrlById(PropLinks::Forms, hasForms);
        setLabelString(PropLinks::Way, hasForms ? "" : DB::text(Texts::WhereToFind));
        if (!hasForms)
            return;
        constexpr unsigned names[] = { Texts::FormWhite, Texts::FormGreen, Texts::FormBlue,
            Texts::FormPurple };
        constexpr unsigned forms = std::size(names);
        // Four forms make the range 1000000 to 1003999. Cards outside it do not follow the
        // numbering, so their counts stay 0 instead of being taken from unrelated ids.
        const bool isHero = id >= firstForm && id < firstForm + forms * nextForm;
        // Goes back to the first form whatever form was asked for: 1002034 gives 1000034, and the
        // loop then counts 1000034, 1001034, 1002034 and 1003034.
        const unsigned first = firstForm + id % nextForm;
        for (unsigned form = 0; form < forms; ++form) {
            const unsigned count = isHero ? cards_->onGetCardCountByBaseId(first + form * nextForm) : 0;
            setLabelString(PropLinks::FormTitle[form], DB::text(names[form]));
            setLabelStringWithFormat(PropLinks::FormCount[form], "%d/%d", count, cardsForNextForm);
            // Exactly six is enough: 5/6 stays white and 6/6 turns green.
            getLabelById(PropLinks::FormCount[form])->setColor(count < cardsForNextForm ? tooFew : enough);
        }
    }

    void showLink(KsTableViewCell& cell, const QuickLinkDataBase& link)
    {
        cell.setLabelString(PropLinks::Description, DB::text(static_cast<unsigned>(link.descriptionId())));
        const auto chapter = static_cast<unsigned>(link.chapterId());
        const auto battle = static_cast<unsigned>(link.battleId());
        const auto act = PlayConfigDataBase::find(static_cast<unsigned char>(link.target()));
        // What follows reads the battle's data and the act's row, so a link lacking either gets no
        // more than its description.
        if (link.linkKind() != ToBattle || !campaign_->GetBattleData(chapter, battle) || !act)
            return;
        const std::string frame = "QuickLinkFrameSprites" + std::to_string(link.frame());
        IconParts::setPicture(cell.getImageById(PropLinks::Frame), frame);
        // Frame and plate share one picture; frame 6 needs the plate at 0.8 where the others take
        // 0.5.
        IconParts::setPicture(
            cell.getImageById(PropLinks::Plate), frame, link.frame() == wideFrame ? wideScale : plateScale);
        IconParts::setPicture(cell.getImageById(PropLinks::Picture),
            campaign_->GetDuplicationBattleDataBase(chapter, battle).icon());
        cell.getImageById(PropLinks::Picture)->setScale(pictureScale);
        cell.setLabelString(PropLinks::Act, DB::text(act.nameId()));
        cell.setLabelString(PropLinks::Difficulty, DB::text(act.subtitleId()));
        cell.setLabelString(PropLinks::Chapter, DB::text(campaign_->GetChapterNameId(chapter)));
        cell.setLabelString(PropLinks::Battle, DB::text(campaign_->GetBattleNameId(chapter, battle)));
        const bool canGo = isOpen(link);
        cell.setLabelString(
            PropLinks::State, DB::text(canGo ? Texts::LinkStateOpen : Texts::LinkStateClosed));
        cell.getLabelById(PropLinks::State)->setColor(canGo ? open : closed);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case PropLinks::Go:
            return goToBattle(linkAt(row));
        case PropLinks::ShopGo:
            return goToShop(linkAt(0));
        case PropLinks::Advance:
            return advance();
        }
    }

    void goToBattle(const QuickLinkDataBase& link)
    {
        if (!link || link.linkKind() != ToBattle)
            return;
        // A closed battle remains in the list, so a tap on it is answered with a message instead
        // of opening the battle.
        if (!isOpen(link))
            return screens().showMovingText(DB::text(Texts::LinkClosed));
        showBattle(static_cast<unsigned>(link.target()), static_cast<unsigned>(link.chapterId()),
            static_cast<unsigned>(link.battleId()));
    }

    void goToShop(const QuickLinkDataBase& link)
    {
        if (link.linkKind() == ToArenaShop)
            return showUI(PageArenaShop);
        // The meaning of target depends on the link: for a battle it is the act, while here it is
        // handed to the mall page as text.
        if (link.linkKind() == ToMall)
            showUI(PageMall, std::to_string(link.target()));
    }

    // Whoever has joined another cannot rise, and who fights would not be free as material.
    const DB::CardInfo* cardOfFormerForm() const
    {
        // Takes the first match, then replaces it for as long as the one held is a fighting card.
        // The result is the first card that does not fight, or the last match if all of them
        // fight, or null if there is none. Hidden cards are passed over.
        const DB::CardInfo* found = nullptr;
        for (unsigned i = 0; i < cards_->getAllCardsCount(); ++i)
            if (const DB::CardInfo* card = cards_->getCardInfoByIndex(i);
                card->getBaseId() == static_cast<unsigned>(id_) - nextForm && !card->hidden
                && (!found || cards_->isFightCard(found->autoId)))
                found = card;
        return found;
    }

    // The form before this one becomes it.
    void advance()
    {
        const DB::CardInfo* card = cardOfFormerForm();
        if (!card)
            return screens().showMovingText(DB::text(Texts::LinkNoCard));
        // Several copies can share a base id, so the chosen one is passed on by its autoId.
        openGrowth(PageCardAdvance, card->autoId);
        notifyMsg(AdvanceCardChanged);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::QuickLinksArrived) {
            // Must be set before the reload, because linkCount returns 0 without it.
            isValidated_ = true;
            reloadLists();
        }
        return false;
    }

    // Both are 0 until the layer is shown; the list can be counted even then, as isValidated_
    // keeps it empty.
    int id_ = 0, kind_ = 0;
    bool isValidated_ = false;
    DB::ICardInfoHandler* const cards_ = DB::handler<DB::ICardInfoHandler>();
    DB::IDuplicationHandler* const campaign_ = DB::handler<DB::IDuplicationHandler>();
};

} // namespace

REGISTER_LAYER("PropLinks", QuickLinkLayer)

} // namespace UI
