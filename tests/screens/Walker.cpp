#include "tests/screens/Walker.h"

#include "engine/draw/Window.h"
#include "engine/stage/Application.h"
#include "engine/text/Label.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/Kestrin/Sprite/KSSprite.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UILayer/ModelLayerBase.h"
#include "game/UIManager/Controls.h"
#include "game/base/SceneType.h"
#include "names/CardHouse.h"
#include "names/OtherPlayer.h"
#include "names/WarField.h"
#include "tests/screens/Sight.h"
#include "tests/standins/SameLuck.h"

#include <algorithm>
#include <deque>
#include <sstream>

namespace {

constexpr float frame = 1.0f / 30;
constexpr int framesToRest = 40;
constexpr const char* home = "CenterMenu";

} // namespace

Walker::Walker(const char* account, unsigned seed)
    : account_(account)
{
    start();
    useSameLuck(seed);
    engine::window().setFrameSize(160, 240); // nobody looks
    NET::NetManager::getInstance()->unInit(); // it would look for a server
    NET::setNetwork(&network);
    rest(); // the login page forgets the last player
    network.enter(account);
    returnHome();
}

void Walker::pass(int frames)
{
    for (; isHurried_ && frames > 0; --frames)
        stepInHurry();
    for (; frames > 0; --frames) {
        network.pass(frame);
        silence_ -= frame;
        if (silence_ <= 0)
            network.deliver();
        if (!answers_.empty() && lrand48() % 20 == 0)
            hearLateAnswer();
        engine::application().step(frame, false);
    }
}

void Walker::rest()
{
    pass(framesToRest);
}

void Walker::returnHome()
{
    UI::NotificationNode::getInstance()->destroyMsgBoxs();
    if (auto* scene = SceneManager::getInstance()->currentScene())
        for (const std::string& layer : scene->getLayerShowed())
            UI::LayerBase::destroyLayer(layer);
    rest();
    UI::LayerBase::showUI(UI::PageCenterMenu);
    constexpr int longest = 20; // out of a fight it takes a while
    for (int i = 0; i < longest && (i < 2 || place() != home); ++i)
        rest();
}

std::string Walker::place() const
{
    for (const UI::LayerBase* layer : sight::layersInReach())
        if (sight::isBox(*layer))
            return layer->layerName() + " of " + opener_;
        else if (dynamic_cast<const UI::ModelLayerBase*>(layer)
            || UI::UIMapInstance::shareInstance()->getPageOf(layer->layerName()))
            return layer->layerName();
    return "nowhere";
}

std::vector<Walker::Target> Walker::targets() const
{
    std::vector<Target> result;
    for (const sight::Button& each : sight::buttons())
        result.push_back({ { each.layer->layerName(), each.id, sight::isBox(*each.layer) ? opener_ : "" },
            each.point, each.isChoice });
    return result;
}

// Each control by its way down from its layer, so that a new neighbour doesn't shift the others.
static void look(const engine::Node& node, const std::string& way, std::map<std::string, std::string>& shown)
{
    if (!node.visible())
        return;
    std::ostringstream seen;
    const engine::Point place = node.toStage({});
    seen << std::lround(place.x) << ' ' << std::lround(place.y);
    if (const auto* label = dynamic_cast<const engine::Label*>(&node))
        seen << ' ' << label->text();
    if (const auto* control = dynamic_cast<const UI::KsControllBase*>(&node)) {
        seen << ' ' << control->getCtrlIsEnable();
        // A button that was pressed shows a new sprite, but with the same picture.
        if (const Kestrin::KSSprite* sprite = control->getDefaultSprite()) {
            const engine::Picture picture = sprite->getEngineSpriteFrame();
            seen << ' ' << picture.texture.get() << ' ' << picture.area.x << ' ' << picture.area.y;
        }
    }
    if (const auto* choice = dynamic_cast<const UI::KsCheckButton*>(&node))
        seen << ' ' << choice->getCheckState();
    shown[way] = seen.str();
    int index = 0;
    for (const auto& child : node.children())
        look(*child, way + ' ' + std::to_string(index++), shown);
}

