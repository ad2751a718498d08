#pragma once
#include "engine/core/Event.h"
#include "engine/draw/Text.h"
#include "engine/input/InputEvent.h"
#include "engine/ui/Widget.h"

#include <optional>
#include <string>

namespace engine {

/// A field that the player types into. Text set by code raises `onValueChanged`, never `onEndEdit`.
class InputField : public Widget, public IPointerClick, public IDrag {
public:
    enum class ContentType : std::uint8_t { Standard, Integer, Decimal, Alphanumeric, Name, Email, Password };

    ContentType contentType = ContentType::Standard;
    int characterLimit = 0; // letters; 0 is none
    std::string placeholder;
    bool isMultiLine = false;
    bool isReadOnly = false;
    std::string style = "well"; // a box of the theme; empty draws none
    TextAlign align = TextAlign::Left;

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
    void OnDisabled() override;

private:
    friend class UiInput;
    void BeginEdit();
    void EndEdit();
    void HandleKey(const KeyEvent& event);
    void Insert(std::string_view typed);
    void Replace(std::size_t from, std::size_t to, std::string_view with);
    void MoveCaret(std::size_t place, bool selects);
    bool Allows(std::string_view letter, std::size_t place) const;
    std::string ShownText() const;
    const TextLayout& Layout();
    std::size_t OffsetAt(const Pointer& pointer);

    std::string text;
    std::size_t caret = 0;  // bytes of the text
    std::size_t anchor = 0; // the other end of the selection
    glm::vec2 scrolled{0};
    double caretSince = 0; // it blinks from here
    std::string laidText;
    TextStyle laidStyle;
    std::optional<TextLayout> layout;
};

} // namespace engine
