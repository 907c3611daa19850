/*
 * Builds equipment icons out of a frame, a picture, rank diamonds and smoke, and writes the texts
 * that go with them. An icon comes in two forms: on one control the frame is the control's own
 * picture and the equipment a child of it, while on three controls frame, picture and name are
 * apart. Both forms draw the rank through showDiamonds. Children carry the tags of Tag, so that a
 * later call on the same control finds what an earlier one put there.
 */
#include "game/GameLogic/icons/EquipIcon.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/Equip/ExclusiveEquipDataEntry.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/UIManager/UIManager.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/ExclusiveEquipDataBase.h"
#include "names/tables/speCombinationDataBase.h"
#include "names/texts/Equip.h"
#include "names/texts/Exclusive.h"
#include "names/texts/In.h"
#include "names/texts/List.h"

namespace EquipIcon {

using namespace IconParts;
using UI::KsControllBase;
using UI::KsImageControll;
using UI::UIManager;

// Tags of the children put on a control. The seven diamonds take 990 to 996, so there is room for
// ten ranks before they run into the smoke.
enum Tag { PictureTag = 911, FirstDiamondTag = 990, SmokeTag = 1000 };

constexpr int ranks = 7, smokeZ = 3;
constexpr unsigned smokingQuality = 4;
constexpr float diamondScale = 0.3f, diamondStep = 15, largestSmallFrame = 0.5f;

// --- Parts ------------------------------------------------------------------------------------------------

namespace {

// All smoke that is seen is in step, also that of rows which come back into their list.
class Smoke : public engine::Node {
public:
    explicit Smoke(const engine::RefPtr<Kestrin::KSSpriteAnimate>& sprite)
        : sprite_(sprite)
    {
        tint().setPassesOn(true);
        add(sprite);
        sprite->start(true);
    }

private:
    // Those on screen, the longest there first. The list is never freed, so that a Smoke which
    // exits while the program ends still finds it.
    static std::vector<const Smoke*>& seen()
    {
        static auto* const all = new std::vector<const Smoke*>;
        return *all;
    }

    void onEnter() override
    {
        Node::onEnter();
        // It joins before it adds itself, or the first one would find itself at the front. When
        // the front one leaves, the next is already in step and can lead.
        if (!seen().empty())
            sprite_->joinStep(*seen().front()->sprite_);
        seen().push_back(this);
    }

    void onExit() override
    {
        // The list holds bare pointers, so a Smoke must be out of it before it is destroyed.
        std::erase(seen(), this);
        Node::onExit();
    }

