/*
 * Shows one piece of equipment with its attributes and the cost of its next rank, and lets the
 * player strengthen, take off or replace it. What is shown is decided by the view in the equipment
 * handler: a swipe or a new rank changes the view through choose(), and the drawing methods read
 * it back through equip(). Requests lock buttons until their answer. A strengthening of its own is
 * answered with rolling numbers and an effect, one asked for elsewhere with a plain redraw, and a
 * change of what is worn closes the layer.
 */
#include "names/Equip.h"
#include "game/DBManager/common/Equip/CardEquip.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/MainMenuScene/Equip/WornStrip.h"
#include "game/GameLogic/gates/EquipStrengthening.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/LostAnswers.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/GameLogic/motion/Effect.h"
#include "game/GameLogic/motion/NumberUpdateManager.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/EquipStrenthenDataBase.h"
#include "names/texts/Equip.h"
#include "names/texts/Essence.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

namespace UI {

constexpr unsigned essenceItem = 100;
constexpr AudioCommonType strengthenSound = 25;
constexpr float swipe = 200, rollSeconds = 0.5f;

namespace {

// One piece of equipment, and the way to its next rank. What a hero wears can be taken off or replaced.
class EquipLayer : public ModelLayerBase {
    // The line-up passes "0" and shows all that its hero wears.
    void onLayerShow(engine::Object* single, engine::Object*) override
    {
        // A missing argument is kept apart from the "0", so a piece opened without one stays
        // single. The strip has an icon once it is built, which prevents a second build when the
        // layer is shown again.
        if (single && engine::intOf(single) == 0 && !strip_.icon())
            initEquipInfo();
        updateEquip();
    }

    // Looked up at each use: an answer of the server may replace it.
    const DB::BagEquip* equip() const { return equips_->getViewedEquip(); }

    // --- What it shows ------------------------------------------------------------------------------------

    void updateEquip()
    {
        const DB::BagEquip* shown = equip();
        // Without a piece the old contents stay as they are.
        if (!shown)
            return;
        // With a strip the icons belong to it. There, an icon is loaded again only after a new
        // rank, in takeRisen().
        if (!strip_.icon())
            EquipIcon::loadEquipIcon(*shown, icon(), 1);
        UpdateEquipName(*shown);
        loadEquipAttrDesc(*shown);
    }

    void UpdateEquipName(const DB::BagEquip& shown)
    {
        const EquipDataBase row = shown.getResData();
        setLabelString(Equip::Name, shown.getName());
        setLabelString(Equip::Rank, DB::BagEquip::getRankLanguageString(row.rank()));
        // At the last rank, where no next id exists, the description gives way to the text that
        // says so.
        setLabelString(Equip::Description,
            DB::text(row.nextId() ? row.descriptionId() : unsigned(Texts::EquipRankFull)));
        EquipIcon::loadExclusiveHeroes(shown, getMultiLabelById(Equip::Heroes));
        // The plate follows the label, so it has to be set after loadExclusiveHeroes() has dealt
        // with the label.
        showCtrlById(Equip::HeroesPlate, getMultiLabelById(Equip::Heroes)->visible());
        loadTargetEquip(row);
        checkButtonVisible();
    }

    void checkButtonVisible()
    {
        showCtrlById({ Equip::TakeOff, Equip::Replace }, equips_->viewedEquip().hasButtons);
    }

    KsImageControll* icon() const { return strip_.icon() ? strip_.icon() : getImageById(Equip::Icon); }

    static EquipIcon::AttributeLines linesOf(const DB::BagEquip& shown)
    {
        EquipIcon::AttributeLines lines = EquipIcon::attributesOf(shown.getAttrUpInfo());
        // The lines are brought to the number of label rows, so the loops can use one index for
        // both. Added lines have the value 0, which leaves their labels empty and ends the
        // rolling.
        lines.resize(std::size(Equip::Attribute));
        return lines;
    }

    void loadEquipAttrDesc(const DB::BagEquip& shown)
    {
        // Numbers still rolling have to be stopped first, or they would write over the values that
        // are set next.
        numbers_.stopUpdate();
        EquipIcon::loadAttributes(*this, shown.getAttrInfo(), Equip::Attribute, Equip::Value);
        onEffectEnd();
    }

