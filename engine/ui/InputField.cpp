/*
 * Edits a UTF-8 text by keys, pointers, the clipboard and an input method, and draws it with
 * selection and caret. `caret` and `anchor` are byte offsets into `text`, and what lies between
 * them is selected. Typed and pasted text runs through Insert and InsertAllowed to Change, which
 * stores it, moves the caret and then posts the event. A word still being composed stays outside
 * `text` until TakeComposed. Layout and drawing work on the shown text, which includes that word
 * and has dots for a password, so offsets are translated by ToShown and ToText.
 */
#include "engine/ui/InputField.h"

#include "engine/core/IdleClock.h"
#include "engine/core/Time.h"
#include "engine/data/Utf8.h"
#include "engine/device/Device.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Theme.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiRect.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float textMargin = 24; // units between the box and the text
constexpr float caretWidth = 4;
constexpr double blinkSeconds = 1.1;
constexpr float composedLine = 0.06f; // under a word that isn't finished, as a share of the line's height
constexpr std::string_view dot = "•"; // stands for each letter of a password

bool IsAsciiLetter(char32_t letter) {
    // Setting bit 32 folds capitals onto small letters: 'A' (65) becomes 97. The neighbours stay
    // out, as '@' becomes 96 and '[' becomes 123.
    return (letter | 32) >= 'a' && (letter | 32) <= 'z';
}
bool IsDigit(char32_t letter) {
    return letter >= '0' && letter <= '9';
}

/// The byte at which this letter begins.
std::size_t OffsetOfLetter(std::string_view text, std::size_t letter) {
    // Each step is at least one byte, so the loop moves on even where a length of 0 is reported.
    std::size_t offset = 0;
    while (letter-- > 0 && offset < text.size()) offset += std::max<std::size_t>(Utf8Length(text, offset), 1);
    return offset;
}

} // namespace

bool InputField::IsFocused() const {
    return uiInput->Focused() == this;
}
void InputField::Focus() {
    if (IsInteractable()) uiInput->SetFocus(this);
}
void InputField::Unfocus() {
    if (IsFocused()) uiInput->SetFocus(nullptr);
}
void InputField::OnDisabled() {
    Widget::OnDisabled();
    Unfocus();
}

void InputField::BeginEdit() {
    Call("onBeginEdit", [&](auto&) { onBeginEdit.Post(); });
    MoveCaret(text.size(), false);
}

void InputField::EndEdit() {
    anchor = caret;
    std::string result = text;                                 // a listener may clear the field
    Call("onEndEdit", [&](auto&) { onEndEdit.Post(result); }); // the tap that ended it goes on
}

void InputField::SetTextSilently(const std::string& newText) {
    text = newText;
    // A shorter text could leave the caret beyond its end, and another text could leave it inside
    // a letter. Bytes of the form 10xxxxxx continue a letter, so the caret steps back over them:
    // in "é", two bytes long, it goes from 1 to 0.
    caret = std::min(caret, text.size());
    while (caret > 0 && caret < text.size() && (text[caret] & 0xC0) == 0x80) --caret;
    anchor = caret;
}

void InputField::SetText(const std::string& newText) {
    // Setting the same text posts nothing, so a listener that writes the value back doesn't set
    // off another round.
    if (newText == text) return;
    SetTextSilently(newText);
    std::string result = text;
    onValueChanged.Post(result);
}

// Typing

/// Whether a letter may stand at a place of what the field would hold without it.
bool InputField::Allows(char32_t letter, const std::string& held, std::size_t place) const {
    // InsertAllowed has already turned line breaks into blanks for fields of a single line, so
    // those that arrive here belong to a multi-line field.
    if (letter == '\n') return true;
    if (letter < ' ' || letter == 127) return false;
    // `held` lacks the selection, so "-3" typed over a fully selected "-5" keeps its sign.
    bool isSign = letter == '-' && place == 0 && !held.starts_with('-');
    switch (contentType) {
    case ContentType::Integer: return IsDigit(letter) || isSign;
    case ContentType::Decimal: return IsDigit(letter) || isSign || (letter == '.' && held.find('.') == held.npos);
    case ContentType::Alphanumeric: return IsDigit(letter) || IsAsciiLetter(letter);
    case ContentType::Name: return letter > 127 || IsAsciiLetter(letter) || letter == ' ' || letter == '\'';
    case ContentType::Email:
        return IsDigit(letter) || IsAsciiLetter(letter) ||
               (letter < 128 && std::string_view("@.!#$%&'*+-/=?^_`{|}~").find(char(letter)) != std::string_view::npos);
    case ContentType::Standard:
    case ContentType::Password: return true;
    }
    return true;
}

