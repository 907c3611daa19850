#include "game/DBManager/common/CardInfo/CardInfo.h"

#include "game/DBManager/common/CardInfo/CardAttrType.h"
#include "game/base/Fields.h"

namespace DB {

void CardInfo::init()
{
    CardInfoBase::init();
    isLock = false;
    autoId = 0;
    rebirthN = 0;
    curHp = 0;
    place = 0;
    maxHp_ = 1.0;
}

bool CardInfo::updateByJsonValue(const Json::Value& json)
{
    if (!CardInfoBase::updateByJsonValue(json))
        return false;
    const Base::Fields fields(json);
    fields.read("isLock", isLock).read("hidden", hidden).read("autoId", autoId);
    fields.read("cardBattleSum", cardBattleSum).read("rebirthN", rebirthN);
    rebirthIndex = fields.get<int>("rebirthIndex");
    rebirthCards.clear();
    for (const Json::Value& card : fields.list("rebirthCards"))
        rebirthCards.push_back(Base::to<int>(card));
    return true;
}

unsigned CardInfo::getMainAttrValue() const
{
    switch (getAttrType()) {
    case Attr_Power:
        return static_cast<unsigned>(getPower());
    case Attr_Agility:
        return static_cast<unsigned>(getAgility());
    case Attr_Intellect:
        return static_cast<unsigned>(getIntellect());
    default:
        return 0;
    }
}

double CardInfo::getMaxHp() const
{
    const auto row = getResData();
    if (isHero())
        return maxHp_;
    return row ? row.maxHp() : 1.0;
}

void CardInfo::setMaxHp(double hp)
{
    if (isHero())
        maxHp_ = hp > 0 ? hp : 1.0;
}

} // namespace DB
