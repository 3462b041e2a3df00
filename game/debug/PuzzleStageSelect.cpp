#include "client/frame/SceneLoaderManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "engine/ui/InputField.h"
#include "game/debug/DebugScreen.h"
#include "game/debug/PuzzlePrototype.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>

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
    struct Stage
    {
        bool isStory = false;
        std::array<int, 3> ids{};
        bool operator==(const Stage&) const = default;
    };

    void AddStage();
    void AddOptions();
    void AddScore();
    void AddParty();
    void AddCardNumber(const std::string& caption, std::function<int(const Card&)> get,
                       std::function<void(Card&, int)> set);
    void AddCardValues(const std::string& caption, std::array<int, 6> Card::*values);
    Card& ChosenCard() { return cards[static_cast<std::size_t>(place->Value())]; }
    void ShowCard();
    void SaveAll() const;

    Stage Wanted() const { return {isStory->IsOn(), {ids[0]->Value(), ids[1]->Value(), ids[2]->Value()}}; }
    Task<> LoadStage(CancellationToken token);
    CardAttributeCode StageAttribute() const;
    void Play();

    Inject<ITable> table;
    Inject<IStageUtil> stageUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Inject<ISceneLoader> sceneLoader;

    const SimpleToggle* isStory = nullptr;
    std::array<const IncrementalInputField*, 3> ids{};
    Ref<MainButton> playButton;
    Stage asked{.ids = {-1}};
    engine::Shared<PuzzlePrototype::StageInfo> stageInfo;
    engine::CancellationSource loading;

    const IncrementalInputField* delay = nullptr;
    const IncrementalInputField* guideSpan = nullptr;
    const IncrementalInputField* toneId = nullptr;
    const SimpleToggle* isAuto = nullptr;
    const SimpleToggle* isLightMode = nullptr;
    const SimpleToggle* showsDebug = nullptr;
    const SimpleToggle* expandsBeforeDelete = nullptr;
    const SimpleToggle* isFlipMode = nullptr;

    PrototypeScore score;
    PrototypeParty::Cards cards;
    DebugChoice* place = nullptr;
    std::vector<std::function<void()>> cardFields; ///< Each shows its part of the chosen card.
    bool isShowingCard = false;
};
REGISTER_COMPONENT(PuzzleStageSelectSceneView, DebugScreen)

void PuzzleStageSelectSceneView::Build()
{
    score = PrototypeScore::Load();
    cards = PrototypeParty::Read(Util::LoadString(PrototypeParty::Key));
    AudioManager::Instance->StopBGM();
    AddStage();
    AddOptions();
    AddParty();
    AddScore();
}

// The stage

void PuzzleStageSelectSceneView::AddStage()
{
    AddTitle("ステージ");
    isStory = &AddSwitch("ストーリーのステージ");
    ids = {&AddNumber("PuzzleMapId / StoryTypeCode"), &AddNumber("StageNo / StoryTargetBaseId"),
           &AddNumber("PuzzleType / SectionNo")};
    playButton = &AddButton("START", [this] { Play(); });
}

void PuzzleStageSelectSceneView::Refresh()
{
    DebugScreen::Refresh();
    if (playButton && Wanted() != asked)
        LoadStage(loading.Renew()).Forget();
}

Task<> PuzzleStageSelectSceneView::LoadStage(CancellationToken token)
{
    asked = Wanted();
    stageInfo = nullptr;
    playButton->HideButton();
    const auto [first, second, third] = asked.ids;
    const Ref<PuzzleStageSelectSceneView> self = this;
    auto loaded = asked.isStory
                      ? co_await stageUtil->GetStoryStageInfo(StoryTypeCode(first), StoryTargetBaseId(second),
                                                              StoryTargetChapterId{},
                                                              StoryTargetSectionNo(third), token)
                      : co_await stageUtil->GetStageInfo(PuzzleMapId(first), PuzzleStageNo(second),
                                                         PuzzleType(third), token);
    if (!self || token.IsCancellationRequested())
        co_return;
    stageInfo = std::move(loaded);
    if (stageInfo)
        playButton->ShowButton();
    DebugScreen::Refresh();
}

CardAttributeCode PuzzleStageSelectSceneView::StageAttribute() const
{
    const MstPuzzleStage* row = table->MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
        PuzzleMapId(asked.ids[0]), PuzzleStageNo(asked.ids[1]), PuzzleType(asked.ids[2]));
    return row && !asked.isStory ? row->CardAttributeCode : CardAttributeCode{};
}

std::string PuzzleStageSelectSceneView::Status()
{
    const auto [raised, plain] = PrototypeParty::GetParamSum(cards, StageAttribute());
    return std::string(stageInfo ? "ステージを読み込みました" : "見つかりません") +
           "\n\nパラメーター: " + std::to_string(raised) + " / " + std::to_string(plain) +
           "\nOmega: " + std::to_string(score.Omega(raised)) + " / " + std::to_string(score.Omega(plain));
}

// Variants and numbers

void PuzzleStageSelectSceneView::AddOptions()
{
    AddTitle("プレイ");
    isAuto = &AddSwitch("オート");
    showsDebug = &AddSwitch("デバッグ表示", Util::LoadBool("protoDebugWindow"),
                            [](bool value) { Util::SaveBool("protoDebugWindow", value); });
    isLightMode = &AddSwitch("軽量モード");
    expandsBeforeDelete = &AddSwitch("消す前に広げる", true);
    isFlipMode = &AddSwitch("フリップモード", true);
    delay = &AddNumber("タイミングのずれ", Util::LoadInt("protoDelay"), 10);
    guideSpan = &AddNumber("ヒントまで（ミリ秒）", 1000, 100);
    toneId = &AddNumber("ToneId", Util::LoadInt("puzzleDebugToneId", 1));
}