void InputField::Insert(std::string_view typed) {
    if (isReadOnly || !IsInteractable()) return;
    std::size_t from = std::min(caret, anchor);
    std::size_t to = std::max(caret, anchor);
    std::string held = text;
    held.erase(from, to - from);
    std::size_t place = InsertAllowed(held, from, typed);
    // If no letter was taken, nothing changes and the selection stays: an "x" typed over a
    // selected number in an Integer field doesn't delete the number.
    if (place > from) Change(held, place);
}

/// Inserts the letters that the field takes, and returns the place behind them.
std::size_t InputField::InsertAllowed(std::string& held, std::size_t place, std::string_view typed) const {
    const std::size_t limit = characterLimit > 0 ? characterLimit : mostLetters;
    // Counts letters, not bytes. SetText doesn't apply the limit, so the text may already be
    // longer, and max keeps the unsigned difference from wrapping: a limit of 5 with 8 letters
    // held gives 8 - 8 = 0.
    std::size_t room = std::max(limit, CountLetters(held)) - CountLetters(held);
    while (!typed.empty() && room > 0) {
        char32_t code = TakeUtf8(typed);
        if (code == '\n' && !isMultiLine) code = ' ';
        if (!Allows(code, held, place)) continue;
        // The validator sees only letters that passed Allows. It may swap a letter for another,
        // which isn't checked again, or drop it by returning 0.
        if (validator) code = validator(held, place, code);
        if (code == 0) continue;
        std::string letter;
        AppendUtf8(letter, code);
        // Inserted at once, so that the next letter is checked against it: "1.2.3" pasted into an
        // empty Decimal field becomes "1.23", as the second point finds the first.
        held.insert(place, letter);
        place += letter.size();
        --room;
    }
    return place;
}

/// Shows the word as far as the input method has got with it. It takes the place of the selection.
void InputField::Compose(const std::string& word) {
    const bool mayType = !isReadOnly && IsInteractable();
    composed = mayType ? word : "";
    // An empty word returns before the erasing, so a composition that is called off leaves the
    // selection alone.
    if (composed.empty()) return;
    Erase(std::min(caret, anchor), std::max(caret, anchor));
    caretSince = Time::UnscaledNow();
}

void InputField::TakeComposed() {
    // Both values are needed before `composed` is cleared, as Whole depends on it. With "ab", the
    // caret at 1 and "xyz" composed, the whole is "axyzb" and the caret ends at 1 + 5 - 2 = 4.
    const std::string whole = Whole();
    const std::size_t end = caret + whole.size() - text.size();
    composed.clear();
    Call("onValueChanged", [&](auto&) { Change(whole, end); }); // the tap that ended the word goes on
}

/// The text with the word that is being composed.
std::string InputField::Whole() const {
    std::string whole = text;
    // The word passes the same checks and limit as typed text, so fewer letters may appear than
    // were composed. That is why other methods measure it by the difference in size between Whole
    // and `text`, not by `composed`.
    if (!composed.empty()) InsertAllowed(whole, caret, composed);
    return whole;
}

void InputField::Change(const std::string& newText, std::size_t newCaret) {
    if (newText == text) return MoveCaret(newCaret, false);
    text = newText;
    // The caret is moved before the event is posted, so that a listener finds it in keeping with
    // the new text.
    MoveCaret(newCaret, false);
    std::string result = text; // a listener may change it again
    onValueChanged.Post(result);
}

void InputField::Erase(std::size_t from, std::size_t to) {
    if (isReadOnly || !IsInteractable() || from == to) return;
    std::string held = text;
    held.erase(from, to - from);
    Change(held, from);
}

void InputField::MoveCaret(std::size_t place, bool selects) {
    caret = place;
    // While selecting, the anchor stays where it was and the caret alone moves; otherwise the
    // selection collapses.
    if (!selects) anchor = caret;
    caretSince = Time::UnscaledNow();
}

