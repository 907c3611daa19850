#pragma once

#include "engine/lists/ScrollView.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/UILayer/LayerBase.h"

#include <array>

namespace UI {

// The map of the camp war, which scrolls sideways. Points are counted from 0, their forts from 1. A point is
// painted anew only when something of it changed.
class WarMap {
public:
    static constexpr std::size_t points = 14, firstBase = 0, secondBase = 1, boss = 13;
    enum Camp { NoCamp, Camp1, Camp2, Monsters };
    enum class Side { Left, Middle, Right };

    explicit WarMap(LayerBase& page)
        : page_(page)
    {
    }
    void create();

    static bool isBase(std::size_t point) { return point == firstBase || point == secondBase; }
    // Null when the server has not told of it.
    const DB::WarFieldTowersInfo* fort(std::size_t point) const;
    bool isOwn(std::size_t point) const;
    // From a point of the player's camp.
    bool isReached(std::size_t point) const;
    bool isProtected(std::size_t point) const { return protections_[point].running(); }

    // The list of forts is a new one.
    void onFortsArrived();
    void refresh();
    void choose(std::size_t point);
    void showMarker(unsigned fort); // the player's own card, where he stands on guard
    void playClash(unsigned fort);

    void scrollTo(Side side);
    void scrollToFort(unsigned fort); // 0 is the player's own base
    // Whoever has no camp cannot touch it.
    void setOpen(bool open);

private:
    // What a player sees of a point.
    struct Shown {
        int camp = -1;
        long long people = -1;
        bool isTarget = false;
        bool operator==(const Shown&) const = default;
    };
    Shown stateOf(std::size_t point) const;
    void paint(std::size_t point, const Shown& now);
    void showShops() const;

    LayerBase& page_;
    DB::IActivityHandler* const war_ = DB::handler<DB::IActivityHandler>();
    engine::RefPtr<engine::ScrollView> view_;
    std::array<std::vector<std::size_t>, points> neighbours_; // from where each can be attacked
    std::array<Shown, points> shown_;
    std::array<Countdown, points> protections_;
};

} // namespace UI
