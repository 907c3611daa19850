/*
 * Shows the formula that the handler holds as the viewed piece, with what it makes, its materials
 * and the level it needs. onLayerShow() passes it to updateFormula(), which fills each place for a
 * material by one of two methods, depending on whether the formula is the random one. From here
 * the player goes on to compose it or to the links for a material. The hasButtons flag of the
 * viewed piece decides whether the layer is closed by a button or by a touch.
 */
#include "names/Formula.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/GameLogic/icons/EquipRow.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/UILayer/Screen.h"
#include "names/tables/EquipDataBase.h"
#include "names/texts/Any.h"
#include "names/texts/Formula.h"
#include "names/texts/Named.h"
#include "names/texts/Random.h"

#include <iterator>

namespace UI {

constexpr float iconScale = 0.8f, materialScale = 0.625f;
constexpr engine::Color chosen{ 31, 138, 58 }, missing{ 110, 100, 90 };

namespace {

// A formula: what it makes, and of what.
class FormulaLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        // Paired with close(), which brings the menu back before the layer goes.
        hideLayer("BottomMenu");
    }
    void close() override
    {
        showLayer("BottomMenu");
        ModelLayerBase::close();
    }

    // Looked up at each use: an answer of the server may replace it.
    const DB::BagEquip* formula() const { return equips_->getViewedEquip(); }

    void onLayerShow(engine::Object*, engine::Object*) override
    {
        equips_->recommendTargetFormualMaterial();
        showCtrlById({ Formula::Compose, Formula::Close }, equips_->viewedEquip().hasButtons);
        // The viewed piece may be gone, and then the contents are left as they are.
        if (const DB::BagEquip* shown = formula())
            updateFormula(*shown);
    }

    void updateFormula(const DB::BagEquip& shown)
    {
        const EquipDataBase row = shown.getResData();
        const bool isRandom = row.id() == DB::BagEquip::randomFormula;
        setLabelString(Formula::Title, DB::text(isRandom ? Texts::RandomFormula : Texts::NamedFormula));
        EquipIcon::loadEquipPortraitByEquipInfo(
            shown, { Formula::Frame, Formula::Icon, Formula::Name }, *this, iconScale);
        setLabelString(Formula::Description, DB::text(row.descriptionId()));
        showNeededLevel(*this, Formula::Level, DB::text(Texts::FormulaNeedLevel), row.needLevel());
        // The player need not own what the formula makes, so a piece is built on the spot from its
        // table id just to read the attributes.
        EquipIcon::loadAttributes(*this, DB::BagEquip(row.madeId(), 0).getAttrInfo(), Formula::Attribute);
        for (int place = 0; place < static_cast<int>(std::size(Formula::Material)); ++place)
            if (isRandom)
                showRandomMaterial(place);
            else
                showMaterial(place, shown);
    }

    void showRandomMaterial(int place)
    {
        IconParts::setPicture(
            getImageById(Formula::MaterialIcon[place]), "RandomMaterialIcon", materialScale);
        setLabelString(Formula::MaterialName[place], DB::text(Texts::AnyMaterial));
    }

    // A place beyond the formula's materials yields an empty row and is hidden. It is shown again
    // as soon as a formula fills it.
    void showMaterial(int place, const DB::BagEquip& shown)
    {
        const unsigned equipClass = shown.getComposeMaterial(static_cast<unsigned>(place));
        const EquipDataBase material = equips_->getMinRankEquipData(equipClass);
        showCtrlById(Formula::Material[place], bool(material));
        if (!material)
            return;
        EquipIcon::loadEquipPortraitByEquipData(material,
            { Formula::MaterialFrame[place], Formula::MaterialIcon[place], Formula::MaterialName[place] },
            *this, materialScale);
        // One owned piece is enough for the colour, even if more are needed: with 1 of 3 the name
        // already has the chosen colour and the label beside it says "X3".
        const bool isOwned = equips_->getEquipCountByEquipClass(equipClass, true, nullptr) > 0;
        getLabelById(Formula::MaterialName[place])->setColor(isOwned ? chosen : missing);
        setLabelStringWithFormat(
            Formula::Need[place], "X%d", shown.getComposeNeedSameMaterialCount(equipClass));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        const DB::BagEquip* shown = formula();
        switch (id) {
        case Formula::Close:
            return close();
        case Formula::Compose:
            // The id has to be set before the page opens, since that page takes its formula from
            // the handler.
            if (shown)
                equips_->setComposeTargetEquipGuid(shown->id);
            return showUI(PageEquipcompose);
        }
        // The Find buttons are in the order of the materials: the third gives place 2 and so the
        // third material. Other controls give a negative number and are ignored.
        const int place = indexOf(Formula::Find, id);
        if (!shown || place < 0)
            return;
        const EquipDataBase material =
            equips_->getMinRankEquipData(shown->getComposeMaterial(static_cast<unsigned>(place)));
        if (!material)
            return;
        // Closed first, so that the menu is back before the links appear. The material was looked
        // up beforehand into a local row, whose id is still at hand afterwards.
        close();
        showLayer("PropLinks", material.id(), "2");
    }

    // Without its buttons a touch beside the materials closes it.
    void onLayerTouched() override
    {
        if (!equips_->viewedEquip().hasButtons)
            close();
    }

    DB::IBagEquipHandler* equips_ = DB::handler<DB::IBagEquipHandler>();
};

} // namespace

REGISTER_LAYER("Formula", FormulaLayer)

} // namespace UI
