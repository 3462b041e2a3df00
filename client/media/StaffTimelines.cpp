/*
 * Drives the timelines of the staff profile and of the staff list in fixed steps. SetUp takes the
 * director over, LoadTimeLine selects a timeline and binds objects to its tracks by name, and Play
 * lets the steps run; they go on through the shared isPlay flag. The profile also fits clips to
 * the slogan's length. The list watches for the end of a page's timeline and then loads the one
 * that fades it out.
 */
#include "client/media/StaffTimelines.h"

#include "client/frame/TextUtil.h"
#include "engine/core/Loop.h"
#include "engine/text/Utf.h"
#include "schema/enums/Characters.h"

#include <algorithm>

namespace k7n::TimeLine {

REGISTER_COMPONENT(StaffDetailTimeLineController, TimeLineBase, staffDetailTrackAsset, characterImage,
                   foundationGradient, foundationBase, foundationBaseRect)
REGISTER_COMPONENT(StaffListTimeLineController, TimeLineBase, fadeOutCurtain)

namespace {

using engine::Vec2;

/// Takes the place of a slogan's width where nothing measures it.
float RoughWidth(const std::string& text)
{
    // 30 units for each UTF-16 unit: ten of them give 300. A character outside the basic plane
    // counts twice.
    return static_cast<float>(engine::Utf16Length(text)) * 30;
}

void SetLocalX(engine::Node& node, float x)
{
    node.SetLocalPosition({x, node.LocalPosition().y});
}

template <class T>
std::string Numbered(T name, std::size_t number)
{
    return std::string(name) + "_" + std::to_string(number);
}

} // namespace

// The flag is kept, and FixedUpdate hands it back on later steps, so one call with false holds the
// timeline at 0 until someone plays it.
void TimeLineBase::FixedUpdateTimeLine(bool plays)
{
    isPlay = plays;
    // The time before the step decides below, so the step that crosses the end is still evaluated
    // and the last pose is reached.
    const double before = _director->Time();
    _director->SetTime(isPlay ? before + engine::Loop::FixedStep : 0);
    // What is loaded after another one's end waits for its start.
    if (!isPlay || before <= _director->Duration())
        _director->Evaluate();
}

void TimeLineBase::TakeOver()
{
    _director->Stop();
    _director->playsByItself = false;
}

void TimeLineBase::Select(std::size_t type)
{
    // The enum's value is the index, so the names must stand in the enum's order: for the list
    // Start is 0 and Out is 3. A type without a timeline throws.
    _director->SetTimeline(_timeLineDatas.at(type));
}

// The profile.

void StaffDetailTimeLineController::SetUp()
{
    TakeOver();
    FixedUpdateTimeLine(false);
}

void StaffDetailTimeLineController::LoadTimeLine(StaffDetailTimeLineAssetType type, const std::string& text,
                                                 ITextUtil* textUtil)
{
    Select(static_cast<std::size_t>(type));
    // Must be stored before the loops below, since both the slots and the clips take their widths
    // from it.
    slogan = text;
    _director->Bind("CharacterImage", characterImage.Get());
    _director->Bind("foundation_Gradient", foundationGradient.Get());
    _director->Bind("foundation_Base", foundationBase.Get());
    _director->Bind("foundation_Base_Rect", foundationBaseRect.Get());
    for (std::size_t slot = 0; slot < staffDetailTrackAsset.size(); ++slot)
        BindSlot(slot, textUtil);
    for (engine::TimelineTrack& track : _director->Tracks()) {
        for (engine::TimelineClip& clip : track.clips)
            SetClipParameter(clip);
    }
}

// Slots count from 0 but tracks from 1: slot 0 binds "slogan_Text_1".
void StaffDetailTimeLineController::BindSlot(std::size_t slot, ITextUtil* textUtil)
{
    const StaffTrackAsset& asset = staffDetailTrackAsset[slot];
    const std::pair<std::string_view, engine::Object*> tracks[] = {
        {"profile_Line", asset.profileLine},
        {"characterName_En_Rect", asset.name_En_Rect},
        {"characterName_En_Text", asset.name_En},
        {"slogan_Rect_Start", asset.slogan_Rect_Start},
        {"slogan_Text", asset.slogan_Text},
        {"slogan_Image_End", asset.slogan_Image_End},
        {"slogan_Rect_End", asset.slogan_Rect_End},
        {"header_Profile_AlphaController", asset.header_Profile_AlphaController},
        {"header_Profile_Rect", asset.header_Profile_Rect},
        {"profile_AlphaController", asset.profile_AlphaController},
    };
    for (const auto& [name, object] : tracks)
        _director->Bind(Numbered(name, slot + 1), object);
    // The measuring is given the label, not the slogan passed to LoadTimeLine, so the label has to
    // hold its text by then.
    const float width = textUtil ? textUtil->GetTotalTextSize(asset.slogan_Text).x : RoughWidth(slogan);
    SetLocalX(asset.slogan_Image_End->GetNode(), width);
}

// Only widths change; heights stay as the clip has them. The opening clips grow to the slogan's
// width, the first closing ones hold it, and the last closing ones start from it and keep their
// own end. Twelve letters make 360. Nothing is added to an earlier width, so loading again with
// another slogan works. Clips are matched by exact name, and others stay untouched.
void StaffDetailTimeLineController::SetClipParameter(engine::TimelineClip& clip) const
{
    const Vec2 end{RoughWidth(slogan), clip.EndSize().y};
    if (clip.name == "slogan_Rect_Start_1_2" || clip.name == "slogan_Rect_Start_2_2") {
        clip.SetEndSize(end);
    } else if (clip.name == "slogan_Rect_End_1_1" || clip.name == "slogan_Rect_End_2_1") {
        clip.SetStartSize(end);
        clip.SetEndSize(end);
    } else if (clip.name == "slogan_Rect_End_1_2" || clip.name == "slogan_Rect_End_2_2") {
        clip.SetStartSize({end.x, clip.StartSize().y});
    }
}

Task<> StaffDetailTimeLineController::Play()
{
    // Returns at once; the end of the timeline is told by IsDone, not by the task.
    FixedUpdateTimeLine(true);
    return {};
}

Task<> StaffDetailTimeLineController::ResetTimeLine(bool isProfile)
{
    constexpr std::array profile{53.8F, 52.0F};
    constexpr std::array download{-650.0F, -650.8F};
    FixedUpdateTimeLine(false);
    // There are offsets for two slots only; further ones keep their place.
    const std::size_t slots = std::min(staffDetailTrackAsset.size(), profile.size());
    for (std::size_t i = 0; i < slots; ++i)
        SetLocalX(staffDetailTrackAsset[i].slogan_Image_End->GetNode(), isProfile ? profile[i] : download[i]);
    return engine::NextFrame(DestroyToken());
}

// The list.

void StaffListTimeLineController::SetUp(IStaffList* list)
{
    // Needed before a page is loaded, because its arrows, text and entries come from this list.
    characterListController = list;
    TakeOver();
}

void StaffListTimeLineController::LoadTimeLine(TimeLineAssetType type, CharacterGroupCode groupCode)
{
    Select(static_cast<std::size_t>(type));
    current = type;
    fadeOutCurtain->SetAlpha(1);
    // The fade needs nothing but the curtain, so the list isn't asked for its entries.
    if (type == TimeLineAssetType::Out) {
        _director->Bind("FadeOutCurtain", fadeOutCurtain.Get());
        return;
    }
    _director->Bind("ArrowAlphaController", characterListController->ArrowGroup());
    _director->Bind("AnnortionText", characterListController->AnnortionText());

    // The pages of these departments have no fourth place.
    const bool hasGap = groupCode == CharacterGroupCode::MainOffice ||
                        groupCode == CharacterGroupCode::AdministrativeDept ||
                        groupCode == CharacterGroupCode::NegotiationDept;
    const std::vector<StaffListTracks> entries = characterListController->Tracks();
    for (std::size_t i = 0; i < entries.size(); ++i) {
        // Only the fourth is skipped and the numbers don't move up: of five entries, the tracks 1,
        // 2, 3 and 5 are bound.
        if (hasGap && i == 3)
            continue;
        const StaffListTracks& entry = entries[i];
        const std::pair<std::string_view, engine::Object*> tracks[] = {
            {"CharacterImage", entry.character},
            {"ShadowAlphaController", entry.group_1},
            {"NameAlphaController", entry.group_2},
            {"NameJP", entry.name_Jp},
            {"Line", entry.line},
            {"NemeEn", entry.name_En}};
        for (const auto& [name, object] : tracks)
            _director->Bind(Numbered(name, i + 1), object);
    }
}

Task<> StaffListTimeLineController::Play()
{
    // Loading leaves the time where it was, so each play has to set it back itself.
    _director->SetTime(0);
    FixedUpdateTimeLine(true);
    FadeOutAtEnd().Forget();
    return {};
}

Task<> StaffListTimeLineController::FadeOutAtEnd()
{
    // Each play has its number. When a second one starts, plays becomes 2, the wait of the first
    // ends, and it loads nothing. Without this, two waits could both load the fade.
    const int play = ++plays;
    const auto isOver = [this, play] {
        const float duration = _director->Duration();
        // A length of 0 doesn't count as over, and neither does a timeline that is held.
        return play != plays || (duration > 0 && _director->Time() > duration && isPlay);
    };
    co_await engine::WaitUntil(isOver, DestroyToken());
    // The end of the fade loads nothing more, or it would follow itself.
    if (play == plays && current != TimeLineAssetType::Out)
        LoadTimeLine(TimeLineAssetType::Out, characterListController->CurrentGroup());
}

} // namespace k7n::TimeLine
