/*
 * Takes the won things out of the gain record into a queue of its own and shows the front one
 * until a tap. The tap removes it and lets the panels fly away, and the end of that flight calls
 * updateGainLayer for the next. When the queue runs dry the record is asked once more, and only if
 * that is empty too does the layer close and send GainClosed. Good heroes get a second panel with
 * the full card.
 */
#include "names/Gain.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/GameLogic/MainMenuScene/Reward/GainList.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/PanelMoves.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/texts/Attr.h"

namespace UI {

constexpr float iconScale = 0.8f, lightScale = 1.5f, cardScale = 0.64f;
constexpr unsigned goodQuality = 4;
constexpr AudioCommonType shownSound = 73;
constexpr engine::Point raised{ 0, 180 }; // nearer to the middle when there is no card above

namespace {

// What the player has just won, whatever brought it: one thing after the other, and good heroes in full size.
class CommonGainLayer : public ModelLayerBase {
public:
    CommonGainLayer() { setLayerType(LayerType::LevelUp); }

private:
    void onInstall() override
    {
        setBackColor({ 0, 0, 0 }, 160);
        // Noted before the first movement, since both panels are brought back to these places for
        // each thing.
        entryPlace_ = getControllById(Gain::Entry)->position();
        cardPlace_ = getControllById(Gain::Card)->position();
    }

    void onEnterLayer() override
    {
        ModelLayerBase::onEnterLayer();
        updateGainLayer();
    }

    void updateGainLayer()
    {
        // More may have come while the player looked.
        if (items_.empty())
            items_ = takeGains(gains_->getCommonGain());
        // Also reached directly on entering when nothing was won, in which case the layer closes
        // at once.
        if (items_.empty())
            return onCommonGainShowFinish();
        const bool showsCard = showItem(items_.front());
        popIn(*getControllById(Gain::Entry), showsCard ? entryPlace_ : entryPlace_ + raised);
        if (showsCard)
            popIn(*getControllById(Gain::Card), cardPlace_);
        AudioVarnInstance::shareInstance()->playCommonMusic(shownSound);
        // The tap that led here had switched the button off.
        enableCtrlById(Gain::Next, true);
    }

    // Whether it is a card to be shown in full size.
    bool showItem(const DB::Thing& item)
    {
        KsImageControll* icon = getImageById(Gain::Icon);
        showThing(*this, { .icon = Gain::Icon, .name = Gain::Name, .count = Gain::Count, .mark = Gain::Tag },
            item, iconScale);
        KsControllBase::addBgEff(icon, lightScale, "GuanghuanSprite6", {});
        // The order matters: showCard fills the full-size card as a side effect, and runs for
        // cards only.
        return item.kind == DB::ThingKind::Card && showCard(item, icon);
    }

    bool showCard(const DB::Thing& item, KsImageControll* icon)
    {
        // Looks for the player's own card by its guid, then for his newest card with this id. If
        // he has neither, one is made from the id alone, so there is always a card to draw.
        engine::RefPtr<DB::CardInfo> card = cards_->GetCardInfoByID(item.guid);
        if (!card)
            card = CardIcon::newestCardOf(item.id);
        if (!card)
            card = engine::make<DB::CardInfo>(item.id, 1, 1);
        // Replaces the icon and the name that showThing has just set, so it has to come after it.
        CardIcon::loadCardIconSGC(*card, icon, iconScale);
        setLabelString(Gain::Name, card->getName());
        // Both conditions count: a hero of quality 4 is shown in full size, while a hero of
        // quality 3, or another card of quality 5, stays a small icon.
        const bool isGood = card->isHero() && card->getQulity() >= goodQuality;
        if (isGood)
            onShowCardinfo(*card);
        return isGood;
    }

    void onShowCardinfo(const DB::CardInfo& card)
    {
        CardIcon::loadCardFace(card,
            { .portrait = Gain::Portrait,
                .frame = Gain::Frame,
                .attrType = Gain::Kind,
                .name = Gain::CardName,
                .level = Gain::Level,
                .stars = Gain::Stars,
                .skill = Gain::Skill,
                .battleSum = Gain::Power,
                .merged = Gain::Merged },
            *this, cardScale);
        // The names of the types must follow AttrTypeNone in the order of the type numbers, for
        // the number is added to the text's id.
        setLabelString(Gain::KindName, DB::text(Texts::AttrTypeNone + card.getAttrType()));
        IconParts::setPicture(
            getImageById(Gain::Quality), IconParts::keyOfQuality("CardQualityTag", card.getQulity()));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != Gain::Next || items_.empty())
            return;
        // Off until the next thing is shown. A second tap during the flight would drop a thing
        // that nobody has seen.
        enableCtrlById(Gain::Next, false);
        items_.pop_front();
        // The card flies without a callback. Only the entry, which every thing has, calls for the
        // next one, so that happens once per tap.
        if (KsControllBase* card = getControllById(Gain::Card); card->visible())
            flyAway(*card, {});
        flyAway(*getControllById(Gain::Entry), { this, &CommonGainLayer::updateGainLayer });
    }

    void onCommonGainShowFinish()
    {
        destroyMyself();
        // The gift code screen, for one, waits for this message to end itself.
        notifyMsg(GainClosed);
    }

    DB::ICommonGainHandler* const gains_ = DB::handler<DB::ICommonGainHandler>();
    DB::ICardInfoHandler* const cards_ = DB::handler<DB::ICardInfoHandler>();
    std::deque<DB::Thing> items_;
    engine::Point entryPlace_, cardPlace_;
};

} // namespace

REGISTER_LAYER("Gain", CommonGainLayer)

} // namespace UI