void InputField::HandleKey(const KeyEvent& event) {
    const TextLayout& laid = Layout();
    std::size_t shown = ToShown(caret);
    std::size_t from = std::min(caret, anchor);
    std::size_t to = std::max(caret, anchor);
    bool hasSelection = from != to;
    if (event.control) return HandleShortcut(event.key);
    switch (event.key) {
    // Steps are taken in the laid-out text and then turned back into bytes of `text`, since a
    // letter of a password is shown as a dot of another length.
    case Key::Left: return MoveCaret(ToText(laid.OffsetBefore(shown)), event.shift);
    case Key::Right: return MoveCaret(ToText(laid.OffsetAfter(shown)), event.shift);
    case Key::Home: return MoveCaret(0, event.shift);
    case Key::End: return MoveCaret(text.size(), event.shift);
    case Key::Up:
    case Key::Down: return MoveLine(event.key == Key::Up ? -1 : 1, event.shift);
    case Key::Backspace:
        if (!hasSelection) from = ToText(laid.OffsetBefore(shown));
        return Erase(from, to);
    case Key::Delete:
        if (!hasSelection) to = ToText(laid.OffsetAfter(shown));
        return Erase(from, to);
    case Key::Enter: {
        if (isMultiLine && !isReadOnly) return Insert("\n");
        // Unfocus can set off listeners that destroy this field. The Ref tells whether it is still
        // there before its members are touched again.
        Ref<InputField> self = this;
        Unfocus();
        if (self) onSubmit.Post(std::string(text));
        return;
    }
    default: return;
    }
}

void InputField::Paste(std::string_view copied) {
    if (!isMultiLine) { // a copied line often brings its end along, which would become a blank
        // If there are only line ends, npos + 1 wraps to 0 and nothing is left, and min then keeps
        // remove_prefix within the empty rest. Breaks in the middle stay and become blanks in
        // InsertAllowed.
        copied = copied.substr(0, copied.find_last_not_of("\r\n") + 1);
        copied.remove_prefix(std::min(copied.find_first_not_of("\r\n"), copied.size()));
    }
    Insert(copied);
}

void InputField::HandleShortcut(Key key) {
    std::size_t from = std::min(caret, anchor);
    std::size_t length = std::max(caret, anchor) - from;
    // A password can be pasted but neither copied nor cut. In a read-only field a cut only copies,
    // because Erase refuses.
    bool maySeeText = contentType != ContentType::Password;
    if (key == Key('A')) {
        anchor = 0;
        caret = text.size();
    } else if (key == Key('V')) {
        Paste(device->Clipboard());
    } else if ((key == Key('C') || key == Key('X')) && length > 0 && maySeeText) {
        device->SetClipboard(text.substr(from, length));
        if (key == Key('X')) Erase(from, from + length);
    }
}

void InputField::MoveLine(int lines, bool selects) {
    if (!isMultiLine) return MoveCaret(lines < 0 ? 0 : text.size(), selects);
    Rect line = Layout().CaretAt(ToShown(caret));
    // Aims at the middle of the neighbouring line at the same x: from a line at y 40 with a height
    // of 40, down means 60 + 40 = 100.
    MoveCaret(ToText(Layout().OffsetAt({line.x, line.Center().y + lines * line.height})), selects);
}

// Pointers

void InputField::OnPointerDown(const Pointer& pointer) {
    Widget::OnPointerDown(pointer);
    // This also sets the anchor, from which OnDrag then selects. A field without focus waits for
    // the click, and TakesDrag refuses drags until then.
    if (IsFocused()) MoveCaret(OffsetAt(pointer.position), false);
}

void InputField::OnPointerClick(const Pointer& pointer) {
    if (IsFocused() || !IsInteractable()) return;
    Focus();
    // Must follow Focus, because BeginEdit puts the caret at the end of the text.
    MoveCaret(OffsetAt(pointer.position), false);
}

void InputField::OnDrag(const Pointer& pointer) {
    MoveCaret(OffsetAt(pointer.position), true);
}
bool InputField::TakesDrag(const Pointer&) const {
    return IsFocused();
}

