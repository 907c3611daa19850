/*
 * Encrypts and decrypts byte strings with a cipher of eight-byte blocks that are chained together.
 * To encrypt, a head byte and random bytes go before the text and zeros behind it; chained() then
 * takes the whole through xtea() block by block. To decrypt, the same chain runs with a negative
 * count of rounds, the zeros are checked and the text is cut out. Both ways end in copied(), which
 * writes the result if it fits.
 */
#include "game/base/CXTEA.h"

#include "game/base/Random.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstring>
#include <string>

static constexpr std::uint32_t delta = 0x9E3779B9;
static constexpr int usualRounds = 32;
static constexpr std::size_t blockSize = 8;
static constexpr std::size_t zeros = 7; // at the end, to tell a wrong key

using Block = std::array<int, 2>;

static std::uint32_t mixed(std::uint32_t word, std::uint32_t sum, int key)
{
    return (((word << 4) ^ (word >> 5)) + word) ^ (sum + static_cast<std::uint32_t>(key));
}

void xtea(const int* in, int* out, const int* key, int rounds)
{
    auto a = static_cast<std::uint32_t>(in[0]), b = static_cast<std::uint32_t>(in[1]);
    // Decrypting starts from the sum at which encrypting ended: 32 rounds bring it to 0xC6EF3720,
    // the low 32 bits of 32 * delta.
    std::uint32_t sum = rounds < 0 ? delta * static_cast<std::uint32_t>(-rounds) : 0;
    for (; rounds > 0; --rounds) {
        a += mixed(b, sum, key[sum & 3]);
        sum += delta;
        b += mixed(a, sum, key[sum >> 11 & 3]);
    }
    // Undoes the rounds backwards: b first, since it was changed last and with the new a.
    for (; rounds < 0; ++rounds) {
        b -= mixed(a, sum, key[sum >> 11 & 3]);
        sum -= delta;
        a -= mixed(b, sum, key[sum & 3]);
    }
    out[0] = static_cast<int>(a);
    out[1] = static_cast<int>(b);
}

static Block operator^(const Block& a, const Block& b)
{
    return { a[0] ^ b[0], a[1] ^ b[1] };
}

// Each block is mixed with the last one that came out before the cipher, and with the last one that went in
// behind it. So the same walk serves both ways.
static std::string chained(std::string text, const int* key, int rounds)
{
    Block lastIn = {}, lastOut = {};
    for (std::size_t at = 0; at < text.size(); at += blockSize) {
        Block in, out;
        std::memcpy(in.data(), text.data() + at, blockSize);
        xtea((in ^ lastOut).data(), out.data(), key, rounds);
        out = out ^ lastIn;
        std::memcpy(text.data() + at, out.data(), blockSize);
        lastIn = in;
        lastOut = out;
    }
    return text;
}

static int copied(const std::string& text, char* out, int outCapacity)
{
    // A result that does not fit is not written in part. No closing zero is added, so the caller
    // must go by the length.
    if (!out || static_cast<int>(text.size()) > outCapacity)
        return 0;
    std::ranges::copy(text, out);
    return static_cast<int>(text.size());
}

int CXTEA::Encrypt(const char* in, int length, char* out, int outCapacity, const int* key)
{
    return EncryptRoundN(in, length, out, outCapacity, key, usualRounds);
}

int CXTEA::Decrypt(const char* in, int length, char* out, int outCapacity, const int* key)
{
    return DecryptRoundN(in, length, out, outCapacity, key, -usualRounds);
}

int CXTEA::EncryptRoundN(const char* in, int length, char* out, int outCapacity, const int* key, int rounds)
{
    if (!in || length <= 0)
        return 0;
    // A byte that holds the number of random bytes in its low bits, these, the text and the zeros.
    const std::size_t padding = (blockSize - static_cast<std::size_t>(length) % blockSize) % blockSize;
    // All parts together make a multiple of eight, which chained() needs: 5 bytes of text take 3
    // random ones, and 1 + 3 + 5 + 7 is 16.
    std::string plain(1 + padding, '\0');
    std::ranges::generate(plain, [] { return static_cast<char>(Base::randNum() >> 16); });
    plain[0] = static_cast<char>((plain[0] & ~7) | static_cast<int>(padding));
    plain.append(in, static_cast<std::size_t>(length)).append(zeros, '\0');
    return copied(chained(std::move(plain), key, rounds), out, outCapacity);
}

// The rounds must be negative here, and as many as were used to encrypt; Decrypt() passes -32.
int CXTEA::DecryptRoundN(const char* in, int length, char* out, int outCapacity, const int* key, int rounds)
{
    // One byte of text already makes 16 bytes, so a single block cannot come from EncryptRoundN().
    if (!in || length <= static_cast<int>(blockSize) || length % static_cast<int>(blockSize) != 0)
        return 0;
    const std::string plain = chained({ in, static_cast<std::size_t>(length) }, key, rounds);
    const std::size_t begin = 1 + static_cast<std::size_t>(plain[0] & 7), end = plain.size() - zeros;
    if (begin > end || plain.find_first_not_of('\0', end) != plain.npos)
        return 0;
    return copied(plain.substr(begin, end - begin), out, outCapacity);
}
