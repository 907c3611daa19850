#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/common/ModelSources.h"
#include "game/DBManager/common/SpecialItem/Formation.h"

#include <map>
#include <memory>

namespace DB {

// The formations of the player, and the one in use. Formations of one series are levels of the same one, of
// which the player has the highest.
class FormationHandler : public IDBHandler, public FormationInUse {
public:
    static constexpr const char* handlerName = "formation";
    using FormationPtr = std::shared_ptr<const Formation>;
    using Formations = std::vector<FormationPtr>;

    void requestUseFormation(unsigned short id);
    void setUseFormationId(unsigned short id);
    const Formation* getUseFormation() override { return inUse_.get(); }
    bool isFormationActive(const Formation* formation) override;

    // Owned ones that are not in use, best first; and those with the ones that the player still lacks.
    const Formations& getOwnedFormations() const { return owned_; }
    const Formations& getDisplayFormations() const { return display_; }
    void onCellUseFormation(); // builds the second list anew
    void onSortFormation(); // moves what can be used to its front

    unsigned short onGetOtherPlayerFormationId() override { return otherPlayerFormation_; }
    void onSetOtherPlayerForamtionId(unsigned id) override
    {
        otherPlayerFormation_ = static_cast<unsigned short>(id);
    }

private:
    void registerProtocalPair() override;
    void onEnterGame(bool) override;
    void reset() override;
    bool checkFormationList() { return isWanted_; }
    void queryFormationList() { query("user.queryFormationList"); }
    bool onSvrQueryFormationList(unsigned code, Json::Value* answer);
    bool onSvrUseFormation(unsigned code, Json::Value* answer);

    bool add(unsigned short id);
    void sortOwned();
    bool isOwned(unsigned short id) const;

    std::map<unsigned char, FormationPtr> bySeries_;
    Formations owned_, display_;
    FormationPtr inUse_;
    unsigned short otherPlayerFormation_ = 0;
    bool isWanted_ = true;
};

} // namespace DB
