/*
 * Keeps the player's read marks for notices and offers them through INewsUtil, with helpers for
 * tabs, tags and dates beside them.
 */
#pragma once

#include "client/frame/services/News.h"
#include "engine/core/Dictionary.h"

namespace k7n {

class ITable;
struct MstNotice;

class NewsUtil final : public INewsUtil
{
public:
    Task<> ResourceLoad() override;
    std::pair<engine::Color, int> SettingNewsTypeForTag(NoticeType type) override;
    // Month, day and hour have no leading zero, minutes do, as in 2025.5.8 9:05.
    std::string DateTimeToString(engine::DateTime time) override { return time.Format("yyyy.M.d H:mm"); }
    std::vector<NoticeType> GetTabNewsTypeSetList(int index) override;
    std::vector<Own<NewsInfo>> Filter(const std::vector<NoticeType>& typeList,
                                      std::vector<Own<NewsInfo>> before) override;

    void RefreshReadData() override;
    void NewsReadRegister(const NewsReadData& info) override;
    void SaveNewsReadDict() override;
    ReadState ReadCheck(const NewsReadData& info) override;
    void SetRead(NoticeId id) override;
    bool IsUnread(NoticeId id) override;
    int GetUnReadCount() override;

private:
    using ReadMap = engine::Dictionary<NoticeId, NewsReadData>;
    /// None, too, before there is master data.
    const MstNotice* Find(NoticeId id) const;
    bool IsUnread(const MstNotice& notice);

    Inject<ITable> table;
    // The working copy, which NewsReadRegister changes.
    ReadMap newsReadMap;
    // The marks as last loaded or saved; ReadCheck compares with these.
    ReadMap saved;
};

} // namespace k7n
