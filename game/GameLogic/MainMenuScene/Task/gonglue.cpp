/*
 * Shows a menu of categories and, for the chosen one, a list of hints with a button that leads to
 * the right page. Everything goes through open(): it sets the category, gathers its entries from
 * the table and swaps the menu for the list, with category 0 standing for the menu. Back takes the
 * same way in reverse, from the list to the menu and from there out of the book.
 */
#include "names/gonglue.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/gates/Destinations.h"
#include "game/GameLogic/gates/Ways.h"
#include "game/UILayer/Screen.h"
#include "names/tables/GameGuideDataBase.h"
#include "names/texts/Guide.h"
#include "names/texts/Guidebook.h"
#include "names/texts/Task.h"

namespace UI {

constexpr engine::Color reached{ 25, 157, 4 }, tooLow{ 200, 58, 48 };
// By the category; 0 is the menu.
constexpr unsigned titles[] = { Texts::Guidebook, Texts::GuideStronger, Texts::GuideGold, Texts::GuideCards,
    Texts::GuideEquip, Texts::GuideExp, Texts::GuideHonour };
// By the kind of the jump.
constexpr Destination places[] = { Destination::None, Destination::Campaign, Destination::EliteCampaign,
    Destination::Arena, Destination::LineUp, Destination::StrengthenCards, Destination::Enchant,
    Destination::RaiseStars, Destination::StarStones, Destination::Rebirth, Destination::Equipment,
    Destination::MakeEquipment, Destination::Quests, Destination::Recharge, Destination::Chests,
    Destination::AdvanceCards, Destination::SpecialBattles, Destination::MergeCards, Destination::Abyss,
    Destination::HeroTrial, Destination::CampWar };

namespace {

// The guide book: what makes a player stronger or richer, and the way there.
class GameGuideLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        // The menu is a list of one fixed row, whose buttons belong to the layout, so there is
        // nothing to fill in.
        setList(gonglue::Menu, { .count = [] { return 1; }, .fill = [](KsTableViewCell&, int) {} });
        setList(gonglue::Entries,
            { .count = [this] { return static_cast<int>(entries_.size()); },
                .fill = [this](KsTableViewCell& cell, int row) { showEntry(cell, entries_[row]); } });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        onRunUpDownOpenAction();
    }

    // Whoever comes back finds the entries that he left.
    void onLayerShow(engine::Object* category, engine::Object*) override
    {
        open(static_cast<unsigned>(engine::intOf(category)));
    }

    void open(unsigned category)
    {
        category_ = category;
        // Remembered under the name of the layer, outside this object, so that the place in the
        // book can outlive the page.
        UIMapInstance::shareInstance()->tabOf(layerName()) = category;
        // The list shows entries_ by row, so the old category has to go before the new one is
        // gathered.
        entries_.clear();
        for (const auto entry : GameGuideDataBase::all())
            if (entry.category() == category)
                entries_.push_back(entry);
        // titles covers categories 0 to 6, and a caller must keep to these.
        setLabelString(gonglue::TitleText, DB::text(titles[category]));
        showCtrlById(gonglue::Entries, category != 0);
        showCtrlById(gonglue::Menu, category == 0);
        if (category == 0)
            return getTableViewById(gonglue::Menu)->reloadData();
        onRunHouseOpenAction(gonglue::Entries);
    }

    static void showEntry(KsTableViewCell& cell, const GameGuideDataBase& entry)
    {
        // The needed level itself is enough: at level 20 an entry for 20 is open, one for 21 has a
        // disabled button and the other colour.
        const bool isReached = DB::player().getLevel() >= entry.needLevel();
        cell.changeImageById(gonglue::Icon, entry.icon());
        cell.setLabelString(gonglue::Name, DB::text(entry.titleId()));
        cell.setLabelString(gonglue::Text, DB::text(entry.textId()));
        cell.setLabelString(gonglue::Level, DB::text(Texts::TaskNeedLevel, entry.needLevel()));
        cell.getLabelById(gonglue::Level)->setColor(isReached ? reached : tooLow);
        cell.enableCtrlById(gonglue::Go, isReached);
        // An entry with 3 stars shows the controls 0, 1 and 2 and hides the rest; the hiding
        // matters when a cell is filled again for another entry.
        for (unsigned star = 0; star < std::size(gonglue::Star); ++star)
            cell.showCtrlById(gonglue::Star[star], entry.stars() > star);
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        if (id == gonglue::Back)
            return goBack();
        // The kind is checked against the table before it serves as an index: 12 leads to the
        // quests, while 21 or more has no place and does nothing.
        if (id == gonglue::Go && row < static_cast<int>(entries_.size())
            && entries_[row].jumpKind() < std::size(places))
            return goTo(places[entries_[row].jumpKind()]);
        // The buttons lie in the order of the categories but count from 0, so the first one opens
        // category 1.
        for (unsigned category = 1; category <= std::size(gonglue::Category); ++category)
            if (id == gonglue::Category[category - 1])
                return open(category);
    }

    // From the entries to the menu, and from there to where the book lay.
    void goBack()
    {
        // From category 3 the first press opens the menu and the second leaves.
        if (category_ != 0)
            return open(0);
        leaveToProfile();
    }

    unsigned category_ = 0; // 0 while the menu is shown
    std::vector<GameGuideDataBase> entries_;
};

} // namespace

REGISTER_LAYER("gonglue", GameGuideLayer)

} // namespace UI
