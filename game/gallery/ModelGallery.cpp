/*
 * Shows the cast in three ways: everybody side by side, one figure on a stage, and a row of small
 * ones. The models are read from the content folder by file name, built from character and costume
 * numbers. On the stage, Show replaces the puppet, while the buttons look up the current one when
 * tapped, so they keep working after a change. Talk starts a voice line, and Update then shows the
 * speech node for as long as that voice is preparing or playing. The small figures share one set
 * of buttons that drives the whole row.
 */
#include "game/gallery/ModelGallery.h"

#include "client/frame/AssetNames.h"
#include "client/frame/CharacterResourceData.h"
#include "client/frame/ColorUtil.h"
#include "client/models/PuppetLighting.h"
#include "client/models/SkeletalManager.h"
#include "engine/anim/Tween.h"
#include "engine/io/Files.h"
#include "engine/models/Puppet.h"
#include "engine/scene/Templates.h"

namespace k7n {

using engine::Node;

REGISTER_COMPONENT(ModelGalleryCast, engine::Component, list)
REGISTER_COMPONENT(ModelGalleryStage, engine::Component, stage, faces, motions, lights, nameText,
                   previousButton, nextButton, costumeButton, talkButton, speech, speechText)
REGISTER_COMPONENT(ModelGallerySmall, engine::Component, row, animations)

namespace {

// Character ids run from 1 to this number, while the stage counts from 0 and adds 1 wherever an id
// is needed.
constexpr int CastSize = 21;
constexpr int Costumes = 3;

struct NamedLight
{
    const char* text;
    const char* file;
};
constexpr NamedLight Lights[] = {
    {"昼", "lighting_m"}, {"夕方", "lighting_e"}, {"夜", "lighting_n"}, {"舞台", "lighting_stage"}};

/// The gallery brings its cast along, so that it needs no server.
engine::Bytes ReadSample(const std::string& file)
{
    return engine::ReadContent("characters/" + file);
}

Own<engine::PuppetAsset> LoadPuppet(const std::string& name)
{
    auto asset = engine::PuppetAsset::Read(ReadSample(name + ".puppet"));
    asset->name = name;
    return asset;
}

Own<engine::SkeletonAsset> LoadSkeleton(const std::string& name)
{
    return engine::SkeletonAsset::Read(ReadSample(name + ".skeleton"));
}

std::string NameOf(int character)
{
    constexpr std::string_view before = "voice_";
    // Cuts off six characters, the length of `before`, without comparing them; the rest is the
    // stem of the model files.
    return Util::GetCharacterCueSheetName(static_cast<CharacterId>(character)).substr(before.size());
}

void AddChoice(Node* list, const std::string& text, engine::Delegate<void()> choose, int width = 190)
{
    // The template takes its values as text, hence the conversion of the width.
    Node* button =
        engine::Instantiate("modelChoice", list, {{"text", text}, {"width", std::to_string(width)}});
    button->SetName(text);
    button->Get<engine::Button>()->onClick.Add(std::move(choose));
}

} // namespace

// Everybody.

void ModelGalleryCast::Start()
{
    constexpr std::array<const char*, 5> faces{"exp_smile01", "exp_normal02", "exp_kime01", "exp_laugh02",
                                               "exp_normal01"};
    const auto people = CharacterResourceData::Load();
    for (int id = 1; id <= CastSize; ++id) {
        const auto& person = people->FindByCharacterId(static_cast<CharacterId>(id));
        Node* card = engine::Instantiate("modelCard", list, {{"name", person.characterName_JP}});
        auto* ground = card->GetInChildren<engine::BoxGraphic>();
        // Halfway between the character's colour and the dark one.
        ground->fill = engine::Lerp(person.CharacterColor, ColorUtil::Greenyou_Black, 0.5F);
        auto* puppet = card->FindDeep("Figure")->AddComponent<engine::Puppet>();
        puppet->SetAsset(LoadPuppet(NameOf(id) + "_1"));
        puppet->animator->Play("idle_basic", 0);
        // Played on track 1, so the idle motion on track 0 goes on beneath it. The five faces
        // repeat over the cast: id 1 takes the second, id 5 the first.
        puppet->animator->Play(faces[static_cast<std::size_t>(id) % faces.size()], 1);
        puppet->Advance(static_cast<float>(id) * 1.3F); // Nobody breathes in step.
    }
}

// One.

void ModelGalleryStage::Start()
{
    PuppetManager::GetOrMake().Initialize(false);
    // `audio` is filled only when there is no manager yet; otherwise the existing one is used and
    // not owned here.
    if (!AudioManager::Instance) {
        audio = engine::New<AudioManager>();
        audio->SetMaxAudioSourceCount(1);
    }
    AudioManager::Instance->AddCueSheet({"local_voice", "local_voice.acb", ""}).Forget();
    previousButton->onClick.Add({this, [this] { Show(-1); }});
    nextButton->onClick.Add({this, [this] { Show(1); }});
    costumeButton->onClick.Add({this, [this] {
                                    costume = (costume + 1) % Costumes;
                                    Show(0);
                                }});
    talkButton->onClick.Add({this, &ModelGalleryStage::Talk});
    // Has to come before the lists below, which ask the puppet for its expressions and motions.
    Show(0);
    // The names come from the first puppet and are copied into the handlers. `puppet` itself is
    // read at the tap, so a button acts on whoever then stands on the stage.
    for (const std::string& face : puppet->GetExpressionList())
        AddChoice(faces, face, Bind(this, [this, face] { puppet->PlayExpression(face, 0.35F); }));
    for (const std::string& tere : PuppetController::GetTereList())
        AddChoice(faces, tere, Bind(this, [this, tere] { puppet->PlayTere(tere); }));
    for (const std::string& eye : PuppetController::GetEyeDirectionList())
        AddChoice(faces, eye, Bind(this, [this, eye] { puppet->PlayEyeDirection(eye); }));
    for (const std::string& motion : puppet->GetMotionList())
        AddChoice(motions, motion, Bind(this, [this, motion] { puppet->PlayAnimation(motion, 0.4F); }));
    for (const auto& [text, set] : Lights)
        AddChoice(lights, text, Bind(this, [this, file = std::string(set)] { Light(file); }), 100);
}

void ModelGalleryStage::Show(int step)
{
    // Adding CastSize keeps the sum from going below zero: from 0, a step of -1 gives (0 - 1 + 21)
    // % 21 = 20, the last one. A step of 0 reloads the same character, as after a change of
    // costume.
    character = (character + step + CastSize) % CastSize;
    const std::string file = NameOf(character + 1) + "_" + std::to_string(costume + 1);
    nameText->SetText(file);
    if (puppet)
        puppet->GetNode().Destroy();
    puppet = PuppetManager::GetOrMake().GeneratePuppet(LoadPuppet(file), file, stage, {0, 0},
                                                       PuppetScene::Home, false, true);
    puppet->Fade(1, 0.3F);
    puppet->AddLookFunction({});
    // The lighting sits on the puppet's node and went with the old one, so the last choice is
    // applied again. Before the first choice there is nothing to apply.
    if (!light.empty())
        Light(light);
}

void ModelGalleryStage::Light(const std::string& set)
{
    // Kept for the next Show, which passes this very string back in; assigning it to itself leaves
    // it as it was.
    light = set;
    puppet->GetNode().GetOrAdd<PuppetLightingConverter>()->Initialize(
        PuppetLightingConverter::Decode(ReadSample(set)));
}

void ModelGalleryStage::Talk()
{
    constexpr std::array lines{localVoiceType::DL, localVoiceType::Profile_1, localVoiceType::Profile_2,
                               localVoiceType::Profile_3};
    // Takes the current line and moves on, so the fifth tap returns to the first of the four.
    const std::string cue = Util::GetLocalVoiceFileName(
        lines[static_cast<std::size_t>(line++) % lines.size()], static_cast<CharacterId>(character + 1));
    // Without a player, text, face and lips stay as they were, but the next tap still goes on to
    // the following line.
    const SoundPlayerInfo* info = AudioManager::Instance->PlayVoiceWithInfo(Util::LocalVoice, cue);
    if (!info)
        return;
    voice = info->Player.Get();
    speechText->SetText(AudioManager::GetVoiceUserData(*info).Text.value_or(""));
    puppet->PlayExpression("exp_smile01", 0.35F);
    puppet->SetLipsSoundPlayer(voice, LipSyncMode::RealTimeVowels);
}

void ModelGalleryStage::Update()
{
    // No voice counts as stopped, so the speech stays hidden until the first talk. Preparing
    // counts as speaking, so the text doesn't wait for the sound.
    const auto status = voice ? voice->Status() : engine::PlayerStatus::Stopped;
    speech->SetActive(status == engine::PlayerStatus::Preparing || status == engine::PlayerStatus::Playing);
}

// The small ones.

void ModelGallerySmall::Start()
{
    constexpr int together = 7;
    for (int i = 0; i < together; ++i) {
        // Integer division makes the middle figure number 3, so the row is centred: x runs from
        // -504 through 0 to 504.
        const float x = static_cast<float>(i - together / 2) * 168;
        // Takes every third character, ids 1 to 19, with costumes in turn: i = 4 gives id 13 in
        // costume 2.
        const std::string file = NameOf(i * 3 + 1) + "_mini_" + std::to_string(i % Costumes + 1);
        figures.emplace_back(
            SkeletalManager::Place(LoadSkeleton(file), row, {x, 0}, 0.085F, "Idle_Loop", true));
        // Each starts at another fraction of the loop, from 0 to 6/7, so that they don't move in
        // step.
        figures.back()->PlayAnimationRandomTime("Idle_Loop", static_cast<float>(i) / together, true);
    }
    // The first figure's animations stand for the whole row: a tap plays the chosen name on all of
    // them.
    for (const engine::SkeletonAsset::Animation& animation :
         figures.front()->SkeletonGraphic().Asset()->animations) {
        const std::string name = animation.name;
        // The start of the name picks the track, so eyes and mouth can change while the body's
        // motion keeps its own.
        const MotionType track = name.starts_with("Eyes")    ? MotionType::Eyes
                                 : name.starts_with("Mouth") ? MotionType::Mouth
                                                             : MotionType::General;
        AddChoice(animations, name, Bind(this, [this, name, track] {
                      for (const auto& figure : figures)
                          figure->PlayAnimation(name, track, true);
                  }));
    }
    AddChoice(animations, "balloon", Bind(this, [this] { Give("bg003_balloon_01"); }));
    AddChoice(animations, "magichand", Bind(this, [this] { Give("bg002_magichand"); }));
}

void ModelGallerySmall::Give(std::string item)
{
    for (const auto& figure : figures) {
        // Each figure needs an item of its own, as it is placed below that figure's node and then
        // attached to its hand slot.
        SkeletalController* held =
            SkeletalManager::Place(LoadSkeleton(item), &figure->GetNode(), {}, 1, "Loop", true);
        held->GetNode().SetAngle(-90);
        figure->SetItemSkeletal("HandAccessory_A", &held->GetNode(), {}).Forget();
    }
}

} // namespace k7n
