/*
 * Plays the opening of a chest, or of ten, from the request to the prizes. onReadyToOpen resets
 * the page and starts the lock animation, whose end sends the request. ChestAnswered then leads to
 * onOpenBoxStart, which shows one thing, one hero card or all slots, and onBoxOpenButtonFunc
 * brings the buttons back. isAsked_ says that an answer is still owed, while waiting_ limits how
 * long the player waits for it; a late answer is therefore still shown. The mall handler must know
 * the chest and the choice of one or ten before the page opens.
 */
#include "names/OpenBox.h"
#include "game/DBManager/common/Equip/BagEquip.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/MainMenuScene/Mall/ChestGate.h"
#include "game/GameLogic/MainMenuScene/Mall/MallTabs.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/NetManager/NetEvents.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/texts/Attr.h"
#include "names/texts/Limited.h"

#include <deque>

namespace UI {

constexpr unsigned goodQuality = 4;
constexpr AudioCommonType openedSound = 16, landedSound = 17;
constexpr engine::Color black{ 0, 0, 0 };
constexpr int backdrop = 223, darkness = 150;
constexpr float darkenSeconds = 1.5f, turnSeconds = 1.5f, growSeconds = 0.5f, patience = 15;
// The loop in onEnterLayer takes its length from glowScales, so OpenBox::Glow needs at least as
// many entries.
constexpr float chestScale = 2, glowScales[] = { 2, 3 };
constexpr float oneScale = 0.85f, tenScale = 0.62f, cardScale = 0.64f;

namespace {

// Opens a chest, or ten, and shows what lay in it. The mall has chosen the chest; from here it can be opened
// again.
class OpenBoxLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setBackColor(black, backdrop);
    }

    void onInstall() override { hideLayer("BottomMenu"); }

    // The bar comes back here and not in leave, because onReadyToOpen can also end the page when
    // there is no chest.
    void onUnInstall() override { showBarOfPage(); }

    void onEnterLayer() override
    {
        ModelLayerBase::onEnterLayer();
        for (std::size_t i = 0; i < std::size(glowScales); ++i) {
            KsAnimationControll* glow = getAnimationById(OpenBox::Glow[i]);
            glow->setScale(glowScales[i]);
            glow->startAnimation({}, true);
            // A full turn ends at the angle where it began, so the repetition has no visible jump.
            glow->run(engine::repeatForever(engine::rotateBy(turnSeconds, 360)));
        }
        onReadyToOpen();
    }

    // --- Opening ------------------------------------------------------------------------------------------

    void onReadyToOpen()
    {
        const DB::ChestInfo* chest = mall_->getCurrentBoxChestInfo();
        if (!chest)
            return destroyMyself();
        // A copy, so that prices, activity marks and a further opening do not depend on the
        // handler's pointer staying valid.
        currentChest_ = *chest;
        // This also runs for each further opening, so whatever the last result left on the page
        // has to go first.
        showCtrlById({ OpenBox::Close, OpenBox::OpenOne, OpenBox::OpenTen }, false);
        showCtrlById(
            { OpenBox::One, OpenBox::Ten, OpenBox::BigCard, OpenBox::Light, OpenBox::Darkness }, false);
        showCtrlById({ OpenBox::Shown, OpenBox::Chest, OpenBox::Lock }, true);
        setLabelString(OpenBox::ChestName, DB::text(currentChest_.nameId));
        changeImageById(OpenBox::Chest, { currentChest_.icon.c_str(), currentChest_.iconIndex });
        getControllById(OpenBox::Chest)->setScale(chestScale);
        // The request waits for the end of this animation: onShowOpenBoxAni sends it.
        getAnimationById(OpenBox::Lock)->startAnimation({ this, &OpenBoxLayer::onShowOpenBoxAni });
    }

    void onShowOpenBoxAni()
    {
        // Set before the request, since onOpenBoxStart clears it; set afterwards, it would stay on
        // if the answer came at once.
        isAsked_ = true;
        if (mall_->onGetOpenBoxIsTen())
            mall_->requestOpenTenChest(currentChest_.chestId);
        else
            mall_->requestOpenOneChest(currentChest_.chestId);
        // When the patience runs out the buttons return, but isAsked_ stays set, for the server
        // may still have opened the chest.
        waiting_.start(patience, [this](float) { giveUp(); });

        KsControllBase* dark = getControllById(OpenBox::Darkness);
        dark->setVisible(true);
        // The first step takes no time and makes the overlay clear. Without it a second opening
        // would start at the 150 that the last one left.
        dark->run(engine::sequence({ engine::fadeTo(0, 0), engine::fadeTo(darkenSeconds, darkness) }));
        onOpenBoxEffect();
    }

