#pragma once

#include "practice/World.h"

namespace practice {

// Now and then a merchant waits beside the battlefield, and stays for an hour. Better customers find him at any
// time.
void meetMerchant(Player& player);
// The next hour brings other goods. Nobody can buy them before he was told of them.
void passMerchantTime(Player& player);

} // namespace practice
