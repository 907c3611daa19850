/*
 * Turns a formula and its materials into a piece of equipment. The equipment handler holds the id
 * of the formula at work, and what is shown, counted or sent is derived afresh from that id
 * through target(). reloadUI() redraws the page, openMaterial() goes down to the formula of a
 * material, and goBackTo() returns along path_. A composition runs from compose() through the
 * question about spending to sendRequest(). When the answer of the server arrives, celebrate(),
 * showMade() and tellMade() follow each other by timers, and isMaking_ keeps further compositions
 * and steps back until the last of them.
 */
#include "names/Equipcompose.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/BagInstance.h"
#include "game/GameLogic/gates/EquipStrengthening.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Precious.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/motion/Effect.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/Kestrin/Game/ControllData.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/UIManager.h"
#include "names/tables/EquipDataBase.h"
#include "names/texts/Any.h"
#include "names/texts/Equip.h"
#include "names/texts/Formula.h"
#include "names/texts/Materials.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <map>
#include <numbers>

namespace UI {

constexpr AudioCommonType madeSound = 9;
constexpr float targetScale = 0.625f, materialScale = 0.8f, pathScale = 0.5f;
// Tints of a material's icon: missing is used when fewer pieces are owned than the formula needs.
constexpr engine::Color present{ 255, 255, 255 }, missing{ 100, 100, 100 };
// A touch has to travel further than this sideways to move the path; exactly 20 does nothing.
constexpr float swipe = 20;
constexpr int front = 1000;

namespace {

using Ids = DB::IBagEquipHandler::Ids;

// A point at a distance from another one, in a direction that is turned from the way to a third.
engine::Point aside(engine::Point start, engine::Point end, float distance, float degrees)
{
    // atan2 gives the direction from start to end in radians, so the turn is converted before it
    // is added. From (0, 0) towards (100, 0), a distance of 300 and 50 degrees give about (193,
    // 230).
    const float angle =
        std::atan2(end.y - start.y, end.x - start.x) + degrees * std::numbers::pi_v<float> / 180;
    return start + engine::Point{ std::cos(angle) * distance, std::sin(angle) * distance };
}

// Makes a piece of equipment from a formula and its materials.
class EquipComposeLayer : public UILayerBase {
    // Places for materials on the page, and also the number of pieces that one use of the random
    // formula takes. The arrays of controls that are indexed by slot need at least this many
    // entries.
    static constexpr int slots = std::size(Equipcompose::Slot);

    void onInit() override
    {
        UILayerBase::onInit();
        // The list reads path_ whenever it asks, so a change of path_ shows only after
        // reloadLists().
        setList(Equipcompose::Path,
            { .count = [this] { return static_cast<int>(path_.size()); },
                .fill = [this](KsTableViewCell& cell, int step) { showStep(cell, step); } });
        // The path begins with the formula whose id the handler holds at this moment, so whoever
        // opens the page has to set that id first.
        path_.push_back(equips_->getComposeTargetEquipGuid());
    }

    void onLayerShow(engine::Object*, engine::Object*) override { reloadUI(); }

    // Looked up at each use: an answer of the server may replace it.
    const DB::BagEquip* target() const
    {
        // Null when the handler finds no equipment under the id, so callers test it before they
        // read from it.
        return equips_->getEquipByGuid(equips_->getComposeTargetEquipGuid());
    }
    // Compares only the id, so this can be true while target() is null; possible() tests both for
    // that reason.
    bool isRandom() const { return equips_->getComposeTargetEquipGuid() == DB::BagEquip::randomFormula; }

    // What the player chose for the random formula and still has.
    Ids chosen() const
    {
        // Ids that are no longer found are dropped from a local copy; the handler's own choice
        // stays as it was.
        Ids ids = equips_->getRandomFormulaMaterial();
        std::erase_if(ids, [this](unsigned id) { return !equips_->getEquipByGuid(id); });
        return ids;
    }

