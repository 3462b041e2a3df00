/*
 * Lets a puzzle be put together by hand and started: stage, five cards, score numbers, sound and
 * options. Build loads the stored score and cards first, then lays out the sections, whose
 * handlers write what is typed into score and cards. Refresh compares the typed stage with asked
 * and starts LoadStage when they differ; its result in stageInfo is the condition of the START
 * button. Play copies the state into one data pack and opens the puzzle, whereas Leave undoes the
 * debug mode and the borrowed volumes before it opens the title.
 */
#include "client/assets/ResourceInitializer.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "engine/core/Strings.h"
#include "engine/ui/InputField.h"
#include "game/debug/DebugScreen.h"
#include "game/debug/PuzzlePrototype.h"
#include "schema/ITable.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Characters.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>
#include <cmath>

namespace k7n::DebugMode {

/// Plays any stage with any cards and rules, without the server. The puzzle comes back here.
class PuzzleStageSelectSceneView : public DebugScreen
{
    COMPONENT(PuzzleStageSelectSceneView)

public:
    void Refresh() override;

protected:
    void Build() override;
    void Leave() override;
    std::string Status() override;

private:
    using Card = Puzzle::CardDebugData;
    using Values = std::array<int, 6>;
    static constexpr const char* SkillMissing = "スキル検索エラー";
    static constexpr const char* CharacterMissing = "キャラ検索エラー";
    struct Stage
    {
        std::string file; ///< In place of the numbers.
        bool isStory = false;
        // Map, stage and puzzle type, or with isStory the story type, target base and section.
        std::array<int, 3> ids{};
        bool operator==(const Stage&) const = default;
    };
    /// What an id can be, and what it is called.
    struct Options
    {
        std::vector<int> ids;
        std::vector<std::string> names;
    };

    void AddStage();
    void AddOptions();
    void AddSpareOptions();
    void AddSound();
    void AddScore();
    void AddScoreList(const std::string& caption, std::function<std::string()> show,
                      std::function<void(const std::string&)> take);
    void AddParty();
    template <class T>
    void AddCardNumber(const std::string& caption, T Card::*member, int least = 0);
    template <class T>
    void AddCardId(const std::string& caption, T Card::*member, Options options,
                   const char* missing = SkillMissing);
    void AddCardValues(const std::string& caption, Values Card::*values);
    template <class TTable, class TRow, class TId>
    static Options OptionsOf(const TTable& rows, TId TRow::*id, engine::Text TRow::*name);
    static std::string Describe(std::string description, const Values& values);
    // place counts from 0 for the leader to 4 for the support card, the same order as in
    // PrototypeParty::Cards, so its value is the index.
    Card& ChosenCard() { return cards[static_cast<std::size_t>(place->Value())]; }
    void ShowCard();
    void SaveAll() const;

    Stage Wanted() const
    {
        return {file->Text(), isStory->IsOn(), {ids[0]->Value(), ids[1]->Value(), ids[2]->Value()}};
    }
    Task<> LoadStage(CancellationToken token);
    Task<IStageUtil::StageInfo> Fetch(Stage wanted, CancellationToken token);
    CardAttributeCode StageAttribute() const;
    void Play();

    Inject<IStageUtil> stageUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<AudioManager> audio;

    const engine::InputField* file = nullptr;
    const SimpleToggle* isStory = nullptr;
    std::array<const IncrementalInputField*, 3> ids{};
    bool isBuilt = false;
    // The ids become -1, 0, 0, while a default Stage has 0, 0, 0. A form that shows zeros
    // therefore still differs, and the first Refresh loads its stage.
    Stage asked{.ids = {-1}};
    engine::Shared<PuzzlePrototype::StageInfo> stageInfo;
    engine::CancellationSource loading;

