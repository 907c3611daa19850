/*
 * Describes an attack that owns the steps joined to it. parse() fills the inherited values and
 * then subSteps, and the questions about joined attacks search that list by style. The create
 * functions are static and only write to the JSON that they are handed.
 */
#pragma once

#include "game/DBManager/common/Battle/BattleSkillData.h"

namespace DB {

// An attack, alone or with the steps of those who join in.
class BattleAttackData : public BattleSkillData {
public:
    // The largest value of an unsigned char, and what beGank holds until gank data is read.
    static constexpr unsigned char nobody = 255;

    BattleAttackData()
        : BattleSkillData(BattleStyle::Attack)
    {
    }
    bool parse(const Json::Value* json) override;

    bool hasUnionAttack() const { return hasSubStep(BattleStyle::Union); }
    bool hasLinkAttack() const { return hasSubStep(BattleStyle::Link); }
    bool hasGankAttack() const { return hasSubStep(BattleStyle::Gank); }

    static void createAttackData(Json::Value& json, bool withUnion);
    static void createMonsterAttackData(Json::Value& json, bool withUnion);
    static void createUnionAttack(Json::Value& json);
    static void createMonsterUnionAttack(Json::Value& json);
    static void createLinkAttack(Json::Value&) { }

    // Moves and attacks mixed, in the order they were sent; the style tells which is which.
    std::vector<engine::RefPtr<BattleDataBase>> subSteps;
    std::vector<unsigned char> fellows;
    unsigned char beGank = nobody;

private:
    bool hasSubStep(BattleStyle wanted) const;
    bool parseUnionSkillData(const Json::Value& json);
    bool parseGankData(const Json::Value& json);
    void addSubStep(
        engine::RefPtr<BattleDataBase> step, const Json::Value& json, BattleStyle attached, int group = 0);
};

} // namespace DB
