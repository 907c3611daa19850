#include "names/Formulachange.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "game/GameLogic/motion/Wobble.h"
#include "game/UILayer/Screen.h"

namespace UI {

constexpr float iconScale = 0.8f;

namespace {

// Chooses the formula to work with.
class FormulaHouseChangeLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        equips_->recommendFormula();
        setList(Formulachange::Formulas,
            { .count = [this] { return static_cast<int>(equips_->getBagFormUlaCount()); },
                .fill = [this](KsTableViewCell& cell, int row) { showFormula(cell, row); },
                .page = Formulachange::Page,
                .empty = Formulachange::Nothing });
    }

    void showFormula(const KsTableViewCell& cell, int row)
    {
        const DB::BagEquip* formula = equips_->getRecommendEquipByIndex(static_cast<unsigned>(row));
        if (!formula)
            return;
        EquipIcon::loadEquipPortraitByEquipInfo(
            *formula, { Formulachange::Frame, Formulachange::Icon, Formulachange::Name }, cell, iconScale);
        cell.showCtrlById(Formulachange::Count, formula->count > 1);
        cell.setLabelStringWithFormat(Formulachange::Count, "x%d", formula->count);
        EquipIcon::loadFormulaMaterialDesc(*formula, cell.getLabelById(Formulachange::Materials));
        cell.showCtrlById(
            Formulachange::Current, row == 0 && formula->id == equips_->getComposeTargetEquipGuid());

        const bool isReady =
            formula->getBaseId() != DB::BagEquip::randomFormula && equips_->hasEnoughMaterial(formula);
        cell.showCtrlById(Formulachange::Ready, isReady);
        setWobbling(*cell.getControllById(Formulachange::Ready), isReady);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        if (id == Formulachange::Back)
            return showUI(PageEquipcompose);
        const DB::BagEquip* formula = equips_->getRecommendEquipByIndex(static_cast<unsigned>(row));
        if (!formula)
            return;
        if (id == Formulachange::Choose) {
            equips_->setComposeTargetEquipGuid(formula->id);
            return showUI(PageEquipcompose);
        }
        equips_->viewEquip(*formula);
        showLayer("Formula");
    }

    DB::IBagEquipHandler* equips_ = DB::handler<DB::IBagEquipHandler>();
};

} // namespace

REGISTER_LAYER("Formulachange", FormulaHouseChangeLayer)

} // namespace UI