    // How many times the formula at work can be made with what the player has; 0 turns the Compose
    // button off.
    unsigned possible() const
    {
        // Each use of the random formula takes one formula and a piece for every slot. With three
        // slots, two formulas and seven chosen pieces give min(2, 7 / 3) = 2, while five pieces
        // give 1.
        if (isRandom())
            return target()
                ? std::min<unsigned>(target()->count, static_cast<unsigned>(chosen().size()) / slots)
                : 0;
        return equips_->getFormulaCanComposeCount(target());
    }

    // --- What it shows ------------------------------------------------------------------------------------

    void reloadUI()
    {
        equips_->recommendTargetFormualMaterial();
        // Has to come before reloadLists(), which would otherwise still count the steps that led
        // to a formula that is gone.
        if (!target())
            path_.clear();
        reloadLists();
        updateTargetEquip();
        updateRankRate();
        for (int slot = 0; slot < slots; ++slot)
            updateMaterial(slot);
        updateButton();
    }

    // Without a formula the labels are hidden and the pulsing control that leads to the choice of
    // one takes their place.
    void updateTargetEquip()
    {
        const DB::BagEquip* formula = target();
        KsImageControll* icon = getImageById(Equipcompose::Target);
        showCtrlById({ Equipcompose::Made, Equipcompose::Name, Equipcompose::Owned }, formula);
        showPulsing(getControllById(Equipcompose::NoTarget), !formula);
        if (formula) {
            EquipIcon::loadEquipIcon(*formula, icon, targetScale);
            // If the table has no row for what the formula makes, a general text stands in for the
            // name.
            const auto made = EquipDataBase::find(formula->getResData().madeId());
            setLabelStringWithFormat(
                Equipcompose::Made, "%s  x1", DB::text(made ? made.nameId() : unsigned(Texts::AnyEquip)));
            setLabelString(Equipcompose::Name, formula->getName());
            setLabelStringWithFormat(Equipcompose::Owned, "x%d", formula->count);
        } else
            EquipIcon::clearEquipIcon(icon, targetScale);
    }

    void updateRankRate()
    {
        // The random formula shows neither the result nor the text about a shortage; for other
        // formulas exactly one of the two is seen.
        const bool isPossible = possible() > 0, hasResult = target() && !isRandom();
        showCtrlById({ Equipcompose::Result, Equipcompose::ResultText, Equipcompose::Essence },
            hasResult && isPossible);
        setLabelStringWithFormat(Equipcompose::Essence, " x%d", materialEssence());
        showCtrlById(Equipcompose::NoFormula, hasResult && !isPossible);
        setLabelString(Equipcompose::NoFormula, DB::text(Texts::FormulaShort));
    }

    void updateMaterial(int slot)
    {
        const auto index = static_cast<unsigned>(slot);
        KsImageControll* icon = getImageById(Equipcompose::Icon[slot]);
        // Everything in the slot is emptied and hidden first, because the early returns below show
        // only what they need and would otherwise leave parts of the formula shown before.
        EquipIcon::clearEquipIcon(icon, materialScale);
        showCtrlById({ Equipcompose::Missing[slot], Equipcompose::Worn[slot], Equipcompose::Closed[slot],
                         Equipcompose::MaterialName[slot], Equipcompose::Count[slot] },
            false);
        const DB::BagEquip* formula = target();
        if (!formula)
            return;
        if (isRandom())
            return showChosen(slot);
        // A formula with fewer materials than slots closes the rest: with two materials, index 2
        // is closed.
        if (index >= formula->materialIds.size())
            return showCtrlById({ Equipcompose::Closed[slot] }, true);

        const unsigned equipClass = formula->materialIds[index], need = formula->materialCounts[index];
        const Ids stacks = stacksOf(equipClass);
        const unsigned owned = equips_->getEquipCountByEquipClass(equipClass, true, nullptr);
        // Shows the stack that would be used up first. If none is owned, the row of the lowest
        // rank of that class gives the icon and the name.
        const unsigned shown =
            stacks.empty() ? equips_->getMinRankEquipData(equipClass).id() : stacks.front();
        // The id of a stack serves as the id of its table row here, as it does in stacksOf() and
        // materialEssence().
        showPiece(slot, DB::BagEquip(shown, shown));
        showCtrlById(Equipcompose::Worn[slot], !stacks.empty() && equips_->hasEquiped(shown));
        showCtrlById(Equipcompose::Count[slot], true);
        const bool isShort = owned < need;
        // Both formats take the same two numbers in the same order. With 1 owned of 3 needed the
        // text is "1/3" with only the 1 in red.
        setLabelStringWithFormat(
            Equipcompose::Count[slot], isShort ? "[color:#DC0C0C]%d[color]/%d" : "%d/%d", owned, need);
        showCtrlById(Equipcompose::Missing[slot], isShort);
        icon->setColor(isShort ? missing : present);
    }

