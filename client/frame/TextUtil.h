#pragma once

#include "client/frame/Mvp.h"
#include "engine/math/Math.h"
#include "engine/text/Label.h"

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

class IErrorManager;
class ITable;
struct MstText;

/// A text that a player typed, for a place where tags count: its own are plain letters then.
std::string AsPlainText(std::string_view typed);

/// A placeholder of a master text, and what comes in its place: names that players typed as `AsPlainText`.
struct StringReplaceParam
{
    std::string separator;
    std::string replaceText;
};

/// What a font id of the master data stands for: names of the engine's fonts and font styles.
struct TextFontData
{
    int Id = 0;
    std::string FontAsset;
    std::string FontMaterial;
};

/// Which text of the player's is being checked.
enum class TextType : std::int32_t
{
    None = -1,
    UserNameAndHeroineName = 0,
    HeroineName = 1,
    UserName = 2,
    Comment = 3,
    TeamName = 4,
    AlbumName = 5,
    FreeWord = 6
};

/// The texts that players read: from the master data, by number, with their font, size and colour.
class ITextUtil : public engine::Object
{
public:
    using Label = engine::Label;
    using Replacements = std::span<const StringReplaceParam>;

    virtual const std::map<int, TextFontData>& TextFontDataDict() const = 0;
    /// None for an unknown font id.
    virtual const TextFontData* GetFontMaterial(int fontId) const = 0;

    /// Fills and styles a label. An unknown id is logged and leaves the label as it is.
    virtual void SetLabelText(Label* text, int textId) = 0;
    /// The same; then the placeholders are replaced, one after another.
    virtual void SetLabelText(Label* text, int textId, Replacements replace) = 0;
    void SetLabelText(std::span<Label* const> texts, int textId)
    {
        for (Label* text : texts)
            SetLabelText(text, textId);
    }
    /// The first label below a button or toggle, inactive ones too.
    void SetMainButtonText(const engine::Component* button, int textId)
    {
        SetLabelText(button->GetInChildren<Label>(true), textId);
    }
    void SetSimpleToggleText(const engine::Component* toggle, int textId)
    {
        SetMainButtonText(toggle, textId);
    }

    /// With its line breaks; empty, and logged, for an unknown id. Those of the system's own pop-ups are
    /// there before the master data, too.
    virtual std::string GetText(int textId) = 0;
    /// What the visible letters of a label take up.
    virtual engine::Vec2 GetTotalTextSize(const Label* textInfo) = 0;

    /// Checks what a player typed. True when it won't do: then a pop-up says why, and `callback` runs once
    /// that is closed.
    virtual bool CheckAlertWords(std::span<const std::string> checkWords, TextType textType,
                                 Delegate<void()> callback = {}) = 0;

    /// Fills a label step by step, so that a very long text doesn't hold up the screen. A master text that
    /// was shown before goes on where it was.
    virtual Task<> SetLabelLongText(Label* text, int textId, int maxTextByStep) = 0;
    virtual Task<> SetLabelLongText(Label* text, std::string fullText, int maxTextByStep) = 0;
};

class TextUtil : public ITextUtil
{
public:
    TextUtil();

    const std::map<int, TextFontData>& TextFontDataDict() const override { return tmpFontDataDict; }
    const TextFontData* GetFontMaterial(int fontId) const override;
    using ITextUtil::SetLabelText;
    void SetLabelText(Label* text, int textId) override;
    void SetLabelText(Label* text, int textId, Replacements replace) override;
    std::string GetText(int textId) override;
    engine::Vec2 GetTotalTextSize(const Label* textInfo) override;
    bool CheckAlertWords(std::span<const std::string> checkWords, TextType textType,
                         Delegate<void()> callback) override;
    Task<> SetLabelLongText(Label* text, int textId, int maxTextByStep) override;
    Task<> SetLabelLongText(Label* text, std::string fullText, int maxTextByStep) override;

    /// Whether a text holds a sign that names may not have, or an emoji.
    static bool CheckCharacter(std::string_view text);
    static bool CheckEmoji(std::string_view text);
    /// Whether a text holds one of the words that the game doesn't allow.
    static bool CheckNGWords(std::string_view text);
    /// The text without the tags that the game's texts use.
    static std::string RemoveRichText(std::string input);

private:
    const MstText* Find(int textId);
    Task<> Fill(Ref<Label> text, std::u32string fullText, int maxTextByStep, int& step);

    Inject<ITable> table;
    Inject<IErrorManager> errorManager;
    std::map<int, TextFontData> tmpFontDataDict;
    std::map<int, int> longTextStepDic; ///< How far each long master text has been shown.
};

/// Shows a master text on the label beside it: what `<label textId="100005"/>` stands for in scene files.
class MstTextReflection : public engine::Component
{
    COMPONENT(MstTextReflection)

public:
    void ApplyText();

protected:
    void Start() override { ApplyText(); }

private:
    Inject<ITextUtil> textUtil;
    int textId = 0;
};

} // namespace k7n