    void onOpenBoxEffect()
    {
        AudioVarnInstance::shareInstance()->playCommonMusic(openedSound);
        notifyMsg(ChestOpens, this);
        showCtrlById(OpenBox::Lock, false);
        showCtrlById(OpenBox::Light, true);
        getAnimationById(OpenBox::Light)->startAnimation({}, true);
    }

    // Refused, or no answer: the player can try again or leave.
    void giveUp()
    {
        // A network break can arrive when no opening is waiting; then the buttons stay as they
        // are.
        if (!waiting_.running())
            return;
        waiting_.stop();
        showButtons();
    }

    // Nobody can tell any more what lay in it, and the next tap would pay for another one.
    void askAnew() override
    {
        // isAsked_ outlives the wait, so the page also closes when the buttons are back already. A
        // reconnection that lost no request changes nothing.
        if (isAsked_ && DB::requests().hasLost())
            leave();
    }

    void leave()
    {
        mall_->requestScoreRank();
        notifyMsg(ChestsClosed);
        notifyMsg(ChestsSeen);
        destroyMyself();
    }

    void showButtons()
    {
        showCtrlById({ OpenBox::Close, OpenBox::OpenOne, OpenBox::OpenTen }, true);
        showPrices();
    }

    void showPrices()
    {
        // One free opening or more makes the single price 0; the price for ten does not take free
        // ones into account.
        showPrice(*this, OpenBox::OnePrice, freeOpeningsOf(currentChest_) > 0 ? 0 : currentChest_.price);
        showPrice(*this, OpenBox::TenPrice, currentChest_.tenPrice);
    }

    // --- What lay in it -----------------------------------------------------------------------------------

    void onOpenBoxStart()
    {
        // The answer ends the wait, or giveUp could bring the buttons back in the middle of the
        // prizes.
        waiting_.stop();
        isAsked_ = false;
        showCtrlById({ OpenBox::Close, OpenBox::OpenOne, OpenBox::OpenTen }, false); // he waited no longer
        // Kept for the whole result: the slots, the taps and the award must follow the answer that
        // is shown, and the handler's choice changes with the next tap.
        isTenOpen_ = mall_->onGetOpenBoxIsTen();
        const unsigned left =
            isTenOpen_ ? mall_->getOpenTenInfo().remainCount : mall_->getOpenOneInfo().remainCount;
        // Only a chest of the limited activity has a remaining number to show; for others the text
        // is emptied.
        setLabelString(OpenBox::Limit,
            takesPart(currentChest_, LimitedChests) ? DB::text(Texts::LimitedChest, left) : "");
        showCtrlById(OpenBox::ForRanking, takesPart(currentChest_, ChestRanking));
        showCtrlById(OpenBox::Chest, false);
        if (isTenOpen_)
            return onSetBoxOpenTenCardVisible(mall_->getOpenTenInfo().items);
        const DB::Thing& item = mall_->getOpenOneInfo().item;
        // The guid is looked up whatever the thing is, so the test of the kind keeps anything but
        // a card from being shown as one. Cards that are no heroes, or are not found, get the
        // plain icon.
        if (const auto card = cards_->GetCardInfoByID(item.guid);
            item.kind == DB::ThingKind::Card && card && card->isHero())
            onShowOneCard(*card);
        else
            onSetBoxOpenOneEquipVisible(item);
        // The same time as grow takes, so the buttons and a possible award come when the prize has
        // reached its full size.
        delayToCallFun(growSeconds, { this, &OpenBoxLayer::onBoxOpenButtonFunc });
    }

    // Whatever still runs is stopped, or an older scaling would work against this one. backOut
    // goes a little beyond the full size before it settles at 1.
    static void grow(KsControllBase& control)
    {
        control.stopActions();
        control.setScale(0);
        control.run(engine::backOut(engine::scaleTo(growSeconds, 1)));
    }

    // Cards have their quality in the place where formulas and pieces have their mark.
    void showItem(const ThingControls& ids, const DB::Thing& item, float scale, Id<KsImageControll> doubled)
    {
        showThing(*this, ids, item, scale);
        if (item.kind == DB::ThingKind::Card)
            IconParts::setPicture(getImageById({ ids.mark[0] }),
                IconParts::keyOfQuality("CardQualityTag", DB::qualityOf(item)));
        // A slot without a thing gets no mark, even while the chest counts double.
        showCtrlById(doubled, DB::isKnown(item) && takesPart(currentChest_, DoubleChests));
    }

