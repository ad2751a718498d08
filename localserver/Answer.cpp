#include "localserver/Answer.h"

using engine::Json;

namespace localserver {

Answer Status(bool succeeded) {
    return Whole(Json::Object({{"status", succeeded}}));
}

Answer Page(std::string html) {
    Answer answer;
    answer.headers.Set("Content-Type", "text/html; charset=utf-8");
    answer.body = std::move(html);
    return answer;
}

Answer Page(std::string_view title, std::string_view body) {
    return Page(fmt::format(R"(<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>{0}</title><style>body{{font:18px sans-serif;background:#12182b;color:#dfe6ff;text-align:center;margin:15vh 5vw}}
button{{font:inherit;padding:12px 24px;margin:6px;border:0;border-radius:8px;background:#ffc93c}}</style>
<h2>{0}</h2>{1})",
                            title, body));
}

std::string EscapeHtml(std::string_view text) {
    std::string escaped;
    for (char letter : text) {
        switch (letter) {
        case '&': escaped += "&amp;"; break;
        case '<': escaped += "&lt;"; break;
        case '>': escaped += "&gt;"; break;
        case '"': escaped += "&quot;"; break;
        default: escaped += letter;
        }
    }
    return escaped;
}

Answer Redirect(std::string url) {
    Answer answer;
    answer.status = 302;
    answer.headers.Set("Location", std::move(url));
    return answer;
}

Answer Refused(int status, std::string_view message) {
    Answer answer = Whole(Json::Object({{"status", false},
                                        {"message", message},
                                        {"statusCode", std::to_string(status)},
                                        {"name", engine::ReasonOf(status)}}));
    answer.status = status;
    return answer;
}

} // namespace localserver
