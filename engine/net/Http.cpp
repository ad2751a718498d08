/*
 * Reads and writes the text parts of HTTP messages: header fields, queries, status reasons and
 * addresses. Escaping and decoding work byte by byte here, while taking addresses apart and
 * joining them is left to libcurl through `Url`. Header names are compared without regard to ASCII
 * case. An address that cannot be read gives an empty string, not an exception.
 */
#include "engine/net/Http.h"

#include "engine/security/Encoding.h"

#include <curl/curl.h>

namespace engine {
namespace {

char Lower(char c) {
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
}

bool SameName(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return Lower(x) == Lower(y); });
}

bool IsNameCharacter(char c) {
    return (Lower(c) >= 'a' && Lower(c) <= 'z') || (c >= '0' && c <= '9') ||
           std::string_view("!#$%&'*+-.^_`|~").find(c) != std::string_view::npos;
}

bool IsControl(char c) {
    // Bytes above 127 are negative where `char` is signed, and without the cast would count as
    // control characters.
    return (static_cast<unsigned char>(c) < ' ' && c != '\t') || c == 127;
}

bool IsUnreserved(char c) {
    return (Lower(c) >= 'a' && Lower(c) <= 'z') || (c >= '0' && c <= '9') ||
           std::string_view("-._~").find(c) != std::string_view::npos;
}

std::string Escape(std::string_view text, bool (*mayStay)(char)) {
    std::string escaped;
    for (char c : text) {
        if (mayStay(c)) {
            escaped += c;
        } else {
            // Each byte is escaped alone, so "é" in UTF-8 becomes "%C3%A9".
            escaped += '%' + ToUpperHex({&c, 1});
        }
    }
    return escaped;
}

/// An address in its parts, by the client's own reader, so that both always see the same server in it.
class Url {
public:
    explicit Url(const std::string& text) { Set(text); }

    /// A text without a scheme changes only the parts that it names.
    bool Set(const std::string& text) {
        // libcurl refuses raw spaces, so the text is escaped first.
        return curl_url_set(url.get(), CURLUPART_URL, EscapeUrl(text).c_str(), 0) == CURLUE_OK;
    }
    std::string Part(CURLUPart part) const {
        char* text = nullptr;
        // The flag fills in the port of the scheme when none is named, such as 443 for https. A
        // part that is missing ends as an empty text.
        if (curl_url_get(url.get(), part, &text, CURLU_DEFAULT_PORT) != CURLUE_OK) return {};
        std::string copy = text;
        curl_free(text);
        return copy;
    }

private:
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url{curl_url(), curl_url_cleanup};
};

struct StatusText {
    int status;
    std::string_view reason;
};

constexpr StatusText statusTexts[] = {
    {200, "OK"},
    {201, "Created"},
    {202, "Accepted"},
    {204, "No Content"},
    {301, "Moved Permanently"},
    {302, "Found"},
    {303, "See Other"},
    {304, "Not Modified"},
    {307, "Temporary Redirect"},
    {308, "Permanent Redirect"},
    {400, "Bad Request"},
    {401, "Unauthorized"},
    {403, "Forbidden"},
    {404, "Not Found"},
    {405, "Method Not Allowed"},
    {409, "Conflict"},
    {411, "Length Required"},
    {413, "Payload Too Large"},
    {422, "Unprocessable Entity"},
    {429, "Too Many Requests"},
    {431, "Request Header Fields Too Large"},
    {500, "Internal Server Error"},
    {501, "Not Implemented"},
    {502, "Bad Gateway"},
    {503, "Service Unavailable"},
    {504, "Gateway Timeout"},
    {507, "Insufficient Storage"},
};

} // namespace

void HttpHeaders::Add(std::string name, std::string value) {
    fields.push_back({std::move(name), std::move(value)});
}

// The first match keeps its place and the spelling of its name; a name not found is added at the
// end.
void HttpHeaders::Set(std::string_view name, std::string value) {
    for (Field& field : fields) {
        if (!SameName(field.name, name)) continue;
        field.value = std::move(value);
        return;
    }
    Add(std::string(name), std::move(value));
}