    struct SpareOption
    {
        const char* caption;
        const char* key;
        int first = 0;
        const IncrementalInputField* field = nullptr;
    };
    // Play reads these by position, so a moved or inserted entry needs its index there changed
    // too. The fourth starts at 1 when nothing is stored, the others at 0.
    std::array<SpareOption, 6> spareOptions{{{"タイミングのずれ", "protoDelay"},
                                             {"ピースの絵", "protoSprite"},
                                             {"ブロックの絵", "protoBlockSprite"},
                                             {"スキルの発動", "protoSkillActivation", 1},
                                             {"デバッグ表示 0/1", "protoDebugWindow"},
                                             {"軽いモード 0/1", "protoLightMode"}}};
    const IncrementalInputField* guideSpan = nullptr;
    const IncrementalInputField* toneId = nullptr;
    const SimpleToggle* isAuto = nullptr;
    const SimpleToggle* expandsBeforeDelete = nullptr;
    const SimpleToggle* isFlipMode = nullptr;
    const SimpleToggle* isParticleDelayMode = nullptr;

    PrototypeScore score;
    PrototypeParty::Cards cards;
    DebugChoice* place = nullptr;
    std::vector<std::function<void()>> cardFields; ///< Each shows its part of the chosen card.
    // Set while ShowCard fills the fields. The number fields then don't write back, so a field
    // that reports its new text as a change can't alter the card.
    bool isShowingCard = false;
};
REGISTER_COMPONENT(PuzzleStageSelectSceneView, DebugScreen)

void PuzzleStageSelectSceneView::Build()
{
    ResourceInitializer::ClearAllCache(); // Makers change their stages in between.
    // Both come before the sections, because AddScoreList puts the score's text into its fields
    // and AddParty ends by showing the chosen card.
    score = PrototypeScore::Load();
    cards = PrototypeParty::Read(Util::LoadString(PrototypeParty::Key));
    audio->StopBGM();
    // Leave switches it off again. Play doesn't, so it is still on when the puzzle opens.
    tutorialUtil->SetIsDebugMode(true);
    AddStage();
    AddOptions();
    AddSound();
    AddParty();
    AddScore();
    AddSpareOptions();
    // AddParty has already called Refresh through ShowCard, at a time when the score and the spare
    // options had no fields. Until this is set, such calls return at once.
    isBuilt = true;
}

// The stage

void PuzzleStageSelectSceneView::AddStage()
{
    AddTitle("ステージ");
    isStory = &AddSwitch("ストーリーのステージ");
    ids = {&AddNumber("PuzzleMapId / StoryTypeCode"), &AddNumber("StageNo / StoryTargetBaseId"),
           &AddNumber("PuzzleType / SectionNo")};
    file = &AddField("ファイル名（空欄は番号）");
    // The condition fails during a load, which keeps Play from pairing the ids in asked with the
    // stage of an earlier request.
    AddButton(
        "START", [this] { Play(); }, [this] { return static_cast<bool>(stageInfo); });
}

void PuzzleStageSelectSceneView::Refresh()
{
    if (!isBuilt)
        return;
    DebugScreen::Refresh();
    // Changes to cards and score arrive here as well, but a new load needs a different file,
    // switch or number.
    if (Wanted() != asked)
        LoadStage(loading.Renew()).Forget();
}

/// Only the last one that was asked for is played.
Task<> PuzzleStageSelectSceneView::LoadStage(CancellationToken token)
{
    // Set before the wait, so that a Refresh in the meantime finds nothing new and doesn't start
    // the same load twice.
    asked = Wanted();
    stageInfo = nullptr;
    DebugScreen::Refresh();
    const Ref<PuzzleStageSelectSceneView> self = this;
    auto loaded = co_await Fetch(asked, token);
    // The screen may be gone, or another stage may have been asked for while this one loaded. In
    // both cases the result is dropped, and self is tested before a member is touched.
    if (!self || token.IsCancellationRequested())
        co_return;
    stageInfo = std::move(loaded);
    DebugScreen::Refresh();
}

Task<IStageUtil::StageInfo> PuzzleStageSelectSceneView::Fetch(Stage wanted, CancellationToken token)
{
    const auto [first, second, third] = wanted.ids;
    // A file name wins over the numbers and the story switch. Play keeps the same order when it
    // decides whether to hand on story ids.
    if (!wanted.file.empty())
        return stageUtil->GetStageInfo(wanted.file, token);
    if (wanted.isStory)
        return stageUtil->GetStoryStageInfo(StoryTypeCode(first), StoryTargetBaseId(second),
                                            StoryTargetChapterId{}, StoryTargetSectionNo(third), token);
    return stageUtil->GetStageInfo(PuzzleMapId(first), PuzzleStageNo(second), PuzzleType(third), token);
}

CardAttributeCode PuzzleStageSelectSceneView::StageAttribute() const
{
    // Looks up the stage last asked for, not the fields. With a file name or a story the three
    // numbers don't name a row of this table, so whatever is found is ignored and the default
    // attribute is used for the sum of parameters.
    const MstPuzzleStage* row = table->MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
        PuzzleMapId(asked.ids[0]), PuzzleStageNo(asked.ids[1]), PuzzleType(asked.ids[2]));
    return row && !asked.isStory && asked.file.empty() ? row->CardAttributeCode : CardAttributeCode{};
}

