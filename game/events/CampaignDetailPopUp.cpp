/*
 * Lists what campaigns offer in one place of the game, with the time left for each offer. Init
 * picks the running details, sorts them and hands their ids to the loop, whose rows look the data
 * up again by id. A press on a row's button comes back to the popup with that id, and the popup
 * leaves before the campaign's screen is opened.
 */
#include "game/events/CampaignDetailPopUp.h"

#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Campaigns.h"

#include <algorithm>
#include <tuple>

namespace k7n::Campaign {

REGISTER_COMPONENT(CampaignDetailContent, LoopContent, campaignIcon, defaultSprite, remainTimeText,
                   campaignTags, titleText, descriptionText, openCampaignButton)
REGISTER_COMPONENT(CampaignDetailContentLoop, ContentLoopVertical<CampaignDetailId>)
REGISTER_COMPONENT(CampaignDetailPopUp, EventWindow, campaignDetailContentLoop)

void CampaignDetailContent::Init(const Callbacks& actions)
{
    openCampaignButton->OnClick.Set(Bind(this, [this, open = actions.front()] { open(info); }));
}

void CampaignDetailContent::ShowData(CampaignDetailId id, bool canOpenCampaignScene)
{
    const MstCampaignDetail& detail = table->MstCampaignDetailTable->FindByCampaignDetailId(id);
    icon.Show(campaignIcon, detail.IconFileName, defaultSprite);
    remainTimeText->SetText(TimeLeft(detail.EndTime));
    // Tag codes count from one and the list from zero: code 2 turns on campaignTags[1] and turns
    // the others off. Code 0, or one beyond the list, leaves no tag on.
    for (std::size_t i = 0; i < campaignTags.size(); ++i)
        campaignTags[i]->SetActive(i + 1 == static_cast<std::size_t>(detail.CampaignTagCode));
    titleText->SetText(detail.Title);
    descriptionText->SetText(detail.Text);
    openCampaignButton->GetNode().SetActive(canOpenCampaignScene && detail.CampaignId != CampaignId{});
}

std::string CampaignDetailContent::TimeLeft(engine::DateTime end) const
{
    constexpr std::int64_t Hour = 60;
    constexpr std::int64_t Day = 24 * Hour;
    const std::int64_t ticks = (end - TimeManager::GetActualServerTime()).ticks;
    // Whole division drops the remainder, so 90 minutes later becomes 1 hour and 1500 minutes 1
    // day.
    const std::int64_t minutes = ticks / engine::TimeSpan::FromMinutes(1).ticks;
    const auto text = [this](int id, std::int64_t number) {
        return Util::ReplaceAll(textUtil->GetText(id), "{0}", std::to_string(number));
    };
    // The sign is tested on the ticks, not the minutes: 30 seconds past the end gives 0 minutes
    // and would otherwise count as time left. The limits must rise from test to test, as the first
    // that fits wins. From 525600 minutes on, the text has no number.
    return ticks < 0             ? textUtil->GetText(100042)
           : minutes < Hour      ? text(100041, minutes)
           : minutes < Day       ? text(100040, minutes / Hour)
           : minutes < 365 * Day ? text(100039, minutes / Day)
                                 : textUtil->GetText(100038);
}

void CampaignDetailPopUp::Init(CampaignDetailDisplayScene scene, CampaignId campaignId,
                               bool canOpenCampaignScene)
{
    PopUpBase::Initialize();
    BindClosing();
    // Must be set before the loop's Init, since the rows read it as they are filled.
    campaignDetailContentLoop->canOpenCampaignScene = canOpenCampaignScene;
    campaignDetailContentLoop->Init(CreateCampaignDetailDataList(scene, campaignId),
                                    {Bind(this, &CampaignDetailPopUp::OpenCampaignScene)});
    OpenWindow().Forget();
}

std::vector<CampaignDetailId>
CampaignDetailPopUp::CreateCampaignDetailDataList(CampaignDetailDisplayScene scene, CampaignId id) const
{
    std::vector<const MstCampaignDetail*> details;
    for (const MstCampaignDetail& detail : table->MstCampaignDetailTable->All()) {
        if (std::ranges::count(detail.DisplayScenes, scene) > 0 &&
            (id == CampaignId{} || detail.CampaignId == id) &&
            TimeManager::ValidTimeCheck(detail.StartTime, detail.EndTime))
            details.push_back(&detail);
    }
    // Details with the same SortOrder are ordered by their id, so the list comes out the same each
    // time.
    std::ranges::sort(details, {}, [](const auto* detail) {
        return std::tuple(detail->SortOrder, detail->CampaignDetailId);
    });
    std::vector<CampaignDetailId> ids;
    for (const auto* const detail : details)
        ids.push_back(detail->CampaignDetailId);
    return ids;
}

void CampaignDetailPopUp::OpenCampaignScene(CampaignDetailId id)
{
    const CampaignId campaign = table->MstCampaignDetailTable->FindByCampaignDetailId(id).CampaignId;
    // The callback keeps the util and the campaign's id but not the popup, so it can still run
    // once the popup is gone.
    Leave(Lasting([campaigns = Ref<ICampaignUtil>(campaignUtil.Get()), campaign] {
        campaigns->CampaignSceneTransition(campaign);
    })).Forget();
}

} // namespace k7n::Campaign
