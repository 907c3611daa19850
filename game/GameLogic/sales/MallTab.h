#pragma once

#include "game/DBManager/interface/IMallHandler.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/PartControls.h"

#include <memory>

namespace UI {

// A page that sells something, as its tabs know it.
class MallPage : public UILayerBase {
public:
    using UILayerBase::onRunHouseOpenAction; // lists slide in when what they show arrives
};

// One tab of such a page: a list of what it sells, after a notice and a ranking or rebate for as long as the
// server has them.
class MallTab {
public:
    struct Controls {
        Id<KsTableView> list;
        ControlId good; // the row of what is sold
        const char* banner = nullptr; // of the table of sprites; null keeps the last one

        struct Notice {
            ControlId row;
            NoticeControls controls;
            unsigned type = 0;
        } notice;

        // Prizes for three ranks or tiers, three places for each.
        struct Ranking {
            ControlId row, period, more;
            ControlIds places;
            ThingControls prizes;
            ControlIds take, takeText;
            unsigned page = 0, type = 0; // of its activity
            std::size_t fewestPrizes = 2; // one alone is a chest that has to be opened
        } ranking;
    };

    MallTab(MallPage& page, Controls controls);
    virtual ~MallTab() = default;

    // Asks for what it shows. What it knows from before shows at once.
    void enter();
    virtual void request() = 0;
    virtual void leave() { }
    virtual void back() { } // from what it shows alone

    Id<KsTableView> list() const { return ids_.list; }
    const char* banner() const { return ids_.banner; }
    int rows() const { return hasRows() ? rowOf(goods()) : 0; }
    ControlId rowAt(int row) const;
    // Tells the rows apart, also when what stands before the goods comes or goes.
    unsigned idAt(int row) const;
    void fill(KsTableViewCell& cell, int row);
    void click(ControlId id, int row);
    virtual void hear(const NotificationMsg& msg) = 0;
    // An answer for which the player did not wait: what he paid for is shown all the same.
    virtual void hearLate(const NotificationMsg&) { }
    // The handler keeps the refusal of a purchase to itself.
    static void tellRefusal(const NotificationMsg& msg);
    // Anew, sliding in; at once, when something else stands before the goods; or only what is in view.
    void reload();
    virtual void rearrange();
    void refresh();

protected:
    int rowOf(int good) const { return static_cast<int>(headers_.size()) + good; }
    virtual int goods() const = 0;
    virtual bool hasRows() const { return true; }
    virtual bool showsHeaders() const { return true; }
    virtual ControlId firstRow() const { return 0; } // one that is always there
    virtual void fillFirst(KsTableViewCell&) { }
    virtual void fillGood(KsTableViewCell& cell, int index) = 0;
    virtual void fillRanking(KsTableViewCell& cell, const DB::MallActivity& activity) = 0;
    virtual void clickGood(ControlId id, int index) = 0;
    virtual void clickOther(ControlId /*id*/) { }

    // What is on at the moment, by its page and type, or null.
    const DB::MallActivity* activity(unsigned page, unsigned type) const;
    const DB::MallActivity* ranking() const { return activity(ids_.ranking.page, ids_.ranking.type); }
    static std::string periodOf(const DB::MallActivity& activity);
    static void showPrizes(const std::vector<DB::Thing>& prizes);
    // The prize of a rebate lies in a chest; it opens by itself.
    void showPrizeOf(unsigned chestId) const;

    // Who leads, and whether the player may take the prize of his rank.
    struct Leaders {
        ControlIds names, scores, later;
        ControlId own;
    };
    void showLeaders(KsTableViewCell& cell, const Leaders& ids, const DB::MallActivity& activity) const;

    // Three amounts, and a prize for each that was reached.
    struct Tiers {
        ControlIds texts;
        unsigned text; // with a place for the amount
        ControlId total;
    };
    void showTiers(KsTableViewCell& cell, const Tiers& ids, const DB::MallActivity& activity, long long total,
        const std::vector<std::uint8_t>& taken) const;
    static bool isReached(const DB::MallActivity& activity, int tier, long long total);

    MallPage& page_;
    const Controls ids_;
    DB::IMallHandler* const mall_ = DB::handler<DB::IMallHandler>();

private:
    std::vector<ControlId> headers() const;
    bool hasNotice() const;
    void UpdateNotice(KsTableViewCell& cell) const;
    void onShowCellAwards(KsTableViewCell& cell, const DB::MallActivity& activity) const;

    std::vector<ControlId> headers_; // rows before the goods, as the list shows them
};

} // namespace UI
