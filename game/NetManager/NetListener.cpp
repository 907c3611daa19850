/*
 * Holds the one listener that the network talks to; setting null brings back the deaf one, so
 * listener() always has something to return.
 */
#include "game/NetManager/NetListener.h"

namespace NET {

static constexpr unsigned firstServerText = 15000;

const std::string& NetListener::GetLanguageStrById(unsigned) const
{
    static const std::string none;
    return none;
}

const std::string& NetListener::getServerReturnString(unsigned short code) const
{
    // Code 12 reads text 15012.
    return GetLanguageStrById(firstServerText + code);
}

static NetListener deaf;
static NetListener* present = &deaf;

NetListener& listener()
{
    return *present;
}

void setListener(NetListener* listener)
{
    present = listener ? listener : &deaf;
}

} // namespace NET
