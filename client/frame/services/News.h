#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/DateTime.h"
#include "engine/math/Math.h"
#include "schema/enums/Events.h"
#include "schema/files/SaveData.h"

#include <string>
#include <utility>
#include <vector>

namespace k7n {

/// A notice as lists show it.
struct NewsInfo : engine::Object
{
    NoticeId id{};
    NoticeType type{};
    engine::DateTime startTime;
    engine::DateTime endTime;
    std::string title;
    bool isNew = false;
    std::string fileName; ///< Its banner; empty for none.
    std::string wun;      ///< Its page's layout.
    std::uint32_t sortOrder = 0;
};

class INewsUtil : public engine::Object
{
public:
    /// Fetches the banners of all notices.
    virtual Task<> ResourceLoad() = 0;

    /// The colour of a kind's tag, and the text on it.
    virtual std::pair<engine::Color, int> SettingNewsTypeForTag(NoticeType) = 0;
    virtual std::string DateTimeToString(engine::DateTime) = 0;

    // The kinds on a tab; 0 stands for all.
    virtual std::vector<NoticeType> GetTabNewsTypeSetList(int index) = 0;
    virtual std::vector<Own<NewsInfo>> Filter(const std::vector<NoticeType>& typeList,
                                              std::vector<Own<NewsInfo>> before) = 0;

    // What the player has read. A notice counts once it is saved.
    virtual void RefreshReadData() = 0;
    virtual void NewsReadRegister(const NewsReadData&) = 0;
    virtual void SaveNewsReadDict() = 0;
    struct ReadState
    {
        bool isRead = false;
        bool isSameVersion = false;
    };
    virtual ReadState ReadCheck(const NewsReadData&) = 0;
    /// The player has opened its page.
    virtual void SetRead(NoticeId) = 0;
    /// New, or with another page than the one that was read.
    virtual bool IsUnread(NoticeId) = 0;
    virtual int GetUnReadCount() = 0;
};

} // namespace k7n
