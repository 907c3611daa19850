/*
 * Draws a row of seven stars from the single star that a layout holds. The three public loaders
 * differ in the Row they hand to showStars, which hides the layout's star, takes or makes the row
 * node attached to it, and clones missing stars into that node under the tags 0 to 6. Later calls
 * reuse these stars and set their place, grey, visibility and turning anew. Star size and node
 * order are fixed on creation, so one control should keep to one loader.
 */
#include "engine/actions/Action.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/Kestrin/Game/ControllData.h"
#include "game/UIManager/UIManager.h"

namespace CardIcon {

using UI::KsImageControll;

// The row lies beside the layout's star, which keeps it: a screen may have several.
static engine::Node& rowOf(KsImageControll& first, int z)
{
    if (auto* row = dynamic_cast<engine::Node*>(first.attached()))
        return *row;
    // The node goes into the parent of the layout's star and is not moved, so positions taken from
    // that star fit its children unchanged.
    const auto row = engine::make<engine::Node>();
    row->tint().setPassesOn(true);
    first.attach(row);
    first.parent()->add(row, z);
    return *row;
}

struct Row {
    float step;
    int before; // how many stars stand left of the layout's one when the row runs to the right
    float scale; // 0: that of the layout's
    int z;
    bool showsMissing;
    float halfTurn; // seconds
};
constexpr Row small{ 30, 1, 0.7f, 0, false, 0.6f };
constexpr Row fighting{ 52, 1, 0.7f, 0, true, 0.6f };
constexpr Row large{ 52, 0, 0, 200, true, 0.8f };

static engine::RefPtr<KsImageControll> makeStar(const KsImageControll& first, const Row& row)
{
    const auto record = first.coloneControlData();
    record->id = 0; // the screen looks for the layout's own star
    record->children.clear();
    const engine::RefPtr<KsImageControll> star =
        dynamic_cast<KsImageControll*>(UI::UIManager::generateControl(first.parentLayer(), record, {}).get());
    star->setAnchor({ 0.5f, 0.5f });
    if (row.scale > 0)
        star->setScale(row.scale);
    else
        star->setScale(first.scaleX(), first.scaleY());
    return star;
}

static void showStars(unsigned earned, KsImageControll* first, bool toTheRight, const Row& row, Stars* stars)
{
    if (!first || !first->parent())
        return;
    first->setVisible(false);
    engine::Node& node = rowOf(*first, row.z);
    const int all = static_cast<int>(std::tuple_size<Stars>());
    for (int i = 0; i < all; ++i) {
        const bool isEarned = i < static_cast<int>(earned), isShown = isEarned || row.showsMissing;
        if (!node.child(i) && isShown)
            node.add(makeStar(*first, row), 0, i);
        auto* star = node.child<KsImageControll>(i);
        if (!star)
            continue;
        // With a step of 30 and one star before, a row to the right runs from -30 to 150 beside
        // the layout's star, one to the left from 0 to -180.
        const int place = toTheRight ? i - row.before : -i;
        star->setPosition(first->position() + engine::Point{ row.step * static_cast<float>(place), 0 });
        star->setVisible(isShown);
        star->setImageGray(!isEarned);
        // The turn of an earlier call is taken off first, or turns would add up and a row that
        // dropped below seven would keep spinning.
        star->stopActions();
        star->setRotation(0);
        if (static_cast<int>(earned) >= all)
            star->run(engine::repeatForever(engine::rotateBy(row.halfTurn, 180)));
        if (stars)
            (*stars)[i] = isShown ? star : nullptr;
    }
}

void loadStarLevel(unsigned earned, KsImageControll* first, bool toTheRight, Stars* stars)
{
    showStars(earned, first, toTheRight, small, stars);
}

void loadFightCardsStarLevel(unsigned earned, KsImageControll* first, bool toTheRight, Stars* stars)
{
    showStars(earned, first, toTheRight, fighting, stars);
}

void loadLargeStarLevel(unsigned earned, KsImageControll* first, bool toTheRight)
{
    showStars(earned, first, toTheRight, large, nullptr);
}

} // namespace CardIcon
