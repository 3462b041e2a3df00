#pragma once

#include "engine/core/Delegate.h"
#include "engine/text/Label.h"
#include "engine/ui/Selectable.h"

#include <algorithm>
#include <string>
#include <string_view>

namespace engine {

class InputCursor;

/// A field that the player types into. `label` shows the text; where it is longer than its parent, it is
/// moved so that the cursor stays visible. `placeholder` shows while the field is empty.
class InputField : public Selectable, public IDrag, public ITextTarget, public IUpdate
{
    COMPONENT(InputField, Selectable, text, label, placeholder, characterLimit, isPassword, isMultiline)

public:
    Event<const std::string&> onValueChanged; ///< After each change, by the player or by code.
    Event<const std::string&> onEndEdit; ///< The player is done: by the return key or by a press elsewhere.

    /// For fields that code builds; scene files name them.
    void SetParts(Label* textLabel, Graphic* hint);

    const std::string& Text() const { return text; }
    void SetText(std::string_view value) { Set(value, true); }
    /// Calls no listener.
    void SetTextWithoutNotify(std::string_view value) { Set(value, false); }
    /// In UTF-16 units; 0 is none.
    int CharacterLimit() const { return characterLimit; }
    void SetCharacterLimit(int units) { characterLimit = units; }
    void SetPassword(bool value);

    bool IsFocused() const { return isFocused; }
    /// Takes the keyboard, with the cursor at the end.
    void Focus();
    void Unfocus();

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnText(std::string_view typed) override;
    void OnComposition(std::string_view typed, int cursor) override;
    void OnKey(std::string_view key) override;
    void OnTextTargetLost() override;
    Rect TextArea() const override;
    void Update() override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Set(std::string_view value, bool notifies);
    void TakeFocus(int at);
    /// Replaces what is selected.
    void Insert(std::u32string_view typed);
    void Changed();
    void MoveCursor(int to, bool selects);
    void MoveCursorByLine(int direction, bool selects);
    void Erase(int to);
    int SelectionStart() const { return std::min(cursor, anchor); }
    int SelectionEnd() const { return std::max(cursor, anchor); }
    int IndexAt(Vec2 screen) const;
    void Show();
    void KeepCursorVisible();

    std::string text;
    Ref<Label> label;
    Optional<Graphic> placeholder;
    int characterLimit = 0;
    bool isPassword = false;
    bool isMultiline = false;

    std::u32string value;
    int cursor = 0; ///< Before which character.
    int anchor = 0; ///< The other end of what is selected.
    std::u32string composition;
    int compositionCursor = 0;
    std::string textBefore; ///< What the key for going back brings back.
    bool isFocused = false;
    double shownSince = 0; ///< The cursor blinks from here on.
    float scroll = 0;
    Ref<InputCursor> mark;
};

} // namespace engine
