/*
 * Runs the scrolling map of the camp war on a page that owns the controls. create must come first,
 * as it builds the scroll view and works out which points can be attacked from where. After that
 * the fort list in the activity handler is the source of everything shown: onFortsArrived sets the
 * protection countdowns and calls refresh, which repaints the points that changed and then the
 * shops. Arrays here count points from 0, while table rows and fort numbers start at 1.
 */
#include "game/GameLogic/MainMenuScene/WarField/WarMap.h"

#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/motion/ClientSprite.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/UIManager/UIManager.h"
#include "game/base/ScreenPlace.h"
#include "game/base/TimeText.h"
#include "names/WarField.h"
#include "names/tables/attackbaseBase.h"
#include "names/texts/People.h"

#include <algorithm>
#include <sstream>

namespace UI {

constexpr engine::Size viewSize{ 640, 960 }, mapSize{ 1280, 960 };
// Both effects hang on the button of a point and are found again by their tags, so the two tags
// must differ.
constexpr int behindEverything = -13, targetTag = 400, clashTag = 4000, overTower = 100;
constexpr float scrollSeconds = 0.5f, markerScale = 0.375f;
constexpr engine::Point towerTop{ 0, 30 }, besideTower{ -50, 40 };

// To be called once. A second call would enter each neighbour again, and scrollTo and setOpen use
// the view that is made here.
void WarMap::create()
{
    view_ = engine::make<engine::ScrollView>(viewSize);
    view_->setDirection(engine::ScrollDirection::Horizontal);
    view_->setContentSize(mapSize);
    view_->setBounces(false);
    engine::touches().setPriority(*view_, getCtrlPriorityByLayer(page_.getLayerType()));
    const engine::Point corner = Base::toWin({}); // in windows of another shape
    view_->setPosition(corner);
    page_.addChildToLayer(view_, behindEverything);
    KsControllBase* map = page_.getControllById(WarField::Map);
    // The view was moved by the corner, so the map goes back by as much and stays where the page
    // had it.
    map->setPosition(map->position() - corner);
    view_->add(map);

    // Turns the table round. If row 1 lists "3;7", points 2 and 6 each get point 0 as a place they
    // can be attacked from.
    for (const auto row : attackbaseBase::all()) {
        std::istringstream forts(row.neighbours());
        // A part that is no number reads as 0, and 0 - 1 wraps to the largest size_t. The one test
        // against points thus drops it along with numbers that are too high.
        for (std::string fort; std::getline(forts, fort, ';');)
            if (const auto point = static_cast<std::size_t>(std::atoi(fort.c_str())) - 1; point < points)
                neighbours_[point].push_back(row.point() - 1u);
    }
}

// --- Who holds what ---------------------------------------------------------------------------------------

const DB::WarFieldTowersInfo* WarMap::fort(std::size_t point) const
{
    const auto& forts = war_->getWarFieldTowersInfo();
    // The pointer leads into the handler's list, so it is fetched anew at each use and not kept.
    return point < forts.size() ? &forts[point] : nullptr;
}

bool WarMap::isOwn(std::size_t point) const
{
    const unsigned camp = war_->getEnterWarFieldPlayerInfo().team;
    // Without the test for NoCamp, a player who has not chosen yet would own each fort whose team
    // is 0.
    return camp != NoCamp && fort(point) && fort(point)->team == camp;
}

bool WarMap::isReached(std::size_t point) const
{
    // One neighbour held by his camp is enough.
    return std::ranges::any_of(
        neighbours_[point], [this](std::size_t neighbour) { return isOwn(neighbour); });
}

// --- Points -----------------------------------------------------------------------------------------------

void WarMap::onFortsArrived()
{
    // Stops at the first fort the server has not told of, so fort(point) is never null inside the
    // loop.
    for (std::size_t point = 0; point < points && fort(point); ++point) {
        const unsigned left = fort(point)->defence_cdtime;
        page_.showCtrlById(WarField::Protection[point], left > 0);
        if (left == 0) {
            // isProtected asks whether this countdown runs, so hiding the sign alone would not end
            // the protection.
            protections_[point].stop();
            continue;
        }
        protections_[point].startFor(
            wholeSeconds(left),
            [this, point](unsigned seconds) {
                page_.setLabelString(WarField::ProtectedFor[point], Base::SecondsToMinuteSecond(seconds));
            },
            [this, point] { page_.showCtrlById(WarField::Protection[point], false); });
    }
    refresh();
}

void WarMap::refresh()
{
    // The state last painted starts with a camp and a people count of -1, so the first refresh
    // normally paints each known point. Later a point is painted only if its camp, its people or
    // its being a target changed.
    for (std::size_t point = 0; point < points && fort(point); ++point)
        if (const Shown now = stateOf(point); now != shown_[point]) {
            paint(point, now);
            shown_[point] = now;
        }
    showShops();
}

WarMap::Shown WarMap::stateOf(std::size_t point) const
{
    const DB::EnterWarFieldInfo& war = war_->getEnterWarFieldInfo();
    const long long people = point == firstBase ? war.team1num
        : point == secondBase                   ? war.team2num
                                                : fort(point)->player_n;
    // A target is a point next to his own camp's, not yet held by it and not a base. Taking one
    // point can therefore change the state of its neighbours, which is why refresh looks at them
    // all.
    return { fort(point)->team, people, !isBase(point) && !isOwn(point) && isReached(point) };
}

void WarMap::paint(std::size_t point, const Shown& now)
{
    KsControllBase* button = page_.getControllById(WarField::Point[point]);
    // The number of the camp ends the picture's name: camp 2 gives WarFieidTower2.
    IconParts::setPicture(
        page_.getImageById(WarField::Tower[point]), "WarFieidTower" + std::to_string(now.camp));
    page_.setLabelString(WarField::People[point], DB::text(Texts::PeopleAt, now.people));
    // A point is also repainted when only its people changed. The test for the tag keeps a second
    // effect from being laid over the first.
    if (!now.isTarget)
        button->removeChild(targetTag);
    else if (!button->child(targetTag))
        playClientSprite(*button, "Attack2", towerTop, overTower, targetTag);
}

// A point opens its shop to the camp that holds it.
void WarMap::showShops() const
{
    for (std::size_t point = 0; point < points; ++point) {
        const unsigned shop = attackbaseBase::find(static_cast<unsigned>(point) + 1).shop();
        // Shops are numbered from 1 and 0 means none. The upper test keeps a number from the table
        // inside the array of buttons.
        if (shop > 0 && shop <= std::size(WarField::Shop))
            page_.showCtrlById(WarField::Shop[shop - 1], isOwn(point));
    }
}

void WarMap::choose(std::size_t point)
{
    KsControllBase* frame = page_.getControllById(WarField::Chosen);
    frame->setVisible(true);
    frame->setPosition(page_.getControllById(WarField::Point[point])->position());
}

void WarMap::showMarker(unsigned fort)
{
    KsImageControll* marker = page_.getImageById(WarField::Marker);
    const DB::CardInfo* card = DB::handler<DB::ICardInfoHandler>()->GetCaptainCard();
    // The marker is hidden for fort 0, for a number beyond the map and when there is no captain,
    // so the card and the index below are valid.
    marker->setVisible(fort > 0 && fort <= points && card);
    if (!marker->visible())
        return;
    marker->setPosition(page_.getControllById(WarField::Point[fort - 1])->position() + besideTower);
    CardIcon::clearCardIcon(marker, markerScale);
    CardIcon::loadCardIcon(*card, marker, markerScale);
}

void WarMap::playClash(unsigned fort)
{
    if (fort == 0 || fort > points)
        return;
    KsControllBase* button = page_.getControllById(WarField::Point[fort - 1]);
    const auto clash = UIManager::loadAnimateWithClientSpriteConfig("Attack1");
    // One clash at a time for each point: while the last one is still there, a new one is dropped.
    if (!clash || button->child(clashTag))
        return;
    // The sprite takes itself off the button when done, which frees the tag for the next clash.
    clash->setCallbackHandler([](engine::Node* done, const std::string&, int) { done->remove(); });
    clash->start(false);
    button->add(clash, overTower, clashTag);
}

// --- Scrolling --------------------------------------------------------------------------------------------

void WarMap::scrollTo(Side side)
{
    // The map is 1280 wide and the view 640, so the way is 640: left is 0, the middle -320 and
    // right -640.
    const float way = mapSize.width - viewSize.width;
    view_->glideTo({ side == Side::Left ? 0 : side == Side::Right ? -way : -way / 2, 0 }, scrollSeconds);
}

void WarMap::scrollToFort(unsigned fort)
{
    const unsigned own = war_->getEnterWarFieldPlayerInfo().team;
    // The number of a camp is also that of its base. For fort 0 a player of camp 2 is taken to
    // fort 2 on the right; one without a camp stays at 0 and gets the middle.
    switch (fort == 0 ? own : fort) {
    case 1:
    case 3:
    case 7:
    case 9:
        return scrollTo(Side::Left);
    case 2:
    case 4:
    case 8:
    case 10:
        return scrollTo(Side::Right);
    }
    scrollTo(Side::Middle);
}

void WarMap::setOpen(bool open)
{
    // Scrolling and buttons are switched together, so a closed map can neither be moved nor
    // clicked at a point or shop.
    view_->setTouchScrolls(open);
    for (const auto button : WarField::Point)
        page_.enableCtrlById(button, open);
    for (const auto button : WarField::Shop)
        page_.enableCtrlById(button, open);
}

} // namespace UI
