/*
 * Edits a text with cursor, selection and input method. The text is kept twice, as UTF-8 in `text`
 * and as UTF-32 in `value`, and cursor and anchor are places in the latter, with the selection
 * between them. Typing, pasting and erasing go through Insert, which changes `value` and has
 * Changed bring `text` up to date; Set works the other way round. Each change ends in Show, which
 * fills the label, passes the marks to the InputCursor and scrolls. An edit begins in TakeFocus
 * and ends in OnTextTargetLost.
 */
#include "engine/ui/InputField.h"

#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/text/LineBreaks.h"
#include "engine/text/Utf.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

constexpr Color CursorColor = Color::FromRgb(0x33FFCC);
constexpr float CursorWidth = 2;
constexpr double BlinkSeconds = 0.5;
constexpr char32_t MaskSign = U'•';

// The end is not included. What comes back is a view, good only until the text changes.
std::u32string_view Part(const std::u32string& text, int from, int to)
{
    return std::u32string_view(text).substr(static_cast<std::size_t>(from),
                                            static_cast<std::size_t>(to - from));
}

} // namespace

/// The cursor and what is selected, in the space of the label that it lies on.
class InputCursor : public Graphic
{
    COMPONENT(InputCursor, Graphic)

public:
    /// Places between characters of the label's text.
    struct Marks
    {
        int cursor = -1; ///< None.
        int selectionStart = 0;
        int selectionEnd = 0;
        int compositionStart = 0;
        int compositionEnd = 0;
        bool operator==(const Marks&) const = default;
    };

    void Show(const Marks& value)
    {
        marks = value;
        SetDirty();
    }

    void BuildMesh(MeshBuilder& mesh) override
    {
        const auto* label = GetInParent<Label>();
        if (!label)
            return;
        // The selection fills the whole height of its lines, the composition only a thin strip at
        // their foot, like an underline.
        AddStretches(mesh, *label, marks.selectionStart, marks.selectionEnd, 1, CursorColor.WithAlpha(0.3F));
        AddStretches(mesh, *label, marks.compositionStart, marks.compositionEnd, 0.06F, CursorColor);
        if (marks.cursor >= 0) {
            Rect place = label->CursorAt(marks.cursor);
            place.x -= CursorWidth / 2;
            place.width = CursorWidth;
            mesh.Begin(nullptr);
            mesh.AddRect(place, {}, CursorColor);
        }
    }

private:
    /// Fills the lower part of the lines from one place to another.
    static void AddStretches(MeshBuilder& mesh, const Label& label, int start, int end, float part,
                             const Color& color)
    {
        mesh.Begin(nullptr);
        // One rect for each character, so a stretch over several lines needs no care of its own.
        for (int i = start; i < end; ++i) {
            const Rect left = label.CursorAt(i);
            const auto& character = label.Characters()[static_cast<std::size_t>(i)];
            mesh.AddRect({left.x, left.y, character.topRight.x - left.x, left.height * part}, {}, color);
        }
    }

    Marks marks;
};

REGISTER_COMPONENT(InputField)
REGISTER_COMPONENT(InputCursor)

void InputField::OnEnable()
{
    Selectable::OnEnable();
    // Made once, though the field may be enabled many times.
    if (!mark && label) {
        Node* node = label->GetNode().AddChild("Cursor");
        // With the label's pivot and its full size, the cursor's node shares the label's space,
        // and places from CursorAt can be used as they are.
        node->SetPivot(label->GetNode().Pivot());
        node->SetAnchors({0, 0}, {1, 1});
        node->SetSizeDelta({});
        node->SetAnchoredPosition({});
        mark = node->AddComponent<InputCursor>();
        // Otherwise the cursor could catch pointers meant for the field.
        mark->SetRaycastTarget(false);
        // Clips the text where KeepCursorVisible shifts it out of the field.
        label->GetNode().Parent()->GetOrAdd<RectMask>();
    }
    // Fills `value` from the text the field already has, and shows it now that there is a mark.
    Set(text, false);
}

void InputField::OnDisable()
{
    Selectable::OnDisable();
    composition.clear();
    compositionCursor = 0;
    // Nobody waits any more for the end of the edit.
    if (std::exchange(isFocused, false) && Input::Exists())
        Input::Get().SetTextTarget(nullptr);
}

void InputField::SetParts(Label* textLabel, Graphic* hint)
{
    label = textLabel;
    placeholder = hint;
}

void InputField::SetPassword(bool on)
{
    isPassword = on;
    Show();
}

void InputField::Set(std::string_view wanted, bool notifies)
{
    // Counted in UTF-16 units; a limit of 0 means none.
    if (characterLimit > 0)
        wanted = TakeUtf16(wanted, characterLimit);
    const bool isOther = wanted != text;
    text = wanted;
    value = ToUtf32(text);
    cursor = anchor = static_cast<int>(value.size());
    Show();
    if (isOther && notifies)
        onValueChanged(text);
}

