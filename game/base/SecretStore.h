#pragma once

#include <string>

namespace Base {

// Seals short texts, such as saved passwords, before they reach a file. A sealed text has neither "=" nor a
// line feed. A system's key store can take the place of the key file.
class SecretStore {
public:
    virtual ~SecretStore() = default;
    // Never empty. Without a key the secret is left out, and the seal opens as the empty text.
    virtual std::string protect(const std::string& secret) = 0;
    // What was never sealed comes back as it is, what cannot be opened any more as the empty text.
    virtual std::string unprotect(const std::string& stored) = 0;
};

SecretStore& secretStore();
void setSecretStore(SecretStore* store);

} // namespace Base
