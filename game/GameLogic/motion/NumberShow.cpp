#include "game/GameLogic/motion/NumberShow.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "names/texts/Hundred.h"
#include "names/texts/Ten.h"

#include <cstdlib>

namespace base {

std::string numberSpecialShow(long long number)
{
    constexpr long long tenThousand = 10000, hundredMillion = 100000000;
    const long long size = std::llabs(number);
    if (size < tenThousand)
        return std::to_string(number);
    const bool isHuge = size >= hundredMillion;
    const double units =
        static_cast<double>(number) / static_cast<double>(isHuge ? hundredMillion : tenThousand);
    return Base::format("%.1f%s", units, DB::text(isHuge ? Texts::HundredMillion : Texts::TenThousand));
}

} // namespace base
