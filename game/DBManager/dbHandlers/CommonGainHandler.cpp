/*
 * Collects the gold and things a player has gained until they are cleared, and opens the "Gain"
 * screen when a server notice brings something to show. Other code can add to the same collection,
 * naming cards and equipment either by their own id, which is looked up in the handler that owns
 * them, or directly by base id. Rewards announced for later days are kept in a separate list with
 * its own message and its own clearing.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/ShopMessages.h"
#include "game/base/Screens.h"

#include <map>

namespace DB {

class CommonGainHandler : public ICommonGainHandler {
public:
    CommonGain& getCommonGain() override { return gain_; }
    // Gold alone is enough. Things that add() dropped do not count, so a gain made up only of
    // those is judged empty.
    bool judgeCommonGainData() const override { return gain_.gold != 0 || !gain_.things.empty(); }
    void clearCommonGainData() override { gain_.init(); }

    using ICommonGainHandler::addCommonGainData;
    // An overload declared here hides those of the same name in the base class, which is why the
    // using-declaration above is needed.
    void addCommonGainData(const Thing& thing) override;
    // Replaces the sum, whereas addCommonGainData adds gold to it.
    void setCommonGainDataGold(unsigned gold) override { gain_.gold = gold; }
    void addCommonGainDataCardByGuid(unsigned cardId, unsigned count) override;
    void addCommonGainDataCardByResID(unsigned baseId, unsigned count) override
    {
        add({ ThingKind::Card, baseId, count });
    }
    void addCommonGainDataEquipByGuid(unsigned id, unsigned count) override;
    void addCommonGainDataEquipByResID(unsigned baseId, unsigned count) override
    {
        add({ ThingKind::Equip, baseId, count });
    }
    void addCommonGainDataChest(unsigned chestId, unsigned count) override
    {
        add({ ThingKind::Chest, chestId, count });
    }
    void addCommonGainDataSpecialItem(unsigned itemId, unsigned count) override
    {
        add({ ThingKind::SpecialItem, itemId, count });
    }

    void setCommonGainDataCard(const std::vector<unsigned>& cardIds) override { addCards(cardIds); }
    void setCommonGainDataEquip(const std::vector<unsigned>& ids) override { addEquips(ids); }
    void setCommonGainDataChest(const std::vector<sIDAndNum>& chests) override { addChests(chests); }
    void setCommonGainDataSpecialItem(const std::vector<sIDAndNum>& items) override
    {
        addSpecialItems(items);
    }
    void setCommonGainDataCard(const std::list<unsigned>& cardIds) override { addCards(cardIds); }
    void setCommonGainDataEquip(const std::list<unsigned>& ids) override { addEquips(ids); }
    void setCommonGainDataChest(const std::list<sIDAndNum>& chests) override { addChests(chests); }
    void setCommonGainDataSpecialItem(const std::list<sIDAndNum>& items) override { addSpecialItems(items); }

    const std::vector<RewardShowNext>& getRewardShowNext() const override { return nextRewards_; }
    void onClearShowNext() override { nextRewards_.clear(); }
    void onOpenNoticeLazy() override { }
    const std::vector<CommonGainStruct>& getCommonGainNoticeLazy() const override { return noNotices_; }
    Json::Value generateGainUpData() override { return 0; }

private:
    void registerProtocalPair() override;
    void reset() override
    {
        gain_.init();
        nextRewards_.clear();
    }
    bool onSvrCommonGainNotice(unsigned code, Json::Value* answer);
    bool onSverRewardShowNext(unsigned code, Json::Value* answer);

    // The adders for things all end here. What isKnown() turns down is dropped silently, so a
    // caller can't take it that the list has grown.
    void add(const Thing& thing)
    {
        if (isKnown(thing))
            gain_.things.push_back(thing);
    }

    // One template serves both the vector and the list overload. Nothing is merged: an id that
    // occurs twice makes two entries of one each.
    template <class List> void addCards(const List& ids)
    {
        for (const unsigned id : ids)
            addCommonGainDataCardByGuid(id, 1);
    }
    template <class List> void addEquips(const List& ids)
    {
        for (const unsigned id : ids)
            addCommonGainDataEquipByGuid(id, 1);
    }
    // Unlike cards and equipment, chests and special items come with a count of their own, which
    // is passed on unchanged.
    template <class List> void addChests(const List& list)
    {
        for (const sIDAndNum& chest : list)
            addCommonGainDataChest(chest.id, chest.count);
    }
    template <class List> void addSpecialItems(const List& list)
    {
        for (const sIDAndNum& item : list)
            addCommonGainDataSpecialItem(item.id, item.count);
    }

    CommonGain gain_;
    std::vector<RewardShowNext> nextRewards_;
    std::vector<CommonGainStruct> noNotices_;
};

void CommonGainHandler::registerProtocalPair()
{
    on("gain.notice", &CommonGainHandler::onSvrCommonGainNotice);
    on("user.userRewardShowNext", &CommonGainHandler::onSverRewardShowNext);
}

void CommonGainHandler::addCommonGainDataCardByGuid(unsigned cardId, unsigned count)
{
    // The card must already be known to the card handler, because its base id is taken from there.
    // An unknown id or a missing handler adds nothing. The card's own id goes along as the last
    // field, which the variant by base id leaves out.
    auto* cards = peer<ICardInfoHandler>();
    if (const CardInfo* card = cards ? cards->GetCardInfoByID(cardId) : nullptr)
        add({ ThingKind::Card, card->getBaseId(), count, cardId });
}

void CommonGainHandler::addCommonGainDataEquipByGuid(unsigned id, unsigned count)
{
    // Works like the card variant, with the equipment handler as the source of the base id.
    auto* equips = peer<IBagEquipHandler>();
    if (const BagEquip* equip = equips ? equips->getEquipByGuid(id) : nullptr)
        add({ ThingKind::Equip, equip->getBaseId(), count, id });
}

void CommonGainHandler::addCommonGainData(const Thing& thing)
{
    // Gold goes into the sum and never into the list, so it also skips the isKnown() test in
    // add().
    if (thing.isGold())
        gain_.gold += thing.count;
    else
        add(thing);
}

// The same thing may come in several parts; a later kind under the same id takes the place of the earlier
// one.
bool CommonGainHandler::onSvrCommonGainNotice(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    // Parts are merged within one notice only: id 5 with 2 and again with 3 gives a single entry
    // of 5. Two notices with the same id still leave two entries in gain_. The map also puts the
    // things in order of their ids.
    std::map<unsigned, CommonGainStruct> merged;
    for (const Json::Value& element : Fields(answer).list("data")) {
        CommonGainStruct gain = thingOf(Fields(element), "id", "num");
        const auto known = merged.find(gain.id);
        if (known != merged.end() && known->second.kind == gain.kind)
            gain.count += known->second.count;
        // When the kinds agree, gain already contains the earlier count, so overwriting the entry
        // loses nothing.
        merged.insert_or_assign(gain.id, gain);
    }
    for (const auto& [id, gain] : merged)
        addCommonGainData(gain);
    // Looks at everything collected so far, not just at this notice, so an earlier gain that has
    // not been cleared opens the screen too.
    if (judgeCommonGainData())
        UI::screens().showStaticLayer("Gain");
    return true;
}

static RewardShowNext nextRewardOf(const Fields& fields)
{
    return { thingOf(fields, "id", "num"), fields.get<unsigned>("diffDay") };
}

bool CommonGainHandler::onSverRewardShowNext(unsigned, Json::Value* answer)
{
    const auto rewards = Base::recordsOf(Fields(answer).list("data"), nextRewardOf);
    // Appended, not replaced: rewards from several messages pile up until onClearShowNext() or
    // reset().
    nextRewards_.insert(nextRewards_.end(), rewards.begin(), rewards.end());
    notify(NextRewardsArrived);
    return false;
}

REGISTER_HANDLER(19, CommonGainHandler)

} // namespace DB