std::size_t InputField::OffsetAt(glm::vec2 place) {
    const UiRect& rect = GetRect();
    glm::vec2 size = rect.Size();
    glm::vec2 local = rect.FromCanvas(place);
    // Turns a place measured from the pivot with y upwards into one from the top left with y
    // downwards. With a size of 400 x 100 and the pivot in the middle, (-200, 50) becomes (0, 0).
    glm::vec2 corner{local.x + size.x * rect.pivot.x, size.y * (1 - rect.pivot.y) - local.y};
    return ToText(Layout().OffsetAt(corner - TextPlace({0, 0, size.x, size.y})));
}

// Look

std::size_t InputField::ShownSize(std::string_view part) const {
    return contentType == ContentType::Password ? CountLetters(part) * dot.size() : part.size();
}

/// Places in the text as it is shown: with the word that is being composed before the caret, and a password's letters
/// as dots.
std::size_t InputField::ToShown(std::size_t offset) const {
    const std::string whole = Whole();
    // Places from the caret on lie behind the composed word. With "ab", the caret at 1 and "xyz"
    // composed, 0 stays 0, 1 becomes 4 and 2 becomes 5.
    if (offset >= caret) offset += whole.size() - text.size();
    return ShownSize(std::string_view(whole).substr(0, offset));
}
std::size_t InputField::ToText(std::size_t shown) const {
    const std::string whole = Whole();
    // Dividing by the three bytes of a dot gives the index of the letter: 6 means index 2, which
    // in "é1x" begins at byte 3.
    const std::size_t offset = contentType == ContentType::Password ? OffsetOfLetter(whole, shown / dot.size()) : shown;
    if (offset <= caret) return offset;
    return std::max(caret, offset - (whole.size() - text.size()));
}

const TextLayout& InputField::Layout() {
    std::string shown = Whole();
    if (contentType == ContentType::Password) {
        std::size_t letters = CountLetters(shown);
        for (shown.clear(); letters > 0; --letters) shown += dot;
    }
    float room = std::max(GetRect().Width() - 2 * textMargin, 1.0f);
    // The returned reference points into `layout`, which emplace replaces, so it mustn't be kept
    // across a change of the text, width or colour.
    if (layout && laidText == shown && laidRoom == room && laidColor == TextLook().color) return *layout;
    laidText = shown;
    laidRoom = room;
    TextStyle look = TextLook();
    laidColor = look.color;
    if (isMultiLine) look.maxWidth = room;
    layout.emplace(shown, look);
    if (!isMultiLine && look.align != TextAlign::Left && layout->Size().x > room) {
        look.align = TextAlign::Left; // a text that scrolls begins at its left
        layout.emplace(shown, look);
    }
    isLeftAligned = look.align == TextAlign::Left;
    return *layout;
}

TextStyle InputField::TextLook() const {
    const TextKind& kind = theme->Text("body");
    Color color = IsInteractable() ? kind.color : theme->ColorOf("faint");
    return {.face = kind.face, .size = kind.size, .color = color, .align = align, .hasTags = false};
}

/// Where the text is written within the field, scrolled so that the caret can be seen.
glm::vec2 InputField::TextPlace(const Rect& area) {
    const TextLayout& laid = Layout();
    float lineHeight = TextLook().size * TextLook().lineHeight;
    Rect room = area.Inset(textMargin);
    Rect line = laid.CaretAt(ToShown(caret));
    if (isMultiLine) {
        // Scrolls just far enough to show the caret's line: in a room 200 high, a line from 240 to
        // 280 allows 80 to 240, so 0 becomes 80. The inner max keeps the upper bound from falling
        // below the lower one when a line is taller than the room, which std::clamp doesn't
        // permit.
        scrolled.y = std::clamp(scrolled.y, line.Bottom() - room.height, std::max(line.y, line.Bottom() - room.height));
        return {AlignedX(room), room.y - std::max(scrolled.y, 0.0f)};
    }
    if (isLeftAligned) {
        // The furthest scroll leaves space for the caret behind the last letter: a text 500 wide
        // in a room of 300 gives 204. Within that, the scroll changes only when the caret would
        // leave the room.
        float most = std::max(laid.Size().x + caretWidth - room.width, 0.0f);
        scrolled.x = std::clamp(scrolled.x, std::min(std::max(line.x + caretWidth - room.width, 0.0f), most),
                                std::min(line.x, most));
    } else {
        // Layout switches a text that is too wide to the left, so one that is still centred or
        // right-aligned fits.
        scrolled.x = 0;
    }
    return {AlignedX(room) - scrolled.x, area.y + (area.height - lineHeight) / 2};
}