std::string PuzzleStageSelectSceneView::Status()
{
    const auto [raised, plain] = PrototypeParty::GetParamSum(cards, StageAttribute());
    const auto number = [](float value) { return Decimal(static_cast<double>(value)); };
    std::string text = std::string(stageInfo ? "ステージを読み込みました" : "ステージが見つかりません") +
                       "\n\nパラメーター: " + std::to_string(raised) + " / " + std::to_string(plain) +
                       "\nOmega: " + number(score.Omega(raised)) + " / " + number(score.Omega(plain)) +
                       "\n\n" + place->Text() + "のカード\n";
    const Card& card = ChosenCard();
    // A generic lambda, since the three rows have different types that share the field
    // SkillDescription. An id without a row gives the error text, which has no placeholders to
    // fill.
    const auto describe = [&text](const auto* row, const Values& values) {
        text += Describe(row ? std::string(row->SkillDescription) : SkillMissing, values);
    };
    describe(table->MstLeaderSkillEffectTable->TryFindByLeaderSkillEffectId(card.LeaderSkillEffectId),
             card.LeaderSkillValues);
    describe(table->MstAutoSkillEffectTable->TryFindByAutoSkillEffectId(card.AutoSkillEffectId),
             card.AutoSkillValues);
    describe(table->MstCombinationEffectTable->TryFindByCombinationEffectId(card.CombinationEffectId),
             card.CombinationValues);
    return text;
}

std::string PuzzleStageSelectSceneView::Describe(std::string description, const Values& values)
{
    // Placeholders count from 1 and the array from 0: with values 10, 25 and so on, skill_value2
    // becomes 25. Plain replacement works because there are six values; with a tenth, skill_value1
    // would also match the start of skill_value10.
    for (std::size_t i = 0; i < values.size(); ++i)
        description = Util::ReplaceAll(std::move(description), "skill_value" + std::to_string(i + 1),
                                       std::to_string(values[i]));
    return "・" + description + "\n";
}

// Variants and numbers

void PuzzleStageSelectSceneView::AddOptions()
{
    AddTitle("プレイ");
    isAuto = &AddSwitch("オート");
    expandsBeforeDelete = &AddSwitch("消す前に広げる", true);
    isFlipMode = &AddSwitch("フリップモード", true);
    isParticleDelayMode = &AddSwitch("縮んでから弾ける", true);
    guideSpan = &AddNumber("ヒントまで（ミリ秒）", 1000, 100);
}

/// The puzzle gets them with the others, for whoever tries out something new there.
void PuzzleStageSelectSceneView::AddSpareOptions()
{
    AddTitle("予備（今のパズルは使いません）");
    for (SpareOption& option : spareOptions) {
        auto* field = &AddNumber(option.caption, Util::LoadInt(option.key, option.first));
        field->onValueChanged = Bind(this, [field, key = option.key] { Util::SaveInt(key, field->Value()); });
        option.field = field;
    }
}

