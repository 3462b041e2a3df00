/*
 * Two debug screens that address a story by its kind and three numbers: one unlocks it through
 * cheat requests, the other plays it. Their common base builds the inputs, renames them whenever
 * the kind changes and turns the current numbers into a status text. Both screens call AddSection
 * at the start of Build or just after a title, because the buttons added later read the inputs it
 * creates.
 */
#include "client/frame/services/Stories.h"
#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/ui/InputField.h"
#include "game/debug/DebugScreen.h"
#include "schema/ITable.h"
#include "schema/master/Stories.h"
#include "schema/messages/Cheats.h"

#include <algorithm>

namespace k7n::DebugMode {

/// A section by its numbers, which mean something else for each kind of story.
class StoryScreen : public DebugScreen
{
    COMPONENT_BASE(StoryScreen)

protected:
    void AddSection()
    {
        // The three numbers start without captions. They get them from the preselected kind right
        // away, and from the callback after each later change.
        type = &AddChoiceOf<StoryTypeCode>("種類");
        base = &AddNumber("");
        chapter = &AddNumber("");
        section = &AddNumber("");
        ShowInputLabelsText();
        type->onValueChanged = Bind(this, [this] {
            ShowInputLabelsText();
            Refresh();
        });
    }
    void ShowInputLabelsText()
    {
        struct Labels
        {
            StoryTypeCode type;
            const char* base;
            const char* chapter;
            const char* section;
        };
        // Every kind that can be chosen needs a row here, because the result of the search below
        // is used without asking whether one was found.
        constexpr Labels All[] = {
            {StoryTypeCode::Main, "MainStoryThreadNo", "MainStoryChapterNo", "MainStorySectionNo"},
            {StoryTypeCode::Character, "Character Id", "ChapterNo", "SectionNo"},
            {StoryTypeCode::Card, " - ", "Card Id", "SectionNo"},
            {StoryTypeCode::Event, " - ", "Event Id", "SectionNo"}};
        const auto& labels = *std::ranges::find(All, Type(), &Labels::type);
        SetCaption(*base, labels.base);
        SetCaption(*chapter, labels.chapter);
        SetCaption(*section, labels.section);
    }
    StoryTypeCode Type() const { return Chosen<StoryTypeCode>(*type); }
    // Only main stories are looked up, by all three numbers together. Any other kind gives false
    // without touching the table, so for those the title alone decides.
    bool IsUnknownMainStory() const
    {
        return Type() == StoryTypeCode::Main &&
               !table->MstMainStorySectionTable
                    ->TryFindByMainStoryThreadNoAndMainStoryChapterNoAndMainStorySectionNo(
                        base->As<MainStoryThreadNo>(), chapter->As<MainStoryChapterNo>(),
                        section->As<MainStorySectionNo>());
    }
    // An empty title, a main story without a row and an exception from the lookup all end in the
    // same message. For a main story with 1, 2 and 3, a title is shown only if it isn't empty and
    // the table has thread 1, chapter 2, section 3.
    std::string Status() override
    {
        try {
            const std::string title = storyUtil->GetStoryTitleName(Type(), base->As<StoryTargetBaseId>(),
                                                                   chapter->As<StoryTargetChapterId>(),
                                                                   section->As<StoryTargetSectionNo>());
            if (!title.empty() && !IsUnknownMainStory())
                return title;
        } catch (const std::exception&) {
            // There is none.
        }
        return "ストーリーが存在していません";
    }

    Inject<IStoryUtil> storyUtil;
    Inject<ITable> table;
    // The inputs are null until AddSection has run. Type and the checks built on it dereference
    // them.
    DebugChoice* type = nullptr;
    const IncrementalInputField* base = nullptr;
    const IncrementalInputField* chapter = nullptr;
    const IncrementalInputField* section = nullptr;
};
COMPONENT_FIELDS(StoryScreen, DebugScreen)

class DebugUnlockStorySceneView : public StoryScreen
{
    COMPONENT(DebugUnlockStorySceneView)

protected:
    void Build() override
    {
        AddSection();
        AddButton("解放", [this] {
            // Asked at the click, so the numbers entered by then count. Unlock repeats the check
            // itself and grants the card if it is still missing.
            if (IsCardMissing())
                Ask("このカードは持っていません\nカードを取得し、ストーリーを解放しますか？",
                    [this] { Unlock().Forget(); });
            else
                Unlock().Forget();
        });
    }
    std::string Status() override
    {
        return StoryScreen::Status() + (IsCardMissing() ? "\n\nカードを持っていません" : "");
    }

private:
    // For a card story the second input holds the card's id, as its caption says, so that is the
    // number looked up among the user's cards. Other kinds never count as missing a card.
    bool IsCardMissing() const
    {
        return Type() == StoryTypeCode::Card &&
               !userData->UserCharacterCardTable->FindById(chapter->As<CharacterCardId>());
    }
    Task<> Unlock()
    {
        // Read before the first wait, so edits made while the card is being granted don't change
        // which story is unlocked.
        const UnlockStoryInParam story{.StoryTypeCode = Type(),
                                       .StoryTargetBaseId = base->As<StoryTargetBaseId>(),
                                       .StoryTargetChapterId = chapter->As<StoryTargetChapterId>(),
                                       .StoryTargetSectionNo = section->As<StoryTargetSectionNo>()};
        // The order matters: a card that is already owned sends no request and goes straight on to
        // the unlock, while a failed grant ends here and leaves the story as it was.
        if (IsCardMissing() && !co_await Send<CheatCharacterCardAPI>(CheatCharacterCardInParam{
                                   .CharacterCardIds = {chapter->As<CharacterCardId>()}, .CardGiveCount = 1}))
            co_return;
        // Numbers of no story are refused. This screen says so itself.
        co_await Send(engine::New<CheatUnlockStoryAPI>(story), {.ignoreErrorPopUp = true});
    }

    Inject<IUserData> userData;
};
REGISTER_COMPONENT(DebugUnlockStorySceneView, StoryScreen)

/// Plays any story, whether it is open or not.
class DebugPlayStorySceneView : public StoryScreen
{
    COMPONENT(DebugPlayStorySceneView)

protected:
    void Build() override
    {
        AddTitle("番号で");
        AddSection();
        AddButton("再生", [this] {
            // The numbers go out as entered. Neither the status text nor the card check holds this
            // back.
            storyUtil->DebugPlayStory(Story::StoryIdentifier{Type(), base->As<StoryTargetBaseId>(),
                                                             chapter->As<StoryTargetChapterId>(),
                                                             section->As<StoryTargetSectionNo>()});
        });
        AddTitle("ファイル名で");
        // The button's callback outlives this function, so it copies the pointer to the field
        // instead of referring to the local variable. The text is read at the click, not here.
        const auto* file = &AddField("ファイル名", "sample_commands");
        AddButton("ファイルを再生", [=, this] { storyUtil->DebugPlayStory(file->Text()); });
    }
};
REGISTER_COMPONENT(DebugPlayStorySceneView, StoryScreen)

} // namespace k7n::DebugMode