float InputField::AlignedX(const Rect& room) const {
    // Takes the number of the alignment as halves of the room: 1 is its middle, 2 its right edge.
    return isLeftAligned ? room.x : room.x + room.width * static_cast<float>(align) / 2;
}

void InputField::Draw(Canvas& canvas, const Rect& area) {
    if (!style.empty()) {
        DrawBox(canvas, area, theme->Box(style), {.isDisabled = !IsInteractable(), .isLit = IsFocused()});
    }
    auto saved = canvas.Save();
    canvas.Clip({area.x + textMargin / 2, area.y, area.width - textMargin, area.height});
    if (text.empty() && composed.empty() && !placeholder.empty()) DrawPlaceholder(canvas, area);
    const TextLayout& laid = Layout();
    glm::vec2 place = TextPlace(area);
    if (IsFocused() && caret != anchor) {
        Mark(canvas, place, ToShown(std::min(caret, anchor)), ToShown(std::max(caret, anchor)), 1,
             theme->ColorOf("blue").Faded(0.45f));
    }
    if (!composed.empty()) {
        // ToShown(caret) already lies behind the composed word, so its beginning is measured from
        // the text before the caret.
        const std::size_t begin = ShownSize(std::string_view(text).substr(0, caret));
        Mark(canvas, place, begin, ToShown(caret), composedLine, laidColor);
    }
    canvas.Text(place, laid);

    // Lit for the first 0.55 of every 1.1 seconds since the caret last moved, so it stays visible
    // during typing; while the idle clock rests it is lit without blinking.
    bool isCaretLit =
        idleClock->IsResting() || std::fmod(Time::UnscaledNow() - caretSince, blinkSeconds) < blinkSeconds / 2;
    if (!IsFocused() || isReadOnly || !isCaretLit) return;
    Rect at = laid.CaretAt(ToShown(caret));
    float height = at.height > 0 ? at.height : TextLook().size * TextLook().lineHeight;
    canvas.FillRect({place.x + at.x, place.y + at.y + height * 0.1f, caretWidth, height * 0.8f},
                    theme->ColorOf("blue"));
}

void InputField::DrawPlaceholder(Canvas& canvas, const Rect& area) const {
    TextStyle look = TextLook();
    look.color = theme->ColorOf("faint");
    look.maxLines = 1;
    look.maxWidth = area.width - 2 * textMargin;
    Rect room = area.Inset(textMargin);
    float top = isMultiLine ? room.y : area.y + (area.height - look.size * look.lineHeight) / 2;
    // Goes by `align` and not by AlignedX, whose isLeftAligned describes the layout of the typed
    // text.
    canvas.Text({room.x + room.width * static_cast<float>(align) / 2, top}, placeholder, look);
}

/// Marks what stands between two places of the shown text, line by line: as much of each line's height, from below.
void InputField::Mark(Canvas& canvas, glm::vec2 place, std::size_t begin, std::size_t end, float share, Color color) {
    const TextLayout& laid = Layout();
    Rect from = laid.CaretAt(begin);
    Rect to = laid.CaretAt(end);
    float right = laid.Size().x;
    for (float top = from.y; top <= to.y + 1 && from.height > 0; top += from.height) {
        float one = top == from.y ? from.x : 0;
        float other = top + from.height > to.y + 1 ? to.x : right;
        canvas.FillRect({place.x + std::min(one, other), place.y + top + from.height * (1 - share),
                         std::abs(other - one), from.height * share},
                        color);
    }
}

float InputField::PreferredWidth() {
    return 480;
}
float InputField::PreferredHeight(float) {
    return isMultiLine ? 240 : 96;
}

std::string InputField::Label() const {
    if (text.empty() && composed.empty()) return placeholder;
    // A password yields an empty label, so that it can't be read out through it.
    return contentType == ContentType::Password ? std::string() : Whole();
}

} // namespace engine
