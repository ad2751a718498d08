#pragma once
#include "engine/core/Event.h"
#include "engine/draw/TextLayout.h"
#include "engine/input/InputEvent.h"
#include "engine/ui/Widget.h"

#include <functional>
#include <optional>
#include <string>

namespace engine {

/// A field that the player types into. Text set by code raises `onValueChanged`, never `onEndEdit`.
class InputField : public Widget, public IPointerClick, public IDrag {
public:
    enum class ContentType : std::uint8_t { Standard, Integer, Decimal, Alphanumeric, Name, Email, Password };

    static constexpr int mostLetters = 5000; // that a player can put into any field

    ContentType contentType = ContentType::Standard;
    int characterLimit = 0; // letters; 0 stands for `mostLetters`
    std::string placeholder;
    bool isMultiLine = false;
    bool isReadOnly = false;
    std::string style = "well"; // a box of the theme; empty draws none
    TextAlign align = TextAlign::Left;
    REFLECT_DERIVED(InputField, Widget, contentType, characterLimit, placeholder, isMultiLine, isReadOnly, style, align,
                    text)

    /// Asked about each typed letter that the content type allows. Returns the letter to insert, or 0 to refuse it.
    std::function<char32_t(const std::string& text, std::size_t caret, char32_t letter)> validator;

    Event<> onBeginEdit; // the field gets the keys; a listener may change its text
    Event<const std::string&> onValueChanged;
    Event<const std::string&> onEndEdit; // the player leaves the field, by Enter, the back key or a tap elsewhere
    Event<const std::string&> onSubmit;  // Enter, after `onEndEdit`

    const std::string& GetText() const { return text; }
    void SetText(const std::string& newText);
    void SetTextSilently(const std::string& newText);

    bool IsFocused() const;
    /// Puts the caret behind the text.
    void Focus();
    void Unfocus();

    bool IsLit() const override { return IsFocused(); }
    void Draw(Canvas& canvas, const Rect& area) override;
    float PreferredWidth() override;
    float PreferredHeight(float width) override;
    std::string Label() const override;

    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerClick(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    bool TakesDrag(const Pointer&) const override;
    void OnDisabled() override;

private:
    friend class UiInput;
    void BeginEdit();
    void EndEdit();

    void HandleKey(const KeyEvent& event);
    void HandleShortcut(Key key);
    void Paste(std::string_view copied);
    void Insert(std::string_view typed);
    std::size_t InsertAllowed(std::string& held, std::size_t place, std::string_view typed) const;
    void Compose(const std::string& word);
    void TakeComposed();
    std::string Whole() const;
    void Erase(std::size_t from, std::size_t to);
    void Change(const std::string& newText, std::size_t newCaret);
    void MoveCaret(std::size_t place, bool selects);
    void MoveLine(int lines, bool selects);
    bool Allows(char32_t letter, const std::string& held, std::size_t place) const;

    std::size_t ShownSize(std::string_view part) const;
    std::size_t ToShown(std::size_t offset) const;
    std::size_t ToText(std::size_t shown) const;
    std::size_t OffsetAt(glm::vec2 place);
    TextStyle TextLook() const;
    const TextLayout& Layout();
    glm::vec2 TextPlace(const Rect& area);
    float AlignedX(const Rect& room) const;
    void DrawPlaceholder(Canvas& canvas, const Rect& area) const;
    void Mark(Canvas& canvas, glm::vec2 place, std::size_t begin, std::size_t end, float share, Color color);

    std::string text;
    std::size_t caret = 0;  // bytes of the text
    std::size_t anchor = 0; // the other end of the selection
    std::string composed;   // what an input method is composing at the caret; no part of the text yet
    glm::vec2 scrolled{0};
    double caretSince = 0; // it blinks from here

    std::optional<TextLayout> layout;
    std::string laidText; // what it was made for
    float laidRoom = 0;
    Color laidColor;
    bool isLeftAligned = true;
};

REFLECT_NAMED_ENUM(InputField::ContentType, Standard, Integer, Decimal, Alphanumeric, Name, Email, Password)

} // namespace engine