    // Sets the icon and the name only, for both kinds of formula; count, marks and tint are left
    // to updateMaterial().
    void showPiece(int slot, const DB::BagEquip& equip)
    {
        EquipIcon::loadEquipIcon(equip, getImageById(Equipcompose::Icon[slot]), materialScale);
        showCtrlById(Equipcompose::MaterialName[slot], true);
        setLabelString(Equipcompose::MaterialName[slot], equip.getName());
    }

    void showChosen(int slot)
    {
        const Ids ids = chosen();
        // The chosen pieces fill the slots from the first one on: with two of them, slots 0 and 1
        // show pieces and slot 2 the general picture. The pointer can be followed because chosen()
        // has just dropped every id that is not found.
        if (static_cast<std::size_t>(slot) < ids.size())
            return showPiece(slot, *equips_->getEquipByGuid(ids[static_cast<std::size_t>(slot)]));
        IconParts::setPicture(getImageById(Equipcompose::Icon[slot]), "RandomMaterialIcon", materialScale);
        showCtrlById(Equipcompose::MaterialName[slot], true);
        setLabelString(Equipcompose::MaterialName[slot], DB::text(Texts::AnyMaterial));
    }

    void updateButton()
    {
        const unsigned count = possible(), gold = cost();
        getSubScriptById(Equipcompose::Possible)->setInt(static_cast<int>(count));
        showPrice(*this, Equipcompose::Gold, gold);
        showCtrlById({ Equipcompose::GoldPlate, Equipcompose::Gold, Equipcompose::Coin }, count > 0);
        // Either pieces or gold can be lacking. WhyNot then appears, and a touch on it leads to
        // tellWhyNot().
        const bool canMake = count > 0 && hasGold(gold);
        // isMaking_ is part of the condition because a change of the player's data calls this in
        // the middle of the celebration, and the button has to stay off until tellMade().
        enableCtrlById(Equipcompose::Compose, !isMaking_ && canMake);
        showCtrlById(Equipcompose::WhyNot, !canMake);
    }

    void tellWhyNot()
    {
        // If there are pieces enough, only the gold can be short, so canPay() is called and its
        // answer dropped.
        if (possible() > 0)
            return void(canPay(cost()));
        screens().showMovingText(DB::text(!target() ? Texts::FormulaPage
                : isRandom()                        ? Texts::FormulaTakesThree
                                                    : Texts::MaterialsShort));
    }

    // Depends on the level of the formula, not on its materials; 0 without a formula.
    unsigned cost() const { return target() ? priceOf(Price::Formula, target()->getLevel()) : 0; }

    // --- Materials ----------------------------------------------------------------------------------------

    // In the order in which they are used up: the plain ones first.
    Ids stacksOf(unsigned equipClass) const
    {
        Ids stacks;
        equips_->getEquipCountByEquipClass(equipClass, true, &stacks);
        // Ranks 2, 0, 1 become 0, 1, 2. The sort is stable, so stacks of equal rank keep the
        // handler's order, and the piece shown in a slot is also the first one that is sent.
        std::ranges::stable_sort(stacks, {}, [](unsigned id) { return EquipDataBase::find(id).rank(); });
        return stacks;
    }

