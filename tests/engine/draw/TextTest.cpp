#include "engine/draw/Canvas.h"
#include "engine/draw/TextLayout.h"

#include "engine/data/Utf8.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"

using namespace engine;

namespace {

constexpr std::string_view paragraph = "Bạn có <color=#FFC93C>5 <b>thư</b> mới</color>. Thư chưa nhận sẽ bị xoá sau 30 "
                                       "ngày, hãy nhận phần thưởng sớm nhé!";

TEST(Text, ReadsTagsAndShowsEverythingElse) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"a<color=#FF0000>b</color>c", "abc"},
        {"<size=150%><color=red>x<b>y</b></color></size>", "xy"},
        {"one<br>two\nthree", "one\ntwo\nthree"},
        {"3 < 5 and <unknown> & <color=nothing>x", "3 < 5 and <unknown> & <color=nothing>x"},
        {"<sprite=star color=#FFC93C>5", "5"},
        {"</color></b>x<", "x<"},
        {"&lt;b&gt;", "<b&gt;"},
        {"<link=terms>Terms</link>", "Terms"},
    };
    for (auto [text, shown] : cases) EXPECT_EQ(WithoutMarkup(text), shown);
}

TEST(Text, TellsWhichLinkIsTapped) {
    TextLayout text("Read <link>all our</link> <link>terms</link>", {.size = 40, .maxWidth = 230}); // two lines
    ASSERT_EQ(text.LineCount(), 2);
    EXPECT_EQ(text.LinkAt({10, 10}), -1);
    EXPECT_EQ(text.LinkAt({140, 10}), 0);
    EXPECT_EQ(text.LinkAt({10, text.Size().y - 10}), 1);
    EXPECT_EQ(text.LinkAt({220, text.Size().y - 10}), -1);
    EXPECT_EQ(text.LinkAt({10, text.Size().y + 10}), -1);
}

TEST(Text, PlayerNamesNeverActAsMarkup) {
    TextStyle plain{.hasTags = false};
    for (std::string_view name :
         {"<size=900>Boss", "a<br>b", "&lt;b>", "</color>&amp;<sprite=star>", "Tom & Jerry", "<<b>>"}) {
        std::string escaped = EscapeMarkup(name);
        EXPECT_EQ(WithoutMarkup(escaped), name);
        EXPECT_FLOAT_EQ(TextLayout(escaped, {}).Size().x, TextLayout(name, plain).Size().x) << name;
    }
}

TEST(Text, WrapsWithinItsWidthAndCutsWithAnEllipsis) {
    for (float width = 30; width < 900; width += 37) {
        TextLayout whole(paragraph, {.maxWidth = width});
        EXPECT_LE(whole.Size().x, width);
        EXPECT_FALSE(whole.IsCut());
        TextLayout cut(paragraph, {.maxWidth = width, .maxLines = 2});
        EXPECT_LE(cut.Size().x, width);
        EXPECT_EQ(cut.IsCut(), whole.LineCount() > 2) << width;
        EXPECT_EQ(cut.LineCount(), std::min(whole.LineCount(), 2)) << width;
    }
    EXPECT_FALSE(TextLayout("one line\n", {.maxLines = 1}).IsCut());
    // Narrower than a letter: letters stay whole.
    EXPECT_EQ(TextLayout("e\u0302\u0301ẵ漢", {.maxWidth = 1}).LineCount(), 3);
    TextLayout endless(std::string(5000, 'W'), {.maxWidth = 500});
    EXPECT_LE(endless.Size().x, 500);
    EXPECT_GT(endless.LineCount(), 200);
}

TEST(Text, LinesBreakAroundPunctuationAsReadersExpect) {
    const std::string cases[] = {
        "欢迎来到「高塔」，勇士们！今晚八点，公会首领（第三层）等着你们。",
        "欢迎来到<color=red>「高塔」</color>，勇士<b>们</b>！今晚八点<b>（第</b>三层）等<color=red>着</color>。",
        "今晚八点！今晚八点！今晚八点！今晚八点！今晚八点！今晚八点！今晚八点！今晚八点！今晚八点！今晚八点！", // 150
                                                                                                                // bytes
        "Xin chào ! Bạn có khoẻ không ? Hẹn gặp lại ( tối nay ) nhé !",
    };
    constexpr std::string_view closing = "，！」）。!?)", opening = "「（(";
    for (const std::string& text : cases) {
        auto letterAt = [&](std::size_t place) { return text.substr(place, Utf8Length(text, place)); };
        for (float width = 130; width < 900; width += 7) {
            TextLayout layout(text, {.maxWidth = width});
            EXPECT_LE(layout.Size().x, width);
            std::size_t before = 0; // the last letter that is no blank
            for (std::size_t place = layout.OffsetAfter(0); place < text.size(); place = layout.OffsetAfter(place)) {
                if (text[place] == ' ') continue;
                if (layout.CaretAt(place).y > layout.CaretAt(before).y) {
                    EXPECT_EQ(closing.find(letterAt(place)), closing.npos) << width << text.substr(place);
                    EXPECT_EQ(opening.find(letterAt(before)), opening.npos) << width << text.substr(before);
                }
                before = place;
            }
        }
    }
    // Where nothing else is left, a row of marks breaks anywhere.
    EXPECT_GT(TextLayout(std::string(500, '!'), {.maxWidth = 200}).LineCount(), 10);
}

