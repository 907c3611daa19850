#pragma once

#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ShopRecords.h"
#include "game/GameLogic/gates/LostAnswers.h"
#include "game/UILayer/Screen.h"

namespace UI {

// What the pop-ups of equipment and of formulas have in common: the price in whichever shop opened them, and
// the purchase.
class ShopItemLayer : public ModelLayerBase {
protected:
    struct Controls {
        ControlId buy, shortOfHonour, shortOfLevel; // one of them is there
        ControlId price, honour, merit, gold;
    };
    explicit ShopItemLayer(const Controls& ids)
        : ids_(ids)
    {
    }
    virtual const DB::ArenaShopData* arenaGood(unsigned short index) const = 0;

    void onLayerShow(engine::Object* shop, engine::Object* place) override;
    void onButtonClicked(ControlId id, const char* name, int row) override;
    void askAnew() override { closeAfterLoss(*this); }
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

    DB::IArenaHandler* const arena_ = DB::handler<DB::IArenaHandler>();

private:
    const DB::ArenaShopData* arenaGood() const { return arenaGood(static_cast<unsigned short>(shop_)); }
    DB::EquipInfoData offer() const;
    void showArenaOffer();
    void buy();
    void buyInWar();

    const Controls ids_;
    int shop_ = 0; // a ShopCode, or the index of the arena's good
    int place_ = 0; // in the other shops
    DB::EquipInfoData shown_; // that the player agrees to
};

} // namespace UI