    // Of one stack as many as are needed; of several the server picks what it needs.
    Ids materials() const
    {
        constexpr unsigned mostOfStack = 9999; // no request carries what a confused server may count
        const DB::BagEquip* formula = target();
        // More pieces than slots may have been chosen; the first ones are taken, which are the
        // ones showChosen() displays.
        if (isRandom()) {
            Ids ids = chosen();
            ids.resize(std::min<std::size_t>(ids.size(), slots));
            return ids;
        }
        Ids used;
        // materialIds and materialCounts run in parallel: one index gives a class and how many of
        // it are needed.
        for (std::size_t i = 0; formula && i < formula->materialIds.size(); ++i) {
            const unsigned need = formula->materialCounts[i];
            const Ids stacks = stacksOf(formula->materialIds[i]);
            // An id is repeated once for each piece. If 3 are needed, a single stack 7 gives 7, 7,
            // 7, while stacks of 2 and 5 give 2 + 5 = 7 entries. No more stacks than needed pieces
            // are visited, since each holds at least one. Whether enough is owned is not tested
            // here; possible() settles that through the Compose button.
            for (std::size_t j = 0; j < std::min<std::size_t>(need, stacks.size()); ++j)
                used.insert(used.end(),
                    stacks.size() == 1 ? need
                                       : std::min(equips_->getEquipByGuid(stacks[j])->count, mostOfStack),
                    stacks[j]);
        }
        return used;
    }

    // What the strengthening of those that are used up gives back.
    unsigned materialEssence() const
    {
        const DB::BagEquip* formula = target();
        // Summed by class, so that two entries of a formula with the same class share one need.
        std::map<unsigned, unsigned> needs; // by class
        for (std::size_t i = 0; formula && i < formula->materialIds.size(); ++i)
            needs[formula->materialIds[i]] += formula->materialCounts[i];
        unsigned essence = 0;
        // materials() may list more pieces than will be used, so the need of each class is counted
        // down and the surplus skipped. If 3 are needed and the ranks are 0, 0, 2, 2, the first
        // three count and only one of rank 2 adds essence.
        for (const unsigned id : materials()) {
            const auto equip = EquipDataBase::find(id);
            unsigned& need = needs[equip.equipClass()];
            if (need == 0 && !isRandom()) // which takes all that were chosen
                continue;
            // For the random formula a class may have no need left, and the lookup above creates a
            // 0 for an unknown one. Taking min() keeps the unsigned number from wrapping below
            // zero.
            need -= std::min(need, 1u);
            essence += equip.rank() > 0 ? DB::rankEssenceOf(equip) : 0;
        }
        return essence;
    }

    // --- From formula to formula --------------------------------------------------------------------------

    void showStep(const KsTableViewCell& cell, int step)
    {
        const auto index = static_cast<std::size_t>(step);
        if (const DB::BagEquip* formula = equips_->getEquipByGuid(path_[index]))
            EquipIcon::loadFormuIcon(*formula, cell.getImageById(Equipcompose::StepIcon), pathScale);
        // Each step but the last has an arrow to the next one.
        cell.showCtrlById(Equipcompose::Arrow, index + 1 < path_.size());
    }

    void goBackTo(int step)
    {
        // The touched step becomes the last: in a path of four, step 1 leaves two entries. The
        // handler's id has to follow, since target() reads that and not path_.
        path_.resize(static_cast<std::size_t>(step) + 1);
        equips_->setComposeTargetEquipGuid(path_.back());
        reloadUI();
    }

    // A material that can be made itself leads to its formula, else to where it is found.
    void openMaterial(int slot)
    {
        const DB::BagEquip* formula = target();
        if (!formula)
            return;
        if (isRandom()) {
            equips_->recommendRandomFormulaMaterial();
            return showUI(PageFormulaMaterialExchange);
        }
        // The row is empty for a slot without a material, and a touch on it then does nothing.
        const EquipDataBase material =
            equips_->getMinRankEquipData(formula->getComposeMaterial(static_cast<unsigned>(slot)));
        if (!material)
            return;
        Ids formulas;
        // Two lookups: which formula makes this material, and which stacks of that formula the
        // player owns. If either finds nothing, formulas stays empty and the links are shown.
        if (const EquipDataBase maker = formulaOf(material))
            equips_->getEquipCountByEquipClass(maker.equipClass(), true, &formulas);
        if (formulas.empty())
            return showLayer("PropLinks", material.id(), "2");
        if (isLocked(Equipcompose::Compose)) // the new piece is shown on the page of its formula
            return;
        path_.push_back(formulas.front());
        equips_->setComposeTargetEquipGuid(formulas.front());
        reloadUI();
    }