    const engine::RefPtr<Kestrin::KSSpriteAnimate> sprite_;
};

} // namespace

void loadIcon(EquipDataBase row, KsImageControll* control)
{
    if (!row || !setPicture(control, row.icon()))
        return;
    if (row.level() < smokingQuality)
        return control->removeChild(SmokeTag);
    // Smoke that is already there runs on; adding it again would put a second one on the control.
    if (control->child(SmokeTag))
        return;
    if (const auto smoke = UIManager::loadAnimateWithClientSpriteConfig("SmokeSpecialEffect"))
        control->add(engine::make<Smoke>(smoke), smokeZ, SmokeTag);
}

void loadIcon(unsigned baseId, KsImageControll* control)
{
    loadIcon(EquipDataBase::find(baseId), control);
}

void loadFrameColor(unsigned quality, KsImageControll* control, float scale)
{
    const char* key = scale <= largestSmallFrame ? "SmallEquipFrameColorLevel" : "BigEquipFrameColorLevel";
    setPicture(control, keyOfFrame(key, quality), scale);
}

static void showDiamonds(engine::Node& node, int from, unsigned rank, engine::Point first, float scale)
{
    // All seven tags are cleared first, or a drop from rank 5 to 3 would leave two diamonds over.
    // For rank 0 this is all that happens.
    for (int i = 0; i < ranks; ++i)
        node.removeChild(FirstDiamondTag + i);
    for (int i = from; i < std::min<int>(ranks, static_cast<int>(rank)); ++i) {
        // The step grows with the diamonds: 15 at a scale of 0.3, 30 at 0.6.
        const float way = diamondStep / diamondScale * scale * static_cast<float>(i);
        replaceChild(node, FirstDiamondTag + i, UIManager::loadSpriteWithClientSpriteConfig("EquipDiamond"),
            0, first + engine::Point{ way, 0 }, scale);
    }
}

void loadRankLevel(unsigned rank, KsControllBase* control)
{
    // Rank 3 puts diamonds at x -55, -40 and -25.
    if (control)
        showDiamonds(*control, 0, rank, { -55, -50 }, diamondScale);
}

void loadRankLevelWithFirstDiamond(unsigned rank, KsImageControll* control)
{
    if (!control)
        return;
    control->setVisible(rank > 0);
    // The first diamond is the control's own sprite, so the children start at 1 and take over its
    // scale; rank 3 adds two of them.
    const Kestrin::KSSprite* first = control->getDefaultSprite();
    showDiamonds(*control, 1, rank, {}, first ? first->scaleX() : diamondScale);
}

engine::Node* getEquipIconRankDiamond(const DB::BagEquip& equip, KsControllBase* control)
{
    // Rank 3 looks for tag 992, which loadRankLevel gives to the third diamond, so the icon must
    // have been loaded before.
    return control && equip.getRank() > 0 ? control->child(FirstDiamondTag + equip.getRank() - 1) : nullptr;
}

// --- One control ------------------------------------------------------------------------------------------

void loadFormuIcon(const DB::BagEquip& equip, KsImageControll* control, float scale)
{
    const EquipDataBase row = equip.getResData();
    if (!control || !row)
        return;
    control->setScale(scale);
    // The picture is a child under its own tag, so the frame, which is the control's own picture,
    // stays untouched.
    replaceChild(*control, PictureTag, spriteOf(row.icon()), 0);
    loadRankLevel(row.rank(), control);
}

void loadEquipIcon(const DB::BagEquip& equip, KsImageControll* control, float scale)
{
    setPicture(control, keyOfFrame("BigEquipFrameColorLevel", equip.getLevel()));
    loadFormuIcon(equip, control, scale);
}

void clearEquipIcon(KsImageControll* control, float scale)
{
    if (!control)
        return;
    setPicture(control, "BigEquipFrameColorLevel", scale);
    control->removeChild(PictureTag);
    loadRankLevel(0, control);
}

// --- Three controls ---------------------------------------------------------------------------------------

void loadEquipPortraitByEquipData(
    EquipDataBase row, const stEquipIconCtrlSet& ids, const UI::ControlAccess& place, float scale)
{
    // Without a row the controls keep what they show; an empty place needs clearEquipPortrait.
    if (!row)
        return;
    if (KsImageControll* icon = place.getImageById(ids.icon)) {
        loadIcon(row, icon);
        icon->setScale(scale);
        loadRankLevel(row.rank(), icon);
    }
    loadFrameColor(row.level(), place.getImageById(ids.frame), scale);
    place.setLabelString(ids.name, DB::text(row.nameId()));
    place.showCtrlById(ids.name, true);
}

void loadEquipPortraitByBaseId(
    unsigned baseId, const stEquipIconCtrlSet& ids, const UI::ControlAccess& place, float scale)
{
    loadEquipPortraitByEquipData(EquipDataBase::find(baseId), ids, place, scale);
}

void loadEquipPortraitByEquipInfo(
    const DB::BagEquip& equip, const stEquipIconCtrlSet& ids, const UI::ControlAccess& place, float scale)
{
    loadEquipPortraitByEquipData(equip.getResData(), ids, place, scale);
}

void clearEquipPortrait(const stEquipIconCtrlSet& ids, const UI::ControlAccess& place, float scale)
{
    place.showCtrlById(ids.icon, false);
    place.showCtrlById(ids.name, false);
    loadFrameColor(0, place.getImageById(ids.frame), scale);
}

// --- Texts ------------------------------------------------------------------------------------------------

void loadRankName(unsigned rank, UI::KsLabelControll* label)
{
    // A rank above seven leaves the label as it was. The text ids must follow one another from
    // EquipRank0 up to rank 7.
    if (!label || rank > ranks)
        return;
    label->setVisible(rank > 0);
    label->setTextId(Texts::EquipRank0 + rank);
}

AttributeLines attributesOf(AttributeLines lines)
{
    std::erase_if(lines, [](const DB::stAttrDescFormat& line) { return line.value == 0; });
    return lines;
}

void loadAttributes(const UI::ControlAccess& place, AttributeLines lines,
    std::span<const UI::Id<UI::KsLabelControll>> labels, std::span<const UI::Id<UI::KsLabelControll>> values)
{
    // Zero values are taken out first, so the rest close up: 12, 0 and 5 on three labels fill two
    // and empty the third. Lines beyond the labels are dropped, and values must be empty or at
    // least as long as labels.
    lines = attributesOf(std::move(lines));
    for (std::size_t i = 0; i < labels.size(); ++i) {
        const bool isThere = i < lines.size();
        const std::string name = isThere ? DB::text(lines[i].languageId) : "";
        const std::string value = isThere ? std::to_string(lines[i].value) : "";
        place.setLabelString(labels[i], isThere && values.empty() ? name + "  " + value : name);
        if (!values.empty())
            place.setLabelString(values[i], value);
    }
}

void loadFormulaMaterialDesc(const DB::BagEquip& formula, UI::KsLabelControll* label)
{
    auto* equips = DB::handler<DB::IBagEquipHandler>();
    if (!label || !equips)
        return;
    constexpr unsigned materials = 3;
    std::string names;
    // The comma goes before a name only when another stands there already, so an empty slot
    // between two materials leaves no extra one.
    for (unsigned i = 0; i < materials; ++i)
        if (const std::string name = equips->getEquipNameByClass(formula.getComposeMaterial(i));
            !name.empty())
            names += (names.empty() ? "" : DB::text(Texts::ListComma)) + name;
    label->setString(names);
    label->setVisible(!names.empty());
}

void loadExclusiveCardTip(unsigned baseId, UI::KsMultiLabel* label)
{
    if (!label)
        return;
    // An unknown id leaves the entry unfilled, so it has no cards and the label hides.
    DB::ExclusiveEquipDataEntry entry;
    if (const auto row = ExclusiveEquipDataBase::find(baseId))
        entry.fill(row);
    label->setVisible(!entry.cards.empty());
    if (entry.cards.empty())
        return;
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    const auto fights = [cards](int card) {
        return cards
            && cards->hasFightCardByHeroType(CardBaseDataBase::find(static_cast<unsigned>(card)).heroId());
    };
    const auto found = std::find_if(entry.cards.begin(), entry.cards.end(), fights);
    // The first listed card whose hero is in the line-up wins; otherwise the first of the list is
    // named, which exists because of the return above.
    const bool inLineUp = found != entry.cards.end();
    const auto card = static_cast<unsigned>(inLineUp ? *found : entry.cards.front());
    label->setString(DB::text(Texts::ExclusiveFor, inLineUp ? DB::text(Texts::InLineUp) : std::string(),
        DB::text(CardBaseDataBase::find(card).nameId())));
}

void loadExclusiveHeroes(const DB::BagEquip& equip, UI::KsMultiLabel* label)
{
    if (!label)
        return;
    constexpr unsigned equipCombination = 1;
    const auto row = speCombinationDataBase::find(equip.getResData().equipClass(), equipCombination);
    const auto* wearer = DB::handler<DB::ICardInfoHandler>()->GetFightCard(equip.place);
    // When GetFightCard finds nobody for the place, the wearer is null and every name comes out
    // grey.
    const auto isWearer = [wearer](
                              unsigned heroId) { return wearer && wearer->getResData().heroId() == heroId; };
    const std::string heroes = CardIcon::heroNames(row.cards(), isWearer, "#00FF00", "#888888");
    label->setVisible(!heroes.empty());
    label->setString(DB::text(Texts::ExclusiveHeroes, heroes) + ' '
        + DB::BagEquip::getAttrDesc(equip.getResData(), true)); // what they get instead
}

} // namespace EquipIcon