// Focus

void InputField::Focus()
{
    TakeFocus(static_cast<int>(value.size()));
}

void InputField::TakeFocus(int at)
{
    if (!isFocused) {
        // Taken only when the edit begins: a later tap in the same edit must not replace what
        // Escape brings back.
        textBefore = text;
        isFocused = true;
        Input::Get().SetTextTarget(this);
    }
    MoveCursor(at, false);
}

// Only gives up the input. The edit itself is ended by OnTextTargetLost.
void InputField::Unfocus()
{
    if (isFocused)
        Input::Get().SetTextTarget(nullptr);
}

void InputField::OnTextTargetLost()
{
    // OnDisable clears the flag before it gives up the input, so a disabled field sends no
    // onEndEdit.
    if (!isFocused)
        return;
    isFocused = false;
    // What an input method still works on has been seen by the player: it counts.
    if (!composition.empty())
        Insert(std::exchange(composition, {}));
    anchor = cursor;
    Show();
    onEndEdit(text);
}

void InputField::OnPointerDown(PointerEvent& event)
{
    Selectable::OnPointerDown(event);
    if (IsInteractable())
        TakeFocus(IndexAt(event.position));
}

void InputField::OnDrag(PointerEvent& event)
{
    if (isFocused)
        MoveCursor(IndexAt(event.position), true);
}

int InputField::IndexAt(Vec2 screen) const
{
    // The label may show more than `value` while a composition is in it, so the place is limited
    // to the value's end.
    return std::min(label->IndexAt(ScreenToLocal(label->GetNode(), screen)), static_cast<int>(value.size()));
}

Rect InputField::TextArea() const
{
    const Rect rect = GetNode().LocalRect();
    const Vec2 low = LocalToScreen(GetNode(), rect.Min());
    const Vec2 size = LocalToScreen(GetNode(), {rect.Right(), rect.Top()}) - low;
    return {low.x, low.y, size.x, size.y};
}

// Editing

void InputField::OnText(std::string_view typed)
{
    // The finished text takes the place of the composition; were that left in, Show would draw
    // both.
    OnComposition({}, 0);
    Insert(ToUtf32(typed));
}

void InputField::OnComposition(std::string_view typed, int at)
{
    composition = ToUtf32(typed);
    compositionCursor = std::clamp(at, 0, static_cast<int>(composition.size()));
    Show();
}

void InputField::Insert(std::u32string_view typed)
{
    std::u32string fresh(typed);
    // Control characters are dropped, and line breaks too in a field of one line: a pasted "a\nb"
    // becomes "ab".
    std::erase_if(fresh, [this](char32_t c) { return c < ' ' && !(isMultiline && c == '\n'); });
    const int start = SelectionStart();
    // A copy, since the resize below cuts this part off `value`.
    const std::u32string end(Part(value, SelectionEnd(), static_cast<int>(value.size())));
    value.resize(static_cast<std::size_t>(start));
    if (characterLimit > 0) {
        // What is selected no longer counts here. With a limit of 10 and 8 units left around the
        // selection there is room for 2, and "abc" is cut to "ab". A text already over the limit
        // gives a negative room, taken as 0.
        const int room = characterLimit - Utf16Length(ToUtf8(value + end));
        fresh = ToUtf32(TakeUtf16(ToUtf8(fresh), std::max(room, 0)));
    }
    value += fresh + end;
    cursor = anchor = start + static_cast<int>(fresh.size());
    Changed();
}

void InputField::Changed()
{
    std::string now = ToUtf8(value);
    const bool isOther = now != text;
    text = std::move(now);
    Show();
    if (isOther)
        onValueChanged(text);
}

void InputField::Erase(int to)
{
    // Without a selection, one is made from the cursor to the given place, and inserting nothing
    // removes it. With one, the place is ignored. At the start of the text Backspace finds an
    // empty stretch and changes nothing.
    if (cursor == anchor)
        anchor = to;
    Insert({});
}