    // What the next rank would add.
    void onEffectEnd()
    {
        const DB::BagEquip* shown = equip();
        // This also runs when the rolling ends, and the piece may be gone by then; no lines means
        // that nothing is touched.
        const auto lines = shown ? linesOf(*shown) : EquipIcon::AttributeLines();
        for (std::size_t i = 0; i < lines.size(); ++i) {
            const auto& [name, value, next] = lines[i];
            // With 120 now and 135 at the next rank the label reads +15. Without a gain it is
            // emptied and stops swelling.
            const bool rises = next > value;
            setLabelString(Equip::Rise[i], rises ? "+" + std::to_string(next - value) : "");
            showSwelling(getControllById(Equip::Rise[i]), rises);
        }
    }

    // The gain runs over into the value.
    void rollAttributes(const DB::BagEquip& shown)
    {
        const auto lines = linesOf(shown);
        // The lines are filled from the front, so the first value of 0 ends the list.
        for (std::size_t i = 0; i < lines.size() && lines[i].value != 0; ++i) {
            KsLabelControll *value = getLabelById(Equip::Value[i]), *rise = getLabelById(Equip::Rise[i]);
            // The old value is read back from the label, so the labels must not be rewritten
            // before this. With 100 on the label and 120 now, the value runs from 100 to 120 while
            // the gain runs from 20 to 0.
            const long long before = std::atoll(value->getContent().c_str()), now = lines[i].value;
            showSwelling(rise, true);
            // This has to follow showSwelling(): the label stays in view, but holds still while
            // its number runs.
            rise->stopCtrlAllActions();
            numbers_.addNumberConfig({ before, now, "%d", value });
            numbers_.addNumberConfig({ now - before, 0, "%d", rise });
        }
        // At the end onEffectEnd() replaces the gains that ran down to 0 with those of the rank
        // after.
        numbers_.startUpdate(rollSeconds, { this, &EquipLayer::onEffectEnd });
    }

    void loadTargetEquip(EquipDataBase row)
    {
        const EquipStrenthenDataBase cost = DB::strengthenCostOf(row);
        // Both a next rank and a row of costs are needed. If one is missing, the whole block of
        // costs is hidden together with the button, and nothing in it is filled.
        const bool canRise = row.nextId() != 0 && cost;
        showCtrlById(
            { Equip::Then, Equip::CostPlate, Equip::Essence, Equip::Coin, Equip::Gold, Equip::Strengthen },
            canRise);
        if (!canRise)
            return;
        const unsigned essence = equips_->getEssenceVale();
        setLabelString(Equip::Essence,
            DB::text(cost.essence() > essence ? Texts::EssenceShort : Texts::EssenceCost, cost.essence(),
                essence));
        showCtrlById(Equip::EssenceSuffices, cost.essence() <= essence);
        showPrice(*this, Equip::Gold, cost.gold());
        // Who would spend his last is not invited.
        const bool keepsSome = essence > cost.essence() && hasGold(cost.gold() + 1u);
        getSubScriptById(Equip::Affordable)->setInt(keepsSome ? getSubNumber(row) : 0);
    }

    // How often in a row the player can pay.
    int getSubNumber(EquipDataBase row) const
    {
        unsigned gold = 0, essence = 0;
        int ranks = 0;
        // The costs are summed from rank to rank and compared with all that the player has. With
        // 350 essence, enough gold and costs of 100, 200 and 300, the sums are 100, 300 and 600,
        // so the result is 2. The last rank, or one without a row of costs, ends the count too.
        for (; row && row.nextId() != 0; row = EquipDataBase::find(row.nextId())) {
            const EquipStrenthenDataBase cost = DB::strengthenCostOf(row);
            gold += cost.gold();
            essence += cost.essence();
            if (!cost || !hasGold(gold) || essence > equips_->getEssenceVale())
                break;
            ++ranks;
        }
        return ranks;
    }

    // --- From piece to piece ------------------------------------------------------------------------------

