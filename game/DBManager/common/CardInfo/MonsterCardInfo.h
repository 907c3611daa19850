/*
 * Adds just the cloning to CardInfo, so that a copied monster stays a MonsterCardInfo.
 */
#pragma once

#include "game/DBManager/common/CardInfo/CardInfo.h"

namespace DB {

class MonsterCardInfo : public CardInfo {
public:
    using CardInfo::CardInfo;
    engine::RefPtr<CardInfoBase> clone() const override { return engine::make<MonsterCardInfo>(*this); }
};

} // namespace DB
