#include "game/base/ThirdSDK.h"

#include "engine/base/Log.h"

namespace Base {

static ChannelSDK noChannel;
static ChannelSDK* present = &noChannel;

ChannelSDK& channelSDK()
{
    return *present;
}

void setChannelSDK(ChannelSDK* sdk)
{
    present = sdk ? sdk : &noChannel;
}

void infoCollect_init()
{
    engine::log(engine::LogLevel::Information, "官方");
}

} // namespace Base
