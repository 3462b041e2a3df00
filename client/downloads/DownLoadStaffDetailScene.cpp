/*
 * Shows the staff one by one while the files are downloaded. The model passes the file list and
 * the next scene to the shared download flow. The view turns through pages 1 to 21, where the page
 * number is also the character's id and so selects texts, picture, position, colours and
 * background. Turning a page drops the voice, resets the timeline and then fills the view again.
 * Initialize makes the cancellation source that AfterBind and the greeting take their tokens from,
 * so it has to run before them.
 */
#include "client/downloads/DownLoadStaffDetailScene.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilDevice.h"
#include "client/media/AudioManager.h"
#include "client/ui/DotTextAnimation.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/draw/Renderer.h"

#include <algorithm>
#include <array>

namespace k7n::Download {

REGISTER_COMPONENT(ProfileLines)
REGISTER_COMPONENT(DownLoadStaffDetailSceneView)
REGISTER_COMPONENT(DownLoadStaffDetailSceneLifeTimeScope)

namespace {

// Also the highest character id shown here and the length of the table of places; the three must
// grow together.
constexpr int LastPage = 21;

struct Department
{
    CharacterGroupCode code;
    engine::Color color;
    std::string_view background;
};
// The first entry also lends its background to groups that aren't listed.
constexpr std::array<Department, 6> Departments{{
    {CharacterGroupCode::MainOffice, ColorUtil::MainOffice, "DlStaffDetail_mainoffice_bg"},
    {CharacterGroupCode::SimulationDept, ColorUtil::SimulationDept, "DlStaffDetail_simulation_bg"},
    {CharacterGroupCode::AdministrativeDept, ColorUtil::AdministrativeDept, "DlStaffDetail_administarive_bg"},
    {CharacterGroupCode::WatchdogDept, ColorUtil::WatchdogDept, "DlStaffDetail_watchdog_bg"},
    {CharacterGroupCode::NegotiationDept, ColorUtil::NegotiationDept, "DlStaffDetail_negotiation_bg"},
    {CharacterGroupCode::SpecialTaskDept, ColorUtil::STDept, "DlStaffDetail_St_bg"},
}};

/// Where a character's picture stands, and how far the words give way to it.
struct Place
{
    engine::Vec2 picture;
    float profile;
};
// In the order of the character ids, which start at 1: the entry for id 2 is the second one, with
// the picture at (-463, 43) and the words moved to 55.
constexpr std::array<Place, LastPage> Places{{
    {{-444, 43}, 0},  {{-463, 43}, 55},  {{-463, 43}, -20}, {{-470, 43}, -40}, {{-489, 36}, -10},
    {{-472, 44}, 20}, {{-478, 29}, 55},  {{-472, 54}, -30}, {{-492, 47}, 0},   {{-498, 41}, 15},
    {{-459, 41}, 50}, {{-449, 46}, 75},  {{-432, 38}, 30},  {{-445, 38}, 25},  {{-470, 38}, -35},
    {{-470, 38}, 60}, {{-479, 38}, -10}, {{-455, 38}, 20},  {{-455, 46}, 35},  {{-498, 46}, 40},
    {{-459, 46}, 40},
}};

// Null when the group isn't in the table; both callers have a fallback for that.
const Department* Find(CharacterGroupCode code)
{
    const auto found = std::ranges::find(Departments, code, &Department::code);
    return found == Departments.end() ? nullptr : &*found;
}

/// Whose English names stand below one another.
bool HasNarrowName(CharacterId id)
{
    constexpr std::array narrow{2, 6, 7, 8, 9, 11, 12, 13, 14, 16, 17, 18, 21};
    return std::ranges::count(narrow, static_cast<int>(id)) > 0;
}

} // namespace

void DownLoadStaffDetailSceneModel::AfterBind()
{
    DownloadFlowModel::AfterBind();
    // The download begins as soon as the model is bound, and the player can turn pages meanwhile.
    Begin(StartDownload(dataPack.fileAssetList, dataPack.nextScene));
}

std::string_view DownLoadStaffDetailSceneView::GetBGNameFormGroupCode(CharacterGroupCode groupCode)
{
    const Department* department = Find(groupCode);
    return (department ? *department : Departments.front()).background;
}

engine::Color DownLoadStaffDetailSceneView::GetBelongColor(CharacterGroupCode groupCode)
{
    const Department* department = Find(groupCode);
    return department ? department->color : ColorUtil::WhiteColor;
}

void DownLoadStaffDetailSceneView::Initialize()
{
    // Linked to the view's own end, so that the dots and the loading of a voice stop with it.
    cts = engine::CancellationSource::Linked({DestroyToken()});
    // Both layouts start hidden; SetUpProfile shows the one that fits the name.
    for (const auto& lines : lins)
        lines->GetNode().SetActive(false);
    // Keeps the screen on during the download. OnDestroy allows it to sleep again.
    engine::Phone::Get().system->SetScreenSleep(false);
}

void DownLoadStaffDetailSceneView::AfterBind()
{
    right_arrow->OnClick.Set(Bind(this, [this] { ChangePage(1).Forget(); }));
    left_arrow->OnClick.Set(Bind(this, [this] { ChangePage(-1).Forget(); }));
    page = 1;
    StaffDetailAnimation();
    DotTextAnimation::PlayDotAnimation(cts.Token(), nowLoading_Dot).Forget();
}

Task<> DownLoadStaffDetailSceneView::ChangePage(int step)
{
    // The id still belongs to the page being left, so the voice has to be stopped before
    // StaffDetailAnimation changes it.
    audio->StopVoice(Util::GetLocalVoiceFileName(localVoiceType::DL, id));
    audio->RemoveCueSheet(Util::LocalVoice);
    // At once, so that quick taps count.
    page = (page - 1 + step + LastPage) % LastPage + 1;
    // The pages form a ring: from 1 a step back gives (0 - 1 + 21) % 21 + 1 = 21, and from 21 a
    // step on gives 1. Adding LastPage keeps the remainder from going below zero. The page is
    // remembered because another tap may change it during the wait: after two quick taps from page
    // 1, the first call wanted 2, finds 3 and leaves the drawing to the second.
    const int wanted = page;
    co_await timeLineController->ResetTimeLine(false);
    if (page == wanted)
        StaffDetailAnimation();
}

void DownLoadStaffDetailSceneView::StaffDetailAnimation()
{
    const CharacterResourceData* resourceData = downLoadUtil->GetCharacterResourceData();
    // Without the character data the view stays as it is, and the id isn't changed either.
    if (!resourceData)
        return;
    id = static_cast<CharacterId>(page);
    const LocalCharacterResourceInfo& info = resourceData->FindByCharacterId(id);
    SetUpProfile(info);
    // If the picture can't be had, the background of the page before remains.
    if (const auto picture =
            ResourceManager::LoadDirect<engine::Sprite>(GetBGNameFormGroupCode(info.characterGroupCode)))
        background->SetSprite(picture);
    timeLineController->SetUp();
    canvasGroup->SetAlpha(1);
    timeLineController->LoadTimeLine(TimeLine::StaffDetailTimeLineAssetType::Main, info.singleWord,
                                     textUtil ? textUtil.Get() : nullptr);
    timeLineController->Play().Forget();
}

void ProfileLines::Show(const LocalCharacterResourceInfo& info, char nameSeparator)
{
    belong->SetText(info.belongName);
    belongImg->fill = DownLoadStaffDetailSceneView::GetBelongColor(info.characterGroupCode);
    // The fill is a plain field, so the image has to be told of the change.
    belongImg->SetDirty();
    singleWord->SetText(info.singleWord);
    characterName->SetText(info.characterName_JP);
    std::string name = info.characterName_En;
    // With a line break as separator, each word of the English name gets a line of its own; a
    // space leaves the name as it was.
    std::ranges::replace(name, ' ', nameSeparator);
    characterNameEn->SetText(name);
    cvName->SetText("CV." + info.cvName);
    personalInfo->fill = info.infomationColor;
    personalInfo->SetDirty();
    ageTitle->SetColor(info.pointColor[0]);
    age->SetText(info.age + "歳");
    dateOfBirthTitle->SetColor(info.pointColor[1]);
    dateOfBirth->SetText(info.birthDay);
    profile->SetText(info.profile);
}

void DownLoadStaffDetailSceneView::SetUpProfile(const LocalCharacterResourceInfo& info)
{
    const bool isNarrow = HasNarrowName(info.characterId);
    // The first layout is for names on one line, the second for narrow ones. Exactly one is active
    // afterwards, so lins must hold both.
    for (std::size_t i = 0; i < lins.size(); ++i)
        lins[i]->GetNode().SetActive(i == (isNarrow ? 1U : 0U));
    ProfileLines& lines = *lins[isNarrow ? 1 : 0];
    lines.Show(info, isNarrow ? '\n' : ' ');
    lines.voiceBtn->OnClick.Set(Bind(this, [this] { PlayGreeting().Forget(); }));

    character->SetSprite(info.bustUpChara_Img);
    curtain->SetColor(info.CharacterColor);
    SettingCharacterPosition(info.characterId);
}

void DownLoadStaffDetailSceneView::SettingCharacterPosition(CharacterId characterId)
{
    // Ids count from 1 and the table from 0. The id has to lie between 1 and LastPage, as nothing
    // checks it here.
    const Place& place = Places[static_cast<std::size_t>(characterId) - 1];
    const auto shape = Util::ShapeOf(engine::Renderer::Get().ScreenSize());
    const bool isTablet = shape == Util::DisplayShape::Large || shape == Util::DisplayShape::SemiLarge;
    engine::Node& picture = character->GetNode();
    if (isTablet) {
        // Larger, or it would end above the edge of the higher screen.
        picture.SetPivot({0.5F, 0.737F});
        picture.SetSize({724, 1144});
    }
    // On a tablet the picture also moves up by 190: for id 1, from 43 to 233.
    picture.SetLocalPosition(place.picture + engine::Vec2{0, isTablet ? 190.0F : 0.0F});
    // Sideways only; the height set in the layout is kept.
    profileParent->SetLocalPosition({place.profile, profileParent->LocalPosition().y});
}

Task<> DownLoadStaffDetailSceneView::PlayGreeting()
{
    const std::string sheet(Util::LocalVoice);
    // Taken before the wait, so that it can be compared with the cue of the page shown afterwards.
    const std::string cue = Util::GetLocalVoiceFileName(localVoiceType::DL, id);
    // Every greeting uses the same sheet name, so what is loaded under it goes first and repeated
    // taps start from the same state.
    audio->RemoveCueSheet(sheet);
    co_await audio->AddCueSheet({sheet, sheet + ".acb", ""}, true, true, cts.Token());
    // The player may have turned the page by then.
    if (cue == Util::GetLocalVoiceFileName(localVoiceType::DL, id))
        audio->PlayVoice(sheet, cue);
}

void DownLoadStaffDetailSceneView::OnDestroy()
{
    // The sheet is removed here too, since a greeting may have been loaded since the last turn of
    // the page.
    audio->RemoveCueSheet(Util::LocalVoice);
    engine::Phone::Get().system->SetScreenSleep(true);
    View::OnDestroy();
}

} // namespace k7n::Download