    void onSetBoxOpenOneEquipVisible(const DB::Thing& item)
    {
        showItem({ .icon = OpenBox::OneIcon, .name = OpenBox::OneName, .mark = OpenBox::OneTag }, item,
            oneScale, OpenBox::OneDouble);
        // Three of a thing read "X 3" and a single one has no number. Equipment drops the count
        // and lists its attributes instead, one to a line.
        std::string text = item.count > 1 ? Base::format("X %d", item.count) : "";
        if (item.kind == DB::ThingKind::Equip) {
            text.clear();
            for (const auto& line : EquipIcon::attributesOf(DB::BagEquip(item.id, 0).getAttrInfo()))
                text += Base::format("%s%d\n", DB::text(line.languageId), line.value);
        }
        setLabelString(OpenBox::OneText, text);
        showCtrlById(OpenBox::One, true);
        grow(*getControllById(OpenBox::One));
    }

    void onShowOneCard(const DB::CardInfo& card)
    {
        CardIcon::loadCardFace(card,
            { .portrait = OpenBox::Portrait,
                .frame = OpenBox::Frame,
                .attrType = OpenBox::Kind,
                .name = OpenBox::CardName,
                .levelMark = OpenBox::LevelMark,
                .level = OpenBox::Level,
                .stars = OpenBox::Stars,
                .skill = OpenBox::Skill,
                .battleSum = OpenBox::Power },
            *this, cardScale);
        // The texts of the types must follow AttrTypeNone in the order of the types: type 2 takes
        // the second text after it.
        setLabelString(OpenBox::KindName, DB::text(Texts::AttrTypeNone + card.getAttrType()));
        IconParts::setPicture(
            getImageById(OpenBox::Quality), IconParts::keyOfQuality("CardQualityTag", card.getQulity()));
        showCtrlById(OpenBox::Double, takesPart(currentChest_, DoubleChests));
        // This card is also used for a single opening, where there is no next one to tap for.
        showCtrlById(OpenBox::TapOn, isTenOpen_);
        showCtrlById(OpenBox::BigCard, true);
        grow(*getControllById(OpenBox::CardBody));
    }

    // --- Ten at once --------------------------------------------------------------------------------------

    void onSetBoxOpenTenCardVisible(const std::vector<DB::MallItemInfo>& items)
    {
        // Cards that the player did not look at last time would otherwise turn up among the new
        // ones.
        bestCardQueue_.clear();
        // An empty answer goes straight to the buttons instead of letting empty slots fly in.
        if (items.empty())
            return onBoxOpenButtonFunc();
        showCtrlById(OpenBox::Ten, true);
        // Counts the slots and not the items: with 8 items for ten slots, the last two get an
        // empty Thing. The last slot has to fly in any case, because its landing brings the
        // buttons.
        for (std::size_t i = 0; i < std::size(OpenBox::Slot); ++i) {
            const DB::Thing item = i < items.size() ? items[i] : DB::Thing{};
            showItem(
                { .icon = OpenBox::SlotIcon[i], .name = OpenBox::SlotName[i], .mark = OpenBox::SlotTag[i] },
                item, tenScale, OpenBox::SlotDouble[i]);
            // Cards of quality 4 and above queue up for the big view in the order of their slots;
            // a card of quality 3 is seen in its slot only.
            if (item.kind == DB::ThingKind::Card && DB::qualityOf(item) >= goodQuality)
                bestCardQueue_.push_back(item);
            ShowTenCardFly(*getControllById(OpenBox::Slot[i]), static_cast<int>(i));
        }
        // The first of the best cards is up while the slots are still flying; with an empty queue
        // this hides the big card.
        showNextBest();
    }

    void ShowTenCardFly(KsControllBase& slot, int place)
    {
        constexpr float pause = 0.3f, step = 0.1f, start = 3;
        constexpr engine::Point down{ 0, -50 };
        const bool isLast = place + 1 == static_cast<int>(std::size(OpenBox::Slot));
        slot.stopActions();
        slot.setVisible(false);
        slot.setScale(start);
        // Slots start 0.3 seconds apart: slot 0 at once, slot 9 after 2.7 seconds. Each appears at
        // three times its size and 50 away from its place, moves back in 0.1 seconds and then
        // shrinks to size 1 in another 0.1. The two moves cancel out, so a finished flight ends
        // where it began.
        slot.run(engine::sequence(
            { engine::delay(static_cast<float>(place) * pause), engine::show(), engine::moveBy(0, down),
                engine::moveBy(step, engine::Point{} - down), engine::exponentialIn(engine::scaleTo(step, 1)),
                engine::call(this, [this, isLast] { ShowTenCardFlyCallback(isLast); }) }));
    }

