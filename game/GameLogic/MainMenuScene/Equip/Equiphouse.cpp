/*
 * Shows worn equipment, the bag and the formulas as three lists on tabs. listOf() builds each list
 * from the same parts: countOf() and equipAt() choose the source by tab, and one of the fill
 * methods draws a row. shown_ remembers the open tab and decides both the counts above the list
 * and the piece that a touched row stands for. Before another page opens for a row, the handler is
 * told which piece is meant, since that page reads it from there. Messages about changed equipment
 * reload the lists and the counts.
 */
#include "names/Equiphouse.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/GameLogic/gates/BagCount.h"
#include "game/GameLogic/icons/EquipRow.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/tables/EquipDataBase.h"
#include "names/texts/Formula.h"
#include "names/texts/No.h"

namespace UI {

// The two limits are compared differently in loadEquipCount(): 300 pieces of equipment already
// count as full, but 100 formulas do not, only 101.
constexpr unsigned equipLimit = 300, formulaLimit = 100;
constexpr float iconScale = 0.8f;

namespace {

// What the heroes wear, what lies in the bag, and the formulas that make more of it.
class EquiphouseLayer : public UILayerBase {
    // The values are the indices of the tabs, since onTablistSelected() casts an index straight to
    // Tab; their order has to match Equiphouse::Tabs.
    enum Tab { WornTab, EquipsTab, FormulasTab };

    void onInit() override
    {
        UILayerBase::onInit();
        setList(
            Equiphouse::Worn, listOf(WornTab, Equiphouse::WornPage, &EquiphouseLayer::FillBagAlreadyEquip));
        setList(
            Equiphouse::Equips, listOf(EquipsTab, Equiphouse::EquipsPage, &EquiphouseLayer::FillBagEquip));
        setList(Equiphouse::Formulas,
            listOf(FormulasTab, Equiphouse::FormulasPage, &EquiphouseLayer::FillBagFormula));
    }

    using Fill = void (EquiphouseLayer::*)(const KsTableViewCell&, const DB::BagEquip&);
    // One builder for all three lists. Count and rows are asked from the handler each time, and a
    // row for which it has no piece is not filled.
    ListContent listOf(Tab tab, Id<KsLabelControll> page, Fill fill)
    {
        return { .count = [this, tab] { return countOf(tab); },
            .fill =
                [this, tab, fill](KsTableViewCell& cell, int row) {
                    if (const DB::BagEquip* equip = equipAt(tab, row))
                        (this->*fill)(cell, *equip);
                },
            .page = page,
            .empty = { Equiphouse::Empty, Equiphouse::EmptyHint },
            .tabs = Equiphouse::Tabs,
            .tab = tab };
    }

    void onTablistSelected(ControlId, int index, KsCheckButton&) override
    {
        // Set first, because loadEquipCount() chooses its numbers and texts by it.
        shown_ = static_cast<Tab>(index);
        loadEquipCount();
    }

    void loadEquipCount()
    {
        const unsigned equips = equips_->getBagEquipmCount(), formulas = equips_->getBagFormUlaCount();
        const bool showsFormulas = shown_ == FormulasTab;
        // The last formula still has its place.
        if (showsFormulas)
            showBagCount(*this, Equiphouse::BagCount, Equiphouse::Bag, formulas, formulaLimit,
                formulas > formulaLimit);
        else
            showBagCount(
                *this, Equiphouse::BagCount, Equiphouse::Bag, equips, equipLimit, equips >= equipLimit);

        setLabelString(Equiphouse::Empty, DB::text(showsFormulas ? Texts::FormulaNone : Texts::NoEquip));
        // The hint about wearing something helps only if the bag holds equipment; otherwise the
        // general hint is used.
        const bool canWear = shown_ == WornTab && equips > 0;
        setLabelString(
            Equiphouse::EmptyHint, DB::text(canWear ? Texts::NoEquipWornHint : Texts::NoEquipHint));
        showCtrlById(Equiphouse::Mall, equips == 0);

        // The badge is kept up to date on every tab. Each formula is counted by itself, so 2 and 3
        // add up to 5 even where both would use the same materials.
        unsigned makes = 0;
        for (unsigned i = 0; i < formulas; ++i)
            makes += equips_->getFormulaCanComposeCount(equips_->getBagFormluaByIndex(i));
        getSubScriptById(Equiphouse::FormulasBadge)->setInt(static_cast<int>(makes));
    }

    // --- Lists --------------------------------------------------------------------------------------------

