/*
 * Picks the numbers out of a sentence, whether written in digits or as one of a few known words,
 * so that tests can compare a text with values. Unknown words are skipped, and signs are not read:
 * "-5" gives 5.
 */
#pragma once
#include <cctype>
#include <map>
#include <regex>
#include <string>
#include <vector>

using Numbers = std::vector<double>;

/// All numbers of a text in their order: "Half of three shots" has 50 and 3. Shares are percent.
inline Numbers NumbersIn(const std::string& text) {
    static const std::map<std::string, double> words{{"twice", 2}, {"two", 2},      {"three", 3},   {"third", 3},
                                                     {"four", 4},  {"fourth", 4},   {"five", 5},    {"fifth", 5},
                                                     {"six", 6},   {"ten", 10},     {"tenth", 10},  {"twelve", 12},
                                                     {"half", 50}, {"quarter", 25}, {"sixteen", 16}};
    static const std::regex word(R"([0-9]+(\.[0-9]+)?|[A-Za-z]+)");
    Numbers found;
    for (std::sregex_iterator at(text.begin(), text.end(), word), end; at != end; ++at) {
        std::string token = at->str();
        // Only the first letter is lowered, enough for a word that opens a sentence.
        token[0] = static_cast<char>(std::tolower(token[0]));
        // The pattern lets only ASCII characters through, which keeps isdigit and tolower within
        // their valid range.
        if (std::isdigit(token[0])) {
            found.push_back(std::stod(token));
        } else if (auto number = words.find(token); number != words.end()) {
            found.push_back(number->second);
        }
    }
    return found;
}
