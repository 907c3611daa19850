#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/base/Screens.h"

#include <map>

namespace DB {

class CommonGainHandler : public ICommonGainHandler {
public:
    CommonGain& getCommonGain() override { return gain_; }
    bool judgeCommonGainData() const override
    {
        return gain_.gold != 0 || !gain_.cards.empty() || !gain_.equips.empty() || !gain_.specialItems.empty()
            || !gain_.chests.empty();
    }
    void clearCommonGainData() override { gain_.init(); }

    void setCommonGainDataGold(unsigned gold) override { gain_.gold = gold; }
    void addCommonGainDataCardByGuid(unsigned cardId, unsigned count) override;
    void addCommonGainDataCardByResID(unsigned baseId, unsigned count) override
    {
        add(gain_.cards, CardBaseDataBase::find(baseId), baseId, count);
    }
    void addCommonGainDataEquipByGuid(unsigned id, unsigned count) override;
    void addCommonGainDataEquipByResID(unsigned baseId, unsigned count) override
    {
        add(gain_.equips, EquipDataBase::find(baseId), baseId, count);
    }
    void addCommonGainDataChest(unsigned chestId, unsigned count) override
    {
        add(gain_.chests, ChestDataBase::find(chestId), chestId, count);
    }
    void addCommonGainDataSpecialItem(unsigned itemId, unsigned count) override
    {
        add(gain_.specialItems, SpecialItemDataBase::find(itemId), itemId, count);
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
    void setCommonGainDataChest(const std::list<sIDAndNum>& chests) override
    {
        gain_.chests.insert(gain_.chests.end(), chests.begin(), chests.end());
    }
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

    static void add(std::vector<sIDAndNum>& list, TableRow row, unsigned resId, unsigned count)
    {
        if (row)
            list.push_back({ 0, resId, count });
    }
    void add(CommonGainType type, unsigned resId, unsigned count);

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
    template <class List> void addChests(const List& list)
    {
        for (const sIDAndNum& chest : list)
            addCommonGainDataChest(chest.resId, chest.count);
    }
    template <class List> void addSpecialItems(const List& list)
    {
        for (const sIDAndNum& item : list)
            addCommonGainDataSpecialItem(item.resId, item.count);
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
    auto* cards = peer<ICardInfoHandler>();
    if (const CardInfo* card = cards ? cards->GetCardInfoByID(cardId) : nullptr)
        gain_.cards.push_back({ cardId, card->getBaseId(), count });
}

void CommonGainHandler::addCommonGainDataEquipByGuid(unsigned id, unsigned count)
{
    auto* equips = peer<IBagEquipHandler>();
    if (const BagEquip* equip = equips ? equips->getEquipByGuid(id) : nullptr)
        gain_.equips.push_back({ id, equip->getBaseId(), count });
}

void CommonGainHandler::add(CommonGainType type, unsigned resId, unsigned count)
{
    switch (type) {
    case CommonGainType::Card:
    case CommonGainType::OtherCard:
        return addCommonGainDataCardByResID(resId, count);
    case CommonGainType::Equip:
        return addCommonGainDataEquipByResID(resId, count);
    case CommonGainType::SpecialItem:
        return addCommonGainDataSpecialItem(resId, count);
    case CommonGainType::Chest:
        return addCommonGainDataChest(resId, count);
    }
}

// The same thing may come in several parts; a later kind under the same id takes the place of the earlier
// one.
bool CommonGainHandler::onSvrCommonGainNotice(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    std::map<unsigned, CommonGainStruct> merged;
    for (const Json::Value& element : Fields(answer).list("data")) {
        const Fields gain(element);
        const auto id = gain.get<unsigned>("id");
        const auto type = static_cast<CommonGainType>(gain.get<int>("type"));
        CommonGainStruct& known = merged[id];
        known = { id, gain.get<unsigned>("num") + (known.type == type ? known.num : 0), type };
    }
    for (const auto& [id, gain] : merged)
        add(gain.type, id, gain.num);
    if (judgeCommonGainData())
        UI::screens().showStaticLayer("Gain");
    return true;
}

static RewardShowNext nextRewardOf(const Fields& fields)
{
    return { fields.get<unsigned>("diffDay"), fields.get<unsigned>("id"), fields.get<unsigned>("type"),
        fields.get<unsigned>("num") };
}

bool CommonGainHandler::onSverRewardShowNext(unsigned, Json::Value* answer)
{
    const auto rewards = Base::recordsOf(Fields(answer).list("data"), nextRewardOf);
    nextRewards_.insert(nextRewards_.end(), rewards.begin(), rewards.end());
    notify(NextRewardsArrived);
    return false;
}

REGISTER_HANDLER(19, CommonGainHandler)

} // namespace DB
