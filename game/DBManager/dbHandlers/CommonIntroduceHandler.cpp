/*
 * Keeps one introduction's type and data, set together and read back until they are cleared.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/ICommonIntroduceHandler.h"

namespace DB {

class CommonIntroduceHandler : public ICommonIntroduceHandler {
public:
    bool setIntroduceParam(IntroduceType type, CommonIntroduceData* data) override
    {
        // Null data or a type outside 0 to typeCount - 1 is refused, and the earlier pair stays.
        if (!ENGINE_CHECK(data && type >= 0 && type < typeCount))
            return false;
        type_ = type;
        data_ = data;
        return true;
    }
    IntroduceType getIntroduceType() const override { return type_; }
    CommonIntroduceData* getIntroduceData() const override { return data_.get(); }
    void clearDataAndType() override
    {
        // 0 is also a valid type, so only the null data shows that nothing is set.
        type_ = 0;
        data_.reset();
    }

private:
    IntroduceType type_ = 0;
    engine::RefPtr<CommonIntroduceData> data_;
};

REGISTER_HANDLER(24, CommonIntroduceHandler)

} // namespace DB