Walker::Looks Walker::looks() const
{
    Looks result;
    for (const UI::LayerBase* layer : sight::layers())
        look(*layer, layer->layerName(), result);
    return result;
}

std::set<std::string> Walker::changed(const Looks& before, const Looks& after)
{
    std::set<std::string> result;
    for (const auto& [control, shown] : before)
        if (const auto found = after.find(control); found == after.end() || found->second != shown)
            result.insert(control);
    for (const auto& [control, shown] : after)
        if (!before.contains(control))
            result.insert(control);
    return result;
}

// Something comes of the tap: a request, another picture, a word.
bool Walker::answers(const Target& target)
{
    auto& overlays = *UI::NotificationNode::getInstance();
    overlays.destroy("MovingText");
    const std::string start = place();
    const std::size_t sent = network.sent.size();
    const Looks before = looks();
    TestStage::tap(target.point);
    std::set<std::string> changes;
    for (const int frames : { 3, 10, framesToRest }) {
        pass(frames);
        changes.merge(changed(before, looks()));
    }
    if (network.sent.size() != sent || place() != start || overlays.find("MovingText"))
        return true;
    return !std::ranges::includes(whatMoves(), changes); // by itself: that is no answer
}

std::set<std::string> Walker::whatMoves()
{
    std::set<std::string> idle;
    const Looks before = looks();
    for (int i = 0; i < 3; ++i) {
        rest();
        idle.merge(changed(before, looks()));
    }
    return idle;
}

// An answer can hide behind what moves by itself, but not each time.
bool Walker::isSilent(const Target& target)
{
    constexpr int tries = 3;
    for (int i = 0; i < tries; ++i) {
        const auto shown = targets();
        const auto found = std::ranges::find(shown, target.button, &Target::button);
        if (found == shown.end() || answers(i == 0 ? target : *found))
            return false;
    }
    return true;
}

bool Walker::hasWork(const Place& place) const
{
    return !std::ranges::includes(tapped_, place.buttons);
}

void Walker::giveUp(const Place& place)
{
    tapped_.insert(place.buttons.begin(), place.buttons.end());
}

// By the shortest way that is known to a place with something left to tap.
bool Walker::goToWork()
{
    const std::string start = place();
    std::map<std::string, Button> firstStep; // to each place that is known
    std::deque<std::string> next{ start };
    for (; !next.empty(); next.pop_front()) {
        const std::string at = next.front();
        if (at != start && hasWork(places_[at])) {
            goal_ = at;
            break;
        }
        for (const Button& button : places_[at].buttons)
            if (const auto way = ways_.find(button); way != ways_.end() && way->second != start)
                if (firstStep.try_emplace(way->second, at == start ? button : firstStep[at]).second)
                    next.push_back(way->second);
    }
    if (next.empty())
        return false;
    const Button step = firstStep[goal_];
    const auto shown = targets();
    const auto found = std::ranges::find(shown, step, &Target::button);
    if (found == shown.end()) {
        places_[start].buttons.erase(step); // it is gone
        return true;
    }
    TestStage::tap(found->point);
    rest();
    ways_[step] = place();
    return true;
}

// What runs by itself comes to its end; else a touch beside the buttons closes it, or one of them.
bool Walker::leave()
{
    constexpr int longest = 60;
    const std::string here = place();
    std::map<Button, int> tries;
    for (int i = 0; i < longest && place() == here; ++i) {
        const engine::Size stage = engine::window().designSize();
        const auto shown = targets();
        const auto next =
            std::ranges::min_element(shown, {}, [&](const Target& target) { return tries[target.button]; });
        if (i % 2 == 0 || next == shown.end()) {
            TestStage::tap({ stage.width - 5, stage.height / 2 });
        } else {
            ++tries[next->button];
            TestStage::tap(next->point);
        }
        rest();
    }
    return place() != here;
}

