/*
 * Answers questions about notices: which kinds a tab takes, how a tag looks, and whether the
 * player has read a notice. Read marks live in two maps. RefreshReadData fills both from the
 * store, NewsReadRegister changes only newsReadMap, and ReadCheck asks only saved, so a new mark
 * counts once SaveNewsReadDict has run. Unread checks therefore need a RefreshReadData or a save
 * before them, or they find no marks at all.
 */
#include "game/news/NewsUtil.h"

#include "client/assets/LoadFiles.h"
#include "client/frame/Feature.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/ui/pages/LayoutDocument.h"
#include "client/ui/pages/LayoutText.h"
#include "engine/core/Log.h"
#include "game/news/NewsCreateToolUtil.h"
#include "schema/ITable.h"
#include "schema/master/Home.h"

#include <algorithm>
#include <stdexcept>

namespace k7n {

namespace {

constexpr auto ReadDataKey = "news_read_data";

/// A page that says no version has the first.
int VersionOf(const MstNotice& notice)
{
    // A page whose version can't be read must not stop the unread count, which comes here for each
    // valid notice; it is logged and counts as 0.
    try {
        return Pages::WUNStringOperation::GetVersion(notice.FileDesc);
    } catch (const Pages::BadPage& mistake) {
        engine::LogWarning(mistake.what());
        return 0;
    }
}

} // namespace

Task<> NewsUtil::ResourceLoad()
{
    std::vector<std::string> names;
    for (const MstNotice& notice : table->MstNoticeTable->All()) {
        const std::string& name = notice.BannerFileName;
        // Notices may share a banner or have none, so each name is asked for once and empty ones
        // are left out.
        if (!name.empty() && std::ranges::count(names, name) == 0)
            names.push_back(name);
    }
    engine::LogInfo("=============== ファイルロードの開始 ===============");
    const auto loading = LoadFiles<engine::Sprite>(std::move(names), LoadingSign::None);
    engine::LogInfo("=============== ファイルロードの終了 ===============");
    return loading;
}

std::pair<engine::Color, int> NewsUtil::SettingNewsTypeForTag(NoticeType type)
{
    const auto tag = [](std::uint32_t color, int text) {
        return std::pair(engine::Color::FromRgb(color), text);
    };
    switch (type) {
    case NoticeType::Event:
        return tag(0xFF58FD, 10700001);
    case NoticeType::Maintenance:
        return tag(0x6F59F0, 10700002);
    case NoticeType::ImportantAnnouncement:
        return tag(0x33FFCC, 10700003);
    case NoticeType::Other:
        return tag(0x3F3D5E, 10700004);
    case NoticeType::Bug:
        return tag(0x817EAB, 10700005);
    case NoticeType::Campaign:
        return tag(0xFF6991, 10700006);
    case NoticeType::Update:
        return tag(0x229FFF, 10700007);
    case NoticeType::ExchangeUpdate:
        return tag(0xFFA758, 10700008);
    }
    // Reached by a type without a case above, so that its tag still gets a colour and a text.
    return tag(0x000000, 10700009);
}

std::vector<NoticeType> NewsUtil::GetTabNewsTypeSetList(int index)
{
    using enum NoticeType;
    switch (index) {
    case 0:
        // NoticeType{} is a wildcard for Filter, not a kind to match.
        return {NoticeType{}};
    case 1:
        return {Event, Campaign, ExchangeUpdate};
    case 2:
        return {Bug};
    case 3:
        return {Other, Update, Maintenance, ImportantAnnouncement};
    default:
        throw std::out_of_range("the news have no tab " + std::to_string(index));
    }
}

std::vector<Own<NewsInfo>> NewsUtil::Filter(const std::vector<NoticeType>& typeList,
                                            std::vector<Own<NewsInfo>> before)
{
    std::vector<Own<NewsInfo>> chosen;
    // One pass for each type, so a notice is taken once as long as the types differ and the
    // wildcard stands alone; {NoticeType{}, Bug} would give bugs twice.
    for (const NoticeType type : typeList) {
        std::ranges::copy_if(before, std::back_inserter(chosen), [type](const Own<NewsInfo>& info) {
            return type == NoticeType{} || info->type == type;
        });
    }
    // Soonest end first. The sort is stable, so notices that end together keep the order of
    // typeList and, within a type, that of before.
    std::ranges::stable_sort(chosen, {}, [](const Own<NewsInfo>& info) { return info->endTime; });
    return chosen;
}

// What the player has read

void NewsUtil::RefreshReadData()
{
    saved = newsReadMap = Util::LoadDict<NoticeId, NewsReadData>(ReadDataKey);
}

void NewsUtil::NewsReadRegister(const NewsReadData& info)
{
    const NewsReadData* const known = newsReadMap.Find(info.id);
    if (!known || known->version != info.version)
        newsReadMap[info.id] = info;
}

void NewsUtil::SaveNewsReadDict()
{
    Util::SaveDict(ReadDataKey, newsReadMap);
    Util::Save();
    saved = newsReadMap;
}

INewsUtil::ReadState NewsUtil::ReadCheck(const NewsReadData& info)
{
    const NewsReadData* const read = saved.Find(info.id);
    return read ? ReadState{true, read->version == info.version} : ReadState{};
}

const MstNotice* NewsUtil::Find(NoticeId id) const
{
    const MstNoticeTable* const notices = table->MstNoticeTable.Data();
    return notices ? notices->TryFindByNoticeId(id) : nullptr;
}

void NewsUtil::SetRead(NoticeId id)
{
    const MstNotice* const notice = Find(id);
    if (!notice)
        return;
    // Loads first, so that the save writes the stored marks plus this one and not an outdated map.
    RefreshReadData();
    NewsReadRegister({id, notice->NoticeType, VersionOf(*notice)});
    SaveNewsReadDict();
}

bool NewsUtil::IsUnread(const MstNotice& notice)
{
    const ReadState state = ReadCheck({notice.NoticeId, notice.NoticeType, VersionOf(notice)});
    // A mark outweighs IsNew. A notice read at version 1 and now at 2 is unread again; with no
    // mark, IsNew alone decides.
    return state.isRead ? !state.isSameVersion : notice.IsNew;
}

bool NewsUtil::IsUnread(NoticeId id)
{
    const MstNotice* const notice = Find(id);
    return notice && IsUnread(*notice);
}

int NewsUtil::GetUnReadCount()
{
    return static_cast<int>(
        std::ranges::count_if(table->MstNoticeTable->All(), [this](const MstNotice& notice) {
            return TimeManager::ValidTimeCheck(notice.StartTime, notice.EndTime) && IsUnread(notice);
        }));
}

/// The notices, and who has read them.
static const Feature NewsServices([](Container& container) {
    // A single instance, because the read marks are kept in its members and all users have to see
    // the same ones.
    container.Register<NewsUtil, INewsUtil>(engine::Lifetime::Single);
    container.Register<NewsCreateToolUtil, INewsCreateToolUtil>(engine::Lifetime::Single);
});

} // namespace k7n
