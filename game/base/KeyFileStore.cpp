/*
 * Seals texts with libsodium's secretbox and holds the SecretStore that the program uses at
 * present. protect and unprotect fetch the key from its file at each call through ownKey, which
 * makes a new one if the file is missing or too short. A sealed text is the mark, then the base64
 * of nonce and box. A text without the mark comes back from unprotect unchanged, so entries that
 * were stored plain stay readable.
 */
#include "game/base/KeyFileStore.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <cerrno>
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

// What there is of it: nothing without a file, and nothing at all when it is there but cannot be read.
static std::optional<Key> readKey(const std::string& path)
{
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    // Only a missing file gives the empty key that lets ownKey make a new one. After any other
    // error a new key would replace one that may still be good, and what was sealed with that
    // could no longer be opened.
    if (file < 0)
        return errno == ENOENT ? std::optional(Key()) : std::nullopt;
    Key key(crypto_secretbox_KEYBYTES, '\0');
    // The rights are narrowed before the key is read, also for a file that came with wider ones.
    // If that fails, the key counts as unreadable.
    const ssize_t length = fchmod(file, ownerOnly) == 0 ? read(file, key.data(), key.size()) : -1;
    close(file);
    if (length < 0)
        return std::nullopt;
    key.resize(static_cast<std::size_t>(length));
    return key;
}

// Beside the old one and onto the disk first: a power cut leaves a whole key or none.
static std::optional<Key> makeKey(const std::string& path)
{
    const std::string beside = path + ".new";
    const int file = open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, ownerOnly);
    if (file < 0)
        return std::nullopt;
    Key key(crypto_secretbox_KEYBYTES, '\0');
    randombytes_buf(key.data(), key.size());
    // A short write counts as a failure. The fsync comes before the rename, or the name could
    // point to a file whose bytes are not on the disk yet.
    const bool whole =
        write(file, key.data(), key.size()) == static_cast<ssize_t>(key.size()) && fsync(file) == 0;
    close(file);
    if (whole && rename(beside.c_str(), path.c_str()) == 0)
        return key;
    unlink(beside.c_str());
    return std::nullopt;
}

static std::optional<Key> ownKey()
{
    const std::string path = engine::files::writableFolder() + "key";
    // sodium_init may run at each call: it returns 1 when it was done before and is negative only
    // on failure.
    std::optional<Key> key = sodium_init() >= 0 ? readKey(path) : std::nullopt;
    if (key && key->size() < crypto_secretbox_KEYBYTES)
        key = makeKey(path);
    if (!key)
        engine::log(engine::LogLevel::Error, "no key in %s", path.c_str());
    return key;
}

static unsigned char* bytes(std::string& text)
{
    return reinterpret_cast<unsigned char*>(text.data());
}

std::string KeyFileStore::protect(const std::string& secret)
{
    std::optional<Key> key = ownKey();
    // Without a key the secret is dropped instead of written plain. The bare mark decodes to 0
    // bytes, so unprotect makes an empty text of it.
    if (!key)
        return std::string(mark);
    // The nonce, then the sealed text.
    std::string box(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES + secret.size(), '\0');
    // A new nonce for each call, since one must not serve twice under the same key. It is no
    // secret and travels in front of the box.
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
    // 24 + 16 = 40 bytes: a secret of 10 bytes is stored as 50, and 50 - 40 gives its length back.
    // Anything below 40 is turned away before the subtraction, which would wrap around.
    constexpr std::size_t overhead = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
    std::optional<Key> key = decoded && length >= overhead ? ownKey() : std::nullopt;
    if (!key)
        return {};
    std::string secret(length - overhead, '\0');
    // The check code in the box fails for another key or a changed text; the result is then empty,
    // never a part of the secret.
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
    // The store is not owned and has to live as long as it is in use. Null brings the key file
    // back.
    present = store ? store : &keyFile;
}

} // namespace Base
