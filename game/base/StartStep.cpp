#include "game/base/StartStep.h"

#include <map>
#include <string_view>

namespace Base {

static std::map<std::string_view, StartStep::Run>& steps()
{
    static std::map<std::string_view, StartStep::Run> all;
    return all;
}

StartStep::StartStep(const char* name, Run run)
{
    steps()[name] = run;
}

StartStep::Run StartStep::named(const char* name)
{
    const auto found = steps().find(name);
    return found != steps().end() ? found->second : nullptr;
}

} // namespace Base