    int countOf(Tab tab) const
    {
        // Has to choose the same source as equipAt() for every tab, or rows would be looked up in
        // a list of another length.
        return static_cast<int>(tab == WornTab ? equips_->getBagFightEquipCount()
                : tab == EquipsTab             ? equips_->getBagEquipmCount()
                                               : equips_->getBagFormUlaCount());
    }

    const DB::BagEquip* equipAt(Tab tab, int row) const
    {
        const auto index = static_cast<unsigned>(row);
        return tab == WornTab  ? equips_->getBagFightEquipmByIndex(index)
            : tab == EquipsTab ? equips_->getBagEquipmByIndex(index)
                               : equips_->getBagFormluaByIndex(index);
    }

    void FillBagAlreadyEquip(const KsTableViewCell& cell, const DB::BagEquip& equip)
    {
        showEquipRow(cell, equip,
            { { Equiphouse::WornFrame, Equiphouse::WornIcon, Equiphouse::WornName }, Equiphouse::WornLevel,
                Equiphouse::WornAttribute, Equiphouse::Wearer });
    }

    void FillBagEquip(const KsTableViewCell& cell, const DB::BagEquip& equip)
    {
        // The parts are matched by their position: the empty braces leave out the wearer, so that
        // the count lands in its own place. Rows of worn equipment name a wearer and no count.
        showEquipRow(cell, equip,
            { { Equiphouse::Frame, Equiphouse::Icon, Equiphouse::Name }, Equiphouse::Level,
                Equiphouse::Attribute, {}, Equiphouse::Count });
    }

    void FillBagFormula(const KsTableViewCell& cell, const DB::BagEquip& formula)
    {
        EquipIcon::loadEquipPortraitByEquipInfo(formula,
            { Equiphouse::FormulaFrame, Equiphouse::FormulaIcon, Equiphouse::FormulaName }, cell, iconScale);
        EquipIcon::loadFormulaMaterialDesc(formula, cell.getLabelById(Equiphouse::Materials));
        showNeededLevel(cell, Equiphouse::FormulaLevel, DB::text(Texts::FormulaNeedLevel),
            formula.getResData().needLevel());
        // Three formulas show "x3", a single one shows nothing. The empty text is set all the
        // same, as it replaces what the label held before.
        cell.setLabelString(
            Equiphouse::FormulaCount, formula.count > 1 ? "x" + std::to_string(formula.count) : "");
        cell.getSubScriptById(Equiphouse::Makes)
            ->setInt(static_cast<int>(equips_->getFormulaCanComposeCount(&formula)));
    }

    // --- Buttons ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case Equiphouse::Back:
            return leavePage();
        case Equiphouse::ResolveMany:
            return showUI(PageEquipResolveMenu);
        case Equiphouse::Mall:
            return showUI(PageMall, MallChests);
        }
        // The buttons above belong to no row. Those below need one, and it is looked up in the
        // list of the open tab.
        const DB::BagEquip* equip = equipAt(shown_, row);
        if (!equip)
            return;
        switch (id) {
        case Equiphouse::WornPortrait:
        case Equiphouse::WornStrengthen:
        case Equiphouse::Portrait:
        case Equiphouse::Strengthen:
            equips_->viewEquip(*equip);
            return showLayer("Equip");
        case Equiphouse::WornResolve:
        case Equiphouse::Resolve:
            equips_->viewEquip(*equip);
            // Worn equipment passes 0 as its number, a stack from the bag its whole count.
            return showLayer("Decomposition", id == Equiphouse::WornResolve ? 0 : equip->count);
        case Equiphouse::Combine:
            // Has to be set before the page opens, which reads the id as it is created and starts
            // its path with it.
            equips_->setComposeTargetEquipGuid(equip->id);
            return showUI(PageEquipcompose);
        case Equiphouse::FormulaPortrait:
            equips_->setComposeTargetEquipGuid(equip->id);
            equips_->viewEquip(*equip, true);
            return showLayer("Formula");
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::EquipArrived:
        case DB::EquipDecomposed:
        case DB::EquipExchanged:
        case DB::EquipTakenOff:
        case DB::EquipStrengthened:
        case EquipDetailClosed:
            // Rows are found by index, so after a change the lists have to be drawn again;
            // otherwise a touch could act on another piece than the one its row shows.
            reloadLists();
            loadEquipCount();
            break;
        }
        return false;
    }

    DB::IBagEquipHandler* equips_ = DB::handler<DB::IBagEquipHandler>();
    // Starts with the first tab and from then on follows onTablistSelected().
    Tab shown_ = WornTab;
};

} // namespace

REGISTER_LAYER("Equiphouse", EquiphouseLayer)

} // namespace UI