void HttpHeaders::Remove(std::string_view name) {
    std::erase_if(fields, [&](const Field& field) { return SameName(field.name, name); });
}

// Points into the stored field, so it must not be kept across changes to the headers.
const std::string* HttpHeaders::Find(std::string_view name) const {
    for (const Field& field : fields) {
        if (SameName(field.name, name)) return &field.value;
    }
    return nullptr;
}

// `Add` and `Set` take any text, so this has to be asked before the fields are written out. A
// value with a line break fails, as it would begin another field; a tab may stay.
bool HttpHeaders::AreValid() const {
    return std::all_of(fields.begin(), fields.end(), [](const Field& field) {
        return !field.name.empty() && std::all_of(field.name.begin(), field.name.end(), IsNameCharacter) &&
               std::none_of(field.value.begin(), field.value.end(), IsControl);
    });
}

std::string_view HttpRequest::Path() const {
    return std::string_view(url).substr(0, url.find('?'));
}

// Splits before it decodes, so that an escaped & or = stays in its value: in "?a=1%262&b", a is
// "1&2". The first match counts, and b, which has no value, gives the same empty text as a missing
// name.
std::string HttpRequest::Query(std::string_view name) const {
    std::size_t start = url.find('?');
    if (start == std::string::npos) return {};
    std::string_view rest = std::string_view(url).substr(start + 1);
    while (!rest.empty()) {
        std::string_view field = rest.substr(0, rest.find('&'));
        // The last field has no & behind it; without the limit this would cut off more than there
        // is.
        rest.remove_prefix(std::min(rest.size(), field.size() + 1));
        std::size_t equals = std::min(field.find('='), field.size());
        if (PercentDecode(field.substr(0, equals)) != name) continue;
        return PercentDecode(field.substr(std::min(field.size(), equals + 1)));
    }
    return {};
}

std::string_view TrimHeader(std::string_view value) {
    // For blanks alone both searches find nothing: the limit cuts everything off here, and below
    // `npos + 1` wraps to 0.
    value.remove_prefix(std::min(value.find_first_not_of(" \t"), value.size()));
    return value.substr(0, value.find_last_not_of(" \t") + 1);
}

std::string_view ReasonOf(int status) {
    for (const StatusText& text : statusTexts) {
        if (text.status == status) return text.reason;
    }
    return {};
}

std::string PercentEncode(std::string_view value) {
    return Escape(value, IsUnreserved);
}

std::string PercentDecode(std::string_view text) {
    std::string value;
    for (std::size_t i = 0; i < text.size(); ++i) {
        std::optional<std::string> escaped;
        // A % without two hex digits behind it stays, so "100%" survives. The result is not
        // decoded again: "%2541" gives "%41".
        if (text[i] == '%' && i + 3 <= text.size()) escaped = FromHex(text.substr(i + 1, 2));
        value += escaped ? escaped->front() : text[i];
        if (escaped) i += 2;
    }
    return value;
}

// Leaves % alone, so that escapes already present are not escaped twice: "a b%20c" becomes
// "a%20b%20c".
std::string EscapeUrl(std::string_view url) {
    return Escape(
        url, [](char c) { return c > ' ' && c < 127 && std::string_view("\"<>").find(c) == std::string_view::npos; });
}

std::string ResolveUrl(const std::string& base, std::string_view link) {
    Url url(base);
    // On a base with the path "/a/b", the link "c" leads to "/a/c"; a link with its own scheme
    // replaces the whole base.
    return url.Set(std::string(link)) ? url.Part(CURLUPART_URL) : "";
}

// The port is written out and letters are made small, so that an https address with port 443 and
// one without a port give the same text. Empty means there is no web origin, which callers must
// tell apart before they compare two results.
std::string OriginOf(const std::string& url) {
    Url parsed(url);
    std::string scheme = parsed.Part(CURLUPART_SCHEME);
    if (scheme != "http" && scheme != "https") return {};
    std::string origin = scheme + "://" + parsed.Part(CURLUPART_HOST) + ":" + parsed.Part(CURLUPART_PORT);
    std::transform(origin.begin(), origin.end(), origin.begin(), Lower);
    return origin;
}

} // namespace engine
