/*
 * Pages through newly active combinations, one frame for each tap on the button. The handler's
 * notice type decides which lists are copied at the start and how they are read afterwards. Each
 * page fills the texts and icons, then runs one chain of actions on the frame: it opens, and its
 * callbacks bring in the figure, the icons' bump and the hearts. After the last page the frame
 * shrinks and the layer destroys itself.
 */
#include "names/Cardzuhe.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICombinationNoticeHandler.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "game/UILayer/Screen.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/SpecialItemDataBase.h"

namespace UI {

constexpr float small = 0.01f, waitSeconds = 1.5f; // whoever has just come is seen first
constexpr int dimness = 160;
constexpr unsigned heroKinds = 100; // the last two digits of a card's id name its hero

namespace {

// Tells which combinations a card, a piece of equipment or a formation has just made active, one after the
// other.
class CombinationNoticeLayer : public ModelLayerBase {
    using Notice = DB::ICombinationNoticeHandler;

    void onInit() override
    {
        ModelLayerBase::onInit();
        setBackColor({ 0, 0, 0 }, 0);
        // The layout's places are noted before anything moves, because every page starts the
        // figure and the hearts from them again.
        figurePlace_ = getControllById(Cardzuhe::Figure)->position();
        for (const auto heart : Cardzuhe::Heart)
            heartPlaces_.push_back(getControllById(heart)->position());
        collect();
    }

    void collect()
    {
        // A notice type without a case leaves the lists empty, so that count() is 0 and the layer
        // closes on entering.
        switch (notice_->getNoticeType()) {
        case Notice::Card:
            notice_->getActivatedCombinationNum();
            combinations_ = notice_->getActivatedCombinationList();
            break;
        case Notice::Equip:
            notice_->getEquipActivatedCombinationNum();
            combinations_ = notice_->getEquipActivatedCombinationList();
            break;
        case Notice::FormationUsed:
            notice_->getFormationActivatedCombinationNum();
            combinations_ = notice_->getFormationActivatedCombinationList();
            // Formations need both lists: the combination gives the text, the cards give the
            // pages.
            cards_ = notice_->getFormationActivatedCardInfo();
            break;
        }
    }

    bool isFormation() const { return notice_->getNoticeType() == Notice::FormationUsed; }
    // A formation has one notice for each card that it helps.
    std::size_t count() const
    {
        // Two formation combinations with three helped cards make three pages; the same two for a
        // card make two. No combination means no page even if there are cards, which keeps back()
        // in ReFlashLayer from reading an empty list.
        return combinations_.empty() ? 0 : isFormation() ? cards_.size() : combinations_.size();
    }

    void onEnterLayer() override
    {
        ModelLayerBase::onEnterLayer();
        if (count() == 0)
            return destroyMyself();
        ReFlashLayer();
    }

    void ReFlashLayer()
    {
        // Needs shown_ < count(). All pages of a formation share the text of the last combination
        // and differ only in the card shown.
        const DB::CardCombination& combination = isFormation() ? combinations_.back() : combinations_[shown_];
        setLabelString(Cardzuhe::Name, combination.getName());
        setLabelString(Cardzuhe::Description, combination.getDesc());
        showIcons(combination);
        getControllById(Cardzuhe::Figure)->setPosition(figurePlace_ - engine::Point{ 640, 0 });

        KsControllBase* frame = getControllById(Cardzuhe::Frame);
        // The button works while the frame is still opening, so what is left of the previous
        // page's chain must not run against the new one.
        frame->stopActions();
        // The frame grows a little too far, settles at its full size, and only then do the
        // callbacks start the other movements.
        const auto opening = engine::sequence({ engine::show(), engine::scaleTo(0.15f, 1.1f),
            engine::scaleTo(0.1f, 1), engine::call(this, &CombinationNoticeLayer::GirlMoveCallBack),
            engine::call(this, &CombinationNoticeLayer::ScaleCallBack),
            engine::call(this, &CombinationNoticeLayer::HeartMoveCallBack) });
        // The first page waits 1.5 s with the frame hidden, and then the background darkens as the
        // frame opens. Later pages have no wait: the open frame shrinks in 0.15 s and opens again.
        if (shown_ == 0) {
            frame->setScale(small);
            frame->setVisible(false);
            run(engine::sequence({ engine::delay(waitSeconds), engine::fadeTo(0.25f, dimness) }));
        }
        frame->run(engine::sequence(
            { shown_ == 0 ? engine::delay(waitSeconds) : engine::scaleTo(0.15f, small), opening }));
    }

