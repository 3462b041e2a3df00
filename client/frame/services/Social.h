#pragma once

#include "client/frame/Mvp.h"
#include "schema/enums/Events.h"

/// The rules of news, campaigns, friends and profiles.
namespace k7n {

class INewsUtil : public engine::Object
{
public:
    virtual void RefreshReadData() {}
    virtual int GetUnReadCount() { return 0; }
};

class INewsCreateToolUtil : public engine::Object
{
};

class ICampaignUtil : public engine::Object
{
public:
    virtual bool CanOpenCampaignDetail(CampaignDetailDisplayScene) { return false; }
};

class IFriendUtil : public engine::Object
{
public:
    virtual bool IsFollowCountMax() { return false; }
};

class IProfileUtil : public engine::Object
{
};

} // namespace k7n
