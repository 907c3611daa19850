/*
 * Declares the guild operations as calls of two kinds. A request returns void, so neither its data
 * nor a refusal comes back as a result; lists and records are read through the getters. The
 * permission checks answer with a bool right away, which is why a caller who needs to know
 * beforehand has to ask them separately.
 */
#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/ConsortiaRecords.h"

namespace DB {

// The guild: the player's own, the ranking of all, its members and those who want to join.
class IConsortiaHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "consortia";

    virtual void requestConsortiaCheck() = 0;
    virtual const ConsortiaCheckInfo& getCheckHaveData() const = 0;
    virtual void setConsortiaCheck(bool haveGuild) = 0;

    virtual void requestConsortiaRank() = 0;
    virtual std::vector<ConsortiaRankData>& getConsortiaRankData() = 0;
    virtual void requestConsortiaCreate(const ConsortiaCreateData* guild) = 0;
    virtual void requestConsortiaApply(unsigned bloodId) = 0;

    virtual void requestConsortiaApprovalList() = 0;
    virtual std::vector<ConsortiaApprovalData>& getConsortiaApprovalData() = 0;
    virtual void requestConsortiaApprovalProcess(const ConsortiaApprovalProcessData* decision) = 0;
    virtual void onDeleteApprovalId(unsigned applyId) = 0;

    virtual void requestConsortiaMembers() = 0;
    virtual const std::vector<ConsortiaMembersData>& getConsortiaMembersData() const = 0;
    // The result is a reference, so the filtered list has to outlive the call; a vector local to
    // the method would dangle. Unlike getConsortiaMembersData it is not const and cannot be called
    // on a const handler.
    virtual const std::vector<ConsortiaMembersData>& getConsortiaMembersDataExceptSelf() = 0;
    virtual void onDeleteMembersData(unsigned userId) = 0;
    virtual void requestConsortiaExpelMember(unsigned userId) = 0;
    // The list is passed by value, so changes made to it inside leave the caller's own list as it
    // was.
    virtual void requestConsortiaAppointViceChairman(std::vector<unsigned> userIds) = 0;
    virtual void requestConsortiaTransferChairman(unsigned toUserId) = 0;
    virtual const ConsortiaMembersData& getTransferChairmanData() const = 0;
    virtual void setTransferChairmanData(const ConsortiaMembersData* member) = 0;
    virtual void requestConsortiaLeave() = 0;
    virtual void requestConsortiaDismiss() = 0;

    // What the player may do in the guild.
    virtual bool checkFirePermission() const = 0;
    virtual bool compareFirePermission(unsigned char role) const = 0;
    virtual bool checkTransferPermission() const = 0;
    virtual bool checkAppointViceChairmanPermission() const = 0;
    virtual bool checkIsHoldChairman(unsigned char role) const = 0;
    virtual bool checkApprovalPermission() const = 0;
    virtual bool checkSignUpDragonCityPermission() const = 0;
    virtual bool checkModifyConsortiaNoticePermission() const = 0;
    // Not const, unlike the permission checks above.
    virtual bool checkCreateConsortiaPermission() = 0;
    virtual bool checkCreateConsortiaGold() = 0;
};

} // namespace DB
