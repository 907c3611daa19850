/*
 * Lets a new player pick one of three heroes, a sex and a name, and sends the choice to the
 * server. Swipes, taps and buttons turn the carousel; each turn rotates the heroes through slots_
 * and copies the middle one into role_. The name comes from the edit box, which a timer keeps
 * asking the server to fill until a suggestion arrives or the player starts typing. busy_ and
 * turning_ keep input from disturbing a running animation. Once the game is entered, the layer
 * hands over to the main page.
 */
#include "names/RoleChoose.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/IRoleChooseHandler.h"
#include "game/DBManager/interface/LoginMessages.h"
#include "game/GameLogic/LoginScene/CoverWindow.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/messages/NoviceTalk.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/base/ColorText.h"
#include "game/base/ScreenPlace.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/texts/Role.h"

#include <algorithm>

namespace UI {

constexpr float heroScale = 0.3f, kindScale = 3, skillScale = 0.5f;
constexpr float turnSeconds = 0.5f, panelSeconds = 0.2f;
constexpr float namePause = 10, emptyPause = 1;
// A touch counts for the carousel only from the height lowestSwipe upwards. A horizontal way of at
// most shortestSwipe is a tap.
constexpr float lowestSwipe = 400, shortestSwipe = 5, heroWidth = 190;
constexpr AudioCommonType createSound = 3;
constexpr const char* glow = "GuanghuanSprite3";
constexpr engine::Point glowPlace{ 0, 300 };
constexpr engine::Color white{ 255, 255, 255 };

// A place of the carousel; the heroes go round through the three of them.
struct roleStruct {
    ControlId hero = 0;
    engine::Point place;
};

namespace {

// A new player chooses the first hero, a name and a sex.
class RoleChooseLayer : public UILayerBase {
    void onInstall() override;
    void onEnterLayer() override;
    void onButtonClicked(ControlId id, const char* name, int row) override;
    void onCheckButtonClicked(ControlId id, const char* name, bool checked) override;
    void onEditBoxEditingDidBegin(ControlId) override { nameAgain_.stop(); } // he writes one himself
    void onEditBoxEditingDidEnd(ControlId id) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;
    bool onTouchBegin(engine::Point inLayer) override;
    void onTouchEnd(engine::Point inLayer) override;

    void showHeroes();
    void setSelectRoleInfo(ControlId hero);
    void showNamePanel();
    void backToHeroes();
    void showHeroPanel();
    void turn(bool toTheLeft);
    void onTurned();
    void selectSex(int sex);
    void askForName();
    void create();

    DB::IRoleChooseHandler* const roles_ = DB::handler<DB::IRoleChooseHandler>();
    DB::ILoginHandler* const login_ = DB::handler<DB::ILoginHandler>();
    DB::IGuideHander* const guide_ = DB::handler<DB::IGuideHander>();