    // Walks through the whole table and returns the first row that makes the piece, or an empty
    // row, which tests as false.
    static EquipDataBase formulaOf(EquipDataBase made)
    {
        for (const EquipDataBase row : EquipDataBase::all())
            if (row.madeId() == made.id())
                return row;
        return {};
    }

    void onTableViewTouchEnded(ControlId, const engine::Touch& touch) override
    {
        // Negative when the finger moved to the left: from 300 to 250 gives -50, which is beyond
        // the limit. A path of one step has nothing to turn to, and the width of its first cell is
        // the distance of the move.
        const float way = touch.now.x - touch.start.x;
        if (std::abs(way) > swipe && path_.size() > 1)
            onSetPageGroup(way < 0, Equipcompose::Path,
                getTableViewById(Equipcompose::Path)->cellAtIndex(0)->getControlWidth());
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case Equipcompose::Back:
            return leavePage();
        case Equipcompose::ChangeFormula:
        case Equipcompose::NoTarget:
            equips_->recommendFormula();
            return showUI(PageFormulachange);
        }
        // Leaving the page and changing the formula stay possible during the celebration;
        // everything below has to wait for its end.
        if (isMaking_)
            return;
        switch (id) {
        case Equipcompose::Compose:
            return compose();
        case Equipcompose::WhyNot:
            return tellWhyNot();
        case Equipcompose::StepButton:
            return goBackTo(row);
        }
        if (const int slot = indexOf(Equipcompose::Slot, id); slot >= 0)
            openMaterial(slot);
    }

    void compose()
    {
        if (BagInstance::shareInstance()->checkEquipBagIsFull(true) || !canPay(cost()))
            return;
        std::vector<const DB::BagEquip*> pieces;
        // materials() repeats an id for every piece, but the question should name each stack once,
        // so pointers already collected are skipped.
        for (const unsigned id : materials())
            if (const DB::BagEquip* piece = equips_->getEquipByGuid(id);
                piece && !std::ranges::count(pieces, piece))
                pieces.push_back(piece);
        // sendRequest() works out the materials again instead of receiving them from here, so it
        // uses what the bag holds when the player agrees.
        askToSpend(*this, pieces, { this, &EquipComposeLayer::sendRequest });
    }

    void sendRequest()
    {
        // Has to be worked out before the request: once the materials are spent, the bag no longer
        // tells what they were. tellMade() shows the number.
        essenceBack_ = materialEssence();
        Json::Value body;
        body["equipId"] = equips_->getComposeTargetEquipGuid();
        body["equips"] = Json::arrayValue;
        for (const unsigned id : materials())
            body["equips"].append(id);
        equips_->requestComposeEquip(&body);
        // Covers the time until the answer. While it lasts, isLocked() also keeps openMaterial()
        // from changing the formula and arriving equipment from redrawing the page.
        lockUntil({ Equipcompose::Compose, Equipcompose::ChangeFormula, Equipcompose::StepButton },
            { DB::EquipComposed });
    }

    // --- Success ------------------------------------------------------------------------------------------

    // What was chosen for the random formula may be spent.
    void askAnew() override
    {
        if (!DB::requests().hasLost())
            return;
        equips_->setRandomFormulaMaterial({});
        reloadUI();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // The gold may have changed, and of all that the page shows only the button and its price
        // depend on it.
        if (msg->id == DB::PlayerChanged)
            updateButton();
        // While a composition is under way the slots keep the old materials for the sparks to
        // strike; tellMade() redraws the page afterwards.
        if (msg->id == DB::EquipArrived && !isMaking_ && !isLocked(Equipcompose::Compose))
            reloadUI();
        // obj1 carries the id of the new piece; with 0 there is nothing to celebrate.
        if (msg->id != DB::EquipComposed || engine::intOf(msg->obj1.get()) == 0)
            return false;
        if (isForOthers()) {
            reloadUI();
            return true;
        }
        AudioVarnInstance::shareInstance()->playCommonMusic(madeSound);
        celebrate(static_cast<unsigned>(engine::intOf(msg->obj1.get())));
        return true;
    }

