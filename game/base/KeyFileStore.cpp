#include "game/base/KeyFileStore.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <fcntl.h>
#include <sodium.h>
#include <string_view>
#include <sys/stat.h>
#include <unistd.h>

namespace Base {

static constexpr std::string_view mark = "sealed:";
static constexpr int encoding = sodium_base64_VARIANT_URLSAFE_NO_PADDING;
static constexpr mode_t ownerOnly = S_IRUSR | S_IWUSR;

using Key = std::string;

static std::optional<Key> readKey(const char* path)
{
    const int file = open(path, O_RDONLY | O_CLOEXEC);
    if (file < 0)
        return std::nullopt;
    Key key(crypto_secretbox_KEYBYTES, '\0');
    const bool whole = fchmod(file, ownerOnly) == 0
        && read(file, key.data(), key.size()) == static_cast<ssize_t>(key.size());
    close(file);
    return whole ? std::optional(key) : std::nullopt;
}

static std::optional<Key> makeKey(const char* path)
{
    const int file = open(path, O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, ownerOnly);
    if (file < 0)
        return std::nullopt;
    Key key(crypto_secretbox_KEYBYTES, '\0');
    randombytes_buf(key.data(), key.size());
    const bool whole = write(file, key.data(), key.size()) == static_cast<ssize_t>(key.size());
    close(file);
    if (whole)
        return key;
    unlink(path);
    return std::nullopt;
}

static std::optional<Key> ownKey()
{
    const std::string path = engine::files::writableFolder() + "key";
    std::optional<Key> key;
    if (sodium_init() >= 0 && !(key = readKey(path.c_str())))
        key = makeKey(path.c_str());
    if (!key)
        engine::log(engine::LogLevel::Error, "no key in %s", path.c_str());
    return key;
}

static unsigned char* bytes(std::string& text)
{
    return reinterpret_cast<unsigned char*>(text.data());
}

std::optional<std::string> KeyFileStore::protect(const std::string& secret)
{
    std::optional<Key> key = ownKey();
    if (!key)
        return std::nullopt;
    // The nonce, then the sealed text.
    std::string box(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES + secret.size(), '\0');
    randombytes_buf(box.data(), crypto_secretbox_NONCEBYTES);
    crypto_secretbox_easy(bytes(box) + crypto_secretbox_NONCEBYTES,
        reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), bytes(box), bytes(*key));

    std::string text(sodium_base64_encoded_len(box.size(), encoding), '\0');
    sodium_bin2base64(text.data(), text.size(), bytes(box), box.size(), encoding);
    text.pop_back(); // the closing zero
    return std::string(mark) + text;
}

std::string KeyFileStore::unprotect(const std::string& stored)
{
    if (!stored.starts_with(mark))
        return stored;
    std::string box(stored.size(), '\0');
    std::size_t length = 0;
    const bool decoded = sodium_base642bin(bytes(box), box.size(), stored.data() + mark.size(),
                             stored.size() - mark.size(), nullptr, &length, nullptr, encoding)
        == 0;
    constexpr std::size_t overhead = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
    std::optional<Key> key = decoded && length >= overhead ? ownKey() : std::nullopt;
    if (!key)
        return {};
    std::string secret(length - overhead, '\0');
    const bool opened = crypto_secretbox_open_easy(bytes(secret), bytes(box) + crypto_secretbox_NONCEBYTES,
                            length - crypto_secretbox_NONCEBYTES, bytes(box), bytes(*key))
        == 0;
    return opened ? secret : std::string();
}

static KeyFileStore keyFile;
static SecretStore* present = &keyFile;

SecretStore& secretStore()
{
    return *present;
}

void setSecretStore(SecretStore* store)
{
    present = store ? store : &keyFile;
}

} // namespace Base
