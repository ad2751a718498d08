#include "engine/network/SecureChannel.h"

#include <array>
#include <fmt/format.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

namespace engine {
namespace {

[[noreturn]] void ThrowTlsError(std::string_view what) {
    const char* reason = ERR_reason_error_string(ERR_peek_last_error());
    ERR_clear_error();
    throw std::runtime_error(reason ? fmt::format("{} ({})", what, reason) : std::string(what));
}

std::shared_ptr<SSL_CTX> NewContext(const SSL_METHOD* method, int oldestVersion) {
    std::shared_ptr<SSL_CTX> context(SSL_CTX_new(method), SSL_CTX_free);
    if (!context) ThrowTlsError("TLS can't be set up");
    SSL_CTX_set_min_proto_version(context.get(), oldestVersion);
    SSL_CTX_set_cipher_list(context.get(), "ECDHE-ECDSA-AES128-GCM-SHA256:ECDHE-RSA-AES128-GCM-SHA256");
    SSL_CTX_set_options(context.get(), SSL_OP_NO_TICKET | SSL_OP_NO_RENEGOTIATION | SSL_OP_NO_QUERY_MTU);
    SSL_CTX_set_session_cache_mode(context.get(), SSL_SESS_CACHE_OFF);
    SSL_CTX_set_num_tickets(context.get(), 0);
    return context;
}

std::string FingerprintOf(const X509* certificate) {
    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest{};
    if (!X509_pubkey_digest(certificate, EVP_sha256(), digest.data(), nullptr)) return "";
    std::string hex;
    for (unsigned char byte : digest) hex += fmt::format("{:02x}", byte);
    return hex;
}

/// A key for one run, with a certificate that it has signed itself. Clients check the key alone.
void UseFreshKey(std::initializer_list<SSL_CTX*> contexts) {
    constexpr long lifetime = 24 * 3600; // seconds
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    if (!key || !certificate) ThrowTlsError("no key can be made");
    X509_set_version(certificate.get(), X509_VERSION_3);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), 0);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), lifetime);
    X509_NAME* name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("room"), -1, -1, 0);
    X509_set_issuer_name(certificate.get(), name);
    X509_set_pubkey(certificate.get(), key.get());
    X509_sign(certificate.get(), key.get(), EVP_sha256());
    for (SSL_CTX* context : contexts) {
        SSL_CTX_use_certificate(context, certificate.get());
        SSL_CTX_use_PrivateKey(context, key.get());
    }
}

void UseKeyFiles(SSL_CTX* context, const ListenOptions& options) {
    if (SSL_CTX_use_certificate_chain_file(context, options.certificateFile.c_str()) != 1) {
        ThrowTlsError(fmt::format("the certificate '{}' can't be read", options.certificateFile));
    }
    if (SSL_CTX_use_PrivateKey_file(context, options.privateKeyFile.c_str(), SSL_FILETYPE_PEM) != 1) {
        ThrowTlsError(fmt::format("the private key '{}' can't be used", options.privateKeyFile));
    }
}

void TrustKey(SSL_CTX* context, std::string& fingerprint) {
    auto hasKey = [](X509_STORE_CTX* store, void* expected) -> int {
        return FingerprintOf(X509_STORE_CTX_get0_cert(store)) == *static_cast<std::string*>(expected);
    };
    SSL_CTX_set_cert_verify_callback(context, hasKey, &fingerprint);
}

void TrustName(SSL_CTX* context, const std::string& host) {
    X509_VERIFY_PARAM* checks = SSL_CTX_get0_param(context);
    // An empty name would switch the check off.
    bool isChecked = !host.empty() && (X509_VERIFY_PARAM_set1_ip_asc(checks, host.c_str()) == 1 ||
                                       X509_VERIFY_PARAM_set1_host(checks, host.data(), host.size()) == 1);
    if (!isChecked) ThrowTlsError("the server has neither a fingerprint nor a name");
}

} // namespace

Credentials::Credentials()
    : stream(NewContext(TLS_method(), TLS1_3_VERSION)), datagrams(NewContext(DTLS_method(), DTLS1_2_VERSION)) {}

Credentials Credentials::OfServer(const ListenOptions& options) {
    Credentials own;
    own.isServer = true;
    std::initializer_list<SSL_CTX*> contexts{own.stream.get(), own.datagrams.get()};
    if (options.certificateFile.empty() && options.privateKeyFile.empty()) {
        UseFreshKey(contexts);
    } else {
        for (SSL_CTX* context : contexts) UseKeyFiles(context, options);
    }
    for (SSL_CTX* context : contexts) {
        if (SSL_CTX_check_private_key(context) != 1) ThrowTlsError("the key does not fit the certificate");
    }
    *own.fingerprint = FingerprintOf(SSL_CTX_get0_certificate(own.stream.get()));
    return own;
}

Credentials Credentials::ToCheck(const ServerAddress& server) {
    Credentials expected;
    for (unsigned char digit : server.fingerprint) *expected.fingerprint += static_cast<char>(std::tolower(digit));
    if (server.fingerprint.empty()) {
        SSL_CTX_set_default_verify_paths(expected.stream.get());
        SSL_CTX_set1_cert_store(expected.datagrams.get(), SSL_CTX_get_cert_store(expected.stream.get()));
    }
    for (SSL_CTX* context : {expected.stream.get(), expected.datagrams.get()}) {
        SSL_CTX_set_verify(context, SSL_VERIFY_PEER, nullptr); // without this a failed check is ignored
        server.fingerprint.empty() ? TrustName(context, server.host) : TrustKey(context, *expected.fingerprint);
    }
    return expected;
}

SecureChannel::SecureChannel(const Credentials& credentials, Flow flow)
    : session(SSL_new((flow == Flow::Stream ? credentials.stream : credentials.datagrams).get()), SSL_free),
      in(BIO_new(BIO_s_mem())), out(BIO_new(BIO_s_mem())) {
    if (!session || !in || !out) throw std::bad_alloc();
    SSL_set_bio(session.get(), in, out);
    if (flow == Flow::Datagrams) {
        SSL_set_mtu(session.get(), 1200);
        // The handshake travels reliably, so it need never be repeated.
        DTLS_set_timer_cb(session.get(), [](SSL*, unsigned) { return 600'000'000u; });
    }
    if (credentials.isServer) {
        SSL_set_accept_state(session.get());
    } else {
        SSL_set_connect_state(session.get());
        SSL_do_handshake(session.get());
    }
}

bool SecureChannel::IsOpen() const {
    return SSL_is_init_finished(session.get());
}

std::string SecureChannel::Open(std::string_view sealed) {
    BIO_write(in, sealed.data(), static_cast<int>(sealed.size()));
    ERR_clear_error(); // all sessions of a thread share one queue
    std::string plain;
    char piece[SSL3_RT_MAX_PLAIN_LENGTH];
    int count = 0;
    while ((count = SSL_read(session.get(), piece, sizeof piece)) > 0) plain.append(piece, count);
    if (SSL_get_error(session.get(), count) != SSL_ERROR_WANT_READ) ThrowTlsError("the secure channel has failed");
    return plain;
}

std::string SecureChannel::Seal(std::string_view plain) {
    SSL_write(session.get(), plain.data(), static_cast<int>(plain.size()));
    return TakeOutput();
}

std::string SecureChannel::TakeOutput() {
    std::string sealed(BIO_ctrl_pending(out), '\0');
    BIO_read(out, sealed.data(), static_cast<int>(sealed.size()));
    return sealed;
}

} // namespace engine