/// Heard until the makers are back at the title.
void PuzzleStageSelectSceneView::AddSound()
{
    AddTitle("音");
    toneId = &AddNumber("ToneId", Util::LoadInt("puzzleDebugToneId", 1));
    const PrototypeVolumes::Volumes now = PrototypeVolumes::Now(*audio);
    auto* bgm = &AddNumber("BGM %", now.bgm, 10);
    auto* se = &AddNumber("SE %", now.se, 10);
    auto* voice = &AddNumber("ボイス %", now.voice, 10);
    // Borrow takes the three together, so one handler serves them and reads the three fields
    // afresh. They are captured as copied pointers, since the locals end with this method.
    for (IncrementalInputField* field : {bgm, se, voice})
        field->onValueChanged = Bind(this, [=, this] {
            PrototypeVolumes::Borrow(*audio, {bgm->Value(), se->Value(), voice->Value()});
        });
}

// show turns the stored value into text, and take turns text into the value or leaves it alone if
// it doesn't fit. After an edit the order is take, save, show again, so a refused text is replaced
// by the number still in force: in d, 1#2 splits into two values and is dropped.
void PuzzleStageSelectSceneView::AddScoreList(const std::string& caption, std::function<std::string()> show,
                                              std::function<void(const std::string&)> take)
{
    auto& field = AddField(caption, show());
    field.onEndEdit.Add(
        Bind(this, [this, &field, show = std::move(show), take = std::move(take)](const std::string& text) {
            take(text);
            score.Save();
            field.SetTextWithoutNotify(show()); // What was no number is as before.
            Refresh();
        }));
}

void PuzzleStageSelectSceneView::AddScore()
{
    AddTitle("スコアの式");
    const auto add = [this](const char* caption, float Puzzle::RuleOptions::*member) {
        AddScoreList(
            caption, [this, member] { return PrototypeScore::Join(std::vector{score.rules.*member}); },
            [this, member](const std::string& text) {
                if (const auto wanted = PrototypeScore::Split<float>(text); wanted.size() == 1)
                    score.rules.*member = wanted.front();
            });
    };
    add("d", &Puzzle::RuleOptions::d);
    add("s", &Puzzle::RuleOptions::s);
    add("d2", &Puzzle::RuleOptions::d2);
    add("f", &Puzzle::RuleOptions::f);
    const auto addList = [this]<class T>(const char* caption, std::vector<T> Puzzle::RuleOptions::*member) {
        AddScoreList(
            caption, [this, member] { return PrototypeScore::Join(score.rules.*member); },
            [this, member](const std::string& text) {
                // The length must equal that of the list in use, so a list keeps the size it was
                // loaded with: with four numbers in e, 1#2#3 changes nothing.
                if (auto wanted = PrototypeScore::Split<T>(text);
                    wanted.size() == (score.rules.*member).size())
                    score.rules.*member = std::move(wanted);
            });
    };
    addList("e（4つ）", &Puzzle::RuleOptions::e_block);
    addList("コンボボーナス（20個）", &Puzzle::RuleOptions::comboBonusArray);
    AddScoreList(
        "g（13個、今のパズルは使いません）", [this] { return PrototypeScore::Join(score.g); },
        [this](const std::string& text) {
            if (auto wanted = PrototypeScore::Split<int>(text); wanted.size() == score.g.size())
                score.g = std::move(wanted);
        });
}

// The cards: one at a time

template <class T>
void PuzzleStageSelectSceneView::AddCardNumber(const std::string& caption, T Card::*member, int least)
{
    auto* field = &AddNumber(caption, least);
    cardFields.emplace_back(
        [this, field, member] { field->SetFirstValue(static_cast<int>(ChosenCard().*member)); });
    // A number below least isn't stored: with a least of 1, as for the cost of the auto skill, 0
    // leaves the card as it was. Refresh still runs, because the status shows sums worked out from
    // the cards.
    field->onValueChanged = Bind(this, [this, field, member, least] {
        if (!isShowingCard && field->Value() >= least)
            ChosenCard().*member = static_cast<T>(field->Value());
        Refresh();
    });
}