    enum Slot { Left, Middle, Right };
    // Indexed by Slot. The places stay fixed after showHeroes; only the hero controls move from
    // one entry to another.
    std::array<roleStruct, 3> slots_;
    DB::CreatRloeInfo role_;
    bool busy_ = false; // the panels change
    // A turn is under way, and another would start from places the heroes have not reached yet.
    bool turning_ = false;
    engine::Point touchStart_;
    // Whether it is running also tells if a suggested name is still welcome.
    engine::Timer nameAgain_{ *this }; // while the server is to suggest a name
};

// In the order of Slot and of the card ids from the server. A control keeps its row, and so its
// card, wherever the carousel has carried it.
static constexpr struct {
    ControlId hero;
    Id<KsImageControll> picture, kind, skill;
} cards[] = {
    { RoleChoose::LeftHero, RoleChoose::LeftPicture, RoleChoose::LeftKind, RoleChoose::LeftSkill },
    { RoleChoose::MiddleHero, RoleChoose::MiddlePicture, RoleChoose::MiddleKind, RoleChoose::MiddleSkill },
    { RoleChoose::RightHero, RoleChoose::RightPicture, RoleChoose::RightKind, RoleChoose::RightSkill },
};

void RoleChooseLayer::onInstall()
{
    if (!ENGINE_CHECK(roles_ && login_ && guide_))
        return;
    coverWindow(*getControllById(RoleChoose::Background));
    // This fills slots_, which onEnterLayer needs to find the middle hero.
    showHeroes();
    getEditBoxById(RoleChoose::Name)->setMaxLength(DB::IRoleChooseHandler::longestName);
    selectSex(Base::Female);
    KsControllBase::addBgEff(getControllById(RoleChoose::Glow), 0, glow, glowPlace);
    showNamePanel();
    showCtrlById(RoleChoose::Portrait, true);
}

void RoleChooseLayer::onEnterLayer()
{
    showCtrlById(RoleChoose::Background, true);
    setSelectRoleInfo(slots_[Middle].hero);
    askForName();
    busy_ = false;
}

// --- Heroes -----------------------------------------------------------------------------------------------

void RoleChooseLayer::showHeroes()
{
    const std::vector<unsigned>& ids = login_->getCanChoseCardIds();
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        KsControllBase* hero = getControllById(cards[i].hero);
        // The places are read from the layout before any animation moves the controls.
        slots_[i] = { cards[i].hero, hero->position() };
        hero->setScale(heroScale);
        // With fewer than three ids no card is shown at all, but places and sizes are still set so
        // that the carousel can turn.
        if (ids.size() < slots_.size())
            continue;
        const auto card = CardBaseDataBase::find(ids[i]);
        getImageById(cards[i].picture)->changeImageSprite(card.bigPicture());
        CardIcon::loadSmallAttrType(card.attrType(), getImageById(cards[i].kind), kindScale);
        CardIcon::loadSkill(card.skillId(), getImageById(cards[i].skill), skillScale);
    }
}

void RoleChooseLayer::setSelectRoleInfo(ControlId hero)
{
    // The index comes from the control, not from its present slot, so it still fits the id list
    // after any number of turns.
    const auto index = std::ranges::find(cards, hero, [](const auto& card) { return card.hero; }) - cards;
    const std::vector<unsigned>& ids = login_->getCanChoseCardIds();
    if (ids.size() < slots_.size())
        return;
    const auto card = CardBaseDataBase::find(ids[static_cast<std::size_t>(index)]);
    // An unknown card leaves role_ and the texts as they were for the hero before.
    if (!card)
        return engine::log(engine::LogLevel::Error, "选择的角色不存在！！！！！！");
    role_.cardId = static_cast<int>(card.id());
    changeImageById(RoleChoose::Portrait, card.bigPicture());
    setLabelString(RoleChoose::HeroName, DB::text(card.nameId()));
    setLabelString(RoleChoose::HeroDescription, DB::text(card.descriptionId()));
}

bool RoleChooseLayer::onTouchBegin(engine::Point inLayer)
{
    touchStart_ = inLayer;
    // The offset is added before the comparison, so the limit does not apply to the raw layer
    // coordinate.
    return !busy_ && inLayer.y + Base::getYOffset() >= lowestSwipe;
}

void RoleChooseLayer::onTouchEnd(engine::Point inLayer)
{
    // Positive when the finger moved left: from x 500 to x 300 gives 200, and the heroes turn to
    // the left.
    const float way = touchStart_.x - inLayer.x;
    if (turning_)
        return;
    if (std::abs(way) > shortestSwipe)
        return turn(way > 0);
    // A tap on a hero at the side brings him to the middle.
    const float side = inLayer.x - slots_[Middle].place.x;
    // Half a hero's width, 95, separates the middle from the sides. With the middle at 320, a tap
    // at 450 is 130 away and brings the right hero in.
    if (std::abs(side) > heroWidth / 2)
        turn(side > 0);
}

// The outer hero goes round behind the others.
void RoleChooseLayer::turn(bool toTheLeft)
{
    // Stays set for the whole way of the outer hero, two steps of half a second, though the other
    // two arrive after the first.
    turning_ = true;
    KsControllBase::hideBgEff(getControllById(RoleChoose::Glow));
    // In a turn to the left, the hero at the left leaves and reappears at the right.
    const Slot first = toTheLeft ? Left : Right, last = toTheLeft ? Right : Left;
    getControllById(slots_[first].hero)
        ->run(engine::sequence({ engine::scaleTo(turnSeconds, 0), engine::place(slots_[last].place),
            engine::scaleTo(turnSeconds, heroScale), engine::call(this, &RoleChooseLayer::onTurned) }));
    // The two others each slide one place: from the middle to the freed side, and from the far
    // side to the middle.
    for (const auto& [from, to] : { std::pair(Middle, first), std::pair(last, Middle) })
        getControllById(slots_[from].hero)
            ->run(engine::together(
                { engine::scaleTo(turnSeconds, heroScale), engine::moveTo(turnSeconds, slots_[to].place) }));

    // The animations above looked up their controls by the old order, so the swap has to follow
    // them. Turning A, B, C to the left puts B at the left, then C in the middle and A at the
    // right.
    const ControlId gone = std::exchange(slots_[first].hero, slots_[Middle].hero);
    slots_[Middle].hero = std::exchange(slots_[last].hero, gone);
    // The texts and the chosen card change at once, without waiting for the animation.
    setSelectRoleInfo(slots_[Middle].hero);
}

void RoleChooseLayer::onTurned()
{
    turning_ = false;
    KsControllBase::addBgEff(getControllById(RoleChoose::Glow), 0, glow, glowPlace);
}

// --- Panels -----------------------------------------------------------------------------------------------

void RoleChooseLayer::showNamePanel()
{
    showCtrlById(RoleChoose::HeroPanel, false);
    showCtrlById(RoleChoose::NamePanel, true);
}

void RoleChooseLayer::showHeroPanel()
{
    // Ends the change begun in backToHeroes and opens the layer to input again.
    busy_ = false;
    showCtrlById(RoleChoose::HeroPanel, true);
    showCtrlById(RoleChoose::NamePanel, false);
}

// The heroes drop in again, one panel makes room for the other.
void RoleChooseLayer::backToHeroes()
{
    using engine::moveTo, engine::place, engine::Point;
    // Blocks buttons and new touches until showHeroPanel runs. The positions read below are
    // therefore the resting ones and not those of a panel on its way.
    busy_ = true;
    for (const Slot slot : { Middle, Left }) {
        // The three moves take 0.1, 0.05 and 0.05 seconds, together just panelSeconds.
        const Point home = slots_[slot].place;
        getControllById(slots_[slot].hero)
            ->run(engine::sequence({ moveTo(0.1f, home + Point{ 0, 1110 }),
                moveTo(0.05f, home + Point{ 0, 960 }), moveTo(0.05f, home) }));
    }
    KsControllBase* panel = getControllById(RoleChoose::HeroPanel);
    Point home = panel->position();
    // The panel is placed below its home before it is shown, so it does not flash at the final
    // position. It rises past home, dips under it and ends exactly there.
    panel->run(engine::sequence({ place(home - Point{ 0, 480 }), engine::show(),
        moveTo(0.1f, home + Point{ 0, 50 }), moveTo(0.05f, home - Point{ 0, 50 }), place(home) }));
    panel = getControllById(RoleChoose::NamePanel);
    home = panel->position();
    // Once hidden, the panel goes back to its home, so that showNamePanel only has to make it
    // visible.
    panel->run(engine::sequence({ moveTo(0.05f, home + Point{ 0, 50 }), moveTo(0.1f, home - Point{ 0, 480 }),
        engine::hide(), place(home) }));
    // Both panels are done after 0.15 seconds, so this settles their visibility when they are at
    // rest.
    delayToCallFun(panelSeconds, { this, &RoleChooseLayer::showHeroPanel });
}

void RoleChooseLayer::onButtonClicked(ControlId id, const char*, int)
{
    if (busy_)
        return;
    switch (id) {
    case RoleChoose::TurnLeft:
    case RoleChoose::TurnRight:
        // The right button turns the heroes to the left, as a tap on the right hero does. During a
        // turn the press is dropped.
        return turning_ ? void() : turn(id == RoleChoose::TurnRight);
    case RoleChoose::Choose:
        return showNamePanel();
    case RoleChoose::Back:
        return backToHeroes();
    case RoleChoose::Suggest:
        return askForName();
    case RoleChoose::Create:
        return create();
    }
}

void RoleChooseLayer::onCheckButtonClicked(ControlId id, const char*, bool checked)
{
    // Only the box being checked decides; the report of an unchecked one is ignored.
    if (checked)
        selectSex(id == RoleChoose::Man ? Base::Male : Base::Female);
}

// Half white, to be read on the dark plate.
static engine::Color colorOfSex(int sex)
{
    const engine::Color color = Base::getNameColorBySexType(sex);
    // The sum is formed as int and so does not overflow the byte: 55 becomes 155, and 255 stays
    // 255.
    const auto lighter = [](std::uint8_t part) { return static_cast<std::uint8_t>((part + 255) / 2); };
    return { lighter(color.r), lighter(color.g), lighter(color.b) };
}

void RoleChooseLayer::selectSex(int sex)
{
    static constexpr struct {
        int sex;
        Id<KsCheckButton> button;
        Id<KsLabelControll> text;
    } choices[] = {
        { Base::Male, RoleChoose::Man, RoleChoose::ManText },
        { Base::Female, RoleChoose::Woman, RoleChoose::WomanText },
    };
    role_.gender = sex;
    for (const auto& choice : choices) {
        const bool chosen = choice.sex == sex;
        setCheckButtonStatus(choice.button, chosen);
        // The chosen button is disabled so that a second tap cannot uncheck it and leave no sex
        // selected.
        enableCtrlById(choice.button, !chosen);
        getLabelById(choice.text)->setColor(chosen ? colorOfSex(sex) : white);
    }
}

// Until one has come: nobody else restores a line that the player has given up.
void RoleChooseLayer::askForName()
{
    roles_->requestRandRoleName();
    // Each run asks and sets the timer anew, so the request repeats every 10 seconds until the
    // timer is stopped.
    nameAgain_.once(namePause, [this](float) { askForName(); });
}

void RoleChooseLayer::onEditBoxEditingDidEnd(ControlId)
{
    // An empty box gets a suggestion after one second. If something was written, the timer stays
    // stopped and the name is kept.
    if (getEditBoxById(RoleChoose::Name)->getContent().empty()) // he wants none of his own
        nameAgain_.once(emptyPause, [this](float) { askForName(); });
}

void RoleChooseLayer::create()
{
    role_.name = getEditBoxById(RoleChoose::Name)->getContent();
    // Spaces are removed everywhere, not only at the ends, before the test: "A B" is sent as "AB",
    // and a name of spaces counts as empty.
    std::erase(role_.name, ' ');
    if (role_.name.empty())
        return screens().showMovingText(DB::text(Texts::RoleNameEmpty));
    roles_->requestCreateRole(role_);
    // Back is locked as well, so the player cannot return to the heroes while the request is on
    // its way.
    lockUntil({ RoleChoose::Create, RoleChoose::Back }, { DB::GameEntered });
    AudioVarnInstance::shareInstance()->playCommonMusic(createSound);
}

bool RoleChooseLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    switch (msg->id) {
    case DB::RoleNameSuggested:
        // A suggestion that arrives after the player began to write finds the timer stopped and
        // does not overwrite his text.
        if (nameAgain_.running())
            getEditBoxById(RoleChoose::Name)->setString(roles_->getCommendName());
        nameAgain_.stop();
        return true;
    case DB::GameEntered:
        // Both flags are set before the main page opens, so they already hold when it is built.
        guide_->setNewFlag(true);
        noviceTalkFinished = false;
        showUI(PageCenterMenu);
        return true;
    }
    return false;
}

} // namespace

REGISTER_LAYER("RoleChoose", RoleChooseLayer)

} // namespace UI
