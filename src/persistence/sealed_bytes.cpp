#include "persistence/sealed_bytes.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

// A byte that tells the form, a random number that is used once, the encrypted bytes (AES-256-GCM), and the tag that proves
// all of them.

namespace {

constexpr char FORM = 1;
constexpr size_t NONCE = 12, HEAD = 1 + NONCE, TAG = 16;

uint8_t* Bytes(std::string& text, size_t nFrom = 0)
{
    return reinterpret_cast<uint8_t*>(text.data()) + nFrom;
}

void Check(int nResult)
{
    if (nResult != 1)
        throw std::runtime_error("the encryption fails");
}

class CCipher {
public:
    CCipher(std::string_view szKey, std::string head, bool bEncrypt)
        : m_pContext(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free)
    {
        uint8_t key[EVP_MAX_MD_SIZE];
        Check(EVP_Digest(szKey.data(), szKey.size(), key, nullptr, EVP_sha256(), nullptr));
        Check(EVP_CipherInit_ex(m_pContext.get(), EVP_aes_256_gcm(), nullptr, key, Bytes(head, 1), bEncrypt));
        int nDone = 0;
        Check(EVP_CipherUpdate(m_pContext.get(), nullptr, &nDone, Bytes(head), HEAD)); // the tag proves it too
    }

    void Convert(std::string_view from, uint8_t* pTo)
    {
        int nDone = 0;
        Check(EVP_CipherUpdate(m_pContext.get(), pTo, &nDone, reinterpret_cast<const uint8_t*>(from.data()),
                               int(from.size())));
    }
    bool Finish()
    {
        uint8_t none[EVP_MAX_BLOCK_LENGTH];
        int nDone = 0;
        return EVP_CipherFinal_ex(m_pContext.get(), none, &nDone) == 1;
    }
    void Tag(int nWhat, uint8_t* pTag) { Check(EVP_CIPHER_CTX_ctrl(m_pContext.get(), nWhat, TAG, pTag)); }

private:
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> m_pContext;
};

} // namespace

std::string Seal(std::string_view bytes, std::string_view szKey)
{
    std::string sealed(HEAD + bytes.size() + TAG, FORM);
    Check(RAND_bytes(Bytes(sealed, 1), NONCE));
    CCipher cipher(szKey, sealed.substr(0, HEAD), true);
    cipher.Convert(bytes, Bytes(sealed, HEAD));
    cipher.Finish();
    cipher.Tag(EVP_CTRL_AEAD_GET_TAG, Bytes(sealed, HEAD + bytes.size()));
    return sealed;
}

std::optional<std::string> Unseal(std::string_view sealed, std::string_view szKey)
{
    if (sealed.size() < HEAD + TAG || sealed[0] != FORM)
        return std::nullopt;
    const std::string_view encrypted = sealed.substr(HEAD, sealed.size() - HEAD - TAG);
    std::string tag(sealed.substr(sealed.size() - TAG)), bytes(encrypted.size(), 0);
    CCipher cipher(szKey, std::string(sealed.substr(0, HEAD)), false);
    cipher.Convert(encrypted, Bytes(bytes));
    cipher.Tag(EVP_CTRL_AEAD_SET_TAG, Bytes(tag));
    return cipher.Finish() ? std::optional(std::move(bytes)) : std::nullopt;
}