/// An id that master data don't know stays, and says so.
template <class T>
void PuzzleStageSelectSceneView::AddCardId(const std::string& caption, T Card::*member, Options options,
                                           const char* missing)
{
    auto* choice = &AddChoice(caption, options.names);
    cardFields.emplace_back([this, choice, member, options, missing] {
        const int id = static_cast<int>(ChosenCard().*member);
        const auto found = std::ranges::find(options.ids, id);
        std::vector<std::string> names = options.names;
        // For an unknown id, found is the end, and its distance from the start is the position of
        // the name added here. With the ids 1, 2, 3 and a card that has 0, the fourth entry reads
        // 0 with the error text, and position 3 is selected.
        if (found == options.ids.end())
            names.push_back(std::to_string(id) + " : " + missing);
        choice->SetOptions(std::move(names));
        choice->SetValueWithoutNotify(static_cast<int>(found - options.ids.begin()));
    });
    choice->onValueChanged = Bind(this, [this, choice, member, options] {
        // The added entry has no id behind it. Its position equals ids.size(), so choosing it
        // leaves the card's id as it is.
        if (const auto chosen = static_cast<std::size_t>(choice->Value()); chosen < options.ids.size())
            ChosenCard().*member = static_cast<T>(options.ids[chosen]);
        Refresh();
    });
}

void PuzzleStageSelectSceneView::AddCardValues(const std::string& caption, Values Card::*values)
{
    auto* field = &AddField(caption);
    cardFields.emplace_back([this, field, values] {
        std::string text;
        for (const int value : ChosenCard().*values)
            text += (text.empty() ? "" : ",") + std::to_string(value);
        field->SetText(text);
    });
    field->onEndEdit.Add(Bind(this, [this, values](const std::string& text) {
        Values& changed = ChosenCard().*values;
        const auto pieces = engine::Split(text, ",");
        // Works piece by piece: from 10, 20, 30, 0, 0, 0 the text 15,x makes 15, 20, 30, 0, 0, 0.
        // Places without a piece keep their value, and pieces after the sixth are ignored.
        for (std::size_t i = 0; i < std::min(pieces.size(), changed.size()); ++i)
            changed[i] = engine::ToNumber<int>(engine::Trim(pieces[i])).value_or(changed[i]);
        ShowCard(); // What was no number is as before.
    }));
}

template <class TTable, class TRow, class TId>
PuzzleStageSelectSceneView::Options PuzzleStageSelectSceneView::OptionsOf(const TTable& rows, TId TRow::*id,
                                                                          engine::Text TRow::*name)
{
    Options options;
    for (const TRow& row : rows->All()) {
        options.ids.push_back(static_cast<int>(row.*id));
        options.names.push_back(std::to_string(options.ids.back()) + " : " + (row.*name));
    }
    return options;
}

void PuzzleStageSelectSceneView::AddParty()
{
    AddTitle("カード");
    place = &AddChoice("場所", {"リーダー", "メンバー1", "メンバー2", "メンバー3", "サポート"});
    place->onValueChanged = Bind(this, [this] { ShowCard(); });
    const Options characters =
        OptionsOf(table->MstCharacterTable, &MstCharacter::CharacterId, &MstCharacter::CharacterNameJpn);
    AddCardId("キャラクター", &Card::Id, characters, CharacterMissing);
    AddCardId("属性", &Card::AttributeCode, {{1, 2, 3}, {"Sun", "Moon", "Star"}});
    AddCardNumber("オーラ", &Card::Aura);
    AddCardNumber("ビジュアル", &Card::Visual);
    AddCardNumber("カリスマ", &Card::Charisma);
    AddCardId("リーダースキル", &Card::LeaderSkillEffectId,
              OptionsOf(table->MstLeaderSkillEffectTable, &MstLeaderSkillEffect::LeaderSkillEffectId,
                        &MstLeaderSkillEffect::SkillEffect));
    AddCardValues("リーダースキルの値", &Card::LeaderSkillValues);
    AddCardId("オートスキル", &Card::AutoSkillEffectId,
              OptionsOf(table->MstAutoSkillEffectTable, &MstAutoSkillEffect::AutoSkillEffectId,
                        &MstAutoSkillEffect::SkillEffect));
    AddCardValues("オートスキルの値", &Card::AutoSkillValues);
    AddCardNumber("オートスキルのコスト", &Card::AutoCost, 1);
    AddCardId("コンビネーションの相手", &Card::CombiCharaId, characters, CharacterMissing);
    AddCardId("コンビネーション", &Card::CombinationEffectId,
              OptionsOf(table->MstCombinationEffectTable, &MstCombinationEffect::CombinationEffectId,
                        &MstCombinationEffect::SkillEffect));
    AddCardValues("コンビネーションの値", &Card::CombinationValues);
    // Comes last, because it runs the functions in cardFields, and the fields above have to be
    // registered by then.
    ShowCard();
}