void InputField::OnKey(std::string_view key)
{
    const bool selects = key.find("Shift+") != std::string_view::npos;
    const bool isCommand = key.starts_with("Ctrl+");
    // Leaves what follows the last plus: "Shift+Left" becomes "Left".
    key.remove_prefix(key.rfind('+') == std::string_view::npos ? 0 : key.rfind('+') + 1);
    const int end = static_cast<int>(value.size());
    const bool hasSelection = cursor != anchor;
    if (!composition.empty())
        return; // The keys are the input method's.
    if (isCommand) {
        if (key == "A") {
            // The anchor stays at the start while the cursor goes to the end, which selects
            // everything.
            anchor = 0;
            MoveCursor(end, true);
        } else if (key == "V") {
            Insert(ToUtf32(Phone::Get().system->PasteText()));
        } else if ((key == "C" || key == "X") && hasSelection && !isPassword) {
            // Copied before Insert removes it. Passwords are neither copied nor cut.
            Phone::Get().system->CopyText(ToUtf8(Part(value, SelectionStart(), SelectionEnd())));
            if (key == "X")
                Insert({});
        }
    } else if (key == "Left") {
        // An arrow without Shift first collapses a selection to its edge on that side, and moves
        // by a letter only when there is none.
        MoveCursor(hasSelection && !selects ? SelectionStart() : PreviousLetter(value, cursor), selects);
    } else if (key == "Right") {
        MoveCursor(hasSelection && !selects ? SelectionEnd() : NextLetter(value, cursor), selects);
    } else if (key == "Up" || key == "Down") {
        // Heights grow upwards, so up is positive.
        MoveCursorByLine(key == "Up" ? 1 : -1, selects);
    } else if (key == "Home") {
        MoveCursor(0, selects);
    } else if (key == "End") {
        MoveCursor(end, selects);
    } else if (key == "Backspace") {
        Erase(PreviousLetter(value, cursor));
    } else if (key == "Delete") {
        Erase(NextLetter(value, cursor));
    } else if (key == "Return" && isMultiline) {
        Insert(U"\n");
    } else if (key == "Return" || key == "Keypad Enter") {
        Unfocus();
    } else if (key == "Escape") {
        // Restored before the edit ends, so that onEndEdit gets the old text.
        SetText(textBefore);
        Unfocus();
    }
}

void InputField::MoveCursor(int to, bool selects)
{
    cursor = to;
    if (!selects)
        anchor = to;
    Show();
}

void InputField::MoveCursorByLine(int direction, bool selects)
{
    if (!isMultiline)
        return;
    const Rect now = label->CursorAt(cursor);
    const Vec2 middle = now.Center();
    // Aims one line's height from the middle of the cursor: with a height of 20 and its middle at
    // 50, up looks at 70.
    MoveCursor(label->IndexAt({now.x, middle.y + static_cast<float>(direction) * now.height}), selects);
}

// Looks

void InputField::Show()
{
    // The mark is made in OnEnable, which shows the field again once it is there.
    if (!label || !mark)
        return;
    std::u32string shown = value;
    // Only the shown copy gets the composition; `value` stays without it until it is inserted.
    shown.insert(static_cast<std::size_t>(cursor), composition);
    if (isPassword)
        std::ranges::fill(shown, MaskSign);
    label->SetWraps(isMultiline);
    // During an edit the whole text must be laid out, as it is scrolled to the cursor.
    label->SetOverflow(isFocused ? TextOverflow::Overflow : TextOverflow::Ellipsis);
    label->SetPlainText(ToUtf8(shown));
    if (placeholder)
        placeholder->GetNode().SetActive(shown.empty());

    // Starts the blinking anew, so the cursor is visible right after each key or move.
    shownSince = Loop::Get().UnscaledTime();
    const int composed = static_cast<int>(composition.size());
    InputCursor::Marks marks;
    // While composing, the selection is not marked. With the cursor at 3, two composed characters
    // and the input method's cursor at 1, the cursor shows at 4 and the line runs from 3 to 5.
    if (isFocused && composed > 0)
        marks = {cursor + compositionCursor, 0, 0, cursor, cursor + composed};
    else if (isFocused)
        marks = {cursor, SelectionStart(), SelectionEnd(), 0, 0};
    mark->Show(marks);
    mark->SetAlpha(1);
    KeepCursorVisible();
}

/// Moves a text that is longer than its label, and back to its start when the player is done.
void InputField::KeepCursorVisible()
{
    Node& node = label->GetNode();
    const Rect room = node.LocalRect();
    const float at = label->CursorAt(cursor + compositionCursor).x - room.x;
    float now = scroll;
    // Moves no further than needed. In a room of 100 with the cursor at 150, the scroll goes from
    // 0 to 52, which puts the cursor at 98 with space for its width. The inner max keeps the
    // clamp's bounds in order where the room is narrower than the cursor.
    if (!isFocused || isMultiline || label->PreferredWidth() <= room.width)
        now = 0;
    else
        now = std::clamp(now, at - room.width + CursorWidth, std::max(at, at - room.width + CursorWidth));
    // Moved by the difference only, so the label keeps the position it was given apart from the
    // scroll.
    node.SetAnchoredPosition(node.AnchoredPosition() - Vec2{now - scroll, 0});
    scroll = now;
}

void InputField::Update()
{
    if (!isFocused)
        return;
    // Runs from 0 to 1 second and starts again: visible in the first half, hidden in the second.
    const double phase = std::fmod(Loop::Get().UnscaledTime() - shownSince, 2 * BlinkSeconds);
    mark->SetAlpha(phase < BlinkSeconds ? 1 : 0);
}

} // namespace engine