void Walker::walk()
{
    for (;;) {
        const std::string here = place();
        Place& present = places_[here];
        const auto shown = targets();
        for (const Target& target : shown) {
            seen_.insert(target.button.layer);
            present.buttons.insert(target.button);
        }
        if (const auto next = std::ranges::find_if(
                shown, [&](const Target& target) { return !tapped_.contains(target.button); });
            next != shown.end()) {
            tap(*next);
            continue;
        }
        // The rest lies behind other tabs.
        const auto tabs = std::ranges::count_if(shown, &Target::isChoice);
        if (hasWork(present) && tabs > 0 && present.turns++ < 2 * tabs) {
            auto tab = shown.begin();
            for (int i = present.turns % static_cast<int>(tabs); i >= 0; ++tab)
                i -= tab->isChoice;
            TestStage::tap(std::prev(tab)->point);
            rest();
            continue;
        }
        giveUp(present);
        constexpr int longestWay = 20;
        if (++steps_ % longestWay == 0) // the ways that he remembers lead in a circle
            giveUp(places_[goal_]);
        if (steps_ > 2 * longestWay) { // no way that he remembers leads out of it
            steps_ = 0;
            returnHome();
            continue;
        }
        if (goToWork())
            continue;
        if (here == home)
            return; // no way is known to what is left
        if (leave())
            continue;
        deadEnds_.insert(here);
        returnHome();
    }
}

void Walker::tap(const Target& target)
{
    const std::string here = place();
    steps_ = 0;
    tapped_.insert(target.button);
    if (target.button.opener.empty())
        opener_ = target.button.layer + ' ' + std::to_string(target.button.id);
    if (isSilent(target))
        silent_.insert(target.button);
    if (place() != here)
        ways_[target.button] = place();
}

