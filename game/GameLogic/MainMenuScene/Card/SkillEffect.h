#pragma once

#include "names/Tables.h"

#include <string>

namespace UI {

// What a skill does at its level, in the words of its kind of effect.
std::string effectOf(SkillDataBase skill);

} // namespace UI
