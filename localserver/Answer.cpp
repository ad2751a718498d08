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