void PuzzleStageSelectSceneView::AddScore()
{
    AddTitle("スコアの式");
    const auto add = [this](const char* caption, float Puzzle::RuleOptions::*member) {
        const auto shown = [](float value) {
            const std::string text = std::to_string(static_cast<double>(value));
            return text.substr(0, text.find_last_not_of('0') + 1);
        };
        auto& field = AddField(caption, shown(score.rules.*member));
        field.onEndEdit.Add(Bind(this, [this, member, shown, &field](const std::string& text) {
            char* end = nullptr;
            const float value = std::strtof(text.c_str(), &end);
            if (end != text.c_str() && *end == '\0')
                score.rules.*member = value;
            else
                field.SetTextWithoutNotify(shown(score.rules.*member));
            Refresh();
        }));
    };
    add("d", &Puzzle::RuleOptions::d);
    add("s", &Puzzle::RuleOptions::s);
    add("d2", &Puzzle::RuleOptions::d2);
    add("f", &Puzzle::RuleOptions::f);
}

// The cards: one at a time

void PuzzleStageSelectSceneView::AddCardNumber(const std::string& caption,
                                               std::function<int(const Card&)> get,
                                               std::function<void(Card&, int)> set)
{
    auto* field = &AddNumber(caption);
    cardFields.emplace_back([this, field, get = std::move(get)] { field->SetValue(get(ChosenCard())); });
    field->onValueChanged = Bind(this, [this, field, set = std::move(set)] {
        if (!isShowingCard && field->Value() >= 0)
            set(ChosenCard(), field->Value());
        Refresh();
    });
}

void PuzzleStageSelectSceneView::AddCardValues(const std::string& caption, std::array<int, 6> Card::*values)
{
    auto* field = &AddField(caption);
    cardFields.emplace_back([this, field, values] {
        std::string text;
        for (const int value : ChosenCard().*values)
            text += (text.empty() ? "" : ",") + std::to_string(value);
        field->SetText(text);
    });
    field->onEndEdit.Add(Bind(this, [this, values](const std::string& text) {
        std::array<int, 6> changed{};
        const std::vector<int> numbers = NumbersIn(text);
        std::copy_n(numbers.begin(), std::min(numbers.size(), changed.size()), changed.begin());
        ChosenCard().*values = changed;
        Refresh();
    }));
}

void PuzzleStageSelectSceneView::AddParty()
{
    AddTitle("カード");
    place = &AddChoice("場所", {"リーダー", "メンバー1", "メンバー2", "メンバー3", "サポート"});
    place->onValueChanged = Bind(this, [this] { ShowCard(); });
    const auto add = [this]<class T>(const char* caption, T Card::*member) {
        AddCardNumber(
            caption, [member](const Card& card) { return static_cast<int>(card.*member); },
            [member](Card& card, int value) { card.*member = static_cast<T>(value); });
    };
    add("CharacterId", &Card::Id);
    add("属性 1太陽 2月 3星", &Card::AttributeCode);
    add("オーラ", &Card::Aura);
    add("ビジュアル", &Card::Visual);
    add("カリスマ", &Card::Charisma);
    add("LeaderSkillEffectId", &Card::LeaderSkillEffectId);
    AddCardValues("リーダースキルの値", &Card::LeaderSkillValues);
    add("AutoSkillEffectId", &Card::AutoSkillEffectId);
    AddCardValues("オートスキルの値", &Card::AutoSkillValues);
    add("オートスキルのコスト", &Card::AutoCost);
    add("相手のCharacterId", &Card::CombiCharaId);
    add("CombinationEffectId", &Card::CombinationEffectId);
    AddCardValues("コンビネーションの値", &Card::CombinationValues);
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
    Util::SaveString(PrototypeParty::Key, PrototypeParty::Write(cards));
    Util::SaveInt("protoDelay", delay->Value());
    Util::SaveInt("puzzleDebugToneId", toneId->Value());
    score.Save();
}

void PuzzleStageSelectSceneView::Leave()
{
    SaveAll();
    sceneLoader->LoadSceneAsync("TitleScene", LoadSceneMode::Single).Forget();
}

void PuzzleStageSelectSceneView::Play()
{
    SaveAll();
    Puzzle::PuzzleSceneDataPack pack;
    static_cast<Puzzle::RuleOptions&>(pack) = score.rules;
    pack.expandBeforeDelete = expandsBeforeDelete->IsOn();
    pack.isFlipMode = isFlipMode->IsOn();
    pack.guideSpan = guideSpan->Value();
    const auto stage = engine::New<PuzzleStageData>();
    stage->PuzzleMapId = PuzzleMapId{999};
    stage->StageInfo = stageInfo;
    pack.stageData = stage;
    pack.isDebug = true;
    pack.isAuto = isAuto->IsOn();
    pack.showDebug = showsDebug->IsOn();
    pack.isLightMode = isLightMode->IsOn();
    pack.delay = delay->Value();
    pack.ToneId = toneId->Value();
    pack.cardDebugDatas = {cards.begin(), cards.end()};
    pack.PuzzleStagePartyData = TeamSetting::PuzzleTeamData{.TeamLeader = CharacterCardId{1},
                                                            .TeamMember1 = CharacterCardId{2},
                                                            .TeamMember2 = CharacterCardId{3},
                                                            .TeamMember3 = CharacterCardId{4}};
    if (asked.isStory) {
        pack.StoryTypeCode = StoryTypeCode(asked.ids[0]);
        pack.StoryTargetBaseId = StoryTargetBaseId(asked.ids[1]);
        pack.StoryTargetSectionNo = StoryTargetSectionNo(asked.ids[2]);
    }
    sceneLoaderManager->OpenPuzzleScene(std::move(pack));
}

} // namespace k7n::DebugMode
