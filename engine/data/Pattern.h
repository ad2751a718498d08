#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace engine {

/// A pattern to find in texts, in the usual notation. \w, \d and \s know the letters of all languages. Make one once
/// and keep it:
///
///     static const Pattern blanks("\\s+");
///     std::string joined = blanks.Replace(text, "");
class Pattern {
public:
    /// Throws `std::invalid_argument` when it is none.
    explicit Pattern(const std::string& pattern);

    /// Whether the whole text is as the pattern says.
    bool Matches(std::string_view text) const;

    /// Every match becomes `replacement`, in which $0 is the match, $1 its first group and \U$1 that in capitals.
    std::string Replace(std::string_view text, const std::string& replacement) const;

private:
    std::shared_ptr<void> code;
};

} // namespace engine
