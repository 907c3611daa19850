/*
 * Shows the gifts of a new server's first days, each marked as taken, missed or still open, and
 * counts down to the next one. Data that the handler already holds is drawn at once, and the
 * arrival message draws everything again. Gifts and countdown both depend on the current day in
 * the handler's reward data. When the countdown ends, the gifts are requested once more.
 */
#include "names/NewServerGift.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Gift.h"
#include "names/texts/New.h"

namespace UI {

constexpr float giftScale = 0.75f;
constexpr unsigned minute = 60, hour = 60 * minute, day = 24 * hour;
// Indexed by quality minus one: quality 1 takes the first colour and quality 5 the last.
constexpr engine::Color qualityColors[] = { { 255, 255, 255 }, { 255, 12, 0 }, { 0, 132, 255 },
    { 255, 0, 255 }, { 255, 222, 0 } };

namespace {

// Whoever comes in the first days of a new server finds a gift in his mail. The time until the next one runs.
class NewServerGiftLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        // Every place starts hidden, and showGift() uncovers those that have a gift. With fewer
        // gifts than places, the rest stay hidden.
        for (int i = 0; i < places; ++i)
            for (const ControlId id : std::initializer_list<ControlId>{ NewServerGift::Frame[i],
                     NewServerGift::Gift[i], NewServerGift::Name[i], NewServerGift::Day[i] })
                showCtrlById(id, false);
        if (!players_->getDaysRewardGiftInfo().empty())
            showAll(); // until the answer comes
    }

    void showAll()
    {
        showGifts();
        showTime();
    }

    void showGifts()
    {
        const auto& gifts = players_->getDaysRewardGiftInfo();
        for (int i = 0; i < std::min(places, static_cast<int>(gifts.size())); ++i)
            showGift(i, gifts[static_cast<std::size_t>(i)]);
    }

    void showGift(int place, const DB::DaysRewardGiftInfo& gift)
    {
        const bool isTaken = gift.getFlag != 0;
        showCtrlById(NewServerGift::Frame[place], true);
        showThing(*this, { .icon = NewServerGift::Gift[place], .name = NewServerGift::Name[place] }, gift,
            giftScale);
        // A quality outside 1 to 5 leaves the label's colour alone, which also keeps the index
        // within the table.
        if (const unsigned quality = DB::qualityOf(gift); quality >= 1 && quality <= std::size(qualityColors))
            getLabelById(NewServerGift::Name[place])->setColor(qualityColors[quality - 1]);
        setLabelString(NewServerGift::Day[place], DB::text(Texts::GiftDay, gift.day));
        showCtrlById(NewServerGift::Day[place], true);
        showCtrlById(NewServerGift::Taken[place], isTaken);
        // On day 4 an untaken gift of day 2 is missed, while that of day 4 itself isn't yet.
        showCtrlById(NewServerGift::Missed[place], !isTaken && gift.day < players_->getDaysRewardInfo().day);
    }

    void showTime()
    {
        constexpr unsigned reserve = 2 * minute; // until the server has changed the day
        const auto comesLater = [this](const DB::DaysRewardGiftInfo& gift) {
            return gift.day > players_->getDaysRewardInfo().day;
        };
        // Without a gift for a later day there is nothing to wait for, so the time is hidden and
        // no countdown starts.
        const bool goesOn = std::ranges::any_of(players_->getDaysRewardGiftInfo(), comesLater);
        showCtrlById(NewServerGift::Left, goesOn);
        if (!goesOn)
            return;
        left_.startFor(
            wholeSeconds(players_->getDaysRewardInfo().diffTime) + reserve,
            [this](unsigned seconds) {
                // Each remainder is taken before its division: 93780 seconds give 1 day, 2 hours
                // and 3 minutes.
                setLabelString(NewServerGift::Left,
                    DB::text(
                        Texts::NewServerLeft, seconds / day, seconds % day / hour, seconds % hour / minute));
            },
            [this] {
                // The flag is set by the first request and not cleared, so an answer that still
                // holds the old day can't start an endless chain of countdowns and requests.
                if (!std::exchange(hasAskedAgain_, true))
                    players_->onRequestNewServerGift();
            });
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::NewServerGiftArrived)
            showAll();
        return false;
    }

    static constexpr int places = std::size(NewServerGift::Gift);
    DB::IPlayerInfoHandler* const players_ = DB::handler<DB::IPlayerInfoHandler>();
    Countdown left_;
    bool hasAskedAgain_ = false;
};

} // namespace

REGISTER_LAYER("NewServerGift", NewServerGiftLayer)

} // namespace UI