    void ShowTenCardFlyCallback(bool isLast)
    {
        constexpr float moment = 0.2f;
        AudioVarnInstance::shareInstance()->playCommonMusic(landedSound);
        // The last slot has the longest delay, so its landing means that all are there, and the
        // buttons come once.
        if (isLast)
            delayToCallFun(moment, { this, &OpenBoxLayer::onBoxOpenButtonFunc });
    }

    // The best cards are shown one by one, for as long as the player looks at them.
    void showNextBest()
    {
        if (bestCardQueue_.empty())
            return showCtrlById({ OpenBox::BigCard }, false);
        const DB::Thing item = bestCardQueue_.front();
        bestCardQueue_.pop_front();
        // A card that is not found by its guid is still shown, with a CardInfo made from its id
        // for this view.
        if (const auto card = cards_->GetCardInfoByID(item.guid))
            onShowOneCard(*card);
        else
            onShowOneCard(*engine::make<DB::CardInfo>(item.id, 1, 1));
    }

    void onLayerTouched() override
    {
        // In a single opening the big card is the prize itself. A tap must not reach showNextBest
        // there, which would hide it or show a card left from an earlier ten.
        if (isTenOpen_ && getControllById(OpenBox::BigCard)->visible())
            showNextBest();
    }

    // --- The end ------------------------------------------------------------------------------------------

    void onBoxOpenButtonFunc()
    {
        showButtons();
        const bool hasAward =
            isTenOpen_ ? mall_->getOpenTenInfo().hasActivityAward : mall_->getOpenOneInfo().hasActivityAward;
        // The flag in the answer is not enough: the award is added only while there is a limited
        // chest activity.
        if (hasAward && chestActivity(LimitedChests)) {
            auto* gains = DB::handler<DB::ICommonGainHandler>();
            gains->addCommonGainData(
                isTenOpen_ ? mall_->getOpenTenInfo().activityAward : mall_->getOpenOneInfo().activityAward);
            if (gains->judgeCommonGainData())
                showLayer("Gain");
        }
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case OpenBox::Close:
            return leave();
        case OpenBox::OpenOne:
        case OpenBox::OpenTen:
            // Asked before the choice is stored, so a refused tap leaves it alone. It has to be
            // stored before onReadyToOpen, for the request and the answer both read it.
            if (!mayOpenChest(currentChest_, id == OpenBox::OpenTen, true))
                return;
            mall_->onSetOpenBoxIsTen(id == OpenBox::OpenTen);
            return onReadyToOpen();
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // isAsked_ is left set, since the request may have reached the server; askAnew decides
        // later whether it was lost.
        if (NET::isBreak(msg->id))
            giveUp();
        switch (msg->id) {
        case ChestAnswered:
            onOpenBoxStart();
            break;
        case DB::AnswerRefused:
            // Other requests can be refused too. This page cares only for those that begin with
            // "mall.open", and only while it is owed an answer.
            if (isAsked_ && engine::textOf(msg->obj1.get()).starts_with("mall.open")) {
                isAsked_ = false;
                giveUp();
                screens().showMovingText(DB::getServerReturnString(engine::intOf(msg->obj2.get())));
            }
            break;
        case DB::MallGoldMissing:
            // Nothing was opened, so a connection lost later must not close the page through
            // askAnew.
            isAsked_ = false;
            giveUp();
            break;
        case DB::FreeChestsArrived:
        case DB::PlayerChanged:
            // Free openings can arrive or run out while the page is open, and the single price
            // turns to 0 or back.
            showPrices();
            break;
        }
        return false;
    }

    DB::IMallHandler* const mall_ = DB::handler<DB::IMallHandler>();
    DB::ICardInfoHandler* const cards_ = DB::handler<DB::ICardInfoHandler>();
    DB::ChestInfo currentChest_;
    // isAsked_ holds from the request until an answer, a refusal or missing gold; the end of the
    // wait does not clear it.
    bool isTenOpen_ = false, isAsked_ = false;
    std::deque<DB::Thing> bestCardQueue_; // cards of a ten-open that are still to be shown
    engine::Timer waiting_;
};

} // namespace

REGISTER_LAYER("OpenBox", OpenBoxLayer)

} // namespace UI
