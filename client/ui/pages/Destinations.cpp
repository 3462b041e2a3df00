/*
 * Takes the player from a banner or button to a screen of the game or to a web address. Open
 * passes a type and a target id to GoTo, which looks up table rows where a screen needs more than
 * the id; exceptions from there end as a warning in the log. OpenAddress is a separate path:
 * URLReplace fills in the names in braces before the system opens the address.
 */
#include "client/ui/pages/Destinations.h"

#include "client/frame/UtilUrl.h"
#include "client/frame/packs/Missions.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/Shops.h"
#include "client/ui/pages/LayoutText.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "engine/device/Phone.h"
#include "engine/device/System.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"
#include "schema/master/Shops.h"
#include "schema/messages/Profile.h"

namespace k7n {

void Destinations::Open(HomeBannerType type, std::uint32_t target) const
{
    try {
        GoTo(type, target);
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("a banner or button leads nowhere: ") + e.what());
    }
}

// Copies the text before each brace, then the value for the name inside. An unknown name is logged
// and leaves nothing behind, and "UserId" without a loaded profile leaves nothing either.
std::string Destinations::URLReplace(std::string_view url) const
{
    std::string result;
    for (;;) {
        const std::size_t start = url.find('{'), end = url.find('}', start);
        // Without a complete pair of braces the rest is taken over as it is, a lone "{" included.
        if (start == url.npos || end == url.npos)
            return result.append(url);
        const std::string_view name = url.substr(start + 1, end - start - 1);
        result += url.substr(0, start);
        // The number that others know the player by; never the one that lets him in.
        if (name == "UserId" && userData->ProfileInfo)
            result += Util::EscapeForUrl(userData->ProfileInfo->FriendNo);
        else if (name != "UserId")
            Pages::WUNError::CustomLog("未知の識別子: " + std::string(name));
        // Only the remaining input is searched, so braces in an inserted value aren't replaced in
        // turn.
        url.remove_prefix(end + 1);
    }
}

void Destinations::OpenAddress(std::string_view url) const
{
    engine::Phone::Get().system->OpenUrl(URLReplace(url));
}

void Destinations::GoTo(HomeBannerType type, std::uint32_t target) const
{
    using Home::MissionSceneTab;
    SceneLoaderManager& screens = *sceneLoaderManager;
    switch (type) {
    case HomeBannerType::Gacha:
        return screens.OpenGachaMenuScene(GachaId{target}, {});
    case HomeBannerType::Exchange: {
        // 0 stands for no particular exchange and opens the terminal; otherwise the row supplies
        // the category that the screen also needs.
        if (target == 0)
            return screens.OpenExchangeTerminal(false, ExchangeCategoryCode::Coin, false);
        const MstExchange& exchange = table->MstExchangeTable->FindByExchangeId(ExchangeId{target});
        return screens.OpenExchange(exchange.ExchangeCategoryCode, exchange.ExchangeId).Forget();
    }
    case HomeBannerType::Shop:
        return screens.OpenCrystalShop(
            shopUtil->ConvertPurchaseProductTypeToShopState(static_cast<PurchaseProductType>(target)));
    case HomeBannerType::Puzzle:
        // Here too 0 leads to the overview, and another target to the stages of that map.
        return (target == 0 ? screens.OpenPuzzleMapTerminalsScene()
                            : screens.OpenPuzzleMapStagesScene(PuzzleMapId{target}, {}, {}, true))
            .Forget();
    case HomeBannerType::Mission:
        // The target plays no part for missions or the pass; they share a scene and differ in the
        // tab.
        return screens.OpenMissionListScene(MissionSceneTab::Special);
    case HomeBannerType::ZembriPass:
        return screens.OpenMissionListScene(MissionSceneTab::Zembri);
    case HomeBannerType::Notice: {
        const MstNotice& notice = table->MstNoticeTable->FindByNoticeId(NoticeId{target});
        return screens.OpenNewsPreview(notice.NoticeId, notice.FileDesc, notice.TitleName);
    }
    case HomeBannerType::CharacterBirthday:
    case HomeBannerType::Campaign:
        return campaignUtil->CampaignSceneTransition(CampaignId{target});
    case HomeBannerType::Event:
        return screens.OpenEventHomeScene(EventId{target});
    case HomeBannerType::External:
        // No screen is opened for this type, and nothing is logged.
        break;
    }
}

} // namespace k7n