void PuzzleStageSelectSceneView::ShowCard()
{
    isShowingCard = true;
    for (const auto& show : cardFields)
        show();
    isShowingCard = false;
    Refresh();
}

// Leaving

void PuzzleStageSelectSceneView::SaveAll() const
{
    // Cards and tone are stored here and not on each edit, so both ways out, Leave and Play, call
    // this first. Score and spare options are stored by their own handlers.
    Util::SaveString(PrototypeParty::Key, PrototypeParty::Write(cards));
    Util::SaveInt("puzzleDebugToneId", toneId->Value());
    Util::Save();
}

void PuzzleStageSelectSceneView::Leave()
{
    SaveAll();
    // Play has no such step, so volumes changed here are still borrowed when the puzzle opens.
    PrototypeVolumes::GiveBack(*audio);
    tutorialUtil->SetIsDebugMode(false);
    sceneLoaderManager->OpenScene("TitleScene", LoadSceneMode::Single);
}

void PuzzleStageSelectSceneView::Play()
{
    SaveAll();
    Puzzle::PuzzleSceneDataPack pack;
    // Copies the whole base part of the pack at once, so it stands before the lines that set
    // single fields and can't overwrite them.
    static_cast<Puzzle::RuleOptions&>(pack) = score.rules;
    pack.expandBeforeDelete = expandsBeforeDelete->IsOn();
    pack.isFlipMode = isFlipMode->IsOn();
    pack.isParticleDelayMode = isParticleDelayMode->IsOn();
    pack.guideSpan = guideSpan->Value();
    const auto stage = engine::New<PuzzleStageData>();
    stage->PuzzleMapId = PuzzleMapId{999};
    stage->StageInfo = stageInfo;
    pack.stageData = stage;
    pack.isDebug = true;
    pack.isAuto = isAuto->IsOn();
    constexpr int PicturesOfBlocks = 3; // In each set.
    pack.delay = spareOptions[0].field->Value();
    pack.pieceSprOption = spareOptions[1].field->Value();
    // The field holds the number of a set, and the pack gets the index of its first picture: 2
    // becomes 6.
    pack.blockSprOption = spareOptions[2].field->Value() * PicturesOfBlocks;
    pack.skillActivationOption = spareOptions[3].field->Value();
    pack.showDebug = spareOptions[4].field->Value() == 1;
    pack.isLightMode = spareOptions[5].field->Value() == 1;
    pack.ToneId = toneId->Value();
    pack.cardDebugDatas = {cards.begin(), cards.end()};
    pack.PuzzleStagePartyData = TeamSetting::PuzzleTeamData{.TeamLeader = CharacterCardId{1},
                                                            .TeamMember1 = CharacterCardId{2},
                                                            .TeamMember2 = CharacterCardId{3},
                                                            .TeamMember3 = CharacterCardId{4}};
    // Uses asked, which belongs to the loaded stageInfo, rather than the fields.
    if (asked.isStory && asked.file.empty()) {
        pack.StoryTypeCode = StoryTypeCode(asked.ids[0]);
        pack.StoryTargetBaseId = StoryTargetBaseId(asked.ids[1]);
        pack.StoryTargetSectionNo = StoryTargetSectionNo(asked.ids[2]);
    }
    sceneLoaderManager->OpenPuzzleScene(std::move(pack));
}

} // namespace k7n::DebugMode