    std::vector<DB::BagEquip*> wornPieces() const
    {
        std::vector<DB::BagEquip*> pieces;
        // Slots are counted from 1, and empty ones are skipped. An index into the result is
        // therefore not a slot: with slots 1, 2 and 4 filled, slot 4 has the index 2.
        for (unsigned char slot = 1; slot <= DB::EquipPlace::slots; ++slot)
            if (DB::BagEquip* piece = equips_->getFightEquipByPlace(equips_->viewedEquip().cardPlace, slot))
                pieces.push_back(piece);
        return pieces;
    }

    int shownIndex(const std::vector<DB::BagEquip*>& pieces) const
    {
        // The piece is found by its slot and not by its id, which changes with its rank. If the
        // slot is empty by now, the first piece is taken.
        const auto found = std::ranges::find(pieces, equips_->viewedEquip().slot, &DB::BagEquip::slot);
        return found == pieces.end() ? 0 : static_cast<int>(found - pieces.begin());
    }

    void initEquipInfo()
    {
        const auto pieces = wornPieces();
        strip_.build(*getImageById(Equip::Icon), *getImageById(Equip::Dot), pieces, shownIndex(pieces));
    }

    void touchEnded(const engine::Touch& touch) override
    {
        ModelLayerBase::touchEnded(touch);
        // The way is positive when the finger moved to the left: from 500 to 250 gives 250, which
        // is more than the limit and leads to the next piece.
        const float way = touch.start.x - touch.now.x;
        // The button is locked while a strengthening awaits its answer. Going on then would be
        // wrong, because takeRisen() turns the view to the strengthened piece and draws it into
        // the icon that is shown.
        const bool isStrengthening = isCelebrating_ || !getButtonById(Equip::Strengthen)->getCtrlIsEnable();
        if (strip_.icon() && !isStrengthening && std::abs(way) > swipe)
            goOn(way > 0 ? 1 : -1);
    }

    void goOn(int step)
    {
        const auto pieces = wornPieces();
        const int next = shownIndex(pieces) + step;
        // There is no way round from the last piece to the first; a swipe past either end does
        // nothing.
        if (next < 0 || next >= static_cast<int>(pieces.size()))
            return;
        // The view has to change before updateEquip(), which draws whatever piece the view names.
        choose(*pieces[static_cast<std::size_t>(next)]);
        updateEquip();
        strip_.glideTo(next);
    }

    // With the buttons that it was opened with.
    void choose(const DB::BagEquip& piece)
    {
        const auto& view = equips_->viewedEquip();
        equips_->viewEquip(piece, view.hasButtons, view.attrType);
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int) override
    {
        const DB::BagEquip* shown = equip();
        if (!shown)
            return;
        switch (id) {
        case Equip::Strengthen:
            return strengthen(*shown);
        case Equip::TakeOff:
            equips_->requestUndoEquip(shown);
            return lockUntil({ Equip::TakeOff, Equip::Replace }, { DB::EquipTakenOff });
        case Equip::Replace:
            return replace(*shown);
        }
    }

    void askAnew() override { closeAfterLoss(*this); }

    void close() override
    {
        equips_->setisBagAnimation(0);
        notifyMsg(EquipDetailClosed, this);
        onScaleOutAction();
    }

    void strengthen(const DB::BagEquip& shown)
    {
        const EquipStrenthenDataBase cost = DB::strengthenCostOf(shown.getResData());
        // Gold is tested before essence, so a player who lacks both hears of the gold first. Too
        // little essence opens the purchase of it instead of sending a request that cannot be
        // paid.
        if (!canPay(cost.gold()))
            return;
        if (cost.essence() > equips_->getEssenceVale())
            return showLayer("BuyItem", essenceItem);
        constexpr int paysWithEssence = 0;
        equips_->RequestEquipStrong(
            shown.getBaseId(), paysWithEssence, shown.place != 0, shown.place, shown.slot);
        // Refusal is waited for as well, or the buttons would stay locked after it. The locked
        // Strengthen button also tells touchEnded() that no swipe may change the piece.
        lockUntil({ Equip::Strengthen, Equip::TakeOff, Equip::Replace },
            { DB::EquipStrengthened, DB::EquipStrengthenRefused });
        AudioVarnInstance::shareInstance()->playCommonMusic(strengthenSound);
    }

