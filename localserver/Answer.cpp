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
