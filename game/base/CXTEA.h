#pragma once

// One block of two words of the XTEA cipher, with a key of four words. A negative count of rounds decrypts.
void xtea(const int* in, int* out, const int* key, int rounds);

// Encrypts texts of any length with XTEA, each block chained to the one before.
class CXTEA {
public:
    // These return the length of the result; 0 when it does not fit or the input is none.
    static int Encrypt(const char* in, int length, char* out, int outCapacity, const int* key);
    static int Decrypt(const char* in, int length, char* out, int outCapacity, const int* key);
    static int EncryptRoundN(
        const char* in, int length, char* out, int outCapacity, const int* key, int rounds);
    static int DecryptRoundN(
        const char* in, int length, char* out, int outCapacity, const int* key, int rounds);

    static int GetSafeEncryptOutBufferLength(int length) { return length + 16; }
    static int GetSafeDecryptOutBufferLength(int length) { return (length + 8) / 8 * 8; }
};