    void showIcons(const DB::CardCombination& combination)
    {
        KsImageControll* cause = getImageById(Cardzuhe::Cause);
        KsImageControll* partner = getImageById(Cardzuhe::Partner);
        // The partner may stay empty on this page, so the picture of the page before has to go
        // first.
        partner->removeChildren();
        if (isFormation()) {
            CardIcon::loadSystemSpecialItemIcon(notice_->getFormationInfo().getResData(), cause, 1);
            return CardIcon::loadCardIcon(*cards_[shown_], partner, 1);
        }
        CardIcon::loadCardIcon(notice_->getCardInfo(), cause, 1);
        // Only the first item that the combination needs is shown as the partner.
        const unsigned needed = combination.getNeedItemIdByIndex(0);
        switch (combination.type) {
        case DB::CardCombination::Heroes:
            // Looks for the needed hero among the fighting cards, whatever version of him is
            // there: ids 1203 and 3403 both leave 3 and match. Places without a card are skipped,
            // and without a match the partner stays empty.
            for (const auto& [place, card] : DB::handler<DB::ICardInfoHandler>()->GetAllFightCard())
                if (card && card->getBaseId() % heroKinds == needed % heroKinds)
                    return CardIcon::loadCardIcon(*card, partner, 1);
            return;
        case DB::CardCombination::Equipment:
            return EquipIcon::loadEquipIcon(DB::BagEquip(equipOf(needed), 0), partner, 1);
        case DB::CardCombination::Formations:
            return CardIcon::loadSystemSpecialItemIcon(SpecialItemDataBase::find(needed), partner, 1);
        }
    }

    // Combinations name equipment by its class.
    static unsigned equipOf(unsigned equipClass)
    {
        // Any piece of the class would do for a picture; the one of the lowest rank stands for it.
        return DB::handler<DB::IBagEquipHandler>()->getMinRankEquipData(equipClass).id();
    }

    void GirlMoveCallBack() { getControllById(Cardzuhe::Figure)->run(engine::moveTo(0.2f, figurePlace_)); }

    // Both icons bump into each other.
    void ScaleCallBack()
    {
        bump(Cardzuhe::Cause, 75);
        bump(Cardzuhe::Partner, -75);
    }

    void HeartMoveCallBack()
    {
        KsAnimationControll* glow = getAnimationById(Cardzuhe::Glow);
        // The fade of the page before left the glow at zero opacity.
        glow->setOpacity(255);
        glow->startAnimation({}, true);
        glow->run(engine::fadeOut(2));
        for (std::size_t i = 0; i < heartPlaces_.size(); ++i)
            riseHeart(*getControllById(Cardzuhe::Heart[i]), heartPlaces_[i], i == 0 ? 0.8f : 0.4f);
    }

    // The way back equals the way there, so the icon ends where it started. Opposite signs for the
    // two icons make them move against each other.
    void bump(ControlId icon, float way)
    {
        getControllById(icon)->run(
            engine::sequence({ engine::moveBy(0.2f, { way, 0 }), engine::moveBy(0.25f, { -way, 0 }) }));
    }

    static void riseHeart(KsControllBase& heart, engine::Point place, float growSeconds)
    {
        // A heart may still be rising from the page before, so its actions are stopped and place,
        // size and opacity are set anew. The three moves add up to 50 to the left and 180 in
        // height within 0.8 s, while the fade goes on for 2 s.
        heart.stopActions();
        heart.setVisible(true);
        heart.setPosition(place);
        heart.setScale(0.5f);
        heart.setOpacity(255);
        heart.run(engine::together({ engine::fadeOut(2), engine::scaleTo(growSeconds, 1),
            engine::sequence({ engine::moveBy(0.2f, { -20, 40 }), engine::moveBy(0.3f, { 50, 60 }),
                engine::moveBy(0.3f, { -80, 80 }) }) }));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != Cardzuhe::Next)
            return;
        // Counts up before comparing: with three pages, the first two taps show indexes 1 and 2,
        // and the third reaches 3 and closes.
        if (++shown_ < count())
            return ReFlashLayer();
        // A second tap during the closing would count on and start the closing again.
        enableCtrlById(Cardzuhe::Next, false);
        getControllById(Cardzuhe::Frame)
            ->run(engine::sequence({ engine::scaleTo(0.15f, small),
                engine::call(this, &CombinationNoticeLayer::destroyMyself) }));
    }

    Notice* const notice_ = DB::handler<Notice>();
    std::vector<DB::CardCombination> combinations_;
    DB::CardList cards_;
    // Runs parallel to Cardzuhe::Heart: the same index means the same heart.
    std::vector<engine::Point> heartPlaces_;
    engine::Point figurePlace_;
    std::size_t shown_ = 0;
};

} // namespace

REGISTER_LAYER("Cardzuhe", CombinationNoticeLayer)

} // namespace UI