// Numbers out of every range, lists and texts that are too short or too long, and what is missing.
static void makeOdd(Json::Value& value)
{
    static constexpr std::int64_t numbers[] = { 0, 1, -1, 2, 127, 255, 256, 65535, 65536, -32768, 20'000'000,
        4'294'967'295, 1'099'511'627'776 };
    const auto below = [](std::size_t limit) { return static_cast<std::size_t>(lrand48()) % limit; };
    // Down to anything inside.
    if ((value.isArray() || value.isObject()) && !value.empty() && below(8) != 0) {
        auto member = value.begin();
        std::advance(member, below(value.size()));
        return makeOdd(*member);
    }
    if (value.isArray() && below(2) == 0)
        value.resize(static_cast<Json::ArrayIndex>(below(value.size() + 3)));
    else if (value.isNumeric())
        value = static_cast<Json::Int64>(numbers[below(std::size(numbers))]);
    else if (value.isString() && below(2) == 0)
        value = std::string(below(2) * 3000, 'x');
    else
        value = Json::Value();
}

static void makeOdd(practice::Message& message)
{
    for (long changes = lrand48() % 4; changes > 0; --changes)
        makeOdd(message.data);
}

void Walker::confuseServer()
{
    network.spoil = [this](practice::Message& answer) {
        answers_.push_back(answer);
        makeOdd(answer);
    };
}

// Something that was asked long ago, or comes twice.
void Walker::hearLateAnswer()
{
    practice::Message late = answers_[static_cast<std::size_t>(lrand48()) % answers_.size()];
    makeOdd(late);
    DB::DBHandlerManager::getInstance()->onReceiveNetMsg(late.route, late.code, &late.data);
}

// All has come: no button has a reason to wait any more, and the game knows what the server knows.
void Walker::waitForServer()
{
    silence_ = network.delay = 0;
    rest();
    rest(); // what the answers made it ask
    const Json::Value& player = network.session.player->state;
    isInStep_ &= DB::player().getGold() == player["info"]["gold"].asUInt()
        && DB::handler<DB::ICardInfoHandler>()->getAllCardsCount() == player["cards"].size();
    for (const UI::LayerBase* layer : sight::layers())
        sight::visit(*layer, {}, [&](const engine::Node& node, const engine::Rect&) {
            const auto* control = dynamic_cast<const UI::KsControllBase*>(&node);
            if (control && control->isLocked())
                stuck_.insert({ layer->layerName(), control->getControlId(), opener_ });
        });
}

void Walker::tapAround(std::chrono::seconds time)
{
    constexpr unsigned longestPause = 20, patience = 500;
    const auto random = [] { return static_cast<unsigned>(lrand48()); };
    const auto end = std::chrono::steady_clock::now() + time;
    const engine::Size stage = engine::window().designSize();
    const auto anywhere = [&]() -> engine::Point {
        return { static_cast<float>(random() % static_cast<unsigned>(stage.width)),
            static_cast<float>(random() % static_cast<unsigned>(stage.height)) };
    };
    for (unsigned taps = 1; std::chrono::steady_clock::now() < end; ++taps) {
        if (isSlow_ && silence_ <= 0 && random() % 10 == 0) {
            waitForServer();
            silence_ = 3 + static_cast<float>(random() % 28);
        }
        const auto shown = targets();
        if (taps % patience == 0)
            returnHome();
        else if (random() % 10 == 0)
            drag(anywhere(), anywhere());
        else
            TestStage::tap(shown.empty() ? anywhere() : shown[random() % shown.size()].point);
        pass(static_cast<int>(random() % longestPause));
    }
}

// --- In a hurry -------------------------------------------------------------------------------------------

// Where something is bought, raised or asked for.
static constexpr int busyPages[] = { UI::PageCenterMenu, UI::PageCardHouse, UI::PageCardEquipInfo,
    UI::PageEquiphouse, UI::PageFriendMenu, UI::PageMall, UI::PageEscortDestinationMenu, UI::PageArena,
    UI::PageArenaShop, UI::PageConsortia, UI::PageNewTask, UI::PageActivityHall, UI::PageFormation,
    UI::PageMysteriousShop, UI::PageConsortiaDragonCity, UI::PageCardEvolution, UI::PageCardStrength };

// There is nothing to leaf through: they look the same whenever they open.
static constexpr int plainPages[] = { UI::PageCardStrength, UI::PageCardEvolution, UI::PageCardStarStone,
    UI::PageCardAdvance, UI::PageCardReincarnation, UI::PageCardDiscipline, UI::PageTweleReborn,
    UI::PageEscortDestinationMenu };

// Their way back leads to the main menu from wherever, or to the guild.
static constexpr int endPages[] = { UI::PageFormation, UI::PageConsortia, UI::PageConsortiaRank,
    UI::PageConsortiaDragonCity };

// They close by themselves or with a cross, and that leads back, too.
static constexpr int closingPages[] = { UI::PageProposeAndBug, UI::PageContactCustomer, UI::PageGameNotice,
    UI::PagePlayInformation };

// They choose for the page before; nobody wants back to them, nor to a fight.
static constexpr int passedPages[] = { UI::PageLoginLayer, UI::PagePVE, UI::PageCardchangeMenu,
    UI::PageCardStrengthenMenu, UI::PageCardReincarnationMenu, UI::PageEquipchange, UI::PageFormulachange,
    UI::PageFormulaMaterialExchange, UI::PageWarFieldShop };

static std::size_t random(std::size_t limit)
{
    return static_cast<std::size_t>(lrand48()) % limit;
}

static int shownPage()
{
    return UI::UIMapInstance::shareInstance()->getUIByPos(0);
}

static engine::Picture pictureOf(const UI::LayerBase& layer, UI::ControlId button)
{
    const auto* control = layer.getControllById(button);
    const Kestrin::KSSprite* sprite = control ? control->getDefaultSprite() : nullptr;
    return sprite ? sprite->getEngineSpriteFrame() : engine::Picture();
}

void Walker::hurry(unsigned taps)
{
    if (!back_) {
        openPage(UI::PageCardHouse);
        rest();
        back_ = pictureOf(*layer("CardHouse"), CardHouse::Back);
    }
    isHurried_ = true;
    noted_ = network.sent.size();
    for (; taps > 0; --taps)
        hurryOn();
    lookClosely();
    isHurried_ = false;
}

void Walker::hurry(std::chrono::seconds time)
{
    constexpr unsigned patience = 200;
    for (const auto end = std::chrono::steady_clock::now() + time; std::chrono::steady_clock::now() < end;)
        hurry(patience);
}

void Walker::hurryOn()
{
    if (random(30) == 0)
        cutLine();
    if (random(100) == 0)
        losePlace();
    if (random(30) == 0)
        std::ranges::generate(favourites_, [] { return busyPages[random(std::size(busyPages))]; });
    const bool fights = SceneManager::getInstance()->curSceneType() != Base::MainMenuScene;
    if (random(fights ? 20 : 8) == 0)
        openPage(favourites_[random(favourites_.size())]);

    // What he has paid for he wants to see. No way leads to a chooser but from the page that it chooses for.
    const bool waits = isAwaited(wish_.request);
    if (waits && shownPage() != wish_.page && std::ranges::count(passedPages, wish_.page) == 0
        && random(2) == 0)
        openPage(wish_.page);
    if ((std::exchange(wish_.waits, waits) && !waits && random(2) == 0) || random(20) == 0)
        lookClosely();

    std::vector<Target> shown = targets();
    if (shown.empty())
        return pass(10);
    const Target target = choose(std::move(shown));
    constexpr float shortest = 0.6f, longest = 5;
    network.delay = random(4) == 0 ? 0 : shortest + (longest - shortest) * static_cast<float>(drand48());
    const std::size_t payments = network.payments.size();
    const int page = shownPage();
    if (isBack(target.point))
        goBack(target.point);
    else
        target.isChoice ? click(target.point) : clickTwice(target.point);
    if (network.payments.size() > payments)
        wish_ = { target.button, page, network.payments.back().request, true };
    pass(static_cast<int>(3 + random(27)));
    noteWhereHeIs();
}

// He taps again on what he waits for, and likes what has just become possible and what he has done before.
Walker::Target Walker::choose(std::vector<Target> shown)
{
    const auto prefer = [&](const auto& isLiked) {
        if (std::ranges::any_of(shown, isLiked))
            std::erase_if(shown, [&](const Target& each) { return !isLiked(each); });
    };
    std::set<Button> now;
    for (const Target& each : shown)
        now.insert(each.button);
    const std::set<Button> before = std::exchange(possible_, std::move(now));
    if (wish_.waits && random(2) == 0)
        prefer([&](const Target& each) { return each.button == wish_.button; });
    if (random(4) != 0)
        prefer([this](const Target& each) { return isOnPage(each); });
    if (random(2) == 0)
        prefer([&](const Target& each) { return !before.contains(each.button); });
    else if (random(2) == 0)
        prefer([this](const Target& each) { return std::ranges::count(habits_, each.button) > 0; });
    constexpr std::size_t memory = 5;
    const Target& chosen = shown[random(shown.size())];
    habits_.push_back(chosen.button);
    if (habits_.size() > memory)
        habits_.pop_front();
    return chosen;
}

// Not on one of the bars beside it.
bool Walker::isOnPage(const Target& target) const
{
    return dynamic_cast<UI::ModelLayerBase*>(layer(target.button.layer))
        || UI::UIMapInstance::shareInstance()->getPageOf(target.button.layer) != UI::NoPage;
}

void Walker::openPage(int page)
{
    UI::NotificationNode::getInstance()->destroyMsgBoxs();
    UI::LayerBase::showUI(page);
    beLed();
    if (shownPage() != page)
        way_.clear(); // a fight has ended meanwhile, and led him on from there
}

// All back buttons look alike, but for the one in the camp war that joins no camp yet.
bool Walker::isBack(engine::Point point) const
{
    return std::ranges::any_of(sight::buttons(), [&](const sight::Button& each) {
        const engine::Picture picture = pictureOf(*each.layer, each.id);
        const bool looksLikeIt = picture && picture.texture == back_.texture && picture.area.x == back_.area.x
            && picture.area.y == back_.area.y;
        return (looksLikeIt || each.id == WarField::JoinLater)
            && each.layer->getControllById(each.id)->isControlInTouch(point);
    });
}

// It leads to where he came from.
void Walker::goBack(engine::Point point)
{
    noteWhereHeIs();
    const std::vector<int> way = way_;
    const int visit = visit_;
    goesBack_ = true;
    click(point);
    for (int frames = 10; frames > 0 && visit_ == visit; --frames)
        pass(1);
    goesBack_ = false;
    if (visit_ == visit || way.size() < 2 || way_.back() == way[way.size() - 2]
        || std::ranges::count(endPages, way.back()) > 0
        || std::ranges::count(passedPages, way.back()) > 0 // back to the page that they choose for
        || way[way.size() - 2] == UI::PageConsortia // it leads on whoever has left his guild
        // He may have gone on to it, or back by way of "all friends".
        || (way.back() == UI::PageFriendMenu && way[way.size() - 2] == UI::PageAddFriend))
        return;
    const auto nameOf = [](int page) { return UI::UIMapInstance::shareInstance()->getUI(page).front(); };
    surprises_.insert("back leads from " + nameOf(way.back()) + " to " + nameOf(way_.back()) + " instead of "
        + nameOf(way[way.size() - 2]));
}

// At first nothing gets through, and the game doesn't notice.
void Walker::cutLine()
{
    network.isDead = random(2) == 0;
    if (network.isDead)
        pass(static_cast<int>(random(60)));
    network.breakLine();
    pass(static_cast<int>(random(60)));
    network.restoreLine();
    beLed(); // a page that lost its answer may give up
}

// Somebody else plays with his account, while his finger is on a button.
void Walker::losePlace()
{
    constexpr unsigned usedElsewhere = 1;
    const std::string here = place();
    if (const auto shown = targets(); !shown.empty())
        press(shown[random(shown.size())].point);
    network.breakLine();
    NET::NetManager::getInstance()->onSvrRemoveGameConnection(usedElsewhere);
    pass(static_cast<int>(random(3)));
    lift();
    pass(framesToRest);
    if (!layer("loginLayer"))
        surprises_.insert("out of the game, from " + here + ", he stands at " + place());
    cards_.clear();
    network.enter(account_);
    returnHome();
}

// Once it is quiet, the game knows what the server knows, and a page shows it without opening anew.
void Walker::lookClosely()
{
    constexpr float longestWait = 10;
    isHurried_ = false;
    network.pass(longestWait);
    waitForServer();
    if (std::ranges::count(plainPages, shownPage()) > 0) {
        for (const std::string& each : SceneManager::getInstance()->currentScene()->getLayerShowed())
            if (dynamic_cast<UI::ModelLayerBase*>(layer(each)))
                UI::LayerBase::destroyLayer(each);
        constexpr int framesToGrow = 400; // many levels at once
        pass(framesToGrow);
        const int page = shownPage();
        const Looks before = looks();
        UI::LayerBase::showGotoMallChongZhiUI(page);
        rest();
        const std::string& name = UI::UIMapInstance::shareInstance()->getUI(page).front();
        std::set<std::string> changes = changed(before, looks());
        std::erase_if(changes, [&](const std::string& control) { return !control.starts_with(name); });
        if (!std::ranges::includes(whatMoves(), changes))
            surprises_.insert(name + " shows what is not true");
    }
    noteRequests(false);
    isHurried_ = true;
}

static std::string textsIn(const engine::Node& shown)
{
    std::string texts;
    sight::visit(shown, {}, [&](const engine::Node& node, const engine::Rect&) {
        if (const auto* label = dynamic_cast<const engine::Label*>(&node))
            texts += label->text() + '\n';
    });
    return texts;
}

static std::string textsInReach()
{
    std::string texts;
    for (const UI::LayerBase* layer : sight::layersInReach())
        texts += textsIn(*layer);
    return texts;
}

// What stands in the row of a list.
static std::string textsAround(engine::Point point)
{
    std::string texts;
    for (const UI::LayerBase* layer : sight::layersInReach())
        sight::visit(*layer, {}, [&](const engine::Node& node, const engine::Rect&) {
            const auto* row = dynamic_cast<const UI::KsTableViewCell*>(&node);
            if (row && row->isControlInTouch(point))
                texts += textsIn(*row);
        });
    return texts;
}

void Walker::clickTwice(engine::Point point)
{
    constexpr int framesBetween = 3;
    clicked_.clear();
    engine::application().step(0); // lists are filled when they are drawn
    row_ = textsAround(point);
    lookedAt_.clear(); // whom he saw before is shown at once
    click(point);
    pass(framesBetween);
    isBack(point) ? goBack(point) : click(point); // he may be on the next page already
    row_.clear();
}

void Walker::click(engine::Point point)
{
    constexpr std::size_t memory = 20; // longer than an answer takes: some lead to the purchase
    read_.push_back(textsInReach());
    if (read_.size() > memory)
        read_.pop_front();
    noteRequests(false);
    TestStage::tap(point);
    noteRequests(true);
    beLed();
}

// Where the game takes him by itself, before the next answer may. No time passes: a double click stays one.
void Walker::beLed()
{
    for (int frames = 3; frames > 0; --frames)
        engine::application().step(0, false);
    noteWhereHeIs();
}

void Walker::stepInHurry()
{
    network.pass(frame);
    while (hearAnswer())
        noteCards();
    engine::application().step(frame, false);
    noteRequests(false);
    noteWhomHeSees();
}

// What was asked on another page, or on an earlier visit to this one, leaves him where he is.
bool Walker::hearAnswer()
{
    noteRequests(false);
    const int before = visit_;
    const std::string here = page_ ? page_->layerName() : "";
    const bool mayClose = dynamic_cast<const UI::ModelLayerBase*>(page_.get()); // a pop-up takes its time
    if (network.deliver(1) == 0)
        return false;
    beLed();
    if (!network.answered || asked_[*network.answered] == before || visit_ == before || mayClose || !page_
        || page_->layerName() == "PVE") // a fight is paid for
        return true;
    surprises_.insert(
        network.sent[*network.answered].route + " leads from " + here + " to " + page_->layerName());
    return true;
}

bool Walker::isAwaited(std::size_t request) const
{
    return std::ranges::count(network.unanswered, request, &PracticeNetwork::Asked::number) > 0;
}

bool Walker::isSame(std::size_t request, std::size_t other) const
{
    return network.sent[request].route == network.sent[other].route
        && network.sent[request].data == network.sent[other].data;
}

// A chest hides its buttons until it has answered. Whoever opens one more after leaving it gets what lies in both.
static bool isChest(const std::string& route)
{
    return route == "mall.openOneChest" || route == "mall.openTenChest";
}

// Only what he asks for himself may surprise him.
void Walker::noteRequests(bool byHand)
{
    noteWhereHeIs();
    reads_.insert(network.repeated.begin(), network.repeated.end());
    network.repeated.clear();
    for (; noted_ < network.sent.size(); ++noted_) {
        const std::string& route = network.sent[noted_].route;
        if (byHand && route == "otherPlayer.playerInfo")
            lookedAt_ = row_;
        const bool isAsked =
            std::ranges::any_of(network.unanswered, [this](const PracticeNetwork::Asked& each) {
                return each.number < noted_ && isSame(each.number, noted_);
            });
        if (byHand && !reads_.contains(route) && !clicked_.insert(route).second)
            surprises_.insert("a double click asks twice for " + route);
        else if (byHand && !reads_.contains(route) && isAsked && !isChest(route))
            surprises_.insert("he asks again for " + route);
        asked_[noted_] = visit_;
        for (const std::string& each : read_)
            prices_[noted_] += each;
    }
    notePayments();
}

// Each request is paid for once, at a price that he has read, and none while he waits for the same.
void Walker::notePayments()
{
    for (; paid_ < network.payments.size(); ++paid_) {
        const auto& [request, price] = network.payments[paid_];
        const std::string& route = network.sent[request].route;
        const auto read = prices_.extract(request);
        if (read.empty())
            surprises_.insert("he pays twice for one " + route);
        else if (read.mapped().find(std::to_string(price)) == std::string::npos)
            surprises_.insert(route + " takes gold that he was not told of: " + std::to_string(price));
        for (std::size_t i = 0; i < paid_; ++i)
            if (const std::size_t earlier = network.payments[i].request;
                earlier != request && isSame(earlier, request) && isAwaited(earlier) && !isChest(route))
                surprises_.insert("he pays again for " + route);
    }
}

// What is his never leaves his bag, not for a moment.
void Walker::noteCards()
{
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    std::set<unsigned> shown;
    for (unsigned i = 0; const DB::CardInfo* card = cards->getCardInfoByIndex(i); ++i)
        shown.insert(card->autoId);
    for (const unsigned id : cards_)
        if (!shown.contains(id) && network.session.player->card(id))
            surprises_.insert("cards that he has leave his bag");
    cards_ = std::move(shown);
}

void Walker::noteWhereHeIs()
{
    const auto* scene = SceneManager::getInstance()->currentScene();
    const auto& layers = UI::UIMapInstance::shareInstance()->getUI(shownPage());
    UI::LayerBase* page = scene && !layers.empty() ? scene->getLayerByName(layers.front()) : nullptr;
    if (page == page_.get())
        return;
    page_ = page;
    ++visit_;
    if (page)
        noteStep(shownPage());
}

// He goes on to each page, and it stands on his way for its last visit alone, unless he went back to it.
void Walker::noteStep(int page)
{
    constexpr std::size_t longest = 10; // that the game remembers
    if (page == UI::PageCenterMenu)
        way_.clear();
    const int last = way_.empty() ? UI::NoPage : way_.back();
    const bool endsEscort =
        last == UI::PagePVE && (page == UI::PageEscortFriendMenu || page == UI::PageEscortInterceptMenu);
    const bool isReturn = std::exchange(goesBack_, false) || endsEscort
        || (page == UI::PageSetting && std::ranges::count(closingPages, last) > 0);
    if (std::ranges::count(passedPages, last) > 0)
        way_.pop_back();
    const auto before = std::ranges::find(way_, page);
    if (isReturn)
        way_.erase(before == way_.end() ? way_.begin() : before, way_.end());
    else if (before != way_.end())
        way_.erase(before);
    way_.push_back(page);
    if (way_.size() > longest)
        way_.erase(way_.begin());
}

void Walker::noteWhomHeSees()
{
    const UI::LayerBase* other = layer("OtherPlayer");
    if (std::ranges::count(sight::layersInReach(), other) == 0 || lookedAt_.empty())
        return;
    const std::string name = other->getLabelById(OtherPlayer::Name)->getContent();
    if (name.empty() || lookedAt_.find(name) == std::string::npos)
        surprises_.insert("OtherPlayer shows \"" + name + "\" instead of " + lookedAt_);
    lookedAt_.clear();
}
