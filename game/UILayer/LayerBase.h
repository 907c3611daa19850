#pragma once

#include "engine/draw/Node.h"
#include "engine/input/Touches.h"
#include "game/UILayer/ButtonLocks.h"
#include "game/UILayer/LayerType.h"
#include "game/UILayer/ListContent.h"
#include "game/UIManager/KsControllBase.h"
#include "game/base/NotificationManager.h"
#include "game/base/NotifyNodeDelegate.h"

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <vector>

namespace engine {
class Canvas;
}

namespace UI {

class BaseScene;

// Base of every screen: a node whose controls are built from the layout of its name. A screen derives from
// one of UILayerBase (a page), ModelLayerBase (a pop-up) and ShadowLayerBase (a bar), overrides the hooks
// below and calls the base's first. It may destroy itself, its scene or any control in each of them.
class LayerBase : public engine::Node,
                  public engine::TouchListener,
                  public ControlAccess,
                  public NotifyNodeDelegate,
                  public ObserverProtocol {
public:
    LayerBase();

    // --- What screens do --------------------------------------------------------------------------------
    // Pages (see data/screens/pages.txt) and pop-ups. All of these take effect in the next frame; of several
    // pages the last one opens. The arguments reach onLayerShow of what is shown.
    // An answer moves only the opening that has asked: while a layer hears of one that came too late for that,
    // it opens no page and doesn't close itself. Only what names a layer still works.
    static void showUI(int page, const Base::Argument& first = {}, const Base::Argument& second = {});
    // Back to the page from which the player came, or to one that he has passed before. Nothing else goes
    // back: a page that showUI opens leads back here, also when he had been on it already.
    static void leavePage();
    static void leavePage(int to);
    // The same as showUI, but a page that is open already opens anew, as the mall does to sell gold.
    static void showGotoMallChongZhiUI(
        int page, const Base::Argument& first = {}, const Base::Argument& second = {});
    static void showLayer(
        const std::string& name, const Base::Argument& first = {}, const Base::Argument& second = {});
    static void hideLayer(const std::string& name);
    static void destroyLayer(const std::string& name);
    void hideMyself();
    void destroyMyself();
    // What a button that `closes` does after its click; a screen may have more to do.
    virtual void close();
    // What else a layer may ask of its scene (see LayerEvent).
    void sendParantEvent(int event, const Base::Argument& first = {}, const Base::Argument& second = {});

    // Controls, besides those of ControlAccess. A list makes its cells itself: of the one that they are copied
    // from there is only the record (see findRecord).
    KsControllBase* getControllById(ControlId id) const override;
    // Takes effect on the check button, not on its group, and calls no hook.
    void setCheckButtonStatus(Id<KsCheckButton> id, bool checked);
    // As if the player had touched the tab.
    void tablistSelected(Id<KsTabList> tabList, int index);

    // Lists: what they show (see ListContent.h), and all of them anew after a change.
    void setList(Id<KsTableView> table, ListContent content);
    void reloadLists();
    // What a row showed is gone: it leaves to the left, then the list is loaded anew. Where the list knows the
    // ids of its things (see ListContent), others may have gone since it was loaded.
    void slideRowOut(Id<KsTableView> table, int row, engine::Callback<> gone = {});
    void slideOut(Id<KsTableView> table, unsigned id, engine::Callback<> gone = {});
    // Scrolls a list until the row is in view.
    void showTableViewCellAtIndex(Id<KsTableView> table, int row, bool animated);
    // Scrolls a list to the page that begins before its present place, or to the next one.
    void onSetPageGroup(bool forward, Id<KsTableView> table, float pageWidth);
    // Nodes beside the controls.
    void addChildToLayer(engine::RefPtr<engine::Node> node, int z = 0, int tag = noTag);
    engine::Node* getChildNodeByTag(int tag) const;
    void removeChildFromLayer(int tag);
    void delayToCallFun(float seconds, engine::Callback<> function);

    // One tap pays once: a button that has asked the server for anything but a mere question (see
    // IDBHandler::query), at once or after `ask`, waits for the answer, in a list that of the same row alone.
    // Whoever leaves and comes back, or has lost the answer with the line, finds it locked until the page has
    // heard how things stand.
    //
    // Where that is not right, the screen says so after the request: these buttons, in all rows, wait for one of
    // the messages, unless it came of an earlier request, or for a refusal. Without a message they only wait
    // until a double click is over. Nothing is locked when nothing was asked.
    //
    //     arena_->requestFighterInfo(player, false);
    //     lockUntil(Arena::Fight, { DB::FightersArrived }); // one fight at a time
    void lockUntil(const ControlIds& buttons, std::initializer_list<int> messages);
    // The same for a button whose answer opens the pop-up or page that shows it, if the player is still here.
    //
    //     arena_->requestMyGuards();
    //     openWith(Arena::ShowGuards, DB::GuardsArrived, "ArenaGuard");
    void openWith(ControlId button, int message, const std::string& layer);
    // Whether a button waits for an answer that will still come. One that was lost holds no news back.
    bool isLocked(ControlId id) const;

    // A question that is answered where it is asked, unless the screen is gone by then. Whoever says no is
    // left in peace. What else a box can ask stands at UI::Question.
    //
    //     ask(DB::text(Texts::SellAsk), [this] { cards_->requestSell(card_); });
    void ask(const std::string& question, engine::Callback<> agreed,
        unsigned buttons = BoxOk | BoxCancel | BoxClose);

    // Moves a control with its events to another layer, or to another node of this one.
    KsControllBase* acquireControl(ControlId id, engine::Node& to, LayerBase* layer);
    void acquireControl(KsControllBase& control);
    // Ends a control and all inside.
    void removeControl(KsControllBase& control);
    // Gives free ids to the controls of a copied record whose ids the layer uses already, before further
    // controls are made from it. False when there was none for some of them.
    bool checkValidCtrlId(ControllData& copy);
    engine::Node* getCurTrackNode() const { return trackNode_.get(); }
    void clearTrackNode();
    // What the running scene shows now.
    static engine::RefPtr<engine::Canvas> saveScreen();

    const std::string& layerName() const { return name_; }
    LayerType getLayerType() const { return type_; }
    BaseScene* GetParentScene() const { return scene_.get(); }

    // --- What the scene does ----------------------------------------------------------------------------
    // The screen of that name, with its controls, in the scene.
    static engine::RefPtr<LayerBase> createLayerWithName(
        const std::string& name, BaseScene* scene, ControlRecord record);
    virtual void initLayer(const std::string& name, BaseScene* scene, ControlRecord record);
    void install();
    void unInstall();
    void showLayer();
    // Ends the screen at once: everything that it held is given back.
    void hideLayer();
    // For the few that stay in their scene while they are hidden.
    void onHideLayerSelf(bool hide);
    void unInitLayer();
    bool getIsVisible() const { return visible(); }
    bool getIsUnInstall() const { return !installed_; }

    // Kept: a page that clears the others leaves it. Alone: showing it ends the others.
    enum ShowStyle { StyleKept, StyleNormal, StyleAlone };
    int getShowStyle() const { return showStyle_; }
    // Another layer that may hold back the events of this one's controls.
    void setEventFilter(LayerBase* filter) { filter_ = filter; }

    // --- What controls report ---------------------------------------------------------------------------
    void buttonClicked(const KsControllBase& button);
    void buttonDoubleClicked(const KsControllBase& button);
    void buttonKepped(const KsControllBase& button, unsigned count);
    void buttonLeaved(const KsControllBase& button);
    bool buttonTouchBegin(const KsControllBase& button);
    void buttonTouchEnd(const KsControllBase& button);
    void checkButtonClicked(KsCheckButton& button, bool checked);
    void disposeCheckBtnClick(const KsCheckButton& button);
    void tablistSelected(KsTabList& tabList, int index, KsCheckButton& button);
    void scrollValueChanged(ControlId id, int value);
    void sliderValueChanged(ControlId id, float value);
    void editBoxEditingDidBegin(ControlId id);
    void editBoxEditingDidEnd(ControlId id);
    void editBoxTextChanged(ControlId id, const std::string& text);
    void editBoxReturn(ControlId id);
    void textFieldContentChanged(ControlId id, const std::string& text)
    {
        onTextFieldContentChanged(id, text);
    }
    void returnKeyPressed(ControlId id);
    void listControlSelected(
        ControlId list, int row, int column, KsControllBase& control, bool notify = true);
    void listControlDoubleClick(ControlId list, int row, int column, KsControllBase& control);
    void listControlKeeped(ControlId list, int row, int column, KsControllBase& control);
    void listControlLeaved(ControlId list, int row, int column, KsControllBase& control);
    void trackStart(KsControllBase& control, engine::Point inLayer);
    bool willFilterEvent(ControlId id, int first = 0, int second = 0, bool flag = true);
    void addToLayer(KsControllBase& control);
    void forget(const KsControllBase& control);
    // The record of the layout with the id, whether its control was made or not.
    ControlRecord findRecord(ControlId id) const;

    // --- Lists ------------------------------------------------------------------------------------------
    // What setList does not say: rows count from 0.
    virtual int GetTableViewCellsNumber(ControlId table);
    virtual void FillTableViewCellData(ControlId table, KsTableViewCell& cell, int row);
    // The cell of the layout that the row is a copy of; 0 is the list's first.
    virtual ControlId getTableViewCellCtrlId(ControlId /*table*/, int /*row*/) { return 0; }
    // An empty size is that of the cell.
    virtual engine::Size getTableViewCellSize(ControlId /*table*/, int /*row*/) { return {}; }
    // What happens to a list, after its own handling: an offset set here beats the list's own.
    virtual void onTableViewScrolled(ControlId table);
    virtual void onTableViewTouchBegan(ControlId /*table*/, const engine::Touch&) { }
    virtual void onTableViewTouchMoved(ControlId /*table*/, const engine::Touch&) { }
    virtual void onTableViewTouchEnded(ControlId table, const engine::Touch& touch);
    void listLoaded(ControlId table);

    void noteOpening();
    // What the bus brings: it ends locks, and goes on to the screen.
    bool hear(NotificationMsg* msg);
    bool onReceiveNotifyMsg(NotificationMsg*) override { return false; }
    void notifyBoxShow(unsigned short boxId, bool shown) override { onNotifyBoxShow(boxId, shown); }
    void notifyBoxMsg(NotifyData* data) override;

    bool touchBegan(const engine::Touch& touch) override;
    void touchMoved(const engine::Touch& touch) override;
    void touchEnded(const engine::Touch& touch) override;
    void touchCancelled(const engine::Touch& touch) override;

protected:
    friend class BaseScene;

    // Whether the answer that the layer hears of was asked for by others, such as an earlier opening of the
    // same layer, which showed another hero.
    static bool isForOthers() { return isForOthers_; }
    // Whether it is one that askAnew wanted, here or in a handler: what is in view stays in its place.
    static bool isAskedAnew() { return isUpdate_ && !isFirst_; }
    // The same, also for the first such answer that reaches the layer. A list may show what was known before.
    static bool isUpdate() { return isUpdate_; }

    // --- Hooks ------------------------------------------------------------------------------------------
    // Life: init, install, show, enter, and back again.
    virtual void onInit(); // the controls are there, without their pictures' actions
    virtual void onInstall() { }
    virtual void onLayerShow(engine::Object* /*first*/, engine::Object* /*second*/) { }
    virtual void onEnterLayer() { } // on the stage
    virtual void onExitLayer() { }
    virtual void onLayerHide() { }
    virtual void onUnInstall() { }
    virtual void onUnInit() { }
    // The line to the game is back, where answers may be lost, or a new day has begun there: what is shown is
    // asked for anew. What is under way goes on.
    virtual void askAnew() { }

    // Controls. `row` is the row of the list that the button stands in; the name is empty in our layouts.
    virtual void onButtonClicked(ControlId /*id*/, const char* /*name*/, int /*row*/) { }
    virtual void onButtonDoubleClicked(ControlId /*id*/, const char* /*name*/) { }
    virtual void onButtonKepped(ControlId /*id*/, const char* /*name*/, int /*count*/, int /*row*/) { }
    virtual void onButtonLeaved(ControlId /*id*/, const char* /*name*/) { }
    virtual bool onButtonTouchBegin(ControlId /*id*/, const char* /*name*/, int /*row*/) { return true; }
    virtual void onButtonTouchEnd(ControlId /*id*/, const char* /*name*/) { }
    virtual void onCheckButtonClicked(ControlId /*id*/, const char* /*name*/, bool /*checked*/) { }
    virtual void onTablistSelected(ControlId /*tabList*/, int /*index*/, KsCheckButton& /*button*/) { }
    virtual void onScrollValueChanged(ControlId /*id*/, const char* /*name*/, int /*value*/) { }
    virtual void onSliderValueChanged(ControlId /*id*/, const char* /*name*/, float /*value*/) { }
    virtual void onEditBoxEditingDidBegin(ControlId /*id*/) { }
    virtual void onEditBoxEditingDidEnd(ControlId /*id*/) { }
    virtual void onEditBoxTextChanged(ControlId /*id*/, const std::string& /*text*/) { }
    virtual void onEditBoxReturn(ControlId /*id*/) { }
    virtual void onTextFieldIMEChanged(bool /*keyboardShown*/) { }
    virtual void onTextFieldContentChanged(ControlId /*id*/, const std::string& /*text*/) { }
    virtual void onReturnKeyPressed(ControlId /*id*/, const char* /*name*/) { }
    // Controls in the rows of a list that reports for them.
    virtual void onListControlSelected(
        ControlId /*list*/, int /*row*/, int /*column*/, KsControllBase& /*control*/)
    {
    }
    virtual void onListControlDoubleClick(
        ControlId /*list*/, int /*row*/, int /*column*/, KsControllBase& /*control*/)
    {
    }
    virtual void onListControlKeeped(
        ControlId /*list*/, int /*row*/, int /*column*/, KsControllBase& /*control*/)
    {
    }
    virtual void onListControlLeaved(
        ControlId /*list*/, int /*row*/, int /*column*/, KsControllBase& /*control*/)
    {
    }

    // The answer to a message box that named this layer as its delegate.
    virtual void onReceiveNotifyBoxMsg(
        unsigned /*boxId*/, int /*button*/, engine::Object* /*first*/, engine::Object* /*second*/)
    {
    }
    virtual void onNotifyBoxShow(unsigned /*boxId*/, bool /*shown*/) { }

    // Touches beside the controls; claims them when the layout says so.
    virtual bool onTouchBegin(engine::Point inLayer);
    virtual void onTouchMoved(engine::Point previous, engine::Point now);
    virtual void onTouchEnd(engine::Point inLayer);
    virtual void onTouchCancel(engine::Point inLayer) { onTouchEnd(inLayer); }
    virtual void onLayerTouched() { }

    // Dragging: what follows the finger when a control is dragged, or null.
    virtual engine::RefPtr<engine::Node> getTrackNode(KsControllBase& /*control*/) { return nullptr; }
    virtual void onTrackStart(engine::Node& /*node*/) { }
    virtual void onTrackMove(engine::Node& /*node*/) { }
    // Either may be null: nothing was dragged, or it was dropped on nothing.
    virtual void onTrackEnd(engine::Node* /*node*/, KsControllBase* /*target*/) { }

    // Whether an event of another layer's control is held back.
    virtual bool shouldFilterEvent(
        const std::string& /*layer*/, ControlId /*id*/, int /*first*/, int /*second*/, bool /*flag*/)
    {
        return false;
    }
    virtual void onAcquireControl(ControlId /*id*/, KsControllBase& /*control*/) { }

    // Shows a list for the first time, or again with its tab; on a tab without one, no list opens any more.
    virtual void openList(Id<KsTableView> table);

    void onEnter() override { onEnterLayer(); }
    void onExit() override { onExitLayer(); }

    // Selects the touch priorities of the layer and its controls; to be set in the constructor.
    void setLayerType(LayerType type) { type_ = type; }
    void setTouchFlag(bool claims) { claimsTouches_ = claims; }
    void setDragOn(bool on);
    void setCloseOnTouch(bool closes) { closeOnTouch_ = closes; }
    const ControlRecord& layout() const { return record_; }
    int opening() const { return opening_; }

private:
    const ListContent* contentOf(ControlId table) const;
    bool isOnTab(const ListContent& content) const;
    bool isInMovingList(const KsControllBase& control) const;
    const ListContent* listAround(const KsControllBase& control) const;
    int rowThatShows(unsigned id, const KsControllBase& button) const;
    void showListsOfTab(ControlId tabs);
    void showDots(ControlId table, const ListContent& content);
    void showLocks();
    void passLocks();
    bool isShut(const KsControllBase& control) const;
    unsigned thingOf(const KsControllBase& control) const;
    // What a button does: it pays once.
    void act(const ButtonLocks::Tap& tap, const std::function<void()>& action);
    static void openLayer(const std::string& name);
    bool wasAskedByOthers(const NotificationMsg& msg) const;
    bool renumber(ControllData& copy, ControlId& last) const;
    KsControllBase* controlAt(engine::Point inLayer, bool toDropOn) const;
    std::vector<engine::RefPtr<KsControllBase>> controls() const;

    std::string name_;
    engine::WeakPtr<BaseScene> scene_;
    engine::WeakPtr<LayerBase> filter_;
    // Rows of a list repeat the ids of their cell. Controls take themselves out when they end.
    std::multimap<ControlId, KsControllBase*> controls_;
    ControlRecord record_;
    ButtonLocks* locks_ = nullptr;
    std::optional<ButtonLocks::Tap> tap_; // what the player is doing
    engine::Timer locking_{ *this };
    struct Opening {
        ControlId button;
        std::string layer;
    };
    std::map<int, Opening> openWith_; // by message
    unsigned lastBeforeOpening_ = 0;
    unsigned firstAnew_ = 1, lastAnew_ = 0; // what was asked together with askAnew
    std::set<int> heard_; // the messages that have reached it
    static inline bool isForOthers_ = false, isUpdate_ = false, isFirst_ = false;
    std::map<ControlId, ListContent> lists_;
    // While a row slides out, the others still have the numbers of before: none of them may be tapped.
    std::weak_ptr<const KsTableView*> movingList_;
    // The ids of what the rows show that fingers came down on.
    std::map<const KsControllBase*, unsigned> touchedIds_;
    engine::RefPtr<engine::Node> trackNode_;
    LayerType type_ = LayerType::Plain;
    int showStyle_ = StyleNormal, opening_ = 0;
    bool claimsTouches_ = false, installed_ = false, dragOn_ = false, closeOnTouch_ = false;
};

} // namespace UI
