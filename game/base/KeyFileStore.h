#pragma once

#include "game/base/SecretStore.h"

namespace Base {

// Seals with a random key that lies in the player's folder, in a file that only its owner can read.
class KeyFileStore : public SecretStore {
public:
    std::string protect(const std::string& secret) override;
    std::string unprotect(const std::string& stored) override;
};

} // namespace Base