TEST(Text, DrawsComposedAndDecomposedVietnameseAlike) {
    Painter painter;
    auto draw = [&](std::string_view text) {
        auto picture = std::make_unique<Picture>(PixelSize{300, 80});
        painter.Draw(*picture, [&](Canvas& canvas) { canvas.Text({10, 10}, text, {.size = 40}); }, {300, 80});
        return picture;
    };
    auto composed = draw("Tuyết Đức Nguyễn");
    auto decomposed = draw("Tuye\u0302\u0301t Đu\u031B\u0301c Nguye\u0302\u0303n");
    EXPECT_TRUE(std::ranges::equal(composed->Pixels(), decomposed->Pixels()));
}

TEST(Text, NamesFromAllOverTheWorldCanBeRead) {
    auto draw = [](std::string_view name) {
        Picture drawn({200, 60});
        Painter().Draw(drawn, [&](Canvas& canvas) { canvas.Text({0, 0}, name, {}); }, {200, 60});
        return std::vector(drawn.Pixels().begin(), drawn.Pixels().end());
    };
    auto width = [](std::string_view text) { return TextLayout(text, {}).Size().x; };
    for (std::string_view letter : {"さ", "龍", "한", "ก", "🐉"}) {
        EXPECT_NE(draw(letter), draw("\U000F0000")) << letter << " is an empty square, as for letters that nobody has";
        std::string name = fmt::format("Ánh{}x", letter);
        EXPECT_NEAR(width(name), width("Ánh") + width(letter) + width("x"), 1);
        EXPECT_EQ(TextLayout(name, {}).OffsetBefore(name.size() - 1), 4u) << "the caret steps over " << letter;
    }
}

TEST(Text, CaretStepsOverWholeLettersOnEveryLine) {
    std::string text = "Tuye\u0302\u0301t  đi\nchợ ";
    TextLayout layout(text, {.maxWidth = 90, .hasTags = false});
    std::vector<std::size_t> places{0};
    while (layout.OffsetAfter(places.back()) != places.back()) places.push_back(layout.OffsetAfter(places.back()));
    EXPECT_EQ(places.size(), std::string_view("Tuyet  di\ncho ").size() + 1);
    EXPECT_EQ(places.back(), text.size());
    for (std::size_t i = 0; i < places.size(); ++i) {
        Rect caret = layout.CaretAt(places[i]);
        EXPECT_EQ(layout.OffsetAt({caret.x, caret.y + caret.height / 2}), places[i]) << i;
        if (i > 0) EXPECT_EQ(layout.OffsetBefore(places[i]), places[i - 1]) << i;
    }
}

TEST(Text, CaretStopsAtEachLetterOfScriptsThatRunToTheLeft) {
    for (std::string_view word : {"שלום", "سلام", "aשלום", "ab שלום, سلام"}) {
        TextLayout layout(word, {.hasTags = false});
        std::vector<std::size_t> letters;
        for (std::size_t place = 0; place < word.size(); place += Utf8Length(word, place)) letters.push_back(place);
        letters.push_back(word.size());
        for (std::size_t i = 1; i < letters.size(); ++i) {
            EXPECT_EQ(layout.OffsetAfter(letters[i - 1]), letters[i]) << word;
            EXPECT_EQ(layout.OffsetBefore(letters[i]), letters[i - 1]) << word;
        }
    }
    TextLayout hebrew("שלום", {.hasTags = false});
    EXPECT_FLOAT_EQ(hebrew.CaretAt(0).x, hebrew.Size().x);
    EXPECT_EQ(hebrew.OffsetAt({0, 10}), 8u);
    EXPECT_NEAR(hebrew.CaretAt(8).x, 0, 0.01);
}

} // namespace