    // Goes by way of the stage because effects and the rising piece are placed in the layer's
    // coordinates, whatever control holds the target.
    engine::Point targetPlace() const
    {
        return fromStage(getControllById(Equipcompose::Target)->toStage({}));
    }

    // Sparks strike the materials, then the new piece rises from the formula.
    void celebrate(unsigned made)
    {
        // Takes over from the lock of sendRequest(), which lasts only until the message that led
        // here.
        isMaking_ = true;
        enableCtrlById(Equipcompose::Compose, false);
        playEffect(*this, "Equipeffect3", targetPlace());
        for (int slot = 0; slot < slots; ++slot) {
            getImageById(Equipcompose::Icon[slot])->setImageLight(true, 0, 30);
            showCtrlById(Equipcompose::MaterialName[slot], false);
            strike(slot);
        }
        // As long as a spark takes in strike(): 0.5 seconds of waiting and 1 second for the longer
        // of its two joined motions.
        constexpr float untilStruck = 1.5f;
        delayToCallFun(untilStruck, { this, [this, made] { showMade(made); } });
    }

    void strike(int slot)
    {
        KsControllBase* spark = getControllById(Equipcompose::Spark[slot]);
        const engine::Point start = spark->position();
        const engine::Point end = getControllById(Equipcompose::Icon[slot])->position();
        spark->setVisible(true);
        // Set anew each time, because the last flight ended at scale 0.
        spark->setScale(1.2f);
        // Flies along a curve whose two control points both lie off the start, 300 away at 50
        // degrees and 326 away at -5, and shrinks to nothing. Hidden again, the spark is put back,
        // since the next strike takes its start from the spark's position.
        spark->run(engine::sequence({ engine::delay(0.5f),
            engine::easeOut(engine::together({ engine::bezierTo(0.6f, aside(start, end, 300, 50),
                                                   aside(start, end, 326, -5), end),
                                engine::scaleTo(1, 0) }),
                0.6f),
            engine::hide(), engine::place(start) }));
    }

    void showMade(unsigned made)
    {
        constexpr float riseSeconds = 1;
        const KsControllBase* target = getControllById(Equipcompose::Target);
        getControllById(Equipcompose::Target)->run(engine::blink(2, 10));
        // The rising piece is a copy of the target's control. It gets the id 0 so that it does not
        // share the id under which the target is looked up.
        const auto record = target->coloneControlData();
        record->id = 0;
        const engine::RefPtr<KsImageControll> piece =
            dynamic_cast<KsImageControll*>(UIManager::generateControl(this, record, {}).get());
        EquipIcon::loadEquipIcon(DB::BagEquip(made, made), piece.get(), targetScale);
        piece->setPosition(targetPlace());
        piece->setImageLight(true, 0, 30);
        // Rise and growth take riseSeconds, the same time after which tellMade() is called, so the
        // piece disappears as the message comes, 2.5 seconds after the celebration began.
        piece->run(engine::sequence({ engine::together({ engine::scaleTo(riseSeconds, 0.95f),
                                          engine::backIn(engine::moveBy(riseSeconds, { 0, 200 })) }),
            engine::removeSelf() }));
        addChildToLayer(piece, front);
        playEffect(*this, "MallLotteryDropAni", targetPlace());
        delayToCallFun(riseSeconds, { this, [this, made] { tellMade(made); } });
    }

    void tellMade(unsigned made)
    {
        screens().showMovingText(
            DB::text(Texts::EquipMade, DB::BagEquip(made, made).getName(), essenceBack_));
        screens().showCOEquipLayer(made);
        // Has to be cleared before reloadUI(), or updateButton() would leave the Compose button
        // off.
        isMaking_ = false;
        reloadUI();
    }

    DB::IBagEquipHandler* equips_ = DB::handler<DB::IBagEquipHandler>();
    // goBackTo() and openMaterial() change this and the handler's id together, so that the last
    // entry is the formula target() finds.
    Ids path_; // of formulas, the one at work last
    unsigned essenceBack_ = 0; // by the composition that is under way
    bool isMaking_ = false; // until the new piece has been seen
};

} // namespace

REGISTER_LAYER("Equipcompose", EquipComposeLayer)

} // namespace UI