    void replace(const DB::BagEquip& shown)
    {
        const DB::EquipPlace place{ shown.place, shown.slot };
        const unsigned attrType = equips_->viewedEquip().attrType;
        // The suggestions for this slot are prepared before the page for the exchange opens.
        equips_->recommend(place, attrType);
        equips_->SetCurSelectedEquipPalce(shown.id);
        // Slots count from 1 and this index from 0, so slot 1 gives 0.
        equips_->setisBagAnimation(shown.slot - 1u); // where the line-up shows the change
        showUI(PageEquipchange, attrType);
    }

    // --- Answers ------------------------------------------------------------------------------------------

    // The server names the piece anew, by its key.
    const DB::BagEquip* takeRisen()
    {
        const auto [baseId, place] = DB::PieceName::of(equips_->getChosenNewEquipString());
        // A new rank means a new base id, under which the old view may find nothing. The view is
        // set from the answer first, so that equip() below looks for the new piece; it may still
        // be null.
        choose(DB::BagEquip(baseId, baseId, 1, place.place, place.slot));
        if (equip())
            EquipIcon::loadEquipIcon(*equip(), icon(), 1);
        return equip();
    }

    void updateEquipStrongSuccess()
    {
        const DB::BagEquip* risen = takeRisen();
        if (!risen)
            return;
        // updateEquip() would not do here: it writes the new values at once, and the old ones that
        // the rolling starts from would be lost.
        rollAttributes(*risen);
        UpdateEquipName(*risen);
        celebrate(*risen);
    }

    void celebrate(const DB::BagEquip& risen)
    {
        // Swipes are held off until the effect calls back, since it plays at the place of the
        // current icon.
        isCelebrating_ = true;
        // The effect belongs to this layer while the icon may sit inside the strip, so the icon's
        // position is converted by way of the stage.
        playEffect(*this, "EQUIP_COM_SUCCESS_EFFECT", fromStage(icon()->toStage({})),
            { this, [this] { isCelebrating_ = false; } });
        if (engine::Node* diamond = EquipIcon::getEquipIconRankDiamond(risen, icon())) {
            // The size is read before the diamond is enlarged, as the target to return to: from
            // 0.8 it jumps to 1.5, waits 0.3 seconds and shrinks back to 0.8 in 0.2.
            const float size = diamond->scaleX();
            diamond->setScale(1.5f);
            diamond->run(engine::sequence({ engine::delay(0.3f), engine::scaleTo(0.2f, size) }));
        }
        KsImageControll* arrow = getImageById(Equip::Risen);
        // A blinking left from the rank before ends by hiding the arrow; if it were not stopped,
        // it would hide the new one too early.
        arrow->stopCtrlAllActions();
        arrow->setVisible(true);
        arrow->run(engine::sequence({ engine::blink(3, 10), engine::hide() }));
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::EquipStrengthened:
            if (!isForOthers()) {
                updateEquipStrongSuccess();
                break;
            }
            // An answer that was asked for elsewhere may have given the shown piece its new id.
            // Then the view finds nothing and is set from the answer; otherwise it stays on its
            // own piece.
            if (!equip()) // it was this one after all
                takeRisen();
            updateEquip();
            break;
        case DB::FastBuyDone:
        case DB::PlayerChanged:
            // A change of what the player owns affects the costs alone, so the attributes are left
            // out and a rolling in progress is not broken off.
            if (const DB::BagEquip* shown = equip())
                loadTargetEquip(shown->getResData());
            break;
        case DB::EquipExchanged:
        case DB::EquipTakenOn:
        case DB::EquipTakenOff:
            // After its own request the layer closes in the usual way, with its message and
            // motion. After somebody else's it stays as long as its piece can still be found, and
            // is otherwise removed without either.
            if (!isForOthers())
                close();
            else if (!equip())
                destroyLayer(layerName());
            break;
        }
        return false;
    }

    DB::IBagEquipHandler* equips_ = DB::handler<DB::IBagEquipHandler>();
    NumberUpdateManager numbers_;
    WornStrip strip_;
    bool isCelebrating_ = false; // until the effect of a new rank is over
};

} // namespace

REGISTER_LAYER("Equip", EquipLayer)

} // namespace UI
