#pragma once

#include "practice/Request.h"

namespace practice {

// Sorts the others into the player's "$got.friends" and "$got.strangers"; of these, "$got.applicants" wait for
// his answer.
Code listPeople(Request& request);

} // namespace practice
